/*
 * Holds the server calls for the rules, the fiscal years and the members' shares. The config, the
 * list of years and a single year are cleaned on arrival, so that screens can calculate with their
 * figures.
 */
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  DEFAULT_SHU_CONFIG,
  sharesAsNumbers,
  type MyShu,
  type ShuConfig,
  type ShuPeriod,
  type ShuPeriodDetail,
  type TypedShuConfig,
} from './rules'

const periods = '/cooperative/shu/periods'
/**
 * Encoded, or an id holding a slash would lead to another path.
 */
const one = (id: string) => `${periods}/${encodeURIComponent(id)}`

/**
 * Walks the default's fields, so unknown ones are dropped and missing or null ones take the usual
 * value. `??` keeps a stored 0 or false. With `{ porsiSosial: '7.5' }` the result has 7.5 there
 * and 30 for `porsiJasaModal`.
 */
const cleanConfig = (raw?: Partial<ShuConfig> | null) =>
  sharesAsNumbers(
    Object.fromEntries(
      Object.entries(DEFAULT_SHU_CONFIG).map(([field, usual]) => [field, raw?.[field as keyof ShuConfig] ?? usual]),
    ) as ShuConfig,
  )

/**
 * Totals may arrive as text: '1500.5' becomes 1500.5, and a missing or unreadable one 0, so
 * `surplusOf` never yields NaN.
 */
const cleanPeriod = <Period extends ShuPeriod>(raw: Period): Period => ({
  ...raw,
  totalRevenue: Number(raw.totalRevenue) || 0,
  totalExpense: Number(raw.totalExpense) || 0,
})

type NewShuPeriod = Omit<ShuPeriod, 'id' | 'status' | 'isActive'>

export const shuApi = {
  getConfig: async () => cleanConfig((await apiRequest<Partial<ShuConfig>>('get', '/cooperative/shu/config')).data),
  saveConfig: (data: ShuConfig | TypedShuConfig) => apiRequest('put', '/cooperative/shu/config', { data }),
  getPeriods: () => getList<ShuPeriod>(periods, { clean: cleanPeriod }),
  // Only the two totals are cleaned; `rules`, `result` and `booked` pass as they come.
  getPeriod: async (id: string) => cleanPeriod(await getRecord<ShuPeriodDetail>(one(id))),
  createPeriod: (data: NewShuPeriod) => apiRequest('post', periods, { data }),
  deletePeriod: (id: string) => apiRequest('delete', one(id)),
  setActive: (id: string) => apiRequest('post', `${one(id)}/set-active`, { repeatable: true }),
  saveRules: (id: string, data: ShuConfig) => apiRequest('put', `${one(id)}/rules`, { data }),
  /** Takes revenue and expense anew from the books. */
  syncTotals: (id: string) => apiRequest('post', `${one(id)}/sync`, { repeatable: true }),
  calculate: (id: string) => apiRequest('post', `${one(id)}/calculate`, { repeatable: true }),
  approve: (id: string) => apiRequest('post', `${one(id)}/approve`),
  distribute: (id: string) => apiRequest('post', `${one(id)}/distribute`),
  getMyHistory: () => getList<MyShu>('/cooperative/shu/my-history'),
  /** Null unless the cooperative shows running estimates. */
  getMyEstimate: async () => (await apiRequest<MyShu | null>('get', '/cooperative/shu/my-estimate')).data,
}
