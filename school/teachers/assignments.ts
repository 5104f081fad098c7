import { groupBy } from '../../src/core/groups.ts'
import { activeSemester, periodOf } from '../academic/periods.ts'
import { isHelper } from '../academic/posts.ts'
import { isStillTaught } from '../academic/seating.ts'
import { holderOf, postsIn } from '../access/people.ts'
import { curriculumOf } from '../curriculum/structure.ts'
import { insiders, staff, type Viewer } from '../engine/access.ts'
import { action, ask, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { embedded, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row, Seed } from '../engine/store.ts'
import { activeTeachers } from './active.ts'

const path = 'kurikulum/guru-mapel'
const units = 'kurikulum/unit-pengajaran'
const timetable = 'kurikulum/jadwal-kbm'
const right = 'academic.teaching'
/** Whoever registers a teacher says what he teaches. */
const registrars = ['academic.teachers.create', 'academic.teachers.update', 'academic.teachers.manage']
const policies = { id: 'guru-mapel-policy', kurikulum_lock_mid_semester_split: true }

/** The names of what somebody teaches this semester, also in part: assignments of earlier ones are kept. */
export function subjectsNow(records: Pick<Records, 'get' | 'find'>, guru_id: string) {
  const semester_id = activeSemester(records)?.id ?? null
  const shared = records
    .find(units, { guru_id })
    .flatMap(({ is_active, guru_mapel_id }) => (is_active ? records.get(path, guru_mapel_id) : undefined) ?? [])
  const taught = [
    ...records.find(path, { guru_id, semester_id }),
    ...shared.filter((row) => (row.semester_id ?? null) === semester_id),
  ]
  const names = taught.map(({ mapel_id }) => text(records.get('academic/mapel', mapel_id)?.nama_mapel))
  return [...new Set(names)].filter(Boolean)
}

const unitsOf = (records: Records, id: string) =>
  records.find(units, { guru_mapel_id: id }).toSorted((a, b) => Number(a.urutan) - Number(b.urutan))

/** What points at a unit keeps it from being deleted. */
const historyOf = (records: Records, id: string) => ({
  SesiAbsensi: records.find('attendance/sesi-absensi', { unit_pengajaran_id: id }).length,
  JadwalKBM: records.find(timetable, { unit_pengajaran_id: id }).length,
  CbtSoal: records.find('cbt/bank-soal', { unit_pengajaran_id: id }).length,
})
const hasHistory = (records: Records, id: string) => Object.values(historyOf(records, id)).some(Boolean)

const withHistory = (viewer: Viewer, unit: Doc) => ({
  ...embedded(viewer, units, unit),
  _count: historyOf(viewer.records, unit.id),
})

const periodFields = { tahun_pelajaran_id: is.id, semester_id: is.id }
const unitFields = {
  ...texts('nama_unit', 'target_sumatif_slot'),
  guru_id: is.id,
  jp_alokasi: is.number,
  urutan: is.number,
  is_active: is.flag,
}
const sharing = {
  teaching_mode: is.oneOf('SINGLE', 'COLLABORATION'),
  units: is.list(is.object({ ...unitFields, id: is.id })),
}
const splitting = { ...sharing, confirmMidSemesterSplit: is.flag }
const copying = { target_kelas_ids: is.list(is.id) }

/** Replaces an assignment's units by those sent. One with history is only switched off. */
function saveUnits({ records }: Call, assignment: Doc, wanted: Record<string, unknown>[]) {
  const kept = new Set(wanted.map(({ id }) => id))
  for (const unit of unitsOf(records, assignment.id)) {
    if (kept.has(unit.id)) continue
    if (hasHistory(records, unit.id)) records.put(units, { ...unit, is_active: false })
    else records.remove(units, unit.id)
  }
  for (const [index, fields] of wanted.entries()) {
    if (!text(fields.nama_unit).trim() || !fields.guru_id) {
      throw new Refusal(422, 'Setiap unit wajib memiliki nama sub-materi dan guru pengampu.')
    }
    const known = records.get(units, fields.id)
    const id = known?.guru_mapel_id === assignment.id ? known.id : crypto.randomUUID()
    const unit = { is_active: true, urutan: index + 1, jp_alokasi: 2, ...fields, id }
    records.put(units, { ...unit, guru_mapel_id: assignment.id, mapel_id: assignment.mapel_id })
  }
}

/** Splitting a lesson while its semester runs needs a second look. */
function setMode(call: CallWith<typeof splitting>) {
  const { records, body } = call
  const assignment = found(records.get(path, call.id))
  const { teaching_mode = 'SINGLE', units: wanted = [] } = body
  const isLocked = { ...policies, ...records.get('setting', 'guru-mapel') }.kurikulum_lock_mid_semester_split
  const isSplit = teaching_mode === 'COLLABORATION' && assignment.teaching_mode !== 'COLLABORATION'
  const isTaught = records.find(timetable, { mapel_id: assignment.mapel_id, guru_id: assignment.guru_id }).length > 0
  if (isSplit && isLocked && isTaught) {
    ask(call, {
      code: 'MID_SEMESTER_CONFIRM_REQUIRED',
      flag: 'confirmMidSemesterSplit',
      message: 'Semester sedang berjalan. Pembagian unit hanya berlaku untuk sesi berikutnya. Lanjutkan?',
    })
  }
  saveUnits(call, assignment, teaching_mode === 'COLLABORATION' ? wanted : [])
  records.put(path, { ...assignment, teaching_mode })
  call.announce('guru_mapel_update', { id: assignment.id })
  return {
    data: show(call, path, { ...assignment, teaching_mode }),
    message: 'Konfigurasi unit pengajaran disimpan.',
  }
}

/**
 * The same units for the classes of the same grade and major, except where lessons already point at theirs. What its
 * own teacher gives in the one class, that of the other gives there, unless he has a part of the work already.
 */
function copyUnits(call: CallWith<typeof copying>) {
  const { records } = call
  const source = found(records.get(path, call.id))
  const targets = call.body.target_kelas_ids
  const kelas = records.get('academic/kelas', source.kelas_id)
  const isParallel = ({ kelas_id, id }: Doc) => {
    const other = records.get('academic/kelas', kelas_id)
    if (id === source.id || !other) return false
    if (targets?.length) return targets.includes(other.id)
    return other.tingkat === kelas?.tingkat && other.jurusan_id === kelas?.jurusan_id
  }
  const { mapel_id, semester_id, teaching_mode } = source
  const result = { copied_classes: 0, skipped_with_history: 0 }
  for (const assignment of records.find(path, { mapel_id, semester_id }).filter(isParallel)) {
    if (unitsOf(records, assignment.id).some(({ id }) => hasHistory(records, id))) {
      result.skipped_with_history += 1
      continue
    }
    const active = unitsOf(records, source.id).filter(({ is_active }) => is_active)
    const isShared = active.some(({ guru_id }) => guru_id === assignment.guru_id)
    const copies = active.map(({ guru_id, ...unit }) => ({
      ...unit,
      guru_id: guru_id === source.guru_id && !isShared ? assignment.guru_id : guru_id,
      id: null,
    }))
    saveUnits(call, assignment, copies)
    records.put(path, { ...assignment, teaching_mode })
    result.copied_classes += 1
  }
  return { data: result }
}

/** Clears a period. What has been taught stays, and the answer says how many that are. */
function clear(call: CallWith<typeof periodFields>) {
  const { records, body } = call
  const { tahun_pelajaran_id, semester_id } = body
  if (!tahun_pelajaran_id && !semester_id) throw new Refusal(422, 'Pilih tahun pelajaran terlebih dahulu.')
  const rows = records.find(path, semester_id ? { semester_id } : { tahun_pelajaran_id })
  const kept = rows.filter(({ id }) => unitsOf(records, id).some((unit) => hasHistory(records, unit.id)))
  for (const row of rows) if (!kept.includes(row)) forget(call, row)
  const deleted = rows.length - kept.length
  const rest = kept.length ? ` ${kept.length} penugasan dipertahankan karena memiliki riwayat.` : ''
  call.announce('guru_mapel_update', {})
  return { data: { deleted, kept: kept.length }, message: `${deleted} penugasan dihapus.${rest}` }
}

/** What was assigned to a class, major or teacher that is deleted. Units that have been taught stay, and with them theirs. */
export function dropAssignments(
  call: Call,
  match: { kelas_id: string } | { jurusan_id: string } | { guru_id: string },
) {
  const { records } = call
  for (const row of records.find(path, match)) {
    if (!unitsOf(records, row.id).some(({ id }) => hasHistory(records, id))) forget(call, row)
  }
}

/** Nobody is left to teach a deleted teacher's part of a shared subject. */
export function dropUnits({ records }: Call, guru_id: string) {
  for (const unit of records.find(units, { guru_id })) {
    if (hasHistory(records, unit.id)) records.put(units, { ...unit, is_active: false })
    else records.remove(units, unit.id)
  }
}

function forget({ records }: Call, { id }: Doc) {
  for (const unit of unitsOf(records, id)) records.remove(units, unit.id)
  records.remove(path, id)
}

/** An assignment is for one class, for those of one major, or for all. */
const holdsFor = (row: Doc, kelas?: Row<'academic/kelas'>) =>
  row.kelas_id ? row.kelas_id === kelas?.id : !row.jurusan_id || row.jurusan_id === kelas?.jurusan_id

/** Adds what the timetable teaches but nobody is assigned to. */
function syncFromTimetable(call: CallWith<typeof periodFields>) {
  const { records, body } = call
  const semester = records.get('academic/semester', body.semester_id) ?? activeSemester(records)
  const lessons = records.find(timetable, { semester_id: semester?.id ?? null }).filter(isStillTaught(records))
  const missing = taught(lessons).filter(
    ({ guru_id, mapel_id, kelas_id }) =>
      !records
        .find(path, { mapel_id, semester_id: semester?.id })
        .filter((row) => holdsFor(row, records.get('academic/kelas', kelas_id)))
        .some((row) => [row, ...unitsOf(records, row.id)].some((one) => one.guru_id === guru_id)),
  )
  for (const row of missing) records.put(path, { ...row, id: crypto.randomUUID() })
  call.announce('guru_mapel_update', {})
  return { data: { created: missing.length }, message: `${missing.length} penugasan ditambahkan dari jadwal.` }
}

/** One assignment for each teacher, subject and class of these lessons. */
function taught(lessons: Doc[]): Doc[] {
  const rows = new Map<string, Doc>()
  for (const { guru_id, mapel_id, kelas_id, semester_id, tahun_pelajaran_id } of lessons) {
    const id = [guru_id, mapel_id, kelas_id].map(text).join('-')
    const total_jam = Number(rows.get(id)?.total_jam ?? 0) + 1
    const period = { semester_id, tahun_pelajaran_id }
    rows.set(id, { id, guru_id, mapel_id, kelas_id, jurusan_id: null, ...period, teaching_mode: 'SINGLE', total_jam })
  }
  return [...rows.values()]
}

const worth: Record<string, number> = { KURIKULUM: 12, KESISWAAN: 12, HUBIN: 12, SARPRAS: 12, KAPROG: 12, WALIKELAS: 2 }

/** The weekly lessons that the curriculum gives to what is assigned, known for a class alone. */
function plannedHours(records: Records, { kelas_id, mapel_id, tahun_pelajaran_id }: Doc) {
  const kelas = records.get('academic/kelas', kelas_id)
  return (kelas && curriculumOf(records, kelas, mapel_id, tahun_pelajaran_id)?.jp_per_minggu) ?? null
}

/** The weekly lessons of an assignment, unless somebody has given others: the curriculum may be filled in later. */
const hoursOf = (records: Records, row: Doc) =>
  Number(row.total_jam ?? plannedHours(records, row) ?? records.get('academic/mapel', row.mapel_id)?.jp_per_minggu ?? 2)

/** Whose weekly lessons an assignment is: where teachers share it, each has those of his units. */
function lessonsOf(records: Records, row: Doc) {
  const active = unitsOf(records, row.id).filter((unit) => unit.is_active)
  const isShared = row.teaching_mode === 'COLLABORATION' || active.length > 1
  if (!isShared || !active.length) return [{ guru_id: row.guru_id, jp: hoursOf(records, row) }]
  return active.map((unit) => ({ guru_id: unit.guru_id, jp: Number(unit.jp_alokasi ?? 0) }))
}

/** Every teacher's weekly lessons, with what his posts then count for; also of those who left, until somebody has their lessons. */
export function loads({ records, query }: Pick<Call, 'records' | 'query'>) {
  const period = periodOf({ records, query })
  const year = query.tahun_pelajaran_id || records.get('academic/semester', query.semester_id)?.tahun_pelajaran_id
  const lessons = groupBy(
    records
      .find(path, period)
      .filter(isStillTaught(records))
      .flatMap((row) => lessonsOf(records, row)),
    ({ guru_id }) => guru_id,
  )
  const here = new Set(activeTeachers(records).map(({ id }) => id))
  return records
    .find('academic/guru')
    .map((guru) => ({ guru, own: lessons.get(guru.id) ?? [] }))
    .filter(({ guru, own }) => here.has(guru.id) || own.length)
    .map(({ guru, own }) => {
      const current_jp = own.reduce((sum, { jp }) => sum + jp, 0)
      const positions = postsIn(records, holderOf(guru), year)
        .filter((post) => !isHelper(post))
        .map(({ unit }) => ({ name: unit.nama, ekuivalen_jp: worth[text(unit.kode)] ?? 0 }))
        .filter(({ ekuivalen_jp }) => ekuivalen_jp)
      if (records.find('kurikulum/jadwal-piket', { guru_id: guru.id, ...period }).length)
        positions.push({ name: 'Guru Piket', ekuivalen_jp: 1 })
      const ekuivalen_position_jp = positions.reduce((sum, { ekuivalen_jp }) => sum + ekuivalen_jp, 0)
      return {
        id: guru.id,
        guru_id: guru.id,
        nama_guru: guru.nama_guru,
        nip: guru.nip,
        current_jp,
        ekuivalen_position_jp,
        total_calculated_jp: current_jp + ekuivalen_position_jp,
        total_jp: current_jp,
        max_jp: Number(guru.max_jp ?? 24),
        positions,
      }
    })
}

/** Who teaches a subject does so once in each class, major or school. */
const assignmentsAt = (records: Records, place: Record<string, unknown>) => {
  const { guru_id, mapel_id, semester_id = activeSemester(records)?.id ?? null } = place
  const isThere = (row: Doc) =>
    (['kelas_id', 'jurusan_id'] as const).every((one) => text(row[one]) === text(place[one]))
  return records.find(path, { guru_id, mapel_id, semester_id }).filter(isThere)
}

/** The one that a name stands for. `hint` names the column that tells its bearers apart. */
function only(named: Doc[], name = '', hint = '') {
  const [doc, namesake] = named
  if (!doc) throw new Refusal(422, `"${name}" tidak ditemukan.`)
  if (namesake) throw new Refusal(409, `"${name}" tercatat lebih dari sekali. ${hint}`)
  return doc.id
}

function teacherMeant(records: Records, nama_guru?: string, nip?: string) {
  const named = records.find('academic/guru', { nama_guru })
  const numbered = named.filter((one) => !!nip && one.nip === nip)
  return only(numbered.length ? numbered : named, nama_guru, 'Isi kolom NIP, atau gunakan formulir.')
}

/** A subject may be kept once for each grade, or major, under one name: its code and the class tell which is meant. */
function subjectMeant(records: Records, nama_mapel?: string, kode_mapel?: string, tingkat: number | null = null) {
  const named = records.find('academic/mapel', { nama_mapel })
  const taught = named.filter((one) => !tingkat || !one.tingkat || one.tingkat === tingkat)
  const likely = [
    taught.filter((one) => !!kode_mapel && one.kode_mapel === kode_mapel),
    taught.filter((one) => (one.tingkat ?? null) === tingkat),
    taught,
  ]
  const meant = likely.find(({ length }) => length) ?? named
  return only(meant, nama_mapel, 'Isi kolom Kode Mapel, atau gunakan formulir.')
}

/** The units of a shared subject. Those that stand already may have lessons: a list repeats them, but changes none. */
function readUnits(cells: string[], records: Records, known?: Doc) {
  const units = cells.map((cell) => readUnit(cell, records))
  if (!known) return { teaching_mode: 'COLLABORATION', units }
  const active = unitsOf(records, known.id).filter((unit) => unit.is_active)
  const isSame = (unit: object, i: number) =>
    Object.entries(unit).every(([field, value]) => text(active[i]?.[field]) === text(value))
  if (units.length === active.length && units.every(isSame)) return {}
  throw new Refusal(409, 'Penugasan ini sudah ada. Ubah unitnya melalui tombol Atur unit.')
}

/** `Basis Data: Maya Sari Dewi, S.Kom. (8 JP, Sumatif 2)`, as the list's export writes it. */
function readUnit(cell: string, records: Records) {
  const [, nama_unit, guru, jp, slot] = /^\s*(.+): (.+) \((\d+) JP(?:, Sumatif ([1-4]))?\)\s*$/.exec(cell) ?? []
  if (!nama_unit) throw new Refusal(422, `Unit "${cell.trim()}" tidak terbaca.`)
  const guru_id = teacherMeant(records, guru)
  return { nama_unit, guru_id, jp_alokasi: Number(jp), target_sumatif_slot: slot ? `sumatif_${slot}` : null }
}

// Who may read a unit. It is written with its assignment, and has no address of its own.
resource(units, {
  search: ['nama_unit'],
  one: { Guru: 'academic/guru', Mapel: 'academic/mapel' },
  fields: {},
  read: insiders,
  write: right,
})

export const assignments: Family = {
  actions: [
    ...resource(path, {
      search: ['id'],
      all: true,
      filters: {
        guru_id: 'id',
        mapel_id: 'id',
        kelas_id: 'id',
        jurusan_id: 'id',
        tahun_pelajaran_id: 'id',
        semester_id: 'id',
      },
      preset: (call) => periodOf(call),
      one: { Guru: 'academic/guru', Mapel: 'academic/mapel', Kelas: 'academic/kelas', Jurusan: 'academic/jurusan' },
      derive: (row, viewer) => ({
        total_jam: hoursOf(viewer.records, row),
        UnitPengajaran: unitsOf(viewer.records, row.id).map((unit) => withHistory(viewer, unit)),
      }),
      defaults: { teaching_mode: 'SINGLE', kelas_id: null, jurusan_id: null },
      required: { guru_id: 'Guru wajib dipilih.', mapel_id: 'Mata pelajaran wajib dipilih.' },
      saved: (call, doc) => {
        const { records, body } = call
        const semester = activeSemester(records)
        const period = { semester_id: semester?.id ?? null, tahun_pelajaran_id: semester?.tahun_pelajaran_id ?? null }
        const fields: Doc = { ...period, ...doc }
        if (assignmentsAt(records, fields).some(({ id }) => id !== doc.id))
          throw new Refusal(409, 'Guru ini sudah ditugaskan untuk mata pelajaran dan cakupan tersebut.')
        // What the curriculum says goes on following it.
        const isUsual = fields.total_jam === hoursOf(records, { ...fields, total_jam: null })
        records.put(path, { ...fields, ...(isUsual && { total_jam: null }) })
        if (body.teaching_mode === 'COLLABORATION') saveUnits(call, fields, body.units ?? [])
      },
      removed: (call, doc) => {
        if (unitsOf(call.records, doc.id).some(({ id }) => hasHistory(call.records, id))) {
          throw new Refusal(409, 'Penugasan ini memiliki riwayat sesi atau jadwal dan tidak dapat dihapus.')
        }
        forget(call, doc)
      },
      sheet: {
        columns: { guru: 'Nama Guru', mapel: 'Mata Pelajaran', kelas: 'Kelas', jurusan: 'Jurusan' },
        exported: { NIP: 'nip', 'Kode Mapel': 'kode_mapel', 'JP per Minggu': 'total_jam', 'Unit Pengajaran': 'units' },
        key: [],
        find: (place, records) => assignmentsAt(records, place)[0],
        read: ({ guru, nip, mapel, kode_mapel, kelas, jurusan, total_jam, units }, records) => {
          const kelas_id = kelas ? only(records.find('academic/kelas', { nama_kelas: kelas }), kelas) : null
          const isClosed = records.get('academic/kelas', kelas_id)?.is_active === false
          const place = {
            guru_id: teacherMeant(records, guru, nip),
            mapel_id: subjectMeant(records, mapel, kode_mapel, records.get('academic/kelas', kelas_id)?.tingkat),
            kelas_id,
            jurusan_id: jurusan && !kelas ? only(records.find('academic/jurusan', { nama: jurusan }), jurusan) : null,
          }
          const [known] = assignmentsAt(records, place)
          // The list of the semester before still has it, and would make its teachers' hours and decree too long.
          if (isClosed && !known) throw new Refusal(409, `Kelas ${kelas} sudah nonaktif.`)
          const jp = Number(total_jam)
          return {
            ...place,
            ...(jp && jp !== (known && hoursOf(records, known)) && { total_jam: jp }),
            // One unit alone is no sharing.
            ...(units?.includes(';') && readUnits(units.split(';'), records, known)),
          }
        },
      },
      actions: [
        action({
          method: 'post',
          path: `${path}/sync-from-jadwal`,
          who: `${right}.manage`,
          body: periodFields,
          run: syncFromTimetable,
        }),
        action({ method: 'post', path: `${path}/clear`, who: `${right}.manage`, body: periodFields, run: clear }),
        {
          method: 'get',
          path: `${path}/policy`,
          who: staff,
          run: ({ records }) => ({
            data: { ...policies, ...records.get('setting', 'guru-mapel') },
          }),
        },
        action({
          method: 'put',
          path: `${path}/policy`,
          who: `${right}.manage`,
          body: { kurikulum_lock_mid_semester_split: is.flag },
          run: ({ records, body }) => {
            const id = 'guru-mapel'
            const policy = { ...policies, ...records.get('setting', id), ...body, id }
            records.put('setting', policy)
            return { data: policy, message: 'Kebijakan disimpan.' }
          },
        }),
        {
          method: 'get',
          path: `${path}/units`,
          who: staff,
          run: (call) => {
            const { records, query } = call
            const wanted = ['tahun_pelajaran_id', 'semester_id', 'kelas_id', 'jurusan_id', 'mapel_id'] as const
            const match = Object.fromEntries(
              wanted.filter((field) => query[field]).map((field) => [field, query[field]]),
            )
            const rows = records
              .find(path, match)
              .flatMap(({ id }) => unitsOf(records, id))
              .filter(({ guru_id }) => !query.guru_id || guru_id === query.guru_id)
              .filter(({ is_active }) => !query.is_active || text(is_active) === query.is_active)
            return { data: rows.map((unit) => withHistory(call, unit)) }
          },
        },
        {
          method: 'get',
          path: `${path}/:id/units`,
          who: staff,
          run: (call) => {
            const { records, id } = call
            const guru_mapel = show(call, path, found(records.get(path, id)))
            const rule = { ...policies, ...records.get('setting', 'guru-mapel') }
            return {
              data: {
                guru_mapel,
                units: guru_mapel.UnitPengajaran,
                struktur_jp_per_minggu: plannedHours(records, guru_mapel),
                policy: { kurikulum_lock_mid_semester_split: rule.kurikulum_lock_mid_semester_split },
              },
            }
          },
        },
        action({ method: 'put', path: `${path}/:id/mode`, who: `${right}.manage`, body: splitting, run: setMode }),
        action({
          method: 'post',
          path: `${path}/:id/units/copy-to-classes`,
          who: `${right}.manage`,
          body: copying,
          run: copyUnits,
        }),
      ],
      fields: {
        ...periodFields,
        ...sharing,
        guru_id: is.id,
        mapel_id: is.id,
        kelas_id: is.id,
        jurusan_id: is.id,
        total_jam: is.number,
      },
      passing: ['units'],
      read: insiders,
      write: right,
      create: [`${right}.manage`, ...registrars],
      delete: [`${right}.manage`, ...registrars],
    }),
    { method: 'get', path: 'kurikulum/struktur/beban-guru', who: staff, run: (call) => ({ data: loads(call) }) },
  ],
  seeds: { cakrawala: { [path]: seedAssignments, [units]: seedSharedLessons } },
}

/** What the timetable teaches now, and what was taught in the semester before. */
function seedAssignments(school: Parameters<Seed>[0]): Doc[] {
  const now = taught(school.find(timetable))
  const semester = activeSemester(school)
  const before = school
    .find('academic/semester')
    .filter(({ tanggal_mulai }) => text(tanggal_mulai) < text(semester?.tanggal_mulai))
    .at(-1)
  const shared = now.find(({ mapel_id, kelas_id }) => mapel_id === 'K-PPLG' && kelas_id === 'xi-pplg-1')
  return [
    ...now.map((row) => (row === shared ? { ...row, id: 'tugas-kolaborasi', teaching_mode: 'COLLABORATION' } : row)),
    ...(before ? now : []).map((row) => ({
      ...row,
      id: `lalu-${row.id}`,
      semester_id: before!.id,
      tahun_pelajaran_id: before!.tahun_pelajaran_id,
    })),
  ]
}

/** One subject that two teachers share. */
function seedSharedLessons(school: Parameters<Seed>[0]): Doc[] {
  const assignment = school.get(path, 'tugas-kolaborasi')
  if (!assignment) return []
  const unit = (urutan: number, nama_unit: string, guru_id: unknown) => {
    const of = { guru_mapel_id: assignment.id, mapel_id: assignment.mapel_id }
    return {
      id: `unit-${urutan}`,
      urutan,
      nama_unit,
      guru_id,
      jp_alokasi: 8,
      target_sumatif_slot: `sumatif_${urutan}`,
      is_active: true,
      ...of,
    }
  }
  const [other] = school
    .find(path, { mapel_id: assignment.mapel_id })
    .filter((row) => row.guru_id !== assignment.guru_id)
  return [unit(1, 'Pemrograman Web', assignment.guru_id), unit(2, 'Basis Data', other?.guru_id)]
}
