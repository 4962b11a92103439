/*
 * Holds a small tree of Chinese regions, three levels deep, and looks up addresses in it. The
 * compact `PROVINCES` table is turned once, on loading, into the `AdminRegion` nodes of `country`.
 * `regionByCodes` then walks down that tree, code by code.
 */
import type { AdminRegion } from '../../src/common/api/mall'

/**
 * A region without `below` is a leaf, as with 路環, which has no counties.
 */
type Branch = [code: string, fullName: string, below?: Branch[]]

// prettier-ignore
const PROVINCES: Branch[] = [
  ['820000', '澳門特別行政區', [
    ['820100', '澳門半島', [['820001', '花地瑪堂區'], ['820002', '花王堂區'], ['820003', '大堂區'], ['820004', '望德堂區'], ['820005', '風順堂區']]],
    ['820200', '氹仔', [['820006', '嘉模堂區'], ['820007', '路氹填海區']]],
    ['820300', '路環'],
  ]],
  ['810000', '香港特別行政區'],
  ['440000', '廣東省', [
    ['440400', '珠海市', [['440402', '香洲區'], ['440403', '斗門區'], ['440404', '金灣區']]],
    ['440100', '廣州市', [['440103', '荔灣區'], ['440104', '越秀區'], ['440105', '海珠區'], ['440106', '天河區']]],
    ['440300', '深圳市', [['440303', '羅湖區'], ['440304', '福田區'], ['440305', '南山區']]],
    ['441900', '東莞市'],
    ['442000', '中山市'],
  ]],
  ['350000', '福建省', [
    ['350100', '福州市', [['350102', '鼓樓區'], ['350103', '台江區']]],
    ['350200', '廈門市', [['350203', '思明區'], ['350206', '湖里區']]],
  ]],
  ['310000', '上海市', [['310100', '上海城區', [['310101', '黃浦區'], ['310104', '徐匯區'], ['310115', '浦東新區']]]]],
  ['110000', '北京市', [['110100', '北京城區', [['110101', '東城區'], ['110105', '朝陽區'], ['110108', '海淀區']]]]],
  ['460000', '海南省', [
    ['460100', '海口市', [['460106', '龍華區'], ['460108', '美蘭區']]],
    ['460200', '三亞市', [['460203', '吉陽區'], ['460204', '天涯區']]],
  ]],
]

/**
 * Builds a node and, by recursion, all those below it, handing down its own code as their
 * parent's. The short name loses its ending, so 廣東省 becomes 廣東, while 香洲區 keeps its 區. A leaf gets
 * undefined as `children`, not an empty list.
 */
const grown = ([adminCode, adminFullname, below]: Branch, parentAdminCode: string): AdminRegion => ({
  id: Number(adminCode),
  adminCode,
  adminFullname,
  adminName: adminFullname.replace(/(特別行政區|省|市)$/, ''),
  parentAdminCode,
  children: below?.map((branch) => grown(branch, adminCode)),
})

export const country = grown(['86', '中國', PROVINCES], '0')

/**
 * The six fields of an address for the codes of a province, a city and a county. Nothing if the codes don't fit
 * together.
 */
export function regionByCodes(...codes: unknown[]) {
  const found: AdminRegion[] = []
  // Empty codes are skipped, so 820000 and 820300 without a county are valid. If the city is left
  // out but a county given, the county is sought among the cities and not found.
  for (const code of codes.filter(Boolean)) {
    // Each code is sought only below the region found before it: 820100 after 440000 gives
    // nothing. Codes may be numbers or strings.
    const next = (found.at(-1) ?? country).children?.find(({ adminCode }) => adminCode === String(code))
    if (!next) return undefined
    found.push(next)
  }
  // Without any codes `province` is undefined, and so is the result. A missing city or county
  // becomes an empty string.
  const [province, city, county] = found
  return (
    province && {
      provinceCode: province.adminCode,
      provinceName: province.adminFullname,
      cityCode: city?.adminCode ?? '',
      cityName: city?.adminFullname ?? '',
      countyCode: county?.adminCode ?? '',
      countyName: county?.adminFullname ?? '',
    }
  )
}
