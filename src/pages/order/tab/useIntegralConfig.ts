import { shallowRef } from 'vue'
import { type IntegralConfig, pointsRulesInfo } from '@/common/api/customer'
import { throwFault } from '@/common/util/fault'
import { onShow } from '@/shell/lifecycle'

/** The rules of points, which the mall's rows need. */
export function useIntegralConfig() {
  const integralConfig = shallowRef<Partial<IntegralConfig>>()
  onShow(() => {
    if (!integralConfig.value) pointsRulesInfo().then(({ data }) => (integralConfig.value = data ?? {}), throwFault)
  })
  return integralConfig
}
