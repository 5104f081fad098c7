/*
 * Frames the cash and bank vouchers as a page and lets the address decide how they open. A word in
 * the query picks the tab and also asks for the entry form at once; without one the list opens
 * plainly. The voucher section is built once and placed either in the full page or, when embedded,
 * in an error boundary alone.
 */
import { ListTree } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { useNavigate, useSearchParams } from 'react-router'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { cashBankTabOf } from './rules'

const ExpenseVoucherSection = lazy(() => import('./ExpenseVoucherSection'))

/**
 * The texts are mapped to objects because the page's instruction takes its items in that form.
 */
const guide = {
  title: 'Panduan Kas & Bank Koperasi',
  description:
    'Halaman ini digunakan untuk mencatat dan memonitor seluruh mutasi kas tunai dan rekening bank koperasi secara real-time.',
  items: [
    'Tab Kas Keluar (BKK) digunakan untuk mencatat pembayaran beban operasional (listrik, internet, ATK, konsumsi, dan biaya lainnya).',
    'Tab Kas Masuk (BKM) digunakan untuk mencatat penerimaan kas di luar kasir POS (sewa tempat, jasa giro bank, sumbangan, dll).',
    'Tab Mutasi / Pindah Kas Bank digunakan untuk pemindahan dana antar rekening (setor kas tunai ke bank atau penarikan tunai dari bank).',
    'Semua transaksi otomatis terjurnal ke Buku Besar, Laba Rugi, dan Laporan Arus Kas secara instan tanpa perlu perhitungan manual.',
  ].map((text) => ({ text })),
}

export default function CashBankPage({ hideLayout = false }: { hideLayout?: boolean }) {
  const [query] = useSearchParams()
  const navigate = useNavigate()
  // The action parameter wins over subTab, and an empty one falls through to the next. The result
  // is also the section's key: the section reads its starting tab and dialog only when it mounts,
  // so a new word in the address has to remount it to take effect.
  const asked = query.get('action') || query.get('subTab') || ''
  const section = (
    <Suspense fallback={<Spinner text="Memuat data kas & perbankan koperasi..." />}>
      <ExpenseVoucherSection key={asked} initialSubTab={cashBankTabOf(asked)} autoOpenCreateModal={!!asked} />
    </Suspense>
  )
  if (hideLayout) return <InfraErrorBoundary>{section}</InfraErrorBoundary>
  return (
    <AcademicPageLayout title="Kas & Bank" hardeningModuleKey="coop_cash_bank" instruction={guide}>
      {/* On phones the menu leads to the accounts. */}
      <div className="flex items-center justify-end gap-3 max-lg:px-gutter max-sm:hidden">
        <p className="grow text-sm text-muted">
          Pencatatan kas masuk (BKM), kas keluar (BKK), dan transfer dana operasional koperasi
        </p>
        <AppButton variant="toolbarOutline" onClick={() => void navigate('/cooperative/chart-of-accounts')}>
          <ListTree aria-hidden />
          Bagan Akun (COA)
        </AppButton>
      </div>
      {section}
      <Suspense>
        <WorkspaceAppLauncherCard workspaceId="COOPERATIVE_WORKSPACE" hideIfEmpty />
      </Suspense>
    </AcademicPageLayout>
  )
}
