/*
 * Picks the accent colour of a schedule row, by teacher name or by subject, and keeps the one
 * fixed colour for habituation.
 */
import { getMapelColor, getNameHashColor } from '@/academic/subjects/rules'

import { teacherName, type ScheduleRow } from './rules'

export type ColorByMode = 'MAPEL' | 'GURU'

export const HABITUATION_ACCENT = '#f59e0b'

/**
 * A row without a subject name is known by its kind of activity.
 */
export const subjectOf = (row: ScheduleRow) => row.Mapel?.nama_mapel || row.jenis_kegiatan

export const accentOf = (row: ScheduleRow, by: ColorByMode) =>
  (by === 'GURU' ? getNameHashColor(teacherName(row)) : getMapelColor(subjectOf(row))).dotHex
