import type { Payload, Raw } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { Guru } from '@/teachers/rules'

const path = '/academic/guru'
type Answer = Raw<Guru> | null
const read = async (address: string) => (await apiRequest<Answer>('get', address, { bare: true })).data
const nothing = () => null

/** The signed-in teacher's own record. */
const getGuruMe = () => read(`${path}/me`)
export const getGuruById = (id: string) => read(`${path}/${encodeURIComponent(id)}`)

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnGuru = async (id?: string) =>
  (await getGuruMe().catch(nothing)) || (id ? getGuruById(id).catch(nothing) : null)

/** Contacts and password change only with the present password. */
type OwnChanges = Payload<Guru> & { old_password?: string; new_password?: string }

export const updateGuruMe = (changes: OwnChanges) => apiRequest<Answer>('put', `${path}/me`, { data: changes })
