// The cadet programme's committee. Its members hold the cadet post of the organisation structure, and so its rights.
import { activeYear } from '../academic/periods.ts'
import { ended, holdersNow, postsOf } from '../access/people.ts'
import { holdersOf, staff, where } from '../engine/access.ts'
import { action, found, text, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { firstDaysOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { appointment } from './clubMembers.ts'

const path = 'kesiswaan/program-ketarunaan/kepanitiaan'
const holders = 'academic/struktur-anggota'
/**
 * Serves as the code of the unit, as the post asked for by `holdersOf` and, in lower case, as the
 * id of the unit in the seeds. The three have to change together.
 */
const POST = 'KETUA_PEMBINA_TARUNA'

/**
 * The wider circle, which the grades let enter and lock marks; correcting a locked class,
 * unlocking it and changing the weights are left to `leaders`.
 */
export const committee = ['kesiswaan.manage', holdersOf(POST, 'PEMBINA_TARUNA')]

/** The student office and the committee's leader. An action asks with `allowed({})`, for no row is judged. */
export const leaders = [
  'kesiswaan.manage',
  where(holdersOf(POST), (_, { records, user }) =>
    postsOf(records, user.id).some(({ unit, member }) => unit.kode === POST && member.is_leader),
  ),
]

const postOf = (records: Records) => found(records.find('academic/struktur-organisasi', { kode: POST })[0])
const unitOf = (records: Records) => postOf(records).id
/**
 * The list, the assignment and the removal all start from this reading, so a row that it leaves
 * out can be neither shown nor ended here.
 */
const membersOf = (records: Records) => holdersNow(records, postOf(records))

const roles = is.oneOf(
  'KETUA',
  'WAKIL_KETUA',
  'SEKRETARIS',
  'BENDAHARA',
  'KORLAP',
  'SEKSI_DISIPLIN',
  'PENGUJI_FISIK',
  'PEMBINA_POS',
)

export const cadetCommittee: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: staff,
      // A member whose teacher's record cannot be found stays in the list, without a name or
      // number, and can still be removed.
      run: ({ records }) => ({
        data: membersOf(records).map(({ id, guru_id, assignment_flag, is_leader, custom_title }) => {
          const guru = records.get('academic/guru', guru_id)
          return {
            id,
            guru_id,
            assignment_flag,
            is_leader,
            custom_title,
            nama_guru: text(guru?.nama_guru),
            nip: guru?.nip,
          }
        }),
      }),
    },
    action({
      method: 'post',
      path: `${path}/assign`,
      who: leaders,
      body: { guru_id: required(is.id, 'Guru wajib dipilih.'), role_type: required(roles), custom_title: is.text },
      run: ({ records, body, allowed, announce }) => {
        // Must stand before the loop, which already removes and rewrites rows.
        allowed({})
        const guru = found(records.get('academic/guru', body.guru_id))
        const is_leader = body.role_type === 'KETUA'
        // Read once, before any change: the start date further down is looked up in this list
        // after the teacher's own row has been removed from the store.
        const members = membersOf(records)
        // A teacher holds one post, and the committee has one leader: the former one stays as a coach.
        for (const member of members) {
          // The row is removed, not ended, because the new one continues it. As this is tested
          // first, a leader who is assigned KETUA again is replaced and not demoted to
          // PEMBINA_POS.
          if (member.guru_id === guru.id) records.remove(holders, member.id)
          else if (is_leader && member.is_leader)
            records.put(holders, { ...member, is_leader: false, assignment_flag: 'PEMBINA_POS', custom_title: null })
        }
        const role = { is_leader, assignment_flag: body.role_type, custom_title: body.custom_title ?? null }
        const post = appointment(records, unitOf(records), guru)
        // Who gets another part has belonged to it since before.
        const start_date = members.find(({ guru_id }) => guru_id === guru.id)?.start_date ?? post.start_date
        // The order of the spreads matters: date and role must come after `post` to override what
        // it brings along.
        records.put(holders, { ...post, start_date, ...role })
        announce('struktur_organisasi_update', { id: unitOf(records) })
        return { data: null, message: `${guru.nama_guru} berhasil diploting.` }
      },
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: leaders,
      run: ({ records, id, allowed, announce }) => {
        // Searched among the committee's members only, so the id of a post in another unit is not
        // found and cannot be ended through this route.
        const member = allowed(found(membersOf(records).find((one) => one.id === id)))
        // The row is written back as ended and not deleted, so it remains on record that the
        // teacher has served.
        records.put(holders, ended(records, member))
        announce('struktur_organisasi_update', { id: unitOf(records) })
        return { data: null }
      },
    },
  ],
  addsToSeeds: {
    cakrawala: {
      [holders]: (school) => {
        // At least three such teachers must exist, one for each role below; the non-null
        // assertions rely on it.
        const teachers = school.find('academic/guru', { jenis_ptk: 'PENDIDIK' }).slice(-3)
        // The first four characters of `tahun` are the year in which the school year begins; the
        // start date below is the first day of its odd semester.
        const { id: year, tahun } = activeYear(school)!
        const unit = POST.toLowerCase()
        return ['KORLAP', 'SEKRETARIS', 'PEMBINA_POS'].map((assignment_flag, n) => ({
          ...appointment(school, unit, teachers[n]!),
          // Made anew every day: what has become of it since is found by its id.
          id: `tugas-${unit}-${teachers[n]!.id}-${year}`,
          start_date: firstDaysOf(Number(tahun.slice(0, 4))).Ganjil,
          assignment_flag,
          is_leader: false,
        }))
      },
    },
  },
}
