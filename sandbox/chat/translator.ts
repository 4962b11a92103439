/*
 * Stands in for a translation service with a fixed table of sentence pairs. A request names two
 * languages, each text is looked up in the column of the first and answered from the column of the
 * second. The chat's own phrases are added to the table, so they translate both ways.
 */
import type { Calls } from '../business'
import { bodyOf } from '../reply'
import { DRIVER, PHRASES } from './words'

type Pair = [chinese: string, english: string]

const KNOWN: Pair[] = [
  ['我在A门口等', "I'm waiting at door A"],
  ['我在A门口', 'I am at door A'],
  ['请稍等', 'Please wait'],
  ['你好', 'Hello'],
  ['好的', 'OK'],
  ['谢谢', 'Thank you'],
  ['我在酒店大堂', "I'm in the hotel lobby"],
  ['我在巴士站', "I'm at the bus stop"],
  ['我在马路对面', "I'm across the street"],
  ['我打着黄色雨伞', 'I have a yellow umbrella'],
  ['我们有三个人', 'There are three of us'],
  ['还要多久', 'How much longer'],
  ...Object.values({ ...DRIVER, ...PHRASES }).flatMap(({ messageCn, messageEn }): Pair[] =>
    messageCn && messageEn ? [[messageCn, messageEn]] : [],
  ),
]
/**
 * The place of each language in a `Pair`. A language not listed here finds no translation.
 */
const SIDES: Record<string, number> = { chinese_simplified: 0, english: 1 }

/**
 * "Please wait!" and "please wait" both become "pleasewait", and either kind of apostrophe
 * disappears.
 */
const plain = (text: string) => text.toLowerCase().replace(/[\p{P}\s]/gu, '')

/** A translation service that knows some sentences of the street and fails at all others. */
export const translatorCalls: Calls = (api) => {
  api.post('/translate-api/translate', async (context) => {
    const { from = '', to = '', texts = [] } = await bodyOf<{ from: string; to: string; texts: string[] }>(context)
    // The first match wins, so the order of `KNOWN` decides between equal sentences.
    const text = texts.map((one) => KNOWN.find((pair) => plain(pair[SIDES[from]!] ?? '') === plain(one))?.[SIDES[to]!])
    // One unknown sentence fails the whole request. The length is checked because `every` is true
    // for an empty list.
    return context.json(text.length > 0 && text.every(Boolean) ? { result: 1, text } : { result: 0 })
  })
}
