/*
 * Reads the sessions of the chosen period, joins those a teacher owns with those they supervise,
 * and shows them as a searchable table with follow-up sessions grouped. One `dialog` state decides
 * which modal or monitor is open and for which session. What a viewer may do is worked out per row
 * by `sessionRights` from a shared `viewer` record. Single changes go through `useSessionActions`,
 * while deleting many has its own write and question.
 */
import { useQuery } from '@tanstack/react-query'
import {
  CircleCheck,
  KeyRound,
  MonitorCheck,
  Pause,
  Pencil,
  Play,
  Plus,
  Printer,
  RotateCcw,
  Send,
  Trash2,
  Users,
} from 'lucide-react'
import { lazy, useState } from 'react'

import { cbtApi } from '@/exams/api'
import { cbtQueries, useCbtOperationMode } from '@/exams/queries'
import type { JadwalUjian } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { useCbtWrite } from '@/exams/writes'
import { usePeriodSearch } from '@/pickers/period/usePeriodSearch'
import { AppButton } from '@/ui/controls/AppButton'
import { toggled } from '@/ui/controls/Chip'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'

import CbtProctorMonitoringView from './CbtProctorMonitoringView'
import { groupFollowUpSessions, sessionRights, type SessionRow, type SessionViewer } from './rules'
import { useSessionActions, type SessionActions } from './sessionActions'
import { SessionCard, sessionColumns } from './SessionCells'

const CbtBeritaAcaraModal = lazy(() => import('@/exams/papers/CbtBeritaAcaraModal'))

/**
 * The modals load on first use, so the table appears without waiting for their code.
 */
const CbtJadwalFormModal = lazy(() => import('./CbtJadwalFormModal'))
const CbtMultiClassRemedialModal = lazy(() => import('./CbtMultiClassRemedialModal'))
const CbtRemedialModal = lazy(() => import('./CbtRemedialModal'))
const CbtTransferRaporModal = lazy(() => import('./CbtTransferRaporModal'))

/**
 * Only the form may lack a session, which means a new one is made. Every other dialog needs the
 * session it was opened from.
 */
type Dialog =
  | { name: 'monitor' | 'transfer' | 'remedial' | 'remedialOfBank' | 'minutes'; jadwal: JadwalUjian }
  | { name: 'form'; jadwal?: JadwalUjian }

type Props = {
  /** The committee and the principal see every session, not their own alone. */
  isSchoolWide?: boolean
}

/** The exam sessions of one semester: those that a teacher owns or watches over, or all. */
export default function CbtJadwalView({ isSchoolWide }: Props) {
  const user = useExamViewer()
  const readOnly = isSchoolWide && user.isOverseer
  // Empty stands for the whole school and is given only to managers and overseers on a school-wide
  // page. Anyone else gets their own id even there, so the page's flag alone never widens the
  // view.
  const scopeId = isSchoolWide && (user.isManager || readOnly) ? '' : user.guruId
  // The lock of the operation mode doesn't bind managers.
  const isLocked = useCbtOperationMode().isSchedulingLocked && !user.isManager
  const { period, isReady, bar, finds } = usePeriodSearch('Cari sesi ujian...')
  const own = useQuery({ ...cbtQueries.sessions({ ...period, guru_id: scopeId }), enabled: isReady })
  // Needed only within a teacher's scope; without one the first query stands alone.
  const watched = useQuery({
    ...cbtQueries.sessions({ ...period, pengawas_guru_id: scopeId }),
    enabled: isReady && !!scopeId,
  })
  // `ownIds` stays undefined until the first query has answered, which is different from an empty
  // list. It lets the rights tell owned sessions from merely supervised ones.
  const viewer = { ...user, isTeacherScope: !!scopeId, isLocked, readOnly, ownIds: own.data?.map(({ id }) => id) }
  const [expanded, expand] = useState<string[]>([])
  // May hold ids whose rows are hidden at the moment. `ids` below narrows them to what is shown,
  // and that is what the table and the deletion receive.
  const [ticked, tick] = useState<string[]>([])
  const [dialog, open] = useState<Dialog>()
  const onClose = () => open(undefined)
  const actions = useSessionActions()

  // A session both owned and supervised appears once. A Map keeps the place of the first entry but
  // the value of the last: own [A, B] and watched [B, C] give A, B, C, with B taken from the
  // watched list. The check on `scopeId` keeps out cached rows that a disabled query may still
  // hold.
  const sessions = [
    ...new Map([...(own.data ?? []), ...((scopeId && watched.data) || [])].map((one) => [one.id, one])).values(),
  ]
  // Searching comes before grouping, so a group is built from matching sessions only.
  const found = sessions.filter((one) =>
    finds(one.nama_sesi, one.display_mapel, one.setting_keamanan.ruang_ujian, one.setting_keamanan.pengawas_1_nama),
  )
  const { rows } = groupFollowUpSessions(found, expanded, !!scopeId)
  // What a filter or a fold hides is never deleted unseen.
  const ids = ticked.filter((id) => rows.some((row) => row.id === id))
  const cells = { scopeId, onToggle: (id: string) => expand(toggled(expanded, id)) }

  // The table is hidden, not unmounted, while the monitor is open, so it comes back as it was
  // left. Until the first query has data the table gets the query itself, to show loading or
  // failure. A failure of the supervised sessions is reported above the table and doesn't hold
  // back the owned ones. Rows can be ticked by managers only.
  return (
    <>
      {dialog?.name === 'monitor' && <CbtProctorMonitoringView initialJadwalId={dialog.jadwal.id} onBack={onClose} />}
      <div hidden={dialog?.name === 'monitor'}>
        {isLocked && !readOnly && (
          <AppAlert variant="info" size="sm" className="m-3">
            Sesi ujian sedang dijadwalkan oleh panitia. Remedial tetap dapat Anda terbitkan sendiri.
          </AppAlert>
        )}
        {own.data && <FailedRead query={watched} name="Tugas pengawasan" />}
        <Table
          data={own.data ? rows : { ...own, data: undefined }}
          name="Sesi ujian"
          emptyMessage="Belum ada sesi ujian pada periode ini"
          columns={sessionColumns(cells)}
          card={(row) => <SessionCard row={row} {...cells} />}
          actions={(row) => <Actions {...{ row, viewer, actions, open }} />}
          {...(user.isManager && { selectedRowKeys: ids, onSelectedRowKeysChange: tick })}
          bulkActions={<DeleteMany ids={ids} />}
          toolbarLeft={bar}
          toolbarRight={
            !readOnly &&
            !isLocked && (
              <AppButton variant="toolbarPrimary" onClick={() => open({ name: 'form' })}>
                <Plus aria-hidden /> Buat Jadwal
              </AppButton>
            )
          }
        />
      </div>
      <OnDemand>
        {dialog?.name === 'form' && (
          <CbtJadwalFormModal jadwal={dialog.jadwal} isOwnSupervision={!!scopeId} onClose={onClose} />
        )}
        {dialog?.name === 'transfer' && <CbtTransferRaporModal jadwal={dialog.jadwal} onClose={onClose} />}
        {dialog?.name === 'remedial' && <CbtRemedialModal jadwal={dialog.jadwal} onClose={onClose} />}
        {dialog?.name === 'remedialOfBank' && dialog.jadwal.BankSoal && (
          <CbtMultiClassRemedialModal bank={dialog.jadwal.BankSoal} period={dialog.jadwal} onClose={onClose} />
        )}
        {dialog?.name === 'minutes' && <CbtBeritaAcaraModal jadwal={dialog.jadwal} onClose={onClose} />}
      </OnDemand>
    </>
  )
}

type ActionProps = { row: SessionRow; viewer: SessionViewer; actions: SessionActions; open: (dialog: Dialog) => void }

/**
 * Each entry is either an action or false, so a missing right simply leaves its button out.
 * Printing the minutes is the one action offered without a condition.
 */
function Actions({ row, viewer, actions, open }: ActionProps) {
  const may = sessionRights(row, viewer)
  // Returns a click handler rather than opening at once, so it can be called while rendering.
  const show = (name: Dialog['name']) => () => open({ name, jadwal: row })
  const isActive = row.status === 'ACTIVE'
  // A completed session can't be started, paused, finished or given a new token from here. Of the
  // others, an ACTIVE one offers pause, finish and a new token, while a PAUSED or DRAFT one offers
  // activation and a new token.
  const controls = may.control && row.status !== 'COMPLETED'
  return (
    <RowActions
      name={row.nama_sesi}
      actions={[
        may.monitor && {
          label: 'Monitor',
          icon: MonitorCheck,
          hint: 'Monitoring Peserta & Token Ujian Real-time',
          onClick: show('monitor'),
        },
        may.transfer && {
          label: 'Transfer Rapor',
          icon: Send,
          hint: 'Transfer Nilai Hasil CBT ke Slot Rapor (SUM 1, SUM 2, SUM 3, SUM 4, SUM AKHIR)',
          onClick: show('transfer'),
        },
        may.remedial && {
          label: 'Remedial',
          icon: RotateCcw,
          hint: 'Terbitkan Sesi Ujian Remedial CBT untuk Siswa Belum Tuntas',
          onClick: show('remedial'),
        },
        may.remedial &&
          !!row.BankSoal && {
            label: 'Remedial Akbar',
            icon: Users,
            hint: 'Satu Sesi Remedial untuk Semua Kelas dengan Bank Soal Ini',
            onClick: show('remedialOfBank'),
          },
        controls &&
          !isActive && {
            label: 'Aktifkan',
            icon: Play,
            hint: 'Aktifkan Sesi Ujian',
            onClick: () => actions.activate(row),
          },
        controls &&
          isActive && { label: 'Jeda', icon: Pause, hint: 'Jeda Sesi Ujian', onClick: () => actions.pause(row) },
        controls &&
          isActive && {
            label: 'Selesai',
            icon: CircleCheck,
            hint: 'Selesaikan Sesi Ujian',
            onClick: () => actions.complete(row),
          },
        controls && { label: 'Generate Ulang Token Ujian', icon: KeyRound, onClick: () => actions.renewToken(row) },
        {
          label: 'Cetak Berita Acara',
          icon: Printer,
          hint: 'Cetak Berita Acara Pelaksanaan Ujian',
          onClick: show('minutes'),
        },
        may.edit && { label: 'Edit Jadwal', icon: Pencil, onClick: show('form') },
        may.edit && {
          label: 'Hapus Jadwal Ujian',
          icon: Trash2,
          isDanger: true,
          isLoading: !!actions.remove.pendingId,
          // The loading mark follows the shared pending removal, so it shows on the delete buttons
          // of all rows until that one is done.
          onClick: () => actions.remove.run(row),
        },
      ]}
    />
  )
}

function DeleteMany({ ids }: { ids: string[] }) {
  const confirm = useConfirm()
  // The server's own message is preferred, as it can tell more than the fixed text; that text is
  // used only when there is no message.
  const write = useCbtWrite('timetable', cbtApi.bulkDeleteJadwal, {
    done: (answer) => answer?.message ?? 'Sesi ujian berhasil dihapus',
    failed: 'Gagal menghapus sesi ujian',
  })
  // The ids are those of the render in which the button was clicked, so the number named in the
  // question and the sessions sent always agree, even if the selection changes while it is open.
  async function remove() {
    const isAgreed = await confirm({
      title: `Hapus ${ids.length} Sesi Ujian Massal?`,
      message: `PERINGATAN: ${ids.length} sesi ujian yang dipilih beserta seluruh rekaman peserta dan jawaban di dalamnya akan dihapus secara PERMANEN. Tindakan ini tidak dapat dibatalkan. Lanjutkan?`,
      confirmText: `Ya, Hapus ${ids.length} Sesi Massal`,
      cancelText: 'Batal',
      style: 'danger',
    })
    // Declining sends nothing. The ids are listed explicitly, so the request never reaches beyond
    // the ticked rows to a whole event.
    if (isAgreed) write.mutate({ ids, force: true })
  }
  return (
    <AppButton variant="toolbarDanger" isLoading={write.isPending} onClick={() => void remove()}>
      Hapus Sesi Terpilih
    </AppButton>
  )
}
