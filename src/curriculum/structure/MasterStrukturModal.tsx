/*
 * Allocates weekly hours to one subject, either as a new row or by editing a stored one. Picking a
 * subject proposes its standard hours and group, and the watched values drive a yearly calculation
 * beside the fields. On saving, the form's switch is translated into the major the row belongs to,
 * which also decides whether a stored row is updated or a new one is made. The place given by the
 * caller supplies year, grade and major.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { useJenjang } from '@/academic/state'
import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { Badge } from '@/ui/feedback/Badge'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, NumberField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { codeOf, nameOf } from './keywords'
import { weeksOf, type Plotting } from './plotting'
import type { StrukturKurikulum } from './rules'
import { fullKelompok, KELOMPOK } from './subjects'
import { useSaveStruktur } from './writes'

export type PlottingDialog = {
  plotting: Plotting
  /** Where new rows go. */
  place: Pick<StrukturKurikulum, 'tahun_pelajaran_id' | 'tingkat' | 'jurusan_id'>
  onClose: () => void
}

/**
 * One text serves a missing number as well as values below 1 or above 100.
 */
const range = 'JP harus antara 1 dan 100'
const schema = z.object({
  mapel_id: z.string().min(1, 'Mata pelajaran wajib dipilih'),
  jp_per_minggu: z.number(range).min(1, range).max(100, range),
  kelompok: z.string(),
  isOwn: z.boolean(),
})

export default function MasterStrukturModal({
  plotting,
  place,
  editingItem,
  onClose,
}: PlottingDialog & { editingItem?: StrukturKurikulum }) {
  const { kelompokOptions } = useJenjang()
  const save = useSaveStruktur()
  // shown and save are each other's counterpart: the first turns a stored row into form values,
  // the second turns form values back into a row. A field that exists in the form alone, such as
  // isOwn, needs handling in both.
  const form = useRecordForm({
    schema,
    blank: { mapel_id: '', jp_per_minggu: 2, kelompok: KELOMPOK.UMUM as string, isOwn: true },
    record: editingItem,
    readAgain: inList(() => kurikulumApi.getStruktur({ tahun_pelajaran_id: place.tahun_pelajaran_id })),
    // A row without a major applies to all, so its switch starts off; a row with one starts on.
    shown: ({ kelompok, jurusan_id }) => ({ kelompok: fullKelompok(kelompok), isOwn: !!jurusan_id }),
    save: ({ isOwn, ...row }, stored) => {
      // Say the page shows major A and a row for all majors is edited. With the switch on,
      // jurusan_id becomes A, which differs from the stored null, so id is undefined and a new row
      // is saved. With it off, null equals null and the stored id is kept, so that row is updated.
      // When the place has no major, the result is null whatever the switch says.
      const jurusan_id = (isOwn && place.jurusan_id) || null
      // A major's own hours stand beside those for all, which keep their row.
      const id = (stored?.jurusan_id || null) === jurusan_id ? stored?.id : undefined
      // The form has no fields for these two, so they are carried over from the stored row;
      // without this an edit would send none. For a new subject both are undefined.
      const onReportCards = { urutan: stored?.urutan, is_active: stored?.is_active }
      // Order matters: jurusan_id comes after the spread of place, which holds the page's major
      // and would otherwise override the choice made with the switch.
      save.mutate({ ...place, ...row, ...onReportCards, jurusan_id, id }, { onSuccess: onClose })
    },
  })
  const [mapelId, jp] = useWatch({ control: form.control, name: ['mapel_id', 'jp_per_minggu'] })
  // When editing, the row itself stands in for the subject. When adding, this is undefined until
  // one is picked, and the yearly calculation stays hidden.
  const subject = editingItem ?? plotting.subjects.find(({ id }) => id === mapelId)
  // Offers just the subjects without an allocation here, so the list can't be used to plot one
  // twice.
  const options = plotting.unmappedSubjects.map((one) => ({ value: one.id, label: `${nameOf(one)} (${codeOf(one)})` }))

  // Overwrites hours and group, including values already typed, each time a subject is picked. A
  // group that this school's options don't contain becomes UMUM, since the select could not show
  // it. An unknown id changes nothing.
  function propose(id: string) {
    const picked = plotting.subjects.find((one) => one.id === id)
    if (!picked) return
    const group = plotting.groupOf(picked)
    form.setValue('jp_per_minggu', plotting.defaultJp(picked))
    form.setValue('kelompok', kelompokOptions.some(({ value }) => value === group) ? group : KELOMPOK.UMUM)
  }

  // The switch appears when a major is chosen and the edited row, if any, isn't already that
  // major's own. A major's own row therefore can't be turned into one for all from here.
  return (
    <FormModal
      title={editingItem ? 'Edit Alokasi JP' : 'Tambah Alokasi JP (Manual)'}
      form={form}
      save={save}
      submitText="SIMPAN PEMETAAN"
      cancelText="BATAL"
      onClose={onClose}
    >
      {editingItem ? (
        <p className="col-span-full font-semibold">{nameOf(editingItem)}</p>
      ) : (
        <Field form={form} name="mapel_id" label="Pilih Mata Pelajaran" required wide>
          {(control) => (
            <SearchableSelect
              {...control}
              options={options}
              placeholder="Pilih mata pelajaran yang belum di-plot..."
              emptyMessage="Tidak ditemukan."
              onValueChange={(id) => {
                // Stores the picked id in the form; propose sets just the two other fields.
                control.onChange(id)
                propose(id)
              }}
            />
          )}
        </Field>
      )}
      <NumberField form={form} name="jp_per_minggu" label="Jam Pelajaran Per Minggu (JP)" required min={1} max={100} />
      <SelectField form={form} name="kelompok" label="Kelompok Mata Pelajaran" options={kelompokOptions} />
      {subject && <AnnualHours jp={jp || 0} standard={plotting.defaultJp(subject)} weeks={weeksOf(place.tingkat)} />}
      {place.jurusan_id && !editingItem?.jurusan_id && (
        <SwitchField
          form={form}
          name="isOwn"
          label="Hanya untuk jurusan ini"
          hint="Jika dimatikan, alokasi ini berlaku untuk semua jurusan."
        />
      )}
    </FormModal>
  )
}

/**
 * Compares weekly hours with the standard and multiplies both by the weeks. With 3 hours, a
 * standard of 2 and 36 weeks it shows 108 and 72 and the badge for +1. An emptied hours field
 * arrives as 0 and so reads as below a standard of 2 or more.
 */
const AnnualHours = ({ jp, standard, weeks }: { jp: number; standard: number; weeks: number }) => (
  <section className="col-span-full grid grid-cols-2 gap-2 rounded-md bg-sunken p-3">
    <div className="col-span-full flex flex-wrap items-center justify-between gap-2">
      <h3 className="font-semibold">Kalkulator JP Tahunan</h3>
      {jp === standard && <Badge variant="success">Sesuai Standar Permendikbud 12/2024</Badge>}
      {jp > standard && <Badge variant="info">Otonomi Sekolah (+{jp - standard} JP/Minggu)</Badge>}
      {jp < standard && <Badge variant="warning">Di bawah Standar Permendikbud (-{standard - jp} JP/Minggu)</Badge>}
    </div>
    {Object.entries({ 'Intrakurikuler / Tahun': jp, 'Standar Kementerian': standard }).map(([label, weekly]) => (
      <p key={label} className="text-sm text-muted">
        <span className="block">{label}</span>
        <b className="text-xl font-semibold text-ink">{weekly * weeks}</b> JP / Tahun
      </p>
    ))}
  </section>
)
