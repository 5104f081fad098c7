/*
 * Creates or edits a project. Theme, phase, dimensions and free text are separate fields here but
 * are stored as one description string, so they are parsed when the form opens and joined again on
 * saving. Two fields steer others: a new year moves the semester along, and a theme ticks its
 * dimensions while the project is new. Faults are found on saving and shown one at a time as a
 * toast.
 */
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useSemesterOptions } from '@/academic/periods/queries'
import { isSameHalf } from '@/academic/periods/rules'
import { inList } from '@/core/records'
import type { RaporPeriod } from '@/grades/rules'
import { SemesterSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { p5Api } from './api'
import {
  formatP5Deskripsi,
  P5_DIMENSI_LIST,
  P5_FASE_LIST,
  P5_TEMA_DIMENSI,
  P5_TEMA_LIST,
  parseP5Deskripsi,
  type P5Projek,
} from './rules'
import { useSaveP5Projek } from './writes'

type Props = { projek?: P5Projek; period: RaporPeriod; onClose: () => void }

/**
 * Sets shapes and leaves the required fields to `faultOf`. Trimming turns a title of spaces into
 * an empty one, which is then refused there.
 */
const schema = z.object({
  tahun_pelajaran_id: z.string(),
  semester_id: z.string(),
  judul: z.string().trim(),
  tema: z.string(),
  fase: z.string(),
  cleanDesc: z.string(),
  dimensiList: z.array(z.string()),
})

/**
 * Returns the first fault: with both title and dimensions missing, just the title is named. An
 * empty semester is no fault, as it stands for the whole year.
 */
function faultOf({ tahun_pelajaran_id, judul, dimensiList }: z.output<typeof schema>) {
  if (!tahun_pelajaran_id) return 'Pilih tahun pelajaran terlebih dahulu'
  if (!judul) return 'Judul projek wajib diisi'
  return dimensiList.length ? undefined : 'Pilih minimal satu dimensi sasaran projek P5'
}

/**
 * Keeps a stored value selectable when the known list lacks it. Known A and B with stored C give
 * A, B, C; with stored B the set drops the repeat and gives A, B.
 */
const choices = (known: string[], stored: string) =>
  [...new Set([...known, stored])].map((value) => ({ value, label: value }))

export default function P5ProjekForm({ projek, onClose, ...page }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState(page.period)
  // Runs for a new project too, where parsing `undefined` supplies the starting values of the
  // blank form and the extra choices.
  const tags = parseP5Deskripsi(projek?.deskripsi)
  // An existing project keeps its own year and semester; a new one takes those of the period on
  // screen.
  const { tahun_pelajaran_id, semester_id } = projek ?? period
  const { allRawList: semesters } = useSemesterOptions()
  const save = useSaveP5Projek()
  const form = useRecordForm({
    schema,
    blank: { tahun_pelajaran_id, semester_id, judul: '', ...tags },
    record: projek,
    readAgain: inList(() => p5Api.getP5Projek(period)),
    // Covers the fields packed into the description. Title, year and semester have the same names
    // in record and form.
    shown: ({ deskripsi }) => parseP5Deskripsi(deskripsi),
    // A fault returns before the request, and `onClose` waits for success, so the input stays on
    // screen in both cases.
    save: (values) => {
      const fault = faultOf(values)
      if (fault) return void toast.error(fault)
      // `others` is what remains after the packed fields are taken out: year, semester and title.
      // A missing id makes the request create a project.
      const { tema, fase, cleanDesc, dimensiList, ...others } = values
      const deskripsi = formatP5Deskripsi(tema, fase, cleanDesc, dimensiList)
      save.mutate({ id: projek?.id, deskripsi, ...others }, { onSuccess: onClose })
    },
  })
  // Watched, not just read, so that a change renders again and the semester picker gets the new
  // year.
  const year = useWatch({ control: form.control, name: 'tahun_pelajaran_id' })
  /** A semester belongs to its own year: the other year's of the same name takes its place. */
  function moveTo(other: string) {
    // The form still holds the old year's semester at this point, and its name is what the new
    // year is searched for.
    const named = semesters.find(({ id }) => id === form.getValues('semester_id'))?.nama_semester
    const same = semesters.find(
      (one) => one.tahun_pelajaran_id === other && !!named && isSameHalf(one.nama_semester, named),
    )
    // With no semester of that half in the new year, or none chosen before, the field becomes
    // empty, meaning the whole year. `setValue` does not mark a field as changed unless told to.
    form.setValue('semester_id', same?.id ?? '', { shouldDirty: true })
  }
  return (
    <FormModal title={projek ? 'Edit Projek P5' : 'Tambah Projek P5'} form={form} save={save} onClose={onClose}>
      <TextField form={form} name="judul" label="Judul Projek" required wide />
      <Field form={form} name="tahun_pelajaran_id" label="Tahun Pelajaran" required>
        {(control) => (
          <TahunPelajaranSelect
            {...control}
            onChange={(other) => {
              // This handler takes the place of the one spread from `control`, so the year has to
              // be passed on by hand.
              control.onChange(other)
              moveTo(other)
            }}
          />
        )}
      </Field>
      <Field form={form} name="semester_id" label="Semester">
        {(control) => <SemesterSelect {...control} tahunPelajaranId={year} placeholder="Sepanjang tahun" />}
      </Field>
      <SelectField form={form} name="fase" label="Fase" options={choices(P5_FASE_LIST, tags.fase)} />
      <Field
        form={form}
        name="tema"
        label="Tema"
        wide
        hint={!projek && 'Memilih tema mencentang tiga dimensi yang dianjurkan.'}
      >
        {(control) => (
          <Select
            {...control}
            options={choices(P5_TEMA_LIST, tags.tema)}
            onChange={(tema) => {
              // Passed on by hand for the same reason. In a new project the theme's dimensions
              // then replace all ticks, also those set by hand, and a theme without an entry
              // clears them.
              control.onChange(tema)
              // Students may already be rated in the dimensions of a project that exists.
              if (!projek) form.setValue('dimensiList', P5_TEMA_DIMENSI[tema] ?? [])
            }}
          />
        )}
      </Field>
      <Field form={form} name="dimensiList" label="Dimensi Sasaran" required wide>
        {({ id, value, onChange }) => (
          <div id={id} className="grid gap-x-4 gap-y-1 sm:grid-cols-2">
            {P5_DIMENSI_LIST.map(({ id: name, desc }) => (
              <Checkbox
                key={name}
                checked={value.includes(name)}
                onCheckedChange={(isOn) => onChange(isOn ? [...value, name] : value.filter((one) => one !== name))}
                label={
                  <>
                    {name} <span className="block text-sm text-muted">{desc}</span>
                  </>
                }
              />
            ))}
          </div>
        )}
      </Field>
      <TextareaField form={form} name="cleanDesc" label="Deskripsi Projek" />
    </FormModal>
  )
}
