/*
 * Creates, edits or shows one major in a dialog. `useRecordForm` ties the schema, the blank values
 * and the loaded record together, and its `save` reshapes the form's texts into what the mutation
 * sends. Three things write into the form besides typing: a picked preset, the colour picker and
 * the logo upload, all by way of `set`. Preset and logo involve a request of their own, so the
 * dialog counts as pending until these are done too.
 */
import { useQuery } from '@tanstack/react-query'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useJenjang } from '@/academic/state'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm, type FormMode } from '@/ui/form/FormModal'
import { RecordedChoice } from '@/ui/form/RecordedChoice'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { jurusanApi } from './api'
import { ColourPicker } from './ColourPicker'
import { JurusanColour, JurusanMark } from './JurusanMark'
import { JurusanPresetPicker, type PickPreset } from './JurusanPresetPicker'
import { LogoInput } from './LogoInput'
import { jurusanQueries, useProgramOptions } from './queries'
import { programLabel } from './rules'
import { useProgramOfPreset, useSaveJurusan, useUploadLogo } from './writes'

type Props = {
  mode?: FormMode
  /** The major to change or show. */
  jurusanId?: string
  /**
   * Runs once the save has succeeded; closing the dialog otherwise goes to `onCancel`.
   */
  onSuccess: () => void
  onCancel: () => void
}

/**
 * Trimming comes first, so a name of spaces counts as empty. `singkatan` may be left out, which is
 * why its length check lets '' through and its pattern ends in `*`: 'RPL' passes, 'R' is too short
 * and 'rpl' has the wrong case. The remaining fields are plain texts, where '' means nothing
 * chosen.
 */
const schema = z.object({
  nama: z
    .string()
    .trim()
    .min(1, 'Nama jurusan wajib diisi')
    .min(2, 'Nama jurusan minimal 2 karakter')
    .max(100, 'Nama jurusan maksimal 100 karakter'),
  kode: z.string().trim().max(10, 'Kode jurusan maksimal 10 karakter'),
  singkatan: z
    .string()
    .refine((text) => !text || text.length >= 2, 'Singkatan minimal 2 karakter')
    .max(10, 'Singkatan maksimal 10 karakter')
    .regex(/^[A-Z\d]*$/, 'Singkatan hanya boleh huruf kapital dan angka'),
  program_keahlian_id: z.string(),
  warna: z.string(),
  logo_url: z.string(),
  durasi_jurusan: z.string(),
})

/**
 * Needs a text for each field of the schema, and its keys are the names that `set` accepts.
 */
const blank = {
  nama: '',
  kode: '',
  singkatan: '',
  program_keahlian_id: '',
  warna: 'indigo',
  logo_url: '',
  durasi_jurusan: 'DEFAULT_SEKOLAH',
}

/** A dialog of its own. */
export default function JurusanForm({ mode = 'create', jurusanId, onSuccess, onCancel }: Props) {
  // Outside an SMK the duration isn't shown, but its value is still sent along with the rest.
  const { isJenjangSmk, durasiSmk } = useJenjang()
  const jurusan = useQuery(jurusanQueries.detail(jurusanId))
  const programs = useProgramOptions()
  // Only an edit passes the id on; in any other mode the hook gets undefined.
  const save = useSaveJurusan(mode === 'edit' ? jurusanId : undefined)
  const findProgram = useProgramOfPreset()
  const logo = useUploadLogo()
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: jurusan.data,
    readAgain: jurusanApi.detail,
    // Empty codes are left out of the request altogether, while an empty colour, logo or program
    // is sent as null. With `kode` '' and `logo_url` '', the request has no `kode` key but does
    // have `logo_url: null`.
    save: ({ kode, singkatan, ...values }) =>
      save.mutate(
        {
          ...values,
          ...(kode && { kode }),
          ...(singkatan && { singkatan }),
          warna: values.warna || null,
          logo_url: values.logo_url || null,
          program_keahlian_id: values.program_keahlian_id || null,
          durasi_jurusan: values.durasi_jurusan || 'DEFAULT_SEKOLAH',
        },
        { onSuccess },
      ),
  })
  // `setValue` by itself neither marks a field as changed nor checks it. Checking waits until the
  // first submit, so that nobody sees errors in a form they are still filling in.
  const set = (name: keyof typeof blank, value: string) =>
    form.setValue(name, value, { shouldDirty: true, shouldTouch: true, shouldValidate: form.formState.isSubmitted })

  // Missing values are set to '' so that nothing of an earlier pick is left behind. The texts are
  // filled at once; the program follows when its id arrives.
  const autofill: PickPreset = (major, program) => {
    set('nama', major.nama)
    set('singkatan', major.singkatan || '')
    set('kode', major.kode || '')
    findProgram.mutate(
      { major, program },
      {
        onSuccess: (id) => set('program_keahlian_id', id),
        // The fields already filled stay as they are, and a program can still be chosen by hand.
        onError: () => toast.error('Gagal mendaftarkan Program Keahlian induk otomatis.'),
      },
    )
  }
  // The three pending states are joined because a save sent before the logo's address or the
  // program's id arrives would go without it. The colour picker's `onChange` stands after the
  // spread control and replaces its handler, since it hands over a plain text and must go through
  // `set`.
  return (
    <FormModal
      title={mode === 'create' ? 'Tambah Konsentrasi Keahlian' : 'Data Konsentrasi Keahlian'}
      form={form}
      record={jurusan}
      name="Data jurusan"
      // What is still on its way to the school belongs to the record.
      save={{ ...save, isPending: save.isPending || findProgram.isPending || logo.isPending }}
      submitText={mode === 'create' ? 'Buat Jurusan Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      {mode !== 'view' && <JurusanPresetPicker disabled={findProgram.isPending} onPick={autofill} />}
      <TextField
        form={form}
        name="nama"
        label="Nama Jurusan"
        required
        wide
        placeholder="Contoh: Rekayasa Perangkat Lunak"
      />
      <TextField form={form} name="kode" label="Kode Jurusan" placeholder="Contoh: RPL" />
      <TextField
        form={form}
        name="singkatan"
        label="Singkatan"
        hint="Huruf kapital dan angka."
        placeholder="Contoh: RPL"
      />
      <Field
        form={form}
        name="program_keahlian_id"
        label="Program Keahlian"
        wide={!isJenjangSmk}
        show={() => jurusan.data?.ProgramKeahlian && programLabel(jurusan.data.ProgramKeahlian)}
      >
        {(control) => (
          <SearchableSelect
            {...control}
            {...programs}
            clearable
            placeholder="Pilih program keahlian"
            emptyMessage="Program keahlian tidak ditemukan."
          />
        )}
      </Field>
      {isJenjangSmk && (
        <RecordedChoice
          form={form}
          name="durasi_jurusan"
          label="Lama Pendidikan"
          options={[
            { value: 'DEFAULT_SEKOLAH', label: `Sesuai sekolah (${durasiSmk === '4_TAHUN' ? 4 : 3} tahun)` },
            { value: '4_TAHUN', label: 'Program 4 tahun' },
          ]}
        />
      )}
      <Field form={form} name="warna" label="Warna" wide show={(warna) => <JurusanColour warna={warna} />}>
        {({ value, ...control }) => (
          <ColourPicker {...control} value={value} onChange={(warna) => set('warna', warna)} />
        )}
      </Field>
      <Field
        form={form}
        name="logo_url"
        label="Logo Jurusan"
        wide
        show={(logo_url) => logo_url && <JurusanMark logo_url={logo_url} warna={null} className="size-16" />}
      >
        {({ id, value }) => (
          <LogoInput
            id={id}
            value={value}
            isBusy={logo.isPending}
            onPick={(file) => logo.mutate(file, { onSuccess: (url) => set('logo_url', url) })}
            onClear={() => set('logo_url', '')}
          />
        )}
      </Field>
    </FormModal>
  )
}
