/*
 * Reads the signed-in member's record and lays out totals, dues and accounts from it. Three states
 * steer the page: undefined shows the reading state, null the banner for non-members, and a record
 * the savings themselves. No rights or pay handler are passed down, so nothing here starts a cash
 * transaction.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { useLiveQuery } from '@/core/live'
import { Reading } from '@/ui/feedback/Feedback'
import { Page } from '@/ui/frame/Page'

import { MemberAccounts } from './MemberAccounts'
import { savingsQueries } from './queries'
import { memberRows, orderSavingAccounts } from './rules'
import { SavingInsightsPanel } from './SavingInsightsPanel'
import { SavingStatsBanner } from './SavingStatsBanner'

/** The signed-in member's own accounts. Within the portal the page's title is the portal's. */
export function OwnSavings({ isPage }: { isPage: boolean }) {
  // Null is an answer, not a gap, so the checks below compare with `===` and keep it apart from
  // undefined.
  const me = useLiveQuery(memberQueries.me(), { shortestPause: 30_000 })
  // Without the list, the accounts' own categories do.
  const { data: categories = [] } = useQuery(savingsQueries.categories())
  // The dues panel is drawn for an ACTIVE member only, while totals and accounts show for any
  // status.
  return (
    <Page title={isPage ? 'Simpanan Saya' : undefined}>
      {me.data === undefined && <Reading query={me} name="Simpanan" />}
      <Suspense>{me.data === null && <NonMemberBanner className="max-lg:m-gutter" />}</Suspense>
      {me.data && (
        <>
          <SavingStatsBanner rows={memberRows(me.data.savings)} isLoading={false} />
          {me.data.status === 'ACTIVE' && (
            <SavingInsightsPanel accounts={orderSavingAccounts(me.data.savings, categories)} />
          )}
          <MemberAccounts member={me.data} />
        </>
      )}
    </Page>
  )
}
