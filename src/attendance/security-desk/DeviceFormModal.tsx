/*
 * Shows one form that serves both to register a terminal and to edit one; whether `editingDevice`
 * is given decides the titles, the messages and the request sent. Input passes through `schema`
 * and then `save`, which closes the dialog once the write succeeds. The device ID can be typed for
 * a new terminal only, as its field is disabled while editing.
 */
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { useWrite } from '@/core/cache'
import { allPages } from '@/core/lists'
import { inList } from '@/core/records'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Field } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { deviceApi } from './api'
import type { AttendanceDevice, DeviceForm } from './rules'

/**
 * `trim` runs before `min`, so a name of spaces alone counts as empty and is refused. `kelas_id`
 * has no minimum: an empty string is the valid choice of no class, the value of the first option
 * below.
 */
const schema = z.object({
  device_id: z.string().trim().min(1, 'Device ID / MAC Hardware wajib diisi'),
  name: z.string().trim().min(1, 'Nama Terminal wajib diisi'),
  kelas_id: z.string(),
})

const blank = { device_id: '', name: '', kelas_id: '' }

type Props = { editingDevice?: AttendanceDevice; onClose: () => void }

/** Registers a terminal, or changes its name and class. */
export default function DeviceFormModal({ editingDevice: device, onClose }: Props) {
  const { options, isLoading, isError, refetch } = useKelasOptions({ named: device?.kelas_id })
  // An existing device is updated under its record `id`, which is not the `device_id` shown in the
  // form. The key is the one that deleting on the register page uses too, so keep the two alike.
  const save = useWrite(
    (values: DeviceForm) => (device ? deviceApi.updateDevice(device.id, values) : deviceApi.createDevice(values)),
    ['attendance-device'],
    { done: device ? 'Perangkat berhasil diperbarui' : 'Perangkat berhasil didaftarkan' },
  )
  const form = useRecordForm({
    schema,
    blank,
    record: device,
    readAgain: inList(() => allPages(deviceApi.getDevices)),
    // Closing hangs on `onSuccess`, so a failed write leaves the dialog open for another try.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={device ? 'Pengaturan Perangkat' : 'Tambah Perangkat Baru'}
      size="md"
      form={form}
      save={save}
      submitText={save.isPending ? 'Menyimpan...' : device ? 'Simpan Perubahan' : 'Daftarkan Alat'}
      onClose={onClose}
    >
      <Field form={form} name="device_id" label="Device ID / Hardware MAC" required wide disabled={!!device}>
        {(control) => (
          <AppInput
            {...control}
            className="font-mono"
            placeholder="Contoh: ESP32-GATE-01"
            aria-label="Device ID atau MAC Hardware"
          />
        )}
      </Field>
      <Field form={form} name="name" label="Nama Terminal" required wide>
        {(control) => (
          <AppInput {...control} placeholder="Contoh: Terminal Gerbang Barat" aria-label="Nama Terminal Perangkat" />
        )}
      </Field>
      <Field form={form} name="kelas_id" label="Hubungkan ke Kelas (Opsional)" wide>
        {(control) => (
          <SearchableSelect
            {...control}
            {...{ isLoading, isError, refetch }}
            placeholder="Pilih Ruang Kelas"
            emptyMessage="Tidak ditemukan."
            options={[{ value: '', label: '-- Tidak Dihubungkan --' }, ...options]}
          />
        )}
      </Field>
      <AppAlert variant="info" className="col-span-full">
        Perangkat yang dihubungkan ke kelas akan secara otomatis memproses absensi siswa pada kelas tersebut.
      </AppAlert>
    </FormModal>
  )
}
