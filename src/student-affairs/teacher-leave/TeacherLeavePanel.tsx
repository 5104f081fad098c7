/*
 * Lists the leave requests of one status and opens the dialogs that file, review or delete them.
 * The selected status is part of the list query, so changing it asks for another list instead of
 * filtering the one on screen. Filing and reviewing share a single dialog state, while deletion
 * goes through the shared hook with its own question.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Card } from '@/ui/frame/Page'

import { LeaveApprovalDialog } from './LeaveApprovalDialog'
import { LeaveStatus, useLeaveDeletion } from './LeaveParts'
import PengajuanIzinGuruModal from './PengajuanIzinGuruModal'
import { guruIzinQueries } from './queries'
import { leaveKindText, type TeacherLeaveRequest, leavePeriodText } from './rules'

/**
 * Refused requests have no entry of their own and are found under ALL. The value goes to the list
 * query as it stands.
 */
const statuses = [
  { value: 'PENDING', label: 'Menunggu keputusan' },
  { value: 'DISETUJUI', label: 'Disetujui' },
  { value: 'ALL', label: 'Semua permohonan' },
]

/**
 * The teacher may be missing from a request, and the general word then keeps rows and button
 * labels readable.
 */
const nameOf = ({ Guru }: TeacherLeaveRequest) => Guru?.nama_guru ?? 'Guru'

/** Teachers' requests for leave, as the duty desk decides them. */
export default function TeacherLeavePanel() {
  // Starting with the waiting requests puts those that need a decision first.
  const [status, setStatus] = useState('PENDING')
  const requests = useLiveQuery(guruIzinQueries.list({ status }))
  // One state with three forms means that two dialogs can't be open together: undefined is closed,
  // 'new' is the blank form, and a request is its review. The typeof test below tells a request
  // from the other two.
  const [dialog, open] = useState<TeacherLeaveRequest | 'new'>()
  const remove = useLeaveDeletion()
  const close = () => open(undefined)
  return (
    <Card>
      <Table
        data={requests}
        name="Permohonan izin"
        columns={columns}
        card={(leave) => (
          <>
            <p className="font-semibold">{nameOf(leave)}</p>
            <p className="text-sm text-muted">
              {leaveKindText(leave.tipe_izin)} • {leavePeriodText(leave)}
            </p>
            <LeaveStatus status={leave.status} />
          </>
        )}
        actions={(leave) => (
          <>
            <AppButton size="sm" variant="outline" onClick={() => open(leave)}>
              {leave.status === 'PENDING' ? 'Tinjau' : 'Detail'}
            </AppButton>
            <IconButton small label={`Hapus permohonan ${nameOf(leave)}`} icon={Trash2} onClick={() => remove(leave)} />
          </>
        )}
        toolbarLeft={
          <Select aria-label="Status" className="lg:w-56" options={statuses} value={status} onChange={setStatus} />
        }
        toolbarRight={
          <AppButton onClick={() => open('new')}>
            <Plus aria-hidden /> Ajukan Izin Guru
          </AppButton>
        }
        emptyMessage={status === 'PENDING' ? 'Tidak ada permohonan yang menunggu' : 'Belum ada permohonan izin'}
      />
      {dialog === 'new' && <PengajuanIzinGuruModal forOthers onClose={close} />}
      {typeof dialog === 'object' && <LeaveApprovalDialog leave={dialog} onClose={close} />}
    </Card>
  )
}

/**
 * Keys with an underscore are not fields of a request; their render functions ignore the value and
 * read the row. The kind column passes its value straight to leaveKindText.
 */
const columns: TableColumn<TeacherLeaveRequest>[] = [
  { key: '_guru', label: 'Guru', className: 'whitespace-normal', render: (_, leave) => nameOf(leave) },
  { key: 'tipe_izin', label: 'Jenis', render: leaveKindText },
  { key: '_waktu', label: 'Waktu', render: (_, leave) => leavePeriodText(leave) },
  { key: 'alasan', label: 'Alasan', className: 'py-1 text-sm whitespace-normal' },
  { key: 'status', label: 'Status', render: (status) => <LeaveStatus status={status} /> },
]
