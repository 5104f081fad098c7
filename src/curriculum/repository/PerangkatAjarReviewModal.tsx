/*
 * Shows a whole teaching document beside a decision and a note for the teacher, and stores the
 * verdict. The perangkat prop and the studio query's answer together stand for the text the
 * reviewer has read. On submit the schema checks the form, the document is fetched anew and
 * compared with that text, and only an unchanged one gets the review request. Success closes the
 * dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { isSame } from '@/core/edits'
import { Failure } from '@/core/request'
import { kurikulumApi, type PerangkatReview } from '@/curriculum/api'
import { getBahanAjarReader } from '@/curriculum/modules/api'
import { moduleQueries } from '@/curriculum/modules/queries'
import type { ReaderContent } from '@/curriculum/modules/rules'
import type { PerangkatAjar } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { documentKinds } from './writes'

const WholeDocument = lazy(() => import('@/curriculum/modules/WholeDocument'))

/**
 * The form starts with the document's own status, so one that is still PENDING fails this enum and
 * the user is told to choose a decision.
 */
const reviewSchema = z.object({
  status: z.enum(['APPROVED', 'REJECTED'], 'Keputusan verifikasi wajib dipilih'),
  catatan_reviewer: z.string().trim().optional(),
})
const decisions = [
  { value: 'APPROVED', label: 'Setujui' },
  { value: 'REJECTED', label: 'Perlu revisi' },
]

/**
 * Only what a reviewer reads counts: the text, the file and the meetings. Missing values become ''
 * or [], so null on one side and undefined on the other are no difference, and a changed title or
 * status does not stop a review.
 */
const textOf = (document?: PerangkatAjar | null, module?: ReaderContent) => [
  document?.html_content || '',
  // Behind the address may stand a signature, new with every read.
  document?.file_url?.split('?')[0] || '',
  module?.konten ?? [],
]

type Props = { onClose: () => void; perangkat: PerangkatAjar }

export default function PerangkatAjarReviewModal({ onClose, perangkat }: Props) {
  const [form, setForm] = useState({ status: perangkat.status, catatan_reviewer: perangkat.catatan_reviewer ?? '' })
  // The save button stays disabled until this has data; without it the comparison below would set
  // the stored meetings against an empty list.
  const meetings = useQuery(moduleQueries.studio(perangkat.id, {}))
  const review = useWrite(
    async (data: PerangkatReview) => {
      // Read at the moment of saving, side by side, and in the order of textOf's two parameters.
      const now = await Promise.all([kurikulumApi.getPerangkatById(perangkat.id), getBahanAjarReader(perangkat.id, {})])
      if (!isSame(textOf(...now), textOf(perangkat, meetings.data)))
        throw new Failure('Dokumen ini baru saja diubah gurunya. Tutup dan baca lagi sebelum memverifikasi.')
      return kurikulumApi.reviewPerangkatAjar(perangkat.id, data)
    },
    documentKinds,
    {
      done: 'Status verifikasi perangkat ajar berhasil diperbarui',
      failed: 'Gagal memperbarui status verifikasi',
    },
  )
  const guard = useDiscardGuard(form.catatan_reviewer !== (perangkat.catatan_reviewer ?? ''), review.isPending)
  function submit() {
    // The parsed data is sent, not the form, so the note goes out trimmed.
    const { data, error } = reviewSchema.safeParse(form)
    if (error) toast.error(error.issues[0]!.message)
    else review.mutate(data, { onSuccess: onClose })
  }
  // A missing teacher or subject is dropped before joining, so no bullet is left dangling.
  const description = [perangkat.judul, perangkat.Guru?.nama_guru, perangkat.Mapel?.nama_mapel]
    .filter(Boolean)
    .join(' • ')
  return (
    <Modal title="Verifikasi Perangkat Ajar" description={description} size="6xl" onClose={() => guard(onClose)}>
      <div className="grid gap-4 lg:grid-cols-[1fr_18rem]">
        <WholeDocument perangkat={perangkat} />
        <div className="space-y-3">
          <FieldFrame label="Keputusan" required>
            <Select
              placeholder="Pilih keputusan"
              options={decisions}
              value={form.status}
              onChange={(status) => setForm({ ...form, status })}
            />
          </FieldFrame>
          <FieldFrame label="Catatan untuk Guru">
            <Textarea
              rows={5}
              value={form.catatan_reviewer}
              onChange={({ target }) => setForm({ ...form, catatan_reviewer: target.value })}
            />
          </FieldFrame>
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={!meetings.data} isLoading={review.isPending} onClick={submit}>
          Simpan Verifikasi
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
