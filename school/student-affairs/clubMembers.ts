/*
 * Manages who belongs to a school club and who coaches it. Membership is a dated row per student
 * and club; it is closed rather than deleted, so lists and grades of earlier semesters can still
 * tell who was in. Coaching has no table of its own: a coach is whoever now holds the club's unit
 * in the organisation structure, and the access rule for members reads that same structure.
 * Appointing or ending a coach therefore changes his rights at once. Changes are announced after
 * the records are written.
 */
import { activeSemester, activeYear } from '../academic/periods.ts'
import { checkGiving, checkTaking, keepPosts, postsOfActivity } from '../academic/posts.ts'
import { placeInTime, semesterOn } from '../academic/seating.ts'
import { ended, holderOf, holdersNow, postsOf } from '../access/people.ts'
import { holdersOf, insiders, own, staff, where } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { activeStaff } from '../teachers/active.ts'

const members = 'attendance/anggota-kegiatan-eskul'
const coaches = 'attendance/pembina-kegiatan-eskul'
const clubs = 'academic/jenis-kegiatan-master'
const units = 'academic/struktur-organisasi'
const holders = 'academic/struktur-anggota'

/**
 * The row must name a club. Without that test, a row with no club would match a unit with no club,
 * since both sides would be undefined.
 */
const itsCoaches = where(staff, ({ jenis_kegiatan_id }, { records, user }) =>
  postsOf(records, user.id).some(({ unit }) => !!jenis_kegiatan_id && unit.jenis_kegiatan_id === jenis_kegiatan_id),
)
const keepers = ['kesiswaan.manage', itsCoaches]

/**
 * The id `ALL` stands for all activities in the catalogue; any other id must exist.
 */
const clubsAsked = ({ records, id }: Call) => (id === 'ALL' ? records.find(clubs) : [found(records.get(clubs, id))])

/**
 * Falls back to the student's own id when he has no enrolment in that semester. The add request
 * accepts either kind, so the result can be sent back as it is.
 */
export const enrolmentId = (records: Records, siswa_id: string, semester_id = activeSemester(records)?.id) =>
  records.find('academic/siswa-akademik', { siswa_id, semester_id })[0]?.id ?? siswa_id

/** The club whose practices bear this name. */
export function clubNamed(records: Records, nama: string) {
  // Case and outer spaces are ignored, so " Futsal " finds "futsal".
  const plain = (name: string) => name.trim().toLowerCase()
  return records.find(clubs, { tipe: 'ESKUL' }).find((club) => plain(club.nama) === plain(nama))
}

/** Who is in a club, or was when an earlier semester ended. Of the oldest members nobody knows since when. */
export function membersOf(records: Records, jenis_kegiatan_id: string, semester = activeSemester(records)) {
  const all = records.find(members, { jenis_kegiatan_id })
  // With no semester to compare with, those whose membership has no end date count.
  if (!semester) return all.filter(({ sampai }) => !sampai)
  const place = placeInTime(records, semester)
  // Dates are compared by semester, not by day. A date that falls in no semester counts as part of
  // the one asked about.
  const isBy = (date: string) => placeInTime(records, semesterOn(records, date) ?? semester) <= place
  // Someone who joins in one semester and leaves two semesters later is listed for the first and
  // the second, but not for the third: leaving takes effect for the whole semester in which it
  // happens.
  return all.filter(({ sejak, sampai }) => (!sejak || isBy(sejak)) && (!sampai || !isBy(sampai)))
}

/** Who was in a club on a day. */
export const membersOn = (records: Records, jenis_kegiatan_id: string, date: string) =>
  records
    .find(members, { jenis_kegiatan_id })
    .filter(({ sejak, sampai }) => (!sejak || sejak <= date) && (!sampai || date < sampai))

const studentOf = (records: Records, { id, nama_siswa, nis, kelas_id }: Row<'academic/siswa'>) => ({
  siswa_id: id,
  siswa_akademik_id: enrolmentId(records, id),
  nama_siswa,
  nis,
  kelas_id,
  nama_kelas: records.get('academic/kelas', kelas_id)?.nama_kelas ?? null,
})

/**
 * Sorts by Indonesian collation rules.
 */
const byName = (a: { nama_siswa: string }, b: { nama_siswa: string }) => a.nama_siswa.localeCompare(b.nama_siswa, 'id')

function listMembers(call: Call) {
  const { records } = call
  // Under `ALL` a student in two clubs appears twice, each time with that club's name.
  const all = clubsAsked(call).flatMap(({ id, nama }) =>
    membersOf(records, id).map((member) => ({ ...member, eskul_nama: nama })),
  )
  // Access is checked on the membership rows before student data is joined. Students who are no
  // longer active are left out, though their rows remain. `id` stays that of the membership, which
  // the delete request needs.
  const data = call.onlyAllowed(all).flatMap((member) => {
    const siswa = records.get('academic/siswa', member.siswa_id)
    return siswa?.status === 'AKTIF' ? { ...member, ...studentOf(records, siswa) } : []
  })
  return { data: data.sort(byName) }
}

/** The first sixty that match: more than any class has. */
function pickStudents({ records, query }: Call) {
  // An empty search matches everyone, since every string contains the empty string.
  const search = text(query.search).toLowerCase()
  const matching = records
    .find('academic/siswa', query.kelas_id ? { kelas_id: query.kelas_id, status: 'AKTIF' } : { status: 'AKTIF' })
    .filter(({ nama_siswa, nis }) => `${nama_siswa} ${text(nis)}`.toLowerCase().includes(search))
  // Sorting comes before cutting, so the sixty kept are the first by name and not the first
  // stored.
  const rows = matching.toSorted(byName).slice(0, 60)
  return { data: rows.map((siswa) => ({ ...studentOf(records, siswa), id: enrolmentId(records, siswa.id) })) }
}

/** A coach holds the club's post in the organisation structure, which gives him his rights. */
const coachesOf = (records: Records, club: Row<typeof clubs>) =>
  records
    .find(units, { jenis_kegiatan_id: club.id })
    .flatMap((post) => holdersNow(records, post))
    .flatMap(({ id, guru_id }) => {
      // A seat whose teacher record is gone is skipped. The `id` returned below is that of the
      // seat, not of the teacher, and removing a coach takes that id.
      const guru = records.get('academic/guru', guru_id)
      if (!guru) return []
      const { nama_guru, nip } = guru
      return { id, guru_id: guru.id, nama_guru, nip, jenis_kegiatan_id: club.id, eskul_nama: club.nama }
    })

/**
 * Puts a teacher into a unit of the organisation structure, for the active school year. A time that he spent there before
 * stays as it was.
 */
export const appointment = (
  records: Pick<Records, 'get' | 'find'>,
  struktur_id: string,
  guru: Row<'academic/guru'>,
) => ({
  id: crypto.randomUUID(),
  struktur_id,
  guru_id: guru.id,
  user_id: holderOf(guru),
  is_active: true,
  tahun_pelajaran_id: activeYear(records)?.id ?? null,
  start_date: today(),
})

export const clubMembers: Family = {
  actions: [
    { method: 'get', path: `${members}/:id`, who: [staff, own.student()], run: listMembers },
    {
      method: 'get',
      path: `${members}/siswa-picker`,
      who: ['kesiswaan.manage', holdersOf('PEMBINA_ESKUL')],
      run: pickStudents,
    },
    action({
      method: 'post',
      path: `${members}/:id/add`,
      who: keepers,
      body: { siswa_akademik_ids: required(is.list(is.id), 'Minimal satu siswa dipilih') },
      run: ({ records, id, body, allowed, announce }) => {
        // The check needs an object that names the club, because the coach rule looks at
        // `jenis_kegiatan_id`.
        const { jenis_kegiatan_id } = allowed({ id, jenis_kegiatan_id: found(records.get(clubs, id)).id })
        // Someone who left during the active semester is not in this set, so adding him again
        // writes a new row and leaves the closed one as history.
        const now = new Set(membersOf(records, id).map(({ siswa_id }) => siswa_id))
        for (const named of body.siswa_akademik_ids) {
          // The id may be an enrolment's or, failing that, a student's own.
          const siswa = records.get('academic/siswa', records.get('academic/siswa-akademik', named)?.siswa_id ?? named)
          if (siswa?.status !== 'AKTIF') throw new Refusal(422, 'Siswa tidak ditemukan atau tidak aktif.')
          if (now.has(siswa.id)) continue
          records.put(members, { id: crypto.randomUUID(), siswa_id: siswa.id, jenis_kegiatan_id, sejak: today() })
          // Keeps an id repeated in one request from producing a second row: a list with the same
          // student twice adds him once.
          now.add(siswa.id)
        }
        announce('anggota_eskul_update', { id })
        return { data: null, message: 'Anggota berhasil ditambahkan.' }
      },
    }),
    {
      method: 'delete',
      path: `${members}/member/:id`,
      who: keepers,
      run: ({ records, id, allowed, announce }) => {
        // The stored row is spread last, so an end date it already has wins over today. Removing
        // someone twice does not move the day he left. The row itself stays, because `membersOf`
        // needs it for earlier semesters.
        records.put(members, { sampai: today(), ...allowed(found(records.get(members, id))) })
        announce('anggota_eskul_update', { id })
        return { data: null, message: 'Anggota berhasil dikeluarkan.' }
      },
    },
    {
      method: 'get',
      path: `${coaches}/:id`,
      who: insiders,
      // A student sees who the coaches are, but not their `nip`.
      run: (call) => ({
        data: clubsAsked(call)
          .flatMap((club) => coachesOf(call.records, club))
          .map((coach) => (call.user.siswa_id ? { ...coach, nip: null } : coach)),
      }),
    },
    {
      method: 'get',
      path: `${coaches}/guru-picker`,
      who: 'kesiswaan.manage',
      run: ({ records }) => ({ data: activeStaff(records).map(({ id, nama_guru }) => ({ id, nama_guru })) }),
    },
    action({
      method: 'post',
      path: `${coaches}/:id/add`,
      who: 'kesiswaan.manage',
      body: { guru_ids: required(is.list(is.id), 'Guru pembina wajib dipilih') },
      run: (call) => {
        const { records, id, body, announce } = call
        const club = found(records.get(clubs, id))
        // A club that has no unit yet gets the one derived from its activity.
        const [post = postsOfActivity(club)] = records.find(units, { jenis_kegiatan_id: club.id })
        // The unit must be stored before the loop, which reads it back by id and assumes that it
        // is there.
        keepPosts(records, [post])
        // All teachers are looked up before the loop body first runs, so an unknown id stops the
        // request before anyone is appointed.
        for (const guru of body.guru_ids.map((one) => found(records.get('academic/guru', one)))) {
          // The coaches are read anew for each teacher, so naming the same one twice in a request
          // ends in a 409 as well.
          if (coachesOf(records, club).some(({ guru_id }) => guru_id === guru.id)) {
            throw new Refusal(409, `${guru.nama_guru} sudah menjadi pembina ${club.nama}.`)
          }
          // Taking a post for oneself goes through a different check than giving it to someone
          // else.
          const check = holderOf(guru) === call.user.id ? checkTaking : checkGiving
          check(call, records.get(units, post.id)!)
          records.put(holders, appointment(records, post.id, guru))
        }
        announce('struktur_organisasi_update', { id: post.id })
        return { data: null, message: 'Pembina berhasil ditugaskan.' }
      },
    }),
    {
      method: 'delete',
      path: `${coaches}/member/:id`,
      who: 'kesiswaan.manage',
      run: ({ records, id, announce }) => {
        // No other post is ended here.
        const coach = records
          .find(clubs)
          .flatMap((club) => coachesOf(records, club))
          .find((one) => one.id === id)
        // The id is searched among the seats of club coaches, so the id of any other seat finds no
        // coach and that seat is not ended. The ended seat is written back, not removed.
        records.put(holders, ended(records, found(records.get(holders, coach?.id))))
        announce('struktur_organisasi_update', { id })
        return { data: null, message: 'Penugasan pembina dihapus.' }
      },
    },
  ],
  addsToSeeds: {
    cakrawala: {
      // The other clubs have no practice yet.
      'kesiswaan/jadwal-kegiatan': () =>
        [
          ['Futsal', 'RABU', '15:30', '17:00'],
          ['Karate', 'JUMAT', '14:00', '16:00'],
        ].map(([nama, day, waktu_mulai, waktu_selesai]) => ({
          id: `latihan-${nama!.toLowerCase()}`,
          nama: nama!,
          jenis_kegiatan: 'ESKUL',
          hari: [day!],
          waktu_mulai,
          waktu_selesai,
          target_semua_kelas: false,
          target_kelas_ids: ['x-tbsm-1', 'x-akl-2', 'xi-tbsm-1'],
          berlaku_mulai: '2024-07-15',
          aktif: true,
        })),
    },
  },
  seeds: {
    cakrawala: {
      // Some thirty pupils in each club.
      [members]: (school) => {
        const offered = school.find(clubs, { tipe: 'ESKUL' })
        return school.find('academic/siswa', { status: 'AKTIF' }).flatMap(({ id: siswa_id }) => {
          // The remainder runs up to 39, and one past the last club means no club. With ten clubs,
          // for example, 0 to 9 would pick one and 10 to 39 none.
          const club = offered[chance(siswa_id, 'eskul') % 40]
          // A student gets at most one club here. The row has no joining date, so `membersOf` also
          // counts him for earlier semesters.
          return club ? { id: `${club.id}-${siswa_id}`, siswa_id, jenis_kegiatan_id: club.id } : []
        })
      },
    },
  },
}
