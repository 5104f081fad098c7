/*
 * Decides from the user's rights which of two screens to show: their own points, or the list of
 * vouchers with or without the means to change it. The same decision picks the guide in the page's
 * layout, which an embedding desk can leave out.
 */
import { lazy, Suspense } from 'react'

import { useStoreRights } from '@/cooperative/products/state'
import { useRoleFlags } from '@/core/rights'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { VoucherList } from './VoucherList'

/**
 * Loaded apart from the officers' list, so the page needs a `Suspense` around it.
 */
const VoucherMemberView = lazy(() => import('./VoucherMemberView'))

/**
 * The keys must match the values of `audience`, which is used as the index.
 */
const guides = {
  manager: {
    title: 'Manajemen Voucher Koperasi',
    description: 'Atur kode diskon, promo terbatas, dan voucher belanja anggota.',
    items: [
      { text: 'Buat kode voucher unik dan tentukan persentase/potongan harga.' },
      { text: 'Atur batas waktu kedaluwarsa voucher promo.' },
      { text: 'Pantau penggunaan voucher secara langsung.' },
    ],
  },
  auditor: {
    title: 'Audit Voucher Koperasi',
    description: 'Daftar dan pantau seluruh voucher promo aktif yang berlaku di koperasi.',
    items: [
      { text: 'Lihat daftar kode promo dan syarat penukaran.' },
      { text: 'Periksa tanggal kadaluwarsa setiap voucher.' },
    ],
  },
  member: {
    title: 'Poin & Benefit Anggota Koperasi',
    description: 'Kumpulkan poin belanja/simpanan Anda dan tukarkan dengan voucher promo.',
    items: [
      { text: 'Kumpulkan poin setiap kali bertransaksi di koperasi.' },
      { text: 'Pilih voucher menarik dan tukarkan poin Anda.' },
      { text: 'Gunakan voucher saat melakukan pembayaran di POS/Toko.' },
    ],
  },
}

export default function Vouchers({ hideLayout = false, own = false }: { hideLayout?: boolean; own?: boolean }) {
  const { can, isAdmin } = useRoleFlags()
  const { hasCashierAccess } = useStoreRights()
  const mayReview = hasCashierAccess || can('cooperative.store.transactions.view')
  // `own` comes before any right. Otherwise, whoever may not review is a member, even with the
  // right to manage orders. Among the reviewers an admin or order manager may change vouchers,
  // while a cashier without that right gets the auditor's read-only list.
  const audience =
    own || !mayReview ? 'member' : isAdmin || can('cooperative.store.orders.manage') ? 'manager' : 'auditor'
  const page =
    audience === 'member' ? (
      <Suspense fallback={<Spinner />}>
        <VoucherMemberView />
      </Suspense>
    ) : (
      <VoucherList hasManageAccess={audience === 'manager'} />
    )
  return hideLayout ? (
    page
  ) : (
    <AcademicPageLayout title="Poin & Voucher" instruction={guides[audience]}>
      {page}
    </AcademicPageLayout>
  )
}
