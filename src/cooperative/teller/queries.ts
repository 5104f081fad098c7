import { queryOptions } from '@tanstack/react-query'

import { loanApi } from '@/cooperative/loans/api'
import { memberApi } from '@/cooperative/members/api'

/** A member's accounts and loans, read anew for each visit to the counter. */
export const counterQuery = (memberId: string) =>
  queryOptions({
    queryKey: ['coop-members', 'counter', memberId],
    queryFn: async () => {
      const [member, loans] = await Promise.all([memberApi.get(memberId), loanApi.list({ memberId })])
      // A server that does not know the filter sends the whole loan book, and nobody pays for somebody else.
      return { member, loans: loans.filter((loan) => loan.member.memberNo === member.memberNo) }
    },
    gcTime: 0,
    staleTime: Infinity,
  })
