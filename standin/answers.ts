import type { Context } from 'hono'

/** The fields of a posted form. */
export type Form = Record<string, string>
export const formOf = (context: Context) => context.req.parseBody<Form>()

/** Answers an accepted request. The server of 闻雀, the salesman app, names the fields differently. */
export const ok = (context: Context, res?: unknown) =>
  context.req.path.startsWith('/sample/wenque/')
    ? context.json({ code: 'code_success', msg: '', data: res })
    : context.json({ code: 0, msg: '', res })

export const refuse = (context: Context, msg: string, code: number | string = 1) =>
  context.json({ code, msg })

/** The address of a file on this server, with "http" and the host: the app opens documents only by such addresses. */
export const absolute = (context: Context, path: string) => new URL(path, context.req.url).href

/** One page of a list, with the number of pages. A page size of -1 asks for the whole list. */
export function pageOf<Row>(list: Row[], query: { pageNo?: string | number; pageSize?: string | number }) {
  const pageNo = Number(query.pageNo ?? 1)
  const size = Number(query.pageSize) > 0 ? Number(query.pageSize) : list.length
  const start = (pageNo - 1) * size
  return { rows: list.slice(start, start + size), pages: Math.ceil(list.length / size) || 1, pageNo }
}
