/*
 * Shows a teacher's leave request with its details and its impact, and lets somebody else decide
 * on it while it is pending. The period taken from the request feeds both the query for the impact
 * and the one for recommended substitutes. The decision is a component of its own, so its queries
 * and inputs exist only while a decision is possible. A successful decision reports itself and
 * closes the dialog, whereas a failed one leaves it open with the reason.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { isSafeLink } from '@/core/links'
import { errorText, resolveMediaUrl } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { GuruSelect } from '@/pickers/selects'
import { useGuruOptions } from '@/teachers/queries'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { LeavePeriod } from './api'
import { LeaveImpact, LeaveStatus } from './LeaveParts'
import { guruIzinQueries } from './queries'
import { leaveKindText, type TeacherLeaveRequest, leavePeriodText } from './rules'
import { fallbackFor, useApproveLeave, useRejectLeave } from './writes'

type Props = { leave: TeacherLeaveRequest; onClose: () => void }

/** One request with all that it touches. While it waits, it is approved or rejected here. */
export function LeaveApprovalDialog({ leave, onClose }: Props) {
  const { guru_id, tanggal_mulai, tanggal_selesai, jam_mulai, jam_selesai } = leave
  // Missing hours arrive as null and are passed on as undefined, which the optional hours of a
  // period accept.
  const period = {
    guru_id,
    tanggal_mulai,
    tanggal_selesai,
    jam_mulai: jam_mulai ?? undefined,
    jam_selesai: jam_selesai ?? undefined,
  }
  const impact = useQuery(guruIzinQueries.impact(period))
  // Whoever asked for the leave may read the request here but gets no buttons, just a notice that
  // somebody else decides.
  const isOwn = useRoleFlags().activeGuruId === guru_id
  const isWaiting = leave.status === 'PENDING'
  const substitute = leave.guru_inval_id
  // Fetched only if a substitute was named, since the list serves to turn that id into a name.
  // Until it has arrived, the row for the substitute is left out.
  const teachers = useGuruOptions({ named: substitute, enabled: !!substitute }).rawList
  // The keys become the labels, in the order written here, and empty values are dropped when the
  // rows are drawn. A task for class 7A gets the label 'Tugas 7A'. Labels must differ, because an
  // equal key would overwrite the earlier row.
  const further = {
    Alasan: leave.alasan,
    'Instruksi Tugas': leave.instruksi_tugas,
    ...Object.fromEntries(Object.entries(leave.tugas_per_kelas ?? {}).map(([kelas, task]) => [`Tugas ${kelas}`, task])),
    Lampiran: leave.attachment_url && <Attachment link={leave.attachment_url} />,
    'Berkas Tugas': leave.file_tugas_url && <Attachment link={leave.file_tugas_url} />,
    'Guru Pengganti': teachers.find(({ id }) => id === substitute)?.nama_guru,
    'Catatan Piket': leave.catatan,
  }
  return (
    <Modal title={`Permohonan Izin ${leave.Guru?.nama_guru ?? 'Guru'}`} size="2xl" onClose={onClose}>
      <div className="grid gap-2 sm:grid-cols-2">
        <DetailRow
          label="Jenis"
          value={
            <>
              {leaveKindText(leave.tipe_izin)} <LeaveStatus status={leave.status} />
            </>
          }
        />
        <DetailRow label="Waktu" value={leavePeriodText(leave)} />
        {Object.entries(further).map(
          ([label, value]) => value && <DetailRow key={label} label={label} value={value} />,
        )}
        <LeaveImpact impact={impact} hasMarks={false} />
        {isWaiting && isOwn && (
          <AppAlert className="col-span-full">Permohonan Anda sendiri diputuskan petugas lain.</AppAlert>
        )}
      </div>
      {isWaiting && !isOwn && <Decision leave={leave} period={period} onClose={onClose} />}
    </Modal>
  )
}

/**
 * A link that fails `isSafeLink` is not put into an `href` at all; a warning stands in its place.
 */
const Attachment = ({ link }: { link: string }) =>
  isSafeLink(link) ? (
    <a href={resolveMediaUrl(link)} target="_blank" rel="noreferrer" className="text-work-ink underline">
      Buka berkas
    </a>
  ) : (
    <span className="text-danger-ink">Tautan tidak aman, tidak dapat dibuka</span>
  )

/**
 * The substitute belongs to an approval and the note to a refusal. Each button sends its own value
 * and ignores the other.
 */
function Decision({ leave, period, onClose }: Props & { period: LeavePeriod }) {
  const [substitute, setSubstitute] = useState('')
  const [note, setNote] = useState('')
  const [problem, setProblem] = useState('')
  // An empty list while loading or after a failure. The suggestions are then missing, but the
  // select still offers a choice.
  const recommended = useQuery(guruIzinQueries.substitutes(period)).data ?? []
  const approve = useApproveLeave(leave.id)
  const reject = useRejectLeave(leave.id)
  // Either write blocks both buttons, so a request cannot be approved while its refusal is under
  // way.
  const isBusy = approve.isPending || reject.isPending

  // Builds the callbacks for both decisions, which differ in their texts alone. They are passed
  // with each `mutate` call because closing the dialog is a matter of this component.
  const outcome = (done: string, icon: string, refused: string) => ({
    onSuccess: () => {
      toast.success(done, { icon })
      onClose()
    },
    // Shown inside the dialog and not as a toast, so the inputs remain for another try.
    onError: (error: Error) => setProblem(errorText(error, fallbackFor(error, refused))),
  })
  const approved = `Permohonan izin ${leave.Guru?.nama_guru || 'Guru'} berhasil disetujui!`
  return (
    <>
      <div className="mt-4 grid grid-cols-1 gap-3">
        <FieldFrame label="Guru Pengganti (Inval)">
          <GuruSelect clearable placeholder="Tanpa pengganti" value={substitute} onValueChange={setSubstitute} />
          <div className="flex flex-wrap gap-1.5 empty:hidden">
            {recommended.map(({ id, nama_guru, keterangan }) => (
              <AppButton
                key={id}
                size="xs"
                variant={id === substitute ? 'default' : 'secondary'}
                title={keterangan ?? undefined}
                onClick={() => setSubstitute(id)}
              >
                {nama_guru}
              </AppButton>
            ))}
          </div>
        </FieldFrame>
        <AppInput label="Catatan Penolakan" value={note} onChange={({ target }) => setNote(target.value)} />
        {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
      </div>
      <ModalFooter>
        <DecisionButtons
          isBusy={isBusy}
          refuse={{
            label: 'Tolak',
            isLoading: reject.isPending,
            // The note is optional: left untouched, it is sent as an empty string.
            onClick: () =>
              reject.mutate(note, outcome('Permohonan izin telah ditolak.', '❌', 'Gagal menolak permohonan.')),
          }}
          approve={{
            label: 'Setujui',
            isLoading: approve.isPending,
            // The value is a teacher's id, whether picked in the select or from the suggestions,
            // as both set the same state. It is an empty string when nobody was picked.
            onClick: () => approve.mutate(substitute, outcome(approved, '✅', 'Gagal menyetujui permohonan.')),
          }}
        />
      </ModalFooter>
    </>
  )
}
