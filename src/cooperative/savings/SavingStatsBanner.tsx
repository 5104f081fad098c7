/*
 * Adds up four savings fields over the given rows and shows each sum as a headline figure.
 */
import { formatCoopCompactRupiah } from '@/cooperative/rules'
import { PageFigures } from '@/ui/frame/PageParts'

import { formatRupiahRounded, type SavingMemberRow } from './rules'

/**
 * The keys are row fields, and their order is the order on screen.
 */
const figures = {
  totalAmount: 'Total Simpanan',
  pokokAmount: 'Simpanan Pokok',
  wajibAmount: 'Simpanan Wajib',
  sukarelaAmount: 'Simpanan Sukarela',
} as const

/** The savings of these members together. Without rows the figures are not known. */
export function SavingStatsBanner({ rows, isLoading }: { rows?: SavingMemberRow[]; isLoading: boolean }) {
  const stats = Object.entries(figures).map(([field, title]) => {
    // Missing rows give a dash, but an empty list gives 0.
    const sum = rows?.reduce((total, row) => total + row[field as keyof typeof figures], 0)
    // 9,999,999 is still written in full; 10,000,000 turns compact, with the full sum in its
    // title.
    const format = (sum ?? 0) < 1e7 ? formatRupiahRounded : formatCoopCompactRupiah
    return { title, value: sum === undefined ? '-' : <span title={formatRupiahRounded(sum)}>{format(sum)}</span> }
  })
  return <PageFigures stats={stats} isLoading={isLoading} />
}
