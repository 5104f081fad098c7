/*
 * Lists the attendance rules within a scope, one card for each, and remembers which card was
 * chosen. Rules and positions come from the same summary query. Only the chosen id is kept as
 * state; the rule is looked up on each render, so refreshed data reaches its card.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { jadwalQueries } from '@/schedule/queries'
import { Reading } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { mergeClassNames } from '@/ui/theme/classNames'

import { PolicyCard } from './PolicyCard'
import { isInPolicyScope, noPolicyText, selectedRule, sortPositions } from './rules'

type Props = { scope?: string; readOnly?: boolean; compact?: boolean; className?: string }

/** Which teachers must attend each active activity. A rule is saved by itself. */
export default function KegiatanWajibPolicyPanel({ scope = 'ALL', readOnly = false, compact, className }: Props) {
  const summary = useQuery(jadwalQueries.policySummary())
  const [chosen, choose] = useState<string>()
  // Also empty while nothing has been loaded, which is why the checks for loading and missing data
  // must come before the one for an empty list.
  const rules = summary.data?.policies.filter((rule) => isInPolicyScope(rule, scope)) ?? []

  if (summary.isPending) return <LoadingIndicator size="sm" className="py-6" text="Memuat aturan kegiatan..." />
  // Tests for data and not for an error: if a later refetch fails, the cards and their unsaved
  // edits stay on screen.
  if (!summary.data) return <Reading query={summary} name="Aturan kegiatan" />
  if (!rules.length) {
    return <p className="rounded-lg border border-dashed p-6 text-center text-sm text-muted">{noPolicyText(scope)}</p>
  }

  const positions = sortPositions(summary.data.available_positions)
  // `chosen` is undefined until a card is picked. The cards compare by identity, so the result has
  // to be an element of `rules`, not a copy.
  const selected = selectedRule(rules, chosen)
  return (
    <div className={mergeClassNames('grid grid-cols-1 gap-2', className)}>
      {compact && (
        <p className="flex flex-wrap items-baseline justify-between gap-x-3 max-lg:px-gutter">
          <span className="font-semibold">Aturan Presensi Guru per Kegiatan</span>
          <span className="text-sm text-muted">{rules.length} agenda aktif</span>
        </p>
      )}
      {rules.map((rule) => (
        <PolicyCard
          key={rule.id}
          rule={rule}
          positions={positions}
          isSelected={rule === selected}
          readOnly={readOnly}
          onSelect={() => choose(rule.id)}
        />
      ))}
    </div>
  )
}
