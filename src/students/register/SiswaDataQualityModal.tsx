/*
 * Loads the students to check, walks through timed progress texts, then shows missing and shared
 * numbers tab by tab. The query result and the count of passed steps together pick the view: the
 * reading text without students, then the step at that index, and the report once the steps run
 * out. The report is computed again when the query hands over a new student list, so a saved
 * correction can change the tab counts without the steps running again.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import type { Siswa } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Notice } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import { studentsToCheckQuery } from './queries'
import { checkNumbers } from './rules'
import { SharedNumbers, useCorrections } from './SharedNumbers'
import { ValueCell } from './SiswaColumns'

/**
 * Without onEdit the table of missing numbers gets no row actions, while its number cells can
 * still be edited in place.
 */
type Props = { onEdit?: (siswa: Siswa) => void; onClose: () => void }

/** The pauses let the steps be read. */
const reading = { percent: 10, text: 'Menghubungkan ke server dan mengambil data siswa...' }
/**
 * Text and timing for the display: four pauses of 200 ms and one of 150 bring the report about 950
 * ms after the students arrive. The comparison itself is the single checkNumbers call in Report.
 */
const steps = [
  { percent: 35, pause: 200, text: 'Memeriksa siswa yang belum memiliki NIS...' },
  { percent: 50, pause: 200, text: 'Memeriksa format NISN (wajib angka 10-digit)...' },
  { percent: 65, pause: 200, text: 'Mendeteksi duplikasi NIS di dalam sistem...' },
  { percent: 80, pause: 200, text: 'Mendeteksi duplikasi NISN nasional...' },
  { percent: 95, pause: 150, text: 'Menyusun hasil laporan analitik data...' },
]

/** Whose numbers are missing, temporary or shared. The check begins when the dialog opens. */
export default function SiswaDataQualityModal({ onEdit, onClose }: Props) {
  const { data: students, isLoadingError, error } = useQuery(studentsToCheckQuery())
  const [passed, pass] = useState(0)
  // Undefined in two cases, which the render tells apart by students: nothing has loaded yet, or
  // passed has reached 5 and steps[5] does not exist.
  const step = students && steps[passed]
  // The dependency is a module constant, so a refetch of students does not restart a running
  // pause. Clearing the timer on unmount means that closing midway raises no success toast.
  useEffect(() => {
    if (!step) return
    const timer = setTimeout(() => {
      pass(steps.indexOf(step) + 1)
      if (step === steps.at(-1)) toast.success('Pemeriksaan kualitas data selesai!')
    }, step.pause)
    return () => clearTimeout(timer)
  }, [step])

  // An effect event reads the latest error and onClose without making them dependencies, so a new
  // onClose from the parent does not raise the error toast again.
  const giveUp = useEffectEvent(() => {
    logger.error('Failed to run student data analysis:', error)
    toast.error('Gagal memvalidasi data siswa.')
    onClose()
  })
  // isLoadingError means that the first load failed and there is nothing to show. A failed refetch
  // leaves the report open.
  useEffect(() => {
    if (isLoadingError) giveUp()
  }, [isLoadingError])

  const { percent, text } = step ?? reading
  return (
    <Modal title="Kualitas NIS & NISN Siswa" size="4xl" onClose={onClose}>
      {students && !step ? (
        <Report students={students} onEdit={onEdit} />
      ) : (
        <div role="status" className="grid gap-2 py-6 text-base">
          {text}
          <Progress value={percent} aria-label="Pemeriksaan nomor siswa" />
        </div>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

const tabs = [
  { id: 'missingNis', label: 'Tanpa NIS', none: 'Semua siswa aktif memiliki NIS' },
  { id: 'missingNisn', label: 'NISN Tidak Valid', none: 'Semua siswa aktif memiliki NISN 10 digit' },
  { id: 'duplicateNis', label: 'NIS Ganda', none: 'Tidak ada NIS yang dipakai bersama' },
  { id: 'duplicateNisn', label: 'NISN Ganda', none: 'Tidak ada NISN yang dipakai bersama' },
] as const

function Report({ students, onEdit }: Pick<Props, 'onEdit'> & { students: Siswa[] }) {
  const report = useMemo(() => checkNumbers(students), [students])
  // Called here and not in SharedNumbers, which unmounts when a tab without shared numbers opens;
  // state kept by the hook outlasts that.
  const corrections = useCorrections()
  // Opens on the first tab with findings. As an initial state this counts at mount only: a tab
  // whose last finding is mended stays open and shows its none text.
  const [view, open] = useState(tabs.find(({ id }) => report[id].length > 0)?.id ?? 'missingNis')

  function findings() {
    if (!report[view].length) return <Notice icon={CircleCheck} title={tabs.find(({ id }) => id === view)?.none} />
    if (view === 'missingNis' || view === 'missingNisn') return <Missing students={report[view]} onEdit={onEdit} />
    return (
      <SharedNumbers
        field={view === 'duplicateNis' ? 'nis' : 'nisn'}
        groups={report[view]}
        corrections={corrections}
        onEdit={onEdit}
      />
    )
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <p className="text-base text-muted">
        {report.totalChecked.toLocaleString('id-ID')} siswa aktif diperiksa. Klik nomor untuk memperbaikinya.
      </p>
      <TabSwitcher
        aria-label="Jenis masalah"
        options={tabs.map(({ id, label }) => ({ id, label: `${label} (${report[id].length})` }))}
        activeTab={view}
        onChange={open}
      />
      {findings()}
    </div>
  )
}

const Missing = ({ students, onEdit }: Pick<Props, 'onEdit'> & { students: Siswa[] }) => (
  <div className="overflow-clip rounded-lg border">
    <Table
      data={students}
      columns={[
        { key: 'nama_siswa', label: 'Nama Siswa', sortable: true },
        {
          key: 'Kelas',
          label: 'Kelas',
          sortable: true,
          // The column value is a class object, so sorting needs its name; a student without a
          // class yields undefined here.
          sortValue: ({ Kelas }) => Kelas?.nama_kelas,
          render: (kelas) => kelas?.nama_kelas ?? 'Tanpa Kelas',
        },
        { key: 'nis', label: 'NIS', render: (_, siswa) => <ValueCell field="nis" siswa={siswa} canEdit /> },
        { key: 'nisn', label: 'NISN', render: (_, siswa) => <ValueCell field="nisn" siswa={siswa} canEdit /> },
      ]}
      actions={
        onEdit &&
        ((siswa) => (
          <AppButton
            variant="ghost"
            size="xs"
            aria-label={`Form Lengkap ${siswa.nama_siswa}`}
            onClick={() => onEdit(siswa)}
          >
            Form Lengkap
          </AppButton>
        ))
      }
    />
  </div>
)
