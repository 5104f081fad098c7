/*
 * Shows activities in two cards, those that are not clubs first and clubs second, and passes what
 * the user asks for up through callbacks. ActivityList splits the rows and hands each one, with
 * the shared props, to Line. Line derives its texts and buttons from the row's records once, then
 * places the same pieces in a phone or a wide layout. No state is kept here, so a row changes only
 * when new props arrive.
 */
import clsx from 'clsx'
import { CalendarDays, Power, Trash2 } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggalIndonesia, getDayLabel, getDayShortLabel } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import {
  daysOf,
  editableSets,
  isCadetCore,
  targetText,
  timesOf,
  timeText,
  type ActivityRow,
  type Opening,
  type TargetClass,
} from './rules'

/**
 * The two limits differ: readOnly removes every action, while restricted keeps the edit buttons
 * but drops deleting and disables switching. isBusy blocks deleting and switching only.
 */
type Shared = {
  classes: TargetClass[]
  readOnly: boolean
  restricted?: boolean
  isBusy: boolean
  onOpen: (opening: Opening) => void
  onDelete: (ids: string[], name: string) => void
  onSwitch: (ids: string[], aktif: boolean) => void
}

export function ActivityList({ rows, ...shared }: Shared & { rows: ActivityRow[] }) {
  if (!rows.length) return <Notice icon={CalendarDays} title="Belum ada kegiatan" />
  // The order of the entries is the order of the cards. A card without rows comes out as false,
  // which React renders as nothing.
  return Object.entries({ 'Pembiasaan & Ketarunaan': false, Ekstrakurikuler: true }).map(([title, isClub]) => {
    const listed = rows.filter((row) => row.isClub === isClub)
    return (
      listed.length > 0 && (
        <section key={title} className="card">
          <h2 className="border-b px-gutter py-2.5 text-lg font-semibold lg:px-4">{title}</h2>
          <ul className="divide-y">
            {listed.map((row) => (
              <Line key={row.id} row={row} {...shared} />
            ))}
          </ul>
        </section>
      )
    )
  })
}

function Line({
  row,
  classes,
  readOnly,
  restricted,
  isBusy,
  onOpen,
  onDelete,
  onSwitch,
}: Shared & { row: ActivityRow }) {
  const isPhone = useIsPhoneFrame()
  const { id, nama, dbItems, isOn } = row
  // A row may have no records yet. lead is then undefined, and each check on it below chooses the
  // "Belum diatur" texts or the "Atur" button.
  const [lead] = dbItems
  const ids = dbItems.map((record) => record.id)
  // Records may share a day, and the Set keeps its first occurrence: records on days A, B and on
  // B, C give A, B, C.
  const days = [...new Set(dbItems.flatMap(daysOf))].map((day) => getDayLabel(day))
  // The first set belongs to the main edit button, and each further set gets a button of its own,
  // named after the first day and times of its first record.
  const [firstSet, ...otherSets] = editableSets(dbItems)
  // Several records need their days beside their times, so each gets a line. A single record shows
  // only its times, because facts already lists its days.
  const hours =
    dbItems.length > 1 ? (
      <>
        <Badge variant="info">{`Matrix (${dbItems.length} Slot)`}</Badge>
        {dbItems.map((record) => (
          <p key={record.id}>{`${daysOf(record)
            .map((day) => getDayShortLabel(day))
            .join(', ')}: ${timeText(timesOf(record), '–')}`}</p>
        ))}
      </>
    ) : (
      <p>{lead ? timeText(timesOf(lead), ' - ') : 'Belum diatur'}</p>
    )
  // The target is read from the first record alone, also where the row has several.
  const facts = (
    <p className="flex flex-wrap gap-x-4 text-sm text-muted">
      <span>Hari: {days.join(', ') || 'Belum diatur'}</span>
      <span>Target: {lead ? targetText(lead, classes) : 'Belum diatur'}</span>
    </p>
  )
  // The cadet badge depends on the name, in any letter case; the pattern accepts both "duha" and
  // "dhuha". isCadetCore then picks between its two texts.
  const tags = (
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-xs text-muted">
      <Badge variant={row.jenis_kegiatan === 'ESKUL' ? 'violet' : 'neutral'}>{row.jenis_kegiatan}</Badge>
      {!row.isClub && /upacara|ketarunaan|dh?uha|apel/i.test(nama) && (
        <Badge variant="blue" className="whitespace-normal">
          {isCadetCore(row)
            ? 'Inti Ketarunaan Kelas X (Apel + Makan Lapangan)'
            : 'Masuk Radar Siklus Ketarunaan (Kelas X)'}
        </Badge>
      )}
      {lead && `Mulai: ${formatTanggalIndonesia(lead.berlaku_mulai) || '-'}`}
      {lead?.berlaku_sampai && <span>{`Sampai: ${formatTanggalIndonesia(lead.berlaku_sampai)}`}</span>}
    </div>
  )
  // Editing opens one set of records, or a preset name where there are none, but deleting and
  // switching take the ids of all the row's records. The switch asks for the opposite of isOn.
  const actions = !readOnly && (
    <div className="flex flex-wrap items-center gap-2">
      <AppButton
        id={`btn-edit-jadwal-${id}`}
        variant="outline"
        aria-label={`${lead ? 'Edit' : 'Atur'} jadwal ${nama}`}
        onClick={() => onOpen(lead ? { records: firstSet } : { presetName: nama })}
      >
        {lead ? 'Edit' : 'Atur'}
      </AppButton>
      {otherSets.map((records) => (
        <AppButton key={records[0]!.id} variant="outline" onClick={() => onOpen({ records })}>
          Edit {getDayShortLabel(daysOf(records[0]!)[0])} {timeText(timesOf(records[0]!), '–')}
        </AppButton>
      ))}
      {lead && !restricted && (
        <IconButton
          id={`btn-hapus-jadwal-${id}`}
          variant="remove"
          icon={Trash2}
          label={`Hapus jadwal ${nama}`}
          disabled={isBusy}
          onClick={() => onDelete(ids, nama)}
        />
      )}
      <IconButton
        id={`btn-toggle-jadwal-${id}`}
        icon={Power}
        label={`${isOn ? 'Nonaktifkan' : 'Aktifkan'} jadwal ${nama}`}
        aria-pressed={isOn}
        className={clsx(isOn && !restricted && 'bg-success-soft text-success-ink')}
        disabled={restricted || !lead || isBusy}
        onClick={() => onSwitch(ids, !isOn)}
      />
    </div>
  )
  // The card's summary line already holds the time of a single record, so hours is added inside
  // only when there are several.
  if (isPhone)
    return (
      <li className="px-gutter py-1.5">
        <UnfoldingCard
          title={nama}
          badge={lead && !isOn && <Badge>Nonaktif</Badge>}
          line={lead ? `${days.join(', ')} · ${timeText(timesOf(lead), '–')}` : 'Belum diatur'}
        >
          {tags}
          {dbItems.length > 1 && <div>{hours}</div>}
          {facts}
          {actions}
        </UnfoldingCard>
      </li>
    )
  return (
    <li
      className={clsx('flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-3', lead && !isOn && 'bg-sunken opacity-70')}
    >
      <div className="w-48 text-sm font-semibold">
        {hours}
        <p className="text-xs font-normal text-muted">Jam Pelaksanaan</p>
      </div>
      <div className="min-w-0 grow basis-56">
        {tags}
        <h3 className="mt-1 font-semibold wrap-break-word">{nama}</h3>
        {facts}
      </div>
      {actions}
    </li>
  )
}
