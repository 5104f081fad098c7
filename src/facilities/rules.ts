/** A room, under whichever name the school's list gives it. */
export type Ruangan = {
  id?: string
  nama_ruangan?: string
  nama_lokasi?: string
  nama?: string
  kode_ruangan?: string
  deskripsi?: string
  /** It is a class's room, and comes and goes with the class. */
  is_kelas?: boolean
}

export const ruanganLabel = ({ nama_ruangan, nama_lokasi, nama, kode_ruangan }: Ruangan) =>
  `${nama_ruangan || nama_lokasi || nama || 'Ruangan'}${kode_ruangan ? ` (${kode_ruangan})` : ''}`

export type Category = { id: string; nama: string; deskripsi?: string | null }

export const assetConditions = { BAIK: 'Baik', RUSAK: 'Rusak', PERBAIKAN: 'Dalam Perbaikan', HILANG: 'Hilang' }
export type AssetCondition = keyof typeof assetConditions

export const fundingSources = {
  BOS_REGULER: 'BOS Reguler',
  BOS_KINERJA: 'BOS Kinerja',
  BOS_PROVINSI: 'BOS Provinsi (BOSDA)',
  KOMITE: 'Komite Sekolah',
  HIBAH: 'Hibah / Bantuan Pemerintah',
  YAYASAN: 'Yayasan',
  LAINNYA: 'Sumber Dana Lainnya',
}
export type FundingSource = keyof typeof fundingSources

/** A code in words. One that is not known stands as it is. */
export const labelIn = (labels: Record<string, string>, code: string) => labels[code] ?? code

export const choicesOf = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }))

/** One item, or a batch of like ones. */
export type Asset = {
  id: string
  kode: string
  nama: string
  serial_number: string
  brand: string
  category_id: string
  Category: { nama: string } | null
  location_id: string
  Location: { nama: string } | null
  kondisi: AssetCondition
  jumlah: number
  /** Of a batch, the units that are broken or being repaired. `kondisi` is that of all. */
  rusak: number
  /** Units that are neither out nor promised, where they are counted. */
  tersedia: number | null
  is_loanable: boolean
  purchase_date: string
  sumber_dana: FundingSource | ''
  /** Of the order in the government's marketplace, SIPLah. */
  nomor_pesanan: string
  deskripsi: string
}

export const assetLabel = ({ nama, kode, jumlah, tersedia }: Pick<Asset, 'nama' | 'kode' | 'jumlah' | 'tersedia'>) =>
  `${nama}${kode ? ` (${kode})` : ''} - [Stok: ${tersedia ?? jumlah}]`

type Identified = Pick<Asset, 'id' | 'kode' | 'serial_number'>

/** What a label's QR code holds, and what is printed below it to be typed. */
export const labelCodes = ({ id, kode, serial_number }: Identified) => ({
  scanned: kode || serial_number || id,
  printed: kode || serial_number || id.slice(0, 8),
})

export const isSameCode = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** The asset that a scanned or typed text names: by its code, else its serial number, else its id. */
export function assetNamedBy<Row extends Identified>(text: string, assets: Row[]) {
  const by = (name: (asset: Row) => string) => assets.find((asset) => isSameCode(name(asset), text))
  return (
    by(({ kode }) => kode) ??
    by(({ serial_number }) => serial_number) ??
    by(({ id }) => id) ??
    by((asset) => labelCodes(asset).printed)
  )
}

/** Asks for the loans that have not come back, whether they are late or not. */
export const OUT = 'OUT'

export type LoanStatus = 'PENDING' | 'APPROVED' | 'REJECTED' | 'ACTIVE' | 'RETURNED' | 'OVERDUE'
export type ReturnCondition = Exclude<AssetCondition, 'PERBAIKAN'>
type AssetInBrief = { nama?: string | null; kode?: string | null }

export type AssetLoan = {
  id: string
  status: LoanStatus
  Asset: AssetInBrief | null
  Peminjam: { full_name?: string | null } | null
  tanggal_pinjam: string
  tanggal_kembali_plan: string
  tanggal_kembali_real: string
  created_at: string
  catatan: string
  condition_on_return: ReturnCondition | ''
  return_catatan: string
}

export const isOut = ({ status }: { status: string }) => status === 'ACTIVE' || status === 'OVERDUE'

/** An approved loan keeps its unit from others before it is handed over. */
export const holdsUnit = (loan: { status: string }) => loan.status === 'APPROVED' || isOut(loan)

/** How many units can be had now. Without a count, the loans at hand tell. */
export const unitsLeft = ({ kondisi, jumlah, rusak, tersedia }: Asset, loans: { status: string }[] = []) =>
  kondisi === 'BAIK' ? Math.max(0, tersedia ?? jumlah - rusak - loans.filter(holdsUnit).length) : 0

export type RepairStatus = 'PROSES' | 'SELESAI' | 'BATAL'

export type AssetRepair = {
  id: string
  status: RepairStatus
  Asset: AssetInBrief | null
  teknisi: string
  deskripsi: string
  tanggal_mulai: string
  biaya: number | string | null
}

/** A typical item, from which assets are entered. */
export type CatalogItem = {
  id: string
  nama: string
  category_name: string
  brand: string
  deskripsi: string
  image_url: string
  /** Not said counts as yes. */
  is_loanable: boolean | null
}

/** What an asset takes over from a catalogue item. What the item does not say is left out. */
export function fromCatalog(item: CatalogItem, categories: Category[]) {
  const wanted = item.category_name.toLowerCase()
  const category = categories.find(({ nama }) => {
    const name = nama.toLowerCase()
    return name && wanted && (name.includes(wanted) || wanted.includes(name))
  })
  return {
    nama: item.nama,
    ...(item.brand && { brand: item.brand }),
    ...(item.is_loanable !== null && { is_loanable: item.is_loanable }),
    ...(item.deskripsi && { deskripsi: item.deskripsi }),
    ...(category && { category_id: category.id }),
  }
}

export type InventoryStats = { totalAssets: number; totalLoaned: number; totalBroken: number }

export type AssetStats = {
  total: number
  available: number
  borrowed: number
  repair: number
  jurisdiction?: { name?: string | null } | null
}

export type RepairStats = { total: number; inProgress: number; completed: number; totalCost: number }

export type AssetImportResult = { created: number; updated: number; skipped?: number; failed: number; errors: string[] }

type Labelled = { tingkat?: number | null } & Partial<Record<'label_sub' | 'catatan' | 'label_utama', string | null>>

/** The grade that a room serves, as it is set or as its labels name it. Of several, the highest counts. */
export function detectDenahNodeTingkat({ tingkat, label_sub, catatan, label_utama }: Labelled) {
  if (tingkat && tingkat >= 10 && tingkat <= 13) return tingkat
  const labels = [label_sub, catatan, label_utama].join(' ')
  const place = [/\b(XIII|13)\b/i, /\b(XII|12)\b/i, /\b(XI|11)\b/i, /\b(X|10)\b/i].findIndex((grade) =>
    grade.test(labels),
  )
  return place < 0 ? null : 13 - place
}
