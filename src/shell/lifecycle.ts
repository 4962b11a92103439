export { onAnswer } from './answers'
export {
  onBackPress,
  onHide,
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onShow,
  onTabItemTap,
  onTitleButtonTap,
  onUnload,
} from './surface'
export { usePage } from './page'
export type { Page } from './page'
