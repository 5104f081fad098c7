/*
 * Lists leave requests by status and lets those still waiting be approved or rejected. The chosen
 * tab goes into the live query, each card reports which dialog it wants, and the parent keeps that
 * kind together with the request. All decisions run through one mutation, whose pending state
 * holds back the buttons of every card. The count in the heading comes from the dashboard summary,
 * not from the listed rows.
 */
import { MailCheck, Paperclip } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { AppButton } from '@/ui/controls/AppButton'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { closing } from '@/ui/dialog/closing'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { ApprovalDialog, AttachmentDialog, RejectionDialog } from './LeaveDialogs'
import { izinQuery } from './queries'
import { isPastPeriod, leaveTypeOf, type ClassProps, type PermohonanIzin } from './rules'
import { SectionHead } from './SectionHead'
import { useDecideLeave } from './writes'

type DialogKind = 'attachment' | 'reject' | 'approve'

/**
 * The ids serve both as tab ids and as the status handed to the query.
 */
const filters = [
  { id: 'PENDING', label: 'Menunggu Approval' },
  { id: 'DISETUJUI', label: 'Disetujui' },
  { id: 'DITOLAK', label: 'Ditolak' },
  { id: 'ALL', label: 'Semua Status' },
]

/** The parents' requests for leave, which the homeroom teacher decides. Of `ALL` classes, the student office does. */
export default function LeaveRequests({ kelasId, data }: Pick<ClassProps, 'kelasId' | 'data'>) {
  const [status, setStatus] = useState('PENDING')
  const requests = useLiveQuery(izinQuery(kelasId, status))
  // The whole request is kept, not just its id, so an open dialog does not have to find it again
  // in a list that may have been refreshed meanwhile.
  const [dialog, open] = useState<{ kind: DialogKind; request: PermohonanIzin }>()
  // Shared by all cards and both decision dialogs. While it is pending, waiting requests other
  // than the one being decided are held too.
  const decide = useDecideLeave()
  const close = closing(open, dialog)
  // Without a summary the count falls back to 0 and the badge is left out, even if the list below
  // has waiting requests.
  const waiting = data?.izinPendingCount ?? 0
  // Rows are checked before errors, so a failed refresh does not replace a list that is already
  // there. An empty answer gives the notice, a failure without data gives the error display, and
  // anything else is still loading. For a card's buttons, a decided request or a past period comes
  // first and removes them; only then does a running decision turn `open` into `held`.
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead
        title="Persetujuan Surat Izin Siswa"
        badge={waiting > 0 && <Badge variant="amber">{waiting} Perlu Ditindaklanjuti</Badge>}
      >
        Verifikasi permohonan surat dokter / izin yang diajukan orang tua siswa untuk sinkronisasi absensi
      </SectionHead>
      <TabSwitcher aria-label="Status permohonan" options={filters} activeTab={status} onChange={setStatus} />
      {requests.data?.length ? (
        <ul className="card divide-y">
          {requests.data.map((request) => (
            <RequestCard
              key={request.id}
              request={request}
              showsStatus={status === 'ALL'}
              showsClass={kelasId === 'ALL'}
              decision={
                request.status !== 'PENDING' || isPastPeriod(data) ? 'none' : decide.isPending ? 'held' : 'open'
              }
              onOpen={(kind) => open({ kind, request })}
            />
          ))}
        </ul>
      ) : (
        <Card>
          {requests.data ? (
            <Notice
              icon={MailCheck}
              title="Tidak Ada Permohonan Izin"
              text="Surat izin atau sakit yang diajukan orang tua siswa melalui aplikasi mobile akan masuk ke halaman ini."
            />
          ) : requests.isError ? (
            <Reading query={requests} name="Daftar permohonan izin" />
          ) : (
            <Spinner text="Memuat daftar permohonan izin..." />
          )}
        </Card>
      )}
      {dialog?.kind === 'attachment' && <AttachmentDialog request={dialog.request} onClose={close} />}
      {dialog?.kind === 'reject' && (
        <RejectionDialog
          isSending={decide.isPending}
          onReject={(catatan_penolakan) =>
            decide.mutate(
              { id: dialog.request.id, decision: { status: 'DITOLAK', catatan_penolakan } },
              { onSuccess: close },
            )
          }
          onClose={close}
        />
      )}
      {dialog?.kind === 'approve' && (
        <ApprovalDialog
          request={dialog.request}
          isSending={decide.isPending}
          onApprove={() => {
            // Approval closes at once without waiting for the answer, as there is no input to
            // lose. A rejection closes only on success, because a failure would otherwise discard
            // the written reason.
            decide.mutate({ id: dialog.request.id, decision: { status: 'DISETUJUI' } })
            close()
          }}
          onClose={close}
        />
      )}
    </div>
  )
}

/**
 * `RequestCard` destructures the entry it looks up, so each status a request can carry needs a key
 * here; a missing one would throw while rendering.
 */
const statuses = {
  PENDING: { label: 'Menunggu', variant: 'amber' },
  DISETUJUI: { label: 'Disetujui', variant: 'emerald' },
  DITOLAK: { label: 'Ditolak', variant: 'rose' },
} as const

type CardProps = {
  request: PermohonanIzin
  /** The tabs tell it, unless all are listed together. */
  showsStatus: boolean
  /**
   * Set when the list spans all classes, where a name and NIS alone do not tell which class a
   * student belongs to.
   */
  showsClass: boolean
  /** `held` while another decision is on its way. */
  decision: 'none' | 'open' | 'held'
  onOpen: (kind: DialogKind) => void
}

/**
 * Draws one request and keeps no state. Missing student details are replaced by neutral text, and
 * a class name is shown only when it is both wanted and present.
 */
function RequestCard({ request, showsStatus, showsClass, decision, onOpen }: CardProps) {
  const { Siswa, status, tanggal_mulai, tanggal_selesai, alasan, catatan_penolakan, attachment_url } = request
  const type = leaveTypeOf(request.tipe_izin)
  const { label, variant } = statuses[status]
  // A leave of one day prints a single date. When start and end differ, the start is put in front
  // without its year, joined by "s.d.". The rejection reason and the attachment button appear only
  // if the request has them.
  return (
    <li className="grid gap-2 px-gutter py-3 lg:px-4">
      <div className="flex items-start gap-3">
        <span
          aria-hidden
          className="grid size-10 shrink-0 place-items-center rounded-full bg-work-soft font-bold text-work-ink"
        >
          {Siswa?.nama_siswa?.[0]?.toUpperCase() ?? 'S'}
        </span>
        <div className="min-w-0 grow">
          <h3 className="font-semibold">{Siswa?.nama_siswa || 'Peserta Didik'}</h3>
          <p className="text-sm text-muted">
            {showsClass && Siswa?.Kelas && `${Siswa.Kelas.nama_kelas} • `}NIS: {Siswa?.nis || '-'}
          </p>
        </div>
        {showsStatus && <Badge variant={variant}>{label}</Badge>}
      </div>
      <p className="flex flex-wrap items-center gap-2">
        <Badge variant={type.colour}>{type.label}</Badge>
        {tanggal_mulai !== tanggal_selesai &&
          `${formatTanggal(tanggal_mulai, { day: 'numeric', year: undefined })} s.d. `}
        {formatTanggal(tanggal_selesai, { day: 'numeric' })}
      </p>
      <p className="wrap-anywhere">
        <span className="block text-sm text-muted">Alasan / Keterangan:</span> {alasan}
      </p>
      {catatan_penolakan && (
        <p className="wrap-anywhere text-danger-ink">
          <span className="block text-sm">Alasan Penolakan:</span> {catatan_penolakan}
        </p>
      )}
      {attachment_url && (
        <AppButton variant="outline" size="sm" className="justify-self-start" onClick={() => onOpen('attachment')}>
          <Paperclip aria-hidden /> Lihat Surat Dokter / Lampiran
        </AppButton>
      )}
      {decision !== 'none' && (
        <div className="flex justify-end gap-2">
          <DecisionButtons
            small
            isBusy={decision === 'held'}
            refuse={{ label: 'Tolak Izin', onClick: () => onOpen('reject') }}
            approve={{ label: 'Setujui & Sinkronkan Absen', onClick: () => onOpen('approve') }}
          />
        </div>
      )}
    </li>
  )
}
