/*
 * Shows in a dialog how far the grades of one class are filled in, subject by subject, and lets
 * the user copy the same facts as a message. One query feeds both: the table takes the query
 * itself, while the count in the description and the copied text work from its rows. The only
 * local state is a short-lived mark that copying succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { siteAddress } from '@/core/installation'
import { platformDomain } from '@/core/platform'
import { errorText } from '@/core/request'
import { raporQueries } from '@/grades/queries'
import type { GradeFillTask } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { FillChip, FillProgress } from './FillState'
import { completionOf, fillStatusMessage, taskKey } from './rules'

type Props = {
  kelasId: string
  kelasNama: string
  tahunPelajaranId: string
  tahunPelajaranNama?: string
  semesterId: string
  semesterNama?: string
  onClose: () => void
}

const Subject = ({ task }: { task: GradeFillTask }) => (
  <div className="min-w-0 grow">
    <div className="font-medium">{task.nama_mapel}</div>
    <div className="text-sm text-muted">{task.nama_guru || 'Belum diplot'}</div>
  </div>
)

const columns: TableColumn<GradeFillTask>[] = [
  {
    key: 'nama_mapel',
    label: 'Mata Pelajaran',
    className: 'py-1 whitespace-normal',
    render: (_, task) => <Subject task={task} />,
  },
  { key: 'siswa_terisi', label: 'Terisi', render: (_, task) => <FillProgress task={task} /> },
  { key: 'status', label: 'Status', render: (status) => <FillChip status={status} /> },
]

/**
 * The same task without columns: subject and teacher beside a shorter status chip, with the
 * progress on a line below.
 */
const card = (task: GradeFillTask) => (
  <>
    <div className="flex items-start gap-2">
      <Subject task={task} />
      <FillChip status={task.status} wording="short" />
    </div>
    <FillProgress task={task} />
  </>
)

/** Every subject of a class, with its teacher and how far it is graded. */
export default function MonitoringMapelRombelModal({
  kelasId,
  tahunPelajaranId,
  semesterId,
  onClose,
  ...names
}: Props) {
  const subjects = useQuery(
    raporQueries.classProgress({ kelas_id: kelasId, tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
  )
  const [isCopied, setCopied] = useState(false)
  // The label turns back after 2.5 seconds. The cleanup runs when the flag changes and on unmount,
  // so no timer outlives the dialog; clearing an undefined timer does nothing. Copying again
  // within that time leaves the flag true and does not restart the timer.
  useEffect(() => {
    const timer = isCopied ? setTimeout(() => setCopied(false), 2500) : undefined
    return () => clearTimeout(timer)
  }, [isCopied])

  // Without data the list is empty, which drops the description and disables the copy button.
  const list = subjects.data ?? []
  const { complete, percentage } = completionOf(list)
  // Here names holds the class name and the optional year and semester names, the props left after
  // the ids and onClose are taken out. An empty siteAddress also gives way to platformDomain,
  // because || is used rather than ??. A failed copy ends in a toast, so the click handler can
  // drop the promise.
  const copyFillStatusSummary = () =>
    copyText(fillStatusMessage(list, names, siteAddress || platformDomain)).then(
      () => setCopied(true),
      (error: unknown) => toast.error(errorText(error)),
    )
  return (
    <Modal
      title={`Status Pengisian Nilai ${names.kelasNama}`}
      description={list.length > 0 && `${complete} dari ${list.length} mata pelajaran tuntas (${percentage}%).`}
      size="3xl"
      onClose={onClose}
    >
      <div className="-mx-5">
        <Table
          data={subjects}
          name="Status mapel"
          columns={columns}
          card={card}
          rowKey={taskKey}
          emptyMessage="Belum ada mata pelajaran di kelas ini"
        />
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton disabled={!list.length} onClick={() => void copyFillStatusSummary()}>
          {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />} {isCopied ? 'Tersalin' : 'Salin untuk WhatsApp'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
