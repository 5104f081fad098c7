import { getPage } from '@/core/lists'
import { chosen, type Raw } from '@/core/records'
import { apiRequest, withRecordOrNone, type List } from '@/core/request'
import { cleanSiswa, type Siswa, type SiswaBody, type SiswaFilter } from '@/students/rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/** One page of students. */
export const fetchSiswaList = ({ page = 1, limit = 10, ...filters }: SiswaFilter = {}): Promise<List<Siswa>> =>
  getPage(path, { params: { page, limit, ...chosen(filters) }, clean: cleanSiswa })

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
