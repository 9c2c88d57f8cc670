import { loadingText } from '@/app/texts'

/** The texts of a page on which the dealer can write to the maker. */
export interface SuggestionPlace {
  /** The name of the page in the log of the dealer's actions. */
  label: string
  /** What the log calls a tap on the button. */
  sending: string
  placeholder: string
  button: string
  /** What the dealer is told if he has written nothing. */
  nothing: string
  /** What the dealer is told once his text is saved. */
  thanks: string
  heading: string
  /**
   * The last line below the dealer's earlier texts: while they load, while there are more to load, and after the last
   * one.
   */
  busy: string
  more: string
  end: string
}

export const suggestionPlaces = {
  box: {
    label: '我的吐槽',
    sending: '保存',
    placeholder: '在此输入您的建议......',
    button: '发送建议',
    nothing: '分享点什么吧',
    thanks: '感谢您的建议',
    heading: '我的历史建议',
    busy: loadingText,
    more: '',
    end: '---- 已无更多建议 ----',
  },
  feed: {
    label: 'zuz',
    sending: '保存反馈',
    placeholder: '就在这里输入你想说的话吧，意见和建议都可以大家一起解决问题....',
    button: '马上反馈',
    nothing: '反馈点什么吧',
    thanks: '感谢您的反馈',
    heading: '我的历史反馈',
    busy: '拼命加载中...',
    more: '上拉加载更多',
    end: '然后就没有然后了...',
  },
} satisfies Record<string, SuggestionPlace>
