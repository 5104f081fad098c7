/*
 * Chooses how many columns a question's options get by their longest text, then turns that choice
 * into grid classes; the badge for the letters is styled apart from it.
 */
import type { OpsiJawaban } from '@/exams/rules'

type OptionLayout = 'grid-1-row' | 'grid-2-col' | 'grid-1-col'

/** Short options stand side by side. */
export function resolveCbtOptionLayout(options?: Partial<OpsiJawaban>[] | null): OptionLayout {
  // One picture is enough for a single column. Without options Math.max would give -Infinity, and
  // so one row.
  if (!Array.isArray(options) || !options.length || options.some(({ gambar_url }) => gambar_url)) return 'grid-1-col'
  const longest = Math.max(...options.map(({ teks }) => teks?.trim().length ?? 0))
  // Up to 5 characters fit one row, 6 to 20 two columns: "Jakarta" has 7.
  return longest <= 5 ? 'grid-1-row' : longest <= 20 ? 'grid-2-col' : 'grid-1-col'
}

export function getCbtOptionGridClass(layout: string, count = 5) {
  if (layout === 'grid-1-row') return count <= 4 ? 'grid-cols-4' : 'grid-cols-5'
  // Any other layout name falls back to one column.
  return layout === 'grid-2-col' ? 'grid-cols-2' : 'grid-cols-1'
}

/** All letters look alike, so that none draws a guess. */
export const getCbtOptionBadgeClass = (_kode: string, isHighlighted = false) =>
  `grid size-[1.5em] min-h-7 min-w-7 shrink-0 place-items-center rounded-full border text-sm font-semibold ${isHighlighted ? 'border-pick bg-pick text-on-status' : 'border-line-strong bg-surface text-ink'}`
