// What the placement forms share.
import { useQuery } from '@tanstack/react-query'
import type { FieldValues } from 'react-hook-form'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { formatTanggal } from '@/core/dates'
import { mitraQueries } from '@/internship/partners/queries'
import { mitraLabel } from '@/internship/partners/rules'
import { isAtWork } from '@/teachers/rules'
import { AppAlert } from '@/ui/feedback/AppAlert'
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

/** In June many are placed for July. Filed in the year that ends, they would be missing on the lists of the one that begins. */
export function OtherYearAlert({ start, yearId }: { start?: string; yearId?: string }) {
  const years = useTahunPelajaranOptions()
  const chosen = years.rawList.find(({ id }) => id === (yearId || years.activeYear?.id))?.tahun
  const meant = start && schoolYearOfMonth(start)
  if (!meant || !chosen || parseInt(chosen) >= parseInt(meant)) return null
  const isKnown = years.rawList.some(({ tahun }) => parseInt(tahun) === parseInt(meant))
  return (
    <AppAlert variant="warning" size="sm" className="col-span-full">
      PKL yang dimulai {formatTanggal(start)} termasuk tahun pelajaran {meant}, bukan {chosen}.{' '}
      {isKnown ? 'Pilih tahun itu' : 'Tahun itu belum terdaftar: minta Kurikulum menambahkannya, lalu pilih di sini'},
      agar penempatan ini tetap tampil setelah tahun itu dimulai.
    </AppAlert>
  )
}

/** A day as placements keep it: midnight UTC. */
export const instantOf = (day: string) => (day ? new Date(day).toISOString() : null)

/** These forms tell a refusal in a toast. */
export const savingOf = ({ isPending }: { isPending: boolean }) => ({ isPending, error: null })
