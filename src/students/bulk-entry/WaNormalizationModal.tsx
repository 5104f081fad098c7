/*
 * Explains the tidying of phone numbers, starts it on request and shows the counts it brings back.
 * The work itself is the caller's onRunNormalization; the dialog keeps only the state of that one
 * mutation. While it runs the dialog cannot be closed, and once it has succeeded the counts take
 * the place of the start button.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { declinedText, Failure } from '@/core/request'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { Register } from './rules'

/**
 * Each count may be missing from the answer, and is then undefined in the summary.
 */
type Counts = Partial<Record<'total' | 'updated' | 'unchanged' | 'invalid', number>>

/**
 * targetType chooses only the wording. Whose numbers are changed depends on the function passed
 * in, so the two must match.
 */
type Props = {
  targetType: Register
  /** Has the server tidy every number, and counts what it did. */
  onRunNormalization: () => Promise<{ message?: string; data?: Counts | null }>
  /**
   * Called after a success only, never after a failure.
   */
  onSuccessRefresh?: () => void
  onClose: () => void
}

/**
 * Serves an answer without data or message, and is also handed to declinedText.
 */
const DECLINED = 'Gagal menjalankan normalisasi nomor WhatsApp'

/**
 * Each text is also its React key, so no two may be equal.
 */
const steps = [
  'Menghapus karakter non-angka seperti spasi, strip (`-`), titik, dan simbol tambahan.',
  'Mengubah awalan kode negara (`+62`, `62`, `8`) menjadi format standar `08xxxxxxxxxx`.',
  'Secara otomatis memperbarui cache akademik & user untuk menjaga sinkronisasi data presensi & chatbot.',
]

/** Each opening starts without a result. */
export default function WaNormalizationModal({ targetType, onRunNormalization, onSuccessRefresh, onClose }: Props) {
  const isStudents = targetType === 'siswa'
  const run = useMutation({
    mutationFn: async () => {
      const { data, message } = await onRunNormalization()
      // An answer without data counts as a failure, even if the request went through: the throw
      // leads to onError, and the start button stays for another try.
      if (!data) throw new Failure(message || DECLINED)
      return { counts: data, message }
    },
    onSuccess: ({ message }) => {
      // An empty message falls back to the fixed text as well.
      toast.success(message || 'Normalisasi No WA berhasil dijalankan!')
      onSuccessRefresh?.()
    },
    onError: (error) => toast.error(declinedText(error, DECLINED, 'Terjadi kesalahan saat normalisasi nomor WhatsApp')),
  })
  // Undefined until a run succeeds. It decides on the summary, on 'Batal' or 'Selesai', and on
  // whether another start is offered.
  const counts = run.data?.counts
  return (
    <Modal
      title={isStudents ? 'Normalisasi No WA Siswa & Ortu' : 'Normalisasi No WA Guru'}
      size="lg"
      disableClose={run.isPending}
      onClose={onClose}
    >
      <section className="grid gap-2 text-base">
        <h3 className="font-semibold">Pembersihan & Format Standar WhatsApp</h3>
        <p>
          {isStudents
            ? 'Format seluruh nomor HP siswa & orang tua akan disesuaikan ke format standar (08xxx).'
            : 'Format seluruh nomor HP guru akan disesuaikan ke format standar (08xxx).'}
        </p>
        <ul className="list-disc space-y-1 pl-5 text-sm text-muted">
          {steps.map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ul>
      </section>
      {counts && (
        <section className="mt-4 grid gap-2">
          <h3 className="text-base font-semibold">📊 Ringkasan Hasil Normalisasi</h3>
          <Facts
            facts={{
              'Total Diproses': counts.total,
              Diperbarui: counts.updated,
              'Sudah Rapi': counts.unchanged,
              'Tidak Valid': counts.invalid,
            }}
          />
        </section>
      )}
      <ModalFooter>
        <AppButton variant="outline" disabled={run.isPending} onClick={onClose}>
          {counts ? 'Selesai' : 'Batal'}
        </AppButton>
        {!counts && (
          <AppButton isLoading={run.isPending} onClick={() => run.mutate()}>
            {run.isPending ? 'Memproses Normalisasi...' : 'Jalankan Normalisasi Massal'}
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
