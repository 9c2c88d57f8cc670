import { isExample, type PatrolRecord } from '@/features/team/patrol'
import { openPage } from '@/platform/pages'

/** The page of one record, with all its comments. */
export const openRecord = (record: PatrolRecord) =>
  openPage('secondPages/workcircle/recorddetail/recorddetail', { record, isfake: String(isExample(record)) })
