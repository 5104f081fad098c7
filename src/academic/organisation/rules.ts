import { ownNip } from '@/core/format'

/** One holder of a post. */
export type StrukturMember = {
  id: string
  name: string
  /** May hold the person's NIP, written "NIP 1985…". */
  details?: string | null
  is_leader?: boolean
  /** Which of the unit's slots the person fills. */
  assignment_flag?: string | null
  custom_title?: string | null
  updated_at: string
  /** Holds the post today, and on into a year to come for which nobody has been named yet. */
  goes_on?: boolean
}

/** A member's line of details may hold the NIP, alone or after the word. */
export function nipIn(details: string | null | undefined) {
  const named = /\bNIP[\s:.]*(\d[\d\s]*)/i.exec(details ?? '')?.[1]
  const digits = (named ?? details ?? '').replace(/\D/g, '')
  return named || digits.length >= 8 ? ownNip(digits) : ''
}

/** A post of the school, for the whole school or for one major, class or activity. */
export type StrukturOrganisasi = {
  id: string
  nama: string
  /** The major it is about. */
  unit_id?: string | null
  unit_kode?: string | null
  kelas_id?: string | null
  kelas_name?: string | null
  tingkat?: number | string | null
  jenis_kegiatan_id?: string | null
  eskul_name?: string | null
  /** Whether the reader may appoint people to it. */
  may_assign?: boolean
  members: StrukturMember[]
}

/** The posts under their position codes. */
export type StrukturTree = Record<string, StrukturOrganisasi[]>

const leads = ({ is_leader, assignment_flag }: StrukturMember) => !!is_leader || !assignment_flag

/** Who holds the posts in a year to come. Until it names a unit's leader, today's goes on, but not with a class. */
export function withThoseGoingOn(coming: StrukturTree, today: StrukturTree): StrukturTree {
  const holdersToday = new Map(Object.values(today).flatMap((units) => units.map(({ id, members }) => [id, members])))
  const withThem = (unit: StrukturOrganisasi) => {
    const isOpen = !unit.kelas_id && !unit.members.some(leads)
    const goingOn = (isOpen && holdersToday.get(unit.id)) || []
    const held = goingOn.filter((one) => !unit.members.length || leads(one))
    return { ...unit, members: [...held.map((one) => ({ ...one, goes_on: true })), ...unit.members] }
  }
  // Its chart may be empty until somebody has been named for it.
  const unitsOf = (code: string) => {
    const named = coming[code] ?? []
    const others = (today[code] ?? []).filter(({ id }) => !named.some((unit) => unit.id === id))
    return [...named, ...others.map((unit) => ({ ...unit, members: [] }))].map(withThem)
  }
  return Object.fromEntries(Object.keys({ ...coming, ...today }).map((code) => [code, unitsOf(code)]))
}

/** What a node of the chart stands for. */
export type NodeData = {
  /** The position code. */
  roleCode?: string
  /** The unit, and who holds the post in it. */
  realStrukturId?: string
  realMemberId?: string
  memberName?: string
  /** Whether he leads the unit, and the slot he was assigned to. Without one he fills whichever is vacant. */
  memberLeads?: boolean
  memberFlag?: string | null
  mayAssign?: boolean
  unit_id?: string | null
  kelas_id?: string | null
  jenis_kegiatan_id?: string | null
  tingkat?: number | string | null
  isLeader?: boolean
  /** Heads its unit, also where that is not worth a mark: of homeroom teachers each class has one. */
  isHead?: boolean
  /** One of the posts that a division is made of. */
  isSlot?: boolean
  isUnassigned?: boolean
  isCoordinator?: boolean
  /** Further people of the unit are shown, so more can join. */
  takesMore?: boolean
  assignmentFlag?: string | null
  customTitle?: string | null
  /** Children stand below each other. */
  forceVertical?: boolean
  /** Without the NIP, which `nip` has. */
  details?: string
  nip?: string
  /** Somebody is about to join the unit. */
  isAddingNew?: boolean
}

/** A node of the organisation chart: a heading, a post, or one more holder of the post above it. */
export type StrukturNode = {
  id: string
  label: string
  subLabel: string
  type: 'GROUP' | 'CATEGORY' | 'ROOT' | 'STRUCT' | 'MEMBER'
  data: NodeData
  children: StrukturNode[]
}

/** Who holds a post, in the flat list. */
export type OrganizationalAssign = {
  id: string
  is_active?: boolean
  is_leader?: boolean
  assignment_flag?: string | null
  guru_id?: string | null
  user_id?: string | null
  unit_id?: string | null
  unit_name?: string | null
  Unit?: { nama?: string; kode?: string; singkatan?: string } | null
  kelas_name?: string | null
  Kelas?: { nama_kelas: string } | null
  User?: { nama?: string; Guru?: { id: string; nama_guru: string; nip?: string | null } | null } | null
  name?: string | null
  details?: string | null
}

export type StrukturUnit = {
  id: string
  /** The position code: `KEPALA_SEKOLAH`. */
  kode: string
  nama: string
  tenant_id?: string | null
  kelas_name?: string | null
  organizationalAssigns: OrganizationalAssign[]
}

export type GuruAssignment = {
  guru_id: string
  /** `2026-12-26` */
  start_date: string
  unit_id?: string | null
  kelas_id?: string | null
  jenis_kegiatan_id?: string | null
  is_leader?: boolean
  assignment_flag?: string | null
  custom_title?: string | null
  tahun_pelajaran_id?: string
}

export type SiswaAssignment = Pick<GuruAssignment, 'start_date' | 'kelas_id' | 'tahun_pelajaran_id'> & {
  siswa_id: string
}

export type Jobdesk = { id: string; description: string | null; tasks: string[] }

/** A main role or an additional position, with what its holders are to do. */
export type JobdeskEntry = { id: string; name: string; jobdesk: Jobdesk | null }

/** What the signed-in user is to do, by role and by each position. */
export type MyJobdesk = { role: JobdeskEntry | null; positions: JobdeskEntry[] }
