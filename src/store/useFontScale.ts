import { storeToRefs } from 'pinia'
import { useStore } from './'

/** Whether the passenger has chosen large letters. Pages grow by themselves: their frame has the class "care-style". */
export function useFontScale() {
  const { getFontScale } = storeToRefs(useStore())
  return { getFontScale }
}
