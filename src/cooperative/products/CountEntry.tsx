/*
 * Records counted stock one product at a time. The search field finds a product by code or name,
 * choose() moves on to the stock field, and submit() either settles the choice or saves the count.
 * After a successful save everything is cleared and the focus returns to the search, ready for the
 * next scan. `product` tells the two stages apart: undefined means still searching.
 */
import { useRef, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { ungrouped } from '@/ui/controls/typedNumbers'
import { useReaderField } from '@/ui/form/useReaderField'
import { useScansWithin } from '@/ui/form/useScansWithin'

import { playOpnameTone } from './playOpnameTone'
import { productMatcher, productWithCode, type CoopProduct } from './rules'
import { useCountProduct } from './writes'

/** Scan or look for a product, type what lies on the shelf, and on to the next. */
export function CountEntry({ countId, products }: { countId: string; products: CoopProduct[] }) {
  const [query, setQuery] = useState('')
  const [product, setProduct] = useState<CoopProduct>()
  const [typed, setTyped] = useState('')
  const save = useCountProduct()
  const searchField = useRef<HTMLInputElement>(null)
  const stockField = useRef<HTMLInputElement>(null)
  useReaderField(searchField)
  // Empty once a product is chosen, which also removes the suggestion buttons. Products without
  // stock keeping are left out. Only eight hits become buttons, but submit() looks through all of
  // them.
  const hits = query.trim() && !product ? products.filter(({ useStock }) => useStock).filter(productMatcher(query)) : []

  // Setting the query from here doesn't run the field's onChange, so the product just chosen is
  // kept.
  function choose(next: CoopProduct) {
    setProduct(next)
    setQuery(next.name)
    stockField.current?.focus()
    // What was typed for another article stays only if it is meant for this one.
    stockField.current?.select()
  }

  function refuse(message: string) {
    playOpnameTone('error')
    toast.error(message)
  }

  /** A second scan of the same article, or the next one's, is no count. */
  const hearScanner = useScansWithin(
    () => typed,
    (code, before, isSure) => {
      const scanned = productWithCode(products, code)
      // An unknown code that isn't surely a scan may be a typed number, so nothing is touched.
      if (!scanned && !isSure) return false
      // Takes the scanned digits out of the field again. With 12 typed and a code scanned after
      // it, the field goes back to 12 and the scan is refused until that count is saved; with
      // nothing typed before, the scanned product is chosen.
      setTyped(before)
      if (before) refuse('Catat hitungan ini dahulu')
      else if (scanned?.useStock) choose(scanned)
      else refuse('Barang tidak ditemukan')
      return true
    },
  )

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!product) {
      // An exact code wins over other hits, whatever its case; failing that, a single hit is
      // taken. Two hits without an exact code are refused, so that nothing is counted against a
      // guess.
      const meant =
        hits.find(({ code }) => code.toLowerCase() === query.trim().toLowerCase()) ?? (hits.length === 1 && hits[0])
      if (meant) return choose(meant)
      searchField.current?.select() // the next code takes its place
      return refuse(hits.length ? 'Pilih salah satu barang' : 'Barang tidak ditemukan')
    }
    // An empty field parses to NaN, which is no integer, and is refused along with 2.5. Zero
    // passes: an empty shelf is a valid count.
    const physicalStock = Number.parseFloat(typed)
    if (!Number.isInteger(physicalStock)) return refuse('Jumlah stok harus berupa bilangan bulat')
    if (physicalStock < 0) return refuse('Stok minimal 0')
    // Runs only after the save; on failure the product and the number stay for another try.
    const onSuccess = () => {
      playOpnameTone('success')
      setProduct(undefined)
      setQuery('')
      setTyped('')
      searchField.current?.focus()
    }
    save.mutate(
      { id: countId, productId: product.id, physicalStock },
      { onSuccess, onError: () => playOpnameTone('error') },
    )
  }

  return (
    <form
      noValidate
      className="grid grid-cols-[1fr_auto] items-end gap-2 border-b p-3 sm:grid-cols-[3fr_1fr_auto]"
      onSubmit={submit}
    >
      <div className="max-sm:col-span-full">
        <AppInput
          ref={searchField}
          label="Barang yang Dihitung"
          placeholder="Pindai kode atau cari nama..."
          autoComplete="off"
          value={query}
          isReplaced
          onChange={({ target }) => {
            // Editing the search drops the chosen product, or the count could be saved for an
            // article whose name is no longer shown.
            setQuery(target.value)
            setProduct(undefined)
          }}
        />
      </div>
      <AppInput
        ref={stockField}
        label="Hitungan Fisik"
        type="number"
        min={0}
        value={typed}
        onKeyDown={hearScanner}
        onChange={({ target }) => setTyped(ungrouped(target.value))}
      />
      <AppButton type="submit" variant="outline" isLoading={save.isPending}>
        Catat
      </AppButton>
      <div className="col-span-full flex flex-wrap gap-1.5 empty:hidden">
        {hits.slice(0, 8).map((hit) => (
          <AppButton key={hit.id} variant="secondary" size="sm" className="max-w-full" onClick={() => choose(hit)}>
            <span className="truncate">{hit.name}</span>
          </AppButton>
        ))}
      </div>
    </form>
  )
}
