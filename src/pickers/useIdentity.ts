/*
 * Builds a student's or a teacher's identity from what the caller holds and what the server adds.
 * The two exported hooks differ only in the `Kind` they pass, which supplies the cache key, the
 * read, the completeness test and the normalizer.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { getSiswaDetail } from '@/students/identity/api'
import { isCompleteStudent, isRecord, normalizeStudentIdentity, type Source } from '@/students/identity/rules'
import { getGuruById } from '@/teachers/identity/api'
import { isCompleteTeacher, normalizeTeacherIdentity } from '@/teachers/identity/rules'

type Kind<Identity> = {
  key: 'siswa' | 'guru'
  read: (id: string) => Promise<Source | null>
  isComplete: (record: unknown) => boolean
  normalize: (record: unknown) => Identity
}

type Person = {
  id?: string
  /** What the caller knows already. The server is asked only when something is missing. */
  initialData?: unknown
  enabled?: boolean
}

function useIdentity<Identity>({ key, read, isComplete, normalize }: Kind<Identity>, person: string | Person = {}) {
  // A bare string is an id with nothing known about it, so it leads to a read unless it is empty.
  const { id = '', initialData, enabled = true } = typeof person === 'string' ? { id: person } : person
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: [key, 'identity', id],
    queryFn: () => read(id),
    enabled: enabled && !!id && !isComplete(initialData),
    staleTime: 300_000,
  })
  // Server fields override the caller's, and the caller's fill the gaps: known `{a: 1, b: 2}` with
  // data `{b: 3}` gives `{a: 1, b: 3}`. With neither, `raw` is null and `normalize` has to cope
  // with that.
  const raw = useMemo(() => {
    const known = isRecord(initialData) ? initialData : null
    return data || known ? { ...known, ...data } : null
  }, [data, initialData])
  return { identity: useMemo(() => normalize(raw), [normalize, raw]), raw, isLoading, isError, refetch }
}

const student = {
  key: 'siswa' as const,
  read: getSiswaDetail,
  isComplete: isCompleteStudent,
  normalize: normalizeStudentIdentity,
}

const teacher = {
  key: 'guru' as const,
  read: getGuruById,
  isComplete: isCompleteTeacher,
  normalize: normalizeTeacherIdentity,
}

export const useStudentIdentity = (person?: string | Person) => useIdentity(student, person)
export const useTeacherIdentity = (person?: string | Person) => useIdentity(teacher, person)
