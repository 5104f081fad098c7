import { onlyOnce } from '@/cooperative/savings/api'
import { apiRequest } from '@/core/request'

import type { UnifiedPaymentRequest, UnifiedPaymentResult } from './rules'

export const tellerApi = {
  post: async (data: UnifiedPaymentRequest, key: string): Promise<UnifiedPaymentResult> => {
    const answer = await apiRequest<Omit<UnifiedPaymentResult, 'success'>>('post', '/cooperative/teller', {
      data,
      ...onlyOnce(key),
    })
    return { ...answer.data, success: true }
  },
}
