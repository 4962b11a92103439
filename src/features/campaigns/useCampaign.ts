import { computed, ref } from 'vue'
import { rethrowBug } from '@/common/rethrowBug'
import { useSignInFirst } from '@/features/account/useSignInFirst'
import { useStore } from '@/store'

/** The reason why a page can't show the campaign of its link. */
export type Obstacle = 'guest' | 'failed'

/** Loads a campaign at every show while `isDue` says so, and again at a tap after a failure. */
export function useCampaign(ask: () => Promise<unknown>, isDue = () => true) {
  const store = useStore()
  const hasFailed = ref(false)

  async function load() {
    hasFailed.value = false
    try {
      await ask()
    } catch (failure) {
      hasFailed.value = true
      rethrowBug(failure)
    }
  }

  const { signedIn } = useSignInFirst(() => (hasFailed.value || isDue()) && load())
  const obstacle = computed<Obstacle | undefined>(() => {
    if (!store.isLogin) return 'guest'
    return hasFailed.value ? 'failed' : undefined
  })
  return { obstacle, load, tryAgain: signedIn(load), signedIn }
}
