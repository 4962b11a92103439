import type { Ref } from 'vue'
import { useKeptAside } from '@/common/use/useKeptAside'
import { onLoad } from '@/shell/lifecycle'
import type { VicariousPassenger } from '@/store'

/** A reload must not make the caller the one who rides. Gives what the page's address has to bear. */
export function useKeptRider(rider: Ref<VicariousPassenger | null>) {
  // After a reload on the rider's form the page comes later than its answer, which is to be kept as well.
  const answer = rider.value
  rider.value = null
  const aside = useKeptAside(() => rider.value)
  rider.value = aside.left ?? null
  // Only what comes after the set-up is kept.
  if (answer) onLoad(() => void (rider.value = answer))
  return aside.query
}
