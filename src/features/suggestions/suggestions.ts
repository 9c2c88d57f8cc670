import { isMeantAgain, lookFirst } from '@/app/arrived'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { listOf } from '@/app/records'
import { formType, mainServer, nothing, type Answer, type Refusal } from '@/app/servers'
import type { Attachment, ChosenFile } from '@/components/attachments'
import { addressesOf, uploadBatch } from '@/features/suggestions/uploadBatch'

/** A suggestion of the dealer, with the maker's answers. */
export interface FeedbackHistoryItem {
  time?: string
  contentDesc?: string
  imgUrls?: Attachment[]
  answer?: FeedbackAnswer[]
}

export interface FeedbackAnswer {
  name?: string
  userPhoto?: string
  time?: string
  contentDesc?: string
}

const PAGE_SIZE = 8

const askForHistory = (pageNo: number) =>
  mainServer.get(
    '/disclosed/getTeaseByPhone',
    { phone: globalData.dealerUser.staffUser, pageNo, pageSize: PAGE_SIZE },
    formType,
  )

/** The dealer's suggestions, the latest first. */
export const useSuggestionHistory = (onFailure?: (answer: Refusal) => void) =>
  usePagedList<FeedbackHistoryItem>(askForHistory, { endsBy: 'shortPage', pageSize: PAGE_SIZE, onFailure })

export type SuggestionHistory = ReturnType<typeof useSuggestionHistory>

const contentTypes = { text: '3', image: '2', video: '1' }

/** The fields that go with every text that the dealer writes to the maker or in the feed. */
export const authorFields = (text: string) => ({
  userId: globalData.dealerUser.staffUser ?? '',
  userType: '1',
  contentTag: '',
  contentTotal: text,
  toUserType: '1',
  toUser: '',
  userName: globalData.dealerUser.loginUserName ?? '',
  userPhoto: globalData.userInfo.avatarUrl ?? '',
  contentDesc: text,
})

const feedbackPost = (text: string, type: keyof typeof contentTypes) => ({
  isInsertion: '1',
  ...authorFields(text),
  contentType: contentTypes[type],
  coverPath: '',
  custCode: globalData.dealerUser.code ?? '',
})

/** Replaces the server's own reason for a refusal by `msg`, which the dealer then reads. */
const refusedWith = (msg: string, answer: Answer<string>) => (answer.ok ? answer : { ...answer, msg })

interface Suggestion {
  text: string
  files: ChosenFile[]
  /** The dealer's earlier suggestions, as loaded before he sent this one. Undefined if they hadn't loaded. */
  known?: FeedbackHistoryItem[]
}

/**
 * Looks whether a suggestion that got no answer has been saved: then the history has a new entry with its text. If the
 * earlier history isn't known, any entry with this text counts.
 */
async function findSuggestion(sent: Suggestion) {
  const answer = await askForHistory(1)
  if (!answer.ok) return answer
  // A text that was sent with a picture comes back with CR LF as its line breaks.
  const textOf = ({ contentDesc }: FeedbackHistoryItem) => String(contentDesc ?? '').replace(/\r/g, '')
  // Both the time and the text are compared: the time may be only a day, which several entries share.
  const isKnown = (item: FeedbackHistoryItem) =>
    sent.known?.some((one) => one.time === item.time && textOf(one) === textOf(item))
  const isThere = listOf<FeedbackHistoryItem>(answer.res).some(
    (item) => textOf(item) === sent.text && !isKnown(item),
  )
  return { ...answer, res: isThere ? sent : undefined }
}

/**
 * Sends a suggestion, unless an earlier try has already saved it. If that isn't certain, the dealer is asked. The
 * answer holds the number of pictures that weren't saved.
 */
export const suggestionSave = (log: (action: string) => void) =>
  lookFirst(findSuggestion, async (sent: Suggestion, found): Promise<Answer<number>> => {
    const isThere = found?.text === sent.text && found.files === sent.files
    const isDone = isThere && (found.known || !(await isMeantAgain()))
    return isDone ? { ...nothing, res: 0 } : sendSuggestion(sent, log)
  })

/**
 * Sends a suggestion: either its text alone, or one request for each picture and then one for the video. Only the last
 * request saves the suggestion, so its answer tells whether that worked.
 */
async function sendSuggestion(
  { text, files }: Suggestion,
  log: (action: string) => void,
): Promise<Answer<number>> {
  const pictures = files.filter(({ type }) => type === 'image').map(({ file }) => file)
  const video = files.find(({ type }) => type === 'video')?.file
  const upload = (file: Blob, fields: Record<string, string>) =>
    mainServer.upload<string>('/disclosed/insertcontents', { ...fields, file })

  const answers = await uploadBatch(pictures, (picture, earlier) => {
    log('批量上传')
    return upload(picture, {
      ...feedbackPost(text, 'image'),
      imgUrls: addressesOf(earlier).join(),
      isCanSave: String(!video && earlier.length === pictures.length - 1),
    })
  })
  if (video) {
    log('保存视频')
    const fields = { ...feedbackPost(text, 'video'), imgUrls: addressesOf(answers).join() }
    answers.push(refusedWith('请检查您发布的内容是否合法', await upload(video, fields)))
  } else if (!pictures.length) {
    const answer = await mainServer.postJson<string>('/disclosed/save', feedbackPost(text, 'text'))
    answers.push(refusedWith('包含非法信息请修改', answer))
  }
  const before = answers.slice(0, -1)
  const answer = answers[answers.length - 1]
  return answer.ok ? { ...answer, res: before.length - addressesOf(before).length } : answer
}
