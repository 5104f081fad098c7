import { Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { LatestRead } from '@/print/preview/readiness'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

import { loanQueries } from './queries'
import { isDisbursed, type CoopLoan } from './rules'

const papers = [
  { name: 'Kartu Kendali', Paper: lazy(() => import('./PrintLoanCard')) },
  { name: 'Akad Pinjaman', Paper: lazy(() => import('./PrintLoanAgreement')) },
  { name: 'Kuitansi Pencairan', Paper: lazy(() => import('./PrintLoanReceipt')) },
]

/** The buttons of a loan's three documents. A request has none: they would certify money that was never paid. */
export function LoanPapers({ loan }: { loan: CoopLoan }) {
  const [shown, show] = useState<(typeof papers)[number]>()
  if (!isDisbursed(loan)) return null
  return (
    <>
      {papers.map((paper) => (
        <AppButton key={paper.name} variant="outline" onClick={() => show(paper)}>
          <Printer aria-hidden /> {paper.name}
        </AppButton>
      ))}
      <OnDemand>
        {shown && (
          // Another counter may have taken an instalment since the page was opened.
          <LatestRead name="Pinjaman" query={loanQueries.detail(loan.id)}>
            <shown.Paper loan={loan} onClose={() => show(undefined)} />
          </LatestRead>
        )}
      </OnDemand>
    </>
  )
}
