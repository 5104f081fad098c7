/*
 * Offers the stocked products for a purchase, searched, sorted and drawn in growing portions. The
 * purchase itself stays with the parent: a tap reports the product through `onToggle`, a code
 * ended with Enter goes to `onCode`, and the new `lines` come back as props to mark what is
 * chosen. Only the filter, the order and a counter that renews the search field are kept here.
 */
import { clsx } from 'clsx'
import { ArrowUpDown, PackageSearch } from 'lucide-react'
import { useMemo, useState, type KeyboardEvent } from 'react'
import toast from 'react-hot-toast'

import { ProductFilters } from '@/cooperative/products/ProductFilters'
import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { productMatcher, type CoopProduct, type CoopProductCategory } from '@/cooperative/products/rules'
import { formatRupiah } from '@/core/format'
import { IconButton } from '@/ui/controls/AppButton'
import { useGrowing } from '@/ui/data/rows'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { lineOf, PICKER_ORDERS, type CoopPurchaseLine, type PickerOrder } from './rules'

type Props = {
  products: CoopProduct[]
  categories: CoopProductCategory[]
  /**
   * The picker reads these to mark products and show quantities, and never alters them.
   */
  lines: CoopPurchaseLine[]
  onToggle: (product: CoopProduct) => void
  /** Tells whether an article has this code, and so is in the purchase now. */
  onCode: (code: string) => boolean
}

export function ProductPicker({ products, categories, lines, onToggle, onCode }: Props) {
  const [filter, setFilter] = useState({ search: '', category: 'ALL' })
  // Serves as the `key` of `ProductFilters`. Raising it makes React mount the filters anew, so any
  // state they keep themselves starts again from the emptied search.
  const [taken, setTaken] = useState(0)
  const [order, setOrder] = useState<PickerOrder>('name_asc')
  // Products without stock keeping are left out, as there is nothing to receive for them. `sort`
  // works in place, but on the array that `filter` has just made, so the parent's `products` keep
  // their order.
  const found = useMemo(
    () =>
      products
        .filter(({ useStock }) => useStock)
        .filter(productMatcher(filter.search, filter.category))
        .sort(PICKER_ORDERS[order].compare),
    [products, filter, order],
  )
  // Counts over the sifted and sorted list, so the portion drawn is the top of the current order.
  const { count, isComplete, end } = useGrowing(found, 30)

  /** A scanner types a code and ends it with Enter. Left in the search, a tap on what it finds would take it off again. */
  function takeTyped({ key, target }: KeyboardEvent) {
    // Keys bubble up from everything in the bar, and Enter on the sort button is no search, so
    // only an input counts. The text is trimmed: ' A01 ' gives 'A01', and blanks alone give an
    // empty string, which ends the function below.
    const typed = key === 'Enter' && target instanceof HTMLInputElement && target.value.trim()
    // When no article has the code, the text stays as an ordinary search.
    if (!typed || !onCode(typed)) return
    // Only the search is emptied; the chosen category stays.
    setFilter({ ...filter, search: '' })
    setTaken(taken + 1)
  }

  // Each order names its `next`, so the cycle is defined by `PICKER_ORDERS`. The fixed toast id
  // makes quick presses replace one message instead of piling up several.
  function cycleOrder() {
    const { next } = PICKER_ORDERS[order]
    setOrder(next)
    toast(`Urutan: ${PICKER_ORDERS[next].label}`, { id: 'sort-toast', duration: 1500 })
  }

  return (
    <Card>
      <div role="presentation" className="flex gap-2 border-b p-3" onKeyDown={takeTyped}>
        <ProductFilters
          key={taken}
          filter={filter}
          categories={categories}
          onChange={(change) => setFilter({ ...filter, ...change })}
        />
        <IconButton
          variant="outline"
          icon={ArrowUpDown}
          label={`Ubah urutan (${PICKER_ORDERS[order].label})`}
          onClick={cycleOrder}
        />
      </div>
      {!found.length && <Notice icon={PackageSearch} title="Tidak ada produk ditemukan." />}
      <div className="divide-y overflow-y-auto lg:max-h-[calc(100dvh-20rem)]">
        {found.slice(0, count).map((product) => {
          // The product's line in the purchase, if it has one. It decides the pressed state, the
          // colour and the badge with the quantity.
          const line = lineOf(lines, product.id)
          return (
            <button
              key={product.id}
              type="button"
              aria-pressed={!!line}
              className={clsx(
                'flex w-full items-center gap-2 px-3 py-2 text-left',
                line ? 'bg-work-soft' : 'hover:bg-hover',
              )}
              onClick={() => onToggle(product)}
            >
              <ProductPicture product={product} />
              <span className="grid min-w-0 grow">
                <span className="font-medium wrap-anywhere">{product.name}</span>
                <span className="text-sm text-muted">
                  {formatRupiah(product.costPrice)} | {formatRupiah(product.price)}
                </span>
              </span>
              {line && (
                <Badge variant="outline">
                  {line.quantity} {product.unit}
                </Badge>
              )}
            </button>
          )
        })}
        {!isComplete && <div ref={end} className="h-px" />}
      </div>
    </Card>
  )
}
