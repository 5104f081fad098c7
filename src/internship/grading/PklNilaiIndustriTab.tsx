/*
 * Builds the sheet of company grades as table columns and as cards, both from the same cell
 * functions, and hands them to `GradeBoard`. Typed values go into `sheet.edits`, and `Edited`
 * passes the row with those edits to what is derived from it, such as the average. Number cells
 * cover the rows of the current page, whereas copying names and filling in absences reach beyond
 * it. `rights.dudi` decides row by row what may be changed, both in the cells and in these bulk
 * actions.
 */
import { CalendarSync, Copy } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import type { SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'
import { OnDemand } from '@/ui/form/OnDemand'

import { ClaimCell, ClearCell, Edited, PartnerName, StudentName, TextCell, useNumberCells } from './cells'
import { CardField, GradeBoard, usePages } from './GradeBoard'
import {
  ABSENCES,
  colleaguesOf,
  countedAbsences,
  INDUSTRY_COMPONENTS,
  namesToCopy,
  NO_PARTNER,
  scoreText,
  shownAverage,
  type NilaiPkl,
} from './rules'
import type { GradeSheet } from './useGradeSheet'

/**
 * Fetched when first rendered, which happens once a claim is opened.
 */
const PklSanggahModal = lazy(() => import('./PklSanggahModal'))

/**
 * The keys are fields of the row. `word` serves twice, in the id of the input and in the label of
 * the copy button, so changing it changes both.
 */
const nameFields = {
  penanggung_jawab_nama: {
    word: 'pemilik',
    label: 'Nama pemilik / pimpinan DUDI',
    placeholder: 'Nama Pemilik DUDI...',
  },
  instruktur_nama: { word: 'instruktur', label: 'Nama instruktur lapangan', placeholder: 'Nama Instruktur...' },
}

/** The sheet into which the companies' grades are typed, mostly from their paper forms. */
export default function PklNilaiIndustriTab({ sheet }: { sheet: GradeSheet }) {
  const { edits, rights } = sheet
  const pages = usePages(sheet.rows)
  // The row whose claim is open in the dialog; undefined means that none is.
  const [claimed, claim] = useState<NilaiPkl>()
  const block = { sheet, rows: pages.rows, isOpen: rights.dudi }
  const score = useNumberCells({ ...block, columns: INDUSTRY_COMPONENTS, idPrefix: 'pkl-dudi' })
  const absence = useNumberCells({ ...block, columns: ABSENCES, idPrefix: 'pkl-absen' })
  // An empty sheet does not count as locked, because `some` is false on an empty list and would
  // otherwise lock it. One editable row is enough to keep the sheet open.
  const isLocked = sheet.rows.length > 0 && !sheet.rows.some(rights.dudi)

  function copyNames(from: NilaiPkl) {
    // Taken from `sheet.all`, not from the rows in view, so colleagues outside the current
    // selection get the names too. The filter drops those the user may not grade, and the message
    // counts only who is left.
    const others = colleaguesOf(sheet.all, from).filter(rights.dudi)
    edits.set(others, () => namesToCopy(from))
    toast.success(`Nama disalin ke ${others.length} siswa di ${from.mitra_nama}`)
  }

  function takeCountedAbsences() {
    // Covers all pages of the sheet. The copied names are the same for every row, but here
    // `countedAbsences` itself is handed over, so that the values are worked out when `edits.set`
    // calls it.
    edits.set(sheet.rows.filter(rights.dudi), countedAbsences)
    toast.success('Ketidakhadiran diisi dari presensi harian PKL')
  }

  const textCell = (row: NilaiPkl) => ({ sheet, row, disabled: !rights.dudi(row) })
  // Makes the cell for either name, for the table as well as the card. The number in the id runs
  // on across pages: with `pages.before` at 20, the third row gets `score-pemilik-23`.
  const name = (field: keyof typeof nameFields, row: NilaiPkl, index: number) => {
    const { word, label, placeholder } = nameFields[field]
    // Receives the row with its edits, so a name that was just typed is what the label shows and
    // what is copied. Rows marked `NO_PARTNER` get no button, as they have no company in common.
    const copy = (edited: NilaiPkl) =>
      row.mitra_nama !== NO_PARTNER && (
        <IconButton
          small
          icon={Copy}
          label={`Salin nama ${word} "${edited[field]}" ke semua siswa di ${row.mitra_nama}`}
          onClick={() => copyNames(edited)}
        />
      )
    return (
      <TextCell
        {...textCell(row)}
        field={field}
        id={`score-${word}-${pages.before + index + 1}`}
        aria-label={`${label} ${row.nama_siswa}`}
        placeholder={placeholder}
        beside={copy}
      />
    )
  }
  const note = (row: NilaiPkl, index: number) => (
    <TextCell
      {...textCell(row)}
      field="catatan_pkl"
      id={`score-cat-${pages.before + index + 1}`}
      aria-label={`Catatan evaluasi ${row.nama_siswa}`}
      placeholder="Catatan..."
    />
  )
  // Goes through `Edited` so that the average follows the scores as they are typed, not just as
  // they were saved.
  const average = (row: NilaiPkl) => (
    <Edited sheet={sheet} row={row} show={(edited) => <Average score={shownAverage(edited)} />} />
  )
  const claimCell = (row: NilaiPkl) => <ClaimCell sheet={sheet} row={row} kind="dudi" onOpen={claim} />

  // `column` is the position in `list`, and the cell function finds its field by it. Therefore
  // `list` must be the same array, in the same order, that was given to `useNumberCells` for
  // `cell`. Without a `short` title the header shows the full one.
  const numbers = (list: readonly { field: string; title: string; short?: string }[], cell: typeof score) =>
    list.map(({ field, title, short = title }, column): SpreadsheetColumn<NilaiPkl> => ({
      key: field,
      header: <span title={title}>{short}</span>,
      align: 'center',
      renderCell: (row, line) => cell(row, line, column),
    }))
  // The `columnGroups` below span these columns by count and in this order: one for the student,
  // two for the company, and so on. Adding, removing or moving a column here needs the matching
  // `colSpan` changed there.
  const columns: SpreadsheetColumn<NilaiPkl>[] = [
    {
      key: 'siswa',
      header: 'Siswa',
      freeze: 'left',
      freezeOffset: 0,
      minWidth: 260,
      maxWidth: 260,
      renderCell: (row) => (
        <>
          <StudentName row={row} />
          {claimCell(row)}
        </>
      ),
    },
    {
      key: 'pemilik',
      header: 'Mitra & Pimpinan',
      minWidth: 170,
      maxWidth: 170,
      renderCell: (row, index) => (
        <>
          <PartnerName row={row} />
          {name('penanggung_jawab_nama', row, index)}
        </>
      ),
    },
    {
      key: 'instruktur',
      header: 'Instruktur',
      minWidth: 150,
      renderCell: (row, index) => name('instruktur_nama', row, index),
    },
    ...numbers(INDUSTRY_COMPONENTS, score),
    { key: 'rata', header: 'Rata DUDI', align: 'center', renderCell: average },
    { key: 'catatan', header: 'Catatan', minWidth: 200, renderCell: note },
    ...numbers(ABSENCES, absence),
    { key: 'aksi', header: 'Aksi', renderCell: (row) => <ClearCell sheet={sheet} row={row} kind="dudi" /> },
  ]

  // The spans divide a row of six: 3 puts two scores side by side, 2 puts three absence counts.
  const card = (row: NilaiPkl, index: number) => (
    <>
      <CardField label="Pimpinan DUDI">{name('penanggung_jawab_nama', row, index)}</CardField>
      <CardField label="Instruktur">{name('instruktur_nama', row, index)}</CardField>
      {INDUSTRY_COMPONENTS.map(({ field, title }, column) => (
        <CardField key={field} label={title} span={3}>
          {score(row, index, column)}
        </CardField>
      ))}
      {ABSENCES.map(({ field, title }, column) => (
        <CardField key={field} label={`${title} (hari)`} span={2}>
          {absence(row, index, column)}
        </CardField>
      ))}
      <CardField label="Catatan">{note(row, index)}</CardField>
      <div className="col-span-6 flex items-center gap-2">
        <span className="grow">Rata DUDI: {average(row)}</span>
        {claimCell(row)}
        <ClearCell sheet={sheet} row={row} kind="dudi" />
      </div>
    </>
  )

  return (
    <>
      <GradeBoard
        {...{ sheet, pages, isLocked, columns, card }}
        kind="dudi"
        columnGroups={[
          { key: 'siswa', title: 'Peserta' },
          { key: 'dudi', title: 'Tempat PKL', colSpan: 2 },
          { key: 'hard', title: 'Hard Skill', colSpan: 3 },
          { key: 'soft', title: 'Soft Skill', colSpan: 5 },
          { key: 'hasil', title: 'Hasil', colSpan: 2 },
          { key: 'absen', title: 'Ketidakhadiran', colSpan: 4 },
        ]}
        tools={
          !isLocked && (
            <AppButton variant="outline" size="sm" disabled={!sheet.rows.length} onClick={takeCountedAbsences}>
              <CalendarSync aria-hidden /> Sinkron Presensi
            </AppButton>
          )
        }
      />
      <OnDemand>{claimed && <PklSanggahModal student={claimed} onClose={() => claim(undefined)} />}</OnDemand>
    </>
  )
}

/**
 * Only null is shown faint. An average of 0 is a real result and keeps the strong colour.
 */
const Average = ({ score }: { score: number | null }) => (
  <b className={score === null ? 'text-faint' : 'text-blue-ink'}>{scoreText(score)}</b>
)
