import type { Component } from 'vue'
import { builtFiles, fetchFile } from '@/platform/builtFiles'
import type { PageTable } from '@/platform/pages'
import type { TabItem } from '@/platform/tabBar'
import { routes } from '@/settings/routes'
import cartSelected from '@/static/images/icon/cart_h_icon.png'
import cartIcon from '@/static/images/icon/cart_icon.png'
import familySelected from '@/static/images/icon/family_h_icon.png'
import familyIcon from '@/static/images/icon/family_icon.png'
import homeSelected from '@/static/images/icon/index_h_icon.png'
import homeIcon from '@/static/images/icon/index_icon.png'
import messageSelected from '@/static/images/icon/message_h_icon.png'
import messageIcon from '@/static/images/icon/message_icon.png'
import userSelected from '@/static/images/icon/user_h_icon.png'
import userIcon from '@/static/images/icon/user_icon.png'

export const homePage = 'pages/indexproduct/indexproduct'

// The home tab is part of the app's first script: a script of its own would be fetched after that, and the tab would
// show later. The table of the other pages is fetched when the first of them is needed.
const home = import.meta.glob<{ default: Component }>('/src/pages/indexproduct/indexproduct.vue', {
  eager: true,
})

export const pageTable: PageTable = {
  routes,
  async load(path) {
    const file = `/src/${path}.vue`
    if (home[file]) return home[file]
    const { [path]: files = [] } = await builtFiles()
    await Promise.all(files.map(fetchFile))
    return (await import('@/settings/screens')).screens[file]()
  },
}

/** What the dealer reads in place of a page or a function that the app doesn't have. */
export const missingText = '该功能正在建设中，敬请期待'

export const tabItems: TabItem[] = [
  { label: '首页', path: homePage, icon: homeIcon, selectedIcon: homeSelected },
  {
    label: '消息',
    path: 'pages/tabMessage/chatindex/chatindex',
    icon: messageIcon,
    selectedIcon: messageSelected,
  },
  { label: '家人', path: 'pages/content/contentindex/index', icon: familyIcon, selectedIcon: familySelected },
  { label: '购物车', path: 'pages/shopcart/shopcart', icon: cartIcon, selectedIcon: cartSelected },
  { label: '我的', path: 'pages/user/user', icon: userIcon, selectedIcon: userSelected },
]

/**
 * The pages whose code is fetched ahead, in this order: first the tabs, then the way from the goods to an order, then
 * all others.
 */
export const pagesFetchedAhead = new Set([
  ...tabItems.map(({ path }) => path),
  'pages/goods/goodstype/goodstype',
  'pages/goods/goodsdetail/goodsdetail',
  'pages/order/confirmorder/confirmorder',
  'pages/order/nonlocalconfirm/nonlocalconfirm',
  ...routes.map(({ path }) => path),
])
