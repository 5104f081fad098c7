/*
 * Renders four linked fields for an address, from province to village, in which each choice
 * decides what the next field offers. The names are watched in the form and passed to the queries,
 * and each list below the province comes back with a flag that tells whether its field must be
 * typed. Choosing from a list empties the levels below it.
 */
import { useWatch, type FieldValues, type UseFormReturn } from 'react-hook-form'

import {
  useKabupatenOptions,
  useKecamatanOptions,
  useKelurahanOptions,
  useProvinsiOptions,
} from '@/academic/regions/queries'
import { Field, TextField } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * The order carries meaning: the watched values are unpacked by it, and `Region` clears whatever
 * stands after its own level.
 */
const levels = ['provinsi', 'kabupaten', 'kecamatan', 'kelurahan'] as const

type Regions = Record<(typeof levels)[number], string>
type List = ReturnType<typeof useProvinsiOptions>
type Props<Values extends FieldValues> = { form: UseFormReturn<Values> }

/** Where somebody lives, from the province down to the village. Records keep the names. */
export function RegionFields<Values extends FieldValues & Regions>(props: Props<Values>) {
  const form = props.form as unknown as UseFormReturn<Regions>
  const [provinsi, kabupaten, kecamatan] = useWatch({ control: form.control, name: levels })
  const regencies = below(provinsi, useKabupatenOptions(provinsi))
  // A typed regency has no entry to look up, so the query gets an empty name. With 'Badung' typed,
  // the list of districts stays empty and that field is typed as well.
  const districts = below(kabupaten, useKecamatanOptions(regencies.isTyped ? '' : kabupaten))
  // Regions are told apart by name only, so the regency goes along with the district.
  const villages = below(kecamatan, useKelurahanOptions(districts.isTyped ? '' : kecamatan, kabupaten))
  return (
    <>
      <Region form={form} level="provinsi" label="Provinsi" list={useProvinsiOptions()} />
      <Region form={form} level="kabupaten" label="Kabupaten / Kota" {...regencies} />
      <Region form={form} level="kecamatan" label="Kecamatan" {...districts} />
      <Region form={form} level="kelurahan" label="Desa / Kelurahan" {...villages} />
    </>
  )
}

/** Where the tree of regions ends early, or is not there at all, the names below are typed. */
const below = (above: string, list: List) => ({
  list,
  isTyped: !!above && !list.isLoading && !list.isError && list.options.length === 0,
})

type RegionProps = Props<Regions> & {
  level: keyof Regions
  label: string
  list: List
  isTyped?: boolean
}

/** Another region has other ones below it. */
function Region({ form, level, label, list, isTyped }: RegionProps) {
  const recorded = useWatch({ control: form.control, name: level })
  // A recorded name may be missing from the list, for instance while it loads. It is then put
  // first as an option of its own, so that the field does not look empty.
  const isKnown = !recorded || list.options.some(({ value }) => value === recorded)
  const options = isKnown ? list.options : [{ value: recorded, label: recorded }, ...list.options]
  // Has to stay below `useWatch`, since hooks must run in the same order whichever field is shown.
  // Typing does not clear the levels below.
  if (isTyped) return <TextField form={form} name={level} label={label} placeholder="Ketik namanya" />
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
            // A new `kabupaten` (index 1) clears from index 2 on: `kecamatan` and `kelurahan`. For
            // `kelurahan` the slice is empty. Without this, a village of the old regency would be
            // saved under the new one.
            for (const lower of levels.slice(levels.indexOf(level) + 1)) form.setValue(lower, '', { shouldDirty: true })
          }}
        />
      )}
    </Field>
  )
}
