import { isMobileNumber } from '@/app/texts'

interface Registration {
  phone: string
  userName: string
  /** The password, typed twice. */
  password: string
  passwordAgain: string
  /** The user agreement is accepted. */
  isAgreed: boolean
}

/** What is wrong with a registration, in the order of its form; empty when it is complete. */
export function registrationFault(form: Registration): string {
  if (!form.phone) return '手机号不能为空'
  if (!isMobileNumber(form.phone)) return '手机号码有误'
  if (!form.userName) return '姓名不能为空'
  if (!form.password) return '请输入密码'
  if (form.passwordAgain !== form.password) return '两次密码不一致'
  return form.isAgreed ? '' : '请先阅读并同意用户协议'
}
