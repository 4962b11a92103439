import { onAnswer } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'

/** Opens the area codes as a page of their own. `onChosen` hears nothing when that is left without a choice. */
export function useAreaCodes(onChosen: (areaCode: string) => void) {
  onAnswer<{ value: string }>('selectAreaCode', ({ value }) => onChosen(value))
  return () => navigateTo('/pages/login/selectAreaCode')
}
