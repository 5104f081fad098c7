/*
 * Draws a recap table for paper, with a legend of the letters beneath it. `dayNumbers` settles the
 * layout: with days the print is small and the columns narrow, and an empty list drops the day
 * columns and leaves more room for names. A day missing from a row's `dailyMap` prints as a grey
 * dot, and a letter without an ink of its own is grey too. The caller divides the rows into
 * sheets.
 */
import clsx from 'clsx'
import type { CSSProperties } from 'react'

import { PaperTitle } from '@/internship/papers/parts'
import { OneLineCell } from '@/print/preview/PaperTables'

import { LETTER_NAMES, percentText, RECAP_COUNTS, type PklRecapRow } from './rules'

/** Paper has no dark theme. */
const inks: Record<string, CSSProperties> = {
  H: { color: '#047857' },
  S: { color: '#b45309', background: '#fef3c7' },
  I: { color: '#1d4ed8', background: '#dbeafe' },
  A: { color: '#be123c', background: '#ffe4e6' },
  T: { color: '#7e22ce' },
  D: { color: '#0e7490' },
}

/**
 * The heads take their letters from the same object, so head and cell stay in one order.
 */
const counts = Object.entries(RECAP_COUNTS)
/**
 * Built once on loading, since it is the same on every sheet.
 */
const legend = Object.entries(LETTER_NAMES)
  .map(([letter, name]) => `${letter}: ${name}`)
  .join(' • ')

/** What the days and counts leave for a name. */
const cells = { matrix: { size: 8, width: 145 }, counts: { size: 10, width: 200 } }

/**
 * `first` is the number of the sheet's top row, so numbering runs on: with 26 the rows count 26,
 * 27, 28. In a month of 31 days the day columns, at 1.65% each, take about 51% of the width, which
 * is why names are held to the narrower `cells.matrix`.
 */
type Props = { rows: PklRecapRow[]; first: number; dayNumbers: number[]; period: string }

/** One sheet of the printed recap. */
export const RecapTable = ({ rows, first, dayNumbers, period }: Props) => (
  <>
    <PaperTitle title="Rekapitulasi Presensi Praktik Kerja Lapangan">Bulan {period}</PaperTitle>
    <table
      className={clsx(
        'w-full table-fixed border-collapse text-center font-sans [&_:is(td,th)]:border-[0.5px] [&_:is(td,th)]:border-black',
        dayNumbers.length ? 'text-[8px] leading-[13px]' : 'text-[10px] leading-[13px]',
      )}
    >
      <thead className="bg-black/8">
        <tr>
          <th className="w-5">No</th>
          <th>Nama Siswa</th>
          <th className={dayNumbers.length ? 'w-13' : 'w-20'}>NIS</th>
          <th>Mitra DU/DI</th>
          {[...dayNumbers, ...Object.keys(RECAP_COUNTS)].map((head) => (
            <th key={head} style={{ width: dayNumbers.length ? '1.65%' : '4%' }}>
              {head}
            </th>
          ))}
          <th className="w-8">%</th>
        </tr>
      </thead>
      <tbody>
        {rows.map((row, place) => (
          <tr key={row.siswa_pkl_id}>
            <td>{first + place}</td>
            <OneLineCell
              text={row.nama_siswa}
              {...(dayNumbers.length ? cells.matrix : cells.counts)}
              className="font-bold"
            />
            <td className="font-mono">{row.nis || '-'}</td>
            <OneLineCell text={row.nama_mitra || '-'} {...(dayNumbers.length ? cells.matrix : cells.counts)} />
            {dayNumbers.map((day) => (
              <td key={day} style={inks[row.dailyMap[day] ?? ''] ?? { color: '#64748b' }}>
                {row.dailyMap[day] ?? '·'}
              </td>
            ))}
            {counts.map(([letter, field]) => (
              <td key={letter} className="font-bold">
                {row[field]}
              </td>
            ))}
            <td>{percentText(row)}</td>
          </tr>
        ))}
      </tbody>
    </table>
    <p className="mb-2 font-sans text-[9px]">{legend}</p>
  </>
)
