import { useEffect, useRef } from 'react'
import { useWatch } from 'react-hook-form'

import { wilayahApi } from '@/academic/regions/api'
import type { RecordForm } from '@/ui/form/FormModal'

import type { StudentFormValues } from './rules'

const place = ['kecamatan', 'kelurahan', 'kabupaten'] as const

/** Looks up the postal code of a place that the user has chosen. The code of a record that is only opened stays. */
export function usePostalCode({ control, subscribe, setValue }: RecordForm<StudentFormValues>) {
  const [kecamatan, kelurahan, kabupaten] = useWatch({ control, name: place })
  const isChosen = useRef(false)
  useEffect(
    () =>
      subscribe({
        name: place,
        formState: { values: true },
        callback: ({ type }) => void (isChosen.current ||= type === 'change'),
      }),
    [subscribe],
  )
  useEffect(() => {
    if (!isChosen.current || !kecamatan) return
    let isLatest = true
    void wilayahApi.lookupKodePos(kecamatan, kelurahan, kabupaten).then((code) => {
      if (code && isLatest) setValue('kode_pos', code, { shouldDirty: true })
      return code
    })
    return () => void (isLatest = false)
  }, [kecamatan, kelurahan, kabupaten, setValue])
}
