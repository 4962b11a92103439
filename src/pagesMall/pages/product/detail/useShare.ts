import { type Ref, watch } from 'vue'
import { getBaseUrl } from '@/common/env'
import { miniProgram } from '@/features/share/card'
import { useShareButton } from '@/features/share/useShareButton'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'
import type { Product } from './product'

/** The share button. In every mode the page shares only the product, never an order. */
export function useShare(id: string, product: Ref<Product | undefined>) {
  const { path } = usePage()
  const { takePicture } = useShareButton(
    (imageUrl) =>
      product.value && {
        title: product.value.saleName,
        summary: t('life.detail.share'),
        imageUrl,
        href: pageUrl(`${getBaseUrl('tolvik_doc_url')}/goodDetails`, { id, shareType: 'goodDetails' }),
        miniProgram: miniProgram(pageUrl(path, { id })),
      },
  )
  watch(() => product.value?.sharePicture, takePicture)
}
