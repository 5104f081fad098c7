import { useQuery } from '@tanstack/react-query'
import type { FieldValues } from 'react-hook-form'

import { jurusanQueries } from '@/academic/queries'
import { jurusanLabel } from '@/academic/rules'
import { Reading } from '@/ui/feedback/Feedback'

import { SelectField } from './Choice'
import type { FieldProps } from './Field'

export function JurusanField<Values extends FieldValues>(props: Omit<FieldProps<Values>, 'label'>) {
  const jurusan = useQuery(jurusanQueries.list())
  const options = jurusan.data?.rows.map((row) => ({ value: row.id, label: jurusanLabel(row) }))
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
