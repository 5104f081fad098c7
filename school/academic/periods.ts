/*
 * Keeps the school years and semesters and sees to it that one of each runs at a time. A save that
 * switches a period on and the activate action both lead to begin or beginYear, which close what
 * ran before, move the is_active flags and then check the caller's posts. A semester goes further:
 * it also brings seats, plans, placements and duty counts into the new period. The order matters,
 * because closing reads the old flags while the later steps read the new ones. Deletion is refused
 * while a period is active or people's work is filed under it; otherwise its plans go with it.
 */
import { postsOf } from '../access/people.ts'
import { insiders, may, signedIn } from '../engine/access.ts'
import { found, Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { is } from '../engine/body.ts'
import { firstDaysOf, openingPeriod, schoolYearOf, today } from '../engine/clock.ts'
import { resource, show } from '../engine/resource.ts'
import type { Doc, Kind, Records, Row } from '../engine/store.ts'
import { takePlacements } from '../internship/filing.ts'
import { countDuties } from '../student-affairs/dutyCount.ts'
import { activeTeachers } from '../teachers/active.ts'
import { dropRows, heads, refuseWhileNamed } from './posts.ts'
import { endSemester, endYear, firstDayOf, takeSeats } from './turn.ts'

const years = 'academic/tahun-pelajaran'
const semesters = 'academic/semester'

/**
 * Only reading is needed here, so callers can pass anything that offers get and find.
 */
type Reader = Pick<Records, 'get' | 'find'>
export const activeYear = (records: Reader) => records.find(years, { is_active: true })[0]
export const activeSemester = (records: Reader) => records.find(semesters, { is_active: true })[0]

/** The period that a request names; without one, the active semester. */
export function periodOf({ records, query }: Pick<Call, 'records' | 'query'>) {
  // The result serves as a match for find. A semester wins when the request names both, since it
  // is the narrower of the two. With nothing named and no active semester, semester_id is null,
  // which selects the rows that have no semester yet.
  const { tahun_pelajaran_id, semester_id } = query
  if (semester_id) return { semester_id }
  if (tahun_pelajaran_id) return { tahun_pelajaran_id }
  return { semester_id: activeSemester(records)?.id ?? null }
}

/** Only one record of a kind runs at a time. */
function runOnly(call: Call, kind: Kind, id: unknown) {
  // Only rows whose flag changes are written. Passing undefined as id matches no row and so
  // switches the whole kind off, which beginYear relies on.
  for (const doc of call.records.find(kind)) {
    const is_active = doc.id === id
    if (doc.is_active !== is_active) call.records.put(kind, { ...doc, is_active })
  }
  // The event name comes from the second part of the kind: "academic/tahun-pelajaran" gives
  // "tahun_pelajaran_update". It is announced even if no flag had to change.
  call.announce(`${kind.split('/')[1]!.replace('-', '_')}_update`, { id })
}

/** Posts belong to school years: nobody takes up a former one again by going back, or by leaving no active year. */
function refuseFormerPosts(call: Call) {
  // Call this after the flags have moved: activeYear must already give the new year. The codes on
  // the call's user are then compared with what postsOf finds in the records now.
  const { records, user } = call
  // Year names compare as strings, which puts them in order of time because each starts with four
  // digits: "2023/2024" sorts before "2024/2025". The current year and later ones pass at once.
  const isGoingOn = text(activeYear(records)?.tahun) >= schoolYearOf(today()).name
  const held = [user.position_codes].flat()
  // Going back is allowed to the heads, and to anyone whose posts after the switch all have codes
  // they already held. One additional code, such as KURIKULUM for somebody who came with WALIKELAS
  // only, is enough to refuse.
  if (isGoingOn || may(heads, call) || postsOf(records, user.id).every(({ unit }) => held.includes(unit.kode))) return
  throw new Refusal(403, 'Tahun ini memberi Anda jabatan lama. Mintalah kepala sekolah atau administrator.')
}

/** Ends what runs before another year or semester does. */
function endRunning(call: Call, { id, tahun_pelajaran_id = id }: Doc) {
  // A semester names the year it belongs to. A year has no such field, so the default makes its
  // own id the year that begins. The semester that is about to begin is left out, so that it is
  // not closed by its own start.
  const running = call.records.find(semesters, { is_active: true }).filter((one) => one.id !== id)
  for (const semester of running) endSemester(call.records, semester)
  // The former year is taken from the last semester that was running, not from the year's own
  // flag. Semesters have been ended by now, so endYear works on records that are already closed.
  const [former, next] = [running.at(-1)?.tahun_pelajaran_id, tahun_pelajaran_id].map((year) =>
    call.records.get(years, year),
  )
  // When no semester was running there is no former year, yet endYear is still called for the one
  // that begins.
  if (next && former !== next) endYear(call, next, former)
}

/** A semester brings its year, its seats and its duty roster along. */
function begin(call: Call, { id, tahun_pelajaran_id }: Doc) {
  const { records } = call
  // This has to come first: it finds what is running by the is_active flags, which runOnly changes
  // below.
  endRunning(call, { id, tahun_pelajaran_id })
  // The stored row is read again instead of using the argument, because a caller may have
  // rewritten it since, as setDates does. Beginning the same semester a second time replaces
  // begun_on with the new day.
  records.put(semesters, { ...records.get(semesters, id)!, begun_on: today() })
  runOnly(call, semesters, id)
  runOnly(call, years, tahun_pelajaran_id)
  refuseFormerPosts(call)
  // Read once more, so that takeSeats gets the row with both begun_on and the new flag.
  takeSeats(call, records.get(semesters, id)!)
  takePlans(records, { semester_id: id, tahun_pelajaran_id: text(tahun_pelajaran_id) })
  takePlacements(records, tahun_pelajaran_id)
  countDuties(records)
}

/**
 * Builds the refusal and leaves the throwing to the caller. The period is lowercased inside the
 * second sentence: "Silakan aktifkan tahun pelajaran lainnya."
 */
const staysActive = (period: 'Semester' | 'Tahun pelajaran') => {
  const another = `Silakan aktifkan ${period.toLowerCase()} lainnya.`
  return new Refusal(409, `${period} aktif tidak dapat dinonaktifkan secara langsung. ${another}`)
}

/** A file may have two at work, of which one is chosen. */
const isAlone = ({ records }: Call, { id }: Doc) =>
  records.find(semesters, { is_active: true }).every((one) => one.id === id)

/** A semester runs only in the active year. */
function beginYear(call: Call, year: Doc) {
  const { id } = year
  endRunning(call, year)
  runOnly(call, years, id)
  refuseFormerPosts(call)
  // A running semester stays on if it belongs to this year. Otherwise all semesters are switched
  // off, and the year runs without one until a semester is begun.
  const running = activeSemester(call.records)
  if (running && running.tahun_pelajaran_id !== id) runOnly(call, semesters, undefined)
}

/**
 * Makes the activate action for either kind; run does the switching and its return value is
 * ignored.
 */
const activation = (kind: Kind, run: (call: Call, doc: Doc) => unknown, message: string): Action => ({
  method: 'put',
  path: `${kind}/:id/activate`,
  who: ['academic.years.update', 'academic.semesters.set.active'],
  run: (call: Call) => {
    const doc = found(call.records.get(kind, call.id))
    run(call, doc)
    // The row is fetched again because doc was read before the switch and may still carry the old
    // flag.
    return { data: show(call, kind, call.records.get(kind, doc.id)!), message }
  },
})

const active = (kind: Kind): Action => ({
  method: 'get',
  path: `${kind}/active`,
  who: signedIn,
  run: (call) => {
    // Having no active period is a normal answer here, given as null, and not an error.
    const [doc] = call.records.find(kind, { is_active: true })
    return { data: doc ? show(call, kind, doc) : null }
  },
})

/** A semester lasts as long as its name and its year say, also when these are corrected. */
function setDates({ records }: Call, semester: Row<typeof semesters>) {
  // The first four characters are the year in which the school year starts: "2024/2025" gives
  // 2024. Both dates of the semester are overwritten, so callers decide beforehand whether dates
  // that were entered should stay.
  const year = text(records.get(years, semester.tahun_pelajaran_id)?.tahun).slice(0, 4)
  records.put(semesters, { ...semester, ...datesOf(Number(year), semester.nama_semester) })
}

/** What is filed under a semester goes along into the year that was meant. */
function moveFiles({ records, store }: Call, { id, tahun_pelajaran_id }: Doc, before: Doc) {
  // Goes through all kinds the store has for this school, so a new kind with a semester_id is
  // covered without being listed. Rows that name a different year than the semester did before are
  // left alone.
  for (const kind of store.kindsOf(records.school))
    for (const row of records.find(kind, { semester_id: id }) as Doc[])
      if (row.tahun_pelajaran_id === before.tahun_pelajaran_id) records.put(kind, { ...row, tahun_pelajaran_id })
}

/** Its holidays lie on the same days of the year that was meant. */
function moveCalendar({ records }: Call, { id, tahun }: Row<typeof years>, before: Row<typeof years>) {
  // Renaming "2023/2024" to "2024/2025" gives an offset of 1. With an offset of 0 the loop below
  // has nothing to go through.
  const offset = Number(tahun.slice(0, 4)) - Number(before.tahun.slice(0, 4))
  const moved = (date: unknown) => {
    const [year, month, day] = text(date).slice(0, 10).split('-').map(Number)
    // Day 0 of the following month is the last day of this one; month counts from 1, so it already
    // points at the following month in Date.UTC. 29 February 2024 moved by one year becomes 28
    // February 2025, where it would otherwise roll over to 1 March.
    const last = new Date(Date.UTC(year! + offset, month!, 0)).getUTCDate()
    return new Date(Date.UTC(year! + offset, month! - 1, Math.min(day!, last))).toISOString().slice(0, 10)
  }
  for (const event of offset ? records.find('kurikulum/kalender', { tahun_pelajaran_id: id }) : []) {
    const { tanggal_mulai, tanggal_selesai } = event
    // An event without an end date gets its moved start as its end.
    const dates = { tanggal_mulai: moved(tanggal_mulai), tanggal_selesai: moved(tanggal_selesai || tanggal_mulai) }
    records.put('kurikulum/kalender', { ...event, ...dates })
  }
}

/** Each is registered once a semester. */
const pupilsOf = (records: Records, tahun_pelajaran_id: string) => {
  // A pupil registered in both semesters has two rows in the year; the set counts them once.
  const enrolled = records.find('academic/siswa-akademik', { tahun_pelajaran_id })
  return new Set(enrolled.map(({ siswa_id }) => siswa_id)).size
}

/** What a year was planned with: who holds its posts, its calendar and its curriculum. */
const planned = ['academic/struktur-anggota', 'kurikulum/kalender', 'kurikulum/struktur'] as const

/** What a semester was planned with: who teaches what, and when, and who keeps the duty desk. */
const weekly = [
  'kurikulum/guru-mapel',
  'kurikulum/jadwal-kbm',
  'academic/jadwal-kontrak-kbm',
  'kurikulum/jadwal-piket',
] as const

/** Plans from a time without a semester, such as a new school's first assignments, are for the one that begins. */
function takePlans(records: Records, period: { semester_id: string; tahun_pelajaran_id: string }) {
  // These rows get the semester and its year together, so that later lookups by either one find
  // them.
  for (const kind of weekly)
    for (const plan of records.find(kind, { semester_id: null })) records.put(kind, { ...plan, ...period })
  // Posts from before the first year are that year's: else it would lose its principal to whom the next one names.
  const { tahun_pelajaran_id } = period
  const begun = records.get(years, tahun_pelajaran_id)
  // Posts without a year are claimed only by the earliest year on record. If any year sorts before
  // this one, they are left as they are.
  if (!begun || records.find(years).some(({ tahun }) => tahun < begun.tahun)) return
  for (const post of records.find('academic/struktur-anggota', { tahun_pelajaran_id: null })) {
    // The later of the two dates wins, as ISO dates sort by time: a post dated 2024-05-02 in a
    // year that opens on 2024-07-15 starts on 2024-07-15, while one dated 2024-09-01 keeps its
    // day.
    const start_date = [text(post.start_date), firstDayOf(begun)].sort()[1]!
    records.put('academic/struktur-anggota', { ...post, tahun_pelajaran_id, start_date })
  }
}

/** What people have made for a period is theirs. */
const work = {
  'kurikulum/perangkat': 'Periode ini masih memiliki perangkat ajar.',
  'cbt/bank-soal': 'Periode ini masih memiliki bank soal.',
  'cbt/jadwal': 'Periode ini masih memiliki jadwal ujian.',
  'hubin/penempatan': 'Periode ini masih memiliki penempatan PKL.',
}

export const periods: Family = {
  actions: [
    ...resource(years, {
      search: ['tahun'],
      latest: 'tahun',
      filters: { status: ({ is_active }, wanted) => is_active === (wanted === 'ACTIVE') },
      // SiswaAktif counts the pupils who are active now, whichever year they enrolled in, so it is
      // 0 for a year that is not running.
      derive: ({ id, is_active }, { records }) => ({
        _count: {
          Semester: records.find(semesters, { tahun_pelajaran_id: id }).length,
          Siswa: pupilsOf(records, id),
          SiswaAktif: is_active ? records.find('academic/siswa', { status: 'AKTIF' }).length : 0,
        },
      }),
      defaults: { is_active: false },
      required: { tahun: 'Tahun pelajaran wajib diisi.' },
      unique: { tahun: 'Tahun pelajaran sudah ada.' },
      count: { Semester: `${semesters}.tahun_pelajaran_id` },
      keepWhile: { Semester: 'Tahun pelajaran masih memiliki semester.' },
      // The refusals come before dropRows, so a deletion that is turned down leaves the year's
      // plans in place.
      removed: ({ records }, { id, is_active }) => {
        if (is_active) throw new Refusal(409, 'Tahun pelajaran aktif tidak dapat dihapus.')
        refuseWhileNamed(records, work, { tahun_pelajaran_id: id })
        dropRows(records, planned, { tahun_pelajaran_id: id })
      },
      saved: (call, year, before) => {
        // There is no before when a year is created. A corrected name shifts the dates of its
        // semesters and its holidays, as both derive from the starting year.
        if (before && before.tahun !== year.tahun) {
          for (const semester of call.records.find(semesters, { tahun_pelajaran_id: year.id })) setDates(call, semester)
          moveCalendar(call, year, before)
        }
        // Only the change from inactive to active begins a year; saving one that already runs must
        // not close anything. beginYear makes the check for former posts itself.
        if (year.is_active && !before?.is_active) return beginYear(call, year)
        // Needed for ordinary saves too: renaming the active year from a current to an earlier one
        // would also bring former posts back.
        refuseFormerPosts(call)
        // Without one, every former year's posts would count again.
        if (before?.is_active && !activeYear(call.records)) throw staysActive('Tahun pelajaran')
      },
      actions: [active(years), activation(years, beginYear, 'Tahun pelajaran diaktifkan.')],
      fields: { tahun: is.text, is_active: is.flag },
      read: signedIn,
      write: 'academic.years',
    }),
    ...resource(semesters, {
      search: ['nama_semester'],
      latest: 'tanggal_mulai',
      filters: { tahun_pelajaran_id: 'id' },
      one: { TahunPelajaran: years },
      defaults: { is_active: false },
      required: { nama_semester: 'Nama semester wajib diisi.', tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.' },
      saved: (call, doc, before) => {
        // The semester itself is among the matches when it is saved again, hence the comparison by
        // id. The same name in another year is no duplicate.
        const same = call.records
          .find(semesters, { tahun_pelajaran_id: doc.tahun_pelajaran_id, nama_semester: doc.nama_semester })
          .some(({ id }) => id !== doc.id)
        if (same) throw new Refusal(409, 'Semester ini sudah ada pada tahun pelajaran tersebut.')
        // For a new semester the first comparison is already true, so the second never reads a
        // missing before.
        const isOther =
          doc.nama_semester !== before?.nama_semester || doc.tahun_pelajaran_id !== before.tahun_pelajaran_id
        if (before && doc.tahun_pelajaran_id !== before.tahun_pelajaran_id) moveFiles(call, doc, before)
        // Dates are worked out when there is no start date, or when name or year changed and the
        // request sent no start date of its own. Changing Ganjil to Genap alone therefore moves
        // the dates, while a date sent along is kept.
        if (!doc.tanggal_mulai || (isOther && !call.body.tanggal_mulai)) setDates(call, doc)
        // Saving the one semester that already runs does not begin it again. If a second one is
        // active beside it, begin runs and settles on this one.
        if (doc.is_active && !(before?.is_active && isAlone(call, doc))) begin(call, doc)
        // The next one's begin closes its lists.
        if (before?.is_active && !activeSemester(call.records)) throw staysActive('Semester')
      },
      count: { Siswa: 'academic/siswa-akademik.semester_id', SesiAbsensi: 'attendance/sesi-absensi.semester_id' },
      keepWhile: { Siswa: 'Semester masih memiliki data siswa.', SesiAbsensi: 'Semester masih memiliki sesi absensi.' },
      removed: ({ records }, { id: semester_id, is_active }) => {
        if (is_active) throw new Refusal(409, 'Semester aktif tidak dapat dihapus.')
        refuseWhileNamed(records, work, { semester_id })
        // Teaching units are found through the assignments of the semester, so they must go before
        // weekly removes those assignments.
        for (const { id } of records.find('kurikulum/guru-mapel', { semester_id }))
          dropRows(records, ['kurikulum/unit-pengajaran'], { guru_mapel_id: id })
        dropRows(records, weekly, { semester_id })
      },
      actions: [
        active(semesters),
        activation(
          semesters,
          (call, doc) => (doc.is_active && isAlone(call, doc)) || begin(call, doc),
          'Semester diaktifkan.',
        ),
        {
          method: 'get',
          path: `${semesters}/tahun-pelajaran/:id`,
          who: signedIn,
          run: (call) => {
            const rows = call.records.find(semesters, { tahun_pelajaran_id: call.id })
            return { data: rows.map((row) => show(call, semesters, row)) }
          },
        },
      ],
      fields: {
        nama_semester: is.text,
        tahun_pelajaran_id: is.id,
        tanggal_mulai: is.date,
        tanggal_selesai: is.date,
        is_active: is.flag,
      },
      read: signedIn,
      write: 'academic.semesters',
    }),
    {
      method: 'get',
      path: 'academic/stats',
      who: insiders,
      run: (call) => {
        const { records } = call
        // Each kind becomes a key and a count, such as total_tahun_pelajaran, counting every row
        // whether active or not. Classes, teachers and pupils below count only active ones.
        const totals = (['tahun-pelajaran', 'semester', 'jurusan', 'mapel'] as const).map((kind) => {
          return [`total_${kind.replace('-', '_')}`, records.find(`academic/${kind}`).length]
        })
        const semester = activeSemester(records)
        const total_siswa = records.find('academic/siswa', { status: 'AKTIF' }).length
        return {
          data: {
            ...Object.fromEntries(totals),
            total_kelas: records.find('academic/kelas', { is_active: true }).length,
            total_guru: activeTeachers(records).length,
            total_siswa,
            tahun_pelajaran: activeYear(records) ?? null,
            semester: semester ? show(call, semesters, semester) : null,
            active_semester: text(semester?.nama_semester),
          },
        }
      },
    },
  ],
  seeds: { cakrawala: { [years]: seedYears, [semesters]: seedSemesters } },
}

/** The year that runs, and the two before it. */
function seedYears(): Row<typeof years>[] {
  // With a start of 2025 this gives tp-2023, tp-2024 and tp-2025, of which the last is active.
  const { start } = openingPeriod()
  return [start - 2, start - 1, start].map((year) => {
    return { id: `tp-${year}`, tahun: `${year}/${year + 1}`, is_active: year === start }
  })
}

function seedSemesters(): Row<typeof semesters>[] {
  const now = openingPeriod()
  // Past years get both semesters. The running year gets Genap only once that is the current one,
  // so no semester is seeded ahead of time.
  return seedYears().flatMap(({ id, is_active, tahun }) => {
    const start = Number(tahun.slice(0, 4))
    return (['Ganjil', 'Genap'] as const)
      .filter((name) => !is_active || name === 'Ganjil' || name === now.semester)
      .map((nama_semester) => ({
        id: `${id}-${nama_semester.toLowerCase()}`,
        tahun_pelajaran_id: id,
        nama_semester,
        is_active: is_active && nama_semester === now.semester,
        ...datesOf(start, nama_semester),
      }))
  })
}

/**
 * Any name other than Ganjil gets the dates of the second half. For a start of 2024, Ganjil ends
 * on 2024-12-19 and Genap on 2025-06-20.
 */
const datesOf = (start: number, name: unknown) =>
  name === 'Ganjil'
    ? { tanggal_mulai: firstDaysOf(start).Ganjil, tanggal_selesai: `${start}-12-19` }
    : { tanggal_mulai: firstDaysOf(start).Genap, tanggal_selesai: `${start + 1}-06-20` }
