/*
 * Decides who belongs to a thread and who can be written to, and shapes what one member sees of
 * another. `takesPart` settles membership for a thread, and meeting rooms bound to a thread ask it
 * too. The directory's list and the profile both pass accounts through `isReachable` and describe
 * them with `memberOf`. The profile then adds personal fields, depending on who asks.
 */
import { homeroomOf, roleId, sessionUser } from '../../access/people.ts'
import { admits, group, personOf, staff, students } from '../../engine/access.ts'
import { found, text, type Call, type Family, type User } from '../../engine/action.ts'
import type { Row } from '../../engine/rows.ts'
import type { Doc, Records } from '../../engine/store.ts'

export type Thread = Row<'messenger/thread'>

export const schoolStaff = group((person) => !person.isPlatform && admits(staff, person))
export const members = [schoolStaff, students]

const audiences = { ALL: members, STAFF: schoolStaff, STUDENTS: students }
/**
 * A user may lack either profile, in which case this gives undefined instead of failing.
 */
const idIn = (record: unknown, field: string) => (record as Doc | undefined)?.[field]

/**
 * Whoever is named gets in, whatever else the thread says. After that the first of audience, posts
 * and class that is set decides alone.
 */
export function takesPart(user: User, { member_ids, kelas_id, posts, audience }: Thread) {
  if (member_ids.includes(user.id)) return true
  if (audience) return admits(audiences[audience], personOf(user))
  if (posts) return posts.some((code) => (user.position_codes as string[]).includes(code))
  // Without the check on `kelas_id`, a thread bound to no class would let in every user who has
  // none, since undefined would be found among the undefined ids.
  return !!kelas_id && [idIn(user.siswa_profile, 'kelas_id'), idIn(user.walikelas_kelas, 'id')].includes(kelas_id)
}

const strangers = ['ORANG_TUA', 'ANGGOTA_KOPERASI_EXTERNAL'].map(roleId)
export const isReachable = (account?: Doc) =>
  !!account && account.status !== 'INACTIVE' && !strangers.includes(text(account.role_id))

/** What every member may know of another. */
export function memberOf(records: Records, user_id: string) {
  const account = records.get('user', user_id)
  const [siswa] = records.find('academic/siswa', { user_id })
  const kelas = records.get('academic/kelas', siswa?.kelas_id)?.nama_kelas
  // Any other role, and an account that is not there, comes out as `STAF`.
  const role = ['ADMIN', 'GURU', 'SISWA'].find((name) => roleId(name) === account?.role_id) ?? 'STAF'
  // `SISWA` becomes `Siswa`, and with a class the label reads `Siswa X DKV 4`.
  const word = role[0] + role.slice(1).toLowerCase()
  const name = text(account?.full_name) || 'Pengguna'
  return {
    user_id,
    name,
    role,
    role_label: kelas ? `${word} ${kelas}` : word,
    avatar: account?.avatar_url ?? null,
    kelas,
  }
}

/**
 * `id` is the person asked about, while `viewer.user` is the one who asks.
 */
function profile({ records, store, id, ...viewer }: Call) {
  const account = records.get('user', id)
  // An account that cannot be written to is handled exactly like one that does not exist.
  found(isReachable(account) ? account : undefined)
  const user = sessionUser(store, records.school, id)!
  const record = (user.siswa_profile ?? user.guru_profile ?? {}) as Doc
  // Numbers and addresses are for the staff, and for their owner.
  const isTrusted = id === viewer.user.id || admits(staff, viewer)
  const personal = { nis: record.nis, nisn: record.nisn, nip: record.nip, no_hp: record.no_hp, email: user.email }
  // Looked up for pupils with a class: the teacher whose homeroom is that class. Teachers without
  // an account are skipped, as the homeroom is found by user id.
  const teacher =
    user.siswa_id && record.kelas_id
      ? records
          .find('academic/guru')
          .find(({ user_id }) => user_id && homeroomOf(records, user_id)?.id === record.kelas_id)
      : undefined
  return {
    data: {
      user: { ...memberOf(records, id), ...(isTrusted && personal) },
      waliKelas: teacher && {
        name: teacher.nama_guru,
        jabatan: 'Wali Kelas',
        ...(admits(staff, viewer) && { nip: teacher.nip, no_hp: teacher.no_hp }),
      },
    },
  }
}

/** Whom one can write to. */
export const directory: Family = {
  actions: [
    {
      method: 'get',
      path: 'communication/members',
      who: members,
      run: ({ records, user, query }) => {
        const search = text(query.search).trim().toLowerCase()
        // An empty search matches everybody, since every text contains the empty one. The asker
        // himself is left out.
        const matching = records
          .find('user')
          .filter((one) => one.id !== user.id && isReachable(one) && text(one.full_name).toLowerCase().includes(search))
        // Cut to thirty first, so the lookups in `memberOf` run for the rows that are returned and
        // no others.
        return { data: matching.slice(0, 30).map(({ id }) => memberOf(records, id)) }
      },
    },
    { method: 'get', path: 'communication/members/:id', who: members, run: profile },
  ],
}
