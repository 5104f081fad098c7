/*
 * Lays a week of activities out in columns by day and draws a card for each record on a day. The
 * full variant adds tabs and totals above the columns; the compact one leaves them out. Records
 * pass through the tab's filter, then `dayColumn` turns them into cards with the names they clash
 * with, and each card receives the shared props by spreading. The chosen tab is the only state
 * here: adding, editing and deleting are handed to the caller through callbacks, so the grid
 * changes when new `jadwalItems` arrive.
 */
import clsx from 'clsx'
import { Pencil, Shield, Sun, Sunrise, Sunset, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { getDayLabel } from '@/core/dates'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'

import {
  dayColumn,
  durationText,
  gradeLabel,
  isCadetCore,
  isClub,
  isDhuha,
  targetText,
  timeBand,
  timesOf,
  timeText,
  weekColumns,
  weekTotals,
  type TargetClass,
} from './rules'

/**
 * Spread unchanged from the grid into each card, so a prop added here reaches the cards without a
 * change to the grid itself.
 */
type Shared = {
  classes: TargetClass[]
  /**
   * Turns the card's name into plain text and takes away the icons and the button that adds to a
   * day.
   */
  readOnly?: boolean
  /**
   * The code tests for 'compact' alone, so leaving this out gives the full layout.
   */
  variant?: 'full' | 'compact'
  /**
   * The day is that of the column the card stands in. One record may cover several days, so the
   * record alone would not tell which was clicked.
   */
  onEditItem?: (record: JadwalKegiatan, day: string) => void
  /**
   * Without this callback the cards have no delete icon, though they can still be edited.
   */
  onDeleteItem?: (id: string, name: string) => void
}

type Props = Shared & { jadwalItems: JadwalKegiatan[]; onAddNewToDay?: (day: string) => void }

/** The activities of a week, a column a day. */
export default function JadwalKegiatanGrid({ jadwalItems, onAddNewToDay, ...shared }: Props) {
  // Stays 'ALL' in the compact variant, which has no tabs to change it.
  const [kind, setKind] = useState<'ALL' | 'PEMBIASAAN' | 'ESKUL'>('ALL')
  const isFull = shared.variant !== 'compact'
  // Both sides are booleans, so one comparison serves two tabs. Under ESKUL a club gives true ===
  // true and stays; under PEMBIASAAN it gives true === false and goes, while a record that is no
  // club gives false === false and stays.
  const shown = jadwalItems.filter((record) => !isFull || kind === 'ALL' || isClub(record) === (kind === 'ESKUL'))
  // Counted from all the items rather than the filtered ones, so the figures hold still while the
  // tabs change.
  const totals = weekTotals(jadwalItems)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {isFull && (
        <>
          <header className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
            <div className="grow basis-80">
              <h2 className="text-lg font-semibold">
                Jadwal Builder Kesiswaan (Timetable Mingguan) <Badge>Visual Grid</Badge>
              </h2>
              <p className="text-sm text-muted max-lg:hidden">
                Kelola dan pantau seluruh agenda pembiasaan, ketarunaan, dan eskul sekolah dalam grid interaktif
                Senin–Sabtu.
              </p>
            </div>
            <TabSwitcher
              value={kind}
              onChange={setKind}
              options={[
                { id: 'ALL', label: `Semua (${jadwalItems.length})` },
                { id: 'PEMBIASAAN', label: 'Pembiasaan & Ketarunaan' },
                { id: 'ESKUL', label: 'Ekstrakurikuler' },
              ]}
            />
          </header>
          <AnalyticsRow>
            <AnalyticsCard mobileCompact title="Total Jam / Minggu" value={`${totals.hours} Jam`} />
            <AnalyticsCard mobileCompact title="Agenda Pembiasaan" value={`${totals.habituations} Kegiatan`} />
            <AnalyticsCard mobileCompact title="Ekstrakurikuler" value={`${totals.clubs} Eskul`} />
            <AnalyticsCard mobileCompact title="Total Slot Sesi / Mg" value={`${totals.slots} Sesi`} />
          </AnalyticsRow>
        </>
      )}
      <div className="grid card grid-cols-1 max-lg:divide-y lg:auto-cols-fr lg:grid-flow-col lg:grid-cols-none lg:divide-x">
        {weekColumns(jadwalItems).map((day) => {
          // The columns come from `jadwalItems` but the cards from `shown`. A day whose activities
          // are all filtered away therefore keeps its column and reads "Kosong" instead of
          // vanishing from the week.
          const cards = dayColumn(shown, day)
          return (
            <section
              key={day}
              aria-label={getDayLabel(day)}
              className="flex min-w-0 flex-col gap-2 pb-2 *:mx-gutter lg:*:mx-2"
            >
              <header
                className={clsx(
                  'mx-0! px-gutter py-2 lg:px-2',
                  day === 'SABTU' ? 'bg-amber-soft text-amber-ink' : 'bg-sunken',
                )}
              >
                <h3 className="font-semibold">
                  {getDayLabel(day)} {isFull && day === 'SABTU' && <Badge className="bg-surface py-0">Lapangan</Badge>}
                </h3>
                <p className="text-xs text-muted">{isFull ? `${cards.length} Kegiatan Terjadwal` : cards.length}</p>
              </header>
              {cards.map((card) => (
                <ActivityCard key={card.record.id} {...card} {...shared} day={day} />
              ))}
              {!cards.length && <p className="py-2 text-center text-sm text-faint">Kosong</p>}
              {!shared.readOnly && (
                <AppButton
                  variant="ghost"
                  size="sm"
                  className="mt-auto border border-dashed border-line-strong"
                  onClick={() => onAddNewToDay?.(day)}
                >
                  {isFull ? `Tambah di ${getDayLabel(day)}` : 'Tambah'}
                </AppButton>
              )}
            </section>
          )
        })}
      </div>
    </div>
  )
}

/**
 * Looked up by the result of `timeBand`, so the keys have to match the bands it returns.
 */
const bands = { PAGI: Sunrise, SIANG: Sun, SORE: Sunset }
/**
 * The tooltip in both variants, and in the compact one also the spoken label of the icon, which
 * has no text beside it.
 */
const CYCLE = 'Masuk Siklus Program Ketarunaan (1× tap)'

/**
 * The first match wins, and a record of the cadet core is blue in both variants. After that the
 * full variant marks clubs only, and the compact one marks Dhuha and then names with "upacara" in
 * any case: "Upacara Bendera" is amber there and uncoloured in full. A false result adds no class,
 * since clsx drops it.
 */
function colourOf(record: JadwalKegiatan, isFull: boolean) {
  if (isCadetCore(record)) return 'bg-blue-soft'
  if (isFull) return isClub(record) && 'bg-violet-soft'
  return isDhuha(record) ? 'bg-emerald-soft' : /upacara/i.test(record.nama) && 'bg-amber-soft'
}

/**
 * The name's button stretches an invisible layer over the whole article, so a click anywhere on
 * the card edits it. That needs `relative` on the article. The icons are positioned and come later
 * in the markup, which keeps them above the layer, and the cycle badge is `relative` so that its
 * tooltip can still be reached.
 */
function ActivityCard({
  record,
  clashes,
  day,
  classes,
  readOnly,
  variant,
  onEditItem,
  onDeleteItem,
}: Shared & { record: JadwalKegiatan; clashes: string[]; day: string }) {
  const isFull = variant !== 'compact'
  // A clash replaces the colour of the kind with rose, and the card's tooltip then names the other
  // activities.
  const hasClash = clashes.length > 0
  // The cadet core and clubs get no cycle badge even when their record carries the flag; it marks
  // other activities that were added to the cycle.
  const isInCycle = !!record.termasuk_siklus_ketarunaan && !isCadetCore(record) && !isClub(record)
  const isOn = isJadwalKegiatanActive(record)
  // Held under a capital letter because JSX takes a lower-case tag for a plain HTML element.
  const Band = bands[timeBand(record.waktu_mulai)]
  // Shared by the name's button and the pencil, so both open the same record with the same day.
  const edit = () => onEditItem?.(record, day)
  return (
    <article
      title={hasClash ? `Bentrok 1 Slot = 1 Agenda Fisik dengan: ${clashes.join(', ')}` : undefined}
      className={clsx(
        'group relative grid gap-1 rounded-md border p-2 text-xs',
        hasClash ? 'border-rose-solid bg-rose-soft' : colourOf(record, isFull),
        !isOn && 'opacity-70',
      )}
    >
      <p className="flex flex-wrap items-center gap-x-1 text-muted">
        {isFull && <Band className="size-3.5" aria-hidden />}
        <b className="font-semibold">{timeText(timesOf(record), isFull ? ' – ' : '–')}</b>
        {isFull && <span>{durationText(record.waktu_mulai, record.waktu_selesai, 'short')}</span>}
      </p>
      <h4 className="min-w-0 text-sm font-semibold wrap-break-word">
        {readOnly ? (
          record.nama
        ) : (
          <button type="button" className="text-left after:absolute after:inset-0" onClick={edit}>
            {record.nama}
          </button>
        )}
      </h4>
      <p className="text-muted">{isFull ? targetText(record, classes) : gradeLabel(record, classes)}</p>
      <p className="flex min-w-0 flex-wrap gap-1 empty:hidden">
        {isFull && (
          <Badge
            className="whitespace-normal"
            variant={isCadetCore(record) ? 'blue' : isClub(record) ? 'violet' : 'amber'}
          >
            {record.jenis_kegiatan}
          </Badge>
        )}
        {isInCycle && (isFull || !hasClash) && (
          <Badge variant="blue" title={CYCLE} className="relative">
            {isFull ? 'Taruna' : <Shield aria-label={CYCLE} />}
          </Badge>
        )}
        {hasClash && <Badge className="bg-danger text-on-status">{isFull ? 'Bentrok slot' : 'Bentrok'}</Badge>}
        {!isOn && <Badge>Nonaktif</Badge>}
      </p>
      {!readOnly && (
        <div className="absolute top-1 right-1 flex rounded-md bg-surface opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 touch:gap-2 touch:opacity-100">
          <IconButton small icon={Pencil} label="Edit Jadwal" onClick={edit} />
          {onDeleteItem && (
            <IconButton
              small
              icon={Trash2}
              variant="remove"
              label="Hapus Jadwal"
              onClick={() => onDeleteItem(record.id, record.nama)}
            />
          )}
        </div>
      )}
    </article>
  )
}
