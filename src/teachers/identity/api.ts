import { apiRequest, type Envelope } from '@/core/request'

import type { Guru } from './rules'

const path = '/academic/guru'
const record = ({ data }: Envelope<Guru | null>) => data
const nothing = () => null

/** The signed-in teacher's own record. */
export const getGuruMe = () => apiRequest<Guru | null>('get', `${path}/me`).then(record)
export const getGuruById = (id: string) =>
  apiRequest<Guru | null>('get', `${path}/${encodeURIComponent(id)}`).then(record)

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnGuru = async (id?: string) =>
  (await getGuruMe().catch(nothing)) || (id ? getGuruById(id).catch(nothing) : null)

export const updateGuruMe = (changes: Partial<Guru>) => apiRequest<Guru>('put', `${path}/me`, { data: changes })
