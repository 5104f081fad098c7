import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { optionsOf, recordQueries, toOptions } from '@/core/records'
import type { List } from '@/core/request'
import { useRoleFlags } from '@/core/rights'

import { sarprasApi, type AssetFilter, type HistoryFilter } from './api'
import { assetLabel, ruanganLabel, unitsLeft, type Asset } from './rules'

/** Loans and repairs change an asset's condition and its units left. */
const stock = { shows: ['sarpras-loans', 'sarpras-repairs'] } as const

export const assetQueries = {
  ...recordQueries<Asset, AssetFilter>(
    'sarpras-assets',
    { list: sarprasApi.getAssets, getAll: sarprasApi.getAllAssets, detail: sarprasApi.getAssetById },
    stock,
  ),
  inventoryStats: () =>
    queryOptions({ queryKey: ['sarpras-assets', 'inventory-stats'], queryFn: sarprasApi.getStats, meta: stock }),
  stats: () =>
    queryOptions({
      queryKey: ['sarpras-assets', 'stats'],
      queryFn: sarprasApi.getAssetStats,
      meta: stock,
      staleTime: 300_000,
    }),
}

const historyQueries = <Row>(
  kind: 'sarpras-loans' | 'sarpras-repairs',
  list: (filter: HistoryFilter) => Promise<List<Row>>,
  getAll: (filter: HistoryFilter) => Promise<Row[]>,
) => {
  const meta = { shows: ['sarpras-assets'] } as const
  return {
    list: (filter: HistoryFilter) =>
      queryOptions({
        queryKey: [kind, 'list', filter],
        queryFn: () => list(filter),
        meta,
        placeholderData: keepPreviousData,
      }),
    whole: (filter: HistoryFilter) =>
      queryOptions({ queryKey: [kind, 'whole', filter], queryFn: () => getAll(filter), meta }),
  }
}

export const loanQueries = {
  ...historyQueries('sarpras-loans', sarprasApi.getLoans, sarprasApi.getAllLoans),
  /** What has not come back, the late ones first. They are no longer `ACTIVE`, and seldom among the latest loans. */
  out: () =>
    queryOptions({
      queryKey: ['sarpras-loans', 'out'],
      queryFn: async () => {
        const [late, due] = await Promise.all(
          ['OVERDUE', 'ACTIVE'].map((status) => sarprasApi.getLoans({ status, limit: 50 })),
        )
        return { ...due!, rows: [...late!.rows, ...due!.rows], total: late!.total + due!.total }
      },
      meta: { shows: ['sarpras-assets'], readOnWaking: true },
    }),
}

export const repairQueries = {
  ...historyQueries('sarpras-repairs', sarprasApi.getRepairs, sarprasApi.getAllRepairs),
  stats: () => queryOptions({ queryKey: ['sarpras-repairs', 'stats'], queryFn: sarprasApi.getRepairStats }),
}

export const catalogQuery = () =>
  queryOptions({ queryKey: ['sarpras-catalog', 'whole'], queryFn: sarprasApi.getCatalog, staleTime: 300_000 })

export const categoriesQuery = () =>
  queryOptions({ queryKey: ['sarpras-categories', 'whole'], queryFn: sarprasApi.getCategories, staleTime: 600_000 })

export const ruanganQuery = () =>
  queryOptions({
    queryKey: ['ruangan', 'whole'],
    queryFn: sarprasApi.getLocations,
    meta: { shows: ['kelas'] },
    staleTime: 300_000,
  })

/** A room without an id is chosen by its name. */
export const useRuanganOptions = () =>
  optionsOf(
    useQuery({
      ...ruanganQuery(),
      select: (rooms) =>
        toOptions(
          rooms.map((room) => ({ ...room, id: room.id || room.nama_ruangan || room.nama_lokasi || '' })),
          ruanganLabel,
        ),
    }),
  )

export const useSarprasKategoriOptions = () =>
  optionsOf(useQuery({ ...categoriesQuery(), select: (rows) => toOptions(rows, ({ nama }) => nama) }))

type AssetChoice = { categoryId?: string; isLoanable?: boolean; kondisi?: string }

/** Of what is loanable, only what can be had now. */
export const useSarprasAsetOptions = ({ categoryId, isLoanable, kondisi }: AssetChoice = {}) =>
  optionsOf(
    useQuery({
      ...assetQueries.whole({ category_id: categoryId, kondisi }),
      select: (rows) =>
        toOptions(
          rows.filter(
            (asset) =>
              isLoanable === undefined || (asset.is_loanable === isLoanable && (!isLoanable || unitsLeft(asset) > 0)),
          ),
          assetLabel,
        ),
    }),
  )

/** What the user may change. A loan manager lends to others; everybody else asks for themselves. */
export function useSarprasRights() {
  const { can, isAdmin, isSarpras, isTUSarpras, isToolman, isKabeng, isKaprog } = useRoleFlags()
  const lends = isAdmin || isSarpras || isToolman || isKabeng
  const isKeeper = lends || isTUSarpras
  const repairs = isKeeper || can('sarpras.repairs.manage') || can('sarpras.manage')
  return {
    inventory: isKeeper || can('sarpras.inventory.manage') || can('sarpras.manage'),
    /** The office's clerk keeps the register, and lends only where the school says so. */
    loans: lends || can('sarpras.loans.manage'),
    repairs,
    /** Heads of programme report damage, and leave the rest to the keepers. */
    damageReports: repairs || isKaprog || can('sarpras.repairs.report'),
  }
}
