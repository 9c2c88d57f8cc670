/*
 * Tests paged lists and the guard around a save, first as plain state and then drawn in a real
 * page. In the state tests a request hangs until the test answers it, so answers can come late,
 * out of order or as a refusal. The drawn tests use a real scroller and count the requests that
 * scrolling causes. What must hold throughout is that rows already shown survive failures and that
 * no request goes out twice by itself.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { usePagedList } from '@/app/pagedList'
import type { Answer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import PagedList from '@/components/PagedList.vue'
import { moveClock } from '@/platform/clock'
import { usePage } from '@/platform/pages'
import { showInPage } from '../support/showInPage'

interface Row {
  id: number
}
const rowsOf = (ids: number[]): Row[] => ids.map((id) => ({ id }))

/**
 * A request that the list has sent and that still waits for its answer.
 */
interface Asked {
  pageNo: number
  query: string
  /** Answers the request with rows that have these ids. Without ids the answer is a refusal. */
  answer: (ids?: number[], pages?: number) => Promise<void>
}

const accept = (res: unknown): Answer<unknown> => ({ ok: true, res, msg: '', body: {} })
const refusal: Answer<unknown> = { ok: false, why: 'refused', code: '1', msg: '' }

async function frames(count: number) {
  for (; count; count--) await new Promise(requestAnimationFrame)
}

/**
 * Builds a list whose requests pile up in `asked` in the order they were sent. The test picks
 * which one to answer and when.
 */
function scriptedList(options?: Parameters<typeof usePagedList<Row, string>>[1]) {
  const asked: Asked[] = []
  const list = usePagedList<Row, string>(
    (pageNo, query) =>
      new Promise((resolve) =>
        asked.push({
          pageNo,
          query,
          async answer(ids, pages) {
            resolve(ids ? accept({ rows: rowsOf(ids), pages }) : refusal)
            // A timer runs after the pending promise callbacks, so the list has taken the answer
            // in before the test looks at it.
            await new Promise((done) => setTimeout(done))
          },
        }),
      ),
    options,
  )
  const ids = () => list.rows.map(({ id }) => id)
  return { list, asked, ids }
}

test('a list drops answers to an older query and repeats a failed page', async () => {
  const { list, asked, ids } = scriptedList()
  // Before the first `reload` this asks for nothing, which is why `asked[0]` below is already the
  // request for '旧'.
  void list.more()
  void list.reload('旧')
  void list.reload('新')
  // The newer query is answered first. The late answer with row 9 belongs to the older one and
  // must not touch the rows or the page count.
  await asked[1].answer([1, 2], 2)
  await asked[0].answer([9], 1)
  expect(ids()).toEqual([1, 2])
  expect(list.isDone).toBe(false)

  // Two calls in a row make one request. After its refusal the next call asks for page 2 again
  // instead of skipping to page 3.
  void list.more()
  void list.more()
  await asked[2].answer()
  expect(list.isFailed).toBe(true)
  void list.more()
  await asked[3].answer([3], 2)
  expect(asked.map(({ pageNo, query }) => `${query}${pageNo}`)).toEqual(['旧1', '新1', '新2', '新2'])
  expect(ids()).toEqual([1, 2, 3])
  expect(list.isDone).toBe(true)
})

test('without a count, a list ends with a page that is not full', async () => {
  const { list, asked } = scriptedList({ endsBy: 'shortPage', pageSize: 2 })
  void list.reload('')
  await asked[0].answer([1, 2])
  expect(list.isDone).toBe(false)
  void list.more()
  // One row on a page of two is the sign of the end, as the answer brings no page count.
  await asked[1].answer([3])
  expect(list.isDone).toBe(true)
})

test('a refresh keeps the old rows until all new ones have come', async () => {
  const { list, asked, ids } = scriptedList()
  void list.reload('')
  await asked[0].answer([1], 3)
  void list.more()
  await asked[1].answer([2], 3)
  // Two pages were loaded, so the refresh asks for both again. Rows 1 and 2 stay until the second
  // answer is there, or the list would shrink under the reader's finger.
  void list.refresh()
  await asked[2].answer([3], 3)
  expect(ids()).toEqual([1, 2])
  await asked[3].answer([4], 3)
  expect(ids()).toEqual([3, 4])
  void list.refresh()
  // A refresh that fails reports it but leaves the rows as they were.
  await asked[4].answer()
  expect([ids(), list.isFailed]).toEqual([[3, 4], true])
})

test('a list that could not be loaded offers another try, and never says that it is empty', async () => {
  // A refusal and a payload that is no list both lead to the retry button. The null at the end is
  // a valid answer without rows, and just then the text for an empty list may appear.
  const answers = [refusal, accept('?'), accept(null)]
  const component = defineComponent(() => {
    const list = usePagedList<Row>(async () => answers.shift()!)
    void list.reload()
    return () => h(PagedList as never, { list, emptyText: '暂无数据' }, () => h('p'))
  })
  await showInPage(component)
  const again = page.getByRole('button', { name: '加载失败，点此重试' })
  await again.click()
  await expect.poll(() => answers.length).toBe(1)
  await expect.element(again).toBeVisible()
  expect(document.body.textContent).not.toContain('暂无数据')
  await again.click()
  await expect.element(page.getByText('暂无数据')).toBeVisible()
})

test('a long list draws only the rows near the window, and asks for more at its bottom', async () => {
  const asked: number[] = []
  const above = ref(300)
  const component = defineComponent(() => {
    const list = usePagedList<Row>(async (pageNo) => {
      asked.push(pageNo)
      // Page 1 holds rows 0 to 399 and page 2 rows 400 to 799, so row 799 is the last one.
      const ids = Array.from({ length: 400 }, (_, row) => (pageNo - 1) * 400 + row)
      return accept({ rows: rowsOf(ids), pages: 2 })
    })
    void list.reload()
    return () => [
      h('p', { style: `height: ${above.value}px` }),
      h(PagedList as never, { list, endText: '没有了' }, ({ row }: { row: Row }) =>
        h('div', { style: 'height: 60px' }, `第${row.id}行`),
      ),
    ]
  })
  await showInPage(component)
  await expect.element(page.getByText('第0行', { exact: true })).toBeVisible()
  expect(document.querySelectorAll('.page-scroll div').length).toBeLessThan(200)

  const scroller = document.querySelector('.page-scroll')!
  const toBottom = () => (scroller.scrollTop = scroller.scrollHeight)
  // The scroller is sent to the bottom at every poll, because its height grows when the second
  // page arrives.
  await expect.poll(() => (toBottom(), document.body.textContent)).toContain('第799行')
  await expect.poll(() => (toBottom(), document.body.textContent)).toContain('没有了')
  expect(asked).toEqual([1, 2])

  // What stands above the list grows from 300 to 9000 px. The list has to notice its new place, or
  // it would draw the wrong rows for the scroll position. Row 100 begins at 9000 + 100 * 60 =
  // 15000 px.
  above.value = 9000
  await frames(2)
  scroller.scrollTop = 9000 + 100 * 60
  await expect.element(page.getByText('第100行')).toBeInViewport()
})

test('a page that failed is not asked for again while nobody touches the list', async () => {
  const asked: number[] = []
  const component = defineComponent(() => {
    const list = usePagedList<Row>(async (pageNo) => {
      asked.push(pageNo)
      // The answer takes two frames, so that the foot of the list shows its loading sign first.
      await frames(2)
      return pageNo === 1 ? accept({ rows: rowsOf([1, 2, 3]), pages: 2 }) : refusal
    })
    void list.reload()
    return () =>
      h(PagedList as never, { list, moreText: '上拉加载更多' }, () => h('p', { style: 'height: 600px' }))
  })
  await showInPage(component)
  const scroller = document.querySelector('.page-scroll')!
  await expect.element(page.getByText('上拉加载更多')).toBeInTheDocument()
  // The three rows are 1800 px high, so the browser stops at the bottom, where the foot of the
  // list comes into view and asks for page 2.
  scroller.scrollTop = 5000
  await expect.element(page.getByRole('button', { name: '加载失败，点此重试' })).toBeVisible()
  // The foot stays in view after the failure. Ten more frames would be enough for a loop of
  // requests to show.
  await frames(10)
  expect(asked).toEqual([1, 2])
})

test('a save goes out once, and again only when the dealer stays', async () => {
  let saves = 0
  let finish = () => {}
  let submit = async () => {}
  // Within this test `page` is the app's page from `usePage` and hides the imported locator of the
  // same name.
  let page: ReturnType<typeof usePage>
  const component = defineComponent(() => {
    page = usePage()
    submit = useSubmit(() => {
      saves++
      return new Promise<void>((resolve) => (finish = resolve))
    }).submit
    return () => h('p')
  })
  await showInPage(component)
  const first = submit()
  // The first save is still out, so this call must not start another.
  void submit()
  expect(saves).toBe(1)
  finish()
  await first
  const second = submit()
  expect(saves).toBe(2)
  // Leaving is arranged while the second save is still out. The end of that save must then not
  // open the way for a third, not even once the 2000 ms have passed.
  page!.leaveAfter(2000, () => {})
  finish()
  await second
  moveClock(2000)
  void submit()
  expect(saves).toBe(2)
})

test('rows keep their place on the screen when one goes or a refresh brings others', async () => {
  let list!: ReturnType<typeof scriptedList>['list']
  let asked!: Asked[]
  const component = defineComponent(() => {
    ;({ list, asked } = scriptedList({ endsBy: 'onePage' }))
    return () => h(PagedList<Row>, { list }, { default: ({ row }: { row: Row }) => h('li', row.id) })
  })
  await showInPage(component)
  void list.reload('')
  await asked[0].answer([1, 2, 3])
  const items = () => [...document.querySelectorAll('li')]
  await expect.poll(items).toHaveLength(3)
  // These are the elements themselves. If rows were matched by position instead of by id, the text
  // would move to other elements and the comparison with `third` below would fail.
  const [, second, third] = items()
  list.rows = list.rows.filter(({ id }) => id !== 1)
  await expect.poll(items).toEqual([second, third])
  void list.refresh()
  await asked[1].answer([4, 3])
  await expect.poll(() => items()[1]).toBe(third)
})

test('an answer that can not be read is a page that did not come', async () => {
  const { list, asked } = scriptedList({
    // An error thrown while reading must also end the loading state, or the list would wait
    // forever and offer no retry.
    read() {
      throw new Error('unreadable')
    },
  })
  void list.reload('')
  await asked[0].answer([1])
  expect([list.isFailed, list.isLoading]).toEqual([true, false])
})
