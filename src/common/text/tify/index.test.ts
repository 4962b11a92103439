import { expect, it } from 'vitest'
import { sify, tify } from './'

it.each([
  ['疱皰', '皰疱'],
  ['哗', '嘩'],
  ['干净的头发', '干淨的頭發'],
  ['皇后 台风 公里', '皇後 台風 公裡'],
  ['为爲 鉴鋻鑒 腭颚齶 啓産裏着', '為為 鑑鑑鑑 顎顎顎 啟產裡著'],
  ['只系胡面松范', '只系胡面松范'],
  ['10分钟后到，“出租车” A·B 🚕', '10分鐘後到，「出租車」 A·B 🚕'],
])('%s in traditional characters is %s', (simplified, traditional) => expect(tify(simplified)).toBe(traditional))

it.each([
  ['頭髮 乾淨 颱風 裏面', '头发 干净 台风 里面'],
  ['並併幷 乾幹榦 臺檯颱 後髮發', '并并并 干干干 台台台 后发发'],
  ['「的士」‧﹐﹑﹙﹫', '“的士”·，、（＠'],
])('%s in simplified characters is %s', (traditional, simplified) => expect(sify(traditional)).toBe(simplified))

it('gives an empty text for anything but a text', () => {
  expect([12, ['国'], null, undefined].map(tify)).toEqual(['', '', '', ''])
})
