import { allPages, getPage } from '@/core/lists'
import { chosen, pageOf, type Raw } from '@/core/records'
import { apiRequest, withRecordOrNone, type List } from '@/core/request'
import { cleanSiswa, isPromoted, type Siswa, type SiswaBody, type SiswaFilter } from '@/students/rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

type ReadPage = (filter: SiswaFilter) => Promise<List<Siswa>>

/** Between two school years some servers call nobody active: those who have been promoted are at school all the same. */
export const withPromoted =
  (read: ReadPage): ReadPage =>
  async (filter) => {
    const found = await read(filter)
    if (filter.status !== 'AKTIF' || found.rows.length || found.total) return found
    const { status: _, page = 1, limit = 10, ...others } = filter
    const promoted = (await allPages((paging) => read({ ...others, ...paging }), 1000)).filter(isPromoted)
    return promoted.length ? pageOf<Siswa>({ page, limit })(promoted) : found
  }

const readPage = withPromoted(({ page = 1, limit = 10, ...filters }) =>
  getPage(path, { params: { page, limit, ...chosen(filters) }, clean: cleanSiswa }),
)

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
