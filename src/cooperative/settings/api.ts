import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Delegation, DelegationChoice } from './rules'

export const delegationApi = {
  get: () => getRecord<Delegation>('/cooperative/delegation'),
  save: (data: DelegationChoice) => apiRequest('put', '/cooperative/delegation', { data }),
}
