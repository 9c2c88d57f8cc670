/*
 * Loads one kind of staff into a list, and invites or removes members through the ERP server.
 * `kind` supplies the request for the list, the role for invitations and the texts for removal, so
 * the same code serves different kinds. The list loads when the page does; a successful invitation
 * refreshes it, while a removal takes the row out locally.
 */
import { reactive } from 'vue'
import { dropRow } from '@/app/deletion'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { usePageLog } from '@/app/remoteLog'
import { erpServer, showFailure, type Refusal } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { isStaffPhone, readStaff, type StaffKind, type StaffMember } from '@/features/team/staff'
import { toast, whileLoading } from '@/platform/feedback'
import { onLoad } from '@/platform/pages'

interface Results {
  /** Called when somebody was invited by telephone, with the server's message. */
  onInvited?: (msg: string) => void
  /**
   * Called after the row has been dropped, also when the server says that the member was already
   * removed.
   */
  onRemoved?: (member: StaffMember) => void
}

const ALREADY_REMOVED = '3113'

/** The dealer's staff of one kind, for `StaffList` and `InvitePhone`. */
export function useStaff(kind: StaffKind, { onInvited, onRemoved }: Results = {}) {
  const log = usePageLog(kind.label)
  const list = usePagedList<StaffMember>(kind.ask, {
    endsBy: 'onePage',
    // A null answer passes the check as an empty array would; any other value that isn't an array
    // gives undefined instead of rows.
    read: (res) => (Array.isArray(res ?? []) ? { rows: readStaff(res, kind) } : undefined),
  })

  const tellFailure = (answer: Refusal, text: string) =>
    showFailure(answer, text, { ms: answer.why === 'network' ? 1500 : 2500, lost: text })

  /** Invites somebody by telephone. Returns true if the request was sent, even if the server has refused it. */
  async function invite(phoneNum: string): Promise<boolean> {
    log('添加员工')
    // `fault` is false for a valid number: `!true && text` gives false. An empty number gets its
    // own message.
    const fault = phoneNum ? !isStaffPhone(phoneNum) && '请输入正确手机号码' : '请输入手机号码'
    if (fault) {
      toast(fault, { ms: 3500 })
      return false
    }
    const answer = await erpServer.postForm('/dev/erp/v1/appuser/invite/role', {
      phoneNum,
      roleType: kind.invitation?.roleType,
      customerCode: globalData.dealerUser.code,
    })
    if (answer.ok) {
      // Not awaited, so `onInvited` doesn't wait for the refreshed list.
      void list.refresh()
      onInvited?.(answer.msg)
    } else tellFailure(answer, '添加失败')
    return true
  }

  const { submit: remove } = useSubmit(async (member: StaffMember) => {
    const { done, gone } = kind.removal
    log(kind.removal.log)
    const answer = await whileLoading(() =>
      erpServer.postForm('/dev/erp/v1/energize/remove', {
        userId: member.id,
        loginName: globalData.dealerUser.tel1,
      }),
    )
    // ALREADY_REMOVED counts as success, since the member is gone either way; only the toast
    // differs. Other failures leave the row in place.
    if (!answer.ok && answer.code !== ALREADY_REMOVED) return tellFailure(answer, '删除失败')
    toast(answer.ok ? done : gone, { icon: 'success', mask: true })
    // Ids are compared as text, so 12 matches "12".
    dropRow(list, ({ id }) => String(id) === String(member.id))
    onRemoved?.(member)
  })

  onLoad(() => void list.reload())

  return reactive({ kind, list, log, invite, remove })
}

export type Staff = ReturnType<typeof useStaff>
