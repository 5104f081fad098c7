import { cache } from '@/core/cache'
import { allPages, getPage } from '@/core/lists'
import { chosen, pageOf, type Raw } from '@/core/records'
import { apiRequest, Failure, orNone, withRecordOrNone, type List } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { cleanSiswa, isAttending, isPromoted, type Siswa, type SiswaBody, type SiswaFilter } from '@/students/rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

type Asked = { status?: string; page?: number; limit?: number }
type ReadPage<Filter, Row> = (filter: Filter) => Promise<List<Row>>

/** Class after class is promoted, and newcomers are active from their first day: some wait while others do not. */
const awaitYear = () =>
  /-0[5-8]-/.test(getTenantToday()) &&
  cache.fetchQuery({
    queryKey: ['siswa', 'promoted'],
    // Servers that know no such standing may refuse the question, or break over it.
    queryFn: async () => {
      const { rows } = await askPage({ status: 'NAIK', limit: 1 }).catch((error: unknown) => ({
        rows: error instanceof Failure && error.status === 500 ? [] : orNone(error),
      }))
      return rows.some(isPromoted)
    },
    meta: { shows: ['semester'] },
    staleTime: 60_000,
  })

/** Between two school years some servers do not call the promoted active: they are at school all the same. */
export const withPromoted =
  <Filter extends Asked, Row extends { status?: string | null }>(read: ReadPage<Filter, Row>): ReadPage<Filter, Row> =>
  async (filter) => {
    const found = await read(filter)
    if (filter.status !== 'AKTIF' || (found.total && !(await awaitYear()))) return found
    const { page = 1, limit = 10 } = filter
    const all = await allPages((paging) => read({ ...filter, status: undefined, ...paging }), 1000)
    return pageOf<Row>({ page, limit }, ({ status }) => isAttending({ status: status ?? '' }))(all)
  }

const askPage = ({ page = 1, limit = 10, ...filters }: SiswaFilter) =>
  getPage(path, { params: { page, limit, ...chosen(filters) }, clean: cleanSiswa })
const readPage = withPromoted(askPage)

/** One page of students. */
export const fetchSiswaList = (filter: SiswaFilter = {}) => readPage(filter)

type Answer = Raw<Siswa> | null
const read = async (address: string) => withRecordOrNone(await apiRequest<Answer>('get', address, { bare: true })).data

/** The signed-in student's own record. */
const getSiswaMe = () => read(`${path}/me`)
export const getSiswaDetail = (id: string) => read(one(id))

const nothing = () => null

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnSiswa = async (id?: string) =>
  (await getSiswaMe().catch(nothing)) || (id ? getSiswaDetail(id).catch(nothing) : null)

export const updateSiswaMe = (changes: SiswaBody) => apiRequest<Answer>('put', `${path}/me`, { data: changes })
export const updateSiswa = (id: string, changes: SiswaBody) => apiRequest<Answer>('put', one(id), { data: changes })
