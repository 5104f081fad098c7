import { useWatch, type FieldValues, type UseFormReturn } from 'react-hook-form'

import {
  useKabupatenOptions,
  useKecamatanOptions,
  useKelurahanOptions,
  useProvinsiOptions,
} from '@/academic/regions/queries'
import { Field } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

const levels = ['provinsi', 'kabupaten', 'kecamatan', 'kelurahan'] as const

type Regions = Record<(typeof levels)[number], string>
type Props<Values extends FieldValues> = { form: UseFormReturn<Values> }

/** Where somebody lives, from the province down to the village. Records keep the names. */
export function RegionFields<Values extends FieldValues & Regions>(props: Props<Values>) {
  const form = props.form as unknown as UseFormReturn<Regions>
  const [provinsi, kabupaten, kecamatan] = useWatch({ control: form.control, name: levels })
  return (
    <>
      <Region form={form} level="provinsi" label="Provinsi" list={useProvinsiOptions()} />
      <Region form={form} level="kabupaten" label="Kabupaten / Kota" list={useKabupatenOptions(provinsi)} />
      <Region form={form} level="kecamatan" label="Kecamatan" list={useKecamatanOptions(kabupaten)} />
      <Region form={form} level="kelurahan" label="Desa / Kelurahan" list={useKelurahanOptions(kecamatan, kabupaten)} />
    </>
  )
}

type RegionProps = Props<Regions> & {
  level: keyof Regions
  label: string
  list: ReturnType<typeof useProvinsiOptions>
}

/** Another region has other ones below it. */
function Region({ form, level, label, list }: RegionProps) {
  const recorded = useWatch({ control: form.control, name: level })
  const isKnown = !recorded || list.options.some(({ value }) => value === recorded)
  const options = isKnown ? list.options : [{ value: recorded, label: recorded }, ...list.options]
  return (
    <Field form={form} name={level} label={label}>
      {(control) => (
        <SearchableSelect
          {...control}
          {...list}
          options={options}
          placeholder={`Pilih ${label}`}
          searchPlaceholder="Ketik nama..."
          emptyMessage="Tidak ditemukan."
          onChange={(value) => {
            control.onChange(value)
            for (const below of levels.slice(levels.indexOf(level) + 1)) form.setValue(below, '', { shouldDirty: true })
          }}
        />
      )}
    </Field>
  )
}
