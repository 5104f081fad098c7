/*
 * Prints the weekly hours as one table: two semester columns for each grade, a numbered line for
 * each subject, a sum under each group and a grand total at the end. `sheetGroups` merges the rows
 * and splits them into A, B and C. One `columns` list then drives the headers, the cells and the
 * sums, which keeps them aligned.
 */
import clsx from 'clsx'
import { Fragment } from 'react'

import { romanGrade } from '@/academic/rules'
import { ruled } from '@/print/preview/PaperTables'

import type { StrukturKurikulum } from './rules'
import { getSemesterJp, sheetGroups, sumSemesterJp, type SheetRow, type SheetScope } from './sheetRows'

type Props = SheetScope & { rows: StrukturKurikulum[]; grades: number[] }

const titles = { A: 'MATA PELAJARAN UMUM', B: 'MATA PELAJARAN KEJURUAN', C: 'MATA PELAJARAN PILIHAN DAN MUATAN LOKAL' }

/** The structure as a table on paper. It reads nothing itself, so that public pages can show it. */
export default function StrukturKurikulumSheet({ rows, grades, ...scope }: Props) {
  const all = sheetGroups(rows, scope)
  // Empty groups go before the letters are given out, and the letter comes from the place in this
  // list. With A and C filled and B empty, the C title is therefore printed under the letter B.
  const groups = (['A', 'B', 'C'] as const)
    .filter((key) => all[key].length)
    .map((key) => ({ title: titles[key], lines: all[key] }))
  // Grades 10 and 11 give the keys 10-1, 10-2, 11-1 and 11-2, in that order.
  const columns = grades.flatMap((grade) =>
    ([1, 2] as const).map((semester) => ({ key: `${grade}-${semester}`, grade, semester })),
  )
  // The label spans the number and name columns. A dash from `getSemesterJp` counts as 0 in these
  // sums.
  const sums = (label: string, lines: SheetRow[]) => (
    <tr className="font-bold">
      <td colSpan={2} className="text-left">
        {label}
      </td>
      {columns.map(({ key, grade, semester }) => (
        <td key={key}>{sumSemesterJp(lines, grade, semester)}</td>
      ))}
    </tr>
  )
  // A cell shows a dash where a grade has no hours or 0, and also where `getSemesterJp` puts the
  // subject in the other semester.
  return (
    <table className={clsx(ruled, 'text-center text-[9pt] [&_:is(td,th)]:py-0.5')}>
      <thead>
        <tr>
          <th rowSpan={2}>No</th>
          <th rowSpan={2}>Mata Pelajaran</th>
          {grades.map((grade) => (
            <th key={grade} colSpan={2} className="whitespace-nowrap">
              Kelas {romanGrade(grade)}
            </th>
          ))}
        </tr>
        <tr>
          {columns.map(({ key, semester }) => (
            <th key={key}>{semester}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {groups.map(({ title, lines }, place) => (
          <Fragment key={title}>
            <tr className="bg-black/5 text-left font-bold">
              <td colSpan={columns.length + 2}>
                {'ABC'[place]}. {title}
              </td>
            </tr>
            {lines.map(({ id, nama, kode, jp }, i) => (
              <tr key={id}>
                <td>{i + 1}</td>
                <td className="text-left">{nama}</td>
                {columns.map(({ key, grade, semester }) => (
                  <td key={key}>{jp[grade] ? getSemesterJp(nama, kode, grade, semester, jp[grade]) : '-'}</td>
                ))}
              </tr>
            ))}
            {sums(`Jumlah ${'ABC'[place]}`, lines)}
          </Fragment>
        ))}
        {sums('TOTAL JP PER MINGGU', Object.values(all).flat())}
      </tbody>
    </table>
  )
}
