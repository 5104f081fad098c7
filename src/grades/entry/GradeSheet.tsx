/*
 * Reads the students of a class and their grades in one subject, and puts the editable sheet
 * around them. GradeSheet joins the two queries into rows; OpenSheet holds the entry mode and the
 * open dialog. The `sheet` object from useInputNilaiSheet is shared by the grid, the pass mark,
 * the file tools and the compare dialog, so all of them work on the same entries. Whether anything
 * is unsaved is derived from those entries and reported upwards through onUnsavedChange.
 */
import { ClipboardCopy, FileDown, FileOutput, GitCompareArrows, ListChecks } from 'lucide-react'
import { lazy, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { useLiveQuery } from '@/core/live'
import { toastWarning } from '@/core/toasts'
import { raporQueries } from '@/grades/queries'
import type { NilaiRapor, SheetKey } from '@/grades/rules'
import { siswaQueries } from '@/students/queries'
import { AppInput } from '@/ui/controls/AppInput'
import { FileButton } from '@/ui/controls/FileButton'
import { Select } from '@/ui/controls/Select'
import { ListTools } from '@/ui/data/ListTools'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Toolbar } from '@/ui/frame/Page'

import { buildSheetRows, sheetAsText, type EntryMode } from './rules'
import { ScoreGridTable } from './ScoreGridTable'
import { useInputNilaiSheet, type NilaiSheet } from './useInputNilaiSheet'
import { useSheetFiles, type SheetNames } from './useSheetFiles'

/**
 * Both dialogs are loaded when first opened, which needs each of them to be the default export of
 * its module.
 */
const ExcelCompareNilaiModal = lazy(() => import('./ExcelCompareNilaiModal'))
const MonitoringMapelRombelModal = lazy(() => import('./MonitoringMapelRombelModal'))

type Props = {
  sheetKey: SheetKey
  kkm: number | null
  names: SheetNames
  /** Whether it is the present semester's. */
  isRunning: boolean
  /** Given where the user may only look. */
  readOnlyReason?: string
  onUnsavedChange: (isUnsaved: boolean) => void
}

/** One class's grades in one subject. Nothing can be typed or saved until students and grades have both been read. */
export function GradeSheet({ isRunning, ...props }: Props) {
  // The students do not depend on the subject, so mapel_id is taken out. `period` keeps the rest
  // of the key, which narrows the query for an earlier semester; the running one asks for status
  // AKTIF instead.
  const { mapel_id: _, kelas_id, ...period } = props.sheetKey
  // An earlier semester had other students in this class.
  const students = useLiveQuery(siswaQueries.whole({ kelas_id, ...(isRunning ? { status: 'AKTIF' } : period) }))
  // Saving sends whole rows, so what a colleague or a test has written meanwhile must be here.
  const grades = useLiveQuery({ ...raporQueries.sheet(props.sheetKey), staleTime: 0 })
  // Stays undefined until both reads have data. An empty list counts as data, so a class without
  // grades still gets its sheet. A later read makes new rows for the same OpenSheet, whose state
  // lives on.
  const rows = useMemo(
    () => students.data && grades.data && buildSheetRows(students.data, grades.data),
    [students.data, grades.data],
  )
  // Looks at the rows and not at isError, so the sheet stays open as long as both queries hold
  // data.
  if (!rows) return <Reading query={students.isError ? students : grades} name="Lembar nilai" />
  return <OpenSheet {...props} rows={rows} />
}

/**
 * `as const` keeps the values as the literals that EntryMode expects, instead of plain strings.
 */
const modes = [
  { value: 'sumatif', label: 'Mode Sumatif' },
  { value: 'kategori', label: 'Mode Kategori' },
] as const

function OpenSheet({
  sheetKey,
  kkm,
  names,
  rows,
  readOnlyReason,
  onUnsavedChange,
}: Omit<Props, 'isRunning'> & { rows: NilaiRapor[] }) {
  const [entryMode, setEntryMode] = useState<EntryMode>('sumatif')
  // One state for both dialogs, so at most one is open.
  const [dialog, open] = useState<'compare' | 'monitoring'>()
  const isReadOnly = !!readOnlyReason
  // `rows` are the stored grades, and what is typed is kept apart from them in the sheet's edits.
  // That is why unsaved entries can be counted, and why copying needs both getScores() and `rows`.
  const sheet = useInputNilaiSheet({ sheetKey, kkm, rows, entryMode, isReadOnly, readOnlyReason })
  const files = useSheetFiles(sheetKey, names, sheet)
  const close = () => open(undefined)

  const { edits, changes, faults } = sheet.grid
  // The edits live outside React state and announce themselves through subscribe. The snapshot is
  // a plain boolean, so a second or third typed score does not render this component again by way
  // of this hook. Faults count as well: a sheet whose one entry is an impossible 120 is still
  // unsaved.
  const isUnsaved = useSyncExternalStore(edits.subscribe, () => changes().length + faults().length > 0)
  // Also runs after the first render, and again whenever the handler is a new function, so callers
  // should pass a stable one.
  useEffect(() => onUnsavedChange(isUnsaved), [isUnsaved, onUnsavedChange])

  const tools = (
    <>
      {!isReadOnly && (
        <FileButton
          fileLabel="Berkas nilai"
          accept=".xlsx,.xls"
          isLoading={files.isUploading}
          onPick={(file) => void files.handleUploadSubmit(file)}
        >
          Impor Excel
        </FileButton>
      )}
      <ListTools
        tools={[
          { label: 'Unduh format', icon: FileDown, onClick: () => void files.handleDownloadTemplate() },
          !isReadOnly && { label: 'Bandingkan dari Excel', icon: GitCompareArrows, onClick: () => open('compare') },
          {
            label: 'Salin ke Excel',
            icon: ClipboardCopy,
            // The scores are fetched at the click, so what is typed but not saved is copied too.
            onClick: () => copyScoresToClipboard(sheet.getScores(), entryMode, sheet.rows),
          },
          {
            label: 'Ekspor e-Rapor',
            icon: FileOutput,
            isLoading: files.isExporting,
            onClick: () => void files.handleExportEraporKemendikbud(),
          },
          { label: 'Rincian Mapel', icon: ListChecks, onClick: () => open('monitoring') },
        ]}
      />
    </>
  )
  return (
    <>
      <Toolbar action={tools}>
        <Select
          aria-label="Mode pengisian"
          className="w-44"
          options={modes}
          value={entryMode}
          onChange={setEntryMode}
        />
        <PassMark sheet={sheet} />
      </Toolbar>
      {isReadOnly && (
        <AppAlert size="sm" className="m-2">
          {readOnlyReason}
        </AppAlert>
      )}
      <ScoreGridTable sheet={sheet} />
      <OnDemand>
        {dialog === 'compare' && (
          <ExcelCompareNilaiModal
            scores={sheet.getScores()}
            entryMode={entryMode}
            onApply={sheet.setScores}
            onClose={close}
          />
        )}
        {dialog === 'monitoring' && (
          <MonitoringMapelRombelModal
            kelasId={sheetKey.kelas_id}
            kelasNama={names.nama_kelas}
            tahunPelajaranId={sheetKey.tahun_pelajaran_id}
            tahunPelajaranNama={names.tahun_pelajaran}
            semesterId={sheetKey.semester_id}
            semesterNama={names.semester}
            onClose={close}
          />
        )}
      </OnDemand>
    </>
  )
}

/** Taken over when the field is left: on its way to 75 it holds 7. */
function PassMark({ sheet }: { sheet: NilaiSheet }) {
  // Undefined while nobody types here; the field then shows the sheet's own threshold.
  const [typed, setTyped] = useState<string>()
  function commit() {
    // An emptied field passes NaN on, and "72.5" passes 72. Leaving the field untouched passes
    // nothing.
    if (typed !== undefined) sheet.handleKkmThresholdChange(Number.parseInt(typed, 10))
    // Shows the sheet's threshold again, whatever it made of the entry. After Enter, the commit on
    // leaving the field finds nothing typed and so does not report twice.
    setTyped(undefined)
  }
  return (
    <label
      htmlFor="kkm"
      className="flex items-center gap-2 text-base"
      title="Batas tuntas untuk warna nilai, 40 sampai 95"
    >
      KKM
      <AppInput
        id="kkm"
        inputMode="numeric"
        className="w-14 text-center font-semibold"
        value={typed ?? sheet.kkmThreshold}
        onChange={(event) => setTyped(event.target.value)}
        onBlur={commit}
        onKeyDown={({ key }) => key === 'Enter' && commit()}
      />
    </label>
  )
}

/**
 * `rows` are the scores as they stand on the sheet, `stored` those last read. The number in the
 * message counts all rows, also those without a score.
 */
function copyScoresToClipboard(rows: NilaiRapor[], mode: EntryMode, stored: NilaiRapor[]) {
  if (!rows.length) return void toastWarning('Belum ada data nilai siswa untuk disalin.')
  // Success is announced only once the copy has gone through, as a browser may refuse access to
  // the clipboard.
  copyText(sheetAsText(rows, mode, stored)).then(
    () => toast.success(`Berhasil menyalin ${rows.length} baris nilai ke clipboard format Excel!`, { icon: '📋' }),
    () => toast.error('Gagal menyalin ke clipboard.'),
  )
}
