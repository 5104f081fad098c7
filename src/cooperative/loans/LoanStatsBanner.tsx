/*
 * Shows three key figures about loans, either the member's own or those of the whole book.
 * `isStudent` picks one of two builders, each of which turns the metrics into tuples that a single
 * layout then draws. The builders get an empty object when there are no metrics, so titles and
 * fallbacks exist from the first render and only the values wait.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronUp } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Skeleton } from '@/ui/feedback/Skeleton'

import type { LoanMetrics } from './rules'

type Props = {
  /** The member's own view. */
  isStudent: boolean
  /** Not there while it is read. */
  metrics?: LoanMetrics | null
  onPaymentInstructionsOpen: () => void
}

/**
 * The pill doubles as the React key of its card, so the pills within one set have to differ.
 */
type Figure = [title: string, pill: string, value: string, note: string, tag: ReactNode]

/**
 * `||` rather than `??` lets an empty string fall back as well. The notes and tags are fixed here,
 * whereas `ownFigures` takes its notes from the metrics.
 */
const boardFigures = (told: LoanMetrics): Figure[] => [
  [told.card1Title || 'Pengajuan Menunggu', 'Verifikasi', told.card1Val || '0 Berkas', 'Perlu Ditinjau', 'Antrean'],
  [told.card2Title || 'Pinjaman Aktif', 'Aktif', told.card2Val || '0 Berjalan', 'Sedang Berjalan', 'Terjadwal'],
  [told.card3Title || 'Total Penyaluran', 'Akumulasi', told.card3Val || 'Rp 0', 'Total Dana Salur', 'Kredit'],
]

/**
 * In the third card an overdue loan outranks the note that came with the metrics, and the button
 * to the payment instructions appears only when there are approved loans.
 */
const ownFigures = (told: LoanMetrics, howToPay: ReactNode): Figure[] => [
  [
    told.card1Title || 'Status Pinjaman',
    'Pribadi',
    told.card1Val || '-',
    told.card1Sub || 'Status Berkas',
    'Akun Aktif',
  ],
  [
    told.card2Title || 'Sisa Pokok Pinjaman',
    'Kewajiban',
    told.card2Val || 'Rp 0',
    told.card2Sub || 'Sisa Pokok',
    'Cicilan',
  ],
  [
    told.card3Title || 'Tagihan Berjalan',
    'Tagihan',
    told.card3Val || 'Rp 0',
    told.isOverdue ? '⚠️ Terlambat' : told.card3Sub || 'Lancar',
    told.hasApprovedLoans ? howToPay : 'Mandiri',
  ],
]

export function LoanStatsBanner({ isStudent, metrics, onPaymentInstructionsOpen }: Props) {
  // Matters on narrow screens only: the toggle is hidden from `sm` upwards, and the collapsed
  // state hides the figures only below it.
  const [isShown, show] = useState(true)
  // `undefined` means still being read and shows skeletons; `null` counts as an answer and shows
  // the fallbacks, such as `Rp 0`. The notes are made invisible rather than removed while loading,
  // which keeps their space.
  const isLoading = metrics === undefined
  const howToPay = (
    <AppButton variant="ecosystemSubtle" size="xs" onClick={onPaymentInstructionsOpen}>
      Cara Bayar →
    </AppButton>
  )
  const figures = isStudent ? ownFigures(metrics ?? {}, howToPay) : boardFigures(metrics ?? {})
  return (
    <section className="card">
      <div className="flex items-center justify-between px-gutter py-1 sm:hidden">
        <h2 className="font-semibold">Ringkasan Pinjaman</h2>
        <IconButton
          small
          label={isShown ? 'Sembunyikan ringkasan' : 'Tampilkan ringkasan'}
          icon={isShown ? ChevronUp : ChevronDown}
          onClick={() => show(!isShown)}
        />
      </div>
      <div
        className={clsx('grid max-md:divide-y max-sm:border-t md:grid-cols-3 md:divide-x', !isShown && 'max-sm:hidden')}
      >
        {figures.map(([title, pill, value, note, tag]) => (
          <div
            key={pill}
            className={clsx(
              'px-gutter py-2 max-sm:flex max-sm:flex-wrap max-sm:items-center max-sm:justify-between lg:px-4 lg:py-3',
              !isStudent && 'max-sm:py-0.5',
            )}
          >
            <p className="flex items-center justify-between text-sm text-muted">
              {title} <Badge className="max-sm:hidden">{pill}</Badge>
            </p>
            <div className="text-lg font-semibold sm:text-xl lg:text-2xl">
              {isLoading ? <Skeleton className="h-7 w-28" /> : value}
            </div>
            <p
              className={clsx(
                'flex items-center justify-between text-sm text-muted',
                isLoading && 'invisible',
                isStudent ? 'max-sm:w-full' : 'max-sm:hidden',
              )}
            >
              <span>{note}</span> <span>{tag}</span>
            </p>
          </div>
        ))}
      </div>
    </section>
  )
}
