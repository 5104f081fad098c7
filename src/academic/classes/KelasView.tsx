/*
 * Shows the school's classes either as a list or as a tree of grades, under one page frame with
 * figures and a guide. One live query feeds both views and the figures, sorted by grade before
 * anything sees it. The rows' actions, the toolbar and the add buttons don't change data here:
 * they call the switch and deletion hooks, or set the one `dialog` state that `KelasDialogs` turns
 * into a form, import or choice of method. What the user may not manage is handed down as `false`.
 */
import { useQuery } from '@tanstack/react-query'
import { Network, Rows3, School, UserX } from 'lucide-react'
import { useState } from 'react'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { kelasApi } from './api'
import { useKelasDeletion, useKelasSwitch } from './kelasActions'
import { KelasDialogs, type KelasDialog } from './KelasDialogs'
import { KelasList } from './KelasList'
import { KelasTreeDiagram } from './KelasTreeDiagram'
import { kelasQueries } from './queries'
import { byGrade, classFigures, waliKelas, type Kelas } from './rules'

/**
 * The key `manage` is what `may.manage` below answers to; `as const` keeps the code a literal
 * type.
 */
const codes = { manage: 'academic.classes.update' } as const

/** The school's classes, as a list and as a tree of grades. */
export default function KelasView() {
  const may = useRights(codes, 'isKurikulum')
  // `hasMajors` only decides on the export's Jurusan column here, while `tingkatList` goes to the
  // tree alone.
  const { tingkatList, hasMajors } = useJenjang()
  // Read anew: the pickers keep the same list for minutes.
  const kelas = useLiveQuery({ ...kelasQueries.whole(), staleTime: 0, select: sorted })
  // Only the tree needs the year. It is drawn without waiting, so the year is undefined until this
  // query has an answer.
  const { data: year } = useQuery(tahunPelajaranQueries.active())
  const [view, setView] = useState<'list' | 'tree'>('list')
  // Undefined means that no dialog is open. Edit and view carry an id rather than the row.
  const [dialog, open] = useState<KelasDialog>()
  const { run: onDelete, pendingId } = useKelasDeletion()
  // The export makes its own request, so it doesn't depend on `kelas` having loaded, and `sorted`
  // isn't applied to its rows. The Jurusan column is found by its header text: rename it in
  // `sheet` and this filter must follow.
  const exportTool = useExportTool({
    read: () => kelasApi.getAll({}),
    columns: sheet.filter(({ header }) => hasMajors || header !== 'Jurusan'),
    fileName: 'Laporan_Kelas',
    title: 'DATA MASTER KELAS SEKOLAH',
    done: 'Data kelas berhasil diekspor.',
  })

  // Both views spread this same object, so an action added here reaches the list and the tree
  // alike.
  const actions = {
    ...useKelasSwitch(),
    canManage: may.manage,
    onEdit: ({ id }: Kelas) => open({ mode: 'edit', id }),
    onDelete,
  }
  // Label and icon describe the view to change to, not the one on screen.
  const viewTool =
    view === 'list'
      ? { label: 'Tampilkan diagram', caption: 'Diagram', icon: Network, onClick: () => setView('tree') }
      : { label: 'Tampilkan daftar', caption: 'Daftar', icon: Rows3, onClick: () => setView('list') }
  // Built once and placed in whichever toolbar is shown, so the tools stay the same when the view
  // changes.
  const tools = (
    <>
      <ListTools tools={[may.manage && importTool(() => open('import')), exportTool, viewTool]} />
      {may.manage && <AddButton name="Kelas" onClick={() => open('method')} />}
    </>
  )
  // While loading, the figures are counted from an empty list, so both cards already stand there.
  // If loading ends without data there are no cards at all, as zeros would pass for real counts.
  return (
    <AcademicPageLayout
      title="Manajemen Kelas"
      instruction={guide}
      hardeningModuleKey="academic_kelas"
      isLoadingStats={kelas.isLoading}
      stats={kelas.data || kelas.isLoading ? figures(kelas.data ?? []) : []}
    >
      {view === 'list' ? (
        <KelasList
          {...actions}
          kelas={kelas}
          isDeleting={!!pendingId}
          tools={tools}
          onView={({ id }) => open({ mode: 'view', id })}
          onAdd={may.manage && (() => open('method'))}
        />
      ) : (
        <Card>
          <Toolbar action={tools} />
          {kelas.data ? (
            <KelasTreeDiagram
              {...actions}
              data={kelas.data}
              tingkatList={tingkatList}
              activeTahunPelajaran={year?.tahun}
              onAdd={(tingkat) => open({ mode: 'create', tingkat })}
            />
          ) : (
            <Reading query={kelas} name="Kelas" />
          )}
        </Card>
      )}
      <KelasDialogs dialog={dialog} open={open} />
    </AcademicPageLayout>
  )
}

/**
 * `toSorted` copies, which leaves the array in the query cache untouched. As a constant outside
 * the component it also stays the same function between renders, so the query needn't sort again
 * for unchanged data.
 */
const sorted = (classes: Kelas[]) => classes.toSorted(byGrade)

/**
 * `||` also turns an empty major name into "Umum", whereas `??` gives the dash only for null or
 * undefined.
 */
const sheet: ExportColumn<Kelas>[] = [
  { header: 'Nama Kelas', accessor: ({ nama_kelas }) => nama_kelas, width: 20 },
  { header: 'Tingkat', accessor: ({ tingkat }) => tingkat, width: 10 },
  { header: 'Jurusan', accessor: ({ Jurusan }) => Jurusan?.nama || 'Umum', width: 35 },
  { header: 'Wali Kelas', accessor: (kelas) => waliKelas(kelas) ?? '-', width: 35 },
  { header: 'Jumlah Siswa', accessor: ({ jumlah_siswa }) => jumlah_siswa, width: 14 },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif'), width: 12 },
]

/**
 * The Indonesian locale groups thousands with a dot, so 1250 students read "1.250 siswa".
 */
function figures(classes: Kelas[]) {
  const { active, students, withoutTeacher } = classFigures(classes)
  return [
    {
      title: 'Rombel Aktif',
      value: active,
      subtitle: `${students.toLocaleString('id-ID')} siswa`,
      icon: <School />,
    },
    { title: 'Tanpa Wali Kelas', value: withoutTeacher, subtitle: 'Rombel aktif', icon: <UserX /> },
  ]
}

const guide = {
  title: 'Panduan Kelas',
  description: (
    <>
      <p>
        Kelas (rombongan belajar) adalah tempat siswa terdaftar. Jadwal pelajaran, absensi, dan nilai dicatat per kelas.
      </p>
      <p>
        <strong>Fungsi:</strong> Mengatur rombongan belajar tiap tingkat.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Di awal tahun pelajaran baru atau saat rombel bertambah.
      </p>
    </>
  ),
  items: [
    { text: 'Di SMK, buat jurusan lebih dahulu, lalu kelasnya.' },
    { text: 'Gunakan Buat Massal atau Impor untuk menambah banyak kelas sekaligus.' },
    { text: 'Kelas hanya dapat dinonaktifkan setelah tidak ada siswa terdaftar di dalamnya.' },
  ],
}
