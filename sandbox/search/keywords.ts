/*
 * Keeps the operator's search keywords, hands them out by business and type, and counts how often
 * each is searched. The same table helps to match names: a typed text that equals a keyword in any
 * language is looked up by its traditional form, which is how `suggestions` finds names for an
 * English word. The table is fixed, while the counts are state that the calls change and the list
 * reads.
 */
import type { Context } from 'hono'
import type { SearchKeyword } from '../../src/common/api/deals'
import { type Calls, type List, defineSwitch } from '../business'
import { lacking, ok, refuse, refuseLacking } from '../reply'
import { slice } from '../world'

/** `type`: 1 takes turns in the search bar, 2 a hot tag under it, 3 on the search page */
type Line = [business: string, type: number, hant: string, hans: string, en: string]
/**
 * A keyword's id is its place in this table, counted from 1: 下午茶 is 1 and 杏仁餅 is 16. A row put in
 * the middle renumbers those after it, so add new ones at the end if ids matter.
 */
const lines: Line[] = [
  ['LIFE', 1, '下午茶', '下午茶', 'Afternoon tea'],
  ['LIFE', 1, '自助晚餐', '自助晚餐', 'Dinner buffet'],
  ['LIFE', 1, '電影', '电影', 'Cinema'],
  ['LIFE', 2, '葡撻', '葡挞', 'Egg tarts'],
  ['LIFE', 2, '酒店', '酒店', 'Hotels'],
  ['LIFE', 2, '咖啡', '咖啡', 'Coffee'],
  ['LIFE', 2, '手信', '手信', 'Gifts'],
  ['LIFE', 2, '按摩', '按摩', 'Massage'],
  ['LIFE', 2, '雲吞', '云吞', 'Wontons'],
  ['LIFE', 2, '火鍋', '火锅', 'Hotpot'],
  ['LIFE', 3, '雙人', '双人', 'For two'],
  ['LIFE', 3, '海鮮', '海鲜', 'Seafood'],
  ['LIFE', 3, '蛋糕', '蛋糕', 'Cake'],
  ['LIFE', 3, '豬扒包', '猪扒包', 'Pork chop bun'],
  ['LIFE', 3, '水療', '水疗', 'Spa'],
  ['SHOP', 1, '杏仁餅', '杏仁饼', 'Almond cakes'],
  ['SHOP', 1, '花磚', '花砖', 'Tiles'],
  ['SHOP', 1, '摺傘', '折伞', 'Umbrellas'],
  ['SHOP', 3, '蛋卷', '蛋卷', 'Egg rolls'],
  ['SHOP', 3, '茶', '茶', 'Tea'],
  ['SHOP', 3, '豬肉乾', '猪肉干', 'Pork jerky'],
  ['SHOP', 3, '橄欖', '橄榄', 'Olive'],
  ['SHOP', 3, '行李箱', '行李箱', 'Suitcase'],
  ['SHOP', 3, '耳機', '耳机', 'Headphones'],
]

const keywords = lines.map(([business, type, searchKeyZhHant, searchKeyZhHans, searchKeyEn], index) => ({
  business,
  type,
  record: { id: index + 1, searchKeyZhHant, searchKeyZhHans, searchKeyEn } satisfies SearchKeyword,
}))

/**
 * Whether a name fits a text. Deals and goods have names in traditional Chinese only; the operator's keywords find them
 * in every language.
 */
export function isNamed(name: string, text: string): boolean {
  // The whole text must equal a keyword, whatever its case. "egg tarts" becomes 葡撻 and finds names
  // that contain it; "egg" equals no keyword and is looked for as typed.
  const same = lines.find(([, , ...words]) => words.some((word) => word.toLowerCase() === text.toLowerCase()))
  return name.toLowerCase().includes(same?.[2] ?? text.toLowerCase())
}

export const keywordSwitch = defineSwitch('search.keywords', 'Search keywords', { set: true, none: false })

/** The number of searches for each keyword, by its id. */
const counts = slice<Record<string, number>>('keywordCounts', () => ({}))

export const keywordCounts: List = {
  name: 'search.counted',
  title: 'Searched keywords',
  // Keywords without a count are left out. The order is that of the table, not of the counts.
  lines: () =>
    keywords
      .filter(({ record }) => counts()[record.id])
      .map(({ record }) => ({ text: `${record.searchKeyZhHant} × ${counts()[record.id]}` })),
}

const MOST_SUGGESTIONS = 10

/** Answers a business's call for names that fit a typed text. */
export const suggestions = (onSale: () => readonly { name: string }[]) => (context: Context) => {
  const keyword = context.req.query('keyword')
  // An empty text is refused like a missing one: every name contains it, so it would match them
  // all.
  if (!keyword) return refuseLacking(context, 'keyword')
  const names = onSale().flatMap(({ name }) => (isNamed(name, keyword) ? name : []))
  return ok(context, names.slice(0, MOST_SUGGESTIONS))
}

export const keywordCalls: Calls = (api) => {
  api.get('/prod-api/app/life/common/getSearchKeyList', (context) => {
    const query = context.req.query()
    const lacks = lacking(query, ['type', 'versionNo', 'appType', 'businessType'])
    if (lacks) return refuseLacking(context, lacks)
    // Query values are strings, so `type` is made a number before it is compared.
    const asked = keywords.filter(
      ({ business, type }) => business === query.businessType && type === Number(query.type),
    )
    // With the switch off the call still checks its parameters, then succeeds with an empty list.
    return ok(context, keywordSwitch.value() ? asked.map(({ record }) => record) : [])
  })

  api.get('/prod-api/app/life/common/searchKeyNumAdd/:id', (context) => {
    const id = context.req.param('id')
    // The id stays a string, and it is also the key of the count. "01" is therefore refused and
    // can't start a second count for keyword 1.
    if (!keywords.some(({ record }) => String(record.id) === id)) return refuse(context, '關鍵詞不存在')
    counts()[id] = (counts()[id] ?? 0) + 1
    return ok(context)
  })
}
