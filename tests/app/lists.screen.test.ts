import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { usePagedList } from '@/app/pagedList'
import { useSubmit } from '@/app/submit'
import PagedList from '@/components/PagedList.vue'
import { moveClock } from '@/platform/clock'
import { usePage } from '@/platform/pages'
import { showInPage } from '../support/showInPage'

interface Asked {
  pageNo: number
  query: string
  answer: (rows?: number[], pages?: number) => Promise<void>
}

function scriptedList(options?: Parameters<typeof usePagedList>[1]) {
  const asked: Asked[] = []
  const list = usePagedList<number, string>(
    (pageNo, query) =>
      new Promise((resolve) =>
        asked.push({
          pageNo,
          query,
          async answer(rows, pages) {
            resolve(rows && { rows, pages })
            await Promise.resolve()
            await Promise.resolve()
          },
        }),
      ),
    options,
  )
  return { list, asked }
}

test('a list drops answers to an older query and repeats a failed page', async () => {
  const { list, asked } = scriptedList()
  void list.more()
  void list.reload('旧')
  void list.reload('新')
  await asked[1].answer([1, 2], 2)
  await asked[0].answer([9], 1)
  expect(list.rows).toEqual([1, 2])

  void list.more()
  void list.more()
  await asked[2].answer(undefined)
  void list.more()
  await asked[3].answer([3], 2)
  expect(asked.map(({ pageNo, query }) => `${query}${pageNo}`)).toEqual(['旧1', '新1', '新2', '新2'])
  expect(list.rows).toEqual([1, 2, 3])
  expect(list.isDone).toBe(false)
  await list.more()
  expect(list.isDone).toBe(true)
})

test('without a count, a list ends with a page that is not full', async () => {
  const { list, asked } = scriptedList({ endsBy: 'shortPage', pageSize: 2 })
  void list.reload('')
  await asked[0].answer([1, 2])
  expect(list.isDone).toBe(false)
  void list.more()
  await asked[1].answer([3])
  expect(list.isDone).toBe(true)
})

test('a long list draws only the rows near the window, and asks for more at its bottom', async () => {
  const asked: number[] = []
  const component = defineComponent(() => {
    const list = usePagedList<number>(async (pageNo) => {
      asked.push(pageNo)
      return { rows: Array.from({ length: 400 }, (_, row) => (pageNo - 1) * 400 + row), pages: 2 }
    })
    void list.reload()
    return () => [
      h('p', { style: 'height: 300px' }),
      h(PagedList as never, { list, endText: '没有了' }, ({ row }: { row: number }) =>
        h('div', { style: 'height: 60px' }, `第${row}行`),
      ),
    ]
  })
  await showInPage(component)
  await expect.element(page.getByText('第0行', { exact: true })).toBeVisible()
  expect(document.querySelectorAll('.page-scroll div').length).toBeLessThan(200)

  const scroller = document.querySelector('.page-scroll')!
  const toBottom = () => (scroller.scrollTop = scroller.scrollHeight)
  await expect.poll(() => (toBottom(), document.body.textContent)).toContain('第799行')
  await expect.poll(() => (toBottom(), document.body.textContent)).toContain('没有了')
  expect(asked).toEqual([1, 2])
})

test('a save goes out once, and again only when the dealer stays', async () => {
  let saves = 0
  let finish = () => {}
  let submit = async () => {}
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
  void submit()
  expect(saves).toBe(1)
  finish()
  await first
  const second = submit()
  expect(saves).toBe(2)
  page!.leaveAfter(2000, () => {})
  finish()
  await second
  void submit()
  expect(saves).toBe(2)
  moveClock(2000)
  void submit()
  expect(saves).toBe(3)
})
