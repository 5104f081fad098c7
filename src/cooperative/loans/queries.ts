import { queryOptions } from '@tanstack/react-query'

import { memberQueries } from '@/cooperative/members/queries'
import { coopQueryKeys } from '@/cooperative/rules'
import { cache } from '@/core/cache'

import { loanApi, type LoanScope } from './api'

/** An officer may read the whole loan book: only those under his own number are his. */
async function getLoans(scope: LoanScope) {
  const loans = await loanApi.list(scope)
  if (!scope.own || !loans.length) return loans
  const me = await cache.ensureQueryData(memberQueries.me())
  return loans.filter(({ member }) => member.memberNo === me?.memberNo)
}

/** A loan carries its borrower's savings. */
const meta = { shows: ['coop-savings'] } as const

export const loanQueries = {
  list: (scope: LoanScope = {}) =>
    queryOptions({ queryKey: [...coopQueryKeys.loansList, scope], queryFn: () => getLoans(scope), meta }),
  metrics: (scope: LoanScope = {}) =>
    queryOptions({ queryKey: ['coop-loans', 'metrics', scope], queryFn: () => loanApi.metrics(scope) }),
  detail: (id: string) =>
    queryOptions({ queryKey: ['coop-loans', 'detail', id], queryFn: () => loanApi.get(id), meta }),
}
