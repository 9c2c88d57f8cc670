import { reactive } from 'vue'
import { listOf } from '@/app/records'
import { mainServer, showFailure } from '@/app/servers'

/** One of the maker's companies. Its short name is added at the end of a batch number. */
export interface BatchSuffix {
  name: string
  code: string
  shortName: string
}

const failed = '获取公司列表请求失败'

/** Loads the maker's companies as soon as the page opens. */
export function useBatchCompanies() {
  const companies = reactive({
    list: [] as BatchSuffix[],
    async load() {
      const answer = await mainServer.postJson('/certificate/getCorpShortName', undefined)
      if (answer.ok) companies.list = listOf(answer.res)
      else showFailure(answer, failed, { lost: failed })
    },
  })
  void companies.load()
  return companies
}

export type BatchCompanies = ReturnType<typeof useBatchCompanies>
