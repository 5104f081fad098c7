/*
 * Draws the table of one examination paper, with the paper's kind choosing both the columns and
 * the row height. Columns are tuples of title, cell function and class name, put together from
 * shared groups, and header and body are built from the same list, so they cannot drift apart. A
 * cell function gets the row and its running number, and what it returns goes through `orDash`
 * before it is shown.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { resolveMediaUrl } from '@/core/request'
import type { NilaiPkl } from '@/internship/grading/rules'
import { scoreText, typedScore } from '@/internship/grading/scores'
import { orDash, ruled } from '@/print/preview/PaperTables'

import { examinationStatus } from './examination'

export type SidangDocument = 'minutes' | 'attendance' | 'scores'

/**
 * The title also serves as React key in header and body, so it must be unique within one table.
 */
type Column = [title: string, cell: (row: NilaiPkl, number: number) => ReactNode, className?: string]

/**
 * The keys have to match the words that `examinationStatus` returns, since `Status` looks up its
 * colour by them.
 */
const inks = { LULUS: '#047857', REVISI: '#b45309', Belum: '#64748b' }

const student: Column[] = [
  ['No', (_, number) => number, 'text-center'],
  ['NIS', (row) => row.nis],
  ['Nama Siswa', (row) => row.nama_siswa, 'font-bold'],
  ['Kelas', (row) => row.nama_kelas, 'whitespace-nowrap'],
]
const partner: Column = ['Mitra DUDI', (row) => row.mitra_nama]
const examiner: Column = ['Penguji', (row) => row.penguji_nama]
const aspects: Column[] = [
  ['Materi', (row) => typedScore(row.sidang_materi), 'text-center'],
  ['Komunikasi', (row) => typedScore(row.sidang_komunikasi), 'text-center'],
  ['Portofolio', (row) => typedScore(row.sidang_portofolio), 'text-center'],
  ['Sikap', (row) => typedScore(row.sidang_sikap), 'text-center'],
]
const result: Column[] = [
  ['Nilai', (row) => scoreText(row.nilai_sidang), 'text-center font-bold'],
  ['Status', (row) => <Status score={row.nilai_sidang} />, 'text-center'],
  ['Catatan', (row) => row.catatan_sidang, 'italic'],
]
/**
 * `Signature` is a const declared further down. Naming it inside the arrow function is fine,
 * because it is read when a cell is drawn, after the whole module has run.
 */
const signature: Column = ['Tanda Tangan', (row, number) => <Signature row={row} number={number} />, 'w-44']

/**
 * Pixels, as React takes a bare number in `style`. On a table row the height is a minimum, so
 * longer content still makes the row grow.
 */
const rowHeights = { minutes: 20, attendance: 36, scores: 28 }

type Props = { document: SidangDocument; rows: NilaiPkl[]; startIndex: number; withExaminers: boolean }

/**
 * `startIndex` counts the rows that come before these: with 20, the first row here gets number 21.
 */
export function SidangTable({ document, rows, startIndex, withExaminers }: Props) {
  const examiners = withExaminers ? [examiner] : []
  // `withExaminers` makes no difference to the minutes, which have no such column.
  const columns = {
    minutes: [...student, partner, ...result],
    attendance: [...student, partner, ...examiners, signature],
    scores: [...student, ...examiners, ...aspects, ...result],
  }[document]
  return (
    <table className={clsx(ruled, 'text-[10px] leading-tight')}>
      <thead>
        <tr className="h-6">
          {columns.map(([title]) => (
            <th key={title}>{title}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row, place) => (
          <tr key={row.siswa_pkl_id} style={{ height: rowHeights[document] }}>
            {columns.map(([title, cell, className]) => (
              <td key={title} className={className}>
                {orDash(cell(row, startIndex + place + 1))}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/**
 * A null score gives `Belum`, while 0 counts as a score and is compared with the pass mark.
 */
function Status({ score }: { score: number | null }) {
  const status = examinationStatus(score)
  return <b style={{ color: inks[status] }}>{status}</b>
}

/** They stand left and right in turn, so that one does not run into the next. */
const Signature = ({ row, number }: { row: NilaiPkl; number: number }) => (
  <div className={clsx('flex items-center gap-1', number % 2 === 0 && 'justify-end')}>
    {number}.
    {row.ttd_siswa ? (
      <span className="text-center text-[7px]">
        <img
          src={resolveMediaUrl(row.ttd_siswa)}
          alt={`TTD ${row.nama_siswa}`}
          className="mx-auto h-6 max-w-20 object-contain"
        />
        {row.waktu_ttd_siswa && formatTanggal(row.waktu_ttd_siswa, { month: '2-digit', year: '2-digit' })}
      </span>
    ) : (
      ' ....................'
    )}
  </div>
)
