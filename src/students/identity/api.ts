import { getPage } from '@/core/lists'
import { chosen, type Raw } from '@/core/records'
import { apiRequest, type Envelope, type List } from '@/core/request'
import { cleanSiswa, type Siswa, type SiswaBody, type SiswaFilter } from '@/students/rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/** One page of students. */
export const fetchSiswaList = ({ page = 1, limit = 10, ...filters }: SiswaFilter = {}): Promise<List<Siswa>> =>
  getPage(path, { params: { page, limit, ...chosen(filters) }, clean: cleanSiswa })

type Answer = Raw<Siswa> | null
const record = ({ data }: Envelope<Answer>) => data

/** The signed-in student's own record. */
export const getSiswaMe = () => apiRequest<Answer>('get', `${path}/me`).then(record)
export const getSiswaDetail = (id: string) => apiRequest<Answer>('get', one(id)).then(record)

const nothing = () => null

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnSiswa = async (id?: string) =>
  (await getSiswaMe().catch(nothing)) || (id ? getSiswaDetail(id).catch(nothing) : null)

export const updateSiswaMe = (changes: SiswaBody) => apiRequest<Answer>('put', `${path}/me`, { data: changes })
export const updateSiswa = (id: string, changes: SiswaBody) => apiRequest<Answer>('put', one(id), { data: changes })
