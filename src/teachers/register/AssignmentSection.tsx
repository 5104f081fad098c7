/*
 * Lets a form choose the subjects somebody teaches from a list of checkboxes. The chosen ids live
 * in the form's mapel_ids field; `subjects` supplies the list, and `assignments` is consulted only
 * for its loading and error state. Until both are ready a waiting, error or empty notice stands in
 * place of the boxes.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { BookX } from 'lucide-react'
import { useState } from 'react'
import { useController } from 'react-hook-form'

import { mapelNames, type Mapel } from '@/academic/subjects/rules'
import { mentions } from '@/core/search'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { FormSection, type RecordForm } from '@/ui/form/FormModal'

import type { GuruFormValues } from './values'

type Props = {
  form: RecordForm<GuruFormValues>
  subjects: UseQueryResult<Mapel[]>
  /** What the person teaches now; a new person teaches nothing yet. */
  assignments: Pick<UseQueryResult, 'isError' | 'error' | 'isFetching' | 'refetch' | 'isLoading'>
}

/** More than fit on a screen are searched. */
const MANY = 20

/** Which subjects somebody teaches. */
export const AssignmentSection = (props: Props) => (
  <FormSection title="Mata Pelajaran Diampu">
    <div className="col-span-full">
      <Subjects {...props} />
    </div>
  </FormSection>
)

function Subjects({ form, subjects, assignments }: Props) {
  const { field } = useController({ control: form.control, name: 'mapel_ids' })
  // The search box is drawn from 21 subjects on; with 20 or fewer this stays empty.
  const [search, setSearch] = useState('')
  // Each tick builds on the current field value, so the boxes stay hidden until the assignments
  // have loaded too. The hooks stand above these returns because React needs them in the same
  // order at every render.
  if (subjects.isLoading || assignments.isLoading) return <LoadingIndicator text="Sinkronisasi Data..." />
  if (subjects.isError) return <Reading query={subjects} name="Mata pelajaran" />
  if (assignments.isError) return <Reading query={assignments} name="Penugasan" />
  // This has to follow the error checks: a failed read without data would otherwise be reported as
  // an empty list.
  if (!subjects.data?.length) return <Notice title="Data Tidak Tersedia" icon={BookX} />

  const nameOf = mapelNames(subjects.data)
  // Searching narrows only what is drawn. Ticked subjects that do not match stay in the field and
  // in the count: with three ticked and one found, it still says three.
  const found = subjects.data.filter((mapel) => mentions(search, nameOf(mapel)))
  // Hands over a new array instead of altering the old one. From [a, b], ticking c gives [a, b, c]
  // and unticking a gives [b].
  const tick = (id: string, isTaught: boolean) =>
    field.onChange(isTaught ? [...field.value, id] : field.value.filter((one) => one !== id))
  return (
    <div className="grid gap-3">
      {subjects.data.length > MANY && (
        <AppInput
          type="search"
          aria-label="Cari mata pelajaran"
          placeholder="Cari mata pelajaran..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
      )}
      <p className="text-sm text-muted">{field.value.length} mata pelajaran dipilih</p>
      <div className="grid gap-2 sm:grid-cols-2">
        {found.map((mapel) => {
          const { id } = mapel
          const isTaught = field.value.includes(id)
          return (
            <div key={id} className={`rounded-md border px-3 ${isTaught ? 'border-pick-line bg-pick-soft' : ''}`}>
              <Checkbox
                label={nameOf(mapel)}
                checked={isTaught}
                disabled={form.mode === 'view'}
                onCheckedChange={(next) => tick(id, next)}
              />
            </div>
          )
        })}
      </div>
    </div>
  )
}
