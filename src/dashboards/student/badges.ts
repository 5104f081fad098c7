/** A post that the homeroom teacher has given. */
type ClassRole = { id?: string; is_leader?: boolean | null } & Partial<
  Record<'custom_title' | 'position_name' | 'kelas_nama' | 'tahun_pelajaran', string | null>
>

/** What a student's own record tells of posts and clubs. */
export type StudentRoles = Partial<
  Record<'is_km' | 'is_sekretaris' | 'is_petugas_kelas' | 'is_osis' | 'is_mpk', boolean | null>
> &
  Partial<Record<'petugas_title' | 'ekskul_1' | 'ekskul_2', string | null>> & {
    /**
     * Typed as unknown because the shape isn't guaranteed; the readers below test with
     * `Array.isArray` before using them.
     */
    assignments?: unknown
    ekskuls?: unknown
  }

/** An empty list on the profile counts: the session may still name a post that was taken away. */
export const classRolesOf = (profile: StudentRoles | null | undefined, user: object | null | undefined): ClassRole[] =>
  [profile?.assignments, Reflect.get(user ?? {}, 'assignments')].find(Array.isArray) ?? []

/**
 * The colour is more than decoration for class posts: `buildStudentBadges` reads it to tell
 * leading posts from ordinary ones.
 */
export type StudentBadge = {
  label: string
  colour: 'blue' | 'green' | 'violet' | 'sky' | 'amber' | 'indigo' | 'purple' | 'rose' | 'teal'
}

/**
 * The first match wins: leader, then secretary, then any other post. A custom title is kept as the
 * label but is also searched for the kind, ignoring case, so 'Sekretaris 2' keeps its name and
 * turns sky.
 */
function roleBadge({ is_leader, custom_title, position_name }: ClassRole): StudentBadge {
  const title = (custom_title || position_name || '').toLowerCase()
  if (is_leader || /km|ketua murid/.test(title)) return { label: custom_title || 'Ketua Murid (KM)', colour: 'violet' }
  if (title.includes('sekretaris')) return { label: custom_title || 'Sekretaris Kelas', colour: 'sky' }
  return { label: custom_title || position_name || 'Petugas Kelas', colour: 'amber' }
}

/** The clubs that the record names, each once. */
export function clubsOf(profile: StudentRoles | null | undefined) {
  const named: unknown[] = [
    ...(Array.isArray(profile?.ekskuls) ? profile.ekskuls : []),
    profile?.ekskul_1,
    profile?.ekskul_2,
  ]
  // Trimming comes first so that the prefix is found at the start: ' Eskul Pramuka' becomes
  // 'Pramuka'. Non-strings and blanks turn into an empty array, which `flatMap` drops.
  const names = named.flatMap(
    (name) => (typeof name === 'string' && name.trim().replace(/^(eskul|ekstrakurikuler)\s+/i, '')) || [],
  )
  // Duplicates are found after the prefix is gone, but the comparison is exact: names differing in
  // case both stay.
  return [...new Set(names)]
}

type Student = {
  profile?: StudentRoles | null
  user?: object | null
  currentClassName: string
  isAktifPkl?: boolean
  isPetugasKelas?: boolean
  isCoopMember?: boolean
}

/**
 * Collects badges in display order; conditions that don't hold leave falsy entries, removed at the
 * end. A class name of '-' stands for no class.
 */
export function buildStudentBadges({ profile, user, currentClassName, ...student }: Student) {
  const roles = classRolesOf(profile, user).map(roleBadge)
  // Amber is what `roleBadge` gives to ordinary posts, so another colour means a leader or
  // secretary. For them the general officer badge is left out. Recolouring a post therefore
  // changes which badges appear.
  const isLeading = roles.some(({ colour }) => colour !== 'amber')
  const badges: (StudentBadge | false | null | undefined)[] = [
    currentClassName !== '-' && { label: `Kelas ${currentClassName}`, colour: 'blue' },
    student.isAktifPkl && { label: 'PKL Aktif', colour: 'green' },
    ...roles,
    !isLeading &&
      student.isPetugasKelas && { label: profile?.petugas_title || 'Petugas Absensi Kelas', colour: 'amber' },
    student.isCoopMember && { label: 'Anggota Koperasi', colour: 'indigo' },
    profile?.is_osis && { label: 'Pengurus OSIS', colour: 'purple' },
    profile?.is_mpk && { label: 'Anggota MPK', colour: 'rose' },
    ...clubsOf(profile).map((name): StudentBadge => ({ label: `Eskul ${name}`, colour: 'teal' })),
  ]
  return badges.filter((badge) => !!badge)
}
