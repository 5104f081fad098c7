/*
 * Shows the school's subject list with two counters and lets one dialog at a time open above it.
 * The rights decide which callbacks the list receives, and each callback writes to the single
 * `dialog` state. That state then selects the method picker, the import, the preset wizard or the
 * record form, and all four return to the list through the same `close`.
 */
import { BookOpen, LibraryBig, SquarePen, Target } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { readsSubjects } from '@/academic/readers'
import { useJenjang } from '@/academic/state'
import { useIsReader, useRights } from '@/core/rights'
import { MethodPickerModal } from '@/ui/dialog/MethodPickerModal'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { MapelList } from './MapelList'

/**
 * The three dialogs are loaded on first render, so a visitor who only reads the list does not
 * download them.
 */
const MapelForm = lazy(() => import('./MapelForm'))
const MapelImport = lazy(() => import('./MapelImport'))
const MapelPresetWizard = lazy(() => import('./MapelPresetWizard'))

const codes = {
  create: 'academic.subjects.create',
  update: 'academic.subjects.update',
  delete: 'academic.subjects.delete',
} as const

/**
 * A string names a dialog that needs no further data; an object is a form with its mode and, for
 * view and edit, the subject's id. Being one value, it cannot hold two open dialogs.
 */
type Dialog = 'method' | 'wizard' | 'import' | OpenForm

/** What the school teaches. */
export default function MapelPage() {
  const canView = useIsReader(readsSubjects)
  // The result has the keys of `codes`. Where a right is missing, `&&` below hands the list a
  // falsy value instead of a callback.
  const may = useRights(codes, 'isKurikulum')
  const { isJenjangSmk } = useJenjang()
  const stats = useAcademicStats(canView)
  const [dialog, open] = useState<Dialog>()
  const navigate = useNavigate()

  const close = () => open(undefined)
  // `??` keeps a real count of 0 and shows the dash only while there is no figure. Both cards use
  // this one number.
  const total = stats.data?.total_mapel ?? '-'
  return (
    <AcademicPageLayout
      title="Mata Pelajaran"
      instruction={guide}
      hardeningModuleKey="mapelpage"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data mata pelajaran."
      isLoadingStats={stats.isLoading}
      stats={[
        { title: 'Total Mata Pelajaran', value: total, subtitle: 'Mata pelajaran aktif', icon: <BookOpen /> },
        {
          title: 'Target Kurikulum',
          value: total,
          subtitle: 'Mapel dengan jam mengajar',
          icon: <Target />,
          // `navigate` may return a promise; `void` states that nobody waits for it.
          onClick: () => void navigate('/kurikulum/guru-mapel'),
        },
      ]}
    >
      <MapelList
        canDelete={may.delete}
        onView={({ id }) => open({ mode: 'view', id })}
        onEdit={may.update && (({ id }) => open({ mode: 'edit', id }))}
        onAdd={may.create && (() => open('method'))}
        onImport={may.create && (() => open('import'))}
      />
      <MethodPickerModal
        isOpen={dialog === 'method'}
        title="Pilih Metode Tambah Mapel"
        options={[
          {
            id: 'manual',
            title: 'Tambah Manual',
            description: 'Isi data mata pelajaran secara manual satu per satu. Cocok untuk mapel kustom/lokal.',
            icon: SquarePen,
            actionLabel: 'Mulai Mengisi',
            // Replaces 'method' by a form object, so the same update closes the picker and opens
            // an empty form. No id is given, which leaves `mapelId` undefined.
            onClick: () => open({ mode: 'create' }),
          },
          {
            id: 'preset',
            title: 'Gunakan Preset Kurikulum',
            description: `Pilih cepat dari katalog preset kurikulum nasional ${isJenjangSmk ? '(wajib & kejuruan)' : '(wajib)'} secara massal.`,
            icon: LibraryBig,
            actionLabel: 'Mulai Wizard',
            colorScheme: 'violet',
            onClick: () => open('wizard'),
          },
        ]}
        onClose={close}
      />
      <OnDemand text={dialog === 'import' ? 'Memuat modul import...' : undefined}>
        {dialog === 'import' && <MapelImport onClose={close} />}
        {dialog === 'wizard' && <MapelPresetWizard onClose={close} />}
        {typeof dialog === 'object' && (
          <MapelForm mode={dialog.mode} mapelId={dialog.id} onSuccess={close} onCancel={close} />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Declared below the component that uses it, which works because it is read only at render, after
 * the whole module has run.
 */
const guide = {
  title: 'Panduan Mata Pelajaran',
  description: (
    <>
      <p>
        Daftar pelajaran yang ada di sekolah. Pelajaran ini akan dipakai untuk membuat jadwal mengajar guru dan mengisi
        jurnal kelas.
      </p>
      <p>
        <strong>Fungsi:</strong> Mengatur katalog pelajaran sekolah.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Di awal tahun pelajaran baru atau jika kurikulum pelajaran diubah.
      </p>
    </>
  ),
  items: [
    { text: 'Daftarkan Mapel wajib dan pilihan sesuai kurikulum.' },
    { text: 'Gunakan fitur Impor untuk memasukkan banyak data sekaligus.' },
    { text: 'Data Mapel akan digunakan saat menyusun jadwal mengajar Guru.' },
  ],
}
