/*
 * Compares the school's students with the rows of the national system, and carries chosen
 * differences into the school's records. National rows live in dapodik/source; takeSnapshot copies
 * them to dapodik/staging and notes the time in the one config row. Both sides are brought to the
 * same shape by asNational before compare pairs them. The sync route then takes the students
 * picked by the user and runs update or admit for each, so that one refusal does not stop the
 * others.
 */
import { classKey, isSameRombel, normalizeRombelStrict } from '../../src/students/dapodik/rombel.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { homeroomOf } from '../access/people.ts'
import { followRecord } from '../cooperative/members/access.ts'
import { own as ownRows } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { momentOf, today } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'
import { genderOf, nameOf } from '../seed/names.ts'
import { keepAccount } from './accounts.ts'
import { compare, type Own } from './dapodikComparison.ts'
import { office } from './keepers.ts'
import { seat, semesterOfEntry } from './placement.ts'
import { followStanding } from './standing.ts'

const path = 'academic/siswa'
const readers = 'academic.dapodik.view'
const managers = 'academic.students.manage'
type National = Row<'dapodik/source'>

/**
 * The class goes by its name, since the two sides share no class ids, and the birth date is cut to
 * its first ten characters so that a time of day makes no difference.
 */
const asNational = (school: Parameters<Seed>[0], siswa: Row<typeof path>): National => ({
  id: siswa.id,
  nama: siswa.nama_siswa,
  nisn: text(siswa.nisn),
  nipd: text(siswa.nis),
  nik: text(siswa.nik),
  jenis_kelamin: text(siswa.jenis_kelamin),
  tempat_lahir: text(siswa.tempat_lahir),
  tanggal_lahir: text(siswa.tanggal_lahir).slice(0, 10),
  nama_rombel: text(school.get('academic/kelas', siswa.kelas_id)?.nama_kelas),
})

/** Dapodik has the right numbers of those whose numbers were mistyped at school. */
const truths: Record<string, Partial<National>> = {
  'siswa-0416': { nipd: '262700416' },
  'siswa-0745': { nisn: '0099100745' },
  'siswa-0488': { nisn: '0009100488' },
  'siswa-0012': { nama_rombel: 'X AKL 2' },
}

const seedSource = (school: Parameters<Seed>[0]): National[] => [
  ...school.find(path, { status: 'AKTIF' }).flatMap((siswa, place) => {
    const one = asNational(school, siswa)
    // The number of I's after the X gives the grade: "X TJKT 1" becomes "10 TKJ 1" and "XII TJKT
    // 2" becomes "12 TKJ 2".
    const nama_rombel = one.nama_rombel.replace(/^X(I*) TJKT/, (_, ones: string) => `${10 + ones.length} TKJ`)
    // Places 7, 48 and 89 get a longer name, places 9 and 68 another birthplace, so that the
    // comparison has mismatches to show.
    const slips = {
      ...(place % 41 === 7 && { nama: `${one.nama} Pratama` }),
      ...(place % 59 === 9 && { tempat_lahir: 'Tasikmalaya' }),
    }
    // Places 150, 450 and so on are dropped and exist only at school. The truths are spread late
    // so that they win over the slips and the class name.
    return place % 300 === 150 ? [] : { ...one, nama_rombel, ...slips, ...truths[siswa.id], id: `dapodik-${siswa.id}` }
  }),
  ...[1501, 1502, 1503, 1504, 1505, 1506].map((n) => ({
    id: `dapodik-${n}`,
    nama: nameOf(n),
    nisn: `010730${n}`,
    nipd: '',
    nik: `327301010000${n}`,
    jenis_kelamin: genderOf(n),
    tempat_lahir: 'Bandung',
    tanggal_lahir: '2010-03-12',
    nama_rombel: `${10 + (n % 3)} TKJ 1`,
  })),
]

/**
 * The bare row lets callers spread and read it before any settings were saved.
 */
const configOf = ({ records }: Call): Row<'dapodik/config'> =>
  records.get('dapodik/config', 'config') ?? { id: 'config' }

/**
 * Called without students it only empties the snapshot and clears pulled_at. An empty list still
 * counts as a pull and gets a time.
 */
function takeSnapshot(call: Call, students?: National[]) {
  for (const { id } of call.records.find('dapodik/staging')) call.records.remove('dapodik/staging', id)
  for (const one of students ?? []) call.records.put('dapodik/staging', one)
  call.records.put('dapodik/config', { ...configOf(call), pulled_at: students ? new Date().toISOString() : null })
}

/** One class's rows of the comparison with the last snapshot. */
export function stagedRowsOf({ records }: Call, kelas_id: string) {
  const snapshot = records.find('dapodik/staging')
  // Without a snapshot each pupil would come out as KELVORA_ONLY, though nothing was compared.
  if (!snapshot.length) return []
  const pupils = records.find(path, { kelas_id, status: 'AKTIF' })
  const ofClass = pupils.map((siswa): Own => ({ ...asNational(records, siswa), kelas_id }))
  // The snapshot covers all classes, so the rows of other classes find no partner here and are
  // dropped. A pupil of this class who is unknown to Dapodik stays in.
  return compare(snapshot, ofClass, {}).rows.filter(({ status }) => status !== 'DAPODIK_ONLY')
}

function comparison(call: Call) {
  const { records, query } = call
  if (!call.can(readers)) {
    // A homeroom teacher sees the own class, and takes no new snapshot.
    const { kelas_id } = call.allowed({ kelas_id: text(homeroomOf(records, call.user.id)?.id) })
    return { data: { rows: stagedRowsOf(call, kelas_id) } }
  }
  // The snapshot must be renewed before the rows are read below, or STAGING would answer with the
  // old ones.
  if (query.force_refresh === 'true') takeSnapshot(call, records.find('dapodik/source'))
  // Newcomers have been imported already, though they wait for their first day.
  const isCompared = ({ status }: Row<typeof path>) =>
    query.only_active_students === 'false' || ['AKTIF', 'AKTIF_PPDB'].includes(status)
  const students = records.find(path).filter(isCompared)
  const own = students.map((siswa): Own => ({ ...asNational(records, siswa), kelas_id: siswa.kelas_id }))
  const national = records.find(query.source_mode === 'STAGING' ? 'dapodik/staging' : 'dapodik/source')
  // Nobody is missing from what was never fetched.
  const { summary, rows } = compare(national, national.length ? own : [], query)
  // The total is put in again because compare was given an empty list when there are no national
  // rows.
  return { data: { summary: { ...summary, totalKelvora: own.length }, rows } }
}

const plain = ['nisn', 'nis', 'nik', 'jenis_kelamin', 'tempat_lahir', 'tanggal_lahir'] as const
const syncing = {
  action: required(is.oneOf('UPDATE_SELECTED', 'IMPORT_SELECTED')),
  fields_to_update: is.list(is.text),
  semester_id: is.id,
  students: required(is.list(is.object(texts(...plain, 'kelvoraId', 'nama', 'rombel', 'kelas_id')))),
}
type SyncCall = CallWith<typeof syncing>
type Sent = SyncCall['body']['students'][number]

/**
 * A value counts only if it was both asked for and sent: an empty value from Dapodik does not wipe
 * out what the school has. Name and class are not among these fields, as they need handling of
 * their own.
 */
const valuesOf = (sent: Sent, fields: readonly string[]) =>
  Object.fromEntries(
    plain.filter((field) => sent[field] && fields.includes(field)).map((field) => [field, sent[field]]),
  )

/**
 * `PPLG 1` is the same class as `X PPLG 1` and `XI PPLG 1` by the loosest rule, which therefore counts only where one
 * class is left, or the student sits in one of them.
 */
function classNamed(classes: Row<'academic/kelas'>[], rombel: string, present?: string | null) {
  const rules = [classKey, (name: string) => classKey(normalizeRombelStrict(name))]
  // Each rule is tried on all classes before the next looser one, so an exact name wins wherever
  // it stands in the list.
  for (const keyOf of rules) {
    const named = classes.find(({ nama_kelas }) => keyOf(nama_kelas) === keyOf(rombel))
    if (named) return named
  }
  const alike = classes.filter(({ nama_kelas }) => isSameRombel(nama_kelas, rombel))
  // With several classes alike and the student in none of them the result is undefined, which
  // update turns into a refusal.
  return alike.length === 1 ? alike[0] : alike.find(({ id }) => id === present)
}

/** Those who have each other's numbers get their own back together: each gives up what belongs to the next. */
function freeNumbers({ records, body }: SyncCall, sent: Sent) {
  for (const field of ['nisn', 'nis'] as const) {
    // Only a student of the same request whose sent number differs from the stored one has to give
    // it up. Say A has 11 and B has 22, and Dapodik says the reverse: A's turn blanks B's number
    // and takes 22, then B's turn sets 11. A holder outside the request keeps the number.
    const isWrong = ({ id, ...other }: Row<typeof path>) =>
      body.students.some((one) => one.kelvoraId === id && one[field] && one[field] !== other[field])
    const number = body.fields_to_update?.includes(field) && sent[field]
    for (const other of number ? records.find(path, { [field]: number }).filter(isWrong) : [])
      records.put(path, { ...other, [field]: '' })
  }
}

function update(call: SyncCall, sent: Sent) {
  const { records } = call
  // Must come before refuseUsedNumbers, which would otherwise find the number still with the other
  // student.
  freeNumbers(call, sent)
  const fields = call.body.fields_to_update ?? []
  const before = found(records.get(path, sent.kelvoraId))
  const siswa = {
    ...before,
    ...valuesOf(sent, fields),
    nama_siswa: (fields.includes('nama') && sent.nama) || before.nama_siswa,
  }
  if (fields.includes('kelas_id')) {
    // Closed classes are not considered, even if the name fits.
    const kelas = classNamed(records.find('academic/kelas', { is_active: true }), text(sent.rombel), before.kelas_id)
    if (!kelas) throw new Refusal(422, `Rombel "${text(sent.rombel)}" tidak ditemukan.`)
    siswa.kelas_id = kelas.id
  }
  // Checked before the first write of this student's own row; the old row goes along for
  // comparison.
  refuseUsedNumbers(records, path, siswa, before)
  records.put(path, siswa)
  followRecord(records, siswa)
  followStanding(call, siswa, before)
  // The account carries the name as well. The empty SignIn leaves e-mail and password alone and
  // opens no account.
  if (siswa.nama_siswa !== before.nama_siswa) keepAccount(call, siswa, {})
}

/**
 * Takes over all plain fields that have a value, whatever fields_to_update says. The newcomer
 * starts as CALON without a class.
 */
function admit(call: SyncCall, sent: Sent) {
  if (!sent.nama) throw new Refusal(422, 'Nama siswa wajib diisi.')
  const siswa = {
    ...valuesOf(sent, plain),
    id: crypto.randomUUID(),
    nama_siswa: sent.nama,
    status: 'CALON',
    kelas_id: null,
  }
  refuseUsedNumbers(call.records, path, siswa)
  // The chosen semester counts only if it is marked as not active. Otherwise the semester follows
  // from today as the day of entry, a date used for this lookup and not stored in the record.
  const chosen = call.records.get('academic/semester', call.body.semester_id)
  // In the holidays the running one is over.
  const semester =
    chosen?.is_active === false ? chosen : semesterOfEntry(call.records, { ...siswa, tanggal_masuk: today() })
  // With a class, the record is left to seat; without one it is written here as it is.
  if (sent.kelas_id) seat(call, siswa, sent.kelas_id, semester)
  else call.records.put(path, siswa)
}

function sync(call: SyncCall) {
  const isImport = call.body.action === 'IMPORT_SELECTED'
  const errors: string[] = []
  for (const sent of call.body.students) {
    try {
      // Each student has a transaction of their own, so a refusal concerns that student alone.
      call.store.transaction(() => (isImport ? admit : update)(call, sent))
    } catch (error) {
      // Only a Refusal is an answer for the user; other errors end the whole request.
      if (!(error instanceof Refusal)) throw error
      errors.push(`${text(sent.nama)}: ${error.message}`)
    }
  }
  // With five students sent and two refused the message reads "3 siswa diperbarui, 2 gagal." If
  // none succeeds, the request itself is refused with the first reason.
  const done = call.body.students.length - errors.length
  if (!done) throw new Refusal(422, errors[0] ?? 'Tidak ada siswa yang dipilih.')
  call.announce('siswa_update')
  return {
    data: { errors },
    message: `${done} siswa ${isImport ? 'diimpor' : 'diperbarui'}${errors.length ? `, ${errors.length} gagal` : ''}.`,
  }
}

const settings = {
  host: required(is.text, 'Host Dapodik wajib diisi.'),
  npsn: required(is.text, 'NPSN wajib diisi.'),
  token: is.text,
}

/** The national data system is seeded here. Nothing is fetched, so no token is kept. */
export const national: Family = {
  actions: [
    {
      method: 'get',
      path: 'dapodik/server-info',
      who: readers,
      run: ({ host }) => ({ data: { hostname: host.name, ip_address: '127.0.0.1' } }),
    },
    { method: 'get', path: 'dapodik/config', who: readers, run: (call) => ({ data: configOf(call) }) },
    action({
      method: 'post',
      path: 'dapodik/config',
      who: managers,
      body: settings,
      run: (call) => {
        const { token, ...given } = call.body
        // The token is taken out of what is stored and leaves only has_token behind. Saving again
        // without a token keeps that mark.
        call.records.put('dapodik/config', { ...configOf(call), ...given, ...(token && { has_token: true }) })
        return { data: configOf(call) }
      },
    }),
    action({
      method: 'post',
      path: 'dapodik/test-connection',
      who: managers,
      body: settings,
      run: ({ body }) => {
        // Only the form of the number is tested: exactly eight digits.
        if (!/^\d{8}$/.test(body.npsn)) throw new Refusal(422, 'NPSN tidak dikenal oleh Dapodik.')
        return { data: null }
      },
    }),
    { method: 'get', path: 'dapodik/compare-students', who: [readers, ownRows.homeroom()], run: comparison },
    {
      method: 'get',
      path: 'dapodik/staging/meta',
      who: readers,
      run: (call) => ({
        data: { pulled_at: configOf(call).pulled_at, total: call.records.find('dapodik/staging').length },
      }),
    },
    {
      method: 'post',
      path: 'dapodik/staging/purge',
      who: managers,
      run: (call) => {
        takeSnapshot(call)
        return { data: null }
      },
    },
    action({ method: 'post', path: 'dapodik/sync-students', who: office, body: syncing, run: sync }),
  ],
  seeds: {
    cakrawala: {
      'dapodik/source': seedSource,
      'dapodik/staging': seedSource,
      'dapodik/config': () => [
        { id: 'config', host: 'localhost', npsn: '20219345', pulled_at: momentOf(today(), '06:00') },
      ],
    },
  },
}
