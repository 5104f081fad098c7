/*
 * Joins a person's record, the subjects ticked for that person and the saving of both into one
 * form. The hook reads the record and the assignments, fills the form from them, and on submit
 * compares the ticks with the assignments to learn which to create and which to end. A refused
 * confirmation stops there; otherwise the body goes to the save together with both lists. A second
 * hook narrows the assignments to the active semester.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useSemesterOptions } from '@/academic/periods/queries'
import { mapelQueries } from '@/academic/subjects/queries'
import { guruApi } from '@/teachers/api'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import type { GuruMapel } from '@/teachers/assignments/rules'
import { guruQueries } from '@/teachers/queries'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRecordForm, type FormMode, type RecordForm } from '@/ui/form/FormModal'

import { accountEmail } from './rules'
import {
  bodyOf,
  changedFields,
  guruFormSchema,
  newGuru,
  ownGuru,
  seenOf,
  valuesOf,
  type GuruFormValues,
} from './values'
import { useSaveGuru } from './writes'

type Setup = {
  guruId?: string
  mode: FormMode
  hasSubjects: boolean
  /** Whether people change their own record, without what the office decides. */
  isOwn: boolean
  onSuccess?: () => void
  /** Brings a field to the front: it may stand on another tab. */
  reveal: (name: keyof GuruFormValues) => void
  /** Which tabs have been open. */
  seen: Parameters<typeof seenOf>[2]
}

/** A person's form together with the subjects that the person teaches. */
export function useGuruForm({ guruId, mode, hasSubjects, isOwn, onSuccess, reveal, seen }: Setup) {
  // Starts as the given id and is set by the save once a new person exists. From then on the same
  // form updates that person, and assignments already made count as taught once they are read, so
  // a second try does not add them again.
  const [id, setId] = useState(guruId)
  const guru = useQuery(guruQueries.detail(guruId))
  const subjects = useQuery({
    ...mapelQueries.whole({ limit: 1000 }),
    enabled: hasSubjects,
    select: (all) => (hasSubjects ? all : []), // another form may have read them
  })
  const { assignments, taught } = useTaughtSubjects(hasSubjects ? id : undefined)
  const confirm = useConfirm()
  const save = useSaveGuru(id, mode === 'create', setId)

  const usual = isOwn ? ownGuru : newGuru
  const stored = guru.data && valuesOf(guru.data, usual)
  // A photo is stored at once: only the one from before tells that it is another.
  const [formerPhoto, keepPhoto] = useState<string>()
  // Setting state while rendering ends after one pass: `valuesOf` gives at least an empty text for
  // the photo, so the condition is false from then on.
  if (stored && formerPhoto === undefined) keepPhoto(stored.foto)
  const own = useRecordForm({
    schema: guruFormSchema.extend({ email: accountEmail(stored?.email) }),
    blank: newGuru,
    mode,
    record: guru.data,
    readAgain: guruApi.detail,
    // Several assignments can be for one subject, and the set makes one tick of them.
    shown: (guru) => ({ ...valuesOf(guru, usual), mapel_ids: [...new Set(taught.map(({ mapel_id }) => mapel_id))] }),
    save: store,
  })

  async function store(values: GuruFormValues) {
    const { mapel_ids } = values
    const added = mapel_ids.filter((mapel) => !taught.some(({ mapel_id }) => mapel_id === mapel))
    // With two assignments for m1 and one for m2, ticking m2 and m3 gives `added` m3 and `dropped`
    // both of m1.
    const dropped = taught.filter(({ mapel_id }) => !mapel_ids.includes(mapel_id))
    const question = askToDrop(dropped)
    if (question && !(await confirm(question))) return
    const body = bodyOf(values, stored)
    const photo = values.foto === (formerPhoto ?? '') ? [] : ['foto']
    // Ids of subjects and assignments join the field names, so the list is not empty when only
    // ticks have changed.
    const changed = [...changedFields(values, stored), ...photo, ...added, ...dropped.map(({ id }) => id)]
    save.mutate({ guru: guru.data ? seenOf(body, guru.data, seen, changed) : body, added, dropped }, { onSuccess })
  }

  const form: RecordForm<GuruFormValues> = {
    ...own,
    setFocus(name, options) {
      reveal(name as keyof GuruFormValues)
      own.setFocus(name, options)
    },
    submit: (event) =>
      void own.handleSubmit(store, (errors) => reveal(Object.keys(errors)[0] as keyof GuruFormValues))(event),
  }
  return { form, guru, subjects, assignments, save }
}

/** What somebody teaches in the period at work, and gives a part of: other years keep what they had. */
export function useTaughtSubjects(guru_id: string | undefined) {
  const assignments = useQuery({ ...guruMapelQueries.list({ guru_id }), enabled: !!guru_id })
  const { activeSemester: now } = useSemesterOptions({ enabled: !!guru_id })
  const units = useQuery({
    ...guruMapelQueries.unitsOf({ guru_id: guru_id ?? '', semester_id: now?.id }),
    enabled: !!guru_id && !!now,
  })
  const all = assignments.data ?? []
  // Until the active semester is known every assignment counts; afterwards those of that semester
  // and those without one.
  const taught = all.filter(({ semester_id }) => !now || !semester_id || semester_id === now.id)
  const own = new Set(taught.flatMap(({ UnitPengajaran }) => UnitPengajaran.map(({ id }) => id)))
  return { assignments, taught, shared: units.data?.filter(({ id }) => !own.has(id)) ?? [] }
}

/** One tick less can end lessons in many classes. */
function askToDrop(dropped: GuruMapel[]) {
  const counts = new Map<string, number>()
  for (const { Mapel } of dropped) {
    const name = Mapel?.nama_mapel ?? 'Mata pelajaran'
    counts.set(name, (counts.get(name) ?? 0) + 1)
  }
  // Two assignments of Matematika and one of Fisika name only `Matematika (2 penugasan)`; where no
  // name occurs twice, nothing is asked.
  const several = [...counts].filter(([, count]) => count > 1).map(([name, count]) => `${name} (${count} penugasan)`)
  if (several.length === 0) return undefined
  return {
    title: 'Akhiri penugasan?',
    description: `Semua penugasan di periode aktif akan dihapus: ${several.join(', ')}.`,
    confirmText: 'Akhiri Penugasan',
    style: 'warning',
  } as const
}
