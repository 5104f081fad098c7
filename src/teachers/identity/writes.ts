import { useWrite } from '@/core/cache'

import { updateGuruMe } from './api'
import { myGuruProfileQueryKey } from './queries'

/** Wherever a teacher's own name or number may stand. */
const stale = ['guru-profile-me', 'guru-me', 'guru-options', 'my-tenant', 'profile-me', 'auth-user', 'user-me']

export const useUpdateMyGuruProfile = () =>
  useWrite(updateGuruMe, [myGuruProfileQueryKey, ...stale.map((key) => [key])])
