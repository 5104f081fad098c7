// What changes hands when one semester ends and another begins.
import { text, type Call } from '../engine/action.ts'
import { schoolYearOf, today } from '../engine/clock.ts'
import type { Doc, Row } from '../engine/store.ts'
import { principalOf } from '../platform/principal.ts'
import { changeStatus } from '../students/standing.ts'
import { enrol, placeInTime, registrationIn, stayed } from './seating.ts'

type Semester = Row<'academic/semester'>
const registrations = 'academic/siswa-akademik'

/** What runs until now stays as it was at its end, whatever becomes of students and staff. */
export function endSemester(call: Call, running: Semester, isYearOver: boolean) {
  const { records } = call
  // Also those whom nobody has registered have sat in its classes.
  for (const { id, kelas_id } of records.find('academic/siswa', { status: 'AKTIF' }))
    if (kelas_id && !registrationIn(records, id, running)) enrol(records, id, kelas_id, running)
  if (isYearOver) keepPrincipal(call, running.tahun_pelajaran_id)
}

/** Report cards of a year that is over go on naming who was principal at its end. */
function keepPrincipal({ records, shared }: Call, yearId: string) {
  const year = records.get('academic/tahun-pelajaran', yearId)
  const school = shared.get('tenant', records.school)
  const kept = records.get('rapor/pengaturan', yearId)
  // A year that somebody goes back to for a day has had its end.
  if (!year || !school || (kept?.kepsek_nama && schoolYearOf(today()).name > year.tahun)) return
  const { nama, nip } = principalOf(records, school)
  if (nama) records.put('rapor/pengaturan', { ...kept, id: yearId, kepsek_nama: text(nama), kepsek_nip: text(nip) })
}

/** Students take the seats for which they are registered, as promotion and admission have prepared them. */
export function takeSeats(call: Call, semester: Doc) {
  const { records } = call
  for (const { siswa_id, kelas_id, status } of records.find(registrations, { semester_id: semester.id })) {
    const siswa = records.get('academic/siswa', siswa_id)
    if (!siswa || !stayed.includes(status)) continue
    if (siswa.status === 'AKTIF_PPDB') changeStatus(call, { ...siswa, kelas_id }, { status: 'AKTIF' })
    else if (siswa.status === 'AKTIF' && siswa.kelas_id !== kelas_id)
      records.put('academic/siswa', { ...siswa, kelas_id })
  }
  // Where somebody goes back to an earlier semester, the new students of the later one have yet to come.
  const placeOf = (id: string) => placeInTime(records, records.get('academic/semester', id)!)
  for (const siswa of records.find('academic/siswa', { status: 'AKTIF' })) {
    const terms = records.find(registrations, { siswa_id: siswa.id }).map((one) => placeOf(one.semester_id))
    if (terms.length && terms.every((place) => place > placeOf(semester.id)))
      records.put('academic/siswa', { ...siswa, status: 'AKTIF_PPDB' })
  }
}
