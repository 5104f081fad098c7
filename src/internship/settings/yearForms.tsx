/*
 * Three forms that each edit a few settings of one school year: its visit cycle, its certificate
 * data and its file storage. Each gives useRecordForm a zod schema, the year as the record and
 * useSave's run as the way to save. Run adds the year's id to the checked fields, so a form sends
 * its own fields and leaves the rest of the settings out. The first two are dialogs that close
 * after a successful save; the third stands within a page and may have no onClose.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { isWebAddress } from '@/core/links'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { NumberField, TextField } from '@/ui/form/Field'
import { FormModal, RecordFields, useRecordForm } from '@/ui/form/FormModal'

import { STORAGE_MODE_OPTIONS, VISIT_CYCLE_OPTIONS, VISIT_EVIDENCE } from './choices'
import { readYear } from './queries'
import type { HubinSettings, VisitCycleMode } from './rules'
import { useSaveSettings } from './writes'

type Props = { year: HubinSettings; onClose?: () => void }

/** Saves some of a year's settings. A toast tells a failure. */
function useSave({ year: { tahun_pelajaran_id }, onClose }: Props, done: string) {
  // The toast for success is the caller's; the one for failure is the same in every form, from
  // useSaveSettings.
  const { mutate, isPending } = useSaveSettings(done)
  return {
    // The id tells which year the fields belong to, since no schema here carries it. Closing hangs
    // on onSuccess, so a failed save leaves the dialog open.
    run: (fields: Partial<HubinSettings>) => mutate({ tahun_pelajaran_id, ...fields }, { onSuccess: onClose }),
    isPending,
    error: null,
  }
}

/**
 * One sentence serves every check of the target: 2.5, 0 and 25 all get it.
 */
const visits = 'Isi dengan bilangan bulat dari 1 sampai 24'
/**
 * z.custom without a check lets any value through. The mode is held to the known ones by the
 * cards, which offer nothing else.
 */
const cycleSchema = z.object({
  visitCycleMode: z.custom<VisitCycleMode>(),
  visitCycleTarget: z.int(visits).min(1, visits).max(24, visits),
  visitRequirePhoto: z.boolean(),
  visitRequireSignature: z.boolean(),
  visitRequireJournal: z.boolean(),
})

export function VisitCycleForm(props: Required<Props>) {
  const { year, onClose } = props
  const save = useSave(props, 'Siklus kunjungan berhasil disimpan')
  // The year itself stands in for the blank. The cast is for the type checker alone and changes no
  // value.
  const form = useRecordForm({
    schema: cycleSchema,
    blank: year as z.input<typeof cycleSchema>,
    record: year,
    readAgain: () => readYear(year),
    save: save.run,
  })
  // The cards are not bound to the form as the fields are, so the mode is watched here to draw the
  // chosen card anew.
  const mode = useWatch({ control: form.control, name: 'visitCycleMode' })
  return (
    <FormModal title={`Siklus Kunjungan TP ${year.tahun_ajaran}`} form={form} save={save} onClose={onClose}>
      <ChoiceCards
        legend="Pola kunjungan"
        name="visitCycleMode"
        className="col-span-full"
        choices={VISIT_CYCLE_OPTIONS.map((one) => ({ ...one, text: one.description }))}
        value={mode}
        onChange={(value) => {
          // The value comes from a card made of these same options, so the search finds one.
          const { target } = VISIT_CYCLE_OPTIONS.find((one) => one.value === value)!
          // Without shouldDirty, setValue would leave the form looking unchanged.
          form.setValue('visitCycleMode', value, { shouldDirty: true })
          // A pattern brings its own target, which replaces one typed before. It can still be
          // altered afterwards.
          form.setValue('visitCycleTarget', target, { shouldDirty: true })
        }}
      />
      <NumberField
        form={form}
        name="visitCycleTarget"
        label="Target Kunjungan per Siswa"
        inputMode="numeric"
        required
      />
      {VISIT_EVIDENCE.map(({ field, label, hint }) => (
        <SwitchField key={field} form={form} name={field} label={label} hint={hint} />
      ))}
    </FormModal>
  )
}

/**
 * Trimming comes before the length check: " 12 " counts as two characters and is refused as a
 * Nomor Surat. The duration is kept as text, and anything but blanks passes.
 */
const documentSchema = z.object({
  nomorSurat: z.string().trim().min(3, 'Nomor surat minimal 3 karakter'),
  tempatTerbit: z.string().trim().min(2, 'Tempat terbit minimal 2 karakter'),
  durasiJp: z.string().trim().min(1, 'Durasi JP wajib diisi'),
})

export function HubinYearConfigModal(props: Required<Props>) {
  const { year, onClose } = props
  const save = useSave(props, 'Data sertifikat berhasil disimpan')
  const blank = { nomorSurat: '', tempatTerbit: '', durasiJp: '' }
  const form = useRecordForm({
    schema: documentSchema,
    blank,
    record: year,
    readAgain: () => readYear(year),
    save: save.run,
  })
  return (
    <FormModal title={`Data Sertifikat TP ${year.tahun_ajaran}`} size="xl" form={form} save={save} onClose={onClose}>
      <TextField
        form={form}
        name="nomorSurat"
        label="Nomor Surat"
        hint="Tercetak pada setiap sertifikat tahun ini yang tidak bernomor sendiri, termasuk cetak ulang."
        required
        wide
      />
      <TextField form={form} name="tempatTerbit" label="Tempat Terbit" required />
      <TextField form={form} name="durasiJp" label="Durasi (JP)" inputMode="numeric" required />
    </FormModal>
  )
}

/**
 * The folder may be left out: blanks are trimmed to an empty link, which passes before
 * isWebAddress is asked. The mode may not.
 */
const storageSchema = z.object({
  driveMode: z.string().min(1, 'Pilih mode penyimpanan'),
  folderUrl: z
    .string()
    .trim()
    .refine((link) => !link || isWebAddress(link), 'URL Google Drive tidak valid'),
})

export function StorageForm(props: Props) {
  const save = useSave(props, 'Pengaturan penyimpanan berhasil disimpan')
  const form = useRecordForm({
    schema: storageSchema,
    blank: { driveMode: '', folderUrl: '' },
    record: props.year,
    readAgain: () => readYear(props.year),
    save: save.run,
  })
  return (
    <RecordFields form={form} save={save}>
      <SelectField form={form} name="driveMode" label="Mode Penyimpanan" options={STORAGE_MODE_OPTIONS} required />
      <TextField form={form} name="folderUrl" label="URL Folder Google Drive" type="url" placeholder="https://" />
    </RecordFields>
  )
}
