/*
 * Builds the demonstration stock: categories, catalogue, assets, loans and repairs. Dates are
 * counted back from today, so the loans and repairs keep their age whenever the data is made. The
 * tables refer to one another by short keys, such as `aset-` followed by a tool's id, so renaming
 * a tool means changing its loans and repairs too. Conditions of the tools have to agree with the
 * repairs at the end.
 */
import type { AssetCondition, LoanStatus } from '../../src/facilities/rules.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'

/**
 * The keys become the category ids, and `Tool` accepts no others.
 */
const categories = {
  elektronik: 'Peralatan Elektronik',
  jaringan: 'Perangkat Jaringan & Server',
  mebel: 'Mebel & Furniture',
  praktik: 'Alat Kerja & Praktik',
  olahraga: 'Olahraga & Seni',
}

export const seedCategories = () => Object.entries(categories).map(([id, nama]) => ({ id, nama }))

export const seedCatalog = (): Row<'sarpras/catalog'>[] =>
  [
    [
      'Router MikroTik RB750Gr3',
      'MikroTik',
      'Jurusan: TKJ - Perangkat Jaringan & Server',
      'Lima port gigabit, untuk praktik routing',
    ],
    ['Switch 24 Port', 'TP-Link', 'Jurusan: TKJ - Perangkat Jaringan & Server', 'Gigabit, dapat dipasang di rak'],
    ['Tang Crimping RJ45', '', 'Jurusan: TKJ - Alat Kerja & Praktik', 'Untuk konektor RJ45 dan RJ11'],
    ['Meja Siswa', '', 'Umum: Mebel & Furniture', 'Rangka besi, alas kayu lapis'],
    ['Bola Voli', 'Mikasa', 'Umum: Olahraga & Seni', 'Ukuran 5'],
    ['Tempat Sampah Pilah', '', 'Umum: Fasilitas & Kebersihan', 'Tiga wadah, 50 liter'],
  ].map(([nama = '', brand, category_name, deskripsi], n) => {
    // What can be lent is read from the name: the student desk and the waste bin are not, the rest
    // are. The match heeds capitals.
    return { id: `katalog-${n + 1}`, nama, brand, category_name, deskripsi, is_loanable: !/Meja|Sampah/.test(nama) }
  })

/**
 * `room` is the number in a location's id, so 4 stands for `ruang-4`. A tool without a condition
 * is BAIK.
 */
type Tool = [
  id: string,
  nama: string,
  category: keyof typeof categories,
  room: number,
  units: number,
  kondisi?: AssetCondition,
]

/** What may be borrowed. */
const tools: Tool[] = [
  ['proyektor', 'Proyektor Portabel', 'elektronik', 1, 4],
  ['kamera', 'Kamera DSLR', 'elektronik', 3, 1],
  ['laptop', 'Laptop Guru', 'elektronik', 1, 6],
  ['speaker', 'Speaker Aktif dengan Mikrofon Nirkabel', 'elektronik', 7, 2],
  ['router', 'Router MikroTik RB750Gr3', 'jaringan', 3, 12],
  ['multimeter', 'Multimeter Digital', 'praktik', 4, 10],
  ['torsi', 'Kunci Torsi', 'praktik', 4, 3],
  ['bola', 'Bola Voli', 'olahraga', 7, 8],
  ['kompresor', 'Kompresor Udara', 'praktik', 4, 1, 'PERBAIKAN'],
  ['mixer', 'Mixer Adonan 10 Liter', 'praktik', 5, 1, 'PERBAIKAN'],
  ['bor', 'Bor Tangan Listrik', 'praktik', 4, 1, 'RUSAK'],
  ['tripod', 'Tripod Kamera', 'elektronik', 3, 1, 'HILANG'],
]

const furniture = [
  ['Meja Siswa', 18],
  ['Kursi Siswa', 36],
  ['Papan Tulis', 1],
] as const

/**
 * Takes a position counted from zero: 0 gives 001 and 107 gives 108.
 */
const padded = (n: number) => String(n + 1).padStart(3, '0')

export const seedAssets: Seed<'sarpras/assets'> = (school) => {
  // Spread first below, so that what follows can replace it, as the tools do with `is_loanable`.
  const usual = {
    kondisi: 'BAIK',
    is_loanable: false,
    sumber_dana: 'BOS_REGULER',
    purchase_date: addDays(today(), -500),
  } as const
  const lent = tools.map(([id, nama, category_id, room, jumlah, kondisi = 'BAIK'], n) => {
    // The shift puts four tools on one order number: positions 0 to 3 get 7001 and 4 to 7 get
    // 7002.
    const numbers = {
      kode: `ALT-${padded(n)}`,
      serial_number: `SN-${48_200 + n * 37}`,
      nomor_pesanan: `PO-SIPLAH-${7001 + (n >> 2)}`,
    }
    return {
      ...usual,
      ...numbers,
      id: `aset-${id}`,
      nama,
      category_id,
      location_id: `ruang-${room}`,
      jumlah,
      kondisi,
      is_loanable: true,
    }
  })
  // More than a hundred in one room, each under a number of its own.
  const computers = Array.from({ length: 108 }, (_, n): Row<'sarpras/assets'> => {
    // Three assets in a row share a number: positions 0, 1 and 2 are Komputer, Monitor and UPS 01,
    // and the last, 107, is UPS 36.
    const nama = `${['Komputer', 'Monitor', 'UPS'][n % 3]} Siswa ${padded(Math.floor(n / 3)).slice(1)}`
    // Positions 40 and 81 come out broken, the rest good.
    const place = {
      category_id: 'elektronik',
      location_id: 'x-pplg-1',
      kondisi: n % 41 === 40 ? 'RUSAK' : 'BAIK',
    } as const
    return { ...usual, ...place, id: `aset-pc-${padded(n)}`, kode: `PPLG-${padded(n)}`, nama, jumlah: 1 }
  })
  // Furniture is kept as batches, with the class's own id as its location, which works because
  // classes count as places.
  const inClasses = school.find('academic/kelas', { is_active: true }).flatMap(({ id }, room) =>
    furniture.map(([nama, jumlah], n) => {
      return {
        ...usual,
        id: `aset-${id}-${n}`,
        kode: `KLS-${padded(room)}-${n + 1}`,
        nama,
        jumlah,
        category_id: 'mebel',
        location_id: id,
      }
    }),
  )
  return [...lent, ...computers, ...inClasses]
}

type Loan = [tool: string, borrower: string, status: LoanStatus, daysAgo: number, length: number]

/**
 * The laptop shows a late loan: taken 9 days ago for 4, it was due 5 days ago, so it is listed as
 * OVERDUE. The other ACTIVE loans are due in 3 and 4 days.
 */
const loans: Loan[] = [
  ['proyektor', 'guru', 'PENDING', 0, 2],
  ['bola', 'siswa', 'PENDING', 1, 3],
  ['speaker', 'kesiswaan', 'APPROVED', 1, 4],
  ['kamera', 'pembimbing', 'ACTIVE', 2, 5],
  ['multimeter', 'siswa', 'ACTIVE', 3, 7],
  ['laptop', 'guru', 'ACTIVE', 9, 4],
  ['torsi', 'kaprog', 'REJECTED', 12, 2],
]

export function seedLoans(): Row<'sarpras/loans'>[] {
  // The remainder by 8 stays within the first eight tools, which are in good condition. The newest
  // of these loans began 14 days ago and the oldest 14 + 59 * 11 = 663, enough to fill several
  // pages.
  const earlier = Array.from({ length: 60 }, (_, n): Loan => {
    return [tools[n % 8]![0], ['guru', 'walikelas', 'siswa', 'kaprog', 'piket'][n % 5]!, 'RETURNED', 14 + n * 11, 3]
  })
  return [...loans, ...earlier].map(([tool, peminjam_id, status, daysAgo, length], n) => {
    const day = addDays(today(), -daysAgo)
    // A returned loan came back at 14:00 on the very day it was due, so the history holds no late
    // returns.
    const [asked, due] = [momentOf(day, '06:30'), addDays(day, length)]
    return {
      id: `pinjam-${n + 1}`,
      asset_id: `aset-${tool}`,
      peminjam_id,
      status,
      created_at: asked,
      tanggal_pinjam: asked,
      tanggal_kembali_plan: `${due}T00:00:00.000Z`,
      catatan: 'Untuk kegiatan pembelajaran',
      ...(status === 'RETURNED' && { tanggal_kembali_real: momentOf(due, '14:00'), condition_on_return: 'BAIK' }),
    }
  })
}

/**
 * The two open repairs belong to the tools marked PERBAIKAN, and the cancelled one to the drill
 * that stayed RUSAK. The projector's is finished, which fits its good condition.
 */
export const seedRepairs = (): Row<'sarpras/repairs'>[] =>
  (
    [
      ['kompresor', 'PROSES', 3, 'Bengkel Sumber Teknik', 450_000, 'Tekanan turun, katup pengaman bocor'],
      ['mixer', 'PROSES', 6, null, null, 'Motor panas setelah lima menit'],
      ['proyektor', 'SELESAI', 40, 'CV Visual Prima', 1_250_000, 'Lampu diganti'],
      ['bor', 'BATAL', 20, 'Asep Saepudin', null, 'Suku cadang tidak tersedia'],
    ] as const
  ).map(([tool, status, daysAgo, teknisi, biaya, deskripsi]) => {
    const tanggal_mulai = momentOf(addDays(today(), -daysAgo), '09:00')
    return {
      id: `servis-${tool}`,
      asset_id: `aset-${tool}`,
      status,
      teknisi,
      biaya,
      deskripsi,
      tanggal_mulai,
      kondisi_sebelum: 'RUSAK',
    }
  })
