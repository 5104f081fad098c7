/*
 * Shows one SHU period and leads it from draft to distribution. The period read at the top feeds
 * everything below it: the figures, the allocation table and the buttons for the next step. An
 * open period can have its rules adjusted, its totals pulled, its shares calculated and then be
 * approved; a closed one can at most be distributed. The actions go out as writes, while what is
 * shown follows from the period data.
 */
import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { readAnew } from '@/core/cache'
import { useLiveQuery } from '@/core/live'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { PageFigures } from '@/ui/frame/PageParts'

import { AllocationTable } from './AllocationTable'
import { periodDays, PeriodStatus } from './PeriodStatus'
import { shuQueries } from './queries'
import {
  isClosed,
  sharesAsNumbers,
  SHU_SHARES,
  shuShares,
  surplusOf,
  unclaimedOf,
  type ShuPeriodDetail as Period,
} from './rules'
import { ShuRulesForm } from './ShuRulesForm'
import { useShuRights } from './state'
import { useShuRulesForm } from './useShuRulesForm'
import { useApproveShu, useCalculateShu, useDistributeShu, useSavePeriodRules, useSyncPeriod } from './writes'

export default function ShuPeriodDetail({ id, onBack }: { id: string; onBack: () => void }) {
  const read = useLiveQuery(shuQueries.period(id), { shortestPause: 5000 })
  // Until the period has been read, only the back button and the reading state appear, so a failed
  // read still leaves a way out.
  const period = read.data
  return (
    <>
      <div className="flex flex-wrap items-center justify-end gap-2 max-lg:px-gutter">
        <IconButton icon={ArrowLeft} label="Kembali ke daftar periode" onClick={onBack} />
        {period && (
          <>
            <div className="mr-auto grow basis-48">
              <h2 className="font-semibold">
                Tahun Buku {period.year} <PeriodStatus {...period} />
              </h2>
              <p className="text-sm text-muted">{periodDays(period)}</p>
            </div>
            <NextSteps period={period} />
          </>
        )}
      </div>
      {period ? <Figures period={period} /> : <Reading query={read} name="Periode SHU" />}
    </>
  )
}

/** Closing a year cannot be undone, and divides the period's surplus, whatever has been booked since. */
function differenceOf(period: Period) {
  const { booked } = period
  // Undefined means there is nothing to warn about: no booked totals came along, the period is
  // closed, or both surpluses agree. Only the surplus is compared, so revenue and expense that are
  // both 100 higher in the books give no warning.
  if (!booked || isClosed(period) || surplusOf(booked) === surplusOf(period)) return undefined
  return `SHU menurut pembukuan saat ini ${formatLedgerRupiah(surplusOf(booked))}, sedangkan periode ini memakai ${formatLedgerRupiah(surplusOf(period))}.`
}

function Figures({ period }: { period: Period }) {
  // The result is absent until the period has been calculated; the rules are there before, so the
  // percentages show without amounts.
  const { result, rules } = period
  const unclaimed = unclaimedOf(period)
  // The unclaimed part sits inside the reserve fund, so it is taken out here and shown in a row of
  // its own. With a reserve of 30,000 and 5,000 unclaimed, the rows read 25,000 and 5,000 and
  // still add up. The copy matters: changing result.funds itself would alter the period data that
  // other parts read.
  const funds = result && { ...result.funds, porsiCadangan: result.funds.porsiCadangan - unclaimed }
  return (
    <>
      {differenceOf(period) && (
        <AppAlert variant="warning">{differenceOf(period)} Tarik data Laba Rugi untuk menyamakannya.</AppAlert>
      )}
      <PageFigures
        isLoading={false}
        stats={[
          { title: 'SHU Bersih', value: formatLedgerRupiah(surplusOf(period)) },
          { title: 'Pendapatan', value: formatLedgerRupiah(period.totalRevenue) },
          { title: 'Beban', value: formatLedgerRupiah(period.totalExpense) },
        ]}
      />
      <div className="grid card grid-cols-2 gap-2 p-2 md:grid-cols-3 xl:grid-cols-6">
        {shuShares.map((share) => (
          <DetailRow
            key={share}
            label={`${SHU_SHARES[share]} ${rules[share]}%`}
            value={funds && formatLedgerRupiah(funds[share])}
          />
        ))}
        {unclaimed > 0 && (
          <DetailRow label="Tidak Terbagi, Masuk Dana Cadangan" value={formatLedgerRupiah(unclaimed)} />
        )}
      </div>
      <AllocationTable allocations={result?.allocations} />
    </>
  )
}

/**
 * Offers the actions that fit the period's state and the user's rights. The confirmations for
 * approving and distributing are prepared on each render, because hooks may not follow the early
 * return for closed periods.
 */
function NextSteps({ period }: { period: Period }) {
  const may = useShuRights()
  // The rules dialog is mounted only while this is true, so each opening starts a new form from
  // the period's current rules.
  const [isAdjusting, setAdjusting] = useState(false)
  const sync = useSyncPeriod()
  const calculate = useCalculateShu()
  // The confirmation repeats any difference from the books, since this is the last chance to pull
  // new totals. Without a difference the text would begin with a space, which trim removes.
  const approve = useRowAction<Period>(useApproveShu(), ({ year }) => ({
    title: `Sahkan SHU dan tutup Tahun Buku ${year}?`,
    description:
      `${differenceOf(period) ?? ''} Setelah ditutup, tahun ini tidak menerima jurnal lagi dan tidak dapat dibuka kembali.`.trim(),
    confirmText: 'Sahkan',
    style: 'warning',
  }))
  // The amount named is the two member funds together, not the whole surplus: 600 for capital and
  // 400 for transactions give 1,000, whatever the other funds hold.
  const distribute = useRowAction<Period>(useDistributeShu(), ({ year, result }) => ({
    title: `Bagikan SHU ${year}?`,
    description: `${formatLedgerRupiah(result && result.funds.porsiJasaModal + result.funds.porsiJasaTransaksi)} masuk ke simpanan sukarela anggota. Ini tidak dapat dibatalkan.`,
    confirmText: 'Bagikan',
    style: 'warning',
  }))

  // After closing, the one action left is distribution, and only for an APPROVED period with a
  // surplus above zero and a user who may approve. Otherwise the expression is false and React
  // renders nothing.
  if (isClosed(period)) {
    return (
      period.status === 'APPROVED' &&
      surplusOf(period) > 0 &&
      may.approve && <AppButton onClick={() => distribute.run(period)}>Bagikan SHU</AppButton>
    )
  }
  // Approval appears only once a result exists, so calculation has to come first. A result also
  // turns the calculate button into a quieter "Hitung Ulang".
  return (
    <div className="flex flex-wrap gap-2">
      {may.manage && (
        <AppButton variant="outline" onClick={() => setAdjusting(true)}>
          Sesuaikan Aturan
        </AppButton>
      )}
      {may.calculate && (
        <>
          <AppButton variant="outline" isLoading={sync.isPending} onClick={() => sync.mutate(period.id)}>
            Tarik data Laba Rugi
          </AppButton>
          <AppButton
            variant={period.result ? 'outline' : 'primary'}
            isLoading={calculate.isPending}
            onClick={() => calculate.mutate(period.id)}
          >
            {period.result ? 'Hitung Ulang' : 'Hitung SHU'}
          </AppButton>
        </>
      )}
      {may.approve && period.result && <AppButton onClick={() => approve.run(period)}>Sahkan & Tutup Buku</AppButton>}
      {isAdjusting && <PeriodRules period={period} onClose={() => setAdjusting(false)} />}
    </div>
  )
}

/**
 * Edits the copy of the rules held by this period, not the cooperative's general ones.
 */
function PeriodRules({ period, onClose }: { period: Period; onClose: () => void }) {
  const save = useSavePeriodRules(period.id)
  const form = useShuRulesForm(period.rules, 'shu', {
    // Rereads the whole period but hands the form just its rules, or undefined if no period came
    // back.
    readAgain: async () => (await readAnew(shuQueries.period(period.id)))?.rules,
    isPending: save.isPending,
    // The dialog closes on success only, so a failed save leaves the typed values in place.
    write: (typed) => save.mutate(sharesAsNumbers(typed), { onSuccess: onClose }),
  })
  return (
    <Modal title={`Aturan Tahun Buku ${period.year}`} size="3xl" onClose={onClose}>
      <ShuRulesForm {...form} canManageShu />
    </Modal>
  )
}
