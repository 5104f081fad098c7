import { dataChanged } from '@/academic/queries'
import { useWrite } from '@/core/cache'

import { updateGuruMe } from './api'

/** Where a teacher's own name and number stand besides the registers. */
const own = ['guru-profile-me', 'guru-me', 'guru-options', 'my-tenant', 'profile-me', 'auth-user', 'user-me']

export const useUpdateMyGuruProfile = () => useWrite(updateGuruMe, [...dataChanged('guru'), ...own.map((key) => [key])])
