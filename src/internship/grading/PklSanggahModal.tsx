/*
 * Shows one dialog with two faces: a form that files a claim for an intern, or the claim already
 * on record with its status. The outer component picks the face and holds the note, so that
 * closing can ask before typed text is lost. Filing and reviewing both go through `useWrite` and
 * close the dialog only after success, leaving it open when the request fails.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { getPklExemption, SANGGAH_REASONS, type NilaiPkl, type PklSanggah, type SanggahReason } from './rules'

/**
 * Without `canReview` an existing claim can be read but not decided.
 */
type Props = { student: NilaiPkl; canReview?: boolean; onClose: () => void }

/** Files the claim that an intern is not to be graded, or shows it and has it reviewed. */
export default function PklSanggahModal(props: Props) {
  const { student, onClose } = props
  // Kept here and not in the form, because the dialog's own close button needs it for the guard as
  // well.
  const [note, setNote] = useState('')
  // Spaces alone do not count as text worth a question.
  const guard = useDiscardGuard(!!note.trim())
  const leave = () => guard(onClose)
  // Both parts are needed. A student exempt without a claim on record, or whose claim does not
  // exempt them, gets the form.
  const claim = getPklExemption(student).exempted && student.pkl_sanggah
  return (
    <Modal
      title="Sanggah & Pengecualian Nilai PKL"
      description={`${student.nama_siswa} (${student.nama_kelas || student.nis})`}
      size="lg"
      onClose={leave}
    >
      {claim ? <Claim {...props} claim={claim} /> : <ClaimForm {...props} {...{ note, setNote }} onCancel={leave} />}
    </Modal>
  )
}

/**
 * `Object.entries` types its keys as plain strings, hence the cast. The options appear in the
 * order of `SANGGAH_REASONS`.
 */
const reasons = Object.entries(SANGGAH_REASONS).map(([value, { label }]) => ({ value: value as SanggahReason, label }))

type FormProps = Props & { note: string; setNote: (note: string) => void; onCancel: () => void }

function ClaimForm({ student, note, setNote, onCancel, onClose }: FormProps) {
  const [alasan, setAlasan] = useState<SanggahReason>('SISWA_KELUAR')
  // The note is passed in with the call, while the reason is taken from the state of the current
  // render.
  const file = useWrite(
    (catatan: string) => hubinApi.submitPklSanggah(student.siswa_pkl_id, { alasan, catatan }),
    ['penempatan-pkl'],
    {
      done: `Sanggah untuk ${student.nama_siswa} disimpan & dikecualikan dari Colek WA`,
      failed: 'Gagal mengirim sanggah',
    },
  )
  function submit(event: FormEvent) {
    event.preventDefault()
    // Counts without outer spaces, so "  abc  " has 3 characters and is refused, although the
    // `required` attribute would let it pass. After success `onClose` is called directly and not
    // through the guard, since the note has been sent; after a failure it is still there for
    // another try.
    if (note.trim().length < 5) toast.error('Mohon isi catatan sanggah minimal 5 karakter')
    else file.mutate(note.trim(), { onSuccess: onClose })
  }
  return (
    <form onSubmit={submit}>
      <div className="grid gap-4">
        <p className="text-muted">
          Siswa yang disanggah akan <b>langsung dikecualikan</b> dari perhitungan tagihan <b>Colek WA</b> sehingga Anda
          tidak terus terjaring pengingat untuk siswa yang sudah keluar/mutasi.
        </p>
        <FieldFrame label="Alasan Pengecualian" htmlFor="sanggah-alasan">
          <Select id="sanggah-alasan" options={reasons} value={alasan} onChange={setAlasan} />
        </FieldFrame>
        <FieldFrame label="Catatan Lapangan" htmlFor="sanggah-catatan" required>
          <Textarea
            id="sanggah-catatan"
            required
            rows={3}
            placeholder="Contoh: Siswa sudah mengundurkan diri dari sekolah sejak awal November 2026..."
            value={note}
            onChange={({ target }) => setNote(target.value)}
          />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onCancel}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={file.isPending}>
          Kirim Sanggah & Kecualikan
        </AppButton>
      </ModalFooter>
    </form>
  )
}

/**
 * Has a text for each status that `Claim` can look up, including the fallback `PENDING`.
 */
const statusTexts = { PENDING: 'Menunggu Review Hubin/Kaprog', APPROVED: 'Disetujui (Nonaktif)', REJECTED: 'Ditolak' }

function Claim({ student, claim, canReview, onClose }: Props & { claim: PklSanggah }) {
  // A claim without a status counts as waiting, so a reviewer gets the buttons for it too.
  const status = claim.status ?? 'PENDING'
  const review = useWrite(
    async (decision: 'APPROVE' | 'REJECT') => {
      // The response is dropped and the decision returned in its place, because `done` chooses its
      // message by it.
      await hubinApi.reviewPklSanggah(student.siswa_pkl_id, { decision })
      return decision
    },
    ['penempatan-pkl'],
    {
      done: (decision) =>
        decision === 'APPROVE'
          ? `Penempatan PKL ${student.nama_siswa} dinonaktifkan (BATAL)`
          : `Sanggah ${student.nama_siswa} ditolak — siswa kembali ke daftar penilaian`,
      failed: 'Gagal memproses review sanggah',
    },
  )
  // Gives the props for one of the two buttons. Both are disabled while a review runs, so a second
  // decision cannot follow the first, but only the pressed one shows the spinner: after `REJECT`,
  // `review.variables` equals "REJECT" and the approving button is merely disabled.
  const decide = (decision: 'APPROVE' | 'REJECT') => ({
    disabled: review.isPending,
    isLoading: review.isPending && review.variables === decision,
    onClick: () => review.mutate(decision, { onSuccess: onClose }),
  })
  return (
    <>
      <div className="grid gap-1 rounded-md border border-warning-line bg-warning-soft p-3">
        <p className="font-semibold text-warning-ink">Status: {statusTexts[status]}</p>
        <p>
          <b>Alasan:</b> {getPklExemption(student).reasonLabel}
        </p>
        <p>
          <b>Catatan Guru:</b> {claim.catatan}
        </p>
        <p className="text-sm text-muted">Dikirim oleh {claim.submitted_by_name || 'Guru'}</p>
      </div>
      {canReview && status === 'PENDING' && (
        <ModalFooter>
          <AppButton variant="outline" {...decide('REJECT')}>
            Tolak Sanggah
          </AppButton>
          <AppButton {...decide('APPROVE')}>Terima & Nonaktifkan PKL</AppButton>
        </ModalFooter>
      )}
    </>
  )
}
