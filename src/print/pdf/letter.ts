import { ALL_DAY_CODES, formatTenantDateTime, SCHOOL_DAY_CODES } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { getTenantToday } from '@/core/time'

import { text, type PdfDocument, type PdfValue, type TextStyle } from './writer'

type Row = [label: string, value: PdfValue, isBold?: boolean]

/**
 * Writes labels, colons and values below each other and returns the y of the next row. A value too long for its line
 * goes on in the next and pushes the rest down.
 */
export function writeRows(
  doc: PdfDocument,
  rows: Row[],
  y: number,
  [labelX, colonX, valueX]: [number, number, number],
  style: TextStyle = {},
) {
  const { step = 5 } = style
  const width = doc.internal.pageSize.getWidth() - 15 - valueX
  for (const [label, value, bold = style.bold] of rows) {
    text(doc, label, labelX, y, style)
    text(doc, ':', colonX, y, style)
    y = text(doc, value, valueX, y, { ...style, bold, step, width }) + step
  }
  return y
}

/** Writes a paragraph over the width of the page and returns the y of the next line. */
export function writeParagraph(doc: PdfDocument, value: string, y: number, style: TextStyle = {}) {
  const { step = 5 } = style
  return text(doc, value, 15, y, { width: doc.internal.pageSize.getWidth() - 30, step, ...style }) + step
}

type StudentLetter = {
  title: string
  number: string
  subject: string
  student: { name: string; nis: string; kelas: string }
  /** Before the table of particulars, one line each. */
  opening: string[]
  particulars: Row[]
  closing: string[]
}

/** Draws a letter to a student's parents and returns the y below it. */
export function drawStudentLetter(doc: PdfDocument, y: number, pageWidth: number, letter: StudentLetter) {
  text(doc, letter.title, pageWidth / 2, y + 6, { size: 11, bold: true, align: 'center' })
  y = writeParagraph(doc, `Nomor : ${letter.number}`, y + 16)
  y = writeParagraph(doc, `Hal   : ${letter.subject}`, y)
  y = writeParagraph(doc, 'Kepada Yth.', y + 4)
  y = writeParagraph(doc, 'Orang Tua / Wali dari Siswa:', y, { bold: true })
  const { name, nis, kelas } = letter.student
  y = writeRows(
    doc,
    [
      ['Nama Siswa', name.toUpperCase(), true],
      ['NIS / NISN', nis],
      ['Kelas', kelas],
    ],
    y + 2,
    [20, 43, 46],
  )
  y = writeParagraph(doc, 'Di Tempat', y + 3)
  y = writeParagraph(doc, 'Dengan hormat,', y + 4)
  for (const line of letter.opening) y = writeParagraph(doc, line, y)
  y = writeRows(doc, letter.particulars, y + 3, [25, 55, 58], { bold: true })
  y += 5
  for (const line of letter.closing) y = writeParagraph(doc, line, y)
  return y + 1
}

const dayText = (date: string | number) => formatTenantDateTime(date, { weekday: 'long' }).replace(',', ' /')

/**
 * `Senin / 22 Desember 2025`, and unchanged what is no date. Older letters were registered without the day: they invite to the
 * one after their own.
 */
export function meetingDay(date: string | null | undefined, letterDate?: string | null) {
  if (date) return dayText(date) === '-' ? date : dayText(date)
  const written = Date.parse(letterDate || getTenantToday())
  const [next = '', dayAfter] = [1, 2].map((days) => dayText(written + days * 86_400_000))
  return next.startsWith('Minggu') ? dayAfter : next
}

/** Parents are invited to the next day of school, unless another one is chosen. */
export function nextSchoolDay(schoolDays: string[] | null | undefined, closedDays?: string[] | null) {
  const open = schoolDays?.length ? schoolDays : SCHOOL_DAY_CODES
  // The longest holidays are over by then.
  const ahead = Array.from({ length: 60 }, (_, days) => addDays(getTenantToday(), days + 1))
  const days = ahead.filter((day) => open.includes(ALL_DAY_CODES[weekdayIndex(day)]!))
  return days.find((day) => !closedDays?.includes(day)) ?? days[0] ?? ahead[0]
}
