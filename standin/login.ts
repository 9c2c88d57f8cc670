/*
 * Signs in the one dealer of `world`, by `openId` or by password. Binding a phone stores the new
 * `openId` on the shared `dealer`, and the sign-in by `openId` and the later login check both
 * compare with that value. So binding has to come first for an `openId` that is not yet known.
 */
import type { Hono } from 'hono'
import { formOf, ok, refuse } from './answers'
import type { World } from './world'

const smsCode = '123456'

/** The ways to sign in, the binding of a phone number, and the app's reports about logins. */
export function loginRoutes(main: Hono, world: World) {
  const { dealer } = world
  const accounts: Record<string, string> = { [dealer.staffUser!]: '123456', test: 'test' }

  main.get('/orderAssistant/v1/appNewloginByOpenidAndCusCenter', (context) =>
    context.req.query('openId') === dealer.openId
      ? ok(context, dealer)
      : refuse(context, '您的微信还没有绑定手机号，是否现在绑定？', 1),
  )
  main.post('/orderAssistant/v1/login/wechart', async (context) => {
    const { loginName, psw } = await formOf(context)
    return accounts[loginName] === psw ? ok(context, dealer) : refuse(context, '账号或密码错误', 2)
  })

  main.get('/sms_login/getCusCenterVerifySmsCode', (context) => ok(context))
  main.get('/orderAssistant/v1/bindModilebyOpenIdOrCode', (context) => {
    const { mobile, verifyCode, openId } = context.req.query()
    if (verifyCode !== smsCode) return refuse(context, '验证码错误')
    // Both checks come before the assignment, so a failed binding leaves the earlier `openId` in
    // force.
    if (mobile !== dealer.staffUser) return refuse(context, '该手机号还不是经销商账号，请联系业务员')
    dealer.openId = openId
    return ok(context)
  })

  main.post('/orderAssistant/v1/checkLoginNew/:phone', async (context) => {
    const { openId } = await context.req.json()
    const isKnown = context.req.param('phone') === dealer.staffUser && openId === dealer.openId
    // A mismatch is no refusal here: the answer is still ok, but carries no dealer.
    return ok(context, isKnown ? dealer : undefined)
  })
  main.post('/app_login/registered', (context) => ok(context, true))
  main.post('/loginFail/addUserLoginFailInfo', (context) => ok(context))
  main.get('/orderAssistant/v1/saveUserLoginInfoAfterAuthenticated', (context) => ok(context))
}
