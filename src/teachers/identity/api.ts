import type { Payload, Raw } from '@/core/records'
import { apiRequest, type Envelope } from '@/core/request'
import type { Guru } from '@/teachers/rules'

const path = '/academic/guru'
type Answer = Raw<Guru> | null
const record = ({ data }: Envelope<Answer>) => data
const nothing = () => null

/** The signed-in teacher's own record. */
const getGuruMe = () => apiRequest<Answer>('get', `${path}/me`).then(record)
export const getGuruById = (id: string) => apiRequest<Answer>('get', `${path}/${encodeURIComponent(id)}`).then(record)

/** The own record by whichever address answers. Neither has to: the session still knows something. */
export const readOwnGuru = async (id?: string) =>
  (await getGuruMe().catch(nothing)) || (id ? getGuruById(id).catch(nothing) : null)

/** Contacts and password change only with the present password. */
type OwnChanges = Payload<Guru> & { old_password?: string; new_password?: string }

export const updateGuruMe = (changes: OwnChanges) => apiRequest<Answer>('put', `${path}/me`, { data: changes })
