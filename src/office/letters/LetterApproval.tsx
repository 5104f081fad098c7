/*
 * Lets a signer read an outgoing letter and sign or reject it, while making sure the decision
 * concerns the text that was read. The live query keeps `letter` current, and `seen` holds the
 * version the signer has in view. When the two differ, the decision buttons give way to a warning
 * until the signer confirms having read the new text. Rejecting takes a second step, in which a
 * reason must be written.
 */
import { FileText } from 'lucide-react'
import { useState } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { suratKeluarQueries } from '@/office/queries'
import { awaitsSignature, saysTheSame, splitSummary, suratKeluarStatuses, type SuratKeluarRecord } from '@/office/rules'
import { useSignSuratKeluar } from '@/office/writes'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { appointmentFacts } from './appointment'
import { openSuratKeluarPdf } from './letterFiles'
import { StatusBadge } from './LetterStatus'

/** Shows the signer a letter as it stands now, to be signed or sent back with a reason. */
export default function LetterApproval({ id, onDone }: { id: string; onDone?: () => void }) {
  const read = useLiveQuery(suratKeluarQueries.detail(id))
  const sign = useSignSuratKeluar(id)
  /** Nothing until the signer means to reject. */
  const [reason, setReason] = useState<string>()
  const letter = read.data
  /** As the signer has read it. A copy from the cache is read again before anybody can decide. */
  const [seen, see] = useState<SuratKeluarRecord>()
  // Setting state while rendering is allowed here because the `!seen` guard ends it after one
  // pass. Later refreshes leave `seen` alone; otherwise a change could never be noticed.
  if (letter && !seen && read.isFetchedAfterMount) see(letter)
  if (!letter) return <Reading query={read} name="Surat" />

  const { Siswa, status, alasan_penolakan } = letter
  // Facts that apply only to some letters are spread in, so a letter without a student or a
  // rejection shows no empty line for them.
  const facts = {
    Perihal: letter.judul,
    'Nomor Surat': letter.nomor_surat,
    'Tanggal Surat': formatTenantDateTime(letter.tanggal_surat),
    Tujuan: letter.tujuan_surat,
    ...(Siswa && { Siswa: [Siswa.nama_siswa, Siswa.Kelas?.nama_kelas].filter(Boolean).join(', ') }),
    Isi: splitSummary(letter.isi_ringkas).content,
    ...appointmentFacts(letter.pemanggilan),
    ...(status === 'DITOLAK' && { 'Alasan Penolakan': alasan_penolakan }),
  }
  const isOpen = awaitsSignature(letter)
  // Matters only while the letter awaits a signature; once it is decided, a difference calls for
  // no warning. A reason being typed survives the warning, as it is kept in this component's
  // state.
  const isChanged = isOpen && !!seen && !saysTheSame(letter, seen)
  // A failed decision may mean that the letter has changed or was decided elsewhere, so it is read
  // again.
  const then = { onSuccess: () => onDone?.(), onError: () => void read.refetch() }
  // Also true during a background refresh and before the first version is recorded, so nobody can
  // decide on a copy about to be replaced.
  const isBusy = sign.isPending || read.isFetching || !seen
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex items-center justify-between gap-2">
        <StatusBadge looks={suratKeluarStatuses} status={status} />
        <AppButton variant="outline" size="sm" onClick={() => openSuratKeluarPdf(letter)}>
          <FileText aria-hidden /> Buka PDF
        </AppButton>
      </div>
      <Facts facts={facts} />
      {isChanged && (
        <AppAlert variant="warning">
          <p>Surat ini baru saja diubah. Baca lagi isinya sebelum memutuskan.</p>
          <AppButton variant="outline" size="sm" className="mt-2" onClick={() => see(letter)}>
            Sudah Saya Baca
          </AppButton>
        </AppAlert>
      )}
      {isOpen && !isChanged && reason === undefined && (
        <div className="flex justify-end gap-2 max-sm:*:flex-1">
          <DecisionButtons
            isBusy={isBusy}
            refuse={{ label: 'Tolak', onClick: () => setReason('') }}
            approve={{
              label: 'Setujui & Tanda Tangani',
              isLoading: isBusy,
              // Sends the current `letter`, which says the same as `seen` here, since this button
              // is hidden when they differ.
              onClick: () => sign.mutate({ letter, status: 'DIKIRIM' }, then),
            }}
          />
        </div>
      )}
      {isOpen && !isChanged && reason !== undefined && (
        <>
          <Textarea
            label="Alasan Penolakan"
            required
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
          <div className="flex justify-end gap-2 max-sm:*:flex-1">
            <AppButton variant="outline" disabled={isBusy} onClick={() => setReason(undefined)}>
              Batal
            </AppButton>
            <AppButton
              variant="danger"
              disabled={!reason.trim()}
              isLoading={isBusy}
              onClick={() => sign.mutate({ letter, status: 'DITOLAK', alasan: reason.trim() }, then)}
            >
              Tolak Surat
            </AppButton>
          </div>
        </>
      )}
    </div>
  )
}
