/*
 * Puts the bookkeeping tabs on one page and hands the same period to whichever view is open. The
 * period and the tab live here, above the views, so the chosen days survive a change of tab. The
 * header reports changes of either, and the setup wizard can be opened from the banner or from the
 * header.
 */
import { lazy, Suspense, useState } from 'react'

import { CoopSetupBanner, CoopSetupWizardModal } from '@/cooperative/setup/embeds'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { AccountingWorkflowHeader, type AccountingTab } from './AccountingWorkflowHeader'
import { GeneralLedgerSection } from './GeneralLedgerSection'
import { JournalTable } from './JournalTable'
import { yearToDate, type ReportPeriod } from './rules'
import { useKeepsBooks } from './state'
import { BalanceSheetReport, CashFlowStatementReport, IncomeStatementReport } from './Statements'
import { TrialBalanceSection } from './TrialBalanceSection'

/**
 * Fetched when its tab is first opened; the Suspense around the view shows the spinner meanwhile.
 */
const Payroll = lazy(() => import('./Payroll'))

/**
 * The keys must cover every AccountingTab, because the open tab is looked up here directly. Each
 * view has to accept a period.
 */
const views = {
  journal: JournalTable,
  ledger: GeneralLedgerSection,
  trial: TrialBalanceSection,
  income: IncomeStatementReport,
  balance: BalanceSheetReport,
  cash: CashFlowStatementReport,
  payroll: Payroll,
}

/** The cooperative's books, from the journal to the statements. */
export default function Accounting({ hideLayout = false }: { hideLayout?: boolean }) {
  const [tab, setTab] = useState<AccountingTab>('journal')
  const [chosen, setPeriod] = useState<ReportPeriod>()
  // Until someone picks days, the default is worked out on every render and not stored.
  const period = chosen ?? yearToDate()
  // Once it has been opened it stays mounted, and keeps what was typed.
  const [wizard, setWizard] = useState<'open' | 'closed'>()
  const View = views[tab]
  const books = (
    <div className="grid grid-cols-1 gap-3">
      <Suspense>
        <CoopSetupBanner onOpen={() => setWizard('open')} />
      </Suspense>
      {wizard && (
        <OnDemand>
          <CoopSetupWizardModal isOpen={wizard === 'open'} onClose={() => setWizard('closed')} />
        </OnDemand>
      )}
      <AccountingWorkflowHeader
        tab={tab}
        onTabChange={setTab}
        period={period}
        onPeriodChange={setPeriod}
        onSetup={useKeepsBooks() && (() => setWizard('open'))}
      />
      <Suspense fallback={<Spinner />}>
        <View period={period} />
      </Suspense>
    </div>
  )
  // The content is the same either way; hideLayout only drops the page frame, for use inside
  // another page.
  return hideLayout ? books : <AcademicPageLayout title="Buku Akuntansi">{books}</AcademicPageLayout>
}
