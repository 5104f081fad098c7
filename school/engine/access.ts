// Who may. Every address says it with `who`, every resource with `read` and `write`: one rule, or a list of which one
// must hold. A rule is a right, a group of people, or some people's own rows.
import type { User } from './action.ts'
import { capabilities } from './capabilities.ts'
import type { Records } from './store.ts'

export type Who = Rule | readonly Rule[]
export type Rule = string | Group

type Group = {
  admits: (person: Person) => boolean
  /** Where the group reaches only some rows. */
  owns?: (row: Row, viewer: Viewer) => boolean
}
type Row = Readonly<Record<string, unknown>>

export type Person = {
  user: User
  /** Whether the user has one of these rights. An administrator has all of them, within the school. */
  can: (...capabilities: string[]) => boolean
  /** Of the platform's own staff, and of them the one who may do everything. */
  isPlatform: boolean
  isSuperAdmin: boolean
}

/** Somebody who looks at the records of one school. */
export type Viewer = Person & {
  records: Records
  /** What the request asks for, such as the period that a list is about. */
  query?: Record<string, string>
}

/** The platform's people are those whose account it keeps. No right that a school can store makes somebody one. */
export function personOf(user: User): Person {
  const isPlatform = user.tenant_id === 'system'
  const isSuperAdmin = isPlatform && user.role.name === 'SUPERADMIN'
  const can: Person['can'] = (...wanted) =>
    isSuperAdmin || user.role.name === 'ADMIN' || wanted.some((capability) => user.capabilities.includes(capability))
  return { user, can, isPlatform, isSuperAdmin }
}

export const group = (admits: Group['admits']): Group => ({ admits })

/** Without a sign-in, too; `user` is then nobody. */
export const anybody = group(() => true)
/** Every account, also a member of the cooperative from outside. */
export const signedIn = group(({ user }) => !!user.id)
/** Staff, students and parents. */
export const insiders = group(({ user }) => !!user.id && user.role.name !== 'ANGGOTA_KOPERASI_EXTERNAL')
const outsiders = ['', 'SISWA', 'ORANG_TUA', 'ANGGOTA_KOPERASI_EXTERNAL']
/** Whoever works at the school, also in a role that it has made itself, and the platform's people who help them. */
export const staff = group(
  ({ user, isPlatform }) =>
    isPlatform || !!user.guru_id || (!user.siswa_id && !!user.id && !outsiders.includes(user.role.name)),
)
export const educators = group(({ user }) => user.isTeacher === true || user.role.name === 'GURU')
export const students = group(({ user }) => !!user.siswa_id)
export const administrators = group(({ user, isSuperAdmin }) => isSuperAdmin || user.role.name === 'ADMIN')
export const platformStaff = group(({ isPlatform }) => isPlatform)
export const superAdmin = group(({ isSuperAdmin }) => isSuperAdmin)

const named = new Set<unknown>()
/** Whether a post opens something by its code alone, besides the rights that it brings. */
export const isNamed = (code: unknown) => named.has(code)

/** The holders of a post in the organisation structure, such as `KEPALA_SEKOLAH`. */
export const holdersOf = (...codes: string[]) => {
  for (const code of codes) named.add(code)
  return group(({ user }) => listed(user.position_codes).some((code) => codes.includes(code as string)))
}

/** One account, as the audience of an event. */
export const account = (id: unknown) => group(({ user }) => !!id && user.id === id)

/** These people, but only for the rows that pass the test. */
export const where = (who: Who, test: NonNullable<Group['owns']>): Group => ({
  admits: (person) => admits(who, person),
  owns: (row, viewer) => may(who, viewer, row) && test(row, viewer),
})

/** These people, as long as they also have the right: where it is taken from a role, its holders are shut out. */
export const withRight = (right: string, ...people: Group[]): Group[] => {
  rulesOf(right)
  return people.map((one) => ({ ...one, admits: (person) => person.can(right) && one.admits(person) }))
}

/** The rows in which a field holds one of the user's ids. Who has no such id is not let in at all. */
const rowsOf =
  (usual: string, idsOf: (user: User) => unknown) =>
  (field = usual) =>
    where(
      group(({ user }) => listed(idsOf(user)).length > 0),
      (row, { user }) => listed(idsOf(user)).includes(row[field]),
    )

const homeroom = (user: User) => (user.walikelas_kelas as Row | undefined)?.id

/** Only own rows. Each takes the field to look at, where it is not the usual one: `own.teacher('pengawas_id')`. */
export const own = {
  user: rowsOf('user_id', (user) => user.id),
  teacher: rowsOf('guru_id', (user) => user.guru_id),
  student: rowsOf('siswa_id', (user) => user.siswa_id),
  /** The class that a student sits in. */
  class: rowsOf('kelas_id', (user) => (user.siswa_profile as Row | undefined)?.kelas_id),
  /** The class whose attendance a student keeps. */
  officerClass: rowsOf('kelas_id', (user) => user.siswa_id && user.kelas_ids),
  /** The class that a homeroom teacher leads. */
  homeroom: rowsOf('kelas_id', homeroom),
  /** The students of that class, for rows that name only the student. */
  homeroomStudents: (field = 'siswa_id') =>
    where(
      group(({ user }) => !!homeroom(user)),
      (row, { records, user }) => records.get('academic/siswa', row[field])?.kelas_id === homeroom(user),
    ),
  /** The major that somebody heads. */
  major: rowsOf('jurusan_id', (user) => user.unit_ids),
}

const listed = (value: unknown): unknown[] => [value].flat().filter(Boolean)

const rights = new Set(capabilities.map(({ id }) => id))

/** Those of these rights that a domain declares. */
export const declaredOf = (...wanted: string[]) => wanted.filter((right) => rights.has(right))

/** A misspelt right would shut out everybody but the administrator, who would never notice. */
export function rulesOf(who: Who) {
  const rules = [who].flat() as Rule[]
  const unknown = rules.find((rule) => typeof rule === 'string' && !rights.has(rule))
  if (typeof unknown === 'string') throw new Error(`The right "${unknown}" is asked for, but no domain declares it.`)
  return rules
}

/** Whether somebody is let in, be it only for some rows. */
export const admits = (who: Who, person: Person) =>
  rulesOf(who).some((rule) => (typeof rule === 'string' ? person.can(rule) : rule.admits(person)))

/** Whether somebody may reach this row; without a row, whether they may reach all. */
export const may = (who: Who, viewer: Viewer, row?: object): boolean =>
  rulesOf(who).some((rule) => {
    if (typeof rule === 'string') return viewer.can(rule)
    return rule.admits(viewer) && (!rule.owns || (!!row && rule.owns(row as Row, viewer)))
  })
