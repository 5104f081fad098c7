import { cache } from '@/core/cache'
import { allPages, getPage } from '@/core/lists'
import { chosen, pageOf, type Raw } from '@/core/records'
import { apiRequest, orNone, type List } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { cleanSiswa, isAttending, type Siswa, type SiswaBody, type SiswaFilter } from '@/students/rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

const readPage = ({ page = 1, limit = 10, ...filters }: SiswaFilter) =>
  getPage(path, { params: { page, limit, ...chosen(filters) }, clean: cleanSiswa })

/** Class after class is promoted, and newcomers are active from their first day: some wait while others do not. */
const awaitYear = () =>
  /-0[5-8]-/.test(getTenantToday()) &&
  cache.fetchQuery({
    queryKey: ['siswa', 'promoted'],
    queryFn: async () => (await readPage({ status: 'NAIK', limit: 1 }).then(({ rows }) => rows, orNone)).length > 0,
    meta: { shows: ['semester'] },
    staleTime: 60_000,
  })

type Asked = { status?: string; page?: number; limit?: number }

/** Between two school years the promoted are not called active, but are at school all the same. */
export const withPromoted =
  <Filter extends Asked, Row extends { status?: string | null }>(
    address: string,
    read: (filter: Filter) => Promise<List<Row>>,
  ) =>
  async (filter: Filter): Promise<List<Row>> => {
    if (filter.status !== 'AKTIF' || !(await awaitYear())) return read(filter)
    const { page = 1, limit = 10 } = filter
    // Kept for a while, so that the next page need not read everybody again.
    const all = await cache.fetchQuery({
      queryKey: ['siswa', 'attending', address, { ...filter, status: undefined, page: undefined, limit: undefined }],
      queryFn: () => allPages((paging) => read({ ...filter, status: undefined, ...paging }), 1000),
      meta: { shows: ['semester', 'jurusan', 'kelas', 'users', 'violation', 'achievement'] },
    })
    return pageOf<Row>({ page, limit }, ({ status }) => isAttending({ status: status ?? '' }))(all)
  }

/** One page of students. */
export const fetchSiswaList = (filter: SiswaFilter = {}) => withPromoted(path, readPage)(filter)

type Answer = Raw<Siswa> | null
const read = async (address: string) => (await apiRequest<Answer>('get', address, { bare: true })).data

/** The signed-in student's own record. */
const getSiswaMe = () => read(`${path}/me`)
export const getSiswaDetail = (id: string) => read(one(id))

const nothing = () => null

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnSiswa = async (id?: string) =>
  (await getSiswaMe().catch(nothing)) || (id ? getSiswaDetail(id).catch(nothing) : null)

export const updateSiswaMe = (changes: SiswaBody) => apiRequest<Answer>('put', `${path}/me`, { data: changes })
export const updateSiswa = (id: string, changes: SiswaBody) => apiRequest<Answer>('put', one(id), { data: changes })
