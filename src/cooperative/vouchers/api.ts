import { cleanVoucher, STORE } from '@/cooperative/store/api'
import type { CoopVoucher } from '@/cooperative/store/rules'
import { getList } from '@/core/lists'
import { type Raw, getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { NewVoucher, OwnPoints } from './rules'

const path = `${STORE}/vouchers`

export const voucherApi = {
  list: () => getList(path, { clean: cleanVoucher }),
  own: () => getList(`${path}/me`, { clean: cleanVoucher }),
  create: (data: NewVoucher) => apiRequest('post', path, { data }),
  remove: ({ id }: { id: string }) => apiRequest('delete', `${path}/${id}`),
  ownPoints: () => getRecord<OwnPoints>(`${STORE}/points/me`),
  exchange: async (points: number) =>
    cleanVoucher((await apiRequest<Raw<CoopVoucher>>('post', `${STORE}/points/exchange`, { data: { points } })).data),
}
