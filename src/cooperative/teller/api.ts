import { apiRequest } from '@/core/request'

import type { UnifiedPaymentRequest, UnifiedPaymentResult } from './rules'

export const tellerApi = {
  post: async (data: UnifiedPaymentRequest): Promise<UnifiedPaymentResult> => {
    const answer = await apiRequest<Omit<UnifiedPaymentResult, 'success'>>('post', '/cooperative/teller', {
      data,
    })
    return { ...answer.data, success: true }
  },
}
