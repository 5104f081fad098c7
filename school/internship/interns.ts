// What the addresses about placements share: who reaches one, and how it is answered.
import { currentOf, isWithinPeriod } from '../../src/internship/placements/current.ts'
import { classInYear } from '../academic/seating.ts'
import { holdersOf, may, own, where, type Rule, type Viewer } from '../engine/access.ts'
import { text, type Call } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import { only } from '../engine/resource.ts'
import type { Doc, Match, Records } from '../engine/store.ts'
import { offices } from '../grades/book.ts'
import type { Placement } from './kinds.ts'

export const PLACEMENTS = 'hubin/penempatan'
export const DAYS = 'hubin/absensi'

type Reader = Pick<Records, 'get' | 'find'>

/**
 * A transfer is planned ahead: the old placement is at work through its last day, and finished from then on. Whoever has
 * left school left the partner on the same day, and goes to no other.
 */
function asItStands(records: Reader, placement: Placement): Placement {
  if (placement.status !== 'AKTIF') return placement
  const siswa = records.get('academic/siswa', placement.siswa_id)
  const left = siswa?.status !== 'AKTIF' && text(siswa?.tanggal_keluar).slice(0, 10)
  const rencana_selesai = placement.tanggal_selesai ?? null
  if (left && left < placement.tanggal_mulai.slice(0, 10)) return { ...placement, status: 'BATAL' }
  if (left && left < (rencana_selesai ?? '9').slice(0, 10)) {
    return { ...placement, status: 'SELESAI', tanggal_selesai: `${left}T00:00:00.000Z`, rencana_selesai }
  }
  const isOver = !!left || (!!placement.ditutup_mutasi && (rencana_selesai ?? '').slice(0, 10) < today())
  return isOver ? { ...placement, status: 'SELESAI' } : placement
}

/** Ask here and not the records, which hold a status that may have run out. */
export function placementOf(records: Reader, id: unknown) {
  const placement = records.get(PLACEMENTS, id)
  return placement && asItStands(records, placement)
}

export const placementsOf = (records: Reader, { status, ...match }: Match<typeof PLACEMENTS> = {}) =>
  records
    .find(PLACEMENTS, match)
    .map((placement) => asItStands(records, placement))
    .filter((placement) => !status || placement.status === status)

/**
 * Tells which placements stand in a year's lists: its own and, for the active year, also those that began before it and
 * went on into it. Without a year, all do.
 */
export function inYear(records: Reader, year: unknown) {
  const isActive = records.get('academic/tahun-pelajaran', year)?.is_active
  const starts = records
    .find('academic/semester', { tahun_pelajaran_id: text(year) })
    .flatMap((one) => one.tanggal_mulai ?? [])
  const start = isActive && starts.sort()[0]?.slice(0, 10)
  const wentOn = ({ status, tanggal_mulai, tanggal_selesai }: Placement) =>
    !!start &&
    status !== 'BATAL' &&
    tanggal_mulai.slice(0, 10) < start &&
    start <= (tanggal_selesai ?? today()).slice(0, 10)
  return (placement: Placement) => !year || placement.tahun_pelajaran_id === year || wentOn(placement)
}

/** Whether it is the one that counts today, of those that its student has in that year. */
export const isCurrent = (records: Reader, { id, siswa_id, tahun_pelajaran_id }: Placement) =>
  currentOf(placementsOf(records, { siswa_id, tahun_pelajaran_id }), today())?.id === id

/** Who is at a partner in a period: from today on, where none is named. */
const internsAt = (records: Reader, mitra_id: string, from = today(), until?: string) =>
  placementsOf(records, { mitra_id, status: 'AKTIF' }).filter(
    ({ tanggal_mulai, tanggal_selesai }) =>
      (!tanggal_selesai || from <= tanggal_selesai.slice(0, 10)) && (!until || tanggal_mulai.slice(0, 10) <= until),
  )

/** How many of a partner's places are taken at once in a period. One batch after the other takes the same ones. */
export function placesTaken(records: Reader, mitra_id: string, from = today(), until?: string) {
  const interns = internsAt(records, mitra_id, from, until)
  const days = new Set(interns.map(({ tanggal_mulai }) => [tanggal_mulai.slice(0, 10), from].sort()[1]!))
  return Math.max(0, ...[...days].map((day) => interns.filter((one) => isWithinPeriod(one, day)).length))
}

/** The student's class in the placement's school year or, for the lists of a later one into which it went on, in that. */
export function classOf(
  records: Records,
  { siswa_id, kelas_id, tahun_pelajaran_id }: Readonly<Record<string, unknown>>,
  listed?: string,
) {
  const siswa = records.get('academic/siswa', siswa_id)
  const year = listed || text(tahun_pelajaran_id)
  return (siswa && classInYear(records, siswa, year)) ?? records.get('academic/kelas', kelas_id)
}

export const placementManagers = 'hubin.pkl.manage'
/** Those who record visits and review journals. */
export const supervisors: Rule[] = [placementManagers, own.teacher('pembimbing_id')]
export const placementReaders: Rule[] = [
  ...supervisors,
  ...offices,
  own.student(),
  own.homeroomStudents(),
  holdersOf('BKK'), // prints their papers
  where(holdersOf('KAPROG'), (row, { records, user }) => {
    return [user.unit_ids].flat().includes(classOf(records, row)?.jurusan_id ?? '')
  }),
]

/** The newest first. */
export const daysOfPlacement = (records: Reader, siswa_pkl_id: string) =>
  records.find(DAYS, { siswa_pkl_id }).sort((a, b) => b.tanggal.localeCompare(a.tanggal))

const part = (row: object | undefined, fields: string) => (row ? only(row as Doc, fields.split(' ')) : null)

/** A placement with its student, partner and supervisor. Whether the viewer may read it, the action has said. */
export function withPeople(viewer: Viewer, placement: Placement, year?: string) {
  const { records } = viewer
  const siswa = records.get('academic/siswa', placement.siswa_id)
  const then = classOf(records, placement)
  const kelas = year && year !== placement.tahun_pelajaran_id ? classOf(records, placement, year) : then
  const jurusan = records.get('academic/jurusan', kelas?.jurusan_id)
  const Jurusan = jurusan ? { id: jurusan.id, nama: jurusan.nama, nama_jurusan: jurusan.nama } : null
  const mayPhone = may([...supervisors, own.student(), own.homeroomStudents()], viewer, placement)
  return {
    ...placement,
    Siswa: {
      ...part(siswa, 'id nama_siswa nis nisn foto status alasan_keluar'),
      no_hp: mayPhone ? siswa?.no_hp : null,
      kelas_id: kelas?.id,
      jurusan_id: jurusan?.id,
      Kelas: kelas ? { ...part(kelas, 'id nama_kelas tingkat jurusan_id'), Jurusan } : null,
      Jurusan,
    },
    SiswaAkademik: {
      kelas_id: then?.id,
      kelas: part(then, 'id nama_kelas tingkat jurusan_id'),
      tahunPelajaran: part(records.get('academic/tahun-pelajaran', placement.tahun_pelajaran_id), 'id tahun'),
      semester: part(records.get('academic/semester', placement.semester_id), 'id nama_semester'),
    },
    Mitra: records.get('hubin/mitra', placement.mitra_id) ?? null,
    Pembimbing: part(records.get('academic/guru', placement.pembimbing_id), 'id nama_guru nip foto'),
  }
}

const byName = new Intl.Collator('id')

/** The placements that the caller may read and the query asks for, by their students' names. */
export function placementsAsked({ records, query, onlyAllowed }: Call, year = query.tahun_pelajaran_id) {
  const wanted = text(query.search).trim().toLowerCase()
  return onlyAllowed(placementsOf(records).filter(inYear(records, query.tahun_pelajaran_id)))
    .map((placement) => ({ placement, siswa: records.get('academic/siswa', placement.siswa_id) }))
    .filter(({ placement, siswa }) => {
      const kelas = classOf(records, placement, year)
      const { pembimbing_id, mitra_id, siswa_id } = placement
      const ids = { pembimbing_id, mitra_id, siswa_id }
      const names = [siswa?.nama_siswa, siswa?.nis, records.get('hubin/mitra', mitra_id)?.nama]
      return (
        Object.entries({ ...ids, kelas_id: kelas?.id, jurusan_id: kelas?.jurusan_id }).every(
          ([field, id]) => !query[field] || query[field] === id,
        ) && names.some((name) => text(name).toLowerCase().includes(wanted))
      )
    })
    .sort((a, b) => byName.compare(text(a.siswa?.nama_siswa), text(b.siswa?.nama_siswa)))
    .map(({ placement }) => placement)
}

/** The past days by which a placement has grown: it was prolonged after its end, say, or finished by mistake. */
function lateDays(records: Reader, before: Placement, after: Placement) {
  const day = (date?: string | null) => date?.slice(0, 10)
  const attended = () => daysOfPlacement(records, before.id).find(({ jam_masuk }) => jam_masuk)?.tanggal
  const [start, first] = [day(before.tanggal_mulai)!, day(after.tanggal_mulai)!]
  const end = before.status === 'BATAL' ? (day(attended()) ?? addDays(start, -1)) : day(before.tanggal_selesai)
  const last = [day(after.tanggal_selesai) ?? today(), today()].sort()[0]!
  const added = [
    { dari: first, sampai: [addDays(start, -1), last].sort()[0]! },
    ...(end ? [{ dari: [addDays(end, 1), first].sort()[1]!, sampai: last }] : []),
  ]
  return after.status === 'BATAL' ? [] : added.filter(({ dari, sampai }) => dari <= sampai)
}

/** Keeps a placement and tells open pages. */
export function savePlacement(call: Pick<Call, 'records' | 'announce'>, placement: Placement) {
  const before = call.records.get(PLACEMENTS, placement.id)
  const stands = before && asItStands(call.records, before)
  // What only follows from a student's leaving is not kept: grades are saved meanwhile, and some come back.
  const derived = (['status', 'tanggal_selesai', 'rencana_selesai'] as const).filter(
    (field) => stands && stands[field] !== before[field] && stands[field] === placement[field],
  )
  const kept = Object.fromEntries(derived.map((field) => [field, before?.[field]]))
  const saved: Placement = { ...placement, ...kept, updated_at: new Date().toISOString() }
  const late = before ? lateDays(call.records, before, saved) : []
  if (late.length) saved.hari_susulan = [...(saved.hari_susulan ?? []), ...late]
  call.records.put(PLACEMENTS, saved)
  for (const id of new Set([before?.pembimbing_id, saved.pembimbing_id])) countInterns(call.records, id)
  call.announce('penempatan_pkl_update', { id: saved.id })
  return saved
}

/** A teacher's record says whether they supervise: it opens their desk. */
export function countInterns(records: Records, pembimbing_id: unknown) {
  const guru = records.get('academic/guru', pembimbing_id)
  if (!guru) return
  const count = placementsOf(records, { pembimbing_id }).filter(({ status }) => status !== 'BATAL').length
  if (count !== guru.active_pkl_count) {
    records.put('academic/guru', { ...guru, is_pembimbing_pkl: count > 0, active_pkl_count: count })
  }
}
