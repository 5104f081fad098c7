/*
 * Shows the form for reporting a damaged asset and sends it as a new repair. The schema checks the
 * input, `useRecordForm` holds it, and the save closes the dialog once it succeeds.
 */
import { z } from 'zod'

import { useSarprasAsetOptions } from '@/facilities/queries'
import { useCreateRepair } from '@/facilities/writes'
import { Field, MoneyField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * Only the asset is compulsory. An empty cost is `null`, which differs from a repair that costs 0.
 */
const schema = z.object({
  asset_id: z.string().min(1, 'Aset wajib dipilih'),
  teknisi: z.string().trim(),
  biaya: z.number().min(0, 'Biaya tidak boleh negatif').nullable(),
  deskripsi: z.string().trim(),
})

/** Reports an asset for repair. */
export default function RepairForm({ onClose }: { onClose: () => void }) {
  // Called without a filter, so assets that cannot be lent, or are all lent out, can be reported
  // too.
  const { options, isLoading, isError, refetch } = useSarprasAsetOptions()
  const save = useCreateRepair()
  const form = useRecordForm({
    schema,
    blank: { asset_id: '', teknisi: '', biaya: null, deskripsi: '' },
    // An empty cost is passed on as `undefined`, not as `null` or 0. After a failure the form
    // stays open with what was typed.
    save: ({ biaya, ...repair }) => save.mutate({ ...repair, biaya: biaya ?? undefined }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Laporkan Perbaikan"
      size="lg"
      form={form}
      save={save}
      failed="Gagal membuat data perbaikan"
      onClose={onClose}
    >
      <Field form={form} name="asset_id" label="Aset" required wide>
        {(control) => (
          <SearchableSelect
            {...control}
            {...{ options, isLoading, isError, refetch }}
            placeholder="Cari aset..."
            emptyMessage="Aset tidak ditemukan."
          />
        )}
      </Field>
      <TextField form={form} name="teknisi" label="Teknisi / Penanggung Jawab" wide />
      <MoneyField form={form} name="biaya" label="Biaya Perbaikan" wide />
      <TextareaField form={form} name="deskripsi" label="Keluhan / Kerusakan" />
    </FormModal>
  )
}
