import { keepPreviousData, queryOptions, skipToken, type QueryMeta, type UseQueryResult } from '@tanstack/react-query'

import type { Kind } from './cache'
import type { RequestOptions } from './client'
import { allPages, getPage } from './lists'
import { asNumber, inNumbers } from './numbers'
import { apiRequest, withRecord, type Envelope, type Exact, type List } from './request'

// What every kind of record has in common: its requests, its cached lists, and the choices made of them.

export type ListFilter = { page?: number; limit?: number; search?: string }

type Params = Record<string, string | number | boolean | null | undefined>

/** Leaves out what nobody has chosen. "ALL" stands in many filters for no choice; "no" is one. */
export const chosen = (filters: Params) =>
  Object.fromEntries(Object.entries(filters).filter(([, value]) => value === false || (value && value !== 'ALL')))

/** One page of a list that came whole, as the server would answer it: for the `select` of a query. */
export const pageOf =
  <Row>({ page, limit }: { page: number; limit: number }, matches: (row: Row) => boolean = () => true) =>
  (all: Row[]): List<Row> => {
    const found = all.filter(matches)
    const pages = Math.max(1, Math.ceil(found.length / limit))
    const shown = Math.min(page, pages) // the last page may have vanished with its last record
    return { rows: found.slice((shown - 1) * limit, shown * limit), page: shown, pages, total: found.length }
  }

/** Tells the server that the screen itself copes with a refusal. */
export const quietly = { headers: { 'X-Skip-403-Redirect': 'true' } }

/** One record, or a report, with an envelope or without. */
export const getRecord = async <Data>(path: string, options?: RequestOptions) =>
  withRecord(await apiRequest<Data>('get', path, { ...options, bare: true })).data

/** A record as it arrives: every field but the id may be missing. */
export type Raw<Row> = { id: string; _count?: Record<string, number> } & {
  [Field in Exclude<keyof Row, 'id' | '_count'>]?: Row[Field] | null
}

/** A record as it arrives: any field may be missing or null, at any depth. */
export type Loose<Row> = Row extends (infer Item)[]
  ? Loose<Item>[]
  : Row extends object
    ? { [Field in keyof Row]?: Loose<Row[Field]> | null }
    : Row

/** These fields of a record as texts, empty where it lacks them. */
export const textsOf = <const Field extends string>(
  raw: Partial<Record<NoInfer<Field>, string | null>> | null | undefined,
  ...fields: Field[]
) => Object.fromEntries(fields.map((field) => [field, String(raw?.[field] ?? '')])) as Record<Field, string>

/** The fields that are there, so that gaps hide nothing of what they are laid over. */
export const present = <Fields extends object>(fields: Fields | null | undefined) =>
  Object.fromEntries(Object.entries(fields ?? {}).filter(([, value]) => value !== null && value !== undefined)) as {
    [Field in keyof Fields]?: NonNullable<Fields[Field]>
  }

/** Gives a record the fields that it lacks, so that no screen has to. Where `blank` has a number, it gets one. */
export function fill<Row extends { id: string }>(raw: Raw<Row>, blank: Omit<Row, 'id'>): Row {
  const isNumber = (field: string) => typeof blank[field as keyof typeof blank] === 'number'
  const known = Object.entries(present(raw)).map(([field, value]) => [field, isNumber(field) ? asNumber(value) : value])
  const counts = '_count' in blank ? { _count: { ...(blank._count as object), ...inNumbers(raw._count) } } : {}
  return { ...blank, ...Object.fromEntries(known), ...counts } as unknown as Row
}

/** The day, as the server wrote it: read as a moment, it would shift with the time zone. */
export const dayOf = (date?: string | null) => date?.split('T')[0] ?? ''

type Setup<Row> = {
  clean: (raw: Raw<Row>) => Row
  /** How many records are asked for at once when all of them are read. */
  wholeLimit: number
  /** Filters that the server is sent also when they are empty. */
  always?: Params
}

/** What may be sent of a record. An absent field stays as it is, `null` empties it. */
export type Payload<Row> = { [Field in Exclude<keyof Row, 'id' | '_count'>]?: Row[Field] | null }

/** The requests that every kind of record has. Name `Body` where the server takes other fields than it gives. */
export function recordApi<Row extends { id: string }, Filter extends ListFilter = ListFilter, Body = Payload<Row>>(
  path: string,
  { clean, wholeLimit, always }: Setup<Row>,
) {
  const one = (id: string) => `${path}/${encodeURIComponent(id)}`
  const list = ({ page = 1, limit = 10, search = '', ...filters }: Filter): Promise<List<Row>> =>
    getPage(path, {
      ...quietly,
      params: { page, limit, search, ...always, ...chosen(filters as Params) },
      clean,
    })
  const create = <Sent extends Body>(data: Exact<Body, Sent>): Promise<Envelope<{ id: string }>> =>
    apiRequest('post', path, { data })
  const update = <Sent extends Body>(id: string, data: Exact<Body, Sent>): Promise<Envelope<unknown>> =>
    apiRequest('put', one(id), { data })
  return {
    list,
    getAll: (filter: Filter) => allPages((paging) => list({ ...filter, ...paging }), filter.limit ?? wholeLimit),
    detail: async (id: string): Promise<Row> => clean(await getRecord<Raw<Row>>(one(id))),
    create,
    update,
    /** Changes the record with this id; without one, a new one is created. */
    save: <Sent extends Body>(id: string | undefined, data: Exact<Body, Sent>): Promise<Envelope<unknown>> =>
      id ? update<Sent>(id, data) : create<Sent>(data),
    remove: (id: string): Promise<Envelope<unknown>> => apiRequest('delete', one(id)),
  }
}

/** Finds a record among the others once more: for kinds of which the server reads no single one. */
export const inList =
  <Row extends { id: string }>(read: () => Promise<Row[]>) =>
  async (id: string) =>
    (await read()).find((row) => row.id === id)

type Reads<Row, Filter> = {
  list: (filter: Filter) => Promise<List<Row>>
  getAll: (filter: Filter) => Promise<Row[]>
  detail: (id: string) => Promise<Row>
}

/** Their cached reads. `shows` names the other kinds that such a record embeds or counts. */
export const recordQueries = <Row, Filter extends ListFilter>(
  kind: Kind,
  api: Reads<Row, Filter>,
  meta: QueryMeta = { shows: [] },
) => ({
  list: (filter: Filter) =>
    queryOptions({
      queryKey: [kind, 'list', filter],
      queryFn: () => api.list(filter),
      meta,
      placeholderData: keepPreviousData, // the old page stays while the next one is read
    }),
  /** All records, for pickers and trees. */
  whole: (filter: Omit<Filter, 'page'> = {} as Filter) =>
    queryOptions({
      queryKey: [kind, 'whole', filter],
      queryFn: () => api.getAll(filter as Filter),
      meta,
      staleTime: 300_000,
    }),
  /** Without an id there is nothing to read. */
  detail: (id?: string | null) =>
    queryOptions({ queryKey: [kind, 'detail', id], queryFn: id ? () => api.detail(id) : skipToken, meta }),
})

/** One entry of a picker, and the record it stands for. */
export type Option<Row> = { value: string; label: string; raw: Row }

type Options<Row> = { options: Option<Row>[]; rawList: Row[] }

export const toOptions = <Row extends { id: string }>(rows: Row[], label: (row: Row) => string): Options<Row> => ({
  options: rows.map((raw) => ({ value: raw.id, label: label(raw), raw })),
  rawList: rows,
})

// One and the same empty list, so that nothing is drawn again for it.
const nothing: Options<never> = { options: [], rawList: [] }

/** What pickers ask of a query whose records have been made into options. */
export const optionsOf = <Row>({ data, isLoading, isError, refetch }: UseQueryResult<Options<Row>>) => ({
  ...(data ?? nothing),
  isLoading,
  isError,
  refetch,
})
