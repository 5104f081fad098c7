// How a line of the journal or of an account's ledger shows its parts.
import type { ReactNode } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { formatTanggal } from '@/core/dates'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { describeJournalReference, splitJournalDescription } from './rules'

export const amountOrDash = (amount: number) => (amount ? formatLedgerRupiah(amount) : '-')

export const figures = 'whitespace-nowrap tabular-nums'

/** A busy till announces a posting every few seconds, and each report is worked out from all lines. */
export const unhurried = { shortestPause: 5000 }

export function Reference({ reference, lead = '' }: { reference: string; lead?: string }) {
  const { label, full, colour } = describeJournalReference(reference)
  return (
    <Badge variant={colour} title={lead + full} className="font-mono">
      {label}
    </Badge>
  )
}

export function Description({ description }: { description: string }) {
  const { tag, colour, title } = splitJournalDescription(description)
  return (
    <div className="min-w-0">
      {tag && <Badge variant={colour}>{tag}</Badge>}
      <p className="font-medium wrap-break-word whitespace-normal">{title}</p>
    </div>
  )
}

type Dated = Record<'date' | 'reference' | 'description', string>
type CardProps = {
  entry: Dated
  /** Beside the date. */
  line: ReactNode
  children: ReactNode
}

/** On a phone, an entry is two lines that unfold. */
export function EntryCard({ entry, line, children }: CardProps) {
  const { tag, colour, title } = splitJournalDescription(entry.description)
  return (
    <UnfoldingCard
      title={title}
      line={
        <>
          {formatTanggal(entry.date)} • {line}
        </>
      }
    >
      <p className="flex flex-wrap items-center gap-2">
        <Reference reference={entry.reference} /> {tag && <Badge variant={colour}>{tag}</Badge>}
      </p>
      {children}
    </UnfoldingCard>
  )
}

export const Sides = ({ debit, credit }: { debit: number; credit: number }) => (
  <span className={figures}>
    {debit > 0 && <span className="block text-success-ink">D: {formatLedgerRupiah(debit)}</span>}
    {credit > 0 && <span className="block text-danger-ink">K: {formatLedgerRupiah(credit)}</span>}
  </span>
)

/** The first three columns of both tables. The description gets the spare width. */
export const entryColumns = [
  {
    key: 'date',
    label: 'Tanggal',
    className: `w-px ${figures}`,
    render: (_: string, { date }: Dated) => formatTanggal(date),
  },
  {
    key: 'reference',
    label: 'Referensi',
    align: 'center',
    className: 'w-px',
    render: (reference: string) => <Reference reference={reference} lead="Referensi Sistem: " />,
  },
  {
    key: 'description',
    label: 'Keterangan',
    render: (description: string) => <Description description={description} />,
  },
] as const
