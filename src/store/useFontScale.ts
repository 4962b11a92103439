import { storeToRefs } from 'pinia'
import { useStore } from './'

/** Large-font mode: a page binds the class "care-style" of its outermost element to `getFontScale`. */
export function useFontScale() {
  const { getFontScale } = storeToRefs(useStore())
  return { getFontScale }
}
