/*
 * Shows a form that hands an incoming letter to a staff member with an instruction. The staff list
 * supplies the choices, the letter supplies the values already set, and saving closes the form
 * once it succeeds.
 */
import { z } from 'zod'

import { correspondenceApi } from '@/office/api'
import type { SuratMasuk } from '@/office/rules'
import { useDisposisi } from '@/office/writes'
import { useGuruOptions } from '@/teachers/queries'
import { Facts } from '@/ui/cards/Facts'
import { Field, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * The instruction is trimmed before its length is checked, so one made of spaces alone is refused.
 */
const schema = z.object({
  penerima_id: z.string().min(1, 'Penerima disposisi wajib dipilih'),
  instruksi: z.string().trim().min(1, 'Instruksi disposisi wajib diisi'),
})

/** Says who sees to an incoming letter, and how. */
export default function DisposisiForm({ letter, onClose }: { letter: SuratMasuk; onClose: () => void }) {
  const save = useDisposisi(letter.id)
  // The raw list is taken out because the options are built from it; the rest of the result is
  // spread into the select. Staff without an account are left out, since the value sent is the
  // account's id and not the teacher's.
  const { rawList, ...staff } = useGuruOptions({ jenisPtk: 'ALL' })
  // A disposition goes to an account.
  const recipients = rawList.flatMap(({ User, nama_guru }) => (User?.id ? { value: User.id, label: nama_guru } : []))
  const form = useRecordForm({
    schema,
    blank: { penerima_id: '', instruksi: '' },
    record: letter,
    readAgain: correspondenceApi.getSuratMasukById,
    // A letter without a recipient starts with an empty choice, which the schema refuses until
    // somebody is picked.
    shown: ({ PenerimaDisposisi, disposisi_instruksi }) => ({
      penerima_id: PenerimaDisposisi?.id ?? '',
      instruksi: disposisi_instruksi,
    }),
    // Closes only on success, so a failed save leaves the typed instruction in place.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  const { judul, asal_surat, ringkasan } = letter
  return (
    <FormModal
      title="Disposisi Surat"
      size="lg"
      form={form}
      save={save}
      submitText="Simpan Disposisi"
      onClose={onClose}
    >
      <Facts facts={{ Perihal: judul, 'Asal Surat': asal_surat, ...(ringkasan && { Ringkasan: ringkasan }) }} />
      <Field form={form} name="penerima_id" label="Penerima Disposisi" required wide>
        {(control) => (
          <SearchableSelect
            {...control}
            {...staff}
            options={recipients}
            placeholder="Cari guru atau staf..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <TextareaField form={form} name="instruksi" label="Instruksi" required />
    </FormModal>
  )
}
