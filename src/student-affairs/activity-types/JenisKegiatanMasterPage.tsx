/*
 * Shows the activity types with two figures, a search and a form for adding or editing. The search
 * text is held here and goes into the query, so the list and the figures come from the same rows.
 * The list reports which form to open, and that one value decides whether the form is drawn.
 * Saving and cancelling both clear it.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Tags } from 'lucide-react'
import { lazy, useState } from 'react'

import { useRights } from '@/core/rights'
import type { OpenForm } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { JenisKegiatanList } from './JenisKegiatanList'
import { jenisKegiatanQueries } from './queries'

/**
 * The code of the form is fetched when a dialog is first opened, not with the page.
 */
const JenisKegiatanForm = lazy(() => import('./JenisKegiatanForm'))

/** The kinds of activity whose attendance the school records. */
export default function JenisKegiatanMasterPage() {
  const may = useRights({ manage: 'academic.subjects.manage' }, 'isKurikulum', 'isKesiswaan')
  const [search, setSearch] = useState('')
  // Both figures count the rows that match the search, not the school's whole list. They read '-'
  // as long as there are no rows to count, which differs from a found 0.
  const types = useQuery(jenisKegiatanQueries.search(search))
  // Undefined means closed. Mode and id are set together, so an id from an earlier edit cannot
  // slip into a new form.
  const [dialog, open] = useState<OpenForm>()
  const close = () => open(undefined)
  return (
    <AcademicPageLayout
      title="Jenis Kegiatan"
      instruction={guide}
      hardeningModuleKey="jeniskegiatanmasterpage"
      isLoadingStats={types.isLoading}
      stats={[
        { title: 'Total Kategori', value: types.data?.length ?? '-', icon: <Tags /> },
        {
          title: 'Kategori Aktif',
          value: types.data?.filter(({ aktif }) => aktif).length ?? '-',
          icon: <CircleCheck />,
        },
      ]}
    >
      <JenisKegiatanList
        items={types}
        search={search}
        onSearchChange={setSearch}
        canManage={may.manage}
        onOpen={open}
      />
      <OnDemand>
        {dialog && <JenisKegiatanForm mode={dialog.mode} itemId={dialog.id} onSuccess={close} onCancel={close} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Declared below the component, which works because it is read at render time, after the module
 * has run.
 */
const guide = {
  title: 'Tentang Kategori Kegiatan',
  description: (
    <>
      <p>Atur kategori kegiatan sekolah (seperti KBM, Ekskul, Upacara). Digunakan jika ada jenis kegiatan baru.</p>
      <p>Mengatur kategori aktivitas yang absensinya ingin dicatat oleh sekolah pada sistem presensi harian.</p>
      <p>
        <strong>Fungsi:</strong> Mengatur jenis kegiatan absensi sekolah.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Hanya di awal pengaturan sistem sekolah atau ketika ada jenis kegiatan baru
        yang ingin ditambahkan.
      </p>
    </>
  ),
  items: [
    { text: 'Tipe KBM & ESKUL akan mewajibkan input guru pengampu dan mata pelajaran.' },
    { text: 'Urutan menentukan posisi prioritas saat pemilihan jenis di form pendaftaran.' },
  ],
}
