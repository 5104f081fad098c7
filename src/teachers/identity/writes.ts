import { useWrite } from '@/core/cache'

import { updateGuruMe } from './api'

/** The school's own record names its principal. */
export const useUpdateMyGuruProfile = () => useWrite(updateGuruMe, ['guru', 'my-tenant'])
