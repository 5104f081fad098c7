/*
 * Two form dialogs for the catalogue: one for programmes, one for the majors below them. Each
 * passes a zod schema, blank values and the given record to useRecordForm, then hands the form and
 * the save mutation to FormModal. Submitted values go to the mutation, and its success closes the
 * dialog. Whether a record was given decides the title, the submit text and the id that the save
 * hook gets.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { jurusanPresetApi } from './api'
import type { PresetJurusan, ProgramPreset } from './rules'
import { useSavePresetJurusan, useSaveProgramPreset } from './writes'

/**
 * trim() comes before min(), so a field of mere spaces counts as empty. The limits differ: "K" is
 * too short for bidang_keahlian, which needs two characters, while "N" will do as kode.
 */
const program = z.object({
  bidang_keahlian: z.string().trim().min(2, 'Bidang keahlian wajib diisi'),
  nama: z.string().trim().min(2, 'Nama program keahlian wajib diisi'),
  kode: z.string().trim().min(1, 'Kode program wajib diisi'),
  singkatan: z.string().trim().min(1, 'Singkatan program wajib diisi'),
})

/** A dialog of its own, for the given programme or a new one. */
export function ProgramPresetModal({ preset, onClose }: { preset?: ProgramPreset; onClose: () => void }) {
  // The id is undefined for a new programme, and that is all the hook learns about the difference.
  const save = useSaveProgramPreset(preset?.id)
  const form = useRecordForm({
    schema: program,
    blank: { bidang_keahlian: '', nama: '', kode: '', singkatan: '' },
    record: preset,
    readAgain: inList(jurusanPresetApi.getJurusanPresets),
    // Closing hangs on onSuccess alone, so a failed save leaves the dialog open.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={preset ? 'Edit Program Keahlian' : 'Tambah Program Keahlian'}
      size="lg"
      form={form}
      save={save}
      submitText={preset ? undefined : 'Tambah Program'}
      onClose={onClose}
    >
      <TextField
        form={form}
        name="bidang_keahlian"
        label="Bidang Keahlian"
        required
        wide
        placeholder="Contoh: Teknologi Informasi"
      />
      <TextField
        form={form}
        name="nama"
        label="Nama Program Keahlian"
        required
        wide
        placeholder="Contoh: Pengembangan Perangkat Lunak dan Gim"
      />
      <TextField form={form} name="kode" label="Kode" required placeholder="Contoh: PPLG" />
      <TextField form={form} name="singkatan" label="Singkatan" required placeholder="Contoh: PPLG" />
    </FormModal>
  )
}

/**
 * No bidang_keahlian here: that belongs to the programme above.
 */
const concentration = z.object({
  nama: z.string().trim().min(2, 'Nama konsentrasi keahlian wajib diisi'),
  kode: z.string().trim().min(1, 'Kode jurusan wajib diisi'),
  singkatan: z.string().trim().min(1, 'Singkatan jurusan wajib diisi'),
})

type Props = {
  /**
   * Needed for an edit as well, since the programme's id goes along with every save.
   */
  program: ProgramPreset
  preset?: PresetJurusan
  onClose: () => void
}

/** The same for a major of a programme. */
export function PresetJurusanModal({ program: { id, nama }, preset, onClose }: Props) {
  const save = useSavePresetJurusan(preset?.id)
  // Majors come only nested in their programmes, so reading them again means flattening that list:
  // programmes with 3 and 2 majors give 5 records. The API module fills in an empty list where a
  // programme has none, which flatMap relies on.
  const form = useRecordForm({
    schema: concentration,
    blank: { nama: '', kode: '', singkatan: '' },
    record: preset,
    readAgain: inList(async () => (await jurusanPresetApi.getJurusanPresets()).flatMap((one) => one.jurusan_presets)),
    // No field of the form holds the programme, so its id is added here.
    save: (values) => save.mutate({ program_preset_id: id, ...values }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={preset ? 'Edit Konsentrasi Keahlian' : 'Tambah Konsentrasi Keahlian'}
      size="lg"
      form={form}
      save={save}
      submitText={preset ? undefined : 'Tambah Konsentrasi'}
      onClose={onClose}
    >
      <p className="col-span-full text-base text-muted">Program {nama}</p>
      <TextField
        form={form}
        name="nama"
        label="Nama Konsentrasi Keahlian"
        required
        wide
        placeholder="Contoh: Rekayasa Perangkat Lunak"
      />
      <TextField form={form} name="kode" label="Kode" required placeholder="Contoh: RPL" />
      <TextField form={form} name="singkatan" label="Singkatan" required placeholder="Contoh: RPL" />
    </FormModal>
  )
}
