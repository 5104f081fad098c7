// What changes hands when one semester ends and another begins.
import { text, type Call } from '../engine/action.ts'
import { firstDaysOf, schoolYearOf, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { principalOf } from '../platform/principal.ts'
import { changeStatus } from '../students/standing.ts'
import { cameAfter, enrol, placeInTime, registrationIn, stayed } from './seating.ts'
import { termsOf } from './seats.ts'

type Semester = Row<'academic/semester'>
type Year = Row<'academic/tahun-pelajaran'>
const registrations = 'academic/siswa-akademik'
const members = 'academic/struktur-anggota'
type Member = Row<typeof members>

/** A semester's lists stay as they were at its end, whatever becomes of the students. */
export function endSemester(records: Records, running: Semester) {
  for (const siswa of records.find('academic/siswa', { status: 'AKTIF' })) {
    const { id, kelas_id } = siswa
    const seat = registrationIn(records, id, running)
    if (cameAfter(running, siswa)) {
      if (seat?.status === 'AKTIF') records.remove(registrations, seat.id)
    } else if (!seat && kelas_id) {
      // Also those whom nobody has registered have sat in its classes.
      enrol(records, id, kelas_id, running)
    }
  }
}

/** Its papers go on naming who was principal then, and its posts go on until the next year's chart names others. */
export function endYear(call: Call, next: Year, former?: Year) {
  if (former) keepPrincipal(call, former)
  forgetPrincipal(call.records, next)
  if (!former || former.tahun < next.tahun) carryPosts(call.records, next)
}

function keepPrincipal({ records, shared }: Call, { id, tahun }: Year) {
  const school = shared.get('tenant', records.school)
  const kept = records.get('rapor/pengaturan', id)
  // A year that somebody goes back to for a day has had its end.
  if (!school || (kept?.kepsek_nama && schoolYearOf(today()).name > tahun)) return
  const { nama, nip } = principalOf(records, school)
  if (nama) records.put('rapor/pengaturan', { ...kept, id, kepsek_nama: text(nama), kepsek_nip: text(nip) })
}

/** A year that was left by mistake goes on, and may get another principal before it ends. */
function forgetPrincipal(records: Records, { id, tahun }: Year) {
  const kept = records.get('rapor/pengaturan', id)
  if (kept?.kepsek_nama && schoolYearOf(today()).name <= tahun)
    records.put('rapor/pengaturan', { ...kept, kepsek_nama: null, kepsek_nip: null })
}

/** From which day a year that begins is at work: some are put to work early. */
export const firstDayOf = ({ tahun }: Year) => [today(), firstDaysOf(Number(tahun.slice(0, 4))).Ganjil].sort()[0]!

/** Nobody is locked out on the first morning. Only class officers are chosen anew. */
function carryPosts(records: Records, year: Year) {
  const { id: tahun_pelajaran_id, tahun } = year
  const start_date = firstDayOf(year)
  const carried = records.find(members, { tahun_pelajaran_id, is_carried: true })
  // Where a year begins a second time, the former one's chart may have changed since. Who was released stays so.
  const renewed = carried.filter(({ end_date }) => !end_date)
  for (const { id } of renewed) records.remove(members, id)
  const isAmong = (some: Member[], { struktur_id, user_id }: Member) =>
    some.some((one) => one.struktur_id === struktur_id && one.user_id === user_id)
  const wentOn = renewed.filter(({ is_active }) => is_active)
  const released = carried.filter(({ end_date }) => end_date)
  const chartOf = (year: Year) => records.find(members, { tahun_pelajaran_id: year.id, is_active: true })
  const earlier = records.find('academic/tahun-pelajaran').filter((year) => year.tahun < tahun && chartOf(year).length)
  const former = earlier.sort((a, b) => a.tahun.localeCompare(b.tahun)).at(-1)
  // Whoever was named and taken back before the year began leaves the post to its holder.
  const named = records
    .find(members, { tahun_pelajaran_id })
    .filter(({ is_carried, is_active, end_date }) => !is_carried && (is_active !== false || end_date))
  for (const holder of former ? chartOf(former) : []) {
    if (holder.siswa_id || isAmong(released, holder)) continue
    const others = named.filter(({ struktur_id }) => struktur_id === holder.struktur_id)
    // Where only helpers are named, the office keeps its head.
    const isHeadless = others.every(({ is_leader, assignment_flag }) => !is_leader && assignment_flag)
    // So does a helper, until somebody is named for his part of the work.
    const isStillHis =
      !holder.is_leader &&
      !!holder.assignment_flag &&
      others.every((one) => one.assignment_flag !== holder.assignment_flag && one.user_id !== holder.user_id)
    // Who has left, or led a class that was closed, is named without the post: otherwise he would go on as before.
    const is_active = !hasEnded(records, holder)
    // Whoever was named since has joined those who went on.
    if (!others.length || (isHeadless && holder.is_leader) || isStillHis || isAmong(wentOn, holder))
      records.put(members, {
        ...holder,
        id: crypto.randomUUID(),
        tahun_pelajaran_id,
        start_date,
        is_carried: true,
        is_active,
      })
  }
  // A year that is put to work early brings its people along.
  for (const one of named)
    if (text(one.start_date).slice(0, 10) > today()) records.put(members, { ...one, start_date: today() })
}

function hasEnded(records: Records, { struktur_id, user_id }: Member) {
  const unit = records.get('academic/struktur-organisasi', struktur_id)
  const isClosed = records.get('academic/kelas', unit?.kelas_id)?.is_active === false
  return isClosed || records.get('user', user_id)?.status === 'INACTIVE'
}

/** Everybody takes the seat that was decided for this semester, and new students begin. */
export function takeSeats(call: Call, semester: Semester) {
  const { records } = call
  const place = placeInTime(records, semester)
  const hasLists = records.find(registrations, { semester_id: semester.id }).length > 0
  const present = ['AKTIF', 'AKTIF_PPDB', 'NAIK', 'TINGGAL'].flatMap((status) =>
    records.find('academic/siswa', { status }),
  )
  for (const siswa of present) {
    const seat = registrationIn(records, siswa.id, semester)
    const kelas_id = seat && stayed.includes(seat.status) ? seat.kelas_id : siswa.kelas_id
    const isWaiting = siswa.status === 'AKTIF_PPDB'
    // Where the school goes back to an earlier semester, the new students of the later one have yet to come. One in
    // which it had no lists yet says nothing of them.
    const isNew = isWaiting || (siswa.status === 'AKTIF' && hasLists)
    const isToCome = !seat && isNew && comesAfter(records, siswa, semester, place)
    if (isToCome) records.put('academic/siswa', { ...siswa, status: 'AKTIF_PPDB' })
    else if (!isWaiting) records.put('academic/siswa', { ...siswa, status: 'AKTIF', kelas_id })
    else if (kelas_id) {
      changeStatus(call, { ...siswa, kelas_id }, { status: 'AKTIF' })
      enrol(records, siswa.id, kelas_id, semester)
    }
  }
}

/** Whoever names no day comes with the year for which he was first registered. */
function comesAfter(records: Records, siswa: Row<'academic/siswa'>, semester: Semester, place: string) {
  const back = siswa.pernah_keluar?.at(-1)?.sampai
  if (siswa.status === 'AKTIF_PPDB' && text(back) > text(semester.tanggal_selesai)) return true
  const [first] = termsOf(records, siswa.id)
  if (first && first.place <= place) return false
  const year = first && records.get('academic/tahun-pelajaran', first.semester.tahun_pelajaran_id)?.tahun
  const day = siswa.tanggal_masuk || (year && firstDaysOf(Number(year.slice(0, 4))).Ganjil)
  return text(day) > text(semester.tanggal_selesai)
}
