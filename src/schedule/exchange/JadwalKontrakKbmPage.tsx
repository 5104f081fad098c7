/*
 * Lists the teaching contracts of a period grouped by class, with search, filters and deletion.
 * The page component checks rights first and mounts the list just for those who may view it.
 * Filter state and the chosen period go into one query hook, which returns the groups, the totals
 * and the class and teacher options. Deletion is a two-step path: a group reports an id, the id
 * opens a confirmation dialog, and the dialog runs the mutation.
 */
import { FileText, RefreshCw, TriangleAlert } from 'lucide-react'
import { useState } from 'react'

import { useRights } from '@/core/rights'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { KontrakGroup } from './KontrakGroup'
import { useJadwalKontrakKbm } from './queries'
import { useDeleteKontrak } from './writes'

/**
 * Shared by the list and the refusal screen, so both keep the same page frame and instructions.
 */
const frame = {
  hardeningModuleKey: 'kurikulum_jadwal_kontrak',
  instruction: {
    title: 'Panduan Kontrak Jadwal KBM',
    description: 'Manajemen alokasi kontrak jam mengajar guru dan jadwal KBM terpadu.',
    items: [
      { text: 'Pilih guru atau kelas untuk memverifikasi kontrak mengajar mingguan.' },
      { text: 'Pastikan total beban JP guru tidak melampaui batas standar kurikulum.' },
    ],
  },
}

/**
 * The rights check sits outside Contracts so that the hooks in there, and with them the contract
 * query, do not run for a user who may not view. Removing is a right of its own: a viewer without
 * it sees the list with no delete buttons.
 */
export default function JadwalKontrakKbmPage() {
  const may = useRights({ view: 'academic.teaching.view', remove: 'academic.teaching.manage' }, 'isKurikulum')
  if (may.view) return <Contracts mayRemove={may.remove} />
  return (
    <AcademicPageLayout {...frame} title="Kontrak KBM">
      <Notice
        icon={TriangleAlert}
        tone="danger"
        title="Akses Ditolak"
        text="Anda tidak memiliki akses ke halaman ini."
      />
    </AcademicPageLayout>
  )
}

function Contracts({ mayRemove }: { mayRemove: boolean }) {
  const period = useAcademicContext()
  const [search, setSearch] = useState('')
  // An empty string means no restriction. It is also the value of the "Semua" option placed first
  // in each select, so picking that option lifts the filter.
  const [kelas_id, setKelas] = useState('')
  const [guru_id, setGuru] = useState('')
  // The id of the contract awaiting confirmation doubles as the open flag of the dialog: undefined
  // means closed.
  const [doomed, askToDelete] = useState<string>()
  // The dialog closes in the success callback of the mutation. After a failure it stays open with
  // the same id, so the deletion can be repeated. While it runs, closing and cancelling are
  // disabled.
  const remove = useDeleteKontrak()
  // Waits for both period lists, so that no request goes out before the year and semester are
  // settled. The class and teacher options come out of this same result, not from separate lists.
  const { query, summary, total, groupedByKelas, ...found } = useJadwalKontrakKbm({
    search,
    kelas_id,
    guru_id,
    tahun_pelajaran_id: period.selectedTahunPelajaran,
    semester_id: period.selectedSemester,
    enabled: !period.isLoadingTp && !period.isLoadingSem,
  })
  // The tuple order is id, name for the accessible label, word for the placeholder and the "Semua"
  // option, options, value, handler. The rendering destructures by position, so a new entry must
  // keep this order; "as const" preserves the tuple types that this relies on.
  const filters = [
    ['tp_select', 'Tahun Pelajaran', 'Tahun', period.tpOptions, period.selectedTahunPelajaran, period.handleTpChange],
    [
      'sem_select',
      'Semester',
      'Semester',
      period.semesterOptions,
      period.selectedSemester,
      period.handleSemesterChange,
    ],
    ['kelas_select', 'Kelas', 'Kelas', found.kelasOptionsFromData, kelas_id, setKelas],
    ['guru_select', 'Guru', 'Guru', found.guruOptionsFromData, guru_id, setGuru],
  ] as const
  const close = () => askToDelete(undefined)
  // Resets class and teacher and leaves search text, year and semester alone. The filter badge
  // counts the same two: a chosen class with no teacher shows 1, and clearing brings it to 0.
  function clear() {
    setKelas('')
    setGuru('')
  }

  // Spinner, error and empty notice depend on separate query states, so at most one of them shows.
  // The groups are mapped without such a test, which means groupedByKelas must be an array even
  // before data arrives. The counters show "-" until there is a summary, and the empty notice
  // needs a successful query with a total of zero, so a failed load is not mistaken for an empty
  // period.
  return (
    <AcademicPageLayout
      {...frame}
      title="Jadwal Kontrak KBM"
      topSlot={
        <p className="text-sm text-muted max-lg:hidden">
          Daftar kontrak pelajaran hasil impor atau konfigurasi manual per kelas, guru, dan mata pelajaran
        </p>
      }
      stats={[
        { title: 'Total Kontrak', value: summary?.total_kontrak ?? '-' },
        { title: 'Kelas Terlibat', value: summary?.total_kelas_terlibat ?? '-' },
        { title: 'Guru Terlibat', value: summary?.total_guru_terlibat ?? '-' },
      ]}
    >
      <div className="grid card grid-cols-[minmax(0,1fr)_auto] items-center gap-2 px-gutter py-2.5 md:flex md:flex-wrap lg:px-2.5 xl:flex-nowrap">
        <DebouncedSearchInput
          id="search-kontrak-kbm"
          aria-label="Input kontrak KBM"
          placeholder="Cari guru, mapel, atau kelas..."
          className="shrink-0"
          value={search}
          onImmediateChange={setSearch}
        />
        <Filters count={Number(!!kelas_id) + Number(!!guru_id)} onClear={clear}>
          {filters.map(([id, name, word, options, value, onChange]) => (
            <SearchableSelect
              key={id}
              {...{ id, value, onChange }}
              aria-label={`Pilih ${name}`}
              placeholder={`Pilih ${word}...`}
              emptyMessage="Tidak ditemukan."
              options={[{ value: '', label: `Semua ${word}` }, ...options]}
            />
          ))}
        </Filters>
        <div className="flex shrink-0 items-center gap-2 text-sm text-muted max-md:col-span-2">
          <IconButton
            label="Muat Ulang"
            icon={RefreshCw}
            disabled={query.isFetching}
            className={query.isFetching ? '*:animate-spin' : ''}
            onClick={() => void query.refetch()}
          />
          {query.data && `${total} kontrak`}
        </div>
      </div>
      {query.isPending && <Spinner text="Memuat data kontrak KBM..." />}
      {query.isError && <Reading query={query} name="Kontrak KBM" />}
      {query.isSuccess && !total && (
        <Card>
          <Notice
            icon={FileText}
            title="Tidak ada data kontrak KBM"
            text="Coba ubah filter atau lakukan impor XML aSc terlebih dahulu"
          />
        </Card>
      )}
      {groupedByKelas.map(({ id, ...group }) => (
        <KontrakGroup key={id} {...group} onDelete={mayRemove ? askToDelete : undefined} />
      ))}
      {doomed && (
        <Modal role="alertdialog" size="sm" title="Hapus Kontrak KBM?" disableClose={remove.isPending} onClose={close}>
          <p className="text-muted">Tindakan ini tidak dapat dibatalkan.</p>
          <ModalFooter>
            <AppButton variant="outline" data-autofocus disabled={remove.isPending} onClick={close}>
              Batal
            </AppButton>
            <AppButton
              variant="danger"
              isLoading={remove.isPending}
              onClick={() => remove.mutate(doomed, { onSuccess: close })}
            >
              {remove.isPending ? 'Menghapus...' : 'Ya, Hapus'}
            </AppButton>
          </ModalFooter>
        </Modal>
      )}
    </AcademicPageLayout>
  )
}
