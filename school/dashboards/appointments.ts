// Homeroom teachers and class officers are holders of posts in the organisation structure. There is no second list.
import { activeYear } from '../academic/periods.ts'
import { checkGiving, checkTaking } from '../academic/posts.ts'
import { ended, hasLapsed, holderOf, holdersIn, holdersNow } from '../access/people.ts'
import { group, own, staff } from '../engine/access.ts'
import { action, found, mentions, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { firstDaysOf, today } from '../engine/clock.ts'
import { embedded, paged } from '../engine/resource.ts'
import type { Doc, Records } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'

const units = 'academic/struktur-organisasi'
const members = 'academic/struktur-anggota'
const path = 'kurikulum/wali-kelas/struktur'

export const appointers = [
  'academic.structures.update',
  'academic.manage.academic',
  // Every homeroom teacher has this right, for the own class. It must not let them appoint themselves elsewhere.
  group(({ user, can }) => can('academic.homeroom.manage') && !user.walikelas_kelas),
]
/**
 * Homeroom teachers come in here through own.homeroom, so the officer actions also pass the unit
 * or the member through allowed before they write.
 */
const officerKeepers = [...appointers, 'kesiswaan.manage', own.homeroom()]

/**
 * Compares digits as numbers, so that a class ending in 2 sorts before one ending in 10.
 */
const byName = new Intl.Collator('id', { numeric: true })

/** Everybody who holds, or once held, this post in any class. */
const holders = (records: Records, kode: string, kelas_id?: string) =>
  records
    .find(units, { kode, ...(kelas_id && { kelas_id }) })
    .flatMap((unit) =>
      records.find(members, { struktur_id: unit.id }).map((member): Doc => ({ ...member, kelas_id: unit.kelas_id })),
    )

/**
 * A class has its own unit for each post, and the first match is taken. A class without such a
 * unit stops at found, so callers can use the result without a check of their own.
 */
const unitOf = (records: Records, kode: string, kelas_id: unknown) => found(records.find(units, { kelas_id, kode })[0])

/** An id of another post must not be reached through these addresses. */
function holding(records: Records, kode: string, id: string): Doc {
  // The member is looked up by id alone, which says nothing about the post. The unit it belongs to
  // decides: if its kode differs from the one asked for, found gets undefined, just as if the id
  // did not exist.
  const member = found(records.get(members, id))
  const unit = records.get(units, member.struktur_id)
  // The class is taken from the unit and replaces whatever kelas_id the member row carries.
  return { ...member, kelas_id: found(unit?.kode === kode ? unit : undefined).kelas_id }
}

/**
 * A row without the field counts as active. Only an explicit false ends it.
 */
const isActive = ({ is_active }: Doc) => is_active !== false

/**
 * Joins teacher and class to every homeroom post before searching and sorting, because both work
 * on the joined names.
 */
function listAssignments({ records, query }: Call) {
  // Without a year in the query the active one applies. A row that names no year is taken to
  // belong to whichever year is asked for.
  const year = query.tahun_pelajaran_id || activeYear(records)?.id
  const rows = holders(records, 'WALIKELAS', query.kelas_id)
    .filter((one) => (one.tahun_pelajaran_id ?? year) === year && (query.include_inactive === 'true' || isActive(one)))
    .filter(({ guru_id }) => !query.guru_id || guru_id === query.guru_id)
    .map((one) => {
      // The teacher may no longer be on record. The row is still listed then, with an empty Guru,
      // and the search reads the name with that in mind.
      const guru = records.get('academic/guru', one.guru_id)
      const kelas = records.get('academic/kelas', one.kelas_id)
      return {
        ...one,
        is_active: isActive(one),
        Guru: guru && {
          id: guru.id,
          nama_guru: guru.nama_guru,
          nip: guru.nip,
          pangkat_golongan: guru.pangkat_golongan,
          pendidikan_terakhir: guru.pendidikan_terakhir,
        },
        StrukturOrganisasi: {
          nama: records.get(units, one.struktur_id)?.nama,
          kelas_id: one.kelas_id,
          Kelas: { id: kelas?.id, nama_kelas: text(kelas?.nama_kelas) },
        },
      }
    })
    .filter((one) => mentions(query.search, one.Guru?.nama_guru, one.StrukturOrganisasi.Kelas.nama_kelas))
    .sort((a, b) => byName.compare(a.StrukturOrganisasi.Kelas.nama_kelas, b.StrukturOrganisasi.Kelas.nama_kelas))
  // Paging comes last, so that pages are cut from the filtered and sorted list.
  return paged(query, rows)
}

/**
 * The way in for both a single assignment and the yearly copy, so neither skips the checks. Taking
 * a post for oneself is checked by other rules than giving it to somebody else, and either check
 * runs before seatHomeroom writes.
 */
function appoint(call: Call, guru: Doc, kelas_id: unknown, year: Doc) {
  const unit = unitOf(call.records, 'WALIKELAS', kelas_id)
  if (holderOf(guru) === call.user.id) checkTaking(call, unit)
  else checkGiving(call, unit)
  return seatHomeroom(call.records, guru, unit, year)
}

/**
 * A class has one active homeroom teacher a year: the one before stays on record, as ended. Who comes back begins anew,
 * since the papers of the time between name who stood in.
 */
export function seatHomeroom(records: Records, guru: Doc, unit: Doc, year: Doc) {
  const ofYear = records.find(members, { struktur_id: unit.id, tahun_pelajaran_id: year.id })
  // The teacher's own row is used again if it is active or ends today or later. If it ended
  // yesterday, it is left alone and the document below gets a new id.
  const earlier = ofYear.find((one) => one.guru_id === guru.id && (isActive(one) || text(one.end_date) >= today()))
  // Every other active row of the class in this year is ended before the new one is stored.
  // Leaving out the teacher's own row keeps a repeated appointment from ending itself.
  for (const other of ofYear.filter((one) => one !== earlier && isActive(one))) {
    records.put(members, ended(records, other))
  }
  // The order of the fields matters. id and start_date stand before the spread, so a row used
  // again keeps its own; all that follows overwrites it, which reopens a row that had an end date
  // and makes a carried one a proper appointment. In the active year a new row starts today. In
  // any other year it starts on the first day of the Ganjil semester, found from the first four
  // digits of the year's name: "2025/2026" gives 2025.
  const doc = {
    id: crypto.randomUUID(),
    start_date: year.is_active ? today() : firstDaysOf(Number(text(year.tahun).slice(0, 4))).Ganjil,
    ...earlier,
    struktur_id: unit.id,
    guru_id: guru.id,
    user_id: holderOf(guru),
    kelas_id: unit.kelas_id,
    tahun_pelajaran_id: year.id,
    is_leader: true,
    is_active: true,
    is_carried: false,
    end_date: null,
  }
  records.put(members, doc)
  return doc
}

/**
 * Each change ends here, after its writes, so that whoever reloads on the announcement finds the
 * new state.
 */
const changed = ({ announce }: Pick<Call, 'announce'>, message: string, data: unknown = null) => {
  announce('struktur_organisasi_update', {})
  return { data, message }
}

/** Whoever only goes on in the post since another year has begun does so no longer. */
function endCarried(records: Records, { id, struktur_id, guru_id, tahun_pelajaran_id }: Doc) {
  // Year names begin with four digits, so comparing them as text puts them in order of time.
  const yearOf = (one: Doc) => text(records.get('academic/tahun-pelajaran', one.tahun_pelajaran_id)?.tahun)
  const year = yearOf({ id, tahun_pelajaran_id })
  // Looks only at the same teacher in the same unit. Another teacher's later rows are not touched.
  const later = records.find(members, { struktur_id, guru_id }).filter((one) => yearOf(one) > year)
  // A single later row that was not carried means the teacher was appointed anew, and then all
  // later rows stay. If a 2025/2026 row is carried and nothing follows, it is removed; if
  // 2026/2027 was assigned by hand, both remain.
  if (later.every(({ is_carried }) => is_carried)) for (const one of later) records.remove(members, one.id)
}

/** In a year that has begun, the row stays as ended where an earlier year's teacher would else lead the class again. */
function dismiss(call: Call) {
  const { records } = call
  // holding refuses the id of any other post before something is removed.
  const member = holding(records, 'WALIKELAS', call.id)
  records.remove(members, member.id)
  endCarried(records, member)
  const year = records.get('academic/tahun-pelajaran', member.tahun_pelajaran_id)
  const hasBegun = text(year?.tahun) <= text(activeYear(records)?.tahun)
  // Asked only after the removal, since the dismissed teacher would otherwise count as a holder
  // himself. If somebody still holds the post for that year, the removed row is put back as
  // inactive, with the end date it had or else today's.
  if (hasBegun && holdersIn(records, member.struktur_id, year?.id).length)
    records.put(members, { ...member, is_active: false, end_date: member.end_date ?? today() })
  return changed(call, 'Penugasan berhasil dihapus.')
}

const years = {
  source_tahun_pelajaran_id: required(is.id, 'Pilih tahun pelajaran sumber dan target'),
  target_tahun_pelajaran_id: required(is.id, 'Pilih tahun pelajaran sumber dan target'),
}

/**
 * Repeats one year's homeroom teachers in another. Classes that already have an active teacher in
 * the target year keep theirs, so running it twice does not replace anybody.
 */
function copy(call: CallWith<typeof years>) {
  const { records, body } = call
  const source = found(records.get('academic/tahun-pelajaran', body.source_tahun_pelajaran_id))
  const target = found(records.get('academic/tahun-pelajaran', body.target_tahun_pelajaran_id))
  if (source.id === target.id) throw new Refusal(422, 'Tahun pelajaran sumber dan target tidak boleh sama.')
  const all = holders(records, 'WALIKELAS').filter(isActive)
  const led = new Set(all.filter((one) => one.tahun_pelajaran_id === target.id).map(({ kelas_id }) => kelas_id))
  // Teachers who have left the active staff are not carried over, even if their old row is still
  // active.
  const here = new Set(activeStaff(records).map(({ id }) => id))
  const hasClass = ({ kelas_id }: Doc) => records.get('academic/kelas', kelas_id)?.is_active !== false
  const offered = all.filter(
    (one) => one.tahun_pelajaran_id === source.id && here.has(text(one.guru_id)) && hasClass(one),
  )
  // Refuses only when the source year has nothing to offer. If all the classes are already taken
  // care of, the call succeeds and reports 0 copied.
  if (!offered.length) throw new Refusal(422, `Tidak ada penugasan aktif pada tahun pelajaran ${source.tahun}.`)
  const wanted = offered.filter(({ kelas_id }) => !led.has(kelas_id))
  // Each class goes through appoint, so the caller's right is checked class by class.
  for (const one of wanted) appoint(call, found(records.get('academic/guru', one.guru_id)), one.kelas_id, target)
  // With 10 offered and 3 classes already led, the message tells of 7 copied and 3 kept.
  const kept = offered.length - wanted.length
  return changed(call, `${wanted.length} penugasan disalin${kept ? `, ${kept} kelas sudah memiliki wali kelas` : ''}.`)
}

/**
 * An officer must pass both tests: the membership has not lapsed, and the unit's present holders
 * include it. A row that is merely on record is not enough.
 */
function isOfficer(records: Records, member: Doc) {
  const unit = found(records.get(units, member.struktur_id))
  return !hasLapsed(records, member, unit) && holdersNow(records, unit).some(({ id }) => id === member.id)
}

/**
 * Lapsed officers drop out first, then those the caller may not see. The student is joined before
 * the search, which needs the name and the nis.
 */
function listOfficers(call: Call) {
  const { records, query } = call
  const rows = call
    .onlyAllowed(holders(records, 'PETUGAS_KELAS', query.kelas_id).filter((one) => isOfficer(records, one)))
    .map((one) => ({ ...one, Siswa: embedded(call, 'academic/siswa', one.siswa_id) }))
    .filter(({ Siswa }) => mentions(query.search, Siswa?.nama_siswa, Siswa?.nis))
  return paged(query, rows)
}

const officer = {
  siswa_id: required(is.id, 'Siswa wajib dipilih.'),
  kelas_id: required(is.id, 'Kelas wajib dipilih.'),
  custom_title: is.text,
  is_leader: is.flag,
}

/** Who is an officer of the class already gets the new title. */
function nameOfficer(call: CallWith<typeof officer>) {
  const { records, body } = call
  // The caller's reach is checked on the unit, before the student is even looked up. A homeroom
  // teacher thus cannot name officers for another class.
  const unit = call.allowed(unitOf(records, 'PETUGAS_KELAS', body.kelas_id))
  const siswa = found(records.get('academic/siswa', body.siswa_id))
  // The student must sit in the very class the post belongs to, because the document below stores
  // one kelas_id for both.
  if (siswa.kelas_id !== body.kelas_id) throw new Refusal(422, 'Siswa bukan anggota kelas ini.')
  // An earlier row of this student in the unit, active or not, lends its id and start_date, so
  // naming him again updates that row and adds no second one. The fields after the spread always
  // take the new values, and a title left out is cleared to null. Other officers are not ended,
  // since a class may have several.
  const doc = {
    id: crypto.randomUUID(),
    start_date: today(),
    ...records.find(members, { struktur_id: unit.id, siswa_id: siswa.id })[0],
    struktur_id: unit.id,
    user_id: holderOf(siswa),
    siswa_id: siswa.id,
    kelas_id: body.kelas_id,
    custom_title: body.custom_title ?? null,
    is_leader: body.is_leader ?? false,
    is_active: true,
    tahun_pelajaran_id: activeYear(records)?.id ?? null,
  }
  records.put(members, doc)
  return changed(call, 'Petugas kelas berhasil disimpan.', doc)
}

export const appointments: Family = {
  actions: [
    { method: 'get', path, who: staff, run: listAssignments },
    action({
      method: 'post',
      path: `${path}/assign`,
      who: appointers,
      body: {
        guru_id: required(is.id, 'Guru dan kelas wajib dipilih'),
        kelas_id: required(is.id, 'Guru dan kelas wajib dipilih'),
        tahun_pelajaran_id: is.id,
      },
      run: (call) => {
        const { records, body } = call
        // No year in the request means the active one.
        const year = found(records.get('academic/tahun-pelajaran', body.tahun_pelajaran_id ?? activeYear(records)?.id))
        const guru = found(records.get('academic/guru', body.guru_id))
        const doc = appoint(call, guru, body.kelas_id, year)
        return changed(call, 'Penugasan berhasil disimpan.', doc)
      },
    }),
    action({ method: 'post', path: `${path}/copy-previous`, who: appointers, body: years, run: copy }),
    {
      method: 'put',
      path: `${path}/:id/nonaktif`,
      who: appointers,
      // Ending keeps the row on record, while the delete address removes it where it can. Carried
      // rows of later years have to go in both cases, or the teacher would lead the class again
      // next year.
      run: (call) => {
        const former = ended(call.records, holding(call.records, 'WALIKELAS', call.id))
        call.records.put(members, former)
        endCarried(call.records, former)
        return changed(call, 'Penugasan wali kelas dinonaktifkan.')
      },
    },
    { method: 'delete', path: `${path}/:id`, who: appointers, run: dismiss },
    { method: 'get', path: 'attendance/petugas', who: staff, run: listOfficers },
    action({ method: 'post', path: 'attendance/petugas', who: officerKeepers, body: officer, run: nameOfficer }),
    {
      method: 'delete',
      path: 'attendance/petugas/:id',
      who: officerKeepers,
      // holding makes sure that the id is a class officer, and allowed that the caller may touch
      // that class. Only then is the row removed.
      run: (call) => {
        call.records.remove(members, call.allowed(holding(call.records, 'PETUGAS_KELAS', call.id)).id)
        return changed(call, 'Petugas kelas berhasil dihapus.')
      },
    },
  ],
}
