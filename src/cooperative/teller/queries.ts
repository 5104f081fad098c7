import { queryOptions } from '@tanstack/react-query'

import { loanApi } from '@/cooperative/loans/api'
import { memberApi } from '@/cooperative/members/api'
import { savingsQueries } from '@/cooperative/savings/queries'
import { orderSavingAccounts } from '@/cooperative/savings/rules'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'

/** A member's accounts and loans, read anew for each visit to the counter. */
export const counterQuery = (memberId: string) =>
  queryOptions({
    queryKey: ['coop-members', 'counter', memberId],
    queryFn: async () => {
      const [member, loans, categories] = await Promise.all([
        memberApi.get(memberId),
        // Not every teller takes instalments.
        loanApi.list({ memberId }).catch(orNone),
        // A member's record only names them, without what is due and what can be withdrawn.
        cache.fetchQuery(savingsQueries.categories()).catch(orNone),
      ])
      return {
        member: { ...member, savings: orderSavingAccounts(member.savings, categories) },
        // Officers may be given the whole loan book, and nobody pays for somebody else.
        loans: loans.filter((loan) => loan.member.memberNo === member.memberNo),
      }
    },
    gcTime: 0,
    staleTime: Infinity,
  })
