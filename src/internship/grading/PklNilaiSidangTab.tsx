/*
 * Builds the examination sheet: who examines each student, the scores, the signature and the
 * resulting final grade, as table columns and as cards from the same cell functions. Two
 * conditions govern a row: `isExaminable` says whether an examination applies to it, and `rights`
 * says what this user may do with it. Names and scores are written to `sheet.edits` and read back
 * through `Edited`, so the cells show unsaved input. Naming an examiner goes through `assign`,
 * which keeps name and id in step, for one row or for many. The claim, the wheel and the printed
 * minutes share one dialog state.
 */
import { Dices, FileText, Printer } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import type { SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { ClaimCell, ClearCell, Edited, PartnerName, StudentName, TextCell, useNumberCells } from './cells'
import { CardField, GradeBoard, usePages } from './GradeBoard'
import { PengujiInput } from './PengujiInput'
import { evaluateSidangScore, getPklExemption, scoreText, shownAverage, SIDANG_ASPECTS, type NilaiPkl } from './rules'
import { tellUnprinted } from './state'
import type { GradeSheet } from './useGradeSheet'
import { useStudentSignatures } from './useStudentSignatures'

const PklSidangCetakModal = lazy(() => import('@/internship/papers/PklSidangCetakModal'))
const PklSanggahModal = lazy(() => import('./PklSanggahModal'))
const SpinSiswaModal = lazy(() => import('./SpinSiswaModal'))

/**
 * The report is scored in the same grid as the aspects but has no `weight`, which is why the
 * column header tests for that key first. This array feeds both `useNumberCells` and the
 * rendering, so a position in it means the same field in each.
 */
const scores = [...SIDANG_ASPECTS, { field: 'nilai_laporan', title: 'Nilai Laporan' }] as const

/** The sheet of the examination, at which a teacher hears each intern present their report. */
export default function PklNilaiSidangTab({ sheet, tahunPelajaran }: { sheet: GradeSheet; tahunPelajaran: string }) {
  const { edits, rights, isCompositeMode, isExaminable } = sheet
  const pages = usePages(sheet.rows)
  // One state for three dialogs, so at most one is open. A string names the wheel or the minutes,
  // and an object is the student whose claim is shown.
  const [dialog, open] = useState<'spin' | 'print' | NilaiPkl>()
  const close = () => open(undefined)
  // Only rows the user oversees get the field with the teacher list, so the list is not requested
  // for others.
  const teachers = useGuruOptions({ enabled: rights.isOverseer })
  // Governs scores, note and signature. The examiner's name follows another right,
  // `rights.oversees`, so someone may assign the examiner of a row without being able to score it.
  const isOpen = (row: NilaiPkl) => isExaminable(row) && rights.sidang(row)
  const score = useNumberCells({ sheet, rows: pages.rows, columns: scores, idPrefix: 'pkl-sidang', isOpen })
  const signatures = useStudentSignatures(sheet.period)

  /** A name typed by hand never keeps another teacher's id. Of two who bear it, one is chosen from the list. */
  function assign(rows: NilaiPkl[], penguji_nama: string, id?: string) {
    // The match is exact, including case. The first two hits suffice to tell a unique name from a
    // shared one.
    const [teacher, namesake] = teachers.rawList.filter(({ nama_guru }) => nama_guru === penguji_nama)
    // A given id wins. Otherwise one match yields that teacher's id, while two matches or none
    // yield null. While a name is typed letter by letter the id thus stays null until the text
    // equals exactly one teacher's name.
    const penguji_id = id ?? (namesake ? null : teacher?.id) ?? null
    // Both fields are written together, so an old id cannot remain beside a new name.
    edits.set(rows, () => ({ penguji_nama, penguji_id }))
  }

  // Wraps a renderer so that it receives the row with its edits in place of the row as loaded.
  const edited = (show: (row: NilaiPkl) => ReactNode) => (row: NilaiPkl) => <Edited {...{ sheet, row, show }} />
  // Overseers get the input, everyone else the plain name. Inside `edited`, `row` is still the row
  // as loaded, while `penguji_nama` and `penguji_id` include the edits.
  const examiner = (row: NilaiPkl, index: number) =>
    rights.oversees(row) ? (
      edited(({ penguji_nama, penguji_id }) => (
        <PengujiInput
          id={`score-penguji-${pages.before + index + 1}`}
          aria-label={`Nama penguji ${row.nama_siswa}`}
          placeholder="Ketik / pilih guru..."
          disabled={!isExaminable(row)}
          value={penguji_nama}
          guruList={teachers.rawList}
          isLoadingGuru={teachers.isLoading}
          onChange={(name) => assign([row], name)}
          onSelectGuru={({ nama_guru, id }) => assign([row], nama_guru, id)}
          onApplyToAll={(name, before) => {
            // Read at the moment of the click, since the other rows may have been edited after
            // this cell was last rendered.
            const typed = edits.store.getState()
            const asShown = (one: NilaiPkl) => ({ ...one, ...typed[one.siswa_pkl_id]?.edit })
            // Two former names are accepted. If "Ani" is saved and an unsaved edit made it "Budi",
            // entering the field again gives `before` as "Budi", though colleagues may still bear
            // "Ani". Rows without an examiner or without any score are taken whatever their name;
            // a row with scores is taken only if this one has scores too and the other's name is
            // one of the two.
            const isMeant = sharesExaminer(asShown(row), [before, row.penguji_nama])
            // Searches all pages of the sheet. The row itself is included without the name test,
            // so the typed name is stored there in any case.
            const others = sheet.rows.filter(
              (one) => isExaminable(one) && rights.oversees(one) && (one === row || isMeant(asShown(one))),
            )
            // If the name is still the one in this row, its id goes along, so a teacher picked
            // among namesakes stays the chosen one for all. A null id becomes undefined, which
            // lets `assign` look the name up.
            assign(others, name, (name === penguji_nama && penguji_id) || undefined)
          }}
        />
      ))(row)
    ) : (
      <span className="block truncate px-2 py-1">{row.penguji_nama || '-'}</span>
    )
  const note = (row: NilaiPkl) => (
    <TextCell
      {...{ sheet, row }}
      field="catatan_sidang"
      aria-label={`Catatan sidang ${row.nama_siswa}`}
      placeholder="Catatan..."
      disabled={!isOpen(row)}
    />
  )
  const industry = edited((row) => scoreText(shownAverage(row)))
  const examination = edited(({ nilai_sidang }) => <b>{scoreText(nilai_sidang)}</b>)
  // The prop takes the answer for this row, not the setting of the whole sheet, so a student who
  // cannot be examined is labelled as graded by the company alone.
  const final = edited((row) => <FinalScore row={row} isCompositeMode={isExaminable(row)} />)
  const claim = (row: NilaiPkl) => <ClaimCell sheet={sheet} row={row} kind="sidang" onOpen={open} />
  const clear = (row: NilaiPkl) => isExaminable(row) && <ClearCell sheet={sheet} row={row} kind="sidang" />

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
          <div className="flex items-center justify-between gap-1 *:first:min-w-0">
            <PartnerName row={row} />
            <Portfolio row={row} />
            {claim(row)}
          </div>
        </>
      ),
    },
    { key: 'dudi', header: 'Rata DUDI', headerClassName: '', align: 'center', renderCell: industry },
    { key: 'penguji', header: 'Penguji', minWidth: 170, maxWidth: 200, renderCell: examiner },
    ...scores.map((aspect, column): SpreadsheetColumn<NilaiPkl> => ({
      key: aspect.field,
      header: aspect.title.replace('/', '/ '),
      subHeader: 'weight' in aspect && `${aspect.weight}%`,
      headerClassName: 'text-xs',
      align: 'center',
      // `column` indexes `scores`, the same array the number cells were built with.
      renderCell: (row, line) => score(row, line, column),
    })),
    { key: 'sidang', header: 'Sidang', align: 'center', renderCell: examination },
    { key: 'akhir', header: 'Nilai Akhir', align: 'center', renderCell: final },
    { key: 'ttd', header: 'TTD Siswa', align: 'center', renderCell: (row) => signatures.cell(row, isOpen(row)) },
    { key: 'catatan', header: 'Catatan', minWidth: 200, renderCell: note },
    { key: 'aksi', header: 'Aksi', renderCell: clear },
  ]

  // The cells are called with the same `index` as in the table, so ids and positions agree in both
  // layouts.
  const card = (row: NilaiPkl, index: number) => (
    <>
      <CardField label="Penguji">{examiner(row, index)}</CardField>
      {scores.map(({ field, title }, column) => (
        <CardField key={field} label={title} span={3}>
          {score(row, index, column)}
        </CardField>
      ))}
      <div className="col-span-3 self-end text-sm">
        Rata DUDI: {industry(row)}
        <br />
        Sidang: {examination(row)}
      </div>
      <CardField label="Catatan">{note(row)}</CardField>
      <div className="col-span-6 flex flex-wrap items-center gap-2">
        <span className="mr-auto text-center">{final(row)}</span>
        <Portfolio row={row} />
        {claim(row)}
        {signatures.cell(row, isOpen(row))}
        {clear(row)}
      </div>
    </>
  )

  // The warning waits for `sheet.isRead`, so it does not appear before the sheet has been read.
  // Without composite mode the board is locked even when it has no rows; otherwise an empty sheet
  // stays unlocked.
  return (
    <>
      {!isCompositeMode && sheet.isRead && (
        <AppAlert variant="warning">
          <b>Mode DUDI 100% Aktif.</b> Nilai sidang & laporan tidak mempengaruhi nilai akhir dan terkunci dari
          pengeditan.
        </AppAlert>
      )}
      <GradeBoard
        {...{ sheet, pages, columns, card }}
        kind="sidang"
        isLocked={!isCompositeMode || (sheet.rows.length > 0 && !sheet.rows.some(rights.sidang))}
        columnGroups={[]}
        tools={
          <>
            <AppButton
              variant="outline"
              size="sm"
              title="Buka Roda Pengacak Siswa (Spin Siswa)"
              onClick={() => open('spin')}
            >
              <Dices aria-hidden /> Spin Siswa
            </AppButton>
            <AppButton
              variant="outline"
              size="sm"
              title="Cetak Berita Acara Sidang PKL"
              onClick={() => {
                // Runs before the dialog opens, because the minutes are given `sheet.rows` and
                // `sheet.grades` but not the edits.
                tellUnprinted(edits)
                open('print')
              }}
            >
              <Printer aria-hidden /> Berita Acara
            </AppButton>
          </>
        }
      />
      <OnDemand>
        {signatures.pad}
        {dialog === 'spin' && (
          <SpinSiswaModal students={sheet.rows.filter((row) => !getPklExemption(row).exempted)} onClose={close} />
        )}
        {dialog === 'print' && (
          <PklSidangCetakModal
            rows={sheet.rows}
            grades={sheet.grades}
            tahunPelajaran={tahunPelajaran}
            onClose={close}
          />
        )}
        {typeof dialog === 'object' && <PklSanggahModal student={dialog} onClose={close} />}
      </OnDemand>
    </>
  )
}

/** Also while a score is missing: the report may be handed in again days later. */
const isExamined = (row: NilaiPkl) => evaluateSidangScore(row).filledAspectsCount > 0

/**
 * Whoever has been examined keeps that name: it is on the minutes. It is corrected at one of those who share it, where
 * `names` stood before.
 */
const sharesExaminer = (corrected: NilaiPkl, names: string[]) => (one: NilaiPkl) =>
  !one.penguji_nama || !isExamined(one) || (isExamined(corrected) && names.includes(one.penguji_nama))

function FinalScore({ row, isCompositeMode }: { row: NilaiPkl; isCompositeMode: boolean }) {
  // Shown only while the predicate is "-". A `nilai_sidang` of 0 or null both give "DUDI" here,
  // and any other score gives "Gabungan".
  const basis = !isCompositeMode ? '100% DUDI' : row.nilai_sidang ? 'Gabungan' : 'DUDI'
  return (
    <>
      <b className="block">{scoreText(row.nilai_akhir_pkl)}</b>
      <Badge>{row.predikat_pkl === '-' ? basis : row.predikat_pkl}</Badge>
    </>
  )
}

/**
 * A value that `isSafeLink` does not accept renders nothing. With `noreferrer` the opened page
 * gets neither the referring address nor a handle on this window.
 */
const Portfolio = ({ row: { file_portofolio, nama_siswa } }: { row: NilaiPkl }) =>
  isSafeLink(file_portofolio) && (
    <a
      href={resolveMediaUrl(file_portofolio)}
      target="_blank"
      rel="noreferrer"
      aria-label={`Buka laporan ${nama_siswa}`}
      title="Buka laporan"
    >
      <FileText className="size-4 text-work-ink" aria-hidden />
    </a>
  )
