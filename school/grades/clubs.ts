import { activeSemester } from '../academic/periods.ts'
import { semesterOn, stayedIn } from '../academic/seating.ts'
import { postsOf } from '../access/people.ts'
import { may, staff, where } from '../engine/access.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { pick } from '../seed/names.ts'
import { membersOf } from '../student-affairs/clubMembers.ts'
import { kelasOf, offices, semesterIn, type Semester } from './book.ts'
import { settingsOf } from './settings.ts'

const path = 'rapor/eskul'
const clubs = 'academic/jenis-kegiatan-master'
const members = 'attendance/anggota-kegiatan-eskul'

const itsCoaches = where(staff, ({ id }, { records, user }) =>
  postsOf(records, user.id).some(({ unit }) => unit.jenis_kegiatan_id === id),
)
const writers = ['rapor.manage', 'kesiswaan.manage', itsCoaches]
const readers = [...offices, 'rapor.settings.view', ...writers]

/**
 * A club and its members in a semester, as far as they were at the school. Lists are often typed when the semester is
 * over: whoever stands in today's list only may have been there, and comes last.
 */
function openClub({ records, allowed }: Call, id: unknown, semester: Semester) {
  const club = allowed(found(records.get(clubs, id)))
  const pupilsOf = (list: { siswa_id: string }[]) =>
    list
      .flatMap(({ siswa_id }) => records.get('academic/siswa', siswa_id) ?? [])
      .filter((siswa) => stayedIn(records, siswa, semester))
      .toSorted((a, b) => a.nama_siswa.localeCompare(b.nama_siswa, 'id'))
  const then = pupilsOf(membersOf(records, club.id, semester))
  const later = pupilsOf(membersOf(records, club.id)).filter((siswa) => !then.includes(siswa))
  return { club, pupils: [...then, ...later], later }
}

/**
 * A pupil's club grades of a semester, as its report card lists them. Who was put into a club and taken out again before
 * the semester's cards were issued is not on its page any more: a grade that was given by mistake goes with the
 * membership. Who had been in it for longer, such as one of the last grade, has earned his.
 */
export function clubResultsOf(records: Records, siswa_id: string, semester: Semester) {
  const { tanggal_rapor: issued } = settingsOf(records, semester)
  const hadLeft = ({ jenis_kegiatan_id }: Row<typeof path>) => {
    const times = records.find(members, { siswa_id, jenis_kegiatan_id })
    const wasBrief = ({ sejak, sampai }: Row<typeof members>) =>
      !!issued && !!sejak && !!sampai && sampai < issued && semesterOn(records, sejak)?.id === semester.id
    return times.length > 0 && times.every(wasBrief)
  }
  return records.find(path, { siswa_id, semester_id: semester.id }).filter((row) => !hadLeft(row))
}

const gradeId = (club: string, siswa: string, semester: string) => `${club}:${siswa}:${semester}`

const grade = { siswa_id: required(is.id), predikat: required(is.text, 'Predikat wajib dipilih.'), keterangan: is.text }

export const clubGrades: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/kegiatan`,
      who: readers,
      run: (call) => ({
        data: call
          .onlyAllowed(call.records.find(clubs, { tipe: 'ESKUL' }))
          .map((club) => ({ id: club.id, nama: club.nama, can_edit: may(writers, call, club) })),
      }),
    },
    {
      method: 'get',
      path,
      who: readers,
      run: (call) => {
        const { records, query } = call
        const semester = semesterIn(records, query)
        const { club, pupils, later } = openClub(call, query.jenis_kegiatan_id, semester)
        const data = pupils.map((siswa) => {
          const grade = records.get(path, gradeId(club.id, siswa.id, semester.id))
          return {
            ...grade,
            siswa_id: siswa.id,
            nama_siswa: siswa.nama_siswa,
            nis: siswa.nis,
            nama_kelas: kelasOf(records, siswa, semester)?.nama_kelas,
            /** Was no member yet, as far as the list knows. A grade says otherwise. */
            masuk_kemudian: !grade && later.includes(siswa),
          }
        })
        return { data }
      },
    },
    action({
      method: 'post',
      path,
      who: writers,
      body: {
        jenis_kegiatan_id: is.id,
        tahun_pelajaran_id: is.id,
        semester_id: is.id,
        grades: required(is.list(is.object(grade)), 'Daftar nilai wajib dikirim.'),
      },
      run: (call) => {
        const { records, body } = call
        const semester = semesterIn(records, body)
        const { id: semester_id, tahun_pelajaran_id } = semester
        const { club, pupils } = openClub(call, body.jenis_kegiatan_id, semester)
        // One who has left the club since the page was opened must not hold up the others.
        const isMember = ({ siswa_id }: { siswa_id: string }) => pupils.some(({ id }) => id === siswa_id)
        const graded = body.grades.filter(isMember)
        const others = body.grades.filter((one) => !isMember(one))
        if (others.length && !graded.length) throw new Refusal(422, `Siswa bukan anggota ${club.nama}.`)
        for (const { siswa_id, predikat, keterangan = null } of graded) {
          const id = gradeId(club.id, siswa_id, semester_id)
          records.put(path, {
            id,
            siswa_id,
            jenis_kegiatan_id: club.id,
            semester_id,
            tahun_pelajaran_id,
            predikat,
            keterangan,
          })
        }
        const skipped = others.map(({ siswa_id }) => records.get('academic/siswa', siswa_id)?.nama_siswa ?? 'Siswa')
        return { data: { saved: graded.length, skipped }, message: 'Nilai ekstrakurikuler disimpan.' }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // The demo homeroom's pupils have theirs.
      [path]: (school) => {
        const { id: semester_id, tahun_pelajaran_id } = activeSemester(school)!
        return school
          .find('academic/siswa', { kelas_id: 'xi-pplg-1' })
          .flatMap(({ id }) => school.find(members, { siswa_id: id }))
          .map(({ siswa_id, jenis_kegiatan_id }) => ({
            id: gradeId(jenis_kegiatan_id, siswa_id, semester_id),
            siswa_id,
            jenis_kegiatan_id,
            semester_id,
            tahun_pelajaran_id,
            predikat: pick(['Baik', 'Sangat Baik'], chance(siswa_id)),
            keterangan: 'Aktif mengikuti latihan dan kegiatan.',
          }))
      },
    },
  },
}
