/*
 * Creates, edits or shows one activity type in a modal, as `mode` says. The type is read by its id
 * and handed to the form as its record, with the query itself going to the modal. Values that pass
 * the schema go to the save mutation, and `onSuccess` runs only after it has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { Badge } from '@/ui/feedback/Badge'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { NumberField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from '@/ui/form/FormModal'

import { jenisKegiatanMasterApi } from './api'
import { jenisKegiatanQueries } from './queries'
import { useSaveJenisKegiatan } from './writes'

type Props = { itemId?: string; mode?: FormMode; onSuccess: () => void; onCancel: () => void }

/**
 * Feeds both the schema's check and the select's options, so a kind added here is offered and
 * accepted at once.
 */
const kinds = ['PEMBIASAAN', 'KBM', 'ESKUL']

/**
 * The name is trimmed first, so one made of spaces is refused as empty. The order may be null,
 * which stands for none given.
 */
const schema = z.object({
  nama: z.string().trim().min(1, 'Nama wajib diisi').max(100, 'Nama maksimal 100 karakter'),
  tipe: z.string().refine((tipe) => kinds.includes(tipe), 'Pilih tipe kegiatan yang valid'),
  urutan: z.number().nullable(),
  aktif: z.boolean(),
})

/**
 * The line under the title, with one text for each form mode.
 */
const purposes = { create: 'Input Data Baru', edit: 'Update Data', view: 'Informasi Detail' }

export default function JenisKegiatanForm({ itemId, mode = 'create', onSuccess, onCancel }: Props) {
  const type = useQuery(jenisKegiatanQueries.detail(itemId))
  const save = useSaveJenisKegiatan(itemId)
  const form = useRecordForm({
    schema,
    blank: { nama: '', tipe: 'KBM', urutan: null, aktif: true },
    mode,
    record: type.data,
    readAgain: jenisKegiatanMasterApi.getById,
    save: ({ urutan, ...values }) => {
      // No order is left out; only one that was there has to be emptied.
      const hadOrder = typeof type.data?.urutan === 'number'
      // If the type had order 3 and the field was emptied, null is sent to clear it; if it had
      // none, undefined leaves it out. An order of 0 is kept, since `??` replaces only null and
      // undefined.
      save.mutate({ ...values, urutan: urutan ?? (hadOrder ? null : undefined) }, { onSuccess })
    },
  })
  // Here it only shortens two labels; the mode itself is handed to `useRecordForm`.
  const isView = mode === 'view'
  return (
    <FormModal
      title={
        <>
          Form Kategori <span className="block text-sm font-normal text-muted">{purposes[mode]}</span>
        </>
      }
      size="lg"
      form={form}
      record={type}
      name="Data jenis kegiatan"
      save={save}
      submitText={mode === 'create' ? 'Buat Jenis Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <FormSection title="Informasi Jenis Kegiatan">
        <TextField form={form} name="nama" label="Nama Kegiatan" required wide placeholder="Entry Nama Kegiatan..." />
        <SelectField
          form={form}
          name="tipe"
          label="Tipe"
          required
          placeholder="Pilih Tipe..."
          options={kinds.map((value) => ({ value, label: value }))}
        />
        <NumberField
          form={form}
          name="urutan"
          label={isView ? 'Urutan' : 'Urutan Tampil'}
          hint="Sorting Order"
          placeholder="0"
        />
        <SwitchField
          form={form}
          name="aktif"
          label={isView ? 'Status' : 'Status Aktif'}
          hint="Aktifkan untuk menampilkan di pendaftaran kegiatan."
          show={(aktif: boolean) => (aktif ? <Badge variant="success">AKTIF</Badge> : 'NONAKTIF')}
        />
      </FormSection>
    </FormModal>
  )
}
