/*
 * Pairs each exam room with one class and lets classes be moved between rooms. Default rows are
 * numbered from the sorted active classes, and the edits work on such rows without changing them
 * in place. The edits go through `withOccupant`, so row order, room codes and room names hold
 * while class details travel. Those details are rebuilt from the class record or copied from
 * another row.
 */
import { groupBy } from '@/core/groups'
import { filterActiveKelas } from '@/exams/exam-kinds/rules'
import type { RoomMapObject, RoomMapping } from '@/exams/rules'

type Names<Key extends string> = Partial<Record<Key, string | null>>

export type PlannedKelas = Names<'nama_kelas' | 'nama' | 'jurusan_id' | 'kode_jurusan' | 'nama_jurusan' | 'status'> & {
  id: string
  tingkat?: number | string | null
  kapasitas?: number | null
  is_active?: boolean
  Jurusan?:
    | (Names<'kode' | 'singkatan' | 'kode_jurusan' | 'nama' | 'nama_jurusan'> & {
        ProgramKeahlian?: Names<'kode' | 'singkatan' | 'nama'> | null
      })
    | null
}

type Occupant = Omit<RoomMapping, 'slot_ruang' | 'nama_ruang'>

/** What a room's row says of its class. `known` fills the gaps of the record. */
export function occupantOf(
  kelas: PlannedKelas,
  known: Pick<Occupant, 'nama_kelas' | 'tingkat'> & Partial<Occupant>,
): Occupant {
  const major = kelas.Jurusan
  const programme = major?.ProgramKeahlian
  // An empty string counts as missing here too, so the next name is tried; the class's own code
  // comes first.
  const kode_jurusan =
    kelas.kode_jurusan ||
    major?.kode ||
    major?.singkatan ||
    programme?.kode ||
    programme?.singkatan ||
    major?.kode_jurusan ||
    ''
  // A grade that is no number falls back as well: `Number('XI')` is NaN, so `known.tingkat` is
  // used. A capacity of 0 does the same, down to 36.
  return {
    kelas_id: kelas.id,
    nama_kelas: kelas.nama_kelas || kelas.nama || known.nama_kelas,
    tingkat: Number(kelas.tingkat) || known.tingkat,
    jurusan_id: kelas.jurusan_id,
    kode_jurusan,
    nama_jurusan:
      kelas.nama_jurusan || major?.nama || major?.nama_jurusan || programme?.nama || major?.singkatan || kode_jurusan,
    kapasitas: kelas.kapasitas || known.kapasitas || 36,
  }
}

/** Rooms stay where they are: only classes move. */
const withOccupant = ({ slot_ruang, nama_ruang }: RoomMapping, occupant: Occupant): RoomMapping => ({
  ...occupant,
  slot_ruang,
  nama_ruang,
})

export function buildDefaultRoomMappings(classes?: PlannedKelas[] | null, prefix = 'R.'): RoomMapping[] {
  const majorOf = ({ Jurusan }: PlannedKelas) => Jurusan?.kode_jurusan || Jurusan?.nama_jurusan || ''
  const nameOf = ({ nama_kelas, nama }: PlannedKelas) => nama_kelas || nama || ''
  // Room numbers follow this order. A grade that is no number counts as 0 and comes first.
  const active = filterActiveKelas(classes ?? []).sort(
    (a, b) =>
      (Number(a.tingkat) || 0) - (Number(b.tingkat) || 0) ||
      majorOf(a).localeCompare(majorOf(b)) ||
      nameOf(a).localeCompare(nameOf(b)),
  )
  return active.map((kelas, place) => {
    // 99 classes give 01 to 99, 100 give 001 to 100, so codes of one list sort as text.
    const number = String(place + 1).padStart(active.length > 99 ? 3 : 2, '0')
    const occupant = occupantOf(kelas, { nama_kelas: `Kelas ${place + 1}`, tingkat: 10 })
    return { ...occupant, slot_ruang: prefix + number, nama_ruang: `Ruang ${number}` }
  })
}

/** A class that had a room changes places with this room's. Otherwise this room's class is left without one. */
export function assignClassToRoomSlot(rows: RoomMapping[], roomCode: string, kelasId: string, classes: PlannedKelas[]) {
  const target = rows.find(({ slot_ruang }) => slot_ruang === roomCode)
  if (!target || target.kelas_id === kelasId) return rows
  const former = rows.find(({ kelas_id }) => kelas_id === kelasId)
  // `before` is the row that the class leaves; it supplies the details when `classes` has no
  // record of it.
  const seat = (room: RoomMapping, id: string, before?: RoomMapping) => {
    const record = classes.find((kelas) => kelas.id === id)
    return withOccupant(room, record ? occupantOf(record, room) : (before ?? occupantOf({ id }, room)))
  }
  // Both seats are worked out from the old rows, so neither overwrites the other: with A in R.01
  // and B in R.02, putting B in R.01 puts A in R.02.
  return rows.map((row) =>
    row === target ? seat(row, kelasId, former) : row === former ? seat(row, target.kelas_id, target) : row,
  )
}

export function moveRoomMapping(rows: RoomMapping[], index: number, direction: string) {
  // Whatever is not 'UP' moves down. Past either end there is no neighbour, and the rows come back
  // unchanged.
  const [row, neighbour] = [rows[index], rows[index + (direction === 'UP' ? -1 : 1)]]
  if (!row || !neighbour) return rows
  return rows.map((one) =>
    one === row ? withOccupant(row, neighbour) : one === neighbour ? withOccupant(neighbour, row) : one,
  )
}

/** A class that two people have moved stays where it is `mine`. Its other room goes to the class that lost its own. */
export function settleTwins(rows: RoomMapping[], mine: RoomMapping[], classes: PlannedKelas[]) {
  const homeless = classes.filter(({ id }) => !rows.some(({ kelas_id }) => kelas_id === id))
  return rows.map((row) => {
    const isTwin = rows.some((other) => other !== row && other.kelas_id === row.kelas_id)
    const isMine = mine.some((own) => own.kelas_id === row.kelas_id && own.slot_ruang === row.slot_ruang)
    // `shift` runs last, so a homeless class is used up only by a row that takes it. Once none are
    // left, the twin stays.
    const kelas = isTwin && !isMine && homeless.shift()
    return kelas ? withOccupant(row, occupantOf(kelas, row)) : row
  })
}

export const groupByTingkat = <Row extends { tingkat: number }>(rows: Row[]) => groupBy(rows, (row) => row.tingkat)

/**
 * Keyed by class: of two rows with the same class, the later one's room wins.
 */
export const roomMapOf = (rows: RoomMapping[]): RoomMapObject =>
  Object.fromEntries(rows.map(({ kelas_id, slot_ruang, nama_ruang }) => [kelas_id, { slot_ruang, nama_ruang }]))
