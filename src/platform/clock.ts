import { ref } from 'vue'

/** Waits until the phone has nothing else to do. Old iPhones can't tell this: there it only waits 100 ms. */
export const idle = () =>
  new Promise<void>((resolve) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve())
    else setTimeout(resolve, 100)
  })

interface Timer {
  due: number
  action: () => void
  handle: ReturnType<typeof setTimeout>
}

const timers = new Set<Timer>()
let moved = 0

/** Milliseconds since 1970. Everything that asks for the time asks here, so that tests can move it. */
export const now = () => Date.now() + moved

const day = ref('')

/** The current time. What Vue draws or computes from it is renewed at midnight. */
export function today(): Date {
  void day.value
  return new Date(now())
}

let cancelMidnight = () => {}

/** Keeps `day` up to date from now on. */
export function followDay() {
  const time = new Date(now())
  day.value = time.toDateString()
  const midnight = new Date(time.getFullYear(), time.getMonth(), time.getDate() + 1)
  cancelMidnight()
  cancelMidnight = after(midnight.getTime() - time.getTime(), followDay)
}

/** A timer that runs at least this many milliseconds too late was held up while the app was in the background. */
const LATE = 1000

/**
 * How long late timers wait after the app has come back from the background. Meanwhile the app reads the answers that
 * have arrived: otherwise their requests would time out.
 */
const GRACE = 300

/**
 * Runs `action` once `ms` have passed. Web views stop their timers in the background: a timer that was due meanwhile
 * runs soon after the app is back. The returned function cancels the timer.
 */
export function after(ms: number, action: () => void): () => void {
  const timer: Timer = { due: now() + ms, action, handle: setTimeout(() => wake(timer), ms) }
  timers.add(timer)
  return () => drop(timer)
}

function wake(timer: Timer) {
  if (now() - timer.due < LATE) run(timer)
  else timer.handle = setTimeout(() => run(timer), GRACE)
}

function drop(timer: Timer): boolean {
  clearTimeout(timer.handle)
  return timers.delete(timer)
}

function run(timer: Timer) {
  if (drop(timer)) timer.action()
}

function nextDue(until: number) {
  return [...timers].filter((timer) => timer.due <= until).sort((a, b) => a.due - b.due)[0]
}

/** Called when the app is back from the background: runs every timer that was due meanwhile, the earliest first. */
export function wakeTimers() {
  followDay()
  setTimeout(() => {
    for (let timer = nextDue(now()); timer; timer = nextDue(now())) run(timer)
  }, GRACE)
}

/** For tests: moves the clock forward and runs the timers that come due on the way, each at its own time. */
export function moveClock(ms: number) {
  const end = now() + ms
  for (let timer = nextDue(end); timer; timer = nextDue(end)) {
    moved += Math.max(0, timer.due - now())
    run(timer)
  }
  moved += Math.max(0, end - now())
}

/** For tests: drops every timer and sets the clock to the given time, or to the real one. */
export function resetClock(at?: Date) {
  for (const timer of timers) drop(timer)
  moved = at ? at.getTime() - Date.now() : 0
}
