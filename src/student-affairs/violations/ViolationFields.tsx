/*
 * Holds what the violation forms share: a schema factory, the starting values and the input
 * fields. Each form builds its schema with its own messages, starts from the blank values and
 * renders the fields with its own label for the type. The student is part of the schema but has no
 * input here, so each form has to supply one. Choosing a type also fills in the points.
 */
import type { UseFormReturn } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { pointsFrom } from '@/student-affairs/points'
import { useJenisPelanggaranOptions } from '@/student-affairs/queries'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, NumberField, TextareaField } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { violationStates } from './rules'

/** The register and the quick dialog word their refusals differently. */
export const violationSchema = (noType: string, negative: string) =>
  z.object({
    siswa_id: z.string(),
    jenis_pelanggaran: z.string().min(1, noType),
    poin: pointsFrom(0, negative),
    keterangan: z.string().trim(),
    tanggal: z.string().min(1, 'Tanggal wajib diisi'),
    status: z.enum(['BARU', 'PERLU_PEMBINAAN', 'DITINDAK', 'SELESAI'], 'Status wajib dipilih'),
  })

/**
 * The values as the inputs hold them, before the schema has parsed them.
 */
type Values = z.input<ReturnType<typeof violationSchema>>

/**
 * A function and not a constant, so that a tab left open overnight starts a new form with the new
 * day's date.
 */
export const blankViolation = (): Values => ({
  siswa_id: '',
  jenis_pelanggaran: '',
  poin: 10,
  keterangan: '',
  tanggal: getTenantToday(),
  status: 'BARU',
})

const states = Object.entries(violationStates).map(([value, { label }]) => ({ value, label }))

export function ViolationFields({ form, typeLabel }: { form: UseFormReturn<Values>; typeLabel: string }) {
  const { options, isLoading, isError, refetch } = useJenisPelanggaranOptions()
  return (
    <>
      <Field form={form} name="jenis_pelanggaran" label={typeLabel} required wide>
        {(control) => (
          <SearchableSelect
            {...control}
            {...{ isLoading, isError, refetch }}
            // A record keeps its type's name, also when the catalogue has lost it.
            options={
              !control.value || options.some(({ value }) => value === control.value)
                ? options
                : [{ value: control.value, label: control.value }, ...options]
            }
            placeholder="Pilih jenis pelanggaran"
            emptyMessage="Tidak ditemukan."
            onValueChange={(name) => {
              control.onChange(name)
              // A name kept from an old record is not in the catalogue and finds nothing here, so
              // its points stay as they were.
              const type = options.find(({ value }) => value === name)?.raw
              // The type's points are a suggestion. A type worth 25 replaces the blank form's 10,
              // the user may then enter 20, and choosing a type again overwrites that.
              if (type) form.setValue('poin', type.poin, { shouldDirty: true })
            }}
          />
        )}
      </Field>
      <NumberField form={form} name="poin" label="Poin" required min={0} inputMode="numeric" />
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <SelectField form={form} name="status" label="Status" options={states} wide />
      <TextareaField form={form} name="keterangan" label="Keterangan" rows={2} />
    </>
  )
}
