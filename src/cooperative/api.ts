import { apiRequest, withRecordOrNone } from '@/core/request'

/** Below it are products, sales, purchases and vouchers. */
export const STORE = '/cooperative/toko'

/** The signed-in person's, as the server keeps it; `null` for somebody who is no member. Every student's home asks it. */
export const getOwnMembership = async <Member extends { status?: string }>(): Promise<Member | null> =>
  (await apiRequest<Member | null>('get', '/cooperative/members/me').then(withRecordOrNone)).data
