// What the placement forms share.
import { useQuery } from '@tanstack/react-query'
import type { FieldValues } from 'react-hook-form'

import { mitraQueries } from '@/internship/partners/queries'
import { mitraLabel } from '@/internship/partners/rules'
import { isAtWork } from '@/teachers/rules'
import { Field, type FieldProps } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { usePembimbingPklOptions } from './queries'

type Props<Values extends FieldValues> = FieldProps<Values> & { placeholder?: string }

/** Tells how many places each partner has left between these days. */
export function PartnerField<Values extends FieldValues>({
  placeholder = 'Cari mitra industri...',
  from,
  until,
  ...field
}: Props<Values> & { from?: string; until?: string }) {
  const period = { tanggal_mulai: from || undefined, tanggal_selesai: until || undefined }
  const { data = [], isLoading, isError, refetch } = useQuery(mitraQueries.whole(period))
  const options = data.map((mitra) => ({ value: mitra.id, label: mitraLabel(mitra) }))
  return (
    <Field required wide {...field}>
      {(control) => (
        <SearchableSelect
          {...control}
          {...{ options, isLoading, isError, refetch, placeholder }}
          emptyMessage="Tidak ditemukan."
        />
      )}
    </Field>
  )
}

export function SupervisorField<Values extends FieldValues>({
  placeholder = 'Cari guru pembimbing...',
  ...field
}: Props<Values>) {
  const teachers = usePembimbingPklOptions()
  return (
    <Field wide {...field}>
      {(control) => (
        <SearchableSelect
          {...control}
          {...teachers}
          // Who has left the school is given no more interns.
          options={teachers.options.filter(({ value, raw }) => value === control.value || isAtWork(raw))}
          clearable
          placeholder={placeholder}
          emptyMessage="Tidak ditemukan."
        />
      )}
    </Field>
  )
}

/** A day as placements keep it: midnight UTC. */
export const instantOf = (day: string) => (day ? new Date(day).toISOString() : null)

/** These forms tell a refusal in a toast. */
export const savingOf = ({ isPending }: { isPending: boolean }) => ({ isPending, error: null })
