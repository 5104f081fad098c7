/*
 * Lets a person choose a month, read how its depreciation stands and book it after confirming. The
 * status query follows the chosen month and supplies the panel's text, the text of the
 * confirmation and the test for enabling the button.
 */
import { useQuery } from '@tanstack/react-query'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { isDay } from '@/core/days'
import { useChosenMonth } from '@/core/useToday'
import { AppButton } from '@/ui/controls/AppButton'
import { MonthInput } from '@/ui/controls/MonthInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { assetQueries } from './queries'
import type { DepreciationStatus } from './rules'
import { useDepreciate } from './writes'

/** Books one month's straight-line depreciation. */
export function DepreciationRun() {
  const [chosen, choose] = useChosenMonth()
  // The part `03` becomes 3, so months count from 1. A cleared choice gives year 0 and no month,
  // despite the cast, and the query below is then switched off.
  const [year, month] = chosen.split('-').map(Number) as [number, number]
  // Adding a first day turns the month into a full date that `isDay` can check, so an empty or
  // incomplete month asks the server nothing.
  const status = useQuery({ ...assetQueries.depreciation({ month, year }), enabled: isDay(`${chosen}-01`) })
  const depreciate = useDepreciate()
  const confirm = useConfirm()

  async function run() {
    // The data is there by now, because the button stays disabled until a status with something
    // due has arrived.
    const description = `${textOf(status.data!)} Jurnal penyusutan tidak dapat dibatalkan.`
    // Month and year are those of the render in which the button was pressed, so the booking
    // matches the text that was confirmed.
    if (await confirm({ title: 'Bukukan penyusutan?', description, confirmText: 'Bukukan' }))
      depreciate.mutate({ month, year })
  }

  return (
    <div className="flex card flex-wrap items-center gap-2 px-3 py-2 sm:gap-x-3">
      <div className="min-w-0 grow basis-64">
        <h2 className="font-semibold">Penyusutan bulanan (garis lurus)</h2>
        <p className="text-sm text-muted">{status.data && textOf(status.data)}</p>
        <FailedRead query={status} name="Status penyusutan" />
      </div>
      <div className="w-42 sm:w-48">
        <MonthInput aria-label="Bulan penyusutan" value={chosen} onChange={choose} />
      </div>
      <AppButton
        variant="outline"
        className="max-sm:px-2 max-sm:text-sm"
        disabled={!status.data?.dueCount}
        isLoading={depreciate.isPending}
        onClick={() => void run()}
      >
        Bukukan Penyusutan
      </AppButton>
    </div>
  )
}

/**
 * What is still due comes first: with 2 assets due and 50000 already posted, only the 2 are
 * mentioned. The posted amount appears once nothing is due.
 */
function textOf({ dueCount, dueAmount, postedAmount }: DepreciationStatus) {
  if (dueCount) return `${dueCount} aset belum disusutkan, sebesar ${formatLedgerRupiah(dueAmount)}.`
  return postedAmount
    ? `Sudah dibukukan: ${formatLedgerRupiah(postedAmount)}.`
    : 'Tidak ada aset yang disusutkan pada bulan ini.'
}
