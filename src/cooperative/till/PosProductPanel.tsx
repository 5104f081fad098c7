/*
 * Lets people search and filter the products and, for cashiers, put them into the cart by a press,
 * by typing or by scanning. Search text and category live here and narrow the query's data to the
 * list that the grid draws. A scan ends in takeTyped, which looks for the code itself and does not
 * depend on what the grid shows.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { clsx } from 'clsx'
import { PackageSearch, Search } from 'lucide-react'
import { memo, useMemo, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { productQueries } from '@/cooperative/products/queries'
import {
  categoryKey,
  productMatcher,
  productWithCode,
  unitsForSale,
  type CoopProduct,
} from '@/cooperative/products/rules'
import { formatRupiah } from '@/core/format'
import { AppInput } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { pressable } from '@/ui/controls/pressable'
import { useGrowing } from '@/ui/data/rows'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { useReaderField } from '@/ui/form/useReaderField'

import { KeyHint, SEARCH, useTillKey } from './keys'

/**
 * Whether this function is there decides between till and catalogue, from the panel down to each
 * card.
 */
type Adding = { /** Given to cashiers only. */ addToCart?: (product: CoopProduct) => void }

export function PosProductPanel({ products, addToCart }: Adding & { products: UseQueryResult<CoopProduct[]> }) {
  // A failed read of the categories costs only the filter chips; the products are read on their
  // own.
  const categories = useQuery(productQueries.categories())
  const [search, setSearch] = useState('')
  // Holds the name of a category, not its id; undefined stands for all products.
  const [category, setCategory] = useState<string>()
  // The memo keeps the same array as long as nothing it depends on changes, so a change in the
  // cart does not redraw the memoised grid. It is undefined before the first read, which is not
  // the same as an empty list: the one shows a spinner or the error, the other says that nothing
  // was found.
  const found = useMemo(
    () => products.data?.filter(productMatcher(search, category)),
    [products.data, search, category],
  )
  const field = useRef<HTMLInputElement>(null)
  // A press on a touch screen leaves the focus on its button.
  useReaderField(field)
  // Selecting the text as well lets the next typing replace it.
  function toSearch() {
    field.current?.focus()
    field.current?.select()
  }
  // For shoppers this passes false, and F2 keeps its usual meaning in the browser.
  useTillKey('F2', !!addToCart && toSearch)

  /** A scanner types a code and ends it with Enter. The first one may come before the products. */
  async function takeTyped() {
    // The field hears Enter in the catalogue as well, where nothing can be bought, and a blank
    // search would not point to any one article.
    if (!addToCart || !search.trim()) return
    // The next scan takes the place of this one, and whoever scans looks at the goods.
    field.current?.select()
    // With cancelRefetch off, a read that is already running is waited for and not started over.
    // Meanwhile search keeps the text from the moment Enter was pressed, whatever is typed since.
    const { data } = products.data ? products : await products.refetch({ cancelRefetch: false })
    const hits = data?.filter(productMatcher(search, category))
    // An exact code wins, and it is looked up among all products, so a scan works whatever
    // category is chosen. Otherwise the filter must leave exactly one: a word that fits three
    // articles adds none and leaves them on view. If the read failed, hits is undefined and not
    // empty, so the article is not reported as missing.
    const product = productWithCode(data, search) ?? (hits?.length === 1 ? hits[0] : undefined)
    if (product) {
      addToCart(product)
      // Empties the field only if it still holds this search. A code begun during the wait is
      // kept.
      setSearch((now) => (now === search ? '' : now))
    } else if (hits?.length === 0) toast.error(`Barang "${search.trim()}" tidak ditemukan.`)
  }

  // Products already read stay on view even if a later read fails, because found is tested before
  // isError.
  return (
    <div className="flex min-w-0 flex-2 flex-col gap-2 pt-3">
      <div className="relative mx-3">
        <AppInput
          ref={field}
          id={SEARCH}
          name="searchProduct"
          aria-label="Cari Produk"
          placeholder="Cari barang (nama/kode)..."
          autoComplete="off"
          leftIcon={Search}
          value={search}
          // The next code is not added to what was searched before.
          isReplaced
          onChange={({ target }) => setSearch(target.value)}
          onKeyDown={({ key }) => key === 'Enter' && void takeTyped()}
        />
        {addToCart && (
          <span className="absolute top-1/2 right-3 -translate-y-1/2 text-muted max-lg:hidden">
            <KeyHint>F2</KeyHint>
          </span>
        )}
      </div>
      <FailedRead query={categories} name="Kategori" />
      {!!categories.data?.length && (
        <div className="scrollbar-none flex shrink-0 gap-1.5 overflow-x-auto px-3">
          <Chip isOn={!category} onClick={() => setCategory(undefined)}>
            Semua Produk
          </Chip>
          {categories.data.map(({ id, name }) => (
            <Chip key={id} isOn={categoryKey(name) === categoryKey(category ?? '')} onClick={() => setCategory(name)}>
              {name}
            </Chip>
          ))}
        </div>
      )}
      <div className="min-h-0 grow overflow-y-auto px-3 pb-3">
        {found ? (
          <ProductGrid products={found} addToCart={addToCart} />
        ) : products.isError ? (
          <Reading query={products} name="Produk" />
        ) : (
          <Spinner text="Loading products..." />
        )}
      </div>
    </div>
  )
}

/**
 * Draws only the first part of a long list, up to count. The thin div behind the cards marks the
 * end for useGrowing and is left out once the list is complete. The hook must run before the
 * return for an empty list.
 */
const ProductGrid = memo(function ProductGrid({ products, addToCart }: Adding & { products: CoopProduct[] }) {
  const { count, isComplete, end } = useGrowing(products, 30)
  if (!products.length) return <Notice icon={PackageSearch} title="Tidak ada produk ditemukan." />
  return (
    <>
      <div className={clsx('grid grid-cols-2 gap-2', addToCart ? 'md:grid-cols-3' : 'md:grid-cols-4 lg:grid-cols-5')}>
        {products.slice(0, count).map((product) => (
          <ProductCard key={product.id} product={product} addToCart={addToCart} />
        ))}
      </div>
      {!isComplete && <div ref={end} className="h-px" />}
    </>
  )
})

const ProductCard = memo(function ProductCard({ product, addToCart }: Adding & { product: CoopProduct }) {
  // Asks unitsForSale and not the stock figure, and counts anything below 0 as sold out, too. The
  // badge is shown only for products with useStock.
  const isOut = unitsForSale(product) <= 0
  // Undefined for shoppers and for sold-out goods alike. The same value decides on the press and
  // on the hover colours, so a card does not look pressable when it is not.
  const add = addToCart && !isOut ? () => addToCart(product) : undefined
  return (
    <div
      {...pressable(add)}
      title={product.name}
      className={clsx(
        'grid content-between gap-2 rounded-md border p-2 select-none',
        isOut && 'bg-sunken',
        add && 'cursor-pointer hover:bg-hover active:bg-work-soft',
      )}
    >
      <div className="flex min-w-0 gap-x-2 gap-y-1 max-sm:flex-col">
        <ProductPicture product={product} letters={product.name.slice(0, 2).toUpperCase()} className="max-sm:w-full" />
        <div className="min-w-0">
          <p className="truncate font-medium max-sm:text-sm">{product.name}</p>
          <p className="truncate font-mono text-xs text-muted">{product.code}</p>
        </div>
      </div>
      <div className="flex flex-wrap items-center justify-between gap-1">
        <b className="font-semibold tabular-nums">{formatRupiah(product.price)}</b>
        {product.useStock && <Badge variant={isOut ? 'danger' : 'success'}>Stok: {product.stock}</Badge>}
      </div>
    </div>
  )
})
