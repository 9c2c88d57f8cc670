import { ok } from './answers'
import type { Servers } from './servers'

/** The server `visit` gets a copy of each chat message. */
export function chatRoutes({ visit }: Servers) {
  visit.post('/dev/my/data/v1/merchant/wechat/messaging/getSingleChat', (context) => ok(context))
}
