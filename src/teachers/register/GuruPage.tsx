/*
 * Puts the register together: two figures on top, the list, and in its place one person's detail
 * when a record is open. Rights are worked out here and handed down as flags or as missing
 * handlers, so the parts below need not know the rules. The open record is held by useOpenRecord,
 * while the add and import dialogs share one local state and therefore cannot be open together.
 * Opening a person hides the list without unmounting it.
 */
import { useQuery } from '@tanstack/react-query'
import { UserCheck, Users } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { useIsReader, useRights } from '@/core/rights'
import { bebanGuruQueries } from '@/curriculum/queries'
import { readsStaff } from '@/teachers/readers'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useOpenRecord } from '@/ui/frame/useOpenRecord'

import { GuruList } from './GuruList'
import { listRights, officeRights, officeStaff } from './rights'

/**
 * Loaded when first rendered, which keeps the form and the import out of the page's own bundle.
 * Both are rendered inside OnDemand, whereas the detail has its own Suspense with a spinner.
 */
const GuruForm = lazy(() => import('./GuruForm'))
const GuruImport = lazy(() => import('./GuruImport'))

const GuruDetailView = lazy(() => import('./GuruDetailView'))

/** The register of everybody who works at the school. */
export default function GuruPage() {
  // Covers adding, importing and editing in the detail view. Changing rows in the list is a
  // separate question, answered by mayInList, so one person may have the first right without the
  // second.
  const may = useRights(officeRights, ...officeStaff)
  const canView = useIsReader(readsStaff)
  // No post brings the right to change the list's rows.
  const mayInList = useRights(listRights)
  // Hooks have to run on every render, so people who may not look are handled by passing canView
  // on and not by returning early.
  const stats = useAcademicStats(canView)
  const loads = useQuery({ ...bebanGuruQueries.list(), enabled: canView })
  // The open id also serves as the key of the detail view, so another person mounts a new one and
  // nothing typed for the last carries over.
  const { openId, openRecord, closeRecord } = useOpenRecord('guru')
  const [dialog, open] = useState<'form' | 'import'>()
  const navigate = useNavigate()
  const close = () => open(undefined)

  // A dash stands for a figure that has not arrived, while a real zero is shown as 0. Active means
  // a current_jp above nothing: of the values 24, 0 and null only the first counts.
  const figures = [
    {
      title: 'Total Guru',
      value: stats.data?.total_guru ?? '-',
      subtitle: 'Tenaga pendidik terdaftar',
      icon: <Users />,
    },
    {
      title: 'Guru Aktif',
      value: loads.data?.filter(({ current_jp }) => !!current_jp).length ?? '-',
      subtitle: 'Guru dengan jadwal aktif',
      icon: <UserCheck />,
      onClick: () => void navigate('/kurikulum/guru-mapel'),
    },
  ]
  // With a person open the figures are emptied and their loading is ignored, and the way back
  // appears in the layout.
  return (
    <AcademicPageLayout
      title="Data Guru & Staf"
      instruction={guide}
      hardeningModuleKey="academic_guru"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data guru."
      isLoadingStats={!openId && stats.isLoading}
      stats={openId ? [] : figures}
      onBack={openId ? closeRecord : undefined}
    >
      {openId && (
        <Suspense fallback={<Spinner />}>
          <GuruDetailView key={openId} guruId={openId} canEdit={may.update} onBack={closeRecord} />
        </Suspense>
      )}
      {/* The list keeps its page, filters and selection for the way back. */}
      <div hidden={!!openId}>
        <GuruList
          canChange={mayInList.update || mayInList.delete}
          onView={({ id }) => openRecord(id)}
          onAdd={may.create && (() => open('form'))}
          onImport={may.create && (() => open('import'))}
        />
      </div>
      <OnDemand>
        {dialog === 'form' && <GuruForm title="Tambah Guru Baru" onSuccess={close} onCancel={close} />}
        {dialog === 'import' && <GuruImport onClose={close} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * A constant outside the component, because the help text depends on no state and need not be
 * built again on each render.
 */
const guide = {
  title: 'Panduan Data Personel',
  description: (
    <>
      <p>
        Direktori lengkap profil GTK sekolah. Data ini mencakup Guru (tenaga pendidik) serta staf kependidikan (TU,
        Satpam, Caraka, dll.) yang dibutuhkan untuk absensi harian, penugasan, dan login sistem.
      </p>
      <p>
        <strong>Fungsi:</strong> Mengatur identitas Guru & Tenaga Kependidikan.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Kapan saja saat ada staf/guru baru atau perubahan data.
      </p>
    </>
  ),
  items: [
    { text: 'Daftarkan personel dengan NIP, NIK, atau nomor pengenal yang valid.' },
    { text: 'Tentukan peran (role) untuk hak akses login sistem jika dibutuhkan.' },
    { text: 'Gunakan fitur Edit untuk memperbarui biodata lengkap personel.' },
  ],
}
