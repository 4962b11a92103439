import { computed } from 'vue'
import { answerOf } from '@/common/answerOf'
import { advertList } from '@/common/api/advert'
import { queryBenefitPackageSwitch } from '@/common/api/benefit'
import { memberRulesInfo, pointsRulesInfo } from '@/common/api/customer'
import {
  type AppFunctionCategory,
  type FunctionPageConfig,
  functionPageConfigList,
  sysAppFunctionCategoryByCategory,
} from '@/common/api/partner'
import { ADVERT_VARIETY, MINE_BANNER_POSITION, QUVA_ADVERT_TYPE } from '@/common/const/advert'
import { env } from '@/common/env'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { getLanguageText } from '@/common/text/text'
import { getStorage } from '@/platform/storage'
import { readRecord } from '@/shell/address'
import { useStore } from '@/store'
import { joinUsEntry, readList } from './menus'

/**
 * The operator's contents on the tab. Each is loaded once for a sign-in, and again until it has come. Only the switch
 * for packages is loaded each time.
 */
export function useOffering(upper: UpperParts) {
  const store = useStore()
  const packages = useRecord(async () => String((await queryBenefitPackageSwitch('app.isShow.package')).msg) === '1')
  const adverts = useRecord(async () => (await advertList({ adPage: QUVA_ADVERT_TYPE.MINE })).data ?? [])
  const memberConfig = useRecord(async () => (await memberRulesInfo()).data ?? { id: '', membershipShowConfig: 0 })
  const integralConfig = useRecord(async () => (await pointsRulesInfo()).data ?? { id: '', appShowConfig: 0 })
  const rules = env.isH5PageSet ? [] : [memberConfig, integralConfig]
  const joinUsTitle = useRecord<Partial<AppFunctionCategory>>(
    async () => (await answerOf(sysAppFunctionCategoryByCategory())).data ?? {},
  )
  const joinUsList = useRecord(async () =>
    ((await answerOf(functionPageConfigList())).rows ?? []).filter(({ showFlag }) => String(showFlag) === '1'),
  )
  upper.awaits(packages, ...rules)
  let isFirstShow = true

  /** Shows the menu that the home tab has stored. */
  function showStoredMenu() {
    joinUsTitle.record.value = readRecord<AppFunctionCategory>(getStorage('mine_joinUsTitle'))
    joinUsList.record.value = readList<FunctionPageConfig>(getStorage('mine_joinUsList'))
  }

  function loadForPassenger() {
    if (isFirstShow) showStoredMenu()
    const missing = rules.filter(({ record }) => !record.value?.id)
    for (const { hasFailed, load } of [adverts, ...missing, joinUsTitle, joinUsList])
      if (isFirstShow || hasFailed.value) void load()
  }

  onShowOrChange(() => {
    if (store.isLogin) loadForPassenger()
    else joinUsList.clear()
    isFirstShow = !store.isLogin
    void packages.load()
  })

  return {
    hasLevel: computed(() => Number(memberConfig.record.value?.membershipShowConfig) === 1),
    hasPoints: computed(() => Number(integralConfig.record.value?.appShowConfig) === 1),
    showBenefitPackage: packages.record,
    banners: computed(() =>
      (adverts.record.value ?? []).filter(
        ({ bannerPosition, type }) =>
          bannerPosition === MINE_BANNER_POSITION.bottom_1 && type === ADVERT_VARIETY.banner,
      ),
    ),
    joinUs: computed(() => ({
      title: getLanguageText(joinUsTitle.record.value, 'categoryZhHant', 'categoryZhHans', 'categoryEn') || '',
      entries: (joinUsList.record.value ?? []).map(joinUsEntry),
    })),
  }
}
