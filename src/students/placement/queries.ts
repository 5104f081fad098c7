import { queryOptions, skipToken } from '@tanstack/react-query'

import { getRegistrations } from './api'

/** Each student's registration for a semester. */
export const registrationsQuery = (period: { tahun_pelajaran_id: string; semester_id: string }) =>
  queryOptions({
    queryKey: ['siswa', 'registrations', period],
    queryFn: period.semester_id
      ? async () => new Map((await getRegistrations(period)).map((one) => [one.siswa_id, one]))
      : skipToken,
    meta: { shows: ['kelas'] },
  })
