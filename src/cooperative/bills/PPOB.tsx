/*
 * Sells prepaid services such as phone credit and electricity tokens against a member's
 * cooperative balance. A category filters the loaded services, choosing an offer opens the form
 * beside the list, and submitting it runs `pay`, which validates, asks for confirmation and then
 * starts the purchase mutation. Category, chosen product and customer number live in the page
 * component, so `Offers` holds no state and reports a choice through `onChoose`. The same page can
 * stand alone in its layout or inside another screen.
 */
import { useQuery } from '@tanstack/react-query'
import { clsx } from 'clsx'
import { Smartphone, Wallet, Wifi, Zap } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { formatRupiah } from '@/core/format'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { billServicesQuery } from './queries'
import type { PpobService } from './rules'
import { useBillPurchase } from './writes'

const guide = {
  title: 'Panduan Layanan PPOB',
  description:
    'PPOB (Payment Point Online Bank) memungkinkan pembelian pulsa, token listrik, paket data, dan layanan lainnya langsung dari saldo koperasi.',
  items: [
    { text: 'Pilih kategori produk: Pulsa & Data, Token Listrik, Internet, atau Lainnya.' },
    { text: 'Klik produk yang diinginkan dari daftar tersedia, lalu masukkan nomor tujuan/ID pelanggan.' },
    { text: 'Klik "Bayar Sekarang" untuk memproses transaksi — saldo anggota akan dipotong otomatis.' },
  ],
}

/**
 * Each `code` is compared with the `type` of a service, so a service whose type is none of these
 * four is listed under no category, not even under OTHER.
 */
const categories = [
  { code: 'PULSA', label: 'Pulsa & Data', Icon: Smartphone },
  { code: 'PLN', label: 'Token Listrik', Icon: Zap },
  { code: 'DATA', label: 'Internet', Icon: Wifi },
  { code: 'OTHER', label: 'Lainnya', Icon: Wallet },
]

/**
 * Checked on submit, before the confirmation. The customer number is counted in characters as
 * typed: "081" is refused with the message given here, "0812" passes, and letters are accepted
 * too. A price of 0 fails `positive`, so a service without a usable price cannot be bought.
 */
const schema = z.object({
  productId: z.string().min(1, 'Produk wajib dipilih'),
  customerNo: z.string().min(4, 'Nomor tujuan / ID pelanggan minimal 4 karakter').max(50),
  amount: z.number().positive('Nominal pembayaran tidak valid'),
})

/**
 * Shared by the category buttons and the offers, so a chosen tile looks the same in both lists.
 */
const tile = (isChosen: boolean) =>
  clsx('rounded-md border p-3', isChosen ? 'border-work-line bg-work-soft text-work-ink' : 'bg-surface hover:bg-hover')

export default function PPOB({ hideLayout = false }: { hideLayout?: boolean }) {
  // Holds the services of all categories at once; changing the category filters this list and
  // sends no new request.
  const services = useQuery(billServicesQuery())
  const purchase = useBillPurchase()
  const confirm = useConfirm()
  const [category, setCategory] = useState('PULSA')
  // Keeps the whole service, not its id: the name and price in the form and in the purchase are
  // those of the moment it was chosen, even if the list is read again meanwhile.
  const [product, choose] = useState<PpobService>()
  // Outlives a change of product or category and is emptied only by a successful purchase. The
  // input has the product id as its key, so it is mounted anew, and focused, for each product,
  // while the number typed so far stays because it is kept here.
  const [customerNo, setCustomerNo] = useState('')

  // Runs in order: validate, confirm, send. Leaving at either of the first two steps keeps the
  // form as it was.
  async function pay({ id, name, price }: PpobService) {
    // The checked values are captured before the dialog opens, so what is sent is what was
    // validated. `amount` is the listed price; the member doesn't enter it.
    const { data, error } = schema.safeParse({ productId: id, customerNo, amount: price })
    // One message at a time is enough: with several faults the first in schema order is shown, so
    // a short customer number comes before a bad price.
    if (error) return void toast.error(error.issues[0]?.message || 'Data transaksi tidak valid')
    const description = `Beli ${name} seharga ${formatRupiah(price)}?`
    // Nothing has been sent up to here, so declining needs no undoing.
    if (!(await confirm({ title: 'Konfirmasi Pembelian', description, confirmText: 'Bayar', style: 'primary' }))) return
    purchase.mutate(data, {
      onSuccess: () => {
        // Clearing waits for success: after a failed purchase the number and product are still
        // there for another try. Emptying the number also keeps it from being reused for the next
        // purchase.
        setCustomerNo('')
        choose(undefined)
      },
    })
  }

  // Built once for both ways of showing it. `isLoadingError` holds only when the first load
  // failed; if a later refetch fails, the offers already read stay on screen and can still be
  // chosen.
  const page = (
    <div className="grid gap-3 max-lg:pt-2">
      <h2 className="text-lg font-semibold max-lg:px-gutter">PPOB & Pembayaran</h2>
      <div className="grid grid-cols-2 gap-2 max-lg:px-gutter md:grid-cols-4">
        {categories.map(({ code, label, Icon }) => (
          <button
            key={code}
            type="button"
            aria-label={`Pilih kategori ${label}`}
            aria-pressed={code === category}
            className={clsx(tile(code === category), 'grid justify-items-center gap-1 font-medium')}
            onClick={() => {
              setCategory(code)
              // The chosen product belongs to the category being left. Without this the form would
              // go on selling something the list no longer shows.
              choose(undefined)
            }}
          >
            <Icon aria-hidden /> {label}
          </button>
        ))}
      </div>
      <div className="grid items-start gap-3 md:grid-cols-2">
        <SectionCard title={`Pilih Produk (${category})`} fullWidth>
          {services.isLoadingError ? (
            <Reading query={services} name="Produk" />
          ) : (
            <Offers
              offers={services.data?.filter(({ type }) => type === category)}
              chosen={product}
              onChoose={choose}
            />
          )}
        </SectionCard>
        <SectionCard title="Detail Transaksi" fullWidth>
          {product ? (
            <form
              noValidate
              className="grid gap-3"
              onSubmit={(event) => {
                // Keeps the browser from submitting the form itself and reloading the page.
                event.preventDefault()
                // `product` is known to be set here, since the form is rendered only with one.
                // `pay` is async and its promise is deliberately not awaited.
                void pay(product)
              }}
            >
              <div className="rounded-md bg-sunken p-3">
                <p className="text-sm text-muted">Produk Dipilih</p>
                <p className="font-semibold">{product.name}</p>
                <p className="text-sm text-muted">{product.provider}</p>
                <p className="mt-2 flex justify-between">
                  Harga <b className="font-semibold">{formatRupiah(product.price)}</b>
                </p>
              </div>
              <AppInput
                key={product.id}
                // oxlint-disable-next-line jsx-a11y/no-autofocus -- on a phone the field lies below the products, out of sight
                autoFocus
                id="ppob-customer-no"
                label="Nomor Tujuan / ID Pelanggan"
                required
                inputMode="numeric"
                disabled={purchase.isPending}
                className="text-lg tracking-widest"
                placeholder={category === 'PLN' ? 'Contoh: 1402...' : 'Contoh: 0812...'}
                value={customerNo}
                onChange={({ target }) => setCustomerNo(target.value)}
              />
              <AppButton type="submit" disabled={!customerNo} isLoading={purchase.isPending}>
                Bayar Sekarang
              </AppButton>
            </form>
          ) : (
            <Notice icon={Smartphone} title="Silakan pilih produk terlebih dahulu" />
          )}
        </SectionCard>
      </div>
    </div>
  )
  // An embedding screen brings its own frame, so the title and guide are left out there.
  return hideLayout ? (
    page
  ) : (
    <AcademicPageLayout title="Layanan PPOB" instruction={guide} hardeningModuleKey="coop_ppob">
      {page}
    </AcademicPageLayout>
  )
}

/**
 * `offers` left undefined means not yet loaded, which differs from an empty list.
 */
type OffersProps = { offers?: PpobService[]; chosen?: PpobService; onChoose: (offer: PpobService) => void }

function Offers({ offers, chosen, onChoose }: OffersProps) {
  // The parent's `services.data?.filter` gives undefined until the first answer arrives, so this
  // must come before the length check.
  if (!offers) return <Spinner text="Loading products..." />
  // Loaded, but no service has the type of this category.
  if (!offers.length)
    return <p className="py-6 text-center text-muted">Tidak ada produk tersedia untuk kategori ini.</p>
  return (
    <div className="grid max-h-100 gap-2 overflow-y-auto sm:grid-cols-2">
      {offers.map((offer) => (
        <button
          key={offer.id}
          type="button"
          aria-label={`Pilih produk ${offer.name} seharga ${formatRupiah(offer.price)}`}
          aria-pressed={offer.id === chosen?.id}
          className={clsx(tile(offer.id === chosen?.id), 'grid text-left')}
          onClick={() => onChoose(offer)}
        >
          <span className="font-medium">{offer.name}</span>
          <b className="font-semibold">{formatRupiah(offer.price)}</b>
          <span className="text-sm text-muted">{offer.provider}</span>
        </button>
      ))}
    </div>
  )
}
