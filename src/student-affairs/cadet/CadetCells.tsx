/*
 * Draws the cells of the cadet grade sheet. The cells keep no values of their own: they read the
 * working values from the sheet and hand every edit back to it. Fields that can be typed in share
 * one hook for their id, value, keys and pasting. The final grade, the letter and the automatic
 * description are worked out from the working values, so they follow the typing before anything is
 * saved.
 */
import clsx from 'clsx'
import { Award, CopyPlus } from 'lucide-react'
import type { ClipboardEvent, KeyboardEvent } from 'react'

import { formatDecimal } from '@/core/format'
import { percentText } from '@/core/percent'
import { isWrittenForEach, replaceTexts } from '@/grades/entry/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { SpreadsheetCellInput } from '@/ui/data/SpreadsheetCellInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import {
  cellFault,
  descriptionOf,
  GRID_COLUMNS,
  gradeOf,
  storedValue,
  typedScore,
  type GridColumn,
  type KetarunaanNilaiRow,
  type Pillar,
} from './scores'
import { GRID_ID, useRowValue, type CadetSheet } from './useCadetSheet'

type Props = { sheet: CadetSheet; row: KetarunaanNilaiRow }
type Field = HTMLInputElement | HTMLTextAreaElement

/**
 * An attendance line appears when at least one session was counted. The `!!` matters: a bare 0
 * would be drawn as text. The percentage comes from its own field and is not worked out from the
 * two counts; a missing one shows as 0.
 */
export const CadetName = ({ row: { nama_siswa, nis, presensi } }: Pick<Props, 'row'>) => (
  <>
    <p className="truncate font-medium" title={nama_siswa}>
      {nama_siswa}
    </p>
    <p className="flex flex-wrap gap-x-2 text-2xs text-muted *:whitespace-nowrap">
      <span>NIS: {nis || '-'}</span>
      {!!presensi?.total_sesi_disiplin && (
        <span title="Kehadiran Upacara, Ketarunaan & Apel Sore">
          Disiplin: {presensi.hadir_disiplin}/{presensi.total_sesi_disiplin} (
          {percentText(presensi.persen_disiplin ?? 0)})
        </span>
      )}
      {!!presensi?.total_sesi_duha && (
        <span title="Kehadiran Pembiasaan Dhuha Jum'at">
          Dhuha: {presensi.hadir_duha}/{presensi.total_sesi_duha} ({percentText(presensi.persen_duha ?? 0)})
        </span>
      )}
    </p>
  </>
)

export const CertificateButton = ({ row, onClick }: Pick<Props, 'row'> & { onClick: () => void }) => (
  <AppButton
    variant="ghost"
    size="xs"
    title="Pratinjau & Cetak Sertifikat Ketarunaan"
    aria-label={`Sertifikat ${row.nama_siswa}`}
    onClick={onClick}
  >
    <Award aria-hidden /> Sertifikat
  </AppButton>
)

/** What ties a field to its place in the sheet. */
function useCell({ sheet, row, index }: Props & { index: number }, column: GridColumn) {
  const id = row.siswa_id
  // Row and column as counted in the sheet, both from 0. Moving by keys and pasting start from
  // this place, and it also forms the id: the fourth row in the first column ends in -3-0. The
  // header above the table reads the place back from that id, so the two must keep the same form.
  const place: [number, number] = [index, GRID_COLUMNS.indexOf(column)]
  // Reads the text the sheet holds for this cell, which may differ from what is stored in `row`.
  const value = useRowValue(sheet, id, () => sheet.textOf(id, column))
  const isChanged = useRowValue(sheet, id, () => sheet.isChanged(id, column))
  return {
    id: `${GRID_ID}-${place.join('-')}`,
    value,
    disabled: sheet.isReadOnly,
    readOnly: sheet.isReadOnly,
    className: clsx(isChanged && 'changed'),
    // The sheet decides what a key does; the cell adds just its own place.
    onKeyDown: (event: KeyboardEvent<Field>) => sheet.move(event, place),
    onPaste: (event: ClipboardEvent<Field>) => sheet.paste(event, place),
  }
}

/** The small square of a spreadsheet's active cell. The other cells have none: each would be painted apart. */
const handle =
  'focus-within:relative focus-within:after:absolute focus-within:after:-right-0.5 focus-within:after:-bottom-0.5 focus-within:after:size-1.5 focus-within:after:bg-focus'

/**
 * The fault is worked out from the text now in the cell and shown beside it, so a wrong entry
 * stays visible for correction. `saved` is the stored score and does not change with typing.
 */
export function ScoreCell({ pillar, ...props }: Props & { index: number; pillar: Pillar }) {
  const { sheet, row } = props
  const cell = useCell(props, pillar)
  return (
    <div className={handle}>
      <SpreadsheetCellInput
        {...cell}
        fault={cellFault(pillar, cell.value)}
        saved={storedValue(row, pillar)}
        kind="decimal"
        kkmThreshold={56}
        aria-label={`${pillar.toUpperCase()} ${row.nama_siswa}`}
        onChange={(text) => sheet.set([{ row: row.siswa_id, column: pillar, value: typedScore(text) }])}
      />
    </div>
  )
}

/**
 * Works out the grade from the sheet's current values and hands back one part of it, so a cell
 * depends on a single plain value and not on a new object each time.
 */
const useGrade = <Part extends 'final' | 'letter' | 'autoNarasi'>({ sheet, row }: Props, part: Part) =>
  useRowValue(sheet, row.siswa_id, () => gradeOf(sheet.valuesOf(row), sheet.skema)[part])

/**
 * A letter other than these three gets the red look.
 */
const letterLooks: Record<string, BadgeVariant> = { A: 'green', B: 'blue', C: 'amber' }

/**
 * Takes a finished letter, so the correction dialog can use it without a sheet. '-' means there is
 * no letter yet and gets no badge.
 */
export const Predicate = ({ letter }: { letter: string }) =>
  letter === '-' ? (
    <span className="text-faint">-</span>
  ) : (
    <Badge variant={letterLooks[letter] ?? 'red'}>{letter}</Badge>
  )

export const PredicateCell = (props: Props) => <Predicate letter={useGrade(props, 'letter')} />

/**
 * A final grade of 0 is drawn as '-', the same as none.
 */
export function FinalCell(props: Props) {
  const final = useGrade(props, 'final')
  return (
    <span className="font-semibold whitespace-nowrap tabular-nums">
      {final ? formatDecimal(final) : <span className="text-faint">-</span>}{' '}
      <i
        className="text-2xs font-normal text-muted"
        title="Nilai rapor dihitung otomatis dari 4 pilar ketarunaan sesuai bobot"
      >
        fx
      </i>
    </span>
  )
}

/**
 * The placeholder shows the text kept for the report, or the automatic one if that is empty, so an
 * empty field still tells what there is.
 */
export function DescriptionCell(props: Props & { index: number }) {
  const { sheet, row } = props
  // The class is taken out of the spread props because the textarea has to join it to its own long
  // list.
  const { className, ...cell } = useCell(props, 'deskripsi_cp')
  const autoNarasi = useGrade(props, 'autoNarasi')
  const confirm = useConfirm()
  async function copyToAll() {
    // Looks at every other cadet in the sheet, including those hidden by the search. The own row
    // is told apart by identity, so `row` has to be the same object that is in `sheet.rows`.
    const others = sheet.rows.filter((one) => one !== row).map((one) => sheet.textOf(one.siswa_id, 'deskripsi_cp'))
    // The question comes up just when the other texts look written one by one; otherwise the copy
    // goes ahead at once.
    if (isWrittenForEach(others) && !(await confirm(replaceTexts))) return
    // One text, made from this cadet's values as they stand now, goes to everyone.
    sheet.setAll('deskripsi_cp', descriptionOf(row, sheet.valuesOf(row), sheet.skema))
  }
  return (
    <div className="flex items-center gap-1">
      <div className={`grow ${handle}`}>
        <textarea
          {...cell}
          rows={1}
          wrap="off"
          title={cell.value}
          aria-label={`Deskripsi ${row.nama_siswa}`}
          placeholder={row.deskripsi_rapor || autoNarasi}
          className={`block h-cell w-full resize-none content-center overflow-hidden rounded-sm px-2 text-sm outline-offset-0 contain-strict placeholder:text-faint disabled:text-muted ${className}`}
          onChange={({ target }) => sheet.set([{ row: row.siswa_id, column: 'deskripsi_cp', value: target.value }])}
        />
      </div>
      {!sheet.isReadOnly && (
        <IconButton
          small
          label={`Salin CP ${row.nama_siswa} ke semua taruna`}
          title="Salin CP ini ke semua taruna"
          icon={CopyPlus}
          onClick={() => void copyToAll()}
        />
      )}
    </div>
  )
}
