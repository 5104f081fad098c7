/*
 * Offers the rows of `jurusanQueries.whole()` as a choice that records a row's id and shows its
 * `jurusanLabel`. While they are being read the choice is disabled with an empty list, and where
 * the read fails `Reading` takes its place.
 */
import { useQuery } from '@tanstack/react-query'
import type { FieldValues } from 'react-hook-form'

import { jurusanQueries } from '@/academic/majors/queries'
import { jurusanLabel } from '@/academic/majors/rules'
import { Reading } from '@/ui/feedback/Feedback'

import { SelectField } from './Choice'
import type { FieldProps } from './Field'

export function JurusanField<Values extends FieldValues>(props: Omit<FieldProps<Values>, 'label'>) {
  const jurusan = useQuery(jurusanQueries.whole())
  const options = jurusan.data?.map((row) => ({ value: row.id, label: jurusanLabel(row) }))
  if (jurusan.isError) return <Reading query={jurusan} />
  return (
    <SelectField
      {...props}
      label="Jurusan"
      placeholder="Pilih Jurusan"
      options={options ?? []}
      disabled={jurusan.isPending}
    />
  )
}
