/*
 * Takes candidates in, seats students in a class and registers them for a semester. `seat` is the
 * common way in: it checks semester and class, writes the student's row, tells `followStanding`
 * and then enrols. The functions before it work out from the entry date and the calendar when
 * somebody begins. Throughout, a semester of null means one that is not prepared yet, while
 * undefined means that there is none to speak of; the two must not be mixed up. Mapping a
 * candidate goes through `seat`, and unmapping takes back the class, the entry date and the
 * registrations.
 */
import { activeSemester, activeYear } from '../academic/periods.ts'
import { cameAfter, enrol, isGenap, placeInTime } from '../academic/seating.ts'
import { comingSemesters, termsOf } from '../academic/seats.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { firstDaysOf, today } from '../engine/clock.ts'
import { importSheet } from '../engine/sheet.ts'
import type { Records, Row } from '../engine/store.ts'
import { genderOf, nameOf } from '../seed/names.ts'
import { genderCode } from '../teachers/personal.ts'
import { office } from './keepers.ts'
import { followStanding } from './standing.ts'
import { wholeNisn } from './studentSheet.ts'

const path = 'academic/siswa'
const enrolments = 'academic/siswa-akademik'
type Student = Row<typeof path>
type Semester = Row<'academic/semester'>

/** Who comes after this day begins later. In the holidays after a year it is the last one of that year. */
function lastDayPassed(running: Semester | undefined) {
  // If the even semester ended on 2027-06-20 and today is 2027-07-05, the answer is 2027-06-20, so
  // an entry on 2027-07-01 already counts as later. In an odd semester, or before the end date, it
  // is today.
  const end = running && isGenap(running) && text(running.tanggal_selesai).slice(0, 10)
  return end && end < today() ? end : today()
}

/** In which semester somebody begins who comes on that day; null where it is not prepared yet. */
export function semesterOfEntry(records: Records, { tanggal_masuk }: Pick<Student, 'tanggal_masuk'>) {
  const running = activeSemester(records)
  const coming = comingSemesters(records)
  const day = text(tanggal_masuk)
  // For a day that has passed, takes the last coming semester that had begun by then, since the
  // calendar can be ahead of the semester still marked active. Else it is the running one, which
  // is undefined when none is active.
  if (!running || day <= lastDayPassed(running))
    return coming.findLast((one) => text(one.tanggal_mulai) <= day) ?? running
  // For a later day, the first semester that has not ended by then. A day after the last prepared
  // semester gives null.
  return [running, ...coming].find((one) => day <= text(one.tanggal_selesai)) ?? null
}

/** The later semester for which somebody is entered, null where it is not prepared yet; undefined for who begins now. */
export function laterSemesterOf(records: Records, siswa: Student, isNew: boolean) {
  const running = activeSemester(records)
  const lastDay = lastDayPassed(running)
  const day = text(siswa.tanggal_masuk)
  // Where nobody is registered, a school enters those whom it has had for long.
  const isIntake = () =>
    isNew && !day && lastDay < today() && records.find(enrolments, { semester_id: running!.id }).length > 0
  // Somebody who is not active, or is registered already, has a settled place and is left alone.
  if (siswa.status !== 'AKTIF' || termsOf(records, siswa.id).length) return undefined
  // A later entry date decides first. Without a date, a new student entered in the holidays goes
  // to the next intake.
  const semester = day > lastDay ? semesterOfEntry(records, siswa) : isIntake() ? semesterOfIntake(records) : undefined
  // An active semester becomes undefined, because the student begins now. Null passes through
  // unchanged, so callers can still tell that the semester is not prepared.
  return semester?.is_active ? undefined : semester
}

/** Sets status, class and registration together. Whoever is to begin in a later semester waits for its first day. */
export function seat(
  call: Call,
  before: Student,
  kelas_id: string,
  semester: Semester | null | undefined = semesterOfEntry(call.records, before),
) {
  // Passing undefined makes the default parameter look the semester up, so undefined here means
  // that this search found none either. Null is allowed on purpose: the student is then seated
  // without a registration.
  if (semester === undefined) throw new Refusal(409, 'Belum ada semester aktif.')
  const running = activeSemester(call.records)
  if (semester && running && placeInTime(call.records, semester) < placeInTime(call.records, running))
    throw new Refusal(422, 'Semester ini sudah berakhir. Pilih semester yang aktif atau yang akan datang.')
  // A class without `is_active` counts as open; just an explicit false closes it.
  const kelas = call.records.get('academic/kelas', kelas_id)
  if (!kelas || kelas.is_active === false) throw new Refusal(422, 'Kelas tujuan tidak ditemukan.')
  // An entry date that is already there is kept. The leaving date and reason are cleared, so that
  // somebody who returns is no longer counted as gone. With a null semester the status is
  // `AKTIF_PPDB`, as for one that lies ahead.
  const siswa = {
    ...before,
    kelas_id,
    status: semester?.is_active ? 'AKTIF' : 'AKTIF_PPDB',
    tanggal_masuk: before.tanggal_masuk ?? entryInto(call.records, semester),
    tanggal_keluar: null,
    alasan_keluar: null,
  }
  call.records.put(path, siswa)
  // Gets the row both as it is and as it was, so `before` must stay unchanged.
  followStanding(call, siswa, before)
  if (semester) enrol(call.records, siswa.id, kelas_id, semester)
}

/** In which calendar year the next school year begins. */
const nextStart = (records: Records) => Number(text(activeYear(records)?.tahun).slice(0, 4)) + 1

/** A year that was begun before its time begins for new students on its first day. */
function entryInto(records: Records, semester: Semester | null) {
  // With the active year 2026/2027 and no semester prepared, this is the first day of the odd
  // semester of 2027.
  if (!semester) return firstDaysOf(nextStart(records)).Ganjil
  const first = semester.tanggal_mulai
  // A semester that starts on 2026-07-13 gives that day when today is 2026-07-01, and today once
  // it has started. The active even semester is left out: whoever joins it begins today.
  return first && first > today() && !(semester.is_active && isGenap(semester)) ? first : today()
}

/** Who is admitted in the even semester begins with the next year, whether that is prepared yet or not. */
function semesterOfIntake(records: Records) {
  // An odd semester takes newcomers at once. In an even one the next odd semester is looked for,
  // and null says that it has still to be prepared.
  const running = activeSemester(records)
  if (!running || !isGenap(running)) return running
  return comingSemesters(records).find((one) => !isGenap(one)) ?? null
}

const placers = 'academic.students.manage'
const siswa_ids = required(is.list(is.id), 'Pilih minimal satu siswa.')
const noPeriod = 'Tahun pelajaran dan semester wajib dipilih.'
const candidateSheet = {
  columns: { nama_siswa: 'Nama Lengkap', nisn: 'NISN', jenis_kelamin: 'JK', sekolah_asal: 'Sekolah Asal' },
  key: ['nisn'],
  // Empty NISN and gender cells are left out of the result, so an empty `JK` does not wipe the
  // gender stored for a known candidate when the fields are spread over the old row.
  read: ({ nisn, jenis_kelamin, ...row }: Record<string, string>) => ({
    ...row,
    ...(nisn && { nisn: wholeNisn(nisn) }),
    ...(jenis_kelamin && { jenis_kelamin: genderCode(jenis_kelamin) }),
  }),
}

export const placement: Family = {
  actions: [
    {
      method: 'get',
      path: enrolments,
      who: [...office, 'academic.students.view.list'],
      run: ({ records, query }) => ({
        data: records.find(enrolments, { semester_id: query.semester_id ?? '' }).map((one) => ({
          ...one,
          nama_kelas: records.get('academic/kelas', one.kelas_id)?.nama_kelas,
        })),
      }),
    },
    action({
      method: 'post',
      path: `${enrolments}/sync`,
      who: office,
      body: {
        tahun_pelajaran_id: required(is.id, noPeriod),
        semester_id: required(is.id, noPeriod),
        siswa_ids: is.list(is.id),
        siswa_id: is.id,
      },
      run: ({ records, body, query, announce }) => {
        const semester = records.get('academic/semester', body.semester_id)
        // The semester must belong to the year that was sent. An unknown semester fails the same
        // test.
        if (semester?.tahun_pelajaran_id !== body.tahun_pelajaran_id) throw new Refusal(422, noPeriod)
        // A single id goes before the list. With neither, all active students are taken, or those
        // of the class in the query.
        const named = body.siswa_id ? [body.siswa_id] : body.siswa_ids
        // When another semester than the active one is filled for everyone, those who came after
        // it are left out. Students who are named are not filtered this way.
        const wasThere = (siswa: Student) => semester.is_active || !cameAfter(semester, siswa)
        const students =
          named?.map((id) => found(records.get(path, id))) ??
          records.find(path, { status: 'AKTIF', ...(query.kelas_id && { kelas_id: query.kelas_id }) }).filter(wasThere)
        let created = 0
        for (const { id, kelas_id, status, nama_siswa } of students) {
          // A student asked for by name must not be passed over in silence, so the run is refused.
          // In a run for all, those without a class are skipped.
          if (named && (!kelas_id || status !== 'AKTIF'))
            throw new Refusal(409, `${nama_siswa} belum aktif di sebuah kelas.`)
          // Looked up afresh for each student, so a repeated run or an id named twice adds no
          // second registration, and `created` counts new ones alone.
          if (!kelas_id || records.find(enrolments, { siswa_id: id, semester_id: semester.id }).length) continue
          enrol(records, id, kelas_id, semester)
          created += 1
        }
        announce('siswa_update')
        return { data: { created }, message: `${created} siswa didaftarkan.` }
      },
    }),
    action({
      method: 'post',
      path: 'academic/ppdb/map',
      who: placers,
      body: { siswa_ids, kelas_id: required(is.id) },
      run: (call) => {
        // Worked out once, so that the whole group begins in the same semester.
        const semester = semesterOfIntake(call.records)
        for (const id of call.body.siswa_ids) {
          const siswa = found(call.records.get(path, id))
          // Also stops an id that is named twice: after the first pass the status is no longer
          // `CALON`.
          if (siswa.status !== 'CALON') throw new Refusal(409, `${siswa.nama_siswa} bukan calon siswa.`)
          seat(call, siswa, call.body.kelas_id, semester)
        }
        call.announce('siswa_update')
        const start = nextStart(call.records)
        // If the coming year is not prepared there is no row to name it, so its name is built:
        // from 2026/2027 it becomes `2027/2028`.
        const year =
          call.records.get('academic/tahun-pelajaran', semester?.tahun_pelajaran_id)?.tahun ?? `${start}/${start + 1}`
        const since = semester?.is_active ? '' : ` Mereka mulai belajar pada tahun pelajaran ${year}.`
        return { data: null, message: `${call.body.siswa_ids.length} siswa berhasil dipetakan.${since}` }
      },
    }),
    action({
      method: 'post',
      path: 'academic/ppdb/unmap',
      who: placers,
      body: { siswa_ids },
      run: (call) => {
        const { records } = call
        for (const id of call.body.siswa_ids) {
          const before = found(records.get(path, id))
          const terms = termsOf(records, id)
          const coming = comingSemesters(records)
          // Registrations for coming semesters do not count against the student. One for the
          // running semester and one for the next still makes a new student; two that are running
          // or past do not.
          const isNew = terms.filter(({ semester }) => !coming.some((one) => one.id === semester.id)).length <= 1
          if (!['AKTIF', 'AKTIF_PPDB'].includes(before.status) || !isNew)
            throw new Refusal(409, `${before.nama_siswa} bukan siswa baru.`)
          // Removed for coming semesters too, or the candidate would still be registered in a
          // class.
          for (const term of terms) records.remove(enrolments, term.seat.id)
          // The entry date has to go, since `seat` keeps one that it finds and a later mapping
          // would reuse the old day.
          const siswa = { ...before, status: 'CALON', kelas_id: null, tanggal_masuk: null }
          records.put(path, siswa)
          followStanding(call, siswa, before)
        }
        call.announce('siswa_update')
        return { data: null, message: `${call.body.siswa_ids.length} siswa kembali menjadi calon siswa.` }
      },
    }),
    {
      method: 'post',
      path: 'academic/ppdb/import',
      who: placers,
      sheet: true,
      run: (call) =>
        importSheet(call, path, candidateSheet, (fields, known) => {
          // NISN is the key by which a row finds its candidate, so a row without it could not be
          // matched on the next import.
          if (!fields.nama_siswa || !fields.nisn) throw new Refusal(422, 'Nama Lengkap dan NISN wajib diisi.')
          // A known candidate may be updated, but the number of somebody already admitted, or gone
          // since, must not turn that student into a candidate again.
          if (known && known.status !== 'CALON') throw new Refusal(409, 'NISN sudah digunakan.')
          // The order of the spreads matters: a known row replaces the new id and the defaults,
          // then the sheet's fields replace the old values. Importing the same list again thus
          // updates candidates and does not double them.
          const siswa = { id: crypto.randomUUID(), status: 'CALON', kelas_id: null, ...known, ...fields } as Student
          // Stands before the write, so a row with a refused number is not stored.
          refuseUsedNumbers(call.records, path, siswa, known as Student | undefined)
          call.records.put(path, siswa)
        }),
    },
  ],
  addsToSeeds: { cakrawala: { [path]: () => Array.from({ length: 18 }, (_, place) => candidate(1401 + place)) } },
}

/**
 * The seed calls this with 1401 to 1418. For 1401 the NIS is `261401` and the NISN `0117201401`,
 * which has its full ten digits. `freePrefix` cuts this NIS down to `2`, so these candidates do
 * not use up a prefix such as `2627`.
 */
const candidate = (n: number): Student => ({
  id: `calon-${n}`,
  user_id: `calon-${n}`,
  status: 'CALON',
  kelas_id: null,
  nama_siswa: nameOf(n),
  jenis_kelamin: genderOf(n),
  nis: `26${n}`,
  nisn: `011720${n}`,
  sekolah_asal: 'SMPN 8 Bandung',
})
