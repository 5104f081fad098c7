// What the documents of a loan have in common.
import { useQuery } from '@tanstack/react-query'
import type { ComponentProps, ReactNode } from 'react'

import { useYearOfMonth } from '@/academic/periods/queries'
import { NumberedSheet } from '@/cooperative/papers/NumberedSheet'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { terbilang } from '@/cooperative/rules'
import { grouped } from '@/cooperative/savings/rules'
import { coopDocSettingsQuery } from '@/cooperative/settings/queries'
import { formatTenantDateTime } from '@/core/dates'
import { getCurrentMonth } from '@/core/time'
import type { SignerBlock } from '@/print/signers/rules'
import { useDocumentSigners, type OfficeName } from '@/print/signers/useDocumentSigners'

import type { Borrower, CoopLoan } from './rules'

export type PaperProps = { loan: CoopLoan; onClose: () => void }

/** The theme's colours would be too pale on paper at night. */
export const RED = 'text-[#b91c1c]'

/** The letterhead holds the paper back until this is read. */
export const useCoopName = () => useQuery(coopDocSettingsQuery()).data?.cooperative_name ?? 'KOPERASI SEKOLAH'

const signedAt = (city: string, date?: string | null) => `${city}, ${formatTenantDateTime(date || new Date())}`

/**
 * Papers are signed on the day of what they attest, whenever they are printed, and by those who held the posts then: today's
 * holders sign where that year's chart names nobody.
 */
export function useSignersOn(date?: string | null) {
  const month = getCurrentMonth(date ? new Date(date) : undefined)
  const now = useCoopSigners()
  const then = useDocumentSigners({ tahunPelajaranId: useYearOfMonth(month)?.id })
  const holderOf = (post: OfficeName) => (then.isOtherYear && then[post].isAssigned ? then : now)[post]
  return {
    ketuaKoperasi: holderOf('ketuaKoperasi'),
    bendaharaKoperasi: holderOf('bendaharaKoperasi'),
    kepsek: holderOf('kepsek'),
    placeAndDate: signedAt(now.city, date),
  }
}

export const borrowerAs = (roleTitle: string, { name, memberNo }: Borrower): SignerBlock => ({
  roleTitle,
  personName: name || '-',
  nip: memberNo && `No. Anggota: ${memberNo}`,
  isAssigned: !!name,
})

export const LoanSheet = (props: Omit<ComponentProps<typeof NumberedSheet>, 'subtitle'>) => (
  <NumberedSheet subtitle="Unit Usaha Simpan Pinjam (USP) Koperasi Sekolah" {...props} />
)

type ReceiptProps = {
  from: string
  amount: number
  /** Further labelled lines. */
  lines: Record<string, ReactNode>
  amountLabel: ReactNode
  box: { title: string; lines: Record<string, ReactNode> }
}

/** The body of a receipt: from whom, how much and what for, then the sum beside a box of details. */
export function ReceiptBody({ from, amount, lines, amountLabel, box }: ReceiptProps) {
  return (
    <>
      <dl className="grid grid-cols-[38mm_1fr] items-baseline gap-y-2.5">
        <dt>Telah Diterima Dari</dt>
        <dd className="font-bold uppercase">: {from}</dd>
        <dt>Uang Sejumlah</dt>
        <dd className="border border-black px-3 py-1.5 italic"># {terbilang(amount)} #</dd>
        {Object.entries(lines).map(([label, value]) => (
          <div key={label} className="contents">
            <dt>{label}</dt>
            <dd>: {value}</dd>
          </div>
        ))}
      </dl>
      <div className="my-6 flex items-end justify-between gap-6">
        <div>
          <p className="text-[11px]">{amountLabel}</p>
          <p className="border-4 border-double border-black px-4 py-1.5 text-[18px] font-bold whitespace-nowrap">
            RP {grouped(amount)},-
          </p>
        </div>
        <dl className="w-[100mm] border border-black px-3 py-2">
          <p className="mb-1 font-bold">{box.title}</p>
          {Object.entries(box.lines).map(([label, value]) => (
            <div key={label} className="flex justify-between gap-3">
              <dt>{label}</dt>
              <dd className="whitespace-nowrap">{value}</dd>
            </div>
          ))}
        </dl>
      </div>
    </>
  )
}
