import type { Ref } from 'vue'
import { useKeptAside } from '@/common/keeping/useKeptAside'
import { onLoad } from '@/shell/lifecycle'
import type { VicariousPassenger } from '@/store'

/**
 * Keeps the rider over a reload. Otherwise the taxi would be called for the caller. Gives the fields for the page's
 * address.
 */
export function useKeptRider(rider: Ref<VicariousPassenger | null>) {
  // After a reload on the rider's form, the form's answer comes before this page is loaded. It has to be kept too.
  const answer = rider.value
  rider.value = null
  const aside = useKeptAside(() => rider.value)
  rider.value = aside.left ?? null
  // Only changes after the setup are kept.
  if (answer) onLoad(() => void (rider.value = answer))
  return aside.query
}
