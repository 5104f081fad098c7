import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import type { Raw } from '@/core/records'
import { useAuthStore, type SessionUser } from '@/core/session'
import type { Guru } from '@/teachers/rules'

import { readOwnGuru } from './api'
import { normalizeTeacherIdentity } from './rules'

/** The session may hold only some of it. */
type Profile = Partial<Raw<Guru>> | null
type Teacher = SessionUser & { guru?: Profile }

/** Staff of every kind; a student only when also recorded as a teacher. */
function isTeacher(user: Teacher) {
  const isStudent = user.role.name.includes('SISWA') || !!user.siswa_id || !!user.isStudent
  return !isStudent || !!(user.guru_profile?.id || user.guru?.id || user.guru_id)
}

/** The signed-in teacher's own record and its flat view. What the session knows is shown until the server has answered. */
export function useMyGuruProfile({ enabled }: { enabled?: boolean } = {}) {
  const user: Teacher | null = useAuthStore((session) => session.user)
  const embedded = (user?.guru_profile ?? user?.guru ?? null) as Profile
  const { data, isLoading, isError, error, refetch } = useQuery<Profile>({
    queryKey: ['guru', 'own', user?.guru_profile?.id, user?.id],
    // The session knows less than what was read before a network grew weak.
    queryFn: async ({ client, queryKey }) =>
      (await readOwnGuru(embedded?.id)) || client.getQueryData<Profile>(queryKey) || embedded,
    enabled: !!user?.id && (enabled ?? isTeacher(user)),
    initialData: embedded ?? undefined,
    initialDataUpdatedAt: 0,
  })
  const raw = useMemo(
    () => (data || user ? { name: user?.full_name, ...user, ...embedded, ...data } : null),
    [data, user, embedded],
  )
  const identity = useMemo(() => normalizeTeacherIdentity(raw), [raw])
  const isApiConnected = !isError && !!(data ?? user)
  return { identity, guruProfile: data ?? embedded, raw, isLoading, isError, error, refetch, isApiConnected }
}
