import { onAnswer } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'

/** Opens the page of area codes. `onChosen` isn't called when the passenger leaves it without a choice. */
export function useAreaCodes(onChosen: (areaCode: string) => void) {
  onAnswer<{ value: string }>('selectAreaCode', ({ value }) => onChosen(value))
  return () => navigateTo('/pages/login/selectAreaCode')
}
