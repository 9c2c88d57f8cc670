/*
 * Copies the phone's measurements into `globalData` and a CSS variable, with bar heights worked
 * out from model and status bar.
 */
import { globalData } from '@/app/globalData'
import { phone } from '@/platform/phone'

/** Height in px of the status bar and the title bar together. */
export function totalBarHeight(model: string, statusBarHeight: number): number {
  // These models get 88 whatever their status bar height.
  if (model.includes('iPhone X') || model.includes('iPad')) return 88
  if (model.includes('iPhone')) return statusBarHeight > 24 ? 88 : 64
  return statusBarHeight > 24 ? 84 : 68
}

/**
 * `start` awaits this before `appShown`, which reads `globalData.system`.
 */
export async function readSystem() {
  const { platform, model, windowWidth, windowHeight, statusBarHeight } = await phone.systemInfo()
  const barsHeight = totalBarHeight(model, statusBarHeight)
  // An Android phone with a 24px status bar gets 68 - 24 = 44 for the title bar.
  Object.assign(globalData, {
    system: platform,
    phoneModel: model,
    windowWidth,
    windowHeight,
    statusBarHeight,
    barsHeight,
    titleBarHeight: barsHeight - statusBarHeight,
  })
  document.documentElement.style.setProperty('--status-bar-height', `${statusBarHeight}px`)
}
