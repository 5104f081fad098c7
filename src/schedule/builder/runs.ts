import { groupBy } from '@/core/groups'
import { byTurn } from '@/schedule/habituation/rules'
import { isTaughtBy, lanesOf } from '@/schedule/rules'

import { cellKey, type ScheduleRow } from './slots'

/** Cuts a list wherever an entry does not continue the run before it. */
export function joinRuns<Entry>(entries: readonly Entry[], continues: (last: Entry, next: Entry) => boolean) {
  const runs: [Entry, ...Entry[]][] = []
  for (const entry of entries) {
    const run = runs.at(-1)
    if (run && continues(run.at(-1)!, entry)) run.push(entry)
    else runs.push([entry])
  }
  return runs
}

type IdField = Extract<keyof ScheduleRow, `${string}_id`>
type Alike = (one: ScheduleRow, other: ScheduleRow) => boolean

export const agreeIn = (one: ScheduleRow, other: ScheduleRow, ...fields: IdField[]) =>
  fields.every((field) => String(one[field] ?? '') === String(other[field] ?? ''))

export const isSameLesson: Alike = (one, other) =>
  agreeIn(one, other, 'kelas_id', 'guru_id', 'mapel_id') &&
  one.jenis_kegiatan.toUpperCase() === other.jenis_kegiatan.toUpperCase()

const isSameUnit: Alike = (one, other) => isSameLesson(one, other) && agreeIn(one, other, 'unit_pengajaran_id')

/** Slots in a row that show one lesson, or one empty slot. */
export type SlotRun = { startSlot: number; endSlot: number; span: number; item?: ScheduleRow; rows: ScheduleRow[] }

export const runOf = (startSlot: number, rows: ScheduleRow[]): SlotRun => {
  const span = rows.length || 1
  return { startSlot, endSlot: startSlot + span - 1, span, item: rows[0], rows }
}

export const mergeSlotRuns = (slots: number[], rowAt: (slot: number) => ScheduleRow | undefined, alike = isSameUnit) =>
  joinRuns(
    slots.map((slot) => ({ slot, row: rowAt(slot) })),
    (last, next) => !!last.row && !!next.row && alike(last.row, next.row),
  ).map((cells) =>
    runOf(
      cells[0].slot,
      cells.flatMap(({ row }) => row ?? []),
    ),
  )

/** The hours of the lesson that a row belongs to, in their order. */
export function lessonRows(row: ScheduleRow, rows: ScheduleRow[], alike = isSameUnit) {
  const ofDay = rows.filter((other) => other.hari === row.hari && alike(row, other))
  const runs = joinRuns(
    ofDay.sort((a, b) => a.slot_index - b.slot_index),
    (last, next) => next.slot_index === last.slot_index + 1,
  )
  return runs.find((run) => run.some(({ id }) => id === row.id))!
}

/** `3`, or `3-5` */
export const slotRange = (first: number, last: number, between = '-') =>
  first === last ? String(first) : `${first}${between}${last}`

const byCell = (rows: ScheduleRow[]) => groupBy(rows, (row) => cellKey(row.hari, row.slot_index))

/** What the builder shows of a class or a teacher, cell by cell: lessons first, then the activity whose turn it is. */
export function builderCells(rows: ScheduleRow[], { kelasId, guruId }: { kelasId?: string; guruId?: string }) {
  const lessons = rows.filter((row) => !row.is_pembiasaan)
  const activities = rows.filter((row) => row.is_pembiasaan && row.kelas_id === (kelasId ?? 'all')).sort(byTurn)
  if (!guruId) return byCell([...lessons.filter((row) => row.kelas_id === kelasId), ...activities])
  const foreign = lessons.filter((row) => row.guru_id !== guruId && isTaughtBy(row, guruId))
  return byCell([
    ...lessons.filter((row) => row.guru_id === guruId),
    ...foreign.map((row) => ({ ...row, isForeign: true })),
    ...activities,
  ])
}

/**
 * The weekly grid's lines, each with its row of each cell. The first has all hours: where a class is free it shows what
 * concerns everybody, never another class. Others only have what is taught beside it.
 */
export function gridLines(rows: ScheduleRow[], kelasId?: string) {
  const isGeneral = (row: ScheduleRow) => !row.kelas_id || row.kelas_id === 'all'
  const shown = kelasId ? [...rows.filter(isGeneral), ...rows.filter((row) => row.kelas_id === kelasId)] : rows
  const isLesson = (row: ScheduleRow) => !row.is_pembiasaan && !row.is_piket && !isGeneral(row)
  const [lessons = [], ...beside] = lanesOf(shown.filter(isLesson))
  return [[...shown.filter((row) => !isLesson(row)), ...lessons], ...beside].map(
    (line) => new Map(line.map((row) => [cellKey(row.hari, row.slot_index), row])),
  )
}

/** A teacher's day in the master grid. A double booking stands alone. */
export const teacherRuns = (slots: number[], rowsAt: (slot: number) => ScheduleRow[]) =>
  joinRuns(
    slots.map((slot) => ({ slot, items: rowsAt(slot) })),
    (last, next) => last.items.length === 1 && next.items.length === 1 && isSameUnit(last.items[0]!, next.items[0]!),
  ).map((cells) => ({ ...cells[0], colSpan: cells.length }))
