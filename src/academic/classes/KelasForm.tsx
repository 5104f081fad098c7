import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { jurusanLabel } from '@/academic/majors/rules'
import { useJenjang } from '@/academic/state'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { JurusanField } from '@/ui/form/JurusanField'

import { kelasQueries } from './queries'
import type { Kelas } from './rules'
import { useSaveKelas } from './writes'

type Props = {
  mode?: 'create' | 'edit' | 'view'
  /** The class to change or show. */
  kelasId?: string
  initialTingkat?: number
  onClose: () => void
}

const schema = z.object({
  nama_kelas: z.string().trim().min(1, 'Nama kelas wajib diisi'),
  tingkat: z.number().min(1, 'Tingkat minimal 1').max(13, 'Tingkat maksimal 13'),
  jurusan_id: z.string().nullable(),
  device_id: z.string(),
  is_active: z.boolean(),
})

const blank = { nama_kelas: '', jurusan_id: null, device_id: '', is_active: true }

export default function KelasForm({ mode = 'create', kelasId, initialTingkat, onClose }: Props) {
  const { tingkatOptions, hasMajors } = useJenjang()
  const kelas = useQuery(kelasQueries.detail(kelasId))
  const save = useSaveKelas(kelasId)
  const { form, submit } = useRecordForm({
    schema,
    blank: { ...blank, tingkat: initialTingkat ?? tingkatOptions[0]?.value },
    record: kelas.data,
    save: ({ device_id, ...values }) =>
      save.mutate({ ...values, ...(device_id && { device_id }) }, { onSuccess: onClose }),
  })

  if (mode === 'view' || (mode === 'edit' && !kelas.data)) {
    return (
      <Modal title="Informasi Kelas" onClose={onClose}>
        {kelas.data ? <KelasDetail kelas={kelas.data} onClose={onClose} /> : <Reading query={kelas} />}
      </Modal>
    )
  }
  return (
    <FormModal
      title="Informasi Kelas"
      submitText={mode === 'edit' ? 'Simpan Perubahan' : 'Buat Kelas Baru'}
      save={save}
      onSubmit={submit}
      onClose={onClose}
    >
      <TextField
        form={form}
        name="nama_kelas"
        label="Nama Kelas"
        required
        wide
        hint="Contoh: X IPA 1"
        placeholder="Entry Nama Kelas..."
      />
      <SelectField
        form={form}
        name="tingkat"
        label="Tingkat"
        required
        placeholder="Pilih Tingkat"
        options={tingkatOptions}
      />
      {hasMajors && <JurusanField form={form} name="jurusan_id" required />}
      <SwitchField
        form={form}
        name="is_active"
        label="Status Keaktifan Kelas"
        hint="Nonaktifkan kelas untuk menyembunyikannya dari dropdown operasional absensi tahun ajaran baru."
      />
    </FormModal>
  )
}

function KelasDetail({ kelas, onClose }: { kelas: Kelas; onClose: () => void }) {
  const { hasMajors } = useJenjang()
  const facts = {
    'Nama Kelas': kelas.nama_kelas,
    Tingkat: `Kelas ${kelas.tingkat}`,
    ...(hasMajors && { Jurusan: kelas.Jurusan ? jurusanLabel(kelas.Jurusan) : '-' }),
    'Status Keaktifan': kelas.is_active ? <Badge variant="success">Aktif</Badge> : <Badge>Nonaktif</Badge>,
  }
  return (
    <>
      <ModalBody>
        <Facts facts={facts} />
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup Detail
        </AppButton>
      </ModalFooter>
    </>
  )
}
