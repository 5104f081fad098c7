/*
 * Lets the office browse students and past transfers and open the three transfer dialogs. The main
 * view holds the tab, the open dialog and the chosen period; the two lists below it read their own
 * data. A click on a student travels up through onTransfer and opens the leaving dialog with that
 * id. The history list and the printed register get the same period, so they cover the same
 * entries.
 */
import { useQuery } from '@tanstack/react-query'
import { FileOutput } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useRights } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { siswaListQuery } from '@/students/identity/queries'
import { leavesOn, type Siswa } from '@/students/rules'
import { StudentFilters } from '@/students/StudentFilters'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { mutasiQueries } from './queries'
import { bothNumbers, isKeluar, isTransferred, type MutasiRegisterEntry, type RegisterFilter } from './rules'

/**
 * Each dialog is loaded when it is first shown, not with the page. These calls must stay outside
 * the component: made during a render, they would give a new component type each time and throw
 * away the state of an open dialog.
 */
const MutasiKeluarModal = lazy(() => import('./MutasiKeluarModal'))
const MutasiMasukModal = lazy(() => import('./MutasiMasukModal'))
const BukuRegisterMutasiModal = lazy(() => import('./BukuRegisterMutasiModal'))

export default function MutasiSiswaView() {
  // Decides whether transfers can be started, both by the arrival button and by the action on each
  // student. Printing the register does not depend on it.
  const may = useRights({ issue: 'correspondence.outbox.manage' })
  const [tab, setTab] = useState('students')
  // One state for all dialogs, so two can never be open together. The object form carries the
  // student for the leaving dialog and is spread into its props. Closed is undefined and must not
  // become null, because typeof null is also 'object' and would open that dialog.
  const [dialog, open] = useState<'masuk' | 'register' | { siswaId: string }>()
  const { values, toolbarProps, activeTpYear, activeSemester } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    allowAllPeriods: true,
  })
  // Shared by the history tab and the register dialog. The filter bar shows only on the history
  // tab, yet its choice also applies to a register opened from the student tab.
  const period = { tahunPelajaranId: values.tahunPelajaranId, semesterId: values.semesterId, tipe: 'ALL' }
  const close = () => open(undefined)
  // may.issue && ... passes on false for users without the right, which the student list takes as
  // "no actions". After an arrival is issued, the view moves to the history tab behind the dialog,
  // which remains open for printing.
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <TabSwitcher
          className="mr-auto"
          options={[
            { id: 'students', label: 'Daftar Siswa' },
            { id: 'history', label: 'Riwayat Mutasi' },
          ]}
          activeTab={tab}
          onChange={setTab}
        />
        {tab === 'history' && <AcademicFilterBar {...toolbarProps} />}
        <AppButton variant="outline" onClick={() => open('register')}>
          Cetak Buku Register
        </AppButton>
        {may.issue && <AppButton onClick={() => open('masuk')}>Mutasi Masuk</AppButton>}
      </div>
      <Card>
        {tab === 'students' ? (
          <Students onTransfer={may.issue && ((siswa) => open({ siswaId: siswa.id }))} />
        ) : (
          <History {...period} />
        )}
      </Card>
      <OnDemand>
        {typeof dialog === 'object' && <MutasiKeluarModal {...dialog} onClose={close} />}
        {dialog === 'masuk' && <MutasiMasukModal onClose={close} onSuccess={() => setTab('history')} />}
        {dialog === 'register' && (
          <BukuRegisterMutasiModal
            {...period}
            tahunPelajaran={activeTpYear?.tahun}
            semester={activeSemester?.nama_semester}
            onClose={close}
          />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * The click does the same in both cases; the dialog itself works out from the student's record
 * whether it is a reprint.
 */
const transferText = ({ status }: Siswa) => (isTransferred(status) ? 'Cetak Ulang Pindah' : 'Proses Mutasi Keluar')

/**
 * With onTransfer false the list is read-only: the action cell stays empty and the card has no
 * menu.
 */
function Students({ onTransfer }: { onTransfer: false | ((siswa: Siswa) => void) }) {
  // The page size of 15 appears again in itemsPerPage and in the row numbers below; all three must
  // change together.
  const { filter, narrow, paging } = useListFilter({ search: '', kelas_id: '' }, 15)
  const read = useQuery(siswaListQuery(filter))
  // Returns false without the right, which React renders as nothing.
  const action = (siswa: Siswa) =>
    onTransfer && (
      <AppButton size="sm" variant="outline" onClick={() => onTransfer(siswa)}>
        {transferText(siswa)}
      </AppButton>
    )
  // A missing status is shown as AKTIF. The day from leavesOn goes along, so a planned departure
  // can be shown beside a status that has not changed yet.
  const badge = (siswa: Siswa) => <StudentStatusBadge status={siswa.status || 'AKTIF'} until={leavesOn(siswa)} />
  // Row numbers run on across pages: the first row of page 3 is (3 - 1) * 15 + 0 + 1 = 31. They
  // use the page of the answer, not the one asked for, so they fit the rows on screen while
  // another page is loading. The card saves space and leaves out the badge for a plain AKTIF
  // student with no leaving day.
  return (
    <Table<Siswa>
      name="siswa"
      data={read}
      onPageChange={paging.onPageChange}
      askedPage={filter.page}
      itemsPerPage={15}
      toolbarLeft={<StudentFilters placeholder="Cari nama, NIS, NISN..." filter={filter} narrow={narrow} />}
      columns={[
        { key: '_no', label: 'No', render: (_, __, place) => ((read.data?.page ?? 1) - 1) * 15 + place + 1 },
        { key: 'nama_siswa', label: 'Nama Siswa', render: (name) => <b>{name}</b> },
        { key: 'nis', label: 'NIS / NISN', render: (_, siswa) => bothNumbers(siswa) },
        { key: 'Kelas', label: 'Kelas', render: (kelas) => kelas?.nama_kelas || '-' },
        { key: 'jenis_kelamin', label: 'L/P', render: (gender) => gender || '-' },
        { key: 'status', label: 'Status', render: (_, siswa) => badge(siswa) },
        { key: 'actions', label: 'Aksi', align: 'right', render: (_, siswa) => action(siswa) },
      ]}
      card={(siswa) => (
        <div className="flex items-center gap-2">
          <div className="min-w-0 grow">
            <p>
              <b>{siswa.nama_siswa}</b> {(siswa.status !== 'AKTIF' || leavesOn(siswa)) && badge(siswa)}
            </p>
            <p className="text-sm text-muted">
              {siswa.Kelas?.nama_kelas || '-'} • {siswa.nis || siswa.nisn || '-'}
            </p>
          </div>
          {onTransfer && (
            <RowActions
              name={siswa.nama_siswa}
              actions={[{ label: transferText(siswa), icon: FileOutput, onClick: () => onTransfer(siswa) }]}
            />
          )}
        </div>
      )}
    />
  )
}

/**
 * Used by both table and card, so the two layouts cannot disagree on the kind of an entry.
 */
const kindOf = (entry: MutasiRegisterEntry) =>
  isKeluar(entry) ? <Badge variant="danger">KELUAR</Badge> : <Badge variant="success">MASUK</Badge>
/**
 * Folds two columns of the printed register into one: where a leaver goes, with the reason, or
 * where a newcomer came from. The reason is repeated as the title, so it can still be read where
 * the column cuts the text short.
 */
const wayOf = (entry: MutasiRegisterEntry) =>
  isKeluar(entry) ? (
    <span title={entry.alasan ?? undefined}>
      Ke: {entry.sekolah_tujuan} <span className="text-sm text-muted">Alasan: {entry.alasan || '-'}</span>
    </span>
  ) : (
    `Dari: ${entry.sekolah_asal ?? '-'}`
  )

/**
 * The props are the query's filter itself, so another period leads to another read.
 */
function History(period: RegisterFilter) {
  // select only narrows what this component sees; the cached answer keeps its totals and signer
  // for whoever reads the whole register.
  const read = useQuery({ ...mutasiQueries.bukuRegister(period), select: ({ entries }) => entries })
  // No paging here: all entries of the period are listed, so the place in the list plus one is
  // already the right number.
  return (
    <Table<MutasiRegisterEntry>
      name="riwayat mutasi"
      data={read}
      emptyMessage="Belum ada mutasi pada periode ini."
      columns={[
        { key: '_no', label: 'No', render: (_, __, place) => place + 1 },
        { key: 'tanggal', label: 'Tanggal', render: (date) => formatTanggal(date) },
        { key: 'tipe', label: 'Jenis', render: (_, entry) => kindOf(entry) },
        { key: 'nama_siswa', label: 'Nama Siswa', render: (name) => <b>{name}</b> },
        { key: 'nis', label: 'NIS / NISN', render: (_, entry) => bothNumbers(entry) },
        { key: 'kelas', label: 'Kelas' },
        {
          key: '_way',
          label: 'Asal / Tujuan',
          className: 'w-1/3 max-w-0 min-w-48 truncate',
          // The cell takes the whole entry because '_way' is no field of it. The class w-1/3 with
          // max-w-0 lets truncate work in a table cell, which would otherwise grow with a long
          // reason.
          render: (_, entry) => wayOf(entry),
        },
        { key: 'nomor_surat', label: 'No. Surat', className: 'font-mono text-xs' },
      ]}
      card={(entry) => (
        <div>
          <p>
            <b>{entry.nama_siswa}</b> {kindOf(entry)}
          </p>
          {wayOf(entry)}
          <p className="text-sm text-muted">
            {formatTanggal(entry.tanggal)} • {entry.nomor_surat}
          </p>
        </div>
      )}
    />
  )
}
