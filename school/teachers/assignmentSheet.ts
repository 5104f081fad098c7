// The teaching assignments as a spreadsheet, which names teachers, subjects and classes by their names.
import { activeSemester } from '../academic/periods.ts'
import { Refusal, text } from '../engine/action.ts'
import type { Sheet } from '../engine/sheet.ts'
import type { Doc, Records } from '../engine/store.ts'
import { hoursOf } from './load.ts'
import { unitsOf } from './units.ts'

const path = 'kurikulum/guru-mapel'

/** Who teaches a subject does so once in each class, major or school. */
export const assignmentsAt = (records: Records, place: Record<string, unknown>) => {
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

export const assignmentSheet: Sheet<typeof path> = {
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
}
