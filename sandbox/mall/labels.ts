/*
 * Holds the reasons for a cancellation and for a refund in three languages, and turns them into
 * numbered labels under the type that asks for them. A label's id comes from its row's place in
 * the table.
 */
import type { OrderLabel } from '../../src/common/api/order'

/**
 * `labelsOf` takes the texts apart by position, so a swapped pair would show the wrong language
 * without a type error.
 */
type Texts = [hant: string, hans: string, en: string]

/**
 * These twelve rows get the ids 101 to 112.
 */
const CANCEL_REASONS: Texts[] = [
  ['不想買了', '不想买了', 'I no longer want it'],
  ['選錯了款式或數量', '选错了款式或数量', 'Wrong option or quantity'],
  ['收貨地址填錯了', '收货地址填错了', 'Wrong delivery address'],
  ['想改為到店自提', '想改为到店自提', 'I would rather pick it up'],
  ['想改為郵寄', '想改为邮寄', 'I would rather have it mailed'],
  ['忘了使用優惠券', '忘了使用优惠券', 'I forgot to use a coupon'],
  ['運費太貴', '运费太贵', 'The postage is too high'],
  ['發貨時間太長', '发货时间太长', 'Shipping takes too long'],
  ['重複下單', '重复下单', 'I ordered it twice'],
  ['想加購其他商品', '想加购其他商品', 'I want to add other goods'],
  ['在別處找到更便宜的', '在别处找到更便宜的', 'I found it cheaper elsewhere'],
  ['付款遇到問題', '付款遇到问题', 'I had trouble paying'],
]

/**
 * These fourteen rows get the ids 131 to 144.
 */
const REFUND_REASONS: Texts[] = [
  ['不想要了', '不想要了', 'I no longer want it'],
  ['買錯或買多了', '买错或买多了', 'Bought the wrong one, or too many'],
  ['賣家遲遲未發貨', '卖家迟迟未发货', 'The seller has not shipped it'],
  ['一直未收到包裹', '一直未收到包裹', 'The parcel never came'],
  ['包裝或商品破損', '包装或商品破损', 'Packaging or goods damaged'],
  ['商品與描述不符', '商品与描述不符', 'Not as described'],
  ['尺寸或顏色不合適', '尺寸或颜色不合适', 'The size or colour does not suit'],
  ['賣家發錯貨', '卖家发错货', 'The seller sent the wrong goods'],
  ['少件或漏發', '少件或漏发', 'Something is missing'],
  ['已過或臨近保質期', '已过或临近保质期', 'Past or close to its date'],
  ['質量問題', '质量问题', 'Poor quality'],
  ['沒時間到店自提', '没时间到店自提', 'I have no time to pick it up'],
  ['已與賣家協商一致', '已与卖家协商一致', 'Agreed with the seller'],
  ['其他原因', '其他原因', 'Another reason'],
]

/**
 * The third row from 101 gets 103. A row put in the middle shifts every id after it, so add new
 * ones at the end. The first list has room for 30 rows before it runs into 131.
 */
const labelsOf = (rows: Texts[], firstId: number): OrderLabel[] =>
  rows.map(([zhTwText, zhChText, enText], index) => ({ id: firstId + index, zhTwText, zhChText, enText }))

/** The mall's lists, by `businessType`. */
export const mallLabels: Record<string, OrderLabel[]> = {
  1: labelsOf(CANCEL_REASONS, 101),
  3: labelsOf(REFUND_REASONS, 131),
}
