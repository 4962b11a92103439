import type { IntegralAccount, MembershipBenefit } from '@/common/api/customer'
import { accDiv, accMul, twoDecimals } from '@/common/text/number'
import { getLanguageText } from '@/common/text/text'
import { isChinese } from '@/locale'

const SHOWN_BENEFITS = 4
const [MOST_WORDS, MOST_CHARACTERS] = [4, 7]

/** The account of a person who is no member yet. */
export const initIntegral: IntegralAccount = {
  membershipLevel: '',
  membershipName: '',
  points: 0,
  growthValue: 0,
  nextGrowthValue: 0,
  diffGrowthValue: 0,
  membershipBenefits: [],
}

function shortened(name: string): string {
  const [mark, most] = isChinese.value ? ['', MOST_CHARACTERS] : [' ', MOST_WORDS]
  const pieces = mark ? name.split(mark) : [...name]
  return pieces.length > most ? `${pieces.slice(0, most).join(mark)}...` : name
}

const benefitOf = (benefit: MembershipBenefit) => ({
  id: benefit.id,
  name: shortened(getLanguageText(benefit, 'benefitsNameZh', 'benefitsName', 'benefitsNameEn') || ''),
  icon: benefit.benefitsFileIdUrl?.[0],
  isLocked: Number(benefit.isUnlock) !== 1,
})

/** The progress to the next level in percent. For the highest level the back end's own value counts. */
function progressOf({ growthValue, nextGrowthValue, diffGrowthValue }: IntegralAccount) {
  if (!Number(nextGrowthValue)) return diffGrowthValue
  return twoDecimals(accDiv(accMul(growthValue ?? 0, 100), nextGrowthValue))
}

/** The contents of the level card, in the display language. */
export function levelOf(account: IntegralAccount) {
  const benefits = account.membershipBenefits ?? []
  return {
    name: getLanguageText(account, 'membershipNameZh', 'membershipName', 'membershipNameEn') || '',
    ground: account.profileMembershipLogUrl?.[0],
    icon: account.profileMembershipIconUrl?.[0],
    progress: progressOf(account),
    growth: `${account.growthValue ?? 0}/${account.nextGrowthValue ?? 0}`,
    benefits: benefits.slice(0, SHOWN_BENEFITS).map(benefitOf),
    hasMore: benefits.length > SHOWN_BENEFITS,
  }
}
