import { apiRequest, asList, type Envelope, type List } from '@/core/request'

import type { Siswa, SiswaFilter } from './rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/** One page of students. A filter that is false filters too: who has not installed the application. */
export function fetchSiswaList({ page = 1, limit = 10, ...filters }: SiswaFilter = {}): Promise<List<Siswa>> {
  const chosen = Object.fromEntries(Object.entries(filters).filter(([, value]) => value || value === false))
  return apiRequest<Siswa[]>('get', path, { params: { page, limit, ...chosen } }).then(asList((siswa) => siswa))
}

const record = ({ data }: Envelope<Siswa | null>) => data

/** The signed-in student's own record. */
export const getSiswaMe = () => apiRequest<Siswa | null>('get', `${path}/me`).then(record)
export const getSiswaDetail = (id: string) => apiRequest<Siswa | null>('get', one(id)).then(record)

const nothing = () => null

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnSiswa = async (id?: string) =>
  (await getSiswaMe().catch(nothing)) || (id ? getSiswaDetail(id).catch(nothing) : null)

export const updateSiswaMe = (changes: Partial<Siswa>) => apiRequest<Siswa>('put', `${path}/me`, { data: changes })
export const updateSiswa = (id: string, changes: Partial<Siswa>) => apiRequest<Siswa>('put', one(id), { data: changes })
