/*
 * Offers the accounts that pass a filter as select options, together with the loading and error
 * state of the query behind them.
 */
import { useQuery } from '@tanstack/react-query'

import { accountQueries } from './queries'
import { postingOptions, type AccountOption, type AccountType, type CoopAccount } from './rules'

type Offer = { type?: AccountType; only?: (account: CoopAccount) => boolean; fallback: AccountOption[] }

/** What a `SearchableSelect` needs to offer accounts. */
export function useAccountChoice({ type, only = () => true, fallback }: Offer) {
  // Until data arrives the list is empty, so `filter` still works and `postingOptions` has the
  // fallback to go by.
  const { data = [], isLoading, isError, refetch } = useQuery(accountQueries.flat(type))
  return { options: postingOptions(data.filter(only), fallback), isLoading, isError, refetch }
}
