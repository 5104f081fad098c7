/*
 * Stores floor plans as lists of boxes, and offers the same reading, creating and redrawing
 * actions under two paths with different writers. Both paths work on one kind of record, so a plan
 * made under one shows up under the other. The seeds draw the campus floor by floor from fixed
 * tables, and lay out an exam plan from the classes in attendance.
 */
import { CANVAS, type DenahNode } from '../../src/facilities/plan/records.ts'
import { attended } from '../academic/classes.ts'
import { signedIn, type Who } from '../engine/access.ts'
import { action, found, Refusal, type Action, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Row, Seed } from '../engine/store.ts'
import { committee } from '../exams/access.ts'
import { stockKeepers } from './stock.ts'

const kind = 'sarpras/denah'

/** Room for a picture that could not be uploaded and travels in the plan. */
const LIMIT = 10 * 1024 * 1024

/**
 * The limit is measured on the whole list as JSON text, in characters. Creating and redrawing both
 * pass through here before they store, so a plan that is too large changes nothing. A missing list
 * becomes an empty plan.
 */
function boxesOf(elements: unknown[] = []) {
  if (JSON.stringify(elements).length > LIMIT) throw new Refusal(413, 'Ukuran denah maksimal 10 MB.')
  return elements as DenahNode[]
}

/** The facilities staff and the exam committee each have a path of their own to the same plans. */
const addresses = (path: string, writers: Who): Action[] => [
  { method: 'get', path, who: signedIn, run: ({ records }) => ({ data: records.find(kind) }) },
  action({
    method: 'post',
    path,
    who: writers,
    body: {
      nama_denah: required(is.text, 'Nama denah wajib diisi.'),
      tipe: is.oneOf('EVENT_UJIAN', 'MASTER_SARPRAS'),
      lantai: is.number,
      gedung: is.text,
      canvas_width: is.number,
      canvas_height: is.number,
      elements: is.list(is.json),
    },
    run: ({ records, body }) => {
      const { tipe = 'MASTER_SARPRAS', lantai, elements } = body
      // Later entries win: sizes sent in the body replace those of `CANVAS`, while the id and the
      // active flag cannot be set by the sender. `??` keeps floor 0, the ground floor, which `||`
      // would turn into 1.
      const plan = {
        ...CANVAS,
        ...body,
        id: crypto.randomUUID(),
        tipe,
        lantai: lantai ?? 1,
        is_active: true,
        elements: boxesOf(elements),
      }
      records.put(kind, plan)
      return { data: plan }
    },
  }),
  action({
    method: 'put',
    path: `${path}/:id`,
    who: writers,
    body: { elements: required(is.list(is.json), 'Isi denah wajib dikirim.') },
    run: ({ records, id, body }) => {
      // Redrawing replaces the whole list of boxes and leaves name, type and floor as they were. A
      // box left out of the request is gone.
      const plan = { ...found(records.get(kind, id)), elements: boxesOf(body.elements) }
      records.put(kind, plan)
      return { data: plan }
    },
  }),
]

type Box = [label: string, kind: string, x: number, y: number, width: number, height: number, sub?: string]

/**
 * Ids come from the position in the list, so they are unique within one plan but repeat between
 * floors.
 */
const drawn = (boxes: Box[]): DenahNode[] =>
  boxes.map(([label_utama, kategori_ruang, x, y, width, height, label_sub], n) => {
    return { id: `node-${n + 1}`, x, y, width, height, rotation: 0, label_utama, label_sub, kategori_ruang }
  })

/**
 * Shared by the floors, which leave y 180 to 220 free for it. It ends at x 820 (60 + 760), and the
 * stairs begin at 840.
 */
const corridor: Box = ['SELASAR', 'KORIDOR', 60, 180, 760, 40]
const stairs: Box = ['TANGGA', 'KORIDOR', 840, 160, 100, 80]

/**
 * Keys are floor numbers, with -1 for the basement. A floor added to the list in `seedPlans` needs
 * its boxes here, as the lookup there takes them for granted.
 */
const floors: Record<number, Box[]> = {
  [-1]: [
    ['GUDANG', 'LAINNYA', 60, 60, 300, 100, 'Sarana & Prasarana'],
    ['PARKIR', 'LAPANGAN', 380, 60, 440, 100],
    corridor,
    stairs,
  ],
  0: [
    ['BENGKEL', 'LAB', 60, 60, 280, 100, 'Otomotif'],
    ['DAPUR', 'LAB', 360, 60, 220, 100, 'Praktik Kuliner'],
    ['KANTIN', 'LAINNYA', 600, 60, 220, 100],
    corridor,
    stairs,
    ['LAPANGAN UTAMA', 'LAPANGAN', 60, 240, 520, 220, 'Upacara & Olahraga'],
    ['MUSHOLA', 'LAINNYA', 600, 240, 220, 120],
  ],
  1: [
    ['RUANG GURU', 'KANTOR', 60, 60, 240, 100, 'Kantor Pengajar'],
    ['TATA USAHA', 'KANTOR', 320, 60, 200, 100, 'Administrasi'],
    ['PERPUSTAKAAN', 'PERPUSTAKAAN', 540, 60, 280, 100, 'Ruang Baca & Arsip'],
    corridor,
    stairs,
    ['AULA', 'LAINNYA', 60, 240, 460, 180],
    ['UKS', 'LAINNYA', 540, 240, 140, 80],
    ['TOILET', 'TOILET', 700, 240, 120, 80, 'Pria & Wanita'],
  ],
  2: [
    ['LAB KOMPUTER 1', 'LAB', 60, 60, 300, 100, 'Server & Lab CBT'],
    ['LAB KOMPUTER 2', 'LAB', 380, 60, 300, 100],
    ['TOILET', 'TOILET', 700, 60, 120, 100],
    corridor,
    stairs,
  ],
}

const seedPlans: Seed<typeof kind> = (school) => {
  const plan = { ...CANVAS, is_active: true, gedung: 'Gedung Utama' }
  // The id is the floor plus one, which keeps it from going negative: the basement is `denah-0`
  // and floor 1 is `denah-2`. Floors without a name of their own fall back to `Lantai` and the
  // number.
  const campus = [1, 2, 0, -1].map((lantai): Row<typeof kind> => {
    const nama_denah = `Gedung Utama ${{ 0: 'Lantai Dasar', [-1]: 'Bawah Tanah' }[lantai] ?? `Lantai ${lantai}`}`
    return {
      ...plan,
      id: `denah-${lantai + 1}`,
      nama_denah,
      tipe: 'MASTER_SARPRAS',
      lantai,
      elements: drawn(floors[lantai]!),
    }
  })
  // Sorted by level as a number, then by class name, so room numbers follow that order. `toSorted`
  // leaves the list from `attended` untouched.
  const rooms = attended(school)
    .toSorted((a, b) => Number(a.tingkat) - Number(b.tingkat) || a.nama_kelas.localeCompare(b.nama_kelas))
    .map(({ id, nama_kelas, tingkat }, n): DenahNode => {
      // Eight rooms stand in a row. The class at n = 17 gets number 18 and row 2, so x is 60 + 1 *
      // 120 = 180 and y is 60 + 160 + 60 = 280. The extra 60 from row 2 on leaves space for the
      // corridor at y 220 to 260.
      const [number, row] = [String(n + 1).padStart(2, '0'), Math.floor(n / 8)]
      const place = {
        x: 60 + (n % 8) * 120,
        y: 60 + row * 80 + (row < 2 ? 0 : 60),
        width: 100,
        height: 60,
        rotation: 0,
      }
      const labels = { label_utama: `R.${number}`, label_sub: nama_kelas, catatan: `Ruang ${number}` }
      return {
        id: `node-${id}`,
        ...place,
        ...labels,
        kategori_ruang: 'RUANG_UJIAN',
        kelas_id: id,
        tingkat: Number(tingkat),
      }
    })
  // The corridor's 940 matches a full row, which ends at 60 + 7 * 120 + 100 = 1000. Rooms take
  // their ids from the class, the corridor from its position.
  const elements = [...rooms, ...drawn([['KORIDOR UTAMA', 'KORIDOR', 60, 220, 940, 40]])]
  const exam = { id: 'denah-ujian', nama_denah: 'Denah Ruang Ujian', gedung: 'Gedung Kelas', lantai: 1, elements }
  return [...campus, { ...plan, ...exam, tipe: 'EVENT_UJIAN' }]
}

export const plans: Family = {
  actions: [...addresses(kind, stockKeepers), ...addresses('cbt/denah', committee)],
  seeds: { cakrawala: { [kind]: seedPlans } },
}
