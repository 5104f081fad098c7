/*
 * Edits the settings of one exam year: the guideline edition, the certification scheme, the
 * assignment title in two languages, the competency units and the signatures. The stored settings
 * are read afresh and fill the form, and the units are one form field whose array is replaced on
 * every change. Units and titles can also be adopted from SKKNI in a second dialog, which fills
 * the form but saves nothing; they are written when the form itself is saved.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useController } from 'react-hook-form'
import { z } from 'zod'

import { readAnew } from '@/core/cache'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { SelectField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { getUkkEdition, listUkkEditions } from './editions'
import { ukkQueries } from './queries'
import { joinUnits, type Exam } from './rules'
import type { UkkCompetencyUnit } from './schemes'
import { Signatures } from './Signatures'
import { SkkniAdoptionModal, type Adoption } from './SkkniAdoptionModal'
import { useSaveSettings } from './writes'

const text = z.string().trim()
/**
 * Null means that there is no signature.
 */
const signature = z.string().nullable()
/**
 * Units are trimmed first and then dropped if both parts are empty, so a row added and never
 * filled in is not saved. One with just a code or just a title is kept.
 */
const schema = z.object({
  edisi_pedoman: text,
  skema_sertifikasi: text,
  judul_penugasan_id: text,
  judul_penugasan_en: text,
  unit_kompetensi: z
    .array(z.object({ kode_unit: text, judul_unit: text }))
    .transform((units) => units.filter((unit) => unit.kode_unit || unit.judul_unit)),
  ttd_asesor_internal: signature,
  ttd_asesor_eksternal: signature,
  ttd_kepala_sekolah: signature,
})

/**
 * The empty edition is a placeholder: the form below replaces it with the edition belonging to the
 * exam's year.
 */
const blank: z.input<typeof schema> = {
  edisi_pedoman: '',
  skema_sertifikasi: '',
  judul_penugasan_id: '',
  judul_penugasan_en: '',
  unit_kompetensi: [],
  ttd_asesor_internal: null,
  ttd_asesor_eksternal: null,
  ttd_kepala_sekolah: null,
}

/**
 * Worked out once when the module loads, as the list of editions does not depend on the exam.
 */
const editions = listUkkEditions().map(({ id, label }) => ({ value: id, label }))

export default function UkkSettingsForm({ exam, onClose }: { exam: Exam; onClose: () => void }) {
  // With a stale time of 0, cached settings may be shown at once but are fetched again on opening.
  // The whole query, not just its data, is passed to the modal as `record`.
  const stored = useQuery({ ...ukkQueries.settings(exam), staleTime: 0 })
  const save = useSaveSettings(exam)
  const [isAdopting, setAdopting] = useState(false)
  const form = useRecordForm({
    schema,
    blank: { ...blank, edisi_pedoman: getUkkEdition(exam.year).id },
    mode: 'edit',
    record: stored.data,
    readAgain: () => readAnew(ukkQueries.settings(exam)),
    // Closes on success alone, so a failed save leaves the typed values in place.
    save: (typed) => save.mutate(typed, { onSuccess: onClose }),
  })
  // These are the values as typed, untrimmed and with empty rows still among them; the schema
  // cleans them on saving.
  const { value: units, onChange: setUnits } = useController({ control: form.control, name: 'unit_kompetensi' }).field
  // Changes one part of one unit and keeps the other: typing a code in the second row calls
  // `retype(1, { kode_unit })` and leaves its title alone. `with` returns a new array and throws
  // for a place outside it, but the places come from the rendered rows and so exist.
  const retype = (place: number, typed: Partial<UkkCompetencyUnit>) =>
    setUnits(units.with(place, { ...units[place]!, ...typed }))

  // The scheme is replaced every time, while the title gives way to one already there and the
  // units are joined to the present ones. `setValue` does not mark a field as changed by itself,
  // hence `shouldDirty` on each call.
  function adopt(adoption: Adoption) {
    form.setValue('skema_sertifikasi', adoption.skemaSertifikasi, { shouldDirty: true })
    // A title that has been typed stays, and so does its translation.
    if (!form.getValues('judul_penugasan_id')) {
      // Title and translation are set as a pair, so that an adopted title never stands beside the
      // translation of another.
      form.setValue('judul_penugasan_id', adoption.judulPenugasanId, { shouldDirty: true })
      form.setValue('judul_penugasan_en', adoption.judulPenugasanEn, { shouldDirty: true })
    }
    // Starts from the units now in the form, so rows typed by hand take part in the joining
    // instead of being overwritten.
    setUnits(joinUnits(units, adoption.units))
  }

  // The unit rows are keyed by their place, which works because each input takes its value from
  // `units`: removing the first of three rows moves the other two up with their texts. The
  // adoption dialog is rendered beside the form modal, not inside it.
  return (
    <>
      <FormModal
        title={`Pengaturan UKK TA ${exam.year}`}
        size="4xl"
        name="Pengaturan UKK"
        form={form}
        record={stored}
        save={save}
        onClose={onClose}
      >
        <SelectField form={form} name="edisi_pedoman" label="Edisi Regulasi" options={editions} />
        <TextField form={form} name="skema_sertifikasi" label="Skema Sertifikasi" />
        <TextField form={form} name="judul_penugasan_id" label="Judul Penugasan" />
        <TextField form={form} name="judul_penugasan_en" label="Judul Penugasan (Bahasa Inggris)" />
        <FormSection title="Unit Kompetensi">
          {units.map((unit, place) => (
            <div key={place} className="col-span-full grid grid-cols-[1fr_2fr_auto] gap-2">
              <AppInput
                aria-label={`Kode unit ${place + 1}`}
                placeholder="Kode unit"
                value={unit.kode_unit}
                onChange={({ target }) => retype(place, { kode_unit: target.value })}
              />
              <AppInput
                aria-label={`Judul unit ${place + 1}`}
                placeholder="Judul unit"
                value={unit.judul_unit}
                onChange={({ target }) => retype(place, { judul_unit: target.value })}
              />
              <IconButton
                label={`Hapus unit ${place + 1}`}
                icon={Trash2}
                isOnce
                onClick={() => setUnits(units.toSpliced(place, 1))}
              />
            </div>
          ))}
          <div className="col-span-full flex flex-wrap gap-2">
            <AppButton variant="outline" onClick={() => setUnits([...units, { kode_unit: '', judul_unit: '' }])}>
              Tambah Unit
            </AppButton>
            <AppButton variant="outline" onClick={() => setAdopting(true)}>
              Adopsi dari SKKNI
            </AppButton>
          </div>
        </FormSection>
        <FormSection title="Tanda Tangan pada Sertifikat">
          <Signatures
            form={form}
            signers={[
              ['ttd_asesor_internal', 'Asesor Internal'],
              ['ttd_asesor_eksternal', 'Asesor Eksternal'],
              ['ttd_kepala_sekolah', 'Kepala Sekolah'],
            ]}
          />
        </FormSection>
      </FormModal>
      {isAdopting && <SkkniAdoptionModal onAdopt={adopt} onClose={() => setAdopting(false)} />}
    </>
  )
}
