/*
 * Shows the tab strip of the books and, below it, the date filter and the links to related pages.
 * It keeps no state: tab and period come from the caller, and each choice is reported back. The
 * two date pickers correct each other, so that a period reported from them does not end before it
 * starts.
 */
import { ListTree, Wallet, WandSparkles } from 'lucide-react'
import { useNavigate } from 'react-router'

import { isSame } from '@/core/edits'
import { AppButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'

import { yearToDate, type ReportPeriod } from './rules'

/**
 * The order here is the order on screen. The const assertion keeps the ids literal, which the type
 * below depends on.
 */
const tabs = [
  { id: 'journal', label: 'Jurnal Umum' },
  { id: 'ledger', label: 'Buku Besar' },
  { id: 'trial', label: 'Neraca Saldo' },
  { id: 'income', label: 'Laba Rugi' },
  { id: 'balance', label: 'Neraca' },
  { id: 'cash', label: 'Arus Kas' },
  { id: 'payroll', label: 'Potongan Gaji' },
] as const

/**
 * Derived from the list, so a new tab widens the type, and lookups keyed by it must then gain an
 * entry.
 */
export type AccountingTab = (typeof tabs)[number]['id']

type Props = {
  tab: AccountingTab
  onTabChange: (tab: AccountingTab) => void
  period: ReportPeriod
  onPeriodChange: (period: ReportPeriod) => void
  /**
   * False hides the setup button.
   */
  onSetup: false | (() => void)
}

/** The steps of bookkeeping in their order, and the days that they cover. */
export function AccountingWorkflowHeader({ tab, onTabChange, period, onPeriodChange, onSetup }: Props) {
  const navigate = useNavigate()
  // Days are compared as text, which works for year-month-day strings. With 1 to 31 March chosen,
  // a start of 10 May moves the end to 10 May too. An end in December of the year before moves the
  // start to 1 January of that earlier year. An emptied picker is ignored, so both ends stay
  // filled.
  const { from, to } = period
  // The period that clearing returns to. The filter count is 0 while the chosen period equals it
  // and 1 otherwise.
  const usual = yearToDate()
  // Balances stand on a day, and the deductions have their own month.
  const isOnOneDay = tab === 'trial' || tab === 'balance'
  return (
    <>
      <TabSwitcher
        className="max-lg:mx-gutter"
        aria-label="Buku dan laporan"
        options={tabs}
        value={tab}
        onChange={onTabChange}
      />
      <div className="flex flex-wrap items-center justify-between gap-2 max-lg:px-gutter">
        {tab !== 'payroll' && (
          <Filters count={Number(!isSame(period, usual))} onClear={() => onPeriodChange(usual)}>
            <div className="flex min-w-0 items-center gap-2 text-sm text-muted max-sm:grid max-sm:w-full max-sm:grid-cols-[auto_1fr] sm:*:[div]:w-56">
              {!isOnOneDay && <span className="sm:hidden">Dari</span>}
              {!isOnOneDay && (
                <DatePicker
                  aria-label="Dari tanggal"
                  value={from}
                  onChange={(day) => day && onPeriodChange({ from: day, to: day > to ? day : to })}
                />
              )}
              <span>{isOnOneDay ? 'Per' : 's.d.'}</span>
              <DatePicker
                aria-label="Sampai tanggal"
                value={to}
                onChange={(day) =>
                  day && onPeriodChange({ from: day < from ? `${day.slice(0, 4)}-01-01` : from, to: day })
                }
              />
            </div>
          </Filters>
        )}
        <div className="ml-auto flex flex-wrap gap-2">
          <AppButton variant="toolbarOutline" onClick={() => void navigate('/cooperative/cash-bank')}>
            <Wallet className="max-sm:hidden" aria-hidden />
            Kas & Bank
          </AppButton>
          <AppButton variant="toolbarOutline" onClick={() => void navigate('/cooperative/chart-of-accounts')}>
            <ListTree className="max-sm:hidden" aria-hidden />
            Bagan Akun
          </AppButton>
          {onSetup && (
            <AppButton variant="toolbarOutline" aria-label="Setup Koperasi" onClick={onSetup}>
              <WandSparkles aria-hidden />
              <span className="max-sm:hidden">Setup</span>
            </AppButton>
          )}
        </div>
      </div>
    </>
  )
}
