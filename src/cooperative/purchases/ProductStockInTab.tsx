/*
 * Records goods bought from a supplier: products are picked or scanned, the details filled in, and
 * the whole is confirmed and sent as one request. All of it lives in the single `purchase` state,
 * which the picker, the lines and the fields change through callbacks. A second copy, `kept`,
 * mirrors the draft, and comparing the two tells whether leaving would lose work. Scans reach
 * `purchase` by three ways: the picker's search, the detail fields, and keys outside any field.
 */
import { useQuery } from '@tanstack/react-query'
import { clsx } from 'clsx'
import { ArrowLeft } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { ProductFormModal } from '@/cooperative/products/form/embeds'
import {
  productMatcher,
  productWithCode,
  type CoopProduct,
  type CoopProductCategory,
} from '@/cooperative/products/rules'
import { isSame } from '@/core/edits'
import { formatRupiah } from '@/core/format'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { OnDemand } from '@/ui/form/OnDemand'
import { useScansOutsideFields } from '@/ui/form/useScansOutsideFields'
import { useScansWithin } from '@/ui/form/useScansWithin'
import { Card } from '@/ui/frame/Page'

import { ProductPicker } from './ProductPicker'
import { PurchaseFields } from './PurchaseFields'
import { PurchaseLines } from './PurchaseLines'
import { suppliersQuery } from './queries'
import {
  blankPurchase,
  lineOf,
  purchaseTotals,
  stockInRequest,
  toggleProduct,
  withLine,
  withProduct,
  type Purchase,
} from './rules'
import { usePurchaseDraft } from './usePurchaseDraft'
import { useStockIn } from './writes'

type Props = {
  products: CoopProduct[]
  categories: CoopProductCategory[]
  setActiveTab: (id: 'history') => void
  /** Handed over by a quick purchase, which is what opens this tab. */
  initialSelectedProduct?: CoopProduct
  onClearInitialProduct: () => void
  /** Whether leaving the tab would lose a purchase. */
  onUnsavedChange: (purchase: { isUnsaved: boolean; isSaving?: boolean }) => void
}

/**
 * Matters on narrow screens only. The other step is hidden by style and stays mounted, so the
 * picker's search and order survive going back and forth.
 */
type Step = 'SELECT' | 'DETAILS'

export default function ProductStockInTab(props: Props) {
  const { products, categories, setActiveTab, onUnsavedChange } = props
  const { initialSelectedProduct: handed, onClearInitialProduct } = props
  // React uses the initial value on the first render only, so the handed product enters the
  // purchase once, and clearing the prop later does not take it out.
  const [purchase, setPurchase] = useState({ ...blankPurchase, items: handed ? withProduct([], handed) : [] })
  /** As the draft holds it. */
  const [kept, keep] = useState<Purchase>(blankPurchase)
  const [step, setStep] = useState<Step>('SELECT')
  // A product saved from this form joins the purchase only if it keeps stock; a new service is
  // saved but not added.
  const [isAddingProduct, setAddingProduct] = useState(false)
  const suppliers = useQuery(suppliersQuery())
  const stockIn = useStockIn()
  const draft = usePurchaseDraft()
  const confirm = useConfirm()
  // Merges into the latest state, so two changes to different fields before a render both hold.
  const change = (fields: Partial<Purchase>) => setPurchase((before) => ({ ...before, ...fields }))
  const { items } = purchase
  // An untouched purchase and one equal to the draft have nothing to lose. Saving a draft makes
  // both copies equal and this false; altering one quantity makes it true again.
  const isUnsaved = !isSame(purchase, blankPurchase) && !isSame(purchase, kept)
  // Success still counts as saving: the booked purchase remains in state until the tab is left,
  // and must not take further scans in between.
  const isSaving = stockIn.isPending || stockIn.isSuccess
  useUnsaved(isUnsaved, isSaving)
  // The parent learns of each change here. The cleanup runs also when the tab is unmounted, so the
  // parent is not left believing that a purchase is still unsaved.
  useEffect(() => {
    onUnsavedChange({ isUnsaved, isSaving })
    return () => onUnsavedChange({ isUnsaved: false })
  }, [isUnsaved, isSaving, onUnsavedChange])
  const { units, goods, total } = purchaseTotals(purchase)
  // Services are dropped before the lookup, so the code of a product without stock yields
  // undefined.
  const withCode = (code: string) =>
    productWithCode(
      products.filter(({ useStock }) => useStock),
      code,
    )
  // `before` is the purchase to build on, which need not be the current one: a scan into a field
  // passes the state from before its characters were typed. The message too is chosen from
  // `before`, which tells whether the product already had a line.
  function addScanned(product: CoopProduct, before: Purchase) {
    setPurchase({ ...before, items: withProduct(before.items, product) })
    if (lineOf(before.items, product.id))
      toast.error(`${product.name} sudah ada di pembelian. Ubah jumlahnya di daftar barang.`)
    else toast.success(`${product.name} ditambahkan ke pembelian`, { icon: '🛒' })
  }
  /** Tells whether an article has this code, and so is in the purchase now. */
  function takeCode(code: string) {
    // A full code adds its product. Text that merely matches some product gets no message, since
    // the picker's search may be showing it; only text that matches none is reported as not found.
    const product = withCode(code)
    if (product) addScanned(product, purchase)
    else if (!products.some(productMatcher(code))) toast.error(`Barang "${code}" tidak ditemukan.`)
    return !!product
  }
  // On a narrow screen the search is out of reach while the details are filled in.
  useScansOutsideFields((code) => {
    // A purchase being sent must not change, so the scan is refused with a message.
    if (isSaving) toast.error('Pembelian ini masih disimpan. Pindai lagi setelah selesai.')
    else takeCode(code)
    // True also for an unknown or refused code, since either has had its message.
    return true
  })
  /** Whoever has typed the invoice's number goes on scanning goods: a code is neither that nor the shipping fee. */
  const hearScanner = useScansWithin(
    () => purchase,
    (code, before, isSure) => {
      const product = withCode(code)
      // Digits scanned into the shipping fee look like an amount. If the fee was 5000 before and
      // differs now, and the hook is sure of a scan, the code is taken for one even when no
      // article has it.
      const isFee = purchase.shippingFee !== before.shippingFee && isSure
      if (product) addScanned(product, before)
      else if (isFee) {
        // Puts the whole earlier purchase back, so the fee is 5000 again. In other fields an
        // unknown code is not claimed, and what was typed stays.
        setPurchase(before)
        toast.error(`Barang dengan kode ${code} tidak ditemukan.`)
      }
      return !!product || isFee
    },
  )
  // The steps replace each other in place, so without the scroll the next one could open halfway
  // down.
  const go = (next: Step) => {
    setStep(next)
    scrollTo(0, 0)
  }

  // Announces the product that the initial state already holds, then asks the parent to clear it.
  // Without the clearing, the prop would still be there when the tab is next opened. The fixed
  // toast id keeps a repeated run from showing a second message.
  useEffect(() => {
    if (!handed) return
    toast.success(`${handed.name} ditambahkan ke pembelian`, { icon: '🛒', id: 'quick-purchase' })
    onClearInitialProduct()
  }, [handed, onClearInitialProduct])

  async function loadDraft() {
    const question = {
      title: 'Muat Draft',
      description: 'Daftar pembelian yang sedang diisi akan diganti dengan draft.',
      confirmText: 'Muat',
    }
    // Asks only when something has been entered, as loading replaces the purchase rather than
    // merging with it.
    if (!isSame(purchase, blankPurchase) && !(await confirm(question))) return
    // Without a draft to load, the purchase stays as it is.
    const loaded = draft.load()
    if (!loaded) return
    setPurchase(loaded)
    // The same object goes to both states, so a freshly loaded draft does not count as unsaved.
    keep(loaded)
  }

  // Checks for at least one line, then asks, then sends; nothing is sent before the user agrees.
  // The question names the units and the total including what `purchaseTotals` adds to the goods.
  async function save() {
    if (!items.length) return void toast.error('Pilih minimal satu barang untuk dibeli')
    const description = `${units} unit senilai ${formatRupiah(total)} masuk ke stok dan dibukukan.`
    if (!(await confirm({ title: 'Simpan Barang Masuk', description, confirmText: 'Simpan', style: 'primary' }))) return
    // Its toast tells of a failure. The draft is settled also if the tab has been left meanwhile.
    const showHistory = { onSuccess: () => setActiveTab('history') }
    // TanStack Query skips callbacks given to the call once the component is unmounted, but the
    // promise still settles. That is why the tab change is a callback and `draft.settle` hangs on
    // the promise. The empty handler keeps a failure from becoming an unhandled rejection; the
    // draft is then not settled and the purchase stays for another try. If the suppliers have not
    // loaded, the request is built with an empty list.
    await stockIn.mutateAsync(stockInRequest(purchase, suppliers.data ?? []), showHistory).then(draft.settle, () => {})
  }

  // Wide screens have room for both steps.
  return (
    <fieldset disabled={stockIn.isPending} className="grid min-w-0 items-start gap-2 *:min-w-0 lg:grid-cols-2 lg:gap-3">
      <div className="col-span-full flex justify-end gap-2 max-lg:px-gutter max-sm:*:grow max-sm:*:px-1 max-sm:*:text-sm">
        <AppButton variant="outline" onClick={() => void loadDraft()}>
          Muat Draft
        </AppButton>
        <AppButton variant="outline" onClick={() => draft.save(purchase) && keep(purchase)}>
          Simpan Draft
        </AppButton>
        <AppButton variant="outline" onClick={() => setAddingProduct(true)}>
          Produk Baru
        </AppButton>
      </div>
      <div className={clsx(step !== 'SELECT' && 'max-lg:hidden')}>
        <ProductPicker
          products={products}
          categories={categories}
          lines={items}
          onToggle={(product) => change({ items: toggleProduct(items, product) })}
          onCode={takeCode}
        />
        <div className="foot-bar flex items-center justify-between gap-2 border-t bg-raised px-3 py-2 lg:hidden">
          <b className="font-semibold">{formatRupiah(goods)}</b>
          <AppButton onClick={() => go('DETAILS')}>Lanjut ({items.length})</AppButton>
        </div>
      </div>
      <div className={clsx(step !== 'DETAILS' && 'max-lg:hidden')}>
        <Card>
          <div className="flex items-center gap-1 border-b px-3 py-2">
            <IconButton
              small
              icon={ArrowLeft}
              label="Kembali memilih barang"
              className="lg:hidden"
              onClick={() => go('SELECT')}
            />
            <h2 className="font-semibold">Rincian Pembelian</h2>
          </div>
          <PurchaseLines lines={items} onChange={(line) => change({ items: withLine(items, line) })} />
          <PurchaseFields purchase={purchase} suppliers={suppliers} onChange={change} onKeyDown={hearScanner} />
          <div className="flex flex-wrap items-center justify-between gap-2 border-t p-3">
            <div>
              <p className="text-sm text-muted">
                {units} unit · Nilai barang {formatRupiah(goods)}
              </p>
              <p className="text-lg font-semibold">Total {formatRupiah(total)}</p>
            </div>
            <AppButton className="max-sm:grow" isLoading={stockIn.isPending} onClick={() => void save()}>
              Simpan Barang Masuk
            </AppButton>
          </div>
        </Card>
      </div>
      <OnDemand>
        {isAddingProduct && (
          <ProductFormModal
            categories={categories}
            onSaved={(product) => product.useStock && change({ items: withProduct(items, product) })}
            onClose={() => setAddingProduct(false)}
          />
        )}
      </OnDemand>
    </fieldset>
  )
}
