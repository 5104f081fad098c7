/*
 * Switches one page between the list of all members and the service of a single one, depending on
 * whether a member's id is held. A card, a search or a row of the table sets that id, and paying
 * or leaving clears it. The counter, the dues and the accounts get the same id, so they change
 * together. The passbook and the export keep states of their own and open over the page.
 */
import { lazy, Suspense, useMemo, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { CoopFiscalYearSelector } from '@/cooperative/shu/embeds'
import { QuickTransactionPanel } from '@/cooperative/teller/embeds'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useReaderField } from '@/ui/form/useReaderField'
import { useScansOutsideFields } from '@/ui/form/useScansOutsideFields'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { savingsQueries } from './queries'
import { memberRows } from './rules'
import { SavingsTable } from './SavingsTable'
import { SavingStatsBanner } from './SavingStatsBanner'
import { ServedAccounts, ServedDues } from './ServedMember'

/**
 * Loaded when first opened, so the desk itself starts without the code of either dialog.
 */
const SavingsPassbookModal = lazy(() => import('./SavingsPassbookModal'))
const SavingExportModal = lazy(() => import('./SavingExportModal'))

const codes = { deposit: 'cooperative.savings.deposit', withdraw: 'cooperative.savings.withdraw' } as const

/** The counter above the list of all members. While somebody is served, their accounts take the list's place. */
export function SavingsDesk() {
  const may = useRights(codes)
  // One of the two rights is enough for the counter. An officer with neither still gets the list
  // and can look into accounts, and has a button of their own to go back.
  const isTeller = may.deposit || may.withdraw
  // A busy till posts every few seconds, and the list is long.
  const accounts = useLiveQuery(savingsQueries.list(), { shortestPause: 15_000 })
  // Stays undefined until the accounts are read. The memo spares grouping the long list again when
  // only a dialog opens or the served member changes.
  const rows = useMemo(() => accounts.data && memberRows(accounts.data), [accounts.data])
  const [servedId, setServed] = useState<string>()
  const [passbookOf, openPassbook] = useState<string>()
  const [isExporting, setExporting] = useState(false)
  // Shared by the counter, which attaches it to its search field, by the reader hook and by
  // serveNext. It is null for an officer without a counter.
  const search = useRef<HTMLInputElement>(null)
  useReaderField(search)
  // It would press the last button again, and so open another deposit of the member before.
  useScansOutsideFields((_code, isSure) => {
    // False leaves the code to others: with nobody served the search may take it, and an unsure
    // one may be ordinary typing. True claims it, so its Enter reaches no button.
    if (!servedId || !isSure) return false
    toast.error('Selesaikan layanan anggota ini dahulu, lalu tempelkan kartu lagi.')
    return true
  })
  const serve = (memberId: string) => {
    setServed(memberId)
    // The row that was pressed may be far down the list, while the counter is at the top.
    scrollTo(0, 0)
  }
  const leave = () => setServed(undefined)
  const serveNext = () => {
    // Comes first, so that the desk is back at its search by the time the timer wants to focus it.
    leave()
    // The slip's print frame has taken the focus.
    setTimeout(() => search.current?.focus(), 500)
  }
  // The list is hidden and not removed while somebody is served, so the table keeps its state
  // until the teller returns. The dues and accounts are keyed by member and start afresh for the
  // next one, so nothing typed for one member carries over to another.
  return (
    <AcademicPageLayout title="Simpanan Anggota" instruction={guide}>
      {!servedId && <SavingStatsBanner rows={rows} isLoading={accounts.isLoading} />}
      <div className={servedId ? 'grid grid-cols-1 items-start gap-2 lg:grid-cols-[3fr_2fr] lg:gap-3' : 'empty:hidden'}>
        {isTeller && (
          <section aria-label="Loket transaksi" className="card px-gutter py-3 lg:p-4">
            <Suspense fallback={<Spinner />}>
              <QuickTransactionPanel ref={search} memberId={servedId} onSelect={serve} onCancel={leave} />
            </Suspense>
          </section>
        )}
        {servedId && <ServedDues key={servedId} memberId={servedId} canDeposit={may.deposit} onPaid={serveNext} />}
      </div>
      {servedId && !isTeller && (
        <AppButton variant="outline" className="self-start max-lg:mx-gutter" onClick={leave}>
          Kembali ke daftar
        </AppButton>
      )}
      {servedId && <ServedAccounts key={servedId} memberId={servedId} may={may} />}
      <div hidden={!!servedId} className="grid grid-cols-1 gap-2 lg:gap-3">
        <SavingsTable
          accounts={accounts}
          rows={rows}
          onServe={({ memberId }) => serve(memberId)}
          onPassbook={({ memberId }) => openPassbook(memberId)}
          onExport={() => setExporting(true)}
        />
        <Suspense>
          <CoopFiscalYearSelector />
        </Suspense>
      </div>
      <OnDemand>
        {passbookOf && (
          <SavingsPassbookModal
            memberId={passbookOf}
            canCorrect={may.withdraw}
            onClose={() => openPassbook(undefined)}
          />
        )}
        {isExporting && <SavingExportModal onClose={() => setExporting(false)} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Stands below its use without harm: it is read when the desk renders, and by then the whole
 * module has run.
 */
const guide = {
  title: 'Panduan Simpanan Anggota',
  description: 'Layani setoran, penarikan dan angsuran di loket, lalu cetak buku tabungan atau rekap kas.',
  items: [
    { text: 'Tempelkan kartu, pindai QR, atau tekan Transaksi pada baris anggota.' },
    { text: 'Simpanan Pokok dilunasi lebih dahulu, lalu Simpanan Wajib bulan berjalan.' },
    { text: 'Salah input? Buka Buku, lalu tekan Koreksi pada transaksinya.' },
  ],
}
