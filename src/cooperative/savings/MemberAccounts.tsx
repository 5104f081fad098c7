/*
 * Shows a member's savings accounts as a list on mobile or as cards elsewhere, with one account
 * always chosen once there is any. The choice is kept as an id and looked up again on each render,
 * so the history panel, the PDF exports and the transaction dialog all work on the current account
 * object. Two more states, the passbook tab and the cash direction, decide which dialog is open.
 */
import { lazy, useState } from 'react'

import { isActiveMember, type CoopMember } from '@/cooperative/members/rules'
import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

import { AccountCard } from './AccountCard'
import { AccountChip } from './AccountChip'
import { accountKind, formatRupiahRounded, isWithdrawable, orderSavingAccounts, type CashDirection } from './rules'
import { SavingsHistoryPanel } from './SavingsHistoryPanel'
import { printPassbookRecapPdf, printSavingMutationPdf } from './statements'

const SavingsPassbookModal = lazy(() => import('./SavingsPassbookModal'))
/**
 * React's lazy renders a module's default export, so SavingTransactionModal has to keep its
 * component as the default one.
 */
const SavingTransactionModal = lazy(() => import('./SavingTransactionModal'))

/**
 * Without `may` the view is read-only: neither cash button is drawn. A deposit also needs an
 * active member and a category not marked inactive; a missing category or flag counts as active.
 * The withdraw right also decides whether the passbook offers corrections.
 */
type Props = { member: CoopMember; may?: Record<'deposit' | 'withdraw', boolean> }

/** One member's accounts, and the history of the chosen one. */
export function MemberAccounts({ member, may }: Props) {
  const isMobile = useIsMobile()
  const [chosenId, choose] = useState<string>()
  const [passbookTab, openPassbook] = useState<string>()
  // Undefined means no transaction dialog; a direction both opens it and tells it which way the
  // money goes.
  const [direction, transact] = useState<CashDirection>()
  // The member is put on each account because the transaction dialog reads the name and number
  // from the account itself.
  const accounts = orderSavingAccounts(member.savings, []).map((account) => ({ ...account, member }))
  // An id that matches no account falls through to the first voluntary account, then to the first
  // of all. The result is an element of `accounts`, which is what lets the lists mark it with
  // `===`.
  const chosen =
    accounts.find(({ id }) => id === chosenId) ?? accounts.find((one) => accountKind(one) === 'SUKARELA') ?? accounts[0]
  // Reached only when the member has no accounts. The hooks stand above it, since React needs the
  // same hook calls on each render.
  if (!chosen) return <p className="p-gutter text-muted">Belum ada rekening simpanan.</p>
  // It stays this account's, whatever account is opened meanwhile.
  const begin = (next: CashDirection) => {
    // Until something is picked, the account shown is only the default and chosenId is undefined.
    // Storing its id first means a reordered list can't move the open dialog to another default.
    choose(chosen.id)
    transact(next)
  }
  return (
    <>
      {isMobile ? (
        <div className="card divide-y">
          {accounts.map((account) => (
            <button
              key={account.id}
              type="button"
              aria-pressed={account === chosen}
              className="flex min-h-12 w-full items-center justify-between gap-2 px-gutter aria-pressed:bg-pick-soft"
              onClick={() => choose(account.id)}
            >
              <AccountChip account={account} /> <b className="font-semibold">{formatRupiahRounded(account.amount)}</b>
            </button>
          ))}
        </div>
      ) : (
        <div className="grid grid-cols-[repeat(auto-fit,minmax(13rem,1fr))] gap-3">
          {accounts.map((account) => (
            <AccountCard
              key={account.id}
              account={account}
              isChosen={account === chosen}
              onChoose={() => choose(account.id)}
              onPreview={openPassbook}
            />
          ))}
        </div>
      )}
      <SavingsHistoryPanel
        selectedSaving={chosen}
        handleExportSingleSavingPdf={() => void printSavingMutationPdf(chosen, '/logo.png')}
        handleExportAllSavingsPdf={() => void printPassbookRecapPdf(chosen, accounts, '/logo.png')}
      >
        {may?.deposit && isActiveMember(member) && chosen.category?.isActive !== false && (
          <AppButton variant="outline" size="sm" onClick={() => begin('DEPOSIT')}>
            Setor Tunai
          </AppButton>
        )}
        {may?.withdraw && isWithdrawable(chosen) && (
          <AppButton variant="toolbarDanger" onClick={() => begin('WITHDRAWAL')}>
            Tarik Saldo
          </AppButton>
        )}
      </SavingsHistoryPanel>
      <OnDemand>
        {passbookTab && (
          <SavingsPassbookModal
            memberId={member.id}
            initialTab={passbookTab}
            canCorrect={may?.withdraw}
            onClose={() => openPassbook(undefined)}
          />
        )}
        {direction && (
          <SavingTransactionModal
            key={chosen.id}
            saving={chosen}
            transactionType={direction}
            onClose={() => transact(undefined)}
          />
        )}
      </OnDemand>
    </>
  )
}
