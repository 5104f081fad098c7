/*
 * Walks the user through importing an aSc TimeTables XML file: choose the period and file, map the
 * entities found, confirm, read the report. The step number decides what is rendered, while the
 * modal holds the mappings, so they survive moving between mapping and confirmation. Uploading
 * runs an analysis that saves no timetable; its result seeds the mappings and is sent back with
 * them when the import is executed. Leaving the mapping step passes through a check that can
 * refuse. The target year and semester are worked out on each render from the user's choice and
 * the loaded lists.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { logger } from '@/core/logger'
import { errorText, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { analyzeAscTimetable } from './api'
import { classRefusal } from './classFit'
import { ImportConfirmation, ImportReport } from './ImportSummary'
import { initialMappings, type AscKind, type AscMappings } from './mappings'
import { MappingStep } from './MappingStep'
import { loadAscImportMemory } from './state'
import { useAscImport } from './writes'

/**
 * The two ids are starting values: they are read into state on the first render, and later changes
 * to them have no effect. onSuccessImport fires as soon as the import is stored, while the modal
 * is still open on the report; onClose is separate.
 */
type Props = {
  onClose: () => void
  tahunPelajaranId?: string
  semesterId?: string
  onSuccessImport?: () => void
}

/**
 * Indexed by step - 1, so the order must follow the step numbers: step 2 shows 'Pemetaan data'.
 */
const steps = ['Periode dan berkas', 'Pemetaan data', 'Konfirmasi', 'Hasil impor']
/**
 * A shared toast id makes each message replace the one before it. Without it the loading toast,
 * which does not expire by itself, would stay beside the result.
 */
const progress = { id: 'asc-import' }

/**
 * There is no forward button on step 1: a successful upload is the way on. Going back and changing
 * the period therefore means uploading again, and that rebuilds the mappings from the new
 * analysis.
 */
export default function AscImportWizardModal({ onClose, onSuccessImport, ...given }: Props) {
  const period = useTargetPeriod(given)
  const { year, semester } = period
  const [step, setStep] = useState(1)
  const [tab, setTab] = useState<AscKind>('teachers')
  const [mappings, setMappings] = useState<AscMappings>({ teachers: {}, classes: {}, subjects: {} })
  const execution = useAscImport()
  // The steps in onSuccess replace whatever mappings an earlier upload left, combining the new
  // findings with the remembered choices before step 2 opens.
  const analysing = useMutation({
    mutationFn: (file: File) => analyzeAscTimetable(file, year?.id, semester?.id),
    onSuccess: (found) => {
      logger.debug('[aSc Import Wizard] Analysis', found.summary)
      setMappings(initialMappings(found, loadAscImportMemory()))
      toast.success('Analisis XML berhasil! Menampilkan pratinjau pemetaan.', progress)
      setStep(2)
    },
    // A refusal and any other failure get different fallback texts. The step stays at 1, so
    // another file can be picked at once.
    onError: (error) =>
      toast.error(
        errorText(
          error,
          isRefusal(error) ? 'Gagal menganalisis file XML' : 'Terjadi kesalahan saat mengunggah file XML',
        ),
        progress,
      ),
  })
  // Undefined until an analysis has succeeded, which is why steps 2 and 3 test it as well as the
  // step number.
  const analysis = analysing.data
  const isBusy = analysing.isPending || execution.isPending
  // Steps 2 and 3 hold mapping work that closing would lose. Going from 3 back to 2 bypasses the
  // guard, because the mappings stay in state.
  const guard = useDiscardGuard(step === 2 || step === 3, isBusy)

  function upload(file: File) {
    // Looks at the end of the name in any letter case: "JADWAL.XML" passes, "jadwal.xml.zip" does
    // not. The content is not examined here.
    if (!/\.xml$/i.test(file.name))
      return void toast.error('File harus berformat XML (.xml) hasil export aSc TimeTables')
    // Either one is undefined while its list is loading or when the list is empty.
    if (!year || !semester)
      return void toast.error('Silakan tentukan Tahun Pelajaran dan Semester sasaran terlebih dahulu.')
    toast.loading('Memproses & menganalisis file XML aSc TimeTables...', progress)
    analysing.mutate(file)
  }

  // A class refusal is reported before a subject unit without a parent, one problem per click, and
  // the tab with the problem is opened. For example, if the classes pass but a unit has a null
  // parent_mapel_id, the toast names that unit, the subjects tab opens and the step stays 2.
  function leaveMapping() {
    const refusal = analysis && classRefusal(analysis, mappings)
    const orphan = Object.values(mappings.subjects).find(
      (one) => one.action === 'UNIT_OF_PARENT' && !one.parent_mapel_id,
    )
    if (!refusal && !orphan) return setStep(3)
    toast.error(refusal ?? `Pilih mapel induk untuk "${orphan?.name}".`, { duration: 7000 })
    setTab(refusal ? 'classes' : 'subjects')
  }

  // Sends the XML text kept from the analysis together with the values of the three mapping
  // records; the record keys are not sent.
  async function execute() {
    if (!analysis || !year || !semester) return void toast.error('Parameter Tahun Pelajaran / Semester tidak valid')
    toast.loading('Sedang menyimpan & menimpa jadwal KBM dari XML...', progress)
    // mutateAsync is awaited so that the success toast and step 4 follow a stored import. On
    // failure the early return leaves the user on step 3 with the mappings intact, ready to try
    // again.
    try {
      await execution.mutateAsync({
        tahun_pelajaran_id: year.id,
        semester_id: semester.id,
        filename: analysis.filename,
        xml_content: analysis.xml_content,
        teacher_mappings: Object.values(mappings.teachers),
        class_mappings: Object.values(mappings.classes),
        subject_mappings: Object.values(mappings.subjects),
      })
    } catch (error) {
      return void toast.error(
        errorText(error, isRefusal(error) ? 'Gagal mengimpor jadwal' : 'Terjadi kesalahan saat mengesekusi impor'),
        progress,
      )
    }
    toast.success('Impor XML Berhasil! Menampilkan Ringkasan Laporan Hasil CRUD.', { ...progress, duration: 4000 })
    setStep(4)
    onSuccessImport?.()
  }

  const named = period.isLoading ? 'Memuat...' : `${year?.tahun ?? '-'} ${semester?.nama_semester ?? '-'}`
  return (
    <Modal
      title="Impor Jadwal dari aSc TimeTables"
      description={`Langkah ${step} dari 4: ${steps[step - 1]} · ${named}`}
      size={step === 2 ? '6xl' : 'xl'}
      disableClose={isBusy}
      onClose={() => guard(onClose)}
    >
      {step === 1 && (
        <div className="grid gap-4">
          <ModalBody>
            <FieldFrame label="Tahun Pelajaran" error={period.isError && 'Daftar periode gagal dimuat.'}>
              <Select disabled={isBusy} options={period.years} value={year?.id} onChange={period.setYear} />
            </FieldFrame>
            <FieldFrame label="Semester">
              <Select
                disabled={isBusy}
                placeholder="Belum ada semester"
                options={period.semesters}
                value={semester?.id}
                onChange={period.setSemester}
              />
            </FieldFrame>
          </ModalBody>
          <FileDrop
            fileLabel="Berkas XML"
            accept=".xml"
            title="Pilih atau tarik berkas XML ke sini"
            hint="Hasil ekspor aSc TimeTables. Belum ada yang disimpan sampai Anda mengonfirmasi."
            disabled={isBusy || period.isLoading}
            onPick={upload}
          />
        </div>
      )}
      {step === 2 && analysis && <MappingStep {...{ analysis, mappings, tab }} onTab={setTab} onChange={setMappings} />}
      {step === 3 && analysis && <ImportConfirmation filename={analysis.filename} period={named} mappings={mappings} />}
      {step === 4 && <ImportReport report={execution.data ?? {}} />}
      <ModalFooter>
        {step < 4 && (
          <AppButton
            variant="outline"
            disabled={isBusy}
            onClick={step === 3 ? () => setStep(2) : () => guard(step === 2 ? () => setStep(1) : onClose)}
          >
            {step === 1 ? 'Batal' : 'Kembali'}
          </AppButton>
        )}
        {step === 2 && <AppButton onClick={leaveMapping}>Lanjut</AppButton>}
        {step === 3 && (
          <AppButton isLoading={execution.isPending} onClick={() => void execute()}>
            Impor Sekarang
          </AppButton>
        )}
        {step === 4 && <AppButton onClick={onClose}>Selesai</AppButton>}
      </ModalFooter>
    </Modal>
  )
}

/**
 * Prefers the row with the wanted id, then the first active row, then the first row, and gives
 * undefined for an empty list. An id that is not in the list, such as a semester of a previously
 * chosen year, falls through to the active row.
 */
const pick = <Row extends { id: string; is_active: boolean }>(rows: Row[], id?: string) =>
  rows.find((row) => row.id === id) ?? rows.find((row) => row.is_active) ?? rows[0]

/** The semester is always one of the chosen year's, or none. */
function useTargetPeriod(given: Pick<Props, 'tahunPelajaranId' | 'semesterId'>) {
  // State holds the wanted id, not the row. The row is looked up again on each render, so the
  // default appears once the list arrives, without an effect to set it.
  const [yearId, setYear] = useState(given.tahunPelajaranId)
  const [semesterId, setSemester] = useState(given.semesterId)
  const years = useTahunPelajaranOptions()
  const year = pick(years.rawList, yearId)
  // Asks by the resolved year, not by yearId, so a defaulted year also gets its semesters.
  const semesters = useSemesterOptions({ tahunPelajaranId: year?.id })
  return {
    year,
    semester: year && pick(semesters.rawList, semesterId),
    years: years.options,
    semesters: semesters.options,
    isLoading: years.isLoading || semesters.isLoading,
    isError: years.isError || semesters.isError,
    setYear,
    setSemester,
  }
}
