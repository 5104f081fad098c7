// The class's posts and its cleaning roster.

/** A student who may open the class's lessons and keep its attendance. */
export type PetugasKelas = {
  id: string
  siswa_id: string
  kelas_id: string
  custom_title?: string | null
  is_leader?: boolean
  Siswa?: { id: string; nama_siswa?: string; nis?: string | null } | null
}

export type NewPetugas = { siswa_id: string; kelas_id: string; custom_title: string; is_leader: boolean }

export type Classmate = { id: string; nama_siswa: string; nis?: string | null; jenis_kelamin?: string | null }

/** What the device keeps: only ids, so that a corrected name shows and a student who has left is gone. */
export type ClassPlan = {
  posts: Record<string, string[]>
  regus: Record<string, { members: string[]; koordinator?: string }>
}

const posts = [
  { id: 'km', roleTitle: 'Ketua Murid (KM)', maxPersons: 1 },
  { id: 'wakil', roleTitle: 'Wakil Ketua Murid', maxPersons: 1 },
  { id: 'sekretaris', roleTitle: 'Sekretaris', maxPersons: 2 },
  { id: 'bendahara', roleTitle: 'Bendahara', maxPersons: 2 },
  { id: 'keamanan', roleTitle: 'Seksi Keamanan', maxPersons: 2 },
  { id: 'kebersihan', roleTitle: 'Seksi Kebersihan', maxPersons: 2 },
  { id: 'kerohanian', roleTitle: 'Seksi Kerohanian', maxPersons: 2 },
  { id: 'olahraga', roleTitle: 'Seksi Olahraga & Seni', maxPersons: 2 },
]

export type ClassPost = (typeof posts)[number] & Record<'assignedStudentIds' | 'assignedStudentNames', string[]>

export type OfficerPost = 'km' | 'sekretaris'
export const isOfficerPost = (id: string): id is OfficerPost => id === 'km' || id === 'sekretaris'

const titleOf = ({ custom_title }: PetugasKelas) => custom_title?.toLowerCase() ?? ''

/** Whoever is marked as the leader, or else is called so. */
function leadersOf(officers: PetugasKelas[]) {
  const marked = officers.filter(({ is_leader }) => is_leader)
  const isCalledSo = (one: PetugasKelas) => /\bkm\b|ketua/.test(titleOf(one)) && !titleOf(one).includes('wakil')
  return marked.length ? marked : officers.filter(isCalledSo)
}

/** The records of a post's holders. */
const holdersOf = (post: OfficerPost, officers: PetugasKelas[]) =>
  post === 'km'
    ? leadersOf(officers)
    : officers
        .filter((one) => titleOf(one).includes('sekretaris'))
        .toSorted((a, b) => titleOf(a).localeCompare(titleOf(b)))

/** The leader and the secretaries are those of the officer records, whatever a device remembers. */
export const classPosts = (plan: ClassPlan, officers: PetugasKelas[], students: Classmate[]): ClassPost[] =>
  posts.map((post) => {
    const ids = isOfficerPost(post.id)
      ? holdersOf(post.id, officers).map(({ siswa_id }) => siswa_id)
      : (plan.posts[post.id] ?? [])
    // Whoever is saved again may have several records.
    const holders = [...new Set(ids)].flatMap((id) => students.find((one) => one.id === id) ?? [])
    return {
      ...post,
      assignedStudentIds: holders.map(({ id }) => id),
      assignedStudentNames: holders.length ? holders.map(({ nama_siswa }) => nama_siswa) : ['(Belum Ditentukan)'],
    }
  })

/** Which records go and which are posted when a post gets these holders. Other officers keep theirs. */
export function officerChanges(post: OfficerPost, chosen: string[], officers: PetugasKelas[], kelas_id: string) {
  const create = chosen.map((siswa_id, n): NewPetugas => ({
    siswa_id,
    kelas_id,
    custom_title: post === 'km' ? 'Ketua Murid (KM)' : `Sekretaris ${n + 1}`,
    is_leader: post === 'km',
  }))
  return { remove: holdersOf(post, officers).filter(({ siswa_id }) => !chosen.includes(siswa_id)), create }
}

type ReguMember = { siswaId: string; nama: string; nis: string; gender: string; isKoordinator: boolean }
export type Regu = { dayIndex: number; dayName: string; reguName: string; members: ReguMember[] }

/** A regu whose coordinator is gone is led by its first member. `days` count from Monday as 1. */
export const regusOf = (plan: ClassPlan, students: Classmate[], days: { index: number; name: string }[]): Regu[] =>
  days.map(({ index, name }, n) => {
    const { members = [], koordinator } = plan.regus[index] ?? {}
    const here = members.flatMap((id) => students.find((one) => one.id === id) ?? [])
    const leader = here.find(({ id }) => id === koordinator) ?? here[0]
    return {
      dayIndex: index,
      dayName: name,
      reguName: `Regu ${n + 1}`,
      members: here.map((one) => ({
        siswaId: one.id,
        nama: one.nama_siswa,
        nis: one.nis ?? '',
        gender: one.jenis_kelamin ?? '',
        isKoordinator: one === leader,
      })),
    }
  })

export const coordinatorOf = ({ members }: Regu) => members.find(({ isKoordinator }) => isKoordinator)

/** For the class's WhatsApp group: stars and underscores are its bold and italics. */
export function rosterText(kelasNama: string, regus: Regu[]) {
  const total = regus.reduce((sum, { members }) => sum + members.length, 0)
  const linesOf = (regu: Regu) => {
    const coordinator = coordinatorOf(regu)
    return [
      `📅 *${regu.dayName.toUpperCase()} (${regu.reguName})* - ${regu.members.length} Siswa`,
      ...(coordinator ? [`👑 *Koordinator:* ${coordinator.nama}`] : []),
      'Anggota:',
      ...regu.members.map(({ nama, gender }, n) => `  ${n + 1}. ${nama} (${gender || 'Siswa'})`),
      '',
    ]
  }
  return [
    `🧹 *JADWAL REGU PIKET KEBERSIHAN KELAS ${kelasNama.toUpperCase()}*`,
    `Total Peserta: ${total} Siswa (${regus.length} Regu Kerja)`,
    '─'.repeat(22),
    '',
    ...regus.flatMap(linesOf),
    '_Mohon hadir 15 menit sebelum bel masuk dan menjaga ketertiban 5R kelas._',
    `*Wali Kelas ${kelasNama}*`,
  ].join('\n')
}
