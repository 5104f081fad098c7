/*
 * Lets a manager correct the pillar scores of a locked class in one table and record why. Typed
 * texts are kept apart from the stored rows, by cadet and pillar, so untouched cells can still
 * take their value from storage. Submitting goes in a fixed order: look for faults, compare with a
 * new reading, then send an item for every cadet with the reason and the choice to lock. The table
 * previews the final grade and letter while typing.
 */
import clsx from 'clsx'
import { memo, useState, type Dispatch, type SetStateAction } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { formatDecimal } from '@/core/format'
import { scoreFault } from '@/grades/entry/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { SpreadsheetCellInput } from '@/ui/data/SpreadsheetCellInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { Badge } from '@/ui/feedback/Badge'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import type { ClassPeriod } from './api'
import { Predicate } from './CadetCells'
import { cadetQueries, latestRows } from './queries'
import {
  gradeItem,
  gradeOf,
  PILLARS,
  storedValue,
  workingValues,
  type GridColumn,
  type KetarunaanNilaiRow,
  type KetarunaanSkema,
} from './scores'
import { useSaveGrades } from './writes'

type Props = { ids: ClassPeriod; rows: KetarunaanNilaiRow[]; skema: KetarunaanSkema; onClose: () => void }
/**
 * Holds just the columns that were typed in. A missing key means untouched, which is not the same
 * as an emptied cell.
 */
type Typed = Partial<Record<GridColumn, string>>

/**
 * Lays the stored scores out as texts by cadet id and then pillar, the shape in which two readings
 * are compared. A score that is not there becomes an empty text, while 0 becomes '0'.
 */
const scoresOf = ({ rows }: Pick<Props, 'rows'>): Record<string, Record<string, string>> =>
  Object.fromEntries(
    rows.map((row) => [
      row.siswa_id,
      Object.fromEntries(PILLARS.map((pillar) => [pillar, String(storedValue(row, pillar) ?? '')])),
    ]),
  )

/** Changes grades that are locked, for a reason that is recorded. What is not typed stays as it is stored. */
export default function ArchiveCorrectionModal({ ids, rows, skema, onClose }: Props) {
  const [typed, setTyped] = useState<Record<string, Typed>>({})
  const [reason, setReason] = useState('')
  const save = useSaveGrades(ids)
  // `theirsAt` words the value now stored at one path, a cadet id followed by a pillar. An empty
  // text reads 'kosong'; '0' is a filled text and is shown as it is. The name comes from the rows
  // this dialog was opened with.
  const { merge, isChecking } = useSharedRecord({ rows }, scoresOf, {
    readAgain: () => readAnew(cadetQueries.grades(ids)),
    theirsAt: (now, [id, pillar]) => {
      const name = rows.find(({ siswa_id }) => siswa_id === id)?.nama_siswa
      return `${pillar?.toUpperCase()} ${name}: ${now[id!]?.[pillar!] || 'kosong'}`
    },
  })
  // Covers the new reading as well as the saving, so neither button can start a second submit in
  // between.
  const isBusy = isChecking || save.isPending
  // A cadet stays in `typed` even after a cell is put back to its old value, so closing still asks
  // then.
  const guard = useDiscardGuard(Object.keys(typed).length > 0, save.isPending)

  async function submit(lock: boolean) {
    // Flattens the faults of all typed cells into one list, where a text without a fault adds
    // nothing. One fault is enough to stop the whole submit.
    const faults = Object.values(typed).flatMap((scores) =>
      Object.values(scores).flatMap((text) => scoreFault(text) ?? []),
    )
    // The fixed id makes a repeated message replace the earlier one instead of piling up.
    if (faults[0]) return void toast.error(faults[0], { id: 'cell-fault' })
    const all = scoresOf({ rows })
    // Lays the typed texts over the full set of stored ones. A cadet who is not in the rows is
    // written to a throwaway object and so has no effect.
    for (const [id, scores] of Object.entries(typed)) Object.assign(all[id] ?? {}, scores)
    const merged = await merge(all)
    // Nothing has been sent at this point, and the dialog stays open with the typed texts in
    // place.
    if (!merged) return
    // Built after the comparison from `latestRows`, not straight from the props, with the typed
    // pillars laid on top. Someone else's change to a pillar that was not typed here is then not
    // undone by an older value.
    const items = latestRows(ids, rows).map((row) =>
      gradeItem(
        row,
        workingValues(row, (column) => typed[row.siswa_id]?.[column]),
      ),
    )
    // Closes on success alone. After a failure the typed texts and the reason are still there for
    // another try.
    save.mutate({ items, lock, reason }, { onSuccess: onClose })
  }

  return (
    <Modal title="Koreksi Arsip Nilai Ketarunaan" size="4xl" onClose={() => guard(onClose)}>
      <AppInput
        label="Alasan koreksi"
        required
        placeholder="Minimal 5 karakter"
        value={reason}
        onChange={({ target }) => setReason(target.value)}
      />
      <div className="mt-3 overflow-x-auto">
        <table className="w-full text-sm [&_:is(td,th)]:px-1.5 [&_:is(td,th)]:py-1">
          <thead className="bg-sunken text-xs text-muted">
            <tr>
              {['No', 'Taruna', ...PILLARS.map((pillar) => pillar.toUpperCase()), 'Akhir', 'Predikat'].map((head) => (
                <th key={head} className="nth-2:text-left">
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          <tbody className="divide-y text-center">
            {rows.map((row, index) => (
              <CadetRow
                key={row.siswa_id}
                no={index + 1}
                row={row}
                skema={skema}
                typed={typed[row.siswa_id]}
                onType={setTyped}
              />
            ))}
          </tbody>
        </table>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isBusy} onClick={() => void submit(false)}>
          Simpan Koreksi
        </AppButton>
        <AppButton isLoading={isBusy} onClick={() => void submit(true)}>
          Koreksi & Kunci
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type RowProps = {
  no: number
  row: KetarunaanNilaiRow
  skema: KetarunaanSkema
  typed?: Typed
  onType: Dispatch<SetStateAction<Record<string, Typed>>>
}

/**
 * Typing replaces the `typed` entry of one cadet, and `setTyped` keeps its identity, so the memo
 * lets the other rows skip drawing. A new inline function passed as a prop would undo that.
 */
const CadetRow = memo(function CadetRow({ no, row, skema, typed, onType }: RowProps) {
  const stored = workingValues(row)
  // A text with a fault counts as not typed here. With 70 stored and a refused text in the cell,
  // the preview goes on calculating with 70, while the cell itself shows the text and its fault.
  const scores = workingValues(row, (column) => (scoreFault(typed?.[column] ?? '') ? undefined : typed?.[column]))
  // Compares values instead of asking whether something was typed, so a cell returned to its
  // stored score takes the mark off the row.
  const isChanged = PILLARS.some((pillar) => scores[pillar] !== stored[pillar])
  const { final, letter } = gradeOf(scores, skema)
  return (
    <tr className={clsx(isChanged && 'bg-warning-soft')}>
      <td>{no}</td>
      <td className="min-w-40 text-left">
        <p className="font-medium">
          {row.nama_siswa} {isChanged && <Badge variant="warning">Diubah</Badge>}
        </p>
        <p className="text-xs text-muted">NIS: {row.nis || '-'}</p>
      </td>
      {PILLARS.map((pillar) => (
        <td key={pillar} className="w-20">
          <SpreadsheetCellInput
            className="border-line-strong"
            aria-label={`Koreksi ${pillar.toUpperCase()} ${row.nama_siswa}`}
            value={typed?.[pillar] ?? storedValue(row, pillar)}
            fault={scoreFault(typed?.[pillar] ?? '')}
            saved={storedValue(row, pillar)}
            onChange={(text) => onType((all) => ({ ...all, [row.siswa_id]: { ...typed, [pillar]: text } }))}
          />
        </td>
      ))}
      <td className="font-semibold">{formatDecimal(final)}</td>
      <td>
        <Predicate letter={letter} />
      </td>
    </tr>
  )
})
