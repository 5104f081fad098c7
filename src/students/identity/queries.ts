import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { useAuthStore, type SessionUser } from '@/core/session'
import type { SiswaFilter } from '@/students/rules'

import { fetchSiswaList, readOwnSiswa } from './api'
import { ownStudent, type Profile } from './state'

export const siswaListQuery = (filter: SiswaFilter) =>
  queryOptions({
    queryKey: ['siswa', 'list', filter],
    meta: { shows: ['semester', 'jurusan', 'kelas', 'users'] },
    queryFn: () => fetchSiswaList(filter),
    placeholderData: keepPreviousData, // the old page stays while the next one is read
  })

const isStudent = (user: SessionUser) => user.role.name === 'SISWA' || !!user.siswa_id || !!user.siswa_profile

/** The signed-in student's own record. What the session knows is shown until the server has answered. */
export function useMySiswaProfile({ enabled }: { enabled?: boolean } = {}) {
  const user = useAuthStore((session) => session.user)
  const { id, profile } = ownStudent(user)
  const { data, isLoading, isError, error, refetch } = useQuery<Profile>({
    queryKey: ['siswa', 'own', user?.siswa_id, user?.siswa_profile?.id, user?.id],
    // The session knows less than what was read before a network grew weak.
    queryFn: async ({ client, queryKey }) =>
      (await readOwnSiswa(id)) || client.getQueryData<Profile>(queryKey) || profile || null,
    enabled: !!user && (enabled ?? isStudent(user)),
    initialData: profile ?? undefined,
    initialDataUpdatedAt: 0,
  })
  const isApiConnected = !isError && !!(data ?? user)
  return { siswaProfile: data ?? null, isLoading, isError, error, refetch, isApiConnected }
}
