import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { loanApi, type LoanScope } from './api'

/** A loan carries its borrower's savings. */
const meta = { shows: ['coop-savings'] } as const

export const loanQueries = {
  list: (scope: LoanScope = {}) =>
    queryOptions({ queryKey: [...coopQueryKeys.loansList, scope], queryFn: () => loanApi.list(scope), meta }),
  metrics: (scope: LoanScope = {}) =>
    queryOptions({ queryKey: ['coop-loans', 'metrics', scope], queryFn: () => loanApi.metrics(scope) }),
  detail: (id: string) =>
    queryOptions({ queryKey: ['coop-loans', 'detail', id], queryFn: () => loanApi.get(id), meta }),
}
