/*
 * Lists cadets with their attendance, lateness and discipline score, as a table or as unfolding
 * cards. Small formatters turn an entry into text, and the columns and the card share them, so
 * both views tell the same figures. The caller supplies the rows in their final order; `isRanked`
 * adds the place, and `tieOf` adds a link beside the class.
 */
import type { ComponentProps, ReactNode } from 'react'

import { formatDecimal } from '@/core/format'
import { percentText } from '@/core/percent'
import { StudentLine } from '@/student-affairs/studentColumns'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import type { TarunaRankingEntry } from './rules'
import { statusLetters } from './rules'

type Props = Pick<ComponentProps<typeof Table<TarunaRankingEntry>>, 'data' | 'emptyMessage' | 'toolbarLeft'> & {
  /**
   * Needs entries with a `rank`: it puts the rank column first and the place before the name on
   * the card.
   */
  isRanked?: boolean
  /** Beside the class, the way to those who share a place. */
  tieOf?: (entry: TarunaRankingEntry) => ReactNode
}

/**
 * Tests the type and not truthiness, so that a real 0 is shown as a percentage and a missing value
 * as '-'.
 */
const percent = (value?: number) => (typeof value === 'number' ? percentText(value) : '-')
const score = (value?: number) => (typeof value === 'number' ? formatDecimal(value) : '-')
/**
 * Three late arrivals of 25 minutes in all read "3x (25m)"; none, or no count, gives a dash.
 */
const lateness = ({ terlambat, total_menit_terlambat = 0 }: TarunaRankingEntry) =>
  terlambat ? `${terlambat}x (${total_menit_terlambat}m)` : '—'
/**
 * The percentage comes with the entry and is not worked out from the counts. 18 present of 20
 * sessions adds "(18/20)".
 */
const attendance = ({ persen_hadir, hadir = 0, total_sesi = 0 }: TarunaRankingEntry) =>
  `${percent(persen_hadir)} (${hadir}/${total_sesi})`
/**
 * Without a major the brackets go too, so no empty pair is left behind the class.
 */
const classOf = ({ nama_kelas, nama_jurusan }: TarunaRankingEntry) =>
  `${nama_kelas ?? '-'}${nama_jurusan ? ` (${nama_jurusan})` : ''}`

/** How disciplined cadets are. */
export const CadetTable = ({ isRanked, tieOf, ...list }: Props) => (
  <Table
    {...list}
    name="Taruna"
    rowKey={({ siswa_id }) => siswa_id}
    columns={[
      ...(isRanked ? [rankColumn] : []),
      { key: 'nama_siswa', label: 'Taruna', render: (_, entry) => <StudentLine student={entry} /> },
      { key: 'nis', label: 'NIS' },
      {
        key: 'nama_kelas',
        label: 'Kelas',
        className: 'w-2/5 max-w-0',
        // A long class name is cut off and kept whole in `title`, while the link to the ties keeps
        // its room beside it.
        render: (_, entry) => (
          <span className="flex items-center gap-2">
            <span className="truncate" title={classOf(entry)}>
              {classOf(entry)}
            </span>
            {tieOf?.(entry)}
          </span>
        ),
      },
      ...attendanceColumns,
    ]}
    card={(entry) => (
      <UnfoldingCard
        title={isRanked ? `#${entry.rank} ${entry.nama_siswa}` : entry.nama_siswa}
        line={`Skor ${score(entry.skor_disiplin)} • ${entry.nama_kelas ?? '-'} • Hadir ${percent(entry.persen_hadir)}`}
      >
        <p className="text-muted">
          NIS {entry.nis ?? '-'} • {classOf(entry)}
        </p>
        <p>
          Kehadiran {attendance(entry)} • Apel {percent(entry.persen_apel_pendukung)}
        </p>
        <p>
          Terlambat {lateness(entry)} • {statusLetters(entry)}
        </p>
        {tieOf?.(entry)}
      </UnfoldingCard>
    )}
  />
)

/**
 * Indexed by place minus one: yellow for 1, slate for 2, orange for 3.
 */
const medals: BadgeVariant[] = ['yellow', 'slate', 'orange']

const rankColumn: TableColumn<TarunaRankingEntry> = {
  key: 'rank',
  label: '#',
  // Place 4 looks up index 3, finds no medal and is plain "#4". A missing rank becomes 0, looks up
  // index -1 and is plain as well.
  render: (rank = 0) => (medals[rank - 1] ? <Badge variant={medals[rank - 1]}>#{rank}</Badge> : `#${rank}`),
}

/**
 * `percent` and `score` are given directly, as they need just the cell's value; the other columns
 * combine several fields and so read the entry. '_letters' is a key for the column alone, its text
 * comes from `statusLetters`.
 */
const attendanceColumns: TableColumn<TarunaRankingEntry>[] = [
  { key: 'persen_hadir', label: 'Kehadiran', render: (_, entry) => attendance(entry) },
  { key: 'persen_apel_pendukung', label: 'Apel', render: percent },
  { key: 'terlambat', label: 'Terlambat', render: (_, entry) => lateness(entry) },
  { key: '_letters', label: 'Rincian', render: (_, entry) => statusLetters(entry) },
  { key: 'skor_disiplin', label: 'Skor', align: 'right', className: 'font-semibold', render: score },
]
