// Who sits where in a semester is what was last decided for it, whoever did so: the office's form, a placement, a
// transfer, a promotion or the council. Decisions stand in the registrations; the semester's begin (`turn.ts`) only
// makes them today's.
import { Refusal, text } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { enrol, placeInTime, registrationIn, semesterOn } from './seating.ts'

type Reader = Pick<Records, 'get' | 'find'>
type Student = Row<'academic/siswa'>
type Semester = Row<'academic/semester'>
type Seat = Row<typeof registrations>
const registrations = 'academic/siswa-akademik'

export const hasLeft = (status: string) => !['AKTIF', 'AKTIF_PPDB', 'CALON'].includes(status)

const running = (records: Reader) => records.find('academic/semester', { is_active: true })[0]

/** What lies behind this is to come. A year that runs without a semester has all of its own before it. */
function placeOfNow(records: Reader) {
  const semester = running(records)
  return semester
    ? placeInTime(records, semester)
    : text(records.find('academic/tahun-pelajaran', { is_active: true })[0]?.tahun)
}

/** The next one first. */
export function comingSemesters(records: Reader) {
  const place = (semester: Semester) => placeInTime(records, semester)
  const now = placeOfNow(records)
  const coming = records.find('academic/semester').filter((one) => place(one) > now)
  return coming.sort((a, b) => place(a).localeCompare(place(b)))
}

/** A student's registrations, the earliest first. */
export const termsOf = (records: Reader, siswa_id: string) =>
  records
    .find(registrations, { siswa_id })
    .flatMap((seat) => {
      const semester = records.get('academic/semester', seat.semester_id)
      return semester ? [{ seat, semester, place: placeInTime(records, semester) }] : []
    })
    .sort((a, b) => a.place.localeCompare(b.place))

/** The class of somebody who returns, unless he is given another one. */
export const classOnReturn = (records: Reader, { id, kelas_id }: Student) =>
  registrationIn(records, id, running(records))?.kelas_id ?? kelas_id ?? termsOf(records, id).at(-1)?.seat.kelas_id

/** A new class or standing decides about the running semester, and about those to come that only repeat it. */
export function decideSeats(records: Records, siswa: Student, before: Student) {
  const { id, nama_siswa, status, kelas_id } = siswa
  if (status === 'LULUS') return graduate(records, siswa, before)
  const [semester, now] = [running(records), placeOfNow(records)]
  const last = termsOf(records, id).findLast(({ place }) => place <= now)?.seat
  const present = semester ? registrationIn(records, id, semester) : last
  const isPromoted = ['NAIK', 'TINGGAL'].includes(present?.status ?? '')
  if (isPromoted && status === 'AKTIF' && before.status === status)
    throw new Refusal(409, `Kenaikan ${nama_siswa} sudah diproses. Ubah kelasnya setelah semester baru dimulai.`)
  if (status === 'AKTIF' && before.status === 'LULUS')
    for (const seat of records.find(registrations, { siswa_id: id, status: 'LULUS' }))
      records.put(registrations, { ...seat, status })
  const isMovedInHolidays = before.status === 'AKTIF' && status === 'AKTIF' && today() > lastDayOf(semester)
  if (semester && !isPromoted) decidePresent(records, siswa, before, { semester, present, isMovedInHolidays })
  decideComing(records, siswa, before, semester)
  if (semester && kelas_id !== before.kelas_id && !isMovedInHolidays) correctResult(records, siswa, semester)
}

const lastDayOf = (semester?: Semester) => text(semester?.tanggal_selesai || '9')

/** What the change means for the running semester. */
function decidePresent(
  records: Records,
  { id, status, kelas_id, tanggal_keluar }: Student,
  before: Student,
  now: { semester: Semester; present?: Seat; isMovedInHolidays: boolean },
) {
  const { semester, present, isMovedInHolidays } = now
  // Who leaves on its last day, or in the holidays, has been there to the end, and takes its report card along. So has
  // who is given another class then, in the one before.
  const isWhole = isMovedInHolidays || (hasLeft(status) && text(tanggal_keluar) >= lastDayOf(semester))
  if (!present) {
    // Whom nobody has registered is in the lists of his last semester all the same.
    const wasThere = before.status === 'AKTIF' && !!before.kelas_id && (hasLeft(status) || isWhole)
    if (wasThere) enrol(records, id, before.kelas_id!, semester, isWhole ? 'AKTIF' : status)
    return
  }
  if (isWhole) return records.put(registrations, { ...present, status: 'AKTIF' })
  // Who has left, and comes back for a later semester, was in this one as it stands.
  const isYetToReturn = hasLeft(before.status) && !hasLeft(status) && status !== 'AKTIF'
  if (status === 'AKTIF' || (present.status === before.status && !isYetToReturn))
    records.put(registrations, { ...present, status, kelas_id: kelas_id ?? present.kelas_id })
}

/** What it means for the semesters that are registered ahead. */
function decideComing(records: Records, { id, status, kelas_id }: Student, before: Student, semester?: Semester) {
  const now = placeOfNow(records)
  for (const { seat, semester: coming, place } of termsOf(records, id)) {
    if (place <= now) continue
    // A promotion has another class in mind. The second half of this year has none of its own before its time.
    const isSameYear = coming.tahun_pelajaran_id === semester?.tahun_pelajaran_id
    const isRepeated = seat.kelas_id === before.kelas_id || (isSameYear && text(coming.tanggal_mulai) > today())
    records.put(registrations, {
      ...seat,
      status: hasLeft(status) ? status : 'AKTIF',
      kelas_id: (isRepeated && kelas_id) || seat.kelas_id,
    })
  }
}

/** He leaves from the semester of his last day, unless a promotion has named one. */
function graduate(records: Records, { id, tanggal_keluar }: Student, { kelas_id }: Student) {
  const terms = termsOf(records, id)
  const day = semesterOn(records, tanggal_keluar ?? today())
  const isStillThere = !!kelas_id && registrationIn(records, id, day)?.kelas_id === kelas_id
  const last = terms.find(({ seat }) => seat.status === 'LULUS')?.semester ?? (isStillThere ? day : running(records))
  if (!last) return
  const from = registrationIn(records, id, last)?.kelas_id ?? kelas_id
  if (from) enrol(records, id, from, last, 'LULUS')
  for (const { seat, place } of terms) if (place > placeInTime(records, last)) records.remove(registrations, seat.id)
}

/** A class of another grade, given since the year has begun, tells how the one before has ended. */
function correctResult(records: Records, { id, kelas_id }: Student, { tahun_pelajaran_id }: Semester) {
  const year = text(records.get('academic/tahun-pelajaran', tahun_pelajaran_id)?.tahun)
  const ended = termsOf(records, id).findLast(({ place }) => place < year)?.seat
  const [now, then] = [kelas_id, ended?.kelas_id].map((kelas) => records.get('academic/kelas', kelas)?.tingkat)
  if (!ended || !now || !then || !['NAIK', 'TINGGAL'].includes(ended.status)) return
  records.put(registrations, { ...ended, status: now > then ? 'NAIK' : 'TINGGAL' })
}
