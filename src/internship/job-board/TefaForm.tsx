/*
 * Creates or edits one teaching factory order in a modal form. The fields hold plain strings, the
 * schema turns them into what is sent, and the save hook sends it; the modal closes once that
 * succeeds. Whether an order was passed in decides between the two modes: it sets the title, the
 * id given to the save hook and the record that fills the form.
 */
import { z } from 'zod'

import { allPages } from '@/core/lists'
import { dayOf, inList } from '@/core/records'
import { hubinApi } from '@/internship/api'
import { usePartnerNames } from '@/internship/partners/queries'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, MoneyField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { TEFA_STATES, TEFA_STATUSES, type TefaOrder } from './rules'
import { useSaveOrder } from './writes'

/**
 * An untouched text or date field holds an empty string, which is sent as null. The text is not
 * trimmed, so a description of spaces alone stays as typed.
 */
const optional = z.string().transform((text) => text || null)

/**
 * Only the name and the status must be filled in. An order without a partner, value or dates is
 * valid and carries null for them.
 */
const schema = z.object({
  nama_proyek: z.string().trim().min(1, 'Nama proyek/order harus diisi'),
  mitra_id: optional,
  nilai_kontrak: z.number().nullable(),
  status_proyek: z.enum(TEFA_STATUSES, 'Pilih status proyek'),
  tanggal_mulai: optional,
  tanggal_target: optional,
  deskripsi: optional,
})

/**
 * Typed as the schema's input, not its output: the optional fields start as empty strings here and
 * become null only when the form is parsed.
 */
const blank: z.input<typeof schema> = {
  nama_proyek: '',
  mitra_id: '',
  nilai_kontrak: null,
  status_proyek: 'PERENCANAAN',
  tanggal_mulai: '',
  tanggal_target: '',
  deskripsi: '',
}

export default function TefaForm({ order, onClose }: { order?: TefaOrder; onClose: () => void }) {
  // rawList is taken out because the rest is spread onto SearchableSelect below, which should not
  // receive it.
  const { rawList: _records, ...partners } = usePartnerNames()
  // The id is undefined for a new order.
  const save = useSaveOrder(order?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: order,
    readAgain: inList(() => allPages(hubinApi.getTefaOrders<TefaOrder>)),
    // Overrides just the two dates when a stored order fills the form, passing them through dayOf
    // to suit the date fields. The parameter shadows the outer order, so the function works on
    // whichever record it is handed.
    shown: (order) => ({
      tanggal_mulai: dayOf(order.tanggal_mulai),
      tanggal_target: dayOf(order.tanggal_target),
    }),
    // Closing hangs on success, so a failed save leaves the form open with what was typed.
    save: (typed) => save.mutate(typed, { onSuccess: onClose }),
  })
  return (
    <FormModal title={order ? 'Ubah Order TEFA' : 'Tambah Order TEFA'} form={form} save={save} onClose={onClose}>
      <TextField form={form} name="nama_proyek" label="Nama Proyek / Order" required wide />
      <Field form={form} name="mitra_id" label="Mitra Pemesan" wide>
        {(control) => (
          <SearchableSelect
            {...control}
            {...partners}
            clearable
            placeholder="Tanpa mitra"
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <MoneyField form={form} name="nilai_kontrak" label="Nilai Kontrak" />
      <SelectField form={form} name="status_proyek" label="Status" options={TEFA_STATES} required />
      <DateField form={form} name="tanggal_mulai" label="Tanggal Mulai" />
      <DateField form={form} name="tanggal_target" label="Target Selesai" />
      <TextareaField
        form={form}
        name="deskripsi"
        label="Deskripsi"
        hint="Nama, deskripsi dan nilai kontrak dapat tampil di portal publik sekolah."
      />
    </FormModal>
  )
}
