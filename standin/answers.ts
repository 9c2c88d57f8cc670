import type { Context } from 'hono'

export const ok = (context: Context, res?: unknown) => context.json({ code: 0, msg: '', res })

export const refuse = (context: Context, msg: string, code: number | string = 1) =>
  context.json({ code, msg })
