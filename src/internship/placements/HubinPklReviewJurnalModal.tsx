/*
 * Takes a verdict on a student's final journal, approved or to be revised, together with a note.
 * Verdict, note and the edition last looked at are local state seeded from the placement, while
 * the placement itself keeps coming in through props and may change under the open dialog. The
 * edition looked at is therefore compared with the current one, and a journal replaced in the
 * meantime has to be opened before the verdict can be saved. Submitting hands placement, verdict
 * and note to the review write, whose success closes the dialog.
 */
import { FileText } from 'lucide-react'
import { useState } from 'react'

import { OutsideLink } from '@/internship/Photos'
import { formatMoment, resolvePhotoUrl } from '@/internship/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { HubinReviewStatus, Penempatan } from './rules'
import { editionOf, REPLACED_TEXT, useFinalJournalReview } from './writes'

/**
 * Keyed by the status value that is stored, so the chosen verdict finds its texts and colours by
 * lookup. The words "Wajib" and "Opsional" are only label text: the text area's `required` is set
 * apart from them and has to be kept in step.
 */
const verdicts = {
  DISETUJUI: {
    button: 'Disetujui',
    look: 'border-green-solid bg-green-soft text-green-ink hover:bg-green-soft',
    label: 'Catatan / Umpan Balik Evaluasi (Opsional)',
    placeholder: 'Tuliskan apresiasi atau catatan kelayakan akhir...',
  },
  REVISI: {
    button: 'Perlu Revisi',
    look: 'border-rose-solid bg-rose-soft text-rose-ink hover:bg-rose-soft',
    label: 'Catatan Masukan Revisi (Wajib)',
    placeholder: 'Uraikan bagian jurnal/portofolio yang perlu diperbaiki oleh siswa...',
  },
}

export default function HubinPklReviewJurnalModal({
  selectedPkl,
  onClose,
}: {
  selectedPkl: Penempatan
  onClose: () => void
}) {
  // Without a journal the hooks below run on their fallbacks, and the dialog shows its title but
  // no form.
  const { Siswa, Mitra, jurnal_json: journal } = selectedPkl
  // Only a stored REVISI opens as REVISI. Another status, or none yet, starts on DISETUJUI.
  const [status, setStatus] = useState<HubinReviewStatus>(journal?.status === 'REVISI' ? 'REVISI' : 'DISETUJUI')
  const [catatan, setNote] = useState(journal?.catatan ?? '')
  const edition = editionOf(selectedPkl)
  // Holds the edition of the first render, while `edition` is worked out anew from the row passed
  // in. They are equal at opening, so the first edition can be judged without a click on its link.
  const [read, markRead] = useState(edition)
  // Opened on edition A, then B arrives: A differs from B, the warning appears and saving is
  // disabled until the link is clicked, which sets `read` to B. A link that does not resolve does
  // not block, since there would be no file to open.
  const isReplaced = read !== edition && !!resolvePhotoUrl(journal?.file_url)
  const review = useFinalJournalReview()
  const guard = useDiscardGuard(catatan !== (journal?.catatan ?? ''), review.isPending)
  const { label, placeholder } = verdicts[status]
  return (
    <Modal
      title={
        <span className="flex items-center gap-2">
          <FileText aria-hidden className="size-4 shrink-0" /> Review Jurnal & Portofolio Akhir
        </span>
      }
      onClose={() => guard(onClose)}
    >
      {journal && (
        <form
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault()
            // Closing hangs on success, so a failed save leaves the dialog open with the note
            // still in it.
            review.mutate({ placement: selectedPkl, status, catatan }, { onSuccess: onClose })
          }}
        >
          <div className="grid gap-3">
            <Facts
              facts={{
                'Siswa Magang': Siswa?.nama_siswa,
                'Mitra Industri (DUDI)': Mitra?.nama,
                ...(journal.submitted_at && { 'Tanggal Pengumpulan': formatMoment(journal.submitted_at) }),
              }}
            />
            <div className="flex items-center justify-between gap-2 rounded-md border p-3">
              <p className="font-medium">
                Berkas Jurnal & Portofolio{' '}
                <span className="block text-sm font-normal text-muted">Format digital / PDF</span>
              </p>
              <OutsideLink link={journal.file_url} onClick={() => markRead(edition)}>
                Buka Berkas
              </OutsideLink>
              {!resolvePhotoUrl(journal.file_url) && <p className="text-sm text-danger-ink">Tautan tidak valid</p>}
            </div>
            {isReplaced && (
              <AppAlert variant="warning" size="sm">
                {REPLACED_TEXT}
              </AppAlert>
            )}
            <FieldFrame label="Kelayakan Berkas">
              <div className="grid grid-cols-2 gap-2">
                {(['DISETUJUI', 'REVISI'] as const).map((verdict) => (
                  <AppButton
                    key={verdict}
                    variant="outline"
                    aria-pressed={verdict === status}
                    className={verdict === status ? verdicts[verdict].look : ''}
                    onClick={() => setStatus(verdict)}
                  >
                    {verdicts[verdict].button}
                  </AppButton>
                ))}
              </div>
            </FieldFrame>
            <Textarea
              label={label}
              placeholder={placeholder}
              required={status === 'REVISI'}
              value={catatan}
              onChange={({ target }) => setNote(target.value)}
            />
          </div>
          <ModalFooter>
            <AppButton variant="outline" onClick={onClose}>
              Batal
            </AppButton>
            <AppButton
              type="submit"
              variant={status === 'REVISI' ? 'danger' : 'primary'}
              disabled={isReplaced}
              isLoading={review.isPending}
            >
              Simpan Review
            </AppButton>
          </ModalFooter>
        </form>
      )}
    </Modal>
  )
}
