// The two lists in which what was matched is checked and corrected.

import { useMemo, useState, type ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Pagination } from '@/ui/data/Pagination'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import {
  asStudent,
  asTeacher,
  isBackwards,
  isExisting,
  isOver,
  isUnclear,
  isUndecided,
  type IdukaGroup,
  type Partner,
  type PlottingImportRow,
  type Student,
  type Teacher,
} from './plotting'

/**
 * One label and badge colour for each kind of match of students, teachers and partners together.
 * `satisfies` keeps the exact keys, so a new kind of match that has no entry here fails the type
 * check where it is handed to `Written`.
 */
const matches = {
  NISN_EXACT: ['Cocok NISN', 'success'],
  NIS_EXACT: ['Cocok NIS', 'success'],
  NIP_EXACT: ['Cocok NIP', 'success'],
  EXACT: ['Cocok', 'success'],
  NAME_FUZZY: ['Dari nama, periksa', 'warning'],
  FUZZY: ['Mirip, periksa', 'warning'],
  MANUAL: ['Dipilih manual', 'info'],
  NEW: ['Mitra baru', 'info'],
  UNCLEAR: ['Beberapa mitra bernama sama, pilih', 'danger'],
  UNMATCHED: ['Tidak cocok', 'danger'],
} satisfies Record<string, [string, BadgeVariant]>

/** What the sheet says, and how it was matched. */
const Written = ({ text, match }: { text: ReactNode; match: keyof typeof matches }) => (
  <p className="flex flex-wrap items-center gap-x-2 text-sm font-semibold">
    {text || '-'} <Badge variant={matches[match][1]}>{matches[match][0]}</Badge>
  </p>
)

/**
 * What `ReviewList` needs to know about rows whose shape it does not know itself.
 */
type ListProps<Row> = {
  rows: Row[]
  /**
   * Rows on one page.
   */
  limit: number
  /** The names of the rows that pass `isFirst`, and of the others. */
  kinds: [string, string]
  /**
   * Splits the rows in two: each belongs to the first kind or, if this is false, to the second.
   */
  isFirst: (row: Row) => boolean
  /**
   * The texts in which the search looks. Null is allowed for what a row lacks.
   */
  textsOf: (row: Row) => (string | null)[]
  /**
   * Draws one row. It is handed straight to `map`, so it must return an element with a key of its
   * own.
   */
  children: (row: Row) => ReactNode
}

/**
 * Filters by tab, then searches and cuts into pages. It keeps only the view; the rows belong to
 * the parent. As they are filtered anew on each render, a row that gets its student while `Tidak
 * cocok` is open leaves that tab at once.
 */
function ReviewList<Row>({ rows, limit, kinds, isFirst, textsOf, children }: ListProps<Row>) {
  // Tab, search and page are one state because they change together: a new tab or search goes back
  // to page 1, or the old page might lie beyond the shorter list.
  const [{ kind, search, page }, setView] = useState({ kind: 'Semua', search: '', page: 1 })
  // For the second kind `name === kinds[0]` is false, so it takes the rows for which `isFirst` is
  // false as well. With `Baru`, these are the places that are not existing.
  const ofKind = (name: string) => rows.filter((row) => name === 'Semua' || isFirst(row) === (name === kinds[0]))
  // The search applies only to the open tab's rows. The numbers on the tabs come from `ofKind`
  // alone and do not change while somebody types.
  const shown = pageOf<Row>({ page, limit }, (row) => mentions(search, ...textsOf(row)))(ofKind(kind))
  return (
    <>
      <div className="flex flex-wrap justify-between gap-2">
        <TabSwitcher
          aria-label="Saringan"
          options={['Semua', ...kinds].map((id) => ({ id, label: `${id} (${ofKind(id).length})` }))}
          activeTab={kind}
          onChange={(id) => setView({ kind: id, search, page: 1 })}
        />
        <DebouncedSearchInput value={search} onChange={(text) => setView({ kind, search: text, page: 1 })} />
      </div>
      <ul className="divide-y *:grid *:grid-cols-1 *:items-end *:gap-2 *:py-2 md:*:grid-cols-3">
        {shown.rows.map(children)}
      </ul>
      {shown.total === 0 && <p className="text-center text-muted">Tidak ada baris yang sesuai.</p>}
      <Pagination
        currentPage={shown.page}
        totalPages={shown.pages}
        itemsPerPage={limit}
        total={shown.total}
        onPageChange={(next) => setView({ kind, search, page: next })}
      />
    </>
  )
}

/**
 * `as const` keeps the two values as literals, so that the chosen one fits `IdukaGroup['action']`
 * rather than being any string.
 */
const actions = [
  { value: 'USE_EXISTING', label: 'Pakai mitra terdaftar' },
  { value: 'CREATE_NEW', label: 'Buat mitra baru' },
] as const

/**
 * The parent holds the groups. A change hands it a whole new list, which it must pass back in to
 * be seen.
 */
type PlacesProps = { groups: IdukaGroup[]; partners: Partner[]; onChange: (groups: IdukaGroup[]) => void }

/**
 * Lets somebody decide for each place of the sheet. Choosing a partner also switches the action to
 * `USE_EXISTING` and the match to `MANUAL`. Switching to a new partner clears id and name but
 * leaves `match_type`, so the badge shows the stored match only for a place that is existing or
 * unclear, and `NEW` otherwise.
 */
export function PlacesReview({ groups, partners, onChange }: PlacesProps) {
  // The address tells partners of the same name apart, which is what an unclear place needs.
  const options = partners.map(({ id, nama, alamat }) => ({ value: id, label: alamat ? `${nama} — ${alamat}` : nama }))
  // `with` copies the list and leaves the old one unchanged. `indexOf` goes by identity, so
  // `group` must be the very object from `groups`: for a copy it gives -1, and `with(-1)` would
  // replace the last group.
  const change = (group: IdukaGroup, decision: Partial<IdukaGroup>) =>
    onChange(groups.with(groups.indexOf(group), { ...group, ...decision }))
  return (
    <ReviewList
      rows={groups}
      limit={15}
      kinds={['Terdaftar', 'Baru']}
      isFirst={isExisting}
      textsOf={(group) => [group.iduka_name, group.alamat, group.mitra_db_nama]}
    >
      {(group) => (
        <li key={group.iduka_name}>
          <div>
            <Written text={group.iduka_name} match={isExisting(group) || isUnclear(group) ? group.match_type : 'NEW'} />
            <p className="text-sm text-muted">
              {[`${group.siswa_count} siswa`, group.alamat].filter(Boolean).join(' • ')}
            </p>
          </div>
          <Select
            aria-label={`Tindakan untuk ${group.iduka_name}`}
            options={actions}
            value={group.action}
            onChange={(action) =>
              change(group, action === 'CREATE_NEW' ? { action, mitra_id: null, mitra_db_nama: null } : { action })
            }
          />
          <SearchableSelect
            aria-label={`Mitra untuk ${group.iduka_name}`}
            placeholder="Pilih mitra terdaftar..."
            emptyMessage="Tidak ditemukan."
            options={options}
            value={group.mitra_id}
            onChange={(id) =>
              change(group, {
                action: 'USE_EXISTING',
                match_type: 'MANUAL',
                mitra_id: id,
                mitra_db_nama: partners.find((one) => one.id === id)?.nama ?? null,
              })
            }
          />
        </li>
      )}
    </ReviewList>
  )
}

/**
 * As with the places, the parent holds the rows and receives a new list for each correction.
 */
type RowsProps = {
  rows: PlottingImportRow[]
  students: Student[]
  teachers: Teacher[]
  onChange: (rows: PlottingImportRow[]) => void
}

/**
 * Lets somebody correct student and teacher of each row. The place is only shown here, as it is
 * decided once for all its rows in `PlacesReview`. Reasons for which a row is not imported are
 * written beside its period.
 */
export function RowsReview({ rows, students, teachers, onChange }: RowsProps) {
  // Rebuilt only when the students change, not with each correction or render.
  const studentOptions = useMemo(
    () =>
      students.map(({ id, nama_siswa, nisn, nis, kelas_nama }) => ({
        value: id,
        label: `${nama_siswa} — NISN: ${nisn ?? '-'} | NIS: ${nis ?? '-'} | ${kelas_nama}`,
      })),
    [students],
  )
  // Only teachers who share their name with another get the NIP in their label. The names must be
  // equal to the letter, titles included.
  const isShared = (name: string) => teachers.filter(({ nama_guru }) => nama_guru === name).length > 1
  const teacherOptions = teachers.map(({ id, nama_guru, nip }) => ({
    value: id,
    label: nip && isShared(nama_guru) ? `${nama_guru} — NIP: ${nip}` : nama_guru,
  }))
  // Finds the row by identity, so it too needs the object from `rows` itself. It replaces just the
  // chosen fields; `is_placed` is worked out by `markPlaced`, not here.
  const change = (row: PlottingImportRow, choice: Partial<PlottingImportRow>) =>
    onChange(rows.with(rows.indexOf(row), { ...row, ...choice }))
  // An empty id means the choice was cleared. `find` then gives no one, `asStudent` or `asTeacher`
  // sets null, and the row is unmatched again.
  const byHand = (id: string) => (id ? 'MANUAL' : 'UNMATCHED')
  return (
    <ReviewList
      rows={rows}
      limit={20}
      kinds={['Cocok', 'Tidak cocok']}
      isFirst={({ siswa_id }) => !!siswa_id}
      textsOf={(row) => [row.nama_siswa_excel, row.nisn, row.tempat_pkl_excel, row.pembimbing_excel, row.siswa_db_nama]}
    >
      {(row) => (
        <li key={row.row_id}>
          <div className="grid grid-cols-1 gap-1">
            <Written text={`${row.no}. ${row.nama_siswa_excel}`} match={row.siswa_match_type} />
            <SearchableSelect
              clearable
              aria-label={`Siswa baris ${row.no}`}
              placeholder="Pilih siswa..."
              emptyMessage="Tidak ditemukan."
              options={studentOptions}
              value={row.siswa_id}
              onChange={(id) =>
                change(
                  row,
                  asStudent(
                    students.find((one) => one.id === id),
                    byHand(id),
                  ),
                )
              }
            />
          </div>
          <p className="text-sm text-muted">
            <span className={row.tempat_pkl_excel ? 'block text-ink' : 'block text-danger-ink'}>
              {row.tempat_pkl_excel || 'Tempat PKL kosong: tidak diimpor'}
            </span>
            <span className={isBackwards(row) ? 'text-danger-ink' : isOver(row) ? 'text-warning-ink' : undefined}>
              {formatTanggal(row.tanggal_mulai)} s/d {formatTanggal(row.tanggal_selesai)}
              {isBackwards(row) && ': periode terbalik, tidak diimpor'}
              {row.is_placed ? ': sudah ditempatkan, tidak diimpor' : isOver(row) && ': sudah berakhir'}
            </span>
            <span className={isUndecided(row) ? 'block text-warning-ink' : 'block'}>
              {[row.kelas_excel, row.status_excel, row.durasi_excel].filter(Boolean).join(' • ')}
            </span>
          </p>
          <div className="grid grid-cols-1 gap-1">
            <Written text={row.pembimbing_excel} match={row.pembimbing_match_type} />
            <SearchableSelect
              clearable
              aria-label={`Pembimbing baris ${row.no}`}
              placeholder="Pilih pembimbing..."
              emptyMessage="Tidak ditemukan."
              options={teacherOptions}
              value={row.pembimbing_id}
              onChange={(id) =>
                change(
                  row,
                  asTeacher(
                    teachers.find((one) => one.id === id),
                    byHand(id),
                  ),
                )
              }
            />
          </div>
        </li>
      )}
    </ReviewList>
  )
}
