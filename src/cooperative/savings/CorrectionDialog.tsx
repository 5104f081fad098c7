/*
 * Asks for a reason and posts a reversal of one passbook entry. The form trims and checks the
 * reason, then hands it to the reversal mutation together with the entry's id and account id. The
 * dialog closes itself only when that mutation succeeds.
 */
import { z } from 'zod'

import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { formatRupiahRounded, isMoneyIn, type PassbookEntry } from './rules'
import { useReversal } from './writes'

/**
 * Trimming comes before the length check, so a reason of spaces alone is refused as empty.
 */
const schema = z.object({ reason: z.string().trim().min(1, 'Alasan koreksi wajib diisi.') })

/** Takes a movement back by an opposite one. Both stay in the book. */
export function CorrectionDialog({ target, onClose }: { target: PassbookEntry; onClose: () => void }) {
  const save = useReversal()
  const form = useRecordForm({
    schema,
    blank: { reason: '' },
    // The entry must carry an id here. PassbookEntries keeps to this by drawing no correction
    // button for an entry without one.
    save: ({ reason }) => save.mutate({ id: target.id!, savingId: target.savingId, reason }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Koreksi Transaksi"
      size="md"
      form={form}
      save={save}
      submitText="Buat Jurnal Balik"
      failed="Gagal mengoreksi transaksi."
      onClose={onClose}
    >
      <p className="col-span-full">
        {isMoneyIn(target) ? 'Setoran' : 'Penarikan'} <b>{formatRupiahRounded(target.amount)}</b> pada{' '}
        {target.savingCategoryName} akan dibatalkan dengan transaksi pembalik. Keduanya tetap tercatat di buku tabungan.
      </p>
      <TextareaField
        form={form}
        name="reason"
        label="Alasan Koreksi"
        required
        rows={2}
        maxLength={150}
        placeholder="Contoh: Salah nominal"
      />
    </FormModal>
  )
}
