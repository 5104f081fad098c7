/*
 * Leads through four steps from an Excel sheet to stored placements: read the file, settle the
 * companies, correct students and teachers, send. The workbook is matched against the students,
 * partners and teachers already on record, which gives two editable lists, rows and company
 * groups. Both are kept in this component, so going back and forth loses no corrections as long as
 * the workbook stays the same. Marks for students already placed and the figures in the alerts are
 * derived from those lists on each render. Only the last step joins the two lists into items and
 * writes them for the chosen school year.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Building2, FileSpreadsheet, Upload, Users } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useWrite } from '@/core/cache'
import { formatTanggal } from '@/core/dates'
import { firstOf } from '@/core/format'
import { errorText } from '@/core/request'
import { hubinApi } from '@/internship/api'
import { KunjunganStepIndicator } from '@/internship/KunjunganStepIndicator'
import { mitraQueries } from '@/internship/partners/queries'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { siswaQueries } from '@/students/queries'
import { isOffered } from '@/students/rules'
import { isAtWork } from '@/teachers/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { FileDrop } from '@/ui/controls/FileDrop'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Progress } from '@/ui/feedback/Progress'

import { OtherYearAlert } from './fields'
import {
  applyIdukaDecisions,
  groupIdukaRows,
  isUnclear,
  markPlaced,
  matchPlottingRows,
  plottingStats,
  toPlottingItems,
  type IdukaGroup,
  type PlottingImportRow,
  type Student,
} from './plotting'
import { PlacesReview, RowsReview } from './plottingReviews'
import { readPlottingWorkbook, savePlottingTemplate, type PlottingWorkbook } from './plottingSheets'
import { pklQueries, usePembimbingPklOptions } from './queries'
import { placementKinds } from './writes'

/**
 * The ids are the values of `step`. After a successful import the indicator is given 5, which is
 * none of them, so no step is the current one any more.
 */
const steps = [
  { id: 1, label: 'Berkas', icon: FileSpreadsheet },
  { id: 2, label: 'Tempat PKL', icon: Building2 },
  { id: 3, label: 'Siswa & Guru', icon: Users },
  { id: 4, label: 'Impor', icon: Upload },
]

/**
 * The answer may be null or lack a count, so it is read with `?.` and compared with undefined. A
 * `mitra_created` of 0 is still reported.
 */
type Result = Partial<Record<'created' | 'skipped' | 'mitra_created', number>> | null

/** Turns the industry office's plotting sheet into placements. What does not match is shown, to be corrected by hand. */
export default function ImportPlottingPklWizardModal({
  selectedTpFilter,
  onClose,
}: {
  /**
   * Only the starting choice of the year: once the dialog is open, a change of this prop no longer
   * reaches `chosenYear`.
   */
  selectedTpFilter?: string
  onClose: () => void
}) {
  const students = useQuery({
    ...siswaQueries.whole({ limit: 4000 }),
    // A blank NISN or NIS becomes null, so an empty string is not handed to the matching as if it
    // were a number. A student without a class shows "-".
    select: (all) =>
      // A graduate's name is often a pupil's, too.
      all.filter(isOffered({ onlyActive: true })).map(({ id, nisn, nis, nama_siswa, Kelas }): Student => ({
        id,
        nisn: nisn || null,
        nis: nis || null,
        nama_siswa,
        kelas_nama: Kelas?.nama_kelas ?? '-',
      })),
  })
  const partners = useQuery(mitraQueries.whole())
  const teachers = usePembimbingPklOptions()
  // The automatic matching and the choices in step 3 both use this list, so a teacher whom
  // `isAtWork` leaves out is found by neither.
  const supervisors = teachers.rawList.filter(isAtWork)
  const years = useTahunPelajaranOptions()
  const [step, setStep] = useState(1)
  // The workbook read last. `matchedBook` is the one that `matched` and `groups` were made from,
  // and the two are compared by identity to tell whether matching has to run again.
  const [book, setBook] = useState<PlottingWorkbook>()
  const [matchedBook, setMatched] = useState<PlottingWorkbook>()
  // Kept apart from `rows`, which adds the marks for students already placed. Corrections from
  // step 3 are written back here.
  const [matched, setRows] = useState<PlottingImportRow[]>([])
  const [groups, setGroups] = useState<IdukaGroup[]>([])
  // An empty filter counts as no choice: `yearId` then falls to the active year, and failing that
  // to the first option. It stays undefined until there is one of these, which also holds back the
  // read of placements.
  const [chosenYear, chooseYear] = useState(selectedTpFilter)
  // The first of them may be the next one, which was entered ahead.
  const yearId = chosenYear || years.activeYear?.id || years.options[0]?.value

  // Follows `yearId`, so another year chosen in step 4 brings in that year's placements.
  const placements = useQuery({ ...pklQueries.placements('list', { tahun_pelajaran_id: yearId }), enabled: !!yearId })
  // Derived on each render, because the marks depend on the year and must change with it while the
  // corrections stay. During loading the empty list marks nobody, which is why the main button
  // waits for `placements.data`. Step 3 receives these marked rows and its changes go back into
  // `matched`, so `markPlaced` has to cope with rows that already carry a mark.
  const rows = markPlaced(matched, placements.data ?? [])

  // Serves both picking a file and switching the sheet within it; a given `sheet` is what tells
  // them apart in the messages. A failed read does not touch `book`, so the workbook read before
  // stays in use.
  const read = useMutation({
    mutationFn: ({ file, sheet }: { file: File; sheet?: string }) => readPlottingWorkbook(file, sheet),
    // A new workbook object differs from `matchedBook`, so the next press of the button in step 1
    // matches again and replaces the corrections made for the old one.
    onSuccess: (found, { sheet }) => {
      setBook(found)
      toast.success(
        sheet
          ? `Berhasil beralih ke sheet "${found.selectedSheet}" (${found.rows.length} data).`
          : `Berhasil membaca berkas! Ditemukan ${found.rows.length} baris data pada sheet "${found.selectedSheet}".`,
      )
    },
    onError: (error, { sheet }) =>
      toast.error(`${sheet ? 'Gagal membaca sheet' : 'Gagal membaca berkas Excel'}: ${errorText(error)}`),
  })
  // 'mitra' stands beside the placement kinds because an import can create partners as well, as
  // `mitra_created` shows.
  const send = useWrite(hubinApi.importExcelPlotting<Result>, [...placementKinds, 'mitra'], {
    done: ({ message }) => message || 'Impor plotting PKL berhasil disimpan!',
    failed: 'Gagal mengimpor plotting PKL.',
  })
  // Counts as unsaved work from step 2 until the import has succeeded.
  const guard = useDiscardGuard(step > 1 && !send.isSuccess, send.isPending)
  // Computed from the marked rows and the current groups, so alerts, summary and the number on the
  // import button follow each correction and each change of year.
  const stats = plottingStats(rows, groups)

  // Handles the main button on all four steps. Each check that fails shows a toast and returns,
  // which leaves the user on the same step; on step 4 passing the checks sends the import.
  function next() {
    if (step === 1) {
      // Covers both no file picked yet and a sheet without data rows.
      if (!book?.rows.length) return toast.error('Tidak ada baris data untuk dicocokkan.')
      // Who only looks back at the file keeps what was corrected by hand.
      if (book !== matchedBook) {
        // The assertions hold because the button is disabled until students and partners have
        // data. Teachers are not among those conditions: matching goes on with whatever
        // `supervisors` holds.
        setRows(matchPlottingRows(book.rows, students.data!, partners.data!, supervisors))
        // Has to come from the same workbook as the rows, since `applyIdukaDecisions` later brings
        // the two together.
        setGroups(groupIdukaRows(book.rows, partners.data!))
        setMatched(book)
      }
    }
    // False on the other steps, so the check runs only when leaving step 2. `find` gives the first
    // unclear company: with three of them open, the toast names one at a time, and the step is
    // left once none remains.
    const unclear = step === 2 && groups.find(isUnclear)
    if (unclear) return toast.error(`Pilih mitra yang dimaksud untuk ${unclear.iduka_name}, atau buat mitra baru.`)
    if (step < 4) return setStep(step + 1)
    // The decisions about companies are joined to the rows only at sending, so a return to step 2
    // can still change them. Marks, corrections and decisions are thus all taken as they stand at
    // this press.
    const items = toPlottingItems(applyIdukaDecisions(rows, groups))
    // Rows may all have dropped out, for instance when the students are already placed. An empty
    // import is not sent.
    if (!items.length) return toast.error('Tidak ada data penempatan yang valid untuk diimpor.')
    // Sends the year shown in step 4, the same one that the marks in `rows` were made for.
    return send.mutate({ items, tahun_pelajaran_id: yearId })
  }

  // `step` stays 4 after success, so it is `send.isSuccess` that hides the step's summary and the
  // alerts and turns the footer into a single closing button. The success text counts what was
  // left out from the items actually sent: with 30 students in the figures and 27 items in
  // `send.variables`, it reports 3 rows not sent. Rows that could not be read are listed apart, at
  // step 1 and again at step 4.
  return (
    <Modal size={step === 2 || step === 3 ? '6xl' : '2xl'} title="Impor Plotting PKL" onClose={() => guard(onClose)}>
      <div className="grid grid-cols-1 gap-3">
        <KunjunganStepIndicator steps={steps} currentStep={send.isSuccess ? 5 : step} />
        <FailedRead query={students} name="Daftar siswa" />
        <FailedRead query={partners} name="Daftar mitra" />
        <FailedRead query={{ ...teachers, isFetching: false }} name="Daftar guru" />
        <FailedRead query={placements} name="Daftar penempatan" />
        {step === 1 && (
          <>
            <FileDrop
              fileLabel="Berkas plotting"
              accept=".xlsx,.xls"
              file={book?.file}
              title="Pilih atau seret berkas Excel"
              hint="Kolom: NISN, NAMA SISWA, TEMPAT PKL, DURASI PKL, PEMBIMBING SEKOLAH"
              disabled={read.isPending}
              onPick={(file) => read.mutate({ file })}
            />
            {book && (
              <LabelledSelect
                label={`Sheet (${book.rows.length} baris data)`}
                options={book.sheetNames.map((name) => ({ value: name, label: name }))}
                value={book.selectedSheet}
                disabled={read.isPending}
                onChange={(sheet) => read.mutate({ file: book.file, sheet })}
              />
            )}
            <AppButton
              variant="ghost"
              className="w-fit"
              onClick={() => void offerTemplate(savePlottingTemplate, 'Template')}
            >
              <FileSpreadsheet aria-hidden /> Unduh Template
            </AppButton>
          </>
        )}
        {/* From the start: the file is better mended before its rows are. */}
        {step > 1 && !send.isSuccess && stats.placedCount > 0 && (
          <AppAlert variant="info" size="sm">
            {stats.placedCount} siswa sudah ditempatkan pada periode itu dan tidak diimpor lagi. Untuk PKL kedua, tulis
            periodenya lengkap dengan tahun di kolom DURASI PKL, lalu pilih berkasnya kembali.
          </AppAlert>
        )}
        {step > 1 && !send.isSuccess && stats.overCount > 0 && (
          <AppAlert variant="warning" size="sm">
            {stats.overCount} penempatan akan tercatat sudah berakhir. Bila yang dimaksud periode mendatang, tulis
            tahunnya di kolom DURASI PKL, lalu pilih berkasnya kembali.
          </AppAlert>
        )}
        {step > 1 && !send.isSuccess && stats.unsureCount > 0 && (
          <AppAlert variant="warning" size="sm">
            Periode {stats.unsureCount} siswa tidak tertulis lengkap di kolom DURASI PKL, jadi ditentukan otomatis
            (lihat langkah Siswa & Guru). Bila keliru, tulis misalnya "1 Juli - 31 Desember 2026", lalu pilih berkasnya
            kembali.
          </AppAlert>
        )}
        {step > 1 && !send.isSuccess && stats.undecided.length > 0 && (
          <AppAlert variant="warning" size="sm">
            {stats.undecided.length} siswa belum diterima menurut kolom STATUS, tetapi akan ditempatkan juga:{' '}
            {firstOf(stats.undecided, 10)}. Bila tidak jadi, kosongkan siswanya di langkah Siswa & Guru.
          </AppAlert>
        )}
        {step === 2 && <PlacesReview groups={groups} partners={partners.data ?? []} onChange={setGroups} />}
        {step === 3 && (
          <RowsReview rows={rows} students={students.data ?? []} teachers={supervisors} onChange={setRows} />
        )}
        {step === 4 && !send.isSuccess && (
          <>
            <LabelledSelect
              label="Tahun Pelajaran Tujuan"
              options={years.options}
              value={yearId}
              onChange={chooseYear}
            />
            {/* Many offices go on with one sheet, in which the interns of before still stand. */}
            <OtherYearAlert start={stats.latestStart} yearId={yearId} />
            <Facts
              facts={{
                'Siap diimpor': `${stats.readyCount} dari ${stats.totalSiswa} (${stats.percentReady}%)`,
                Periode: `${formatTanggal(stats.firstDay)} s/d ${formatTanggal(stats.lastDay)}`,
                'Siswa tidak cocok': stats.siswaUnmatched,
                'Cocok lewat NISN': stats.siswaMatchedNisn,
                'Cocok lewat cara lain': stats.siswaMatchedOther,
                'Mitra terdaftar': `${stats.idukaExisting} dari ${stats.totalIduka}`,
                'Mitra baru': stats.idukaNew,
                'Dengan pembimbing': stats.guruMatched,
                'Tanpa pembimbing': stats.guruUnmatched,
              }}
            />
            {send.isPending && <Progress value={35} aria-label="Impor" />}
          </>
        )}
        {send.data && (
          <AppAlert variant="success">
            <AppAlertTitle>{send.data.message || 'Impor plotting PKL berhasil disimpan!'}</AppAlertTitle>
            {send.data.data?.mitra_created !== undefined && `${send.data.data.mitra_created} mitra baru dibuat. `}
            {stats.totalSiswa - send.variables.items.length} baris tidak dikirim karena siswa, tempat atau periodenya
            tidak dikenali, atau siswanya sudah ditempatkan.
          </AppAlert>
        )}
        {(step === 1 || step === 4) && !!book?.refused.length && (
          <AppAlert variant="warning" size="sm">
            <AppAlertTitle>{book.refused.length} baris tidak dapat dibaca dan tidak diimpor</AppAlertTitle>
            <ul className="max-h-32 overflow-y-auto">
              {book.refused.map(({ row, message }) => (
                <li key={row}>
                  Baris {row}: {message}
                </li>
              ))}
            </ul>
          </AppAlert>
        )}
      </div>
      <ModalFooter>
        {send.isSuccess ? (
          <AppButton onClick={onClose}>Selesai</AppButton>
        ) : (
          <>
            <AppButton
              variant="outline"
              disabled={send.isPending}
              onClick={step > 1 ? () => setStep(step - 1) : onClose}
            >
              {step > 1 ? 'Kembali' : 'Batal'}
            </AppButton>
            <AppButton
              isLoading={
                read.isPending ||
                send.isPending ||
                students.isLoading ||
                partners.isLoading ||
                teachers.isLoading ||
                placements.isLoading
              }
              disabled={!students.data || !partners.data || (!!yearId && !placements.data)}
              onClick={next}
            >
              {step === 1 ? 'Cocokkan Data' : step < 4 ? 'Lanjut' : `Impor ${stats.readyCount} Penempatan`}
            </AppButton>
          </>
        )}
      </ModalFooter>
    </Modal>
  )
}
