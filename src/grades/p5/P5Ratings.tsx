/*
 * Shows a class's ratings as a table, or as cards, and reports each change to the parent. It holds
 * no ratings itself: a click or keystroke goes out through `onChange` with student, column and
 * value, and comes back as a new row. The same small render functions serve the table cells and
 * the cards, so both behave alike. A sub-element is picked above the table for the class but
 * written student by student.
 */
import clsx from 'clsx'

import { useIsMobile } from '@/core/breakpoints'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Table, type TableColumn } from '@/ui/data/Table'

import {
  getDefaultSubElemen,
  P5_DEFAULT_KUALIFIKASI,
  P5_KUALIFIKASI,
  P5_PREDIKAT_DESKRIPSI,
  P5_PREDIKAT_NAMA,
  P5_SUB_ELEMEN_OPTIONS,
  p5PredikatLabel,
  subElementOf,
  type P5Kualifikasi,
  type P5Row,
} from './rules'

/**
 * Name and number are for display; changes are addressed by `siswa_id`.
 */
type Row = P5Row & { nama_siswa: string; nis: string }

type Props = {
  rows: Row[]
  dimensions: string[]
  isReadOnly: boolean
  /** One cell: a dimension's rating, its sub-element, or the note. */
  onChange: (siswaId: string, column: string, value: string) => void
  /**
   * Supplies the DOM id of a cell, so the parent's sheet decides how cells are numbered.
   */
  cellId: (siswaId: string, column: string) => string
}

/**
 * `satisfies` makes the type check fail when a rating code has no colour, while the object keeps
 * its exact type.
 */
const colours = {
  BB: 'border-red-ink bg-red-soft text-red-ink',
  MB: 'border-amber-ink bg-amber-soft text-amber-ink',
  BSH: 'border-blue-ink bg-blue-soft text-blue-ink',
  SB: 'border-green-ink bg-green-soft text-green-ink',
} satisfies Record<P5Kualifikasi, string>

/** A class's ratings, with the sub-element that each dimension is judged by. */
export function P5Ratings({ rows, dimensions, isReadOnly, onChange, cellId }: Props) {
  const isMobile = useIsMobile()
  // One button per code, held in a named group so that a screen reader tells which student and
  // dimension they belong to.
  const rating = (row: Row, dimensi: string) => (
    <div
      role="group"
      id={cellId(row.siswa_id, dimensi)}
      aria-label={`${dimensi} ${row.nama_siswa}`}
      className="flex gap-1"
    >
      {P5_KUALIFIKASI.map((code) => {
        // A missing or empty rating shows the default as pressed, though nothing is stored yet. If
        // the default is BSH and the row has no rating, BSH looks chosen.
        const isCurrent = (row.ratings[dimensi] || P5_DEFAULT_KUALIFIKASI) === code
        // Clicking the pressed button still reports its code, which is how a student who merely
        // shows the default gets an explicit rating.
        return (
          <button
            key={code}
            type="button"
            title={`${dimensi}: ${P5_PREDIKAT_NAMA[code]}`}
            aria-pressed={isCurrent}
            disabled={isReadOnly}
            className={clsx(
              'h-control-sm w-10 rounded-md border text-xs font-semibold touch:h-control touch:w-11',
              isCurrent ? colours[code] : 'text-muted enabled:hover:bg-hover',
            )}
            onClick={() => onChange(row.siswa_id, dimensi, code)}
          >
            {code}
          </button>
        )
      })}
    </div>
  )
  // A controlled input: the text shown is the row's, so each keystroke has to make the round trip
  // through `onChange` to appear.
  const note = (row: Row) => (
    <AppInput
      id={cellId(row.siswa_id, 'catatan_proses')}
      aria-label={`Catatan proses ${row.nama_siswa}`}
      placeholder="Catatan proses"
      disabled={isReadOnly}
      value={row.catatan_proses}
      onChange={(event) => onChange(row.siswa_id, 'catatan_proses', event.target.value)}
    />
  )
  const name = ({ nama_siswa, nis }: Row) => (
    <div>
      <span className="font-medium">{nama_siswa}</span> <span className="text-xs text-muted">{nis}</span>
    </div>
  )
  // The columns follow the project's dimensions, so their number varies.
  const columns: TableColumn<Row>[] = [
    { key: 'nama_siswa', label: 'Nama Siswa', className: 'min-w-52 whitespace-normal', render: (_, row) => name(row) },
    ...dimensions.map((dimensi): TableColumn<Row> => ({
      key: `_${dimensi}`,
      label: dimensi,
      className: 'w-px',
      // The key `_${dimensi}` names no field of the row, so the first argument is ignored and the
      // rating is taken from the row itself.
      render: (_: unknown, row: Row) => rating(row, dimensi),
    })),
    { key: 'catatan_proses', label: 'Catatan Proses', className: 'w-1/3 min-w-56 py-1', render: (_, row) => note(row) },
  ]
  const card = (row: Row) => (
    <div className="grid gap-1.5">
      {name(row)}
      {dimensions.map((dimensi) => (
        <div key={dimensi} className="flex items-center justify-between gap-2 text-sm">
          {dimensi} {rating(row, dimensi)}
        </div>
      ))}
      {note(row)}
    </div>
  )
  // Built once and placed either inside a fold on mobile or openly on wider screens.
  const subElements = (
    <div className="grid gap-x-3 gap-y-2 pb-2 sm:grid-cols-3">
      {dimensions.map((dimensi) => (
        <SubElement key={dimensi} dimensi={dimensi} {...{ rows, isReadOnly, onChange }} />
      ))}
    </div>
  )
  // Without rows the pickers are left out, as there would be no student to write a choice to, and
  // the table shows its empty message.
  return (
    <>
      {rows.length > 0 && (
        <div className="border-b px-gutter py-2.5 lg:px-3">
          {isMobile ? (
            <details>
              <summary className="cursor-pointer py-1 text-base touch:py-2.5">Sub-elemen yang dinilai</summary>
              {subElements}
            </details>
          ) : (
            subElements
          )}
          <details className="text-sm text-muted">
            <summary className="cursor-pointer py-1 touch:py-3">Arti predikat</summary>
            {P5_KUALIFIKASI.map((code) => (
              <p key={code}>
                <strong>{p5PredikatLabel(code)}:</strong> {P5_PREDIKAT_DESKRIPSI[code]}
              </p>
            ))}
          </details>
        </div>
      )}
      <Table
        data={rows}
        columns={columns}
        card={card}
        rowKey={({ siswa_id }) => siswa_id}
        emptyMessage="Belum ada siswa untuk dinilai"
      />
    </>
  )
}

/** Chosen for the whole class. Where stored ones differ they stay, until one is chosen. */
function SubElement({
  dimensi,
  rows,
  isReadOnly,
  onChange,
}: Omit<Props, 'dimensions' | 'cellId'> & { dimensi: string }) {
  // The distinct sub-elements of the class, with the default standing in for an empty one. If the
  // default is A, three students with A, nothing and A give the single entry A; A, B and A give
  // two.
  const inUse = [...new Set(rows.map((row) => row.sub_elemen_map[dimensi] || getDefaultSubElemen(dimensi)))]
  // Adds the ones in use to the known options, so that a stored value outside the list can still
  // be shown and chosen again.
  const offered = new Set([...(P5_SUB_ELEMEN_OPTIONS[dimensi] ?? []).map(({ value }) => value), ...inUse])
  // A value is shown when the class agrees on one; otherwise the placeholder says that it differs.
  // Choosing writes to all rows, so 30 students make 30 changes, under the column name from
  // `subElementOf`, which is apart from the column of the rating.
  return (
    <FieldFrame label={`Sub-elemen ${dimensi}`}>
      <Select
        placeholder="Berbeda tiap siswa"
        disabled={isReadOnly}
        options={[...offered].map((value) => ({ value, label: value }))}
        value={inUse.length === 1 ? inUse[0] : undefined}
        onChange={(text) => rows.forEach((row) => onChange(row.siswa_id, subElementOf(dimensi), text))}
      />
    </FieldFrame>
  )
}
