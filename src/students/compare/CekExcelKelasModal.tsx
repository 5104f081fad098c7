/*
 * Lets the user choose a class, paste rows from a spreadsheet and see how they differ from the
 * stored students. The pasted text is parsed into rows, the class is fetched as a whole, and once
 * both exist they are matched into one comparison. That comparison feeds the result table and the
 * exported report alike, so the two agree. Nothing derived is kept in state: a change of class,
 * text, column order or the case option leads to a new comparison.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardPaste, Download } from 'lucide-react'
import { useDeferredValue, useMemo, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useWrite } from '@/core/cache'
import { KelasSelect } from '@/pickers/selects'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'
import { siswaQueries } from '@/students/queries'
import { sitsInClass } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { CompareResults } from './CompareResults'
import { reportName, reportSheet } from './report'
import {
  COLUMN_ORDER_OPTIONS,
  matchExcelRowsToSiswa,
  parsePastedSiswaRows,
  type ColumnOrder,
  type ParsedSiswaPaste,
} from './rules'

type Props = {
  /** The class to begin with. */
  kelasId?: string
  /** A homeroom teacher compares no other class. */
  isClassFixed?: boolean
  canEdit: boolean
  onClose: () => void
}

/** Holds a class list from any spreadsheet against the students that the school has for the class. */
export default function CekExcelKelasModal({ kelasId: first = '', isClassFixed, canEdit, onClose }: Props) {
  // The prop gives just the starting value; a later change of it does not move an open dialog to
  // another class.
  const [kelasId, setKelas] = useState(first)
  const [text, setText] = useState('')
  const [order, setOrder] = useState<ColumnOrder>('NIS_NISN_NAMA')
  const [ignoreCaseNama, setIgnoreCase] = useState(true)
  // The word `Kelas` stands in while the options are loading or no class is chosen, so the report
  // has a title and a file name either way.
  const className = useKelasOptions().rawList.find(({ id }) => id === kelasId)?.nama_kelas ?? 'Kelas'
  // No request goes out until a class is chosen. With a `staleTime` of zero, cached students count
  // as outdated at once, so opening the dialog again fetches them anew.
  const students = useQuery({
    ...siswaQueries.whole({ kelas_id: kelasId }),
    // Newcomers' lists are checked before their first day.
    select: (all) => all.filter(sitsInClass),
    enabled: !!kelasId,
    staleTime: 0,
  })

  // Parsing and matching follow the deferred text, so typing in the field stays responsive while a
  // long list is compared. For a moment the results may belong to the text before the last change.
  const pasted = useDeferredValue(text)
  const paste = useMemo(() => parsePastedSiswaRows(pasted, order), [pasted, order])
  // This is falsy until the students have arrived and at least one row was read, and the footer
  // offers the export under the same condition.
  const comparison = useMemo(
    () =>
      students.data && paste.rows.length > 0 && matchExcelRowsToSiswa(paste.rows, students.data, { ignoreCaseNama }),
    [paste, students.data, ignoreCaseNama],
  )
  // The comparison is handed over as the argument of the write, so the workbook holds the results
  // that were on screen at the click.
  const report = useWrite(
    ({ results, summary }: ReturnType<typeof matchExcelRowsToSiswa>) =>
      saveWorkbook([reportSheet(className, results, summary)], reportName(className)),
    [],
    { done: 'Laporan hasil perbandingan berhasil diekspor.', failed: 'Gagal mengekspor laporan.' },
  )

  // The order of the checks matters. A finished comparison wins; next comes text without usable
  // rows, which is reported even before a class is chosen. If rows exist but the students do not,
  // the query shows its own state. What remains is an empty field or a missing class.
  function outcome() {
    // The key remounts the results for another class, which drops the ticked students and the open
    // tab. An edit of the text keeps both.
    if (comparison) return <CompareResults key={kelasId} {...comparison} canEdit={canEdit} />
    if (pasted && !paste.rows.length) {
      return <AppAlert variant="warning">Tidak ada baris berisi NIS, NISN, atau nama pada teks yang ditempel.</AppAlert>
    }
    if (kelasId && pasted) return <Reading query={students} name="Siswa kelas" />
    return (
      <Notice
        icon={ClipboardPaste}
        title={kelasId ? 'Tempel daftar siswa dari Excel' : 'Pilih kelas yang dibandingkan'}
      />
    )
  }
  return (
    <Modal title="Cek Data Kelas dengan Excel" size="6xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-3">
        <div className="grid gap-x-4 gap-y-3 md:grid-cols-[17rem_1fr]">
          <div className="grid content-start gap-2">
            <FieldFrame label="Kelas">
              <KelasSelect value={kelasId} disabled={isClassFixed} onValueChange={setKelas} />
            </FieldFrame>
            <FieldFrame label="Urutan Kolom">
              <Select
                options={COLUMN_ORDER_OPTIONS}
                value={paste.detectedOrder ?? order}
                disabled={paste.headerDetected}
                onChange={setOrder}
              />
            </FieldFrame>
            <Checkbox label="Abaikan huruf besar/kecil nama" checked={ignoreCaseNama} onCheckedChange={setIgnoreCase} />
          </div>
          <FieldFrame label="Data dari Excel" hint={paste.rows.length > 0 && factsOf(paste)}>
            <Textarea
              rows={6}
              wrap="off"
              spellCheck={false}
              placeholder="Salin kolom NIS, NISN, dan nama dari Excel, lalu tempel di sini. Baris judul boleh ikut."
              value={text}
              onChange={({ target }) => setText(target.value)}
            />
          </FieldFrame>
        </div>
        {outcome()}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        {comparison && (
          <AppButton isLoading={report.isPending} onClick={() => report.mutate(comparison)}>
            {!report.isPending && <Download aria-hidden />} Ekspor Laporan
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

/**
 * The keys must cover each delimiter that the parser can report, or the hint would read
 * `undefined`.
 */
const delimiters = { TAB: 'tab', SEMICOLON: 'titik koma', COMMA: 'koma' }

/** How the paste was understood. */
const factsOf = ({ rows, delimiter, headerDetected, skippedNoColumn, skippedEmptyRows }: ParsedSiswaPaste) =>
  [
    `${rows.length} baris terbaca`,
    `pemisah ${delimiters[delimiter]}`,
    headerDetected && 'kolom mengikuti baris judul',
    skippedNoColumn && 'kolom nomor urut dilewati',
    skippedEmptyRows > 0 && `${skippedEmptyRows} baris kosong dilewati`,
  ]
    .filter(Boolean)
    .join(' • ')
