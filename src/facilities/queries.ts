import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { narrowed, readPage } from '@/core/narrowing'
import { optionsOf, recordQueries, toOptions, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'

import { sarprasApi, type AssetFilter, type HistoryFilter } from './api'
import { assetLabel, OUT, ruanganLabel, unitsLeft, type Asset, type AssetLoan, type AssetRepair } from './rules'

type Read<Row, Filter> = (filter: Filter) => Promise<List<Row>>

type Row = { status?: string } & Partial<Pick<AssetLoan, 'peminjam_id' | 'Peminjam'>>

const tests = {
  /** What `OUT` means is known here alone. */
  status:
    (wanted: string) =>
    ({ status }: Row) =>
      [OUT, status].includes(wanted),
  /** People ask for their own loans only, and some servers tell a borrower's name alone. */
  peminjam_id(wanted: string) {
    const { full_name, name } = useAuthStore.getState().user ?? {}
    return ({ peminjam_id, Peminjam }: Row) =>
      peminjam_id ? peminjam_id === wanted : Peminjam?.full_name === (full_name || name)
  },
}

/** Not every server searches these lists, or knows whose loans are asked for. */
const narrowing = <One extends object, Filter extends ListFilter>(
  list: Read<One, Filter>,
  all: (filter: Filter) => Promise<One[]>,
) => ({
  list: (filter: Filter) => readPage(list, filter, tests),
  getAll: async (filter: Filter) => {
    const rows = await all(filter)
    return narrowed(rows, rows.length, list, filter, tests)
  },
})

/** Loans and repairs change an asset's condition and its units left. */
const stock = { shows: ['sarpras-loans', 'sarpras-repairs'] } as const

export const assetQueries = {
  ...recordQueries<Asset, AssetFilter>(
    'sarpras-assets',
    { ...narrowing(sarprasApi.getAssets, sarprasApi.getAllAssets), detail: sarprasApi.getAssetById },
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

/**
 * The assets that a number names. Not every server looks for it where it stands: before there is none, all are looked
 * through.
 */
export const assetsNamedQuery = (number: string, search_fields: string, pick: (assets: Asset[]) => Asset[]) =>
  queryOptions({
    queryKey: ['sarpras-assets', 'named', search_fields, number],
    queryFn: async () => {
      const found = pick(await sarprasApi.getAllAssets({ search: number, search_fields }))
      return found.length ? found : pick(await cache.fetchQuery({ ...assetQueries.whole(), staleTime: 30_000 }))
    },
    meta: stock,
    staleTime: 0,
  })

const historyQueries = <Row extends object>(
  kind: 'sarpras-loans' | 'sarpras-repairs',
  ...reads: [Read<Row, HistoryFilter>, (filter: HistoryFilter) => Promise<Row[]>]
) => {
  const { list, getAll } = narrowing(...reads)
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
  ...historyQueries<AssetLoan>('sarpras-loans', sarprasApi.getLoans, sarprasApi.getAllLoans),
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
  ...historyQueries<AssetRepair>('sarpras-repairs', sarprasApi.getRepairs, sarprasApi.getAllRepairs),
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
