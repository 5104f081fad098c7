import { useQuery } from '@tanstack/react-query'

import { useTypedOnly } from '@/ui/form/useTypedOnly'

import { productQueries } from './queries'
import { productWithCode } from './rules'

/**
 * For a dialog about one article: a code scanned into it is neither number nor name, and does not save it. `take` says
 * whether it was this article's own.
 */
export function useUnitsOnly<T>(read: () => T, takeBack: (before: T) => void, take?: (code: string) => boolean) {
  const { data: products } = useQuery(productQueries.list())
  return useTypedOnly({
    read,
    takeBack,
    take,
    isCode: (code) => !!productWithCode(products, code),
    refusal: 'Yang dipindai adalah kode barang. Simpan isian barang ini dahulu.',
  })
}
