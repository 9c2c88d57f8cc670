import { mainServer, type Answer } from '@/app/servers'
import type { ChosenFile } from '@/components/attachments'
import { authorFields } from '@/features/suggestions/suggestions'
import { addressesOf, uploadBatch } from '@/features/suggestions/uploadBatch'
import { toast } from '@/platform/feedback'

type Log = (action: string) => void

const savePost = (text: string, contentPath?: string) =>
  mainServer.postJson('/content/insertfacsimile', { ...authorFields(text), contentType: '3', contentPath })

/** `unanswered`: no answer came. The post may have been published all the same. */
type Outcome = 'published' | 'failed' | 'unanswered'

/** Tells the dealer what went wrong: `refusal` if the server didn't take the post, another text if no answer came. */
function tellOutcome(answer: Answer<unknown>, refusal: string): Outcome {
  if (answer.ok) return 'published'
  const isLost = answer.why === 'network'
  toast(isLost ? '请求超时，可能已发布，请先在“我分享的”中查看' : refusal, { ms: 2500 })
  return isLost ? 'unanswered' : 'failed'
}

async function publishText(text: string, log: Log) {
  log('只保存培训文字')
  return tellOutcome(await savePost(text), '包含非法信息')
}

async function publishVideo(text: string, file: Blob, log: Log) {
  log('保存视频')
  const fields = { isInsertion: '1', ...authorFields(text), contentType: '1', coverPath: '' }
  const answer = await mainServer.upload('/content/insertcontents', { ...fields, file })
  return tellOutcome(answer, '请检查您发布的内容是否合法')
}

/** Pictures that couldn't be uploaded are left out. If the server refuses one, the post isn't published. */
async function publishPictures(text: string, files: Blob[], log: Log) {
  const refusal = '包含非法信息请修改'
  log('保存图片')
  const answers = await uploadBatch(files, (file) => {
    log('批量上传')
    return mainServer.upload('/content/insertcontents', { isInsertion: '0', userType: '1', file })
  })
  log('保存图文')
  const refused = answers.find((answer) => !answer.ok && answer.why === 'refused')
  if (refused) return tellOutcome(refused, refusal)

  const stored = addressesOf(answers)
  if (stored.length < files.length) toast(`${files.length - stored.length}张图片上传失败`)
  return stored.length ? tellOutcome(await savePost(text, stored.join()), refusal) : 'failed'
}

/** Publishes a text, alone or with pictures or one video. If that fails, the dealer is told why. */
export function publishPost(text: string, files: ChosenFile[], log: Log): Promise<Outcome> {
  const [first] = files
  if (!first) return publishText(text, log)
  if (first.type === 'video') return publishVideo(text, first.file, log)
  const pictures = files.map(({ file }) => file)
  return publishPictures(text, pictures, log)
}
