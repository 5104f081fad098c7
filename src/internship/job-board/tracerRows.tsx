/*
 * Renders survey answers in three forms: table columns for wide screens, an unfolding card for
 * small ones and a card for the graduate's own answer. All three share the same status badge and
 * activity markup, and the two cards also share the block of details. Where plain text is needed,
 * as in a tooltip or a card's summary line, activityText supplies it instead of the markup.
 */
import { formatTanggal } from '@/core/dates'
import { buildWaChatLink } from '@/core/links'
import { OutsideLink } from '@/internship/Photos'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { activityText, MATCHES, shortMajorOf, type AlumniStatus, type TracerStudyEntry } from './rules'

type Props = { entry: TracerStudyEntry }

/**
 * `satisfies` makes a status without a variant a type error while keeping the literal variant
 * names.
 */
const variants = {
  BEKERJA: 'success',
  KULIAH: 'info',
  WIRAUSAHA: 'warning',
  MENCARI_KERJA: 'secondary',
} satisfies Record<AlumniStatus, BadgeVariant>

/**
 * replace with a string pattern changes only the first underscore, which is enough for
 * MENCARI_KERJA, the one status that has any.
 */
const Status = ({ entry: { status_alumni } }: Props) => (
  <Badge variant={variants[status_alumni]}>{status_alumni.replace('_', ' ')}</Badge>
)

function Activity({ entry }: Props) {
  // The cases cover each AlumniStatus, so there is no default. A new status needs a case here, or
  // its activity stays empty.
  switch (entry.status_alumni) {
    case 'BEKERJA':
      return (
        <>
          {entry.posisi} di <b>{entry.perusahaan_nama}</b>
        </>
      )
    case 'KULIAH':
      return (
        <>
          {entry.program_studi} di <b>{entry.universitas_nama}</b>
        </>
      )
    case 'WIRAUSAHA':
      return (
        <>
          Usaha <b>{entry.usaha_nama}</b> ({entry.usaha_bidang})
        </>
      )
    case 'MENCARI_KERJA':
      return <i className="text-muted">Mencari Lowongan Kerja</i>
  }
}

function Match({ entry }: Props) {
  // A missing or unknown value finds no match, and the component then renders nothing.
  const match = MATCHES.find(({ value }) => value === entry.keselarasan)
  return match && <Badge variant={match.colour}>{match.short}</Badge>
}

/**
 * Keys with a leading underscore are not fields of an entry, so those columns bring their own
 * render function. For the same reason the name column needs sortValue to be sortable, while
 * tahun_lulus, status_alumni and created_at sort on the field itself.
 */
export const tracerColumns: TableColumn<TracerStudyEntry>[] = [
  {
    key: '_nama',
    label: 'Nama Alumni',
    sortable: true,
    sortValue: ({ Siswa }) => Siswa?.nama_siswa,
    render: (_, { Siswa }) => <b className="font-semibold">{Siswa?.nama_siswa}</b>,
  },
  { key: '_nis', label: 'NIS', render: (_, { Siswa }) => Siswa?.nis || '-' },
  { key: '_jurusan', label: 'Jurusan', render: (_, entry) => shortMajorOf(entry) || '-' },
  { key: 'tahun_lulus', label: 'Lulus', sortable: true },
  { key: 'status_alumni', label: 'Status', sortable: true, render: (_, entry) => <Status entry={entry} /> },
  {
    key: '_aktivitas',
    label: 'Detail Aktivitas',
    // The cell is cut off at its maximum width, so the title carries the full wording. It has to
    // be a string, which is why activityText is used there and the Activity markup inside.
    render: (_, entry) => (
      <p className="max-w-44 truncate 2xl:max-w-80" title={activityText(entry)}>
        <Activity entry={entry} />
      </p>
    ),
  },
  { key: 'keselarasan', label: 'Keselarasan', render: (match, entry) => (match ? <Match entry={entry} /> : '-') },
  {
    key: 'created_at',
    label: 'Submit',
    align: 'right',
    sortable: true,
    className: 'whitespace-nowrap',
    // The first argument is the cell's own value, the second the whole entry, which this column
    // does not need.
    render: (at) => formatTanggal(at),
  },
]

export function TracerMobileCard({ entry }: Props) {
  // May be undefined. The filter on the summary line then drops it, so no empty gap is left
  // between two bullets: 'Lulus: 2025 • Welder di Bengkel A'.
  const major = shortMajorOf(entry)
  return (
    <UnfoldingCard
      title={entry.Siswa?.nama_siswa ?? '-'}
      badge={<Status entry={entry} />}
      line={[`Lulus: ${entry.tahun_lulus}`, major, activityText(entry)].filter(Boolean).join(' • ')}
    >
      <p className="text-muted">NIS: {entry.Siswa?.nis || '-'}</p>
      <Answer entry={entry} />
    </UnfoldingCard>
  )
}

/** What a graduate sees of the own answer. */
export const OwnAnswerCard = ({ entry }: Props) => (
  <div className="grid gap-2 text-sm">
    <p className="flex items-center gap-2 text-muted">
      <Status entry={entry} /> Lulus: {entry.tahun_lulus}
    </p>
    <Answer entry={entry} />
  </div>
)

/**
 * Declared below the cards that use it, which works because they refer to it only when they
 * render, after the module has been evaluated. The match is introduced only if one was stored, and
 * the chat link is built only when there is a number.
 */
const Answer = ({ entry }: Props) => (
  <>
    <p>
      <span className="text-muted">Detail Penempatan:</span> <Activity entry={entry} />
      {entry.keselarasan && (
        <>
          . Keselarasan: <Match entry={entry} />
        </>
      )}
    </p>
    <div className="flex flex-wrap justify-between gap-x-2 text-muted">
      {entry.no_wa ? (
        <OutsideLink link={buildWaChatLink(entry.no_wa)}>📱 WA ({entry.no_wa})</OutsideLink>
      ) : (
        <span>Tidak ada no. WA</span>
      )}
      <span>Submit: {formatTanggal(entry.created_at)}</span>
    </div>
  </>
)
