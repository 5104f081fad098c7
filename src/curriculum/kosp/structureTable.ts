/*
 * Builds the HTML table of weekly lesson hours for one major or for the whole school. The rows are
 * narrowed to those that apply, split into groups A, B and C, and printed as subject lines,
 * subtotals and a grand total. Headings, lines and sums all walk the same list of grade and
 * semester columns, which keeps the cells aligned.
 */
import { romanGrade } from '@/academic/rules'
import { escapeHtml } from '@/core/html'
import type { StrukturKurikulum } from '@/curriculum/structure/rules'
import { getSemesterJp, sheetGroups, sumSemesterJp, type SheetRow } from '@/curriculum/structure/sheetRows'
import type { Major } from '@/curriculum/structure/subjects'

import { BOLD, CENTRE, frame, heading, note, SHADED, td, th } from './blocks'

/** One major's weekly hours in each semester; without a major, the whole school's. */
export function buildKospJurusanTable(major: Major | undefined, rows: StrukturKurikulum[], grades = [10, 11, 12]) {
  const [name, code] = [major?.nama || 'Konsentrasi Keahlian', major?.singkatan || major?.kode || 'KONSENTRASI']
  // A row without a major counts for every major and stays in. When no major is given, these
  // shared rows are the only ones left.
  const own = rows.filter(({ jurusan_id }) => !jurusan_id || jurusan_id === major?.id)
  if (!own.length) {
    return note(
      `Belum ada pemetaan Struktur Kurikulum${major ? ` untuk <b>${escapeHtml(name)}</b> (${escapeHtml(code)})` : ''}.`,
    )
  }

  const { A, B, C } = sheetGroups(own, { isByMajor: false, major, majors: [] })

  // Two columns for each grade, in order: grades 10, 11 and 12 give six columns, 10/1, 10/2, 11/1
  // and so on.
  const columns = grades.flatMap((grade) => ([1, 2] as const).map((semester) => ({ grade, semester })))
  const line = (label: string, values: (string | number)[], style = '') =>
    `<tr>${td([label, style])}${values.map((value) => td([value, CENTRE + style])).join('')}</tr>`
  // The title cell spans the label column too, so three grades need a span of 7. Numbering starts
  // again at 1 in each group, and a grade without hours shows a dash.
  const group = (title: string, members: SheetRow[]) =>
    `<tr>${td([title, BOLD + SHADED], `colspan="${columns.length + 1}"`)}</tr>` +
    members
      .map(({ nama, kode, jp }, n) =>
        line(
          `${n + 1}. ${nama}`,
          columns.map(({ grade, semester }) =>
            jp[grade] ? getSemesterJp(nama, kode, grade, semester, jp[grade]) : '-',
          ),
        ),
      )
      .join('')
  const sums = (members: SheetRow[]) => columns.map(({ grade, semester }) => sumSemesterJp(members, grade, semester))
  // A sum of 0 prints as a dash here, while the grand total prints the number itself.
  const subtotal = (label: string, members: SheetRow[]) =>
    line(
      label,
      sums(members).map((sum) => sum || '-'),
      BOLD + SHADED,
    )

  // The first cell reaches down over all three header rows, so the second and third hold only
  // grades and semesters.
  const head = [
    th('MATA PELAJARAN', 'rowspan="3" width="45%"') + th('ALOKASI WAKTU (JP / MINGGU)', `colspan="${columns.length}"`),
    grades.map((grade) => th(`KELAS ${romanGrade(grade)}`, 'colspan="2"')).join(''),
    columns.map(({ semester }) => th(`Sem ${semester}`)).join(''),
  ]
  const total = (label: string) => line(label, sums([...A, ...B, ...C]), `${BOLD}background:#dcfce7;`)
  const vocational = [
    group('B. MATA PELAJARAN KEJURUAN', B),
    C.length ? group('C. MATA PELAJARAN PILIHAN & MUATAN LOKAL', C) : '',
    subtotal('Jumlah Jam Kelompok B + C', [...B, ...C]),
    total('TOTAL BEBAN BELAJAR (A + B + C)'),
  ]
  // A school without majors has no vocational subjects, and so no group for them.
  const general = [
    C.length ? group('B. MATA PELAJARAN PILIHAN & MUATAN LOKAL', C) + subtotal('Jumlah Jam Kelompok B', C) : '',
    total('TOTAL BEBAN BELAJAR'),
  ]
  // Rows in group B bring in the vocational layout even without a major. Otherwise their hours
  // would count in the total with no line to show for them.
  const body = [
    group('A. MATA PELAJARAN UMUM', A),
    subtotal('Jumlah Jam Kelompok A', A),
    ...(major || B.length ? vocational : general),
  ]
  const title = major ? `Struktur Kurikulum Konsentrasi Keahlian: ${name} (${code})` : 'Struktur Kurikulum'
  return `<div style="page-break-inside:avoid;">${heading(title, 'border-bottom:2px solid #1e40af;')}${frame(head.map((cells) => `<tr>${cells}</tr>`).join(''), body.join(''))}</div>`
}
