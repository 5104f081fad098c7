/*
 * Lists the duty teachers of a single day in sections, one for each kind of post. groupPiketByPos
 * splits the entries, and each section hands its share to a Table along with the same columns and
 * the same card. Badges, actions and hours are built once and used in both layouts, so row and
 * card agree. The component changes nothing itself: edits and deletions go back to the parent
 * through callbacks.
 */
import { Check, Clock, MapPin, Pencil, ShieldCheck, Sunrise, Sunset, Trash2, Wrench } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatPukul } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import type { JadwalPiket } from '@/student-affairs/duty-roster/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { dutyShiftOf, groupPiketByPos, slotsOf, USUAL_POST } from './duty'

type Props = {
  /**
   * Expected to be the entries of one day already, as no filtering by day happens here.
   */
  schedules: JadwalPiket[]
  currentGuruId?: string
  /** Who no longer works here: their turns wait for somebody else. */
  leftIds?: string[]
  /** Whether the user may edit the roster. */
  isKurikulumAdmin: boolean
  /**
   * Gets the whole entry to fill a form, while onDelete needs only the id. Both are reachable only
   * when isKurikulumAdmin is true.
   */
  onEdit: (entry: JadwalPiket) => void
  onDelete: (id: string) => void
}

/**
 * Looked up by the key of each group, so a new kind of post in groupPiketByPos needs an icon here
 * as well.
 */
const icons = { umum: ShieldCheck, jurusan: Wrench, khusus: MapPin }

/** One day's duty teachers, by the kind of their post. */
export default function PiketTableView(props: Props) {
  const { schedules, currentGuruId, leftIds = [], isKurikulumAdmin, onEdit, onDelete } = props
  // Leaving early is possible because this component calls no hooks. A hook added below this point
  // would break React's rule that hooks run in the same order on every render.
  if (!schedules.length)
    return <Notice icon={ShieldCheck} title="Belum ada guru piket yang ditugaskan pada hari ini." />

  // Marks the user's own turns with a badge and a tinted row. Without a currentGuruId no teacher's
  // id matches.
  const isMine = ({ guru_id }: JadwalPiket) => guru_id === currentGuruId
  // One badge at most, and the user's own comes first. For anybody else who hasn't left, the
  // result is false, which React renders as nothing.
  const badgeOf = (entry: JadwalPiket) =>
    isMine(entry) ? (
      <Badge variant="info">Saya</Badge>
    ) : (
      leftIds.includes(entry.guru_id) && <Badge variant="warning">Nonaktif</Badge>
    )
  // Readers without the edit right see a plain note in place of the buttons, so the column is
  // never blank.
  const actions = (entry: JadwalPiket) => {
    if (!isKurikulumAdmin) {
      return (
        <span className="inline-flex items-center gap-1 text-sm text-muted">
          <Check className="size-4" aria-hidden /> Terjadwal
        </span>
      )
    }
    // The label adds the teacher's name to the title, so that a screen reader can tell the
    // otherwise identical buttons of different rows apart.
    const button = (title: string) => ({ small: true, title, label: `${title} ${entry.Guru?.nama_guru ?? ''}` })
    return (
      <span className="inline-flex gap-2">
        <IconButton {...button('Edit Penugasan Piket')} icon={Pencil} onClick={() => onEdit(entry)} />
        <IconButton {...button('Hapus Penugasan Piket')} icon={Trash2} onClick={() => onDelete(entry.id)} />
      </span>
    )
  }
  // Numbering restarts in each section, because each Table receives only its own group's entries.
  const columns: TableColumn<JadwalPiket>[] = [
    { key: '_no', label: 'NO', className: 'w-12', render: (_, __, index) => index + 1 },
    { key: 'Guru', label: 'GURU BERTUGAS', render: (_, entry) => <Teacher entry={entry} badge={badgeOf(entry)} /> },
    { key: 'slot_mulai', label: 'SHIFT & WAKTU PIKET', render: (_, entry) => <Hours entry={entry} /> },
    {
      key: 'pos_piket',
      label: 'POS / WILAYAH TUGAS',
      className: 'w-1/6',
      render: (_, entry) => <Post entry={entry} />,
    },
    { key: 'catatan', label: 'CATATAN', className: 'w-1/6', render: (note) => (note ? <Note text={note} /> : '-') },
    { key: 'actions', label: 'AKSI', align: 'right', className: 'w-28', render: (_, entry) => actions(entry) },
  ]
  // Holds the same facts as a row, with post and shift in the summary line. It reads shifts, a
  // constant declared further down; that works because the function runs only at render time,
  // after the module has been evaluated.
  const card = (entry: JadwalPiket) => (
    <UnfoldingCard
      title={entry.Guru?.nama_guru || '-'}
      badge={badgeOf(entry)}
      line={`${entry.pos_piket || USUAL_POST} · ${shifts[dutyShiftOf(entry)].label}`}
    >
      <p className="text-muted">NIP: {entry.Guru?.nip || '-'}</p>
      <Hours entry={entry} />
      {entry.catatan && <p className="text-muted italic">"{entry.catatan}"</p>}
      {actions(entry)}
    </UnfoldingCard>
  )

  return (
    <div className="divide-y">
      {groupPiketByPos(schedules).map(({ key, title, description, entries }) => {
        const Icon = icons[key]
        return (
          <section key={key} aria-label={title}>
            <header className="flex gap-3 border-b px-gutter py-2.5 lg:px-3">
              <Icon className="mt-0.5 size-5 shrink-0 text-work-ink" aria-hidden />
              <div>
                <h2 className="font-semibold">
                  {title} <Badge>{entries.length} Guru</Badge>
                </h2>
                <p className="text-sm text-muted max-lg:line-clamp-1">{description}</p>
              </div>
            </header>
            <Table
              data={entries}
              columns={columns}
              card={card}
              rowClassName={(entry) => isMine(entry) && 'bg-work-soft'}
            />
          </section>
        )
      })}
    </div>
  )
}

/**
 * The teacher record may be missing from an entry: the name and NIP then show '-', and the photo
 * gets an empty name.
 */
const Teacher = ({ entry: { Guru }, badge }: { entry: JadwalPiket; badge: ReactNode }) => (
  <div className="flex items-center gap-3 lg:py-1">
    <PersonPhoto size="sm" name={Guru?.nama_guru ?? ''} foto={Guru?.foto} />
    <div className="min-w-0 whitespace-normal">
      <p className="font-medium">
        {Guru?.nama_guru || '-'} {badge}
      </p>
      <p className="text-sm text-muted">NIP: {Guru?.nip || '-'}</p>
    </div>
  </div>
)

/**
 * The keys are the values that dutyShiftOf returns, so a new shift must be added here too. 'as
 * const' keeps the colours as literal types, which the Badge variant is checked against.
 */
const shifts = {
  pagi: { Icon: Sunrise, label: 'Pagi', colour: 'amber' },
  siang: { Icon: Sunset, label: 'Siang', colour: 'indigo' },
  penuh: { Icon: Clock, label: 'Sehari Penuh', colour: 'neutral' },
} as const

/**
 * The slot range is shown in any case, the clock times only when both start and end are stored.
 */
function Hours({ entry }: { entry: JadwalPiket }) {
  const { Icon, label, colour } = shifts[dutyShiftOf(entry)]
  const { first, last } = slotsOf(entry)
  return (
    <div className="text-sm md:w-64">
      <p className="flex items-center gap-2">
        <Badge variant={colour}>
          <Icon aria-hidden /> {label}
        </Badge>
        {`Slot Jam ${first} s/d ${last}`}
      </p>
      {entry.jam_mulai && entry.jam_selesai && (
        <p className="text-muted">{`${formatPukul(entry.jam_mulai, entry.jam_selesai)} ${getTimezoneLabel()}`}</p>
      )}
    </div>
  )
}

/**
 * An entry without a post shows USUAL_POST, the same fallback as in the card's summary line.
 */
const Post = ({ entry }: { entry: JadwalPiket }) => (
  <Badge variant="outline" className="whitespace-normal">
    {entry.pos_piket || USUAL_POST}
  </Badge>
)

/**
 * Cut to one line to keep rows even; the title attribute still gives the full text on hover.
 */
const Note = ({ text }: { text: string }) => (
  <p title={text} className="line-clamp-1 text-sm whitespace-normal text-muted italic">
    "{text}"
  </p>
)
