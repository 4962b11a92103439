import { shallowRef } from 'vue'
import { type IntegralConfig, pointsRulesInfo } from '@/common/api/customer'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { onShow } from '@/shell/lifecycle'

/** The rules of points, which the mall's rows need. */
export function useIntegralConfig() {
  const integralConfig = shallowRef<Partial<IntegralConfig>>()
  onShow(() => {
    if (!integralConfig.value) pointsRulesInfo().then(({ data }) => (integralConfig.value = data ?? {}), rethrowBug)
  })
  return integralConfig
}
