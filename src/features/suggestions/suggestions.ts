import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { formType, mainServer, type Answer, type Refusal } from '@/app/servers'
import type { Attachment, ChosenFile } from '@/components/attachments'
import { addressesOf, uploadBatch } from '@/features/suggestions/uploadBatch'

/** What the dealer has told the maker, with the maker's answers. */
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

/** The dealer's suggestions, the latest first. */
export const useSuggestionHistory = (onFailure?: (answer: Refusal) => void) =>
  usePagedList<FeedbackHistoryItem>(
    (pageNo) => {
      const query = { phone: globalData.dealerUser.staffUser, pageNo, pageSize: PAGE_SIZE }
      return mainServer.get('/disclosed/getTeaseByPhone', query, formType)
    },
    { endsBy: 'shortPage', pageSize: PAGE_SIZE, onFailure },
  )

const contentTypes = { text: '3', image: '2', video: '1' }

/** What every text that the dealer writes to the maker, or to the others in the feed, is sent with. */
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

/** Whatever the server has against it, the dealer reads this. */
const refusedWith = (msg: string, answer: Answer<string>) => (answer.ok ? answer : { ...answer, msg })

/**
 * Sends a suggestion: its text alone, or picture by picture with the video at the end. Only the last request saves it:
 * its answer tells what has become of the whole. `lost` counts the pictures that it was saved without.
 */
export async function sendSuggestion(text: string, files: ChosenFile[], log: (action: string) => void) {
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
  return { answer: answers[answers.length - 1], lost: before.length - addressesOf(before).length }
}
