import { mayDouble, type Attempt } from '@/core/attempts'
import { apiRequest, Failure, withRecordOrNone } from '@/core/request'

/** Below it are products, sales, purchases and vouchers. */
export const STORE = '/cooperative/toko'

/** The signed-in person's, as the server keeps it; `null` for somebody who is no member. Every student's home asks it. */
export const getOwnMembership = async <Member extends { status?: string }>(): Promise<Member | null> =>
  (await apiRequest<Member | null>('get', '/cooperative/members/me').then(withRecordOrNone)).data

const UNSURE =
  'Jawaban atas transaksi sebelumnya tidak sampai, jadi mungkin sudah tercatat. Periksa riwayatnya; jika belum ada, tekan sekali lagi.'

/** Whoever changes a payment after a lost answer would book it beside the first one. */
export async function postMoney<T>(
  path: string,
  data: unknown,
  { isMeant, ...options }: { bare?: true; isMeant?: (earlier: Attempt) => boolean } = {},
) {
  if (mayDouble(path, data, isMeant)) throw new Failure(UNSURE, { isRefusal: true, status: 409 })
  return apiRequest<T>('post', path, { ...options, data })
}
