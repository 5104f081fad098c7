import type { Raw } from '@/core/records'
import type { SessionUser } from '@/core/session'
import type { Siswa } from '@/students/rules'

/** The session may hold only some of it. */
export type Profile = Partial<Raw<Siswa>> | null

/** What the session knows about the signed-in student. */
export function ownStudent(user: (SessionUser & { siswa?: Profile }) | null) {
  const profile = user?.siswa_profile ?? user?.siswa
  return { id: user?.siswa_id || user?.siswa_profile?.id || user?.siswa?.id, profile: profile as Profile }
}
