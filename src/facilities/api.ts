/*
 * Gathers the requests of the asset register: assets, loans, repairs, categories, locations and
 * the catalog, all under `/sarpras`. A list read turns its filter into query parameters with
 * `chosen` and runs each row through a cleaner, so screens meet filled-in fields instead of gaps.
 * `whole` wraps such a page reader into one that reads the complete list. Loans that are out are
 * the exception: they are joined from two statuses here and cut into pages afterwards. Writes pass
 * their data on as given and leave refreshing of cached lists to their callers.
 */
import { allPages, getList, getPage } from '@/core/lists'
import {
  chosen,
  dayOf,
  fill,
  getRecord,
  pageOf,
  present,
  type ListFilter,
  type Payload,
  type Raw,
} from '@/core/records'
import { apiRequest, downloadFileBlob, type List } from '@/core/request'

import {
  OUT,
  type Asset,
  type AssetImportResult,
  type AssetLoan,
  type AssetRepair,
  type AssetStats,
  type CatalogItem,
  type Category,
  type InventoryStats,
  type RepairStats,
  type ReturnCondition,
  type Ruangan,
} from './rules'

export type AssetFilter = ListFilter & {
  category_id?: string
  location_id?: string
  kondisi?: string
  /** Where `search` looks, with commas between. */
  search_fields?: string
}
/**
 * `status` is a plain string because it carries `OUT` as well as the statuses that the server is
 * asked for.
 */
export type HistoryFilter = ListFilter & { asset_id?: string; status?: string }
export type Named = { nama: string; deskripsi?: string }
export type LoanRequest = { asset_id: string; peminjam_id?: string; tanggal_kembali_plan?: string; catatan?: string }
/**
 * A return must bring the asset's condition and a note; the other moves carry a status alone.
 */
export type LoanMove =
  | { status: 'APPROVED' | 'REJECTED' | 'ACTIVE' }
  | { status: 'RETURNED'; condition_on_return: ReturnCondition; return_catatan: string }
type RepairReport = { asset_id: string; teknisi: string; biaya?: number; deskripsi: string }

/**
 * `tersedia` falls back to null and not to 0, so an availability that was not sent stays different
 * from no units left. The purchase date goes through `dayOf` before the gaps are filled.
 */
const cleanAsset = (raw: Raw<Asset>) =>
  fill<Asset>(
    { ...raw, purchase_date: dayOf(raw.purchase_date) },
    {
      kode: '',
      nama: '',
      serial_number: '',
      brand: '',
      category_id: '',
      Category: null,
      location_id: '',
      Location: null,
      kondisi: 'BAIK',
      jumlah: 0,
      rusak: 0,
      tersedia: null,
      is_loanable: false,
      purchase_date: '',
      sumber_dana: '',
      nomor_pesanan: '',
      deskripsi: '',
    },
  )

const cleanLoan = (raw: Raw<AssetLoan>) =>
  fill<AssetLoan>(raw, {
    status: 'PENDING',
    Asset: null,
    Peminjam: null,
    tanggal_pinjam: '',
    tanggal_kembali_plan: '',
    tanggal_kembali_real: '',
    created_at: '',
    catatan: '',
    condition_on_return: '',
    return_catatan: '',
  })

/**
 * An unknown `biaya` stays null, apart from a repair that cost 0.
 */
const cleanRepair = (raw: Raw<AssetRepair>) =>
  fill<AssetRepair>(raw, {
    status: 'PROSES',
    Asset: null,
    teknisi: '',
    deskripsi: '',
    tanggal_mulai: '',
    biaya: null,
  })

/**
 * Unlike an asset, whose `is_loanable` falls back to false, an item that says nothing about
 * lending keeps null.
 */
const cleanItem = (raw: Raw<CatalogItem>) =>
  fill<CatalogItem>(raw, { nama: '', category_name: '', brand: '', deskripsi: '', image_url: '', is_loanable: null })

/**
 * Encoding keeps an id within one path segment: `one('loans', 'a/b')` gives
 * `/sarpras/loans/a%2Fb`, to which a caller may add `/status`.
 */
const one = (family: string, id: string) => `/sarpras/${family}/${encodeURIComponent(id)}`

/** A figure that is left out counts as none. */
const figures = async <Figures>(path: string, none: Figures): Promise<Figures> => ({
  ...none,
  ...present(await getRecord<Partial<Figures>>(path)),
})

const getAssets = (filter: AssetFilter) => getPage('/sarpras/assets', { params: chosen(filter), clean: cleanAsset })
const getLoans = async (filter: HistoryFilter): Promise<List<AssetLoan>> => {
  // These defaults serve the `OUT` branch, which pages by itself; the other branch sends the
  // filter as it came.
  const { page = 1, limit = 25 } = filter
  // Two lists joined cannot be paged by the server, so all rows are read first and the page is cut
  // from them.
  if (filter.status === OUT) return pageOf<AssetLoan>({ page, limit })(await getAllLoans(filter))
  return getPage('/sarpras/loans', { params: chosen(filter), clean: cleanLoan })
}
/** The server tells the late ones from the others. */
const getAllLoans = async (filter: HistoryFilter): Promise<AssetLoan[]> => {
  // Page and limit belong to the caller's view. Left in, they would narrow the complete reads
  // below.
  const { page: _page, limit: _limit, ...rest } = filter
  // Swapping `OUT` for real statuses also ends the recursion: `getLoans` calls back into this
  // function for as long as it is given `OUT`.
  const statuses = filter.status === OUT ? ['OVERDUE', 'ACTIVE'] : [filter.status]
  // `Promise.all` keeps the order of the statuses, so 3 late and 5 active loans come as 8 rows
  // with the late ones first. If one read fails, the whole call fails.
  return (await Promise.all(statuses.map((status) => whole(getLoans)({ ...rest, status })))).flat()
}
const getRepairs = (filter: HistoryFilter) =>
  getPage('/sarpras/repairs', { params: chosen(filter), clean: cleanRepair })

/** Every page of a list. */
const whole =
  <Filter extends ListFilter, Row>(read: (filter: Filter) => ReturnType<typeof getPage<Raw<Row>, Row>>) =>
  (filter: Filter) =>
    allPages(({ page, limit }) => read({ ...filter, limit, ...(page > 1 && { page }) }), filter.limit)

/**
 * `whole(...)` runs here while the module loads, so this object must stay below that const.
 * `getAllLoans` may stand above it because it calls `whole` later.
 */
export const sarprasApi = {
  getAssets,
  getAllAssets: whole<AssetFilter, Asset>(getAssets),
  /** The same list, asked for its `total`. */
  getInventory: getAssets,
  getAssetById: async (id: string) => cleanAsset(await getRecord<Raw<Asset>>(one('assets', id))),
  createAsset: (data: Payload<Asset>) => apiRequest('post', '/sarpras/assets', { data }),
  updateAsset: (id: string, data: Payload<Asset>) => apiRequest('put', one('assets', id), { data }),
  deleteAsset: (id: string) => apiRequest('delete', one('assets', id)),
  // The answer holds the tally of the finished import, so the request stays open while the rows
  // are handled and brings its own timeout. The answer may be null.
  importAssets: (data: FormData) =>
    apiRequest<AssetImportResult | null>('post', '/sarpras/assets/import', { data, timeout: 600_000 }),
  downloadImportTemplate: () => downloadFileBlob('/sarpras/assets/import/template'),

  getStats: () => figures<InventoryStats>('/sarpras/stats', { totalAssets: 0, totalLoaned: 0, totalBroken: 0 }),
  getAssetStats: () => figures<AssetStats>('/sarpras/assets/stats', { total: 0, available: 0, borrowed: 0, repair: 0 }),

  getCategories: () => getList<Category>('/sarpras/categories'),
  createCategory: (data: Named) => apiRequest('post', '/sarpras/categories', { data }),
  deleteCategory: (id: string) => apiRequest('delete', one('categories', id)),
  // Rooms come without a cleaner, so readers must cope with absent fields themselves.
  getLocations: () => getList<Ruangan>('/sarpras/locations'),
  createLocation: (data: Named) => apiRequest('post', '/sarpras/locations', { data }),
  deleteLocation: (id: string) => apiRequest('delete', one('locations', id)),

  getLoans,
  getAllLoans,
  requestLoan: (data: LoanRequest) => apiRequest<{ id?: string } | null>('post', '/sarpras/loans', { data }),
  updateLoanStatus: (id: string, data: LoanMove) => apiRequest('put', `${one('loans', id)}/status`, { data }),

  getRepairs,
  getAllRepairs: whole<HistoryFilter, AssetRepair>(getRepairs),
  createRepair: (data: RepairReport) => apiRequest('post', '/sarpras/repairs', { data }),
  // A repair can be moved to done or cancelled here, not back to `PROSES`.
  updateRepair: (id: string, data: { status: 'SELESAI' | 'BATAL' }) => apiRequest('put', one('repairs', id), { data }),
  getRepairStats: () =>
    figures<RepairStats>('/sarpras/repairs/stats', { total: 0, inProgress: 0, completed: 0, totalCost: 0 }),

  getCatalog: () => getList('/sarpras/catalog', { clean: cleanItem }),
  createCatalogItem: (data: Payload<CatalogItem>) => apiRequest('post', '/sarpras/catalog', { data }),
  updateCatalogItem: (id: string, data: Payload<CatalogItem>) => apiRequest('put', one('catalog', id), { data }),
  deleteCatalogItem: (id: string) => apiRequest('delete', one('catalog', id)),
}
