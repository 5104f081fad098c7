import { postMoney } from '@/cooperative/api'

import type { UnifiedPaymentRequest, UnifiedPaymentResult } from './rules'

export const tellerApi = {
  post: async (data: UnifiedPaymentRequest): Promise<UnifiedPaymentResult> => {
    const answer = await postMoney<Omit<UnifiedPaymentResult, 'success'>>('/cooperative/teller', data, {
      // While the member is still served, the counter itself reads what was booked. Served again, the next instalment is due.
      isMeant: ({ isLeft, data: earlier }) =>
        // Of one from before a reload nobody knows whose it was.
        !!isLeft && (!earlier || (earlier as UnifiedPaymentRequest).memberId === data.memberId),
    })
    return { ...answer.data, success: true }
  },
}
