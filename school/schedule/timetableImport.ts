/*
 * Brings a timetable export into the school in two requests. The first reads the uploaded file,
 * proposes a record for each entity and writes nothing; it hands the decoded text back, and the
 * second request sends that text again with the user's choices. The second resolves those choices
 * to records, creating what is wanted, then swaps the semester's earlier imported rows and
 * contracts for new ones. Rows entered by hand stay and keep their hours. A lesson row that comes
 * back unchanged keeps its identity, and one that doesn't is handed on as a former row.
 */
import { gradeNamed } from '../../src/students/promotion/years.ts'
import { keepClass } from '../academic/posts.ts'
import { subjectFor } from '../academic/subjects.ts'
import { action, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockHere } from '../engine/clock.ts'
import { isSameName } from '../engine/resource.ts'
import type { Doc, Records } from '../engine/store.ts'
import { cutInto } from './contracts.ts'
import { keepFormer } from './hours.ts'
import { announceTimetable } from './timetable.ts'
import { decodeXml, readTimetableFile, type TimetableFile } from './timetableFile.ts'

const path = 'academic/asc-importer'
const timetable = 'kurikulum/jadwal-kbm'
const contracts = 'academic/jadwal-kontrak-kbm'
const assignments = 'kurikulum/guru-mapel'
const units = 'kurikulum/unit-pengajaran'
const who = 'academic.schedules.manage'

/** Where a kind is kept, its name, and what tells namesakes apart. */
const masters = {
  teachers: ['academic/guru', 'nama_guru', 'nip'],
  classes: ['academic/kelas', 'nama_kelas', 'id'],
  subjects: ['academic/mapel', 'nama_mapel', 'kode_mapel'],
} as const

type Sort = keyof typeof masters

const namesOf = (records: Records, sort: Sort) =>
  (records.find(masters[sort][0]) as Doc[])
    .map((row) => ({ id: row.id, name: text(row[masters[sort][1]]), code: text(row[masters[sort][2]]) }))
    .sort((a, b) => a.name.localeCompare(b.name))

type Named = ReturnType<typeof namesOf>[number]

/**
 * Who bears a name. Of two such teachers, only the school can say which one is meant. A subject that majors keep apart has
 * the file's code.
 */
function bearersOf(known: Named[], sort: Sort, { name, code }: Pick<Named, 'name' | 'code'>) {
  // For two subjects "Basis Data" with codes OTHER and BD, a file code of BD picks the second. If
  // no code agrees, the first by name is taken. Only teachers are reported as unclear, since a
  // wrong guess would give somebody another person's lessons.
  const all = known.filter((one) => isSameName(one.name, name))
  const coded = sort === 'subjects' && all.find((one) => !!code && isSameName(one.code, code))
  return { first: coded || all[0], isUnclear: sort === 'teachers' && all.length > 1 }
}

/** To choose from: namesakes are told apart by their numbers or codes. */
function toChoose(records: Records, sort: Sort) {
  const known = namesOf(records, sort)
  return known.map(({ id, name, code }) => {
    // Two teachers of one name with numbers 111 and 222 are shown as "Name (111)" and "Name
    // (222)". A name that nobody shares stays bare.
    const isShared = known.some((one) => one.id !== id && isSameName(one.name, name))
    return { id, name: isShared && code ? `${name} (${code})` : name }
  })
}

function analyze({ records, files: { file } }: Call) {
  if (!file) throw new Refusal(422, 'Berkas XML wajib diunggah.')
  const xml_content = decodeXml(file.bytes)
  const read = readTimetableFile(xml_content)
  function entities(sort: Sort) {
    const known = namesOf(records, sort)
    return read[sort].map((entity) => {
      const { first, isUnclear } = bearersOf(known, sort, entity)
      // An unclear teacher is shown as unmatched, so that the user has to choose, although a first
      // bearer was found.
      const match = isUnclear ? undefined : first
      // The lists in a lesson bear the same names as the kinds, so one lookup serves teachers,
      // classes and subjects.
      const lessons = read.lessons.filter((lesson) => lesson[sort].includes(entity.asc_id))
      // A subject the school doesn't know may be one of its teaching units. Then the unit's
      // subject is suggested as the parent, for the choice UNIT_OF_PARENT.
      const unit =
        sort === 'subjects' && !match && records.find(units).find((one) => isSameName(one.nama_unit, entity.name))
      return {
        ...entity,
        matched_db_id: match?.id ?? null,
        matched_db_name: match?.name ?? null,
        match_status: match ? 'EXACT_MATCH' : 'NEW',
        total_jp: lessons.reduce((sum, { hours }) => sum + hours.length, 0),
        total_lessons: lessons.length,
        ...(unit && { suggested_parent_mapel_id: unit.mapel_id, suggested_unit_name: unit.nama_unit }),
      }
    })
  }
  const db_classes = namesOf(records, 'classes').map(({ id, name }) => {
    const { tingkat, is_active, jurusan_id } = records.get('academic/kelas', id)!
    const jurusan = records.get('academic/jurusan', jurusan_id)
    const total_siswa_aktif = records.find('academic/siswa', { kelas_id: id, status: 'AKTIF' }).length
    return {
      id,
      name,
      nama_kelas: name,
      tingkat,
      is_active,
      total_siswa_aktif,
      jurusan_kode: jurusan?.kode,
      jurusan_nama: jurusan?.nama,
    }
  })
  return {
    data: {
      filename: file.name,
      xml_content,
      summary: { total_lessons: read.lessons.length },
      teachers: entities('teachers'),
      classes: entities('classes'),
      subjects: entities('subjects'),
      db_teachers: toChoose(records, 'teachers'),
      db_classes,
      db_subjects: toChoose(records, 'subjects'),
    },
  }
}

const mappings = required(
  is.list(
    is.object({
      ...texts('asc_id', 'unit_name'),
      target_id: is.id,
      action: is.oneOf('MATCH', 'CREATE', 'IGNORE', 'UNIT_OF_PARENT'),
    }),
  ),
)

const fields = {
  tahun_pelajaran_id: required(is.id),
  semester_id: required(is.id),
  xml_content: required(is.text, 'Isi berkas XML tidak ada.'),
  teacher_mappings: mappings,
  class_mappings: mappings,
  subject_mappings: mappings,
}

type Import = CallWith<typeof fields>

function create(records: Records, sort: Sort, name: string, code: string) {
  const id = crypto.randomUUID()
  if (sort === 'teachers') records.put('academic/guru', { id, nama_guru: name, jenis_ptk: 'PENDIDIK' })
  if (sort === 'subjects') {
    // A code that is already taken is left out, so that two subjects never come to share it
    // through an import.
    const kode_mapel = records.find('academic/mapel', { kode_mapel: code }).length ? '' : code
    records.put('academic/mapel', { id, nama_mapel: name, kode_mapel, tingkat: null, kelompok: 'MATA PELAJARAN UMUM' })
  }
  if (sort === 'classes') {
    // "XI-AKL 1" gives XI, AKL and 1, so a major whose code is AKL is found. Comparing whole words
    // keeps a short code from matching inside a longer one. A class without a known major is still
    // created, but one without a recognisable grade is refused.
    const words = name.toUpperCase().split(/[\s-]+/)
    const tingkat = gradeNamed(name)
    if (!tingkat) throw new Refusal(422, `Tingkat kelas "${name}" tidak dikenali. Arahkan ke rombel yang ada.`)
    const jurusan_id = records.find('academic/jurusan').find(({ kode }) => words.includes(text(kode)))?.id ?? null
    const kelas = { id, nama_kelas: name, tingkat, jurusan_id, is_active: true }
    records.put('academic/kelas', kelas)
    keepClass(records, kelas)
  }
  return id
}

/** The school's record for each entity of the file that is not ignored. */
function resolve(records: Records, read: TimetableFile, sort: Sort, chosen: Import['body']['class_mappings']) {
  const targets = new Map<string, { id: string; unit?: string }>()
  let created = 0
  for (const { asc_id, name, code } of read[sort]) {
    // An entity that the request doesn't mention is treated as ignored.
    const { action: choice = 'IGNORE', target_id, unit_name } = chosen.find((one) => one.asc_id === asc_id) ?? {}
    if (choice === 'IGNORE') continue
    // The names are read again for each entity, because an earlier round may have created one. Two
    // entities of the same name thus end in one record, and only the first adds to the count.
    const all = namesOf(records, sort)
    const { first, isUnclear } = bearersOf(all, sort, { name, code })
    if (choice === 'CREATE' && isUnclear)
      throw new Refusal(409, `"${name}" adalah nama beberapa guru. Pilih gurunya pada daftar pemetaan.`)
    // CREATE means "use the bearer of this name, or make one", which is why a repeated import
    // creates nothing twice. The other choices need a target that exists among records of this
    // kind.
    const known = choice === 'CREATE' ? first : all.find(({ id }) => id === target_id)
    if (!known && choice !== 'CREATE') throw new Refusal(422, `Tujuan untuk "${name}" tidak ditemukan di sekolah ini.`)
    if (!known) created += 1
    // A blank unit name falls back to the entity's name in the file.
    const unit = choice === 'UNIT_OF_PARENT' ? unit_name?.trim() || name : undefined
    targets.set(asc_id, { id: known?.id ?? create(records, sort, name, code), unit })
  }
  return { targets, created }
}

/** The file knows one subject, where the school may keep one for each grade. */
function inGradeOf(records: Records, kelas_id: string, mapel_id: string) {
  const [mapel, kelas] = [records.get('academic/mapel', mapel_id), records.get('academic/kelas', kelas_id)]
  // A subject without a grade fits every class. One of another grade is exchanged for its namesake
  // in the class's grade, and stays as it is if there is none.
  if (!mapel?.tingkat || mapel.tingkat === kelas?.tingkat) return mapel_id
  return subjectFor(records, mapel.nama_mapel, kelas?.tingkat)?.id ?? mapel_id
}

type Teaching = Record<'kelas_id' | 'mapel_id' | 'semester_id' | 'tahun_pelajaran_id' | 'guru_id', string>

/** A unit belongs to the class's assignment of its subject, which is shared from then on. */
function unitId(records: Records, teaching: Teaching, nama_unit: string, jp_alokasi: number) {
  const { kelas_id, mapel_id, semester_id, guru_id } = teaching
  // The teacher is not part of the search, so units of several teachers in one class and subject
  // gather under the same assignment. A new assignment takes the teacher who comes first.
  const assignment = records.find(assignments, { kelas_id, mapel_id, semester_id })[0] ?? {
    ...teaching,
    id: crypto.randomUUID(),
  }
  records.put(assignments, { ...assignment, teaching_mode: 'COLLABORATION' })
  const others = records.find(units, { guru_mapel_id: assignment.id })
  // The same unit name under another teacher is a different unit. A known one keeps its allotted
  // hours and its position; a new one is placed after the others, so the third gets 3.
  const known = others.find((unit) => isSameName(unit.nama_unit, nama_unit) && unit.guru_id === guru_id)
  const unit = known ?? { id: crypto.randomUUID(), nama_unit, guru_id, jp_alokasi, urutan: others.length + 1 }
  records.put(units, { ...unit, is_active: true, mapel_id, guru_mapel_id: assignment.id })
  return unit.id
}

function execute(call: Import) {
  const { records, body } = call
  const { tahun_pelajaran_id, semester_id } = body
  // An unknown semester yields undefined and is refused here as well.
  if (records.get('academic/semester', semester_id)?.tahun_pelajaran_id !== tahun_pelajaran_id) {
    throw new Refusal(422, 'Semester tidak termasuk tahun pelajaran yang dipilih.')
  }
  const read = readTimetableFile(body.xml_content)
  // All choices are resolved before any lesson is removed. Teachers, classes and subjects created
  // here must exist by the time the rows refer to them.
  const teachers = resolve(records, read, 'teachers', body.teacher_mappings)
  const classes = resolve(records, read, 'classes', body.class_mappings)
  const subjects = resolve(records, read, 'subjects', body.subject_mappings)

  // Only imported rows carry the id of a lesson in the file. Rows without one were entered by hand
  // and are not touched.
  const replaced = records.find(timetable, { semester_id }).filter(({ asc_id }) => asc_id)
  // What the new file leaves as it was keeps its id, and with it its history, its substitute and its teaching unit.
  const placeOf = (row: Record<string, unknown>) =>
    [row.kelas_id, row.hari, row.slot_index, row.mapel_id, row.guru_id].join()
  // The key leaves out the room and the file's lesson id, so a lesson that merely changes rooms
  // still counts as the same one.
  const before = new Map(replaced.map((row) => [placeOf(row), row]))
  for (const { id } of replaced) records.remove(timetable, id)
  for (const { id, asc_id } of records.find(contracts, { semester_id })) if (asc_id) records.remove(contracts, id)
  // This must follow the removal above: what is left in the semester now is the manual rows. Their
  // key has neither subject nor teacher, because a manual row holds its hour for the whole class.
  const manual = new Set(
    records.find(timetable, { semester_id }).map((row) => `${row.kelas_id} ${row.hari} ${row.slot_index}`),
  )

  // Two groups of the file may be one class here.
  const placed = new Set<string>()
  const summary = { jadwal_created: 0, jadwal_replaced: replaced.length, jadwal_skipped: 0, kontrak_created: 0 }
  for (const { id: asc_id, hours: all, length, ...lesson } of read.lessons) {
    const subject = subjects.targets.get(lesson.subjects[0]!)
    if (!subject) continue
    // A lesson for which the file names no teacher is placed once with none. If it names teachers
    // and all of them are ignored, the list is empty and the lesson is not placed.
    const guruIds = lesson.teachers.length
      ? lesson.teachers.flatMap((id) => teachers.targets.get(id)?.id ?? [])
      : [null]
    const kelasIds = [...new Set(lesson.classes.flatMap((id) => classes.targets.get(id)?.id ?? []))]
    // Each class is paired with each teacher: two classes with two teachers make four contracts,
    // each with rows of its own.
    for (const of of kelasIds.flatMap((kelas_id) => guruIds.map((guru_id) => ({ kelas_id, guru_id })))) {
      const { kelas_id, guru_id } = of
      const teaching = { ...of, mapel_id: inGradeOf(records, kelas_id, subject.id), tahun_pelajaran_id, semester_id }
      // An hour already placed for the same class, subject and teacher is dropped, even if it
      // comes from another lesson of the file. Without this, two groups mapped to one class would
      // count their shared hours twice.
      const hours = all.filter((hour) => !placed.has(placeOf({ ...teaching, ...hour })))
      if (!hours.length) continue
      for (const hour of hours) placed.add(placeOf({ ...teaching, ...hour }))
      const unit_pengajaran_id =
        subject.unit && guru_id ? unitId(records, { ...teaching, guru_id }, subject.unit, hours.length) : null
      // The list can't be empty here, which matters because every() would be true for an empty
      // one. A single hour outside slot 0 makes it an ordinary lesson.
      const is_pembiasaan = hours.every(({ slot_index }) => slot_index === 0)
      // The contract covers all the hours, including those a manual row blocks. With four hours
      // and one blocked, the contract is cut from 4, while the summary counts 3 created and 1
      // skipped.
      records.put(contracts, {
        id: crypto.randomUUID(),
        asc_id,
        ...teaching,
        ...cutInto(hours.length, length),
        is_pembiasaan,
      })
      const free = hours.filter(({ hari, slot_index }) => !manual.has(`${kelas_id} ${hari} ${slot_index}`))
      for (const hour of free) {
        // The unit is added only if there is one. An empty value here would overwrite the unit
        // that an unchanged row brings along from before.
        const row = { ...teaching, ...hour, asc_id, ...(unit_pengajaran_id && { unit_pengajaran_id }) }
        // The old row comes first and the new values go over it. The id, the start and whatever
        // else the import doesn't set therefore survive, while a lesson new to its place gets a
        // fresh id and starts now.
        records.put(timetable, {
          ...(before.get(placeOf(row)) ?? { id: crypto.randomUUID(), sejak: clockHere(), unit_pengajaran_id: null }),
          ...row,
          jenis_kegiatan: is_pembiasaan ? 'PEMBIASAAN' : 'KBM',
        })
      }
      summary.kontrak_created += 1
      summary.jadwal_created += free.length
      summary.jadwal_skipped += hours.length - free.length
    }
  }
  // Only after the loop is it known which old rows were put back under their id. The rest have
  // left the timetable and are kept as former ones.
  for (const row of replaced) if (!records.get(timetable, row.id)) keepFormer(records, row)
  // This is known only after the old rows are gone, so keeping them depends on a refused request
  // leaving no writes behind.
  if (!summary.kontrak_created) throw new Refusal(422, 'Tidak ada pelajaran untuk diimpor: semuanya diabaikan.')
  announceTimetable(call)
  const created = {
    teachers_created: teachers.created,
    classes_created: classes.created,
    subjects_created: subjects.created,
  }
  return { data: { summary: { ...summary, ...created } } }
}

/**
 * The first action takes an uploaded file and so runs without a field check, while the second has
 * its body checked against the fields. Both ask for the same permission.
 */
export const timetableImport: Family = {
  actions: [
    { method: 'post', path: `${path}/analyze`, who, run: analyze },
    action({ method: 'post', path: `${path}/execute`, who, body: fields, run: execute }),
  ],
}
