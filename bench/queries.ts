import type { PageQuery } from '@/platform/pages'

/** What the bench opens a page with, by the page's path, where the page draws little without it. */
export const queries: Record<string, PageQuery> = {}
