import { queryOptions } from '@tanstack/react-query'

import { jenisKegiatanMasterApi } from '@/student-affairs/activity-types/api'

/** What a session can be besides a lesson. */
export const activityKindsQuery = () =>
  queryOptions({ queryKey: ['jenis-kegiatan', 'for-sessions'], queryFn: () => jenisKegiatanMasterApi.getAll() })
