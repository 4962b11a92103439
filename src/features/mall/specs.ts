import type { MaterialSale, MaterialSpecsGoods } from '@/common/api/mall'
import { isCode } from '@/common/util/codes'
import { stockOf } from './price'

export type Sku = MaterialSpecsGoods
export type SpecOption = { value: string; label: string }
export type SpecGroup = SpecOption & { children: SpecOption[] }
/** What can be had of a product: its SKUs on sale, and the options that they carry. */
export type Specs = { skus: Sku[]; groups: SpecGroup[] }

export type ShownOption = SpecOption & { isChosen: boolean; isSoldOut: boolean }
export type ShownGroup = SpecOption & { options: ShownOption[] }

const ON_SALE = 0
const [REDEEMABLE, ALL_REDEEMED] = [0, 1]

type Named = { specsIds?: string | null }

/** An SKU's or a cart line's option of each group. */
export const valuesOf = ({ specsIds }: Named) => (specsIds ? String(specsIds).split('-') : [])

export const isSkuOnSale = ({ status }: Pick<Sku, 'status'>) => isCode(status, ON_SALE)

/** A label may hold colons of its own. */
function optionOf(text: string): SpecOption {
  const [value = '', ...label] = text.split(':')
  return { value, label: label.join(':') }
}

export function specsOf({
  specsIds,
  materialSpecsGoodsList,
}: Pick<MaterialSale, 'specsIds' | 'materialSpecsGoodsList'>): Specs {
  const skus = (materialSpecsGoodsList ?? []).filter(isSkuOnSale)
  const groups = (specsIds ? specsIds.split('|') : []).map((text, at) => {
    const [group, ...options] = text.split(';').map(optionOf)
    return { ...group!, children: options.filter(({ value }) => skus.some((sku) => valuesOf(sku)[at] === value)) }
  })
  return { skus, groups }
}

const isGone = (sku: Sku, isPoints: boolean) =>
  isPoints ? isCode(sku.pointsMallSaleStatus, ALL_REDEEMED) : stockOf(sku) <= 0

/** The first that can be had, or else the first. */
export const defaultSku = ({ skus }: Specs, isPoints = false): Sku | undefined =>
  skus.find((sku) => (isPoints ? isCode(sku.pointsMallSaleStatus, REDEEMABLE) : !isGone(sku, false))) ?? skus[0]

export const skuOf = ({ skus }: Specs, chosen: string[]) =>
  skus.find((sku) => valuesOf(sku).join('-') === chosen.join('-'))

const withValue = (chosen: string[], at: number, value: string) => Object.assign([...chosen], { [at]: value })

/** The SKU that a tap on an option leads to. Where that combination doesn't exist, the first group's option holds. */
export function choose(specs: Specs, chosen: string[], at: number, value: string): Sku | undefined {
  const wanted = withValue(chosen, at, value)
  return skuOf(specs, wanted) ?? specs.skus.find((sku) => valuesOf(sku)[0] === wanted[0])
}

/** The groups as a sheet offers them while `chosen` holds. Of points goods a sold-out option can be the chosen one. */
export function shownGroups(specs: Specs, chosen: string[], isPoints = false): ShownGroup[] {
  const isPair = specs.groups.length === 2
  return specs.groups.map(({ children, ...group }, at) => {
    const offered = children.filter(({ value }) => !isPair || at === 0 || skuOf(specs, withValue(chosen, at, value)))
    const options = offered.map((option) => {
      const sku = skuOf(specs, isPair ? withValue(chosen, at, option.value) : [option.value])
      const isSoldOut = sku !== undefined && isGone(sku, isPoints)
      return { ...option, isSoldOut, isChosen: chosen[at] === option.value && (isPoints || !isSoldOut) }
    })
    return { ...group, options }
  })
}
