/*
 * Adds, changes or shows one programme in a dialog. The values start from the record or from
 * blanks, can be filled from the national list when adding, pass through the schema and go to the
 * save, which closes the dialog once it succeeds. The choices and the lookup table come from the
 * same catalogue and are built once, when the module loads.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { programKeahlianApi } from './api'
import { PROGRAM_KEAHLIAN_CATALOG } from './programCatalog'
import type { ProgramKeahlian } from './rules'
import { useSaveProgram } from './writes'

type Props = {
  /** The one to change or show; without it, one is added. */
  program?: ProgramKeahlian
  /**
   * Matters only together with `program`, where it chooses between changing and showing. Without a
   * record the form always adds, so the caller must check the right before opening it.
   */
  canEdit: boolean
  onClose: () => void
}

/**
 * Trimming comes first, so text of spaces alone also becomes null: ` TE ` gives `TE`, and two
 * spaces give null.
 */
const optional = z
  .string()
  .trim()
  .transform((text) => text || null)

/**
 * The name is trimmed before its length is checked, so spaces alone are refused.
 */
const schema = z.object({
  nama: z.string().trim().min(1, 'Nama Program Keahlian wajib diisi'),
  kode: optional,
  singkatan: optional,
  bidang_keahlian: optional,
})

/**
 * Empty text, not null, because these values go into text inputs; the schema turns them into null
 * on the way out.
 */
const blank = { nama: '', kode: '', singkatan: '', bidang_keahlian: '' }

const titles = { create: 'Tambah Program Keahlian', edit: 'Edit Program Keahlian', view: 'Detail Program Keahlian' }

/** A dialog of its own. The national list fills it; a programme of the school's own is typed. */
export default function ProgramKeahlianForm({ program, canEdit, onClose }: Props) {
  const mode = program ? (canEdit ? 'edit' : 'view') : 'create'
  // Without an id the save adds a programme; with one it changes that record.
  const save = useSaveProgram(program?.id)
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: program,
    readAgain: inList(() => programKeahlianApi.getAll({})),
    // Closing waits for success, so a failed save leaves the typed values on screen.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // The options carry names as values, so a name must occur once in the catalogue: `find` takes
  // the first match. A value that is no programme's name changes nothing.
  const fill = (name: string) => {
    const entry = catalogue.find(({ nama }) => nama === name)
    if (!entry) return
    // Overwrites all four fields, typed ones included. `setValue` does not mark a field as changed
    // unless told to. Validation waits for a first submit, so a pick can clear old messages
    // without raising early ones.
    for (const field of ['nama', 'kode', 'singkatan', 'bidang_keahlian'] as const)
      form.setValue(field, entry[field], { shouldDirty: true, shouldValidate: form.formState.isSubmitted })
  }
  return (
    <FormModal title={titles[mode]} size="lg" form={form} save={save} failed="Gagal menyimpan" onClose={onClose}>
      {mode === 'create' && (
        <SimpleFormField
          label="Ambil dari Katalog Nasional"
          description="Mengisi semua isian di bawah. Program di luar katalog dapat diketik sendiri."
          className="col-span-full"
        >
          <SearchableSelect
            options={options}
            placeholder="Cari program keahlian..."
            emptyMessage="Tidak ada di katalog. Ketik namanya di bawah."
            onValueChange={fill}
          />
        </SimpleFormField>
      )}
      <TextField
        form={form}
        name="nama"
        label="Nama Program Keahlian"
        required
        wide
        placeholder="Contoh: Teknik Elektronika"
      />
      <TextField form={form} name="kode" label="Kode" placeholder="Contoh: TE" />
      <TextField form={form} name="singkatan" label="Singkatan" placeholder="Contoh: TE" />
      <TextField
        form={form}
        name="bidang_keahlian"
        label="Bidang Keahlian"
        wide
        placeholder="Contoh: Teknologi Manufaktur dan Rekayasa"
      />
    </FormModal>
  )
}

const catalogue = PROGRAM_KEAHLIAN_CATALOG.flatMap(({ programs }) => programs)

/**
 * Each field of expertise becomes a heading, followed by its programmes.
 */
const options = PROGRAM_KEAHLIAN_CATALOG.flatMap(({ bidang_keahlian, programs }) => [
  { value: bidang_keahlian, label: bidang_keahlian, isGroupHeader: true },
  ...programs.map(({ nama, kode }) => ({ value: nama, label: nama, rightBadge: kode })),
])
