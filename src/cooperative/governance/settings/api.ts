import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Delegation, DelegationChoice } from './rules'

export const delegationApi = {
  get: () => getRecord<Delegation>('/cooperative/delegation'),
  save: (data: DelegationChoice) => apiRequest('put', '/cooperative/delegation', { data }),
}

/** Stores a logo and tells where it lies. Servers name that in three places. */
export async function uploadCoopLogo(file: File) {
  const data = new FormData()
  data.append('file', file)
  const answer: { data?: { url?: string } | string | null; url?: string } = await apiRequest('post', '/upload', {
    data,
  })
  return typeof answer.data === 'string' ? answer.url || answer.data : answer.data?.url || answer.url || ''
}
