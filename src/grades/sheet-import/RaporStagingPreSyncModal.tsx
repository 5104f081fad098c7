/*
 * Shows how a staged sheet was matched to the school's data and collects the choices for its sync
 * over three steps. The outer component loads the report and holds the subject mapping, because
 * its discard guard depends on it; Steps holds the other choices and is mounted only once the
 * report is there. Steps can be visited freely, but the final button stays disabled until period
 * and class are settled. Confirming passes all choices to onConfirmSync, and the parent does the
 * sync.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { MatchMark, StudentMatches, SubjectMapping } from './PreSyncLists'
import { stagingQueries } from './queries'
import { classLabelOf, subjectNamesOf, type StagingPreSyncReport, type SyncChoices } from './records'

type Props = { id: string; isSyncing: boolean; onConfirmSync: (choices: SyncChoices) => void; onClose: () => void }
type Mapping = SyncChoices['subject_mapping']

/** The last look before a sheet becomes report grades: how its period, class, students and subjects were matched. */
export default function RaporStagingPreSyncModal({ id, onClose, ...sync }: Props) {
  const report = useQuery(stagingQueries.preSync(id))
  // Undefined means the user has not touched the mapping, and the report's suggestion is shown.
  // The first edit replaces the suggestion as a whole, so onMap must receive the complete mapping
  // and not just the changed subject.
  const [mapped, setMapped] = useState<Mapping>()
  // Asks for confirmation once the mapping has been edited, and is told when a sync is running;
  // the modal's own closing is disabled during that time as well.
  const guard = useDiscardGuard(!!mapped, sync.isSyncing)
  return (
    <Modal title="Periksa Sebelum Sinkron" size="3xl" disableClose={sync.isSyncing} onClose={() => guard(onClose)}>
      {report.data ? (
        <Steps
          report={report.data}
          mapping={mapped ?? report.data.suggestedMapping ?? {}}
          onMap={setMapped}
          {...sync}
        />
      ) : (
        <Reading query={report} name="Hasil pemeriksaan" />
      )}
    </Modal>
  )
}

/**
 * The tabs need string ids while step is a number: place 0 gives id "1", and onChange turns it
 * back with Number.
 */
const steps = ['1. Periode & Kelas', '2. Siswa', '3. Mapel'].map((label, place) => ({ id: String(place + 1), label }))

/**
 * Labels for the known sources. A source proposed by the report that is not listed here is still
 * offered, under its raw name.
 */
const sources: Record<string, string> = {
  FORMULA_SUMATIF: 'Dihitung dari nilai sumatif',
  NILAI_SHEET: 'Nilai rapor yang tertulis di sheet',
}

function Steps({
  report,
  mapping,
  onMap,
  isSyncing,
  onConfirmSync,
}: Pick<Props, 'isSyncing' | 'onConfirmSync'> & {
  report: StagingPreSyncReport
  mapping: Mapping
  onMap: (mapping: Mapping) => void
}) {
  const { tahunPelajaran, semester, kelas } = report.academicSlots
  // Goes first into the options below, and sources is spread after it. A known proposal such as
  // NILAI_SHEET thus leads the list but gets its proper label, without appearing twice.
  const proposed = report.sumberNilaiRapor || 'FORMULA_SUMATIF'
  const [step, setStep] = useState(1)
  const [registers, setRegisters] = useState(true)
  // As with the class below, the report only sets the starting value. A later refetch of the
  // report does not overwrite what the user picked.
  const [source, setSource] = useState(proposed)
  // Empty when the report found no class; the select then stands on its placeholder.
  const [kelasId, setKelasId] = useState(kelas.id ?? '')

  // Either a picked class or one the report already matched will do. Clearing the select therefore
  // does not block the sync when kelas.isReady is true.
  const hasClass = !!kelasId || kelas.isReady
  const isReady = tahunPelajaran.isReady && semester.isReady && hasClass
  // Counts subjects with no entry or an empty one. It only feeds the warning in step 3: unmapped
  // subjects do not hold back the sync.
  const unmapped = subjectNamesOf(report).filter((name) => !mapping[name]).length
  const { unmatchedCount } = report.studentSlots
  const slots = [
    ['Tahun pelajaran', tahunPelajaran.raw, tahunPelajaran.isReady],
    ['Semester', semester.raw, semester.isReady],
    ['Kelas', classLabelOf(kelas, kelasId), hasClass],
  ] as const
  // An empty class id is sent as undefined, so the request names no class instead of an empty one.
  const confirm = () =>
    onConfirmSync({
      auto_register_siswa: registers,
      subject_mapping: mapping,
      sumber_nilai_rapor: source,
      kelas_id: kelasId || undefined,
    })

  // When both class and period are missing, the alert speaks of the class first, since that can be
  // solved in this dialog; a missing period has to be added elsewhere. The main button moves on in
  // steps 1 and 2, where isReady does not matter, and becomes the confirm button in step 3.
  return (
    <>
      <div className="grid min-h-80 content-start gap-3 *:min-w-0">
        <TabSwitcher
          aria-label="Langkah"
          options={steps}
          activeTab={String(step)}
          onChange={(next) => setStep(Number(next))}
        />
        {!isReady && (
          <AppAlert variant="destructive" size="sm">
            {hasClass
              ? 'Periode pada sheet belum ada di data sekolah. Tambahkan tahun pelajaran dan semesternya terlebih dahulu.'
              : 'Kelas pada sheet belum dikenali. Pilih kelas tujuan pada langkah 1.'}
          </AppAlert>
        )}
        {step === 1 && (
          <>
            {slots.map(([name, value, isMatched]) => (
              <p key={name} className="flex items-center gap-2 text-base">
                <MatchMark isMatched={isMatched} /> <span className="text-muted">{name}</span> <strong>{value}</strong>
              </p>
            ))}
            <FieldFrame label="Kelas tujuan" hint={`Tertulis di sheet: ${kelas.raw}`}>
              <Select
                options={[
                  { value: '', label: '-- Pilih Kelas --' },
                  ...kelas.candidateClasses.map(({ id }) => ({ value: id, label: classLabelOf(kelas, id) })),
                ]}
                value={kelasId}
                onChange={setKelasId}
              />
            </FieldFrame>
            <FieldFrame label="Sumber nilai rapor">
              <Select
                options={Object.entries({ [proposed]: proposed, ...sources }).map(([value, label]) => ({
                  value,
                  label,
                }))}
                value={source}
                onChange={setSource}
              />
            </FieldFrame>
          </>
        )}
        {step === 2 && (
          <>
            <Checkbox
              label="Daftarkan otomatis siswa yang belum ada di data sekolah"
              checked={registers}
              onCheckedChange={setRegisters}
            />
            <StudentMatches {...report.studentSlots} />
          </>
        )}
        {step === 3 && (
          <>
            <AppAlert size="sm" variant={unmapped || unmatchedCount ? 'warning' : 'info'}>
              Nilai kelas {classLabelOf(kelas, kelasId)} akan ditimpa dengan isi sheet. Kehadiran dan catatan wali kelas
              pada sheet ikut diambil: periksa kembali yang sudah diketik wali kelas.
              {unmapped > 0 && ` ${unmapped} mapel belum dipetakan dan tidak akan disimpan.`}
              {unmatchedCount > 0 &&
                ` ${unmatchedCount} siswa belum cocok dan akan ${registers ? 'didaftarkan' : 'dilewati'}.`}
            </AppAlert>
            <SubjectMapping report={report} mapping={mapping} onChange={onMap} />
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={step === 1 || isSyncing} onClick={() => setStep(step - 1)}>
          Kembali
        </AppButton>
        <AppButton
          disabled={step === 3 && !isReady}
          isLoading={isSyncing}
          onClick={step < 3 ? () => setStep(step + 1) : confirm}
        >
          {step < 3 ? 'Lanjut' : 'Sinkronkan Sekarang'}
        </AppButton>
      </ModalFooter>
    </>
  )
}
