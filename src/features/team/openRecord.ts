import { isExample, type PatrolReactions, type PatrolRecord } from '@/features/team/patrol'
import { openPage } from '@/platform/pages'

/** Opens the page of a record with all its comments. New likes and comments there also go into `record`. */
export const openRecord = (record: PatrolRecord) =>
  openPage(
    'secondPages/workcircle/recorddetail/recorddetail',
    { record, isfake: String(isExample(record)) },
    { reactions: (latest: PatrolReactions) => Object.assign(record, latest) },
  )
