/*
 * Sorts classes into grades and tells which shift they belong to. gradeOf settles the grade that
 * groupByGrade groups by, while the functions on the configuration read class_assignments or
 * return a copy with new ones, leaving the one they were given unchanged.
 */
import { romanGrade, romanGrades } from '@/academic/rules'
import { naturalCompare } from '@/core/order'
import { shiftOfClass, type LessonHourConfig } from '@/schedule/rules'

export type KelasItem = { value: string; label: string; tingkat?: number }
/** Grade 0 holds the classes whose grade cannot be told. */
export type GradeGroup = { grade: number; classes: KelasItem[] }

export function gradeOf({ tingkat, label }: KelasItem) {
  // The word boundary keeps "Vokasi" from being read as the numeral V.
  const numeral = /^[IVX]+\b/i.exec(label)?.[0].toUpperCase() ?? ''
  // A missing or zero tingkat falls through to the numeral, then to leading digits. "XI RPL 2"
  // gives 11; "10 AKL 1" has no numeral, so -1 + 1 is 0 and the digits give 10.
  return tingkat || romanGrades.indexOf(numeral) + 1 || Number(/^\d+/.exec(label)?.[0] ?? 0)
}

/**
 * Grade 0 is compared as Infinity, which puts its group last.
 */
export const groupByGrade = (classes: KelasItem[]): GradeGroup[] =>
  [...new Set(classes.map(gradeOf))]
    .sort((a, b) => (a || Infinity) - (b || Infinity))
    .map((grade) => ({
      grade,
      classes: classes.filter((kelas) => gradeOf(kelas) === grade).sort((a, b) => naturalCompare(a.label, b.label)),
    }))

export const gradeCaption = (grade?: number) => (grade ? `Tingkat ${romanGrade(grade)}` : 'Lainnya')

export const displayLabel = ({ label }: KelasItem) => label.replace(/\s*-\s*Tingkat\s+\d+/, '').trim()

export const shortShiftName = (name: string) => name.replace(/\bshift\s*/i, '')

/** An assignment to a shift that is gone shows as none, so that somebody mends it. */
export function shownShift(config: LessonHourConfig, kelasId: string) {
  const assigned = config.class_assignments[kelasId]
  return assigned ? config.shifts.find(({ id }) => id === assigned) : shiftOfClass(config, kelasId)
}

/**
 * Counts explicit assignments; a class that merely falls to a shift by default is not among them.
 */
export const assignedCount = (config: LessonHourConfig, shiftId: string) =>
  Object.values(config.class_assignments).filter((id) => id === shiftId).length

export const assignClasses = (config: LessonHourConfig, classes: KelasItem[], shiftId: string): LessonHourConfig => ({
  ...config,
  class_assignments: {
    ...config.class_assignments,
    ...Object.fromEntries(classes.map(({ value }) => [value, shiftId])),
  },
})
