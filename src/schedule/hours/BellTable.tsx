/*
 * Draws one day's bells as a table in which lessons and breaks alternate as `timelineOf` orders
 * them. The table keeps no state: each input or button computes a whole new pattern from the
 * current `bells` and hands it to `onChange`. The parent must pass the result back as `bells` for
 * a change to show. Without `onChange` the same columns show plain text, and the column of actions
 * is left out.
 */
import { Coffee, Plus, Trash2 } from 'lucide-react'

import type { DayPattern } from '@/schedule/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'

import {
  addBreak,
  breaksOf,
  removeBreak,
  setBreakLength,
  setSlotTime,
  timelineOf,
  type Bells,
  type TimelineRow,
} from './bells'
import { CountInput, TimeInput } from './inputs'

type Props = { bells: Bells; onChange?: (pattern: DayPattern) => void }

/** One day's lesson hours and breaks, from top to bottom. Without `onChange` it is only read. */
export function BellTable({ bells, onChange }: Props) {
  const breaks = breaksOf(bells)
  // A break needs a lesson on both sides and may stand only once after a lesson. With 8 lessons,
  // slot 7 can get one and slot 8 cannot, as 8 < 8 is false.
  const mayPauseAfter = (slot: number) => slot < bells.slots.length && !breaks.some((one) => one.afterSlot === slot)

  // Builds the columns for start and end alike; `edge` is both the field that is read and the one
  // that `setSlotTime` changes.
  const time = (edge: 'start' | 'end', label: string): TabularColumn<TimelineRow> => ({
    key: edge,
    label,
    // Only a lesson's times can be typed in. A break's times stay text even while editing, muted
    // and indented to line up with the inputs, as a break is changed through its length.
    render: (row) =>
      onChange && row.kind === 'SLOT' ? (
        <TimeInput
          aria-label={`Jam ${label.toLowerCase()} JP ${row.slot}`}
          className="w-auto max-sm:px-1 max-sm:text-sm max-sm:[&::-webkit-calendar-picker-indicator]:hidden"
          value={row[edge]}
          onChange={(text) => onChange(setSlotTime(bells, row.slot, edge, text))}
        />
      ) : (
        <span className={onChange && 'pl-1 text-muted sm:pl-3'}>{row[edge]}</span>
      ),
  })

  const columns: TabularColumn<TimelineRow>[] = [
    { key: 'sesi', label: 'Sesi', className: 'h-10', render: (row) => <Session row={row} /> },
    time('start', 'Mulai'),
    time('end', 'Selesai'),
    {
      key: 'durasi',
      label: 'Durasi',
      className: 'whitespace-nowrap max-sm:text-sm',
      // The reverse of the time columns: a lesson's length is only shown, since its start and end
      // are what can be set, while a break's length is the input. The break is addressed by its
      // id, not by its place.
      render: (row) => {
        if (row.kind === 'SLOT') return `${row.length} mnt`
        if (!onChange) return `${row.pause.duration} mnt`
        return (
          <span className="flex items-center gap-1">
            <CountInput
              aria-label="Durasi istirahat"
              className="w-11 px-1 sm:w-18 sm:px-3"
              min={5}
              max={120}
              value={row.pause.duration}
              onChange={(minutes) => onChange(setBreakLength(bells, row.pause.id, minutes))}
            />
            mnt
          </span>
        )
      },
    },
  ]
  // `columns` is built anew on each render, so pushing to it does not pile up columns.
  if (onChange) {
    columns.push({
      key: 'aksi',
      label: 'Aksi',
      align: 'right',
      // A break can be removed; a lesson offers a new break after it. Where `mayPauseAfter` says
      // no, the cell gets `false`, which React renders as nothing.
      render: (row) =>
        row.kind === 'BREAK' ? (
          <IconButton
            small
            label="Hapus istirahat"
            title="Hapus istirahat ini"
            icon={Trash2}
            onClick={() => onChange(removeBreak(bells, row.pause.id))}
          />
        ) : (
          mayPauseAfter(row.slot) && (
            <AppButton
              variant="ghost"
              size="sm"
              aria-label={`Tambah istirahat setelah JP ${row.slot}`}
              className="max-sm:gap-0 max-sm:px-0"
              onClick={() => onChange(addBreak(bells, row.slot))}
            >
              <Plus aria-hidden />
              <Coffee className="sm:hidden" aria-hidden />
              <span className="max-sm:hidden">Istirahat</span>
            </AppButton>
          )
        ),
    })
  }

  // Lessons are keyed by number and breaks by the lesson before them, such as 3 and 'after-3', so
  // the two never clash. This relies on there being at most one break after a lesson.
  return (
    <Tabular
      compact
      className="px-1 max-sm:[&_:is(td,th)]:px-0.5"
      columns={columns}
      data={timelineOf(bells)}
      rowKey={(row) => (row.kind === 'SLOT' ? row.slot : `after-${row.pause.afterSlot}`)}
    />
  )
}

/**
 * The number in the circle is hidden from screen readers because the text beside it says it again;
 * on narrow screens only the text remains.
 */
const Session = ({ row }: { row: TimelineRow }) =>
  row.kind === 'SLOT' ? (
    <span className="flex items-center gap-2 font-medium whitespace-nowrap">
      <span className="grid size-6 place-items-center rounded-full bg-neutral-soft text-xs max-sm:hidden" aria-hidden>
        {row.slot}
      </span>
      JP {row.slot}
    </span>
  ) : (
    <span className="flex items-center gap-2 font-medium text-warning-ink max-sm:text-sm">
      <Coffee className="size-6 p-1 max-sm:hidden" aria-hidden /> Istirahat
    </span>
  )
