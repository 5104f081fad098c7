/*
 * Draws one week as a table in either of two orientations, from a map of cells keyed by day and
 * hour. With days as lines, hours can be joined into runs; with hours as lines, each hour stands
 * alone and breaks get a line of their own. Both layouts use the same `cell` helper, which draws
 * either a blank for an hour outside the bells or a cell wired to the click, delete and conflict
 * callbacks. The component is memoised, so the parent should pass the same `cells` and `slots`
 * objects while nothing has changed.
 */
import { Fragment, memo, useMemo } from 'react'

import { cellNamesAmong } from '@/academic/subjects/rules'
import { Spinner } from '@/ui/feedback/Feedback'

import { BuilderCell, type CellLook } from './BuilderCell'
import type { BuilderView } from './BuilderToolbar'
import { subjectOf } from './colours'
import { breakBefore, cellKey, mergeSlotRuns, runOf, type ScheduleRow, type SlotConflict, type SlotRun } from './rules'
import { LineHead, WeekTable } from './WeekTable'

export type GridOrientation = 'VERTICAL_HARI' | 'VERTICAL_JAM'

type Props = CellLook & {
  toolMode?: BuilderView['toolMode']
  gridOrientation?: GridOrientation
  hariSekolah: string[]
  slots: number[]
  loadingData?: boolean
  /**
   * Holds keys in the form made by `cellKey`. A run shows as saving when the key of its first hour
   * is listed.
   */
  savingSlots: string[]
  /** The first of a cell's rows is shown. */
  cells: Map<string, ScheduleRow[]>
  checkConflict: (day: string, slot: number, kelasId: string) => SlotConflict | undefined
  onSlotClick: (day: string, slot: number) => void
  onDeleteSlot: (rows: ScheduleRow[]) => void
}

/** The week of one class or one teacher, to paint, edit and erase in. */
export const JadwalBuilderGrid = memo(function JadwalBuilderGrid(props: Props) {
  const { gridOrientation = 'VERTICAL_HARI', hariSekolah, slots, cells, selectedKelasId, resolveSlotTime } = props
  // Must stay above the loading return, because React needs the same hooks in the same order on
  // each render.
  const shorten = useMemo(() => cellNamesAmong([...cells.values()].flat().map(subjectOf)), [cells])
  if (props.loadingData) return <Spinner text="Menghubungkan ke mesin jadwal..." />

  const isJoined = gridOrientation === 'VERTICAL_HARI'
  const rowsAt = (day: string, slot: number) => cells.get(cellKey(day, slot)) ?? []
  // Used to count the lessons that a cell leaves unseen: three at one hour give 3 - 1 = 2 hidden.
  // Habituation rows are not counted, so an hour holding just those gives -1, which the floor of 0
  // in `cell` corrects.
  const lessonsAt = ({ hari, slot_index }: ScheduleRow) => rowsAt(hari, slot_index).filter((row) => !row.is_pembiasaan)
  // The eraser takes one hour, so each can be pressed by itself.
  const isAlike = props.toolMode === 'ERASER' ? () => false : undefined
  // A run may span several hours, but its key, its click and its conflict check all use the first
  // one. Deleting passes on the rows of the whole run. A conflict is looked up only for an empty
  // run.
  const cell = (day: string, run: SlotRun) => {
    const key = cellKey(day, run.startSlot)
    // In a teacher's week the selected class is merely the one to paint, so it must not decide
    // whether the bell rings.
    const kelasId = props.viewMode === 'KELAS' ? selectedKelasId : ''
    // Where the bell does not ring, nothing is offered.
    if (!run.item && !resolveSlotTime(kelasId, run.startSlot, day))
      return <td key={key} aria-label="Di luar jam pelajaran" className="border-b bg-sunken" />
    return (
      <BuilderCell
        key={key}
        {...{ day, run, isJoined, shorten, selectedKelasId, resolveSlotTime }}
        viewMode={props.viewMode}
        colorByMode={props.colorByMode}
        hidden={Math.max(0, ...run.rows.map((row) => lessonsAt(row).length - 1))}
        isSaving={props.savingSlots.includes(key)}
        conflict={run.item ? undefined : props.checkConflict(day, run.startSlot, selectedKelasId)}
        onClick={() => props.onSlotClick(day, run.startSlot)}
        onDelete={() => props.onDeleteSlot(run.rows)}
      />
    )
  }

  if (isJoined) {
    return (
      <WeekTable label="Penyusun jadwal" corner="HARI / WAKTU" heads={slots.map((slot) => `JAM ${slot}`)}>
        {hariSekolah.map((day) => (
          <tr key={day}>
            <LineHead>{day}</LineHead>
            {mergeSlotRuns(slots, (slot) => rowsAt(day, slot)[0], isAlike).map((run) => cell(day, run))}
          </tr>
        ))}
      </WeekTable>
    )
  }

  // Asked without a day, because one line head stands for the hour on every day; `cell` asks again
  // with the day.
  const timeOf = (slot: number) => resolveSlotTime(selectedKelasId, slot)
  const timeText = (slot: number) => {
    const time = timeOf(slot)
    // An hour without a time leaves this part of the line head empty.
    return time && `${time.start} - ${time.end}`
  }
  // Days are columns here, so hours are not joined: each cell gets a run of one hour with at most
  // the first of its rows.
  return (
    <WeekTable label="Penyusun jadwal" corner="JAM / WAKTU" heads={hariSekolah}>
      {slots.map((slot) => {
        // Uses the same times as the line heads, so a break is drawn once across all days.
        const pause = breakBefore(slot, timeOf)
        return (
          <Fragment key={slot}>
            {pause && (
              <tr className="text-muted">
                <LineHead>BREAK</LineHead>
                <td colSpan={hariSekolah.length} className="border-b bg-sunken px-2 py-1 lg:text-center">
                  {`☕ Istirahat: ${pause.minutes} Menit (${pause.start} - ${pause.end})`}
                </td>
              </tr>
            )}
            <tr>
              <LineHead className="px-0">
                JAM {slot}
                <span className="block text-2xs font-normal text-muted">{timeText(slot)}</span>
              </LineHead>
              {hariSekolah.map((day) => cell(day, runOf(slot, rowsAt(day, slot).slice(0, 1))))}
            </tr>
          </Fragment>
        )
      })}
    </WeekTable>
  )
})
