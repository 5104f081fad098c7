import { mayDouble, type Attempt } from '@/core/attempts'
import { apiRequest, Failure, orNull } from '@/core/request'

/** Below it are products, sales, purchases and vouchers. */
export const STORE = '/cooperative/toko'

/** The answer is the record itself, or holds it in `data`. */
export const storeRequest: typeof apiRequest = (method, path, options) =>
  apiRequest(method, path, { ...options, bare: true })

/** The signed-in person's, as the server keeps it; `null` for somebody who is no member. Every student's home asks it. */
export const getOwnMembership = <Member extends { status?: string }>(): Promise<Member | null> =>
  apiRequest<Member | null>('get', '/cooperative/members/me').then(({ data }) => data, orNull)

const UNSURE =
  'Jawaban atas transaksi sebelumnya tidak sampai, jadi mungkin sudah tercatat. Periksa riwayatnya; jika belum ada, tekan sekali lagi.'

/**
 * Whoever changes a payment after a lost answer would book it beside the first one. Whatever the answer holds, the money is
 * booked unless it is refused.
 */
export async function postMoney<T>(
  path: string,
  data: unknown,
  { isMeant }: { isMeant?: (earlier: Attempt) => boolean } = {},
) {
  if (mayDouble(path, data, isMeant)) throw new Failure(UNSURE, { isRefusal: true, status: 409 })
  return apiRequest<T>('post', path, { data, bare: true })
}
