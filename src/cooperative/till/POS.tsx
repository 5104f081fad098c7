/*
 * Puts the store page together: a working till for cashiers, a catalogue to look at for others.
 * The product query feeds both the panel and usePosState, and the one till object that comes out
 * is handed to the cart, the narrow view and the dialogs. The till also says which dialog is open.
 * Screen width picks the layout, and hideLayout leaves out the page frame.
 */
import { ChartColumn, Landmark } from 'lucide-react'
import { lazy, useEffect } from 'react'
import { useNavigate } from 'react-router'

import { QuickRegisterModal } from '@/cooperative/members/embeds'
import { productQueries } from '@/cooperative/products/queries'
import { useStoreRights } from '@/cooperative/products/state'
import { UnifiedCashierModal } from '@/cooperative/teller/embeds'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { CartPanel } from './CartPanel'
import { HeldCartsModal } from './HeldCartsModal'
import { backToSearch, keepSearchReady } from './keys'
import { MobilePOSView } from './MobilePOSView'
import { PosProductPanel } from './PosProductPanel'
import { addToCart, setSelectedMember, usePosState } from './usePosState'

/**
 * React.lazy suspends until the module has arrived, so this has to be rendered inside OnDemand, as
 * below. It also needs the default export of PaymentModal.
 */
const PaymentModal = lazy(() => import('./PaymentModal'))

/**
 * The button quoted in the last item carries the text that MobilePOSView passes to CheckoutForm.
 * If one is reworded, the other has to follow.
 */
const cashierGuide = {
  title: 'Panduan Kasir POS',
  description: 'Gunakan halaman ini untuk memproses transaksi di koperasi.',
  items: [
    { text: 'Cari produk menggunakan kolom pencarian.' },
    { text: 'Klik pada kartu produk untuk menambahkannya ke keranjang.' },
    { text: 'Atur jumlah (qty) atau hapus item di keranjang jika diperlukan.' },
    { text: "Klik 'Bayar Sekarang' untuk menyelesaikan transaksi." },
  ],
}

/**
 * The second item describes where ProductCard puts its stock badge, at the end of the bottom row,
 * so it depends on that layout.
 */
const shopperGuide = {
  title: 'Panduan Katalog Belanja',
  description: 'Gunakan halaman ini untuk melihat ketersediaan stok dan harga barang di koperasi.',
  items: [
    { text: 'Cari produk menggunakan kolom pencarian di bawah.' },
    { text: 'Lihat stok produk yang tertera pada pojok kanan bawah kartu produk.' },
    { text: 'Hubungi petugas koperasi di kasir untuk melakukan pembelian.' },
  ],
}

/**
 * It has to remain the default export: the route and the lazy POS in embeds both import the module
 * for it.
 */
export default function POS({ hideLayout = false }: { hideLayout?: boolean }) {
  const { hasCashierAccess } = useStoreRights()
  const products = useLiveQuery(productQueries.list(), { shortestPause: 3000 })
  // Until the products have been read this gets undefined, not an empty list. The panel below gets
  // the whole query instead, since it also has to show a failed read and to ask again.
  const till = usePosState(products.data)
  const isNarrow = useIsPhoneFrame()
  const navigate = useNavigate()
  const { dialog, open, selectedMember } = till
  // The till holds a single dialog value, so opening one replaces another, and undefined means
  // that none is open.
  const close = () => open(undefined)
  // The first code of the day counts, too.
  useEffect(() => {
    // The search field must be on the page before it can take the focus, hence an effect. It runs
    // again if the right to sell is only known later, and does nothing on a touch screen.
    if (hasCashierAccess) backToSearch()
  }, [hasCashierAccess])
  // Leaving out addToCart is what turns the panel into a catalogue: the cards cannot be pressed,
  // and Enter and F2 do nothing there.
  const panel = <PosProductPanel products={products} addToCart={hasCashierAccess ? addToCart : undefined} />

  // This is false for shoppers and inside a desk, and React draws nothing for false. On a wide
  // screen it stands in the card's heading, on a narrow one in that of the page. The badge has
  // room for just the first word of the buyer's name.
  const toolbar = hasCashierAccess && !hideLayout && (
    <>
      <AppButton
        variant="ghost"
        size="sm"
        aria-label="Laporan Penjualan"
        onClick={() => void navigate('/cooperative/sales-report')}
      >
        <ChartColumn aria-hidden /> <span className="max-sm:hidden">Laporan Penjualan</span>
      </AppButton>
      <AppButton
        variant="outline"
        size="sm"
        title="Buka Loket Kasir Terpadu untuk Setor Simpanan & Bayar Cicilan Pinjaman"
        onClick={() => open('teller')}
      >
        <Landmark aria-hidden /> Loket Simpan Pinjam
        {selectedMember && (
          <Badge variant="primary" className="uppercase">
            {selectedMember.name.split(' ')[0]}
          </Badge>
        )}
      </AppButton>
    </>
  )
  // The dialogs stand beside the card and not within the div that has the click handler. React
  // passes clicks on through its own tree, even out of a portal, so inside that div a press in a
  // dialog would send the focus back to the search. PaymentModal gets no onClose, as it ends with
  // till.nextCustomer.
  const counter = (
    <>
      {hasCashierAccess && isNarrow ? (
        <MobilePOSView till={till}>{panel}</MobilePOSView>
      ) : (
        <Card>
          {/* In a row of their own the buttons would push "Bayar Sekarang" off a laptop's screen. */}
          <div className="flex min-h-10 items-center gap-2 border-b px-3 py-1">
            <h2 className="mr-auto font-semibold">{hasCashierAccess ? 'Sistem Kasir' : 'Katalog Barang'}</h2>
            {toolbar}
          </div>
          <div
            role="presentation"
            className="flex divide-x lg:h-[calc(100dvh-220px)] lg:min-h-96"
            onClick={hasCashierAccess ? keepSearchReady : undefined}
          >
            {panel}
            {hasCashierAccess && <CartPanel till={till} />}
          </div>
        </Card>
      )}
      <OnDemand text="Memuat Modul..." onClose={close}>
        {dialog === 'payment' && <PaymentModal till={till} />}
        {dialog === 'held' && <HeldCartsModal till={till} onClose={close} />}
        {dialog === 'register' && <QuickRegisterModal onRegistered={setSelectedMember} onClose={close} />}
        {dialog === 'teller' && <UnifiedCashierModal activeMember={selectedMember} onClose={close} />}
      </OnDemand>
    </>
  )
  // This can return early only because all hooks have been called above it.
  if (hideLayout) return counter

  return (
    <AcademicPageLayout
      title={hasCashierAccess ? 'Kasir POS Toko' : 'Katalog Belanja'}
      instruction={hasCashierAccess ? cashierGuide : shopperGuide}
      toolbar={isNarrow && toolbar}
      hardeningModuleKey="coop_pos"
    >
      {counter}
    </AcademicPageLayout>
  )
}
