import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { useAuthStore, type SessionUser } from '@/core/session'

import { fetchSiswaList, readOwnSiswa } from './api'
import type { Siswa, SiswaFilter } from './rules'

/** All that is cached about students stands under `all`. */
export const siswaQueryKeys = {
  all: ['siswa'],
  lists: () => ['siswa', 'list'],
  list: (filter: SiswaFilter) => ['siswa', 'list', filter],
  detail: (id?: string) => ['siswa', 'detail', id],
}

export const siswaListQuery = (filter: SiswaFilter) =>
  queryOptions({
    queryKey: siswaQueryKeys.list(filter),
    queryFn: () => fetchSiswaList(filter),
    placeholderData: keepPreviousData, // the old page stays while the next one is read
  })

export const mySiswaProfileQueryKey = ['siswa-profile-me']

type Student = SessionUser & { siswa?: Partial<Siswa> | null }

/** What the session knows about the signed-in student. */
export function ownStudent(user: Student | null) {
  const profile = user?.siswa_profile ?? user?.siswa
  return { id: user?.siswa_id || user?.siswa_profile?.id || user?.siswa?.id, profile: profile as Partial<Siswa> | null }
}

const isStudent = (user: SessionUser) => user.role.name === 'SISWA' || !!user.siswa_id || !!user.siswa_profile

/** The signed-in student's own record. What the session knows is shown until the server has answered. */
export function useMySiswaProfile({ enabled }: { enabled?: boolean } = {}) {
  const user = useAuthStore((session) => session.user)
  const { id, profile } = ownStudent(user)
  const { data, isLoading, isError, error, refetch } = useQuery<Partial<Siswa> | null>({
    queryKey: [...mySiswaProfileQueryKey, user?.siswa_id, user?.siswa_profile?.id, user?.id],
    queryFn: async () => (await readOwnSiswa(id)) || profile || null,
    enabled: !!user && (enabled ?? isStudent(user)),
    initialData: profile ?? undefined,
    initialDataUpdatedAt: 0,
  })
  const isApiConnected = !isError && !!(data ?? user)
  return { siswaProfile: data ?? null, isLoading, isError, error, refetch, isApiConnected }
}
