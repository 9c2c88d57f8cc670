import { isExample, type PatrolReactions, type PatrolRecord } from '@/features/team/patrol'
import { openPage } from '@/platform/pages'

/** The page of one record, with all its comments. What happens to it there shows here too. */
export const openRecord = (record: PatrolRecord) =>
  openPage(
    'secondPages/workcircle/recorddetail/recorddetail',
    { record, isfake: String(isExample(record)) },
    { reactions: (latest: PatrolReactions) => Object.assign(record, latest) },
  )
