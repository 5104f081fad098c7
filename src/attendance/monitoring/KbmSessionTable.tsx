/*
 * Lists lessons as a table, with a compact card as the alternative form of a row. Columns and card
 * read the same session fields and share the teacher badge, and opening either hands the whole
 * session to onSelectSession. The journal column condenses a lesson's notes into a small depth
 * meter and a title.
 */
import type { KbmSessionView, ProgresMateri } from '@/attendance/lesson/rules'
import { formatPukul } from '@/core/dates'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { getKbmSessionStatusBadge } from './badges'
import { journalDepthOf, teacherBadgeOf } from './rules'

/**
 * Used by both the table column and the card, so the two forms agree on the teacher's status.
 */
function teacherBadge(item: KbmSessionView) {
  const { label, badgeClass } = teacherBadgeOf(item)
  return <Badge className={badgeClass}>{label}</Badge>
}

/**
 * A key names the session field whose value reaches render as its first argument; the whole
 * session follows as the second. Columns without a render rely on the table to show the field
 * itself.
 */
const columns: TableColumn<KbmSessionView>[] = [
  {
    key: 'jam_mulai',
    label: 'Waktu',
    className: 'w-36!',
    render: (time, item) => (
      <>
        {formatPukul(time)}
        <span className="block text-xs font-normal whitespace-nowrap text-muted">
          {getKbmSessionStatusBadge(item).shortLabel} · {item.is_virtual ? 'Virtual' : 'Fisik'}
        </span>
      </>
    ),
  },
  { key: 'kelas_nama', label: 'Kelas', className: 'whitespace-nowrap' },
  {
    key: 'mapel_nama',
    label: 'Mapel',
    className: 'whitespace-normal',
    render: (name, { unit_nama }) => (
      <>
        {name} {unit_nama && <Badge>Unit: {unit_nama}</Badge>}
      </>
    ),
  },
  {
    key: 'guru_nama',
    label: 'Guru Pengampu',
    className: 'whitespace-normal',
    // The circle holds the first character of the name and is hidden from screen readers, which
    // would otherwise read the initial before the full name. Indexing requires a string here, not
    // null.
    render: (name) => (
      <span className="flex items-center gap-2">
        <span
          className="grid size-6 shrink-0 place-items-center rounded-full bg-neutral-soft text-xs font-semibold"
          aria-hidden
        >
          {name[0]}
        </span>
        {name}
      </span>
    ),
  },
  { key: 'guru_status', label: 'Status Guru', render: (_, item) => teacherBadge(item) },
  {
    key: 'summary',
    label: 'Presensi',
    className: 'whitespace-nowrap',
    render: ({ hadir, total }) => `${hadir} / ${total}`,
  },
  {
    key: 'ProgresMateri',
    label: 'Jurnal',
    className: 'whitespace-normal',
    // KOSONG means that there is no journal at all; a journal lacking a title shows a dash
    // instead.
    render: (journal) => (journal ? <Journal journal={journal} /> : <span className="text-muted">KOSONG</span>),
  },
]

type Props = { sessions: KbmSessionView[]; onSelectSession: (session: KbmSessionView) => void }

/**
 * The card repeats the main columns in short form, so a change to what a row tells usually
 * concerns both.
 */
export const KbmSessionTable = ({ sessions, onSelectSession }: Props) => (
  <Table
    className="rounded-none border-0 shadow-none"
    data={sessions}
    columns={columns}
    onRowClick={onSelectSession}
    card={(item) => (
      <RowCard
        title={`${item.kelas_nama} · ${item.mapel_nama}`}
        foot={teacherBadge(item)}
        onOpen={() => onSelectSession(item)}
      >
        {formatPukul(item.jam_mulai)} · {item.guru_nama} · {item.summary.hadir} / {item.summary.total}
      </RowCard>
    )}
  />
)

/**
 * Keyed by the depths that journalDepthOf can return; a further depth would need a colour here and
 * another step in the meter.
 */
const depthColours = { 1: 'bg-danger', 2: 'bg-warning', 3: 'bg-success' }

/**
 * Filled steps all take the colour of the reached depth, not one colour each: depth 2 gives two
 * warning bars and one grey, depth 3 gives three success bars.
 */
function Journal({ journal }: { journal: ProgresMateri }) {
  const depth = journalDepthOf(journal.deskripsi)
  return (
    <span className="flex items-center gap-2">
      <span title={`Kedalaman uraian ${depth} dari 3`} className="flex shrink-0 gap-0.5">
        {[1, 2, 3].map((step) => (
          <span
            key={step}
            className={`h-3 w-1 rounded-full ${step <= depth ? depthColours[depth] : 'bg-line-strong'}`}
          />
        ))}
      </span>
      <span className="line-clamp-2">{journal.judul_materi || '-'}</span>
    </span>
  )
}
