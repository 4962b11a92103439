import type { MaterialSale, MaterialSpecsGoods } from '@/common/api/mall'
import { isCode } from '@/common/text/codes'
import { stockOf } from './price'

export type Sku = MaterialSpecsGoods
export type SpecOption = { value: string; label: string }
export type SpecGroup = SpecOption & { children: SpecOption[] }
/** The choice that a product offers: its SKUs on sale, and their options. */
export type Specs = { skus: Sku[]; groups: SpecGroup[] }

export type ShownOption = SpecOption & { isChosen: boolean; isSoldOut: boolean }
export type ShownGroup = SpecOption & { options: ShownOption[] }

const ON_SALE = 0
const [REDEEMABLE, ALL_REDEEMED] = [0, 1]

type Named = { specsIds?: string | null }

/** The options of an SKU or a cart line, one for each group. */
export const valuesOf = ({ specsIds }: Named) => (specsIds ? String(specsIds).split('-') : [])

export const isSkuOnSale = ({ status }: Pick<Sku, 'status'>) => isCode(status, ON_SALE)

/** Reads an option. Its label may contain colons. */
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

/** The first SKU that can be bought, or else the first one. */
export const defaultSku = ({ skus }: Specs, isPoints = false): Sku | undefined =>
  skus.find((sku) => (isPoints ? isCode(sku.pointsMallSaleStatus, REDEEMABLE) : !isGone(sku, false))) ?? skus[0]

export const skuOf = ({ skus }: Specs, chosen: string[]) =>
  skus.find((sku) => valuesOf(sku).join('-') === chosen.join('-'))

const withValue = (chosen: string[], at: number, value: string) => Object.assign([...chosen], { [at]: value })

/** The SKU after a tap on an option. If that combination doesn't exist, the option of the first group decides. */
export function choose(specs: Specs, chosen: string[], at: number, value: string): Sku | undefined {
  const wanted = withValue(chosen, at, value)
  return skuOf(specs, wanted) ?? specs.skus.find((sku) => valuesOf(sku)[0] === wanted[0])
}

/**
 * The groups as the sheet shows them for the `chosen` options. For points goods a sold-out option can be the chosen
 * one.
 */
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
