/*
 * Gives the chart of accounts its page, with a guide and the workspace launcher, or only an error
 * boundary when it is embedded. The right to manage accounts is read here and passed down, so the
 * section itself does not ask for it.
 */
import { Suspense } from 'react'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { ChartOfAccountsSection } from './ChartOfAccountsSection'
import { useKeepsBooks } from './state'

const guide = {
  title: 'Panduan Bagan Akun (Chart of Accounts)',
  description:
    'Dengan bagan akun bertingkat, koperasi mengelola sendiri struktur rekening buku besarnya secara rapi dan modular.',
  items: [
    'Akun Induk (Header): Berfungsi sebagai wadah/kategori pengelompokan rekening. Saldo otomatis dijumlahkan dari seluruh sub-akun di bawahnya (rollup).',
    'Akun Detail (Posting): Rekening operasional yang dapat dipilih saat menjurnal kasir POS, simpanan, pinjaman, BKK/BKM, dan mutasi kas.',
    '5 Klasifikasi Standar: 1-Aktiva (Aset/Kas/Bank), 2-Kewajiban (Hutang/Simpanan), 3-Ekuitas (Modal), 4-Pendapatan (Jasa/Toko), 5-Beban (Biaya Operasional).',
    'Akun Sistem Bawaan: Dilindungi dari penghapusan demi menjaga integritas transaksi otomasi modul koperasi sekolah.',
  ].map((text) => ({ text })),
}

export default function ChartOfAccountsPage({ hideLayout = false }: { hideLayout?: boolean }) {
  // Built before the branch because it calls a hook, which must run on every render whether or not
  // the frame is shown. Moving it below the early return would break the order of hooks.
  const section = <ChartOfAccountsSection canManage={useKeepsBooks()} />
  if (hideLayout) return <InfraErrorBoundary>{section}</InfraErrorBoundary>
  return (
    <AcademicPageLayout title="Bagan Akun (Chart of Accounts)" instruction={guide}>
      {section}
      <Suspense>
        <WorkspaceAppLauncherCard workspaceId="COOPERATIVE_WORKSPACE" hideIfEmpty />
      </Suspense>
    </AcademicPageLayout>
  )
}
