/*
 * Collects a new voucher's code, discount, last day and note, checks them against one schema and
 * hands them to the create mutation. The modal gets both the form and that same mutation, while
 * the parent decides by mounting it whether the dialog exists.
 */
import { z } from 'zod'

import { DateField, MoneyField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useCreateVoucher } from './writes'

/**
 * An untouched discount is null, which the first step lets through and the pipe then refuses, so
 * saved values hold a plain number: null and 0 fail, 5000 passes.
 */
const schema = z.object({
  code: z.string().trim().min(2, 'Kode voucher minimal 2 karakter').max(50, 'Kode voucher maksimal 50 karakter'),
  discount: z
    .number()
    .nullable()
    .pipe(z.number('Nominal diskon wajib diisi').positive('Nominal diskon harus lebih dari 0')),
  description: z.string().max(255, 'Keterangan maksimal 255 karakter'),
  validUntil: z.string(),
})

export default function VoucherFormModal({ onClose }: { onClose: () => void }) {
  const create = useCreateVoucher()
  const form = useRecordForm({
    schema,
    blank: { code: '', discount: null, description: '', validUntil: '' },
    // Closing hangs on success alone: a failed write leaves the dialog open.
    save: (values) => create.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Tambah Voucher"
      size="lg"
      form={form}
      save={create}
      failed="Gagal membuat voucher"
      onClose={onClose}
    >
      <TextField form={form} name="code" label="Kode Voucher" required placeholder="HEMAT5" />
      <MoneyField form={form} name="discount" label="Nominal Diskon" required />
      <DateField form={form} name="validUntil" label="Berlaku Sampai" hint="Kosongkan bila berlaku selamanya." wide />
      <TextareaField form={form} name="description" label="Keterangan" rows={2} />
    </FormModal>
  )
}
