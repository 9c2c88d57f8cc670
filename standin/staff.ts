/*
 * Keeps the dealer's staff in `world.staff` and answers requests to list, invite and remove them.
 * Both lists go through `inRole`, which reads the array from the world at each call. That matters
 * because a removal puts a new array in its place, so a handler must not hold on to the old one.
 */
import type { Context } from 'hono'
import { formOf, ok, refuse } from './answers'
import type { Servers } from './servers'
import type { World } from './world'

/** A salesman or office worker of the dealer. The records of a salesman's shop visits have the same id. */
export interface StoredStaff {
  /**
   * For an invited person this is the telephone number, which is how a second invitation is
   * noticed.
   */
  id: string
  name: string
  picture: string
  role: 'salesman' | 'inventorykeeper' | 'financial'
  /** A colleague has removed this person, though the dealer's list still shows him. Removing him again is refused. */
  isGone?: boolean
}

const picture = '/sample/images/salesman.png'

export const sampleStaff = (): StoredStaff[] => [
  { id: 'salesman-1', name: '周小宁', picture, role: 'salesman' },
  { id: 'salesman-2', name: '欧阳立业', picture: '', role: 'salesman' },
  { id: 'salesman-3', name: '冯远', picture: '', role: 'salesman' },
  { id: 'salesman-4', name: '何去', picture: '', role: 'salesman', isGone: true },
  { id: 'keeper-1', name: '马守仓', picture, role: 'inventorykeeper' },
  { id: 'keeper-2', name: '田丰', picture: '', role: 'inventorykeeper' },
  { id: 'keeper-3', name: '何离', picture: '', role: 'inventorykeeper', isGone: true },
  { id: 'finance-1', name: '钱细算', picture: '', role: 'financial' },
  { id: 'finance-2', name: '安清', picture, role: 'financial' },
]

/**
 * The keys are the `roleType` values of an invitation. None leads to `salesman`, and an unlisted
 * value finds nothing and is refused.
 */
const invitedRoles: Record<string, StoredStaff['role']> = {
  1: 'inventorykeeper',
  2: 'financial',
  3: 'financial',
}

/** The dealer's salesmen and office staff: who they are, invitations by telephone number, removals. */
export function staffRoutes({ erp }: Servers, world: World) {
  const inRole = (role?: string) => world.staff.filter((one) => one.role === role)

  erp.get('/dev/erp/v1/energize/users', (context: Context) =>
    ok(
      context,
      inRole('salesman').map(({ id, name, picture }) => ({
        userId: id,
        userName: name,
        imageAddress: picture,
      })),
    ),
  )
  erp.get('/dev/erp/v1/manage/user/list', (context) =>
    ok(
      context,
      inRole(context.req.query('role')).map(({ id, name, picture }) => ({
        id,
        name,
        photo: picture,
        imageAddress: picture,
      })),
    ),
  )

  erp.post('/dev/erp/v1/appuser/invite/role', async (context) => {
    const { phoneNum, roleType } = await formOf(context)
    const role = invitedRoles[roleType]
    if (!role) return refuse(context, '角色不存在')
    if (world.staff.some(({ id }) => id === phoneNum)) return refuse(context, '该手机号已邀请')
    // The name comes from the last four digits: a number ending in 5678 gives 员工5678. After a
    // removal the same number can be invited again.
    world.staff.push({ id: phoneNum, name: `员工${phoneNum.slice(-4)}`, picture: '', role })
    return context.json({ code: 0, msg: '邀请成功' })
  })

  erp.post('/dev/erp/v1/energize/remove', async (context) => {
    const { userId } = await formOf(context)
    const member = world.staff.find(({ id }) => id === userId)
    // The person leaves the list before the answer is chosen. Someone with `isGone` therefore
    // disappears from later lists although this request is refused, and an unknown id changes
    // nothing and gets the same refusal.
    world.staff = world.staff.filter((one) => one !== member)
    return member && !member.isGone ? ok(context) : refuse(context, '用户已被删除', 3113)
  })
}
