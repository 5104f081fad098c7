/*
 * Lets the user find and tick the people whose cards are to be made, either students or staff. The
 * people object holds the rows, filters, paging, ticks and the previewed person, and this
 * component keeps no state of its own. It builds the settings that both tables share, then renders
 * the one for the current mode with its own columns and row texts. Filter changes go back through
 * people.narrow, which gets just the changed field.
 */
import { KelasSelect } from '@/pickers/selects'
import type { Siswa } from '@/students/rules'
import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Table, type TableColumn } from '@/ui/data/Table'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import type { CardTargetMode } from './rules'
import type { People, Person } from './usePeople'

type Props = { isGuru: boolean; cardTargetMode: CardTargetMode; people: People }

/**
 * The isGuru flag has one effect here: together with the student list it shows the notice that
 * asks for a class.
 */
export default function DataTab({ isGuru, cardTargetMode, people }: Props) {
  const isStudents = cardTargetMode === 'SISWA'
  const texts = words[cardTargetMode]
  // Spread into whichever table is rendered, so a change here reaches both. What depends on the
  // row type, such as data, columns and names, is given separately at each table.
  const table = {
    ...people.paging,
    ...people.ticks,
    name: isStudents ? 'Siswa' : 'Pegawai',
    emptyMessage: `Tidak ada ${texts.who} ditemukan`,
    onRowClick: people.preview,
    // Marks the row whose card is being previewed, which is independent of whether it is ticked.
    rowClassName: ({ id }: Person) =>
      id === people.previewed?.id && 'text-work-ink shadow-[inset_3px_0_var(--color-work-mark)]',
    toolbarLeft: (
      <div
        role="search"
        aria-label="Cari & Filter"
        className="flex min-w-0 flex-1 flex-wrap gap-2 *:min-w-40 *:flex-1 sm:*:max-w-64"
      >
        {isStudents && (
          <KelasSelect
            aria-label="Kelas"
            placeholder="Pilih Kelas"
            searchPlaceholder="Cari Kelas..."
            clearable
            value={people.filter.kelas_id}
            onValueChange={(kelas_id) => people.narrow({ kelas_id })}
          />
        )}
        {isStudents && people.hasNewcomers && (
          <Select
            aria-label="Status siswa"
            options={standings}
            value={people.filter.status}
            onChange={(status) => people.narrow({ status })}
          />
        )}
        <DebouncedSearchInput
          placeholder={texts.search}
          value={people.filter.search}
          onChange={(search) => people.narrow({ search })}
        />
      </div>
    ),
  }
  // The count comes from the ticked people, not from the rows on show, and its status role has
  // screen readers announce changes. The button beside it takes its wording from isAllChosen but
  // calls selectAll in both cases, so that function has to handle both directions.
  return (
    <div className="grid gap-3">
      {isGuru && isStudents && (
        <AppAlert variant="info">
          <AppAlertTitle>Mode Penugasan</AppAlertTitle>
          Silakan pilih kelas untuk memfilter daftar siswa yang akan dicetak kartunya.
        </AppAlert>
      )}
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 max-sm:px-3">
        <div className="flex-1">
          <h2 className="font-semibold whitespace-nowrap">{texts.title}</h2>
          <p className="text-sm text-muted">Database {texts.source}</p>
        </div>
        <span role="status" className="text-xs font-bold">
          {people.ticked.length} {texts.chosen}
        </span>
        <AppButton variant="outline" size="sm" onClick={people.selectAll}>
          {people.isAllChosen ? 'BATALKAN SEMUA' : 'PILIH SEMUA'}
        </AppButton>
      </div>
      {isStudents ? (
        <Table<Siswa>
          {...table}
          data={people.students}
          columns={studentColumns}
          rowName={(siswa) => siswa.nama_siswa}
          card={(siswa) => twoLines(siswa.nama_siswa, `${siswa.nis} · ${classOf(siswa)}`)}
        />
      ) : (
        <Table<Guru>
          {...table}
          data={people.staff}
          columns={staffColumns}
          rowName={(guru) => guru.nama_guru}
          card={(guru) => twoLines(guru.nama_guru, `${guru.nip || 'Tanpa NIP'} · ${postOf(guru)}`)}
        />
      )}
    </div>
  )
}

/**
 * The values go unchanged into the status filter. The choice is offered when there are newcomers
 * in the student list.
 */
const standings = [
  { value: 'AKTIF', label: 'Siswa Aktif' },
  { value: 'AKTIF_PPDB', label: 'Siswa Baru' },
]

/**
 * Keyed by the target mode, so a further mode needs an entry here before its texts can be read.
 */
const words = {
  SISWA: {
    title: 'Daftar Siswa',
    source: 'Siswa Aktif',
    search: 'Cari siswa...',
    chosen: 'SISWA TERPILIH',
    who: 'siswa',
  },
  GURU: {
    title: 'Daftar Guru & Staf Pegawai',
    source: 'Guru & Staf Pegawai',
    search: 'Cari guru/NIP...',
    chosen: 'PEGAWAI TERPILIH',
    who: 'guru',
  },
}

/**
 * A missing line leaves an empty div rather than a placeholder, so callers pass their own, such as
 * a dash.
 */
const twoLines = (first?: string | null, second?: string | null) => (
  <div>
    <div className="font-semibold">{first}</div>
    <div className="text-sm font-normal text-muted">{second}</div>
  </div>
)
const classOf = (siswa: Siswa) => siswa.Kelas?.nama_kelas ?? '-'
/**
 * Whatever is not exactly PENDIDIK, a missing value included, is shown as Staf TU.
 */
const postOf = (guru: Guru) => (guru.jenis_ptk === 'PENDIDIK' ? 'Guru' : 'Staf TU')

/**
 * The name column has no render function, unlike its neighbours, and leaves the cell to the table.
 * The same holds for the staff names below.
 */
const studentColumns: TableColumn<Siswa>[] = [
  { key: 'nis', label: 'NIS / NISN', className: 'w-44', render: (_, { nis, nisn }) => twoLines(nis, nisn) },
  { key: 'nama_siswa', label: 'NAMA LENGKAP SISWA' },
  { key: 'kelas_id', label: 'ROMBEL / KELAS', render: (_, siswa) => <Badge>{classOf(siswa)}</Badge> },
]
const staffColumns: TableColumn<Guru>[] = [
  {
    key: 'nip',
    label: 'NIP / NUPTK',
    className: 'w-64',
    // An empty nip gets the placeholder as well as a missing one, whereas the dash stands in for a
    // null or undefined email alone.
    render: (_, { nip, User }) => twoLines(nip || 'Tanpa NIP', User?.email ?? '-'),
  },
  { key: 'nama_guru', label: 'NAMA LENGKAP GURU & STAF' },
  { key: 'jenis_ptk', label: 'FUNGSI PTK / STATUS', render: (_, guru) => <Badge>{postOf(guru)}</Badge> },
]
