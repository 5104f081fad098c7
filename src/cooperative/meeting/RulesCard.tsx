/*
 * Shows a meeting's rules of order in a card and prints them on request. The print button sets a
 * flag that mounts the lazily loaded print view, and that view's onDone clears the flag and
 * unmounts it.
 */
import { Pencil, Printer } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'

import { RatRulesTabContent } from './RatRulesTabContent'
import type { RatMeeting } from './rules'
import { wrappingHead } from './styles'

/**
 * Fetched at the first print, not with the card. lazy takes the module's default export.
 */
const RulesPrint = lazy(() => import('./RulesPrint'))

export function RulesCard({ meeting, onEdit }: { meeting: RatMeeting; onEdit?: () => void }) {
  // Disables the print button while true, so it stays disabled until RulesPrint calls onDone.
  const [isPrinting, setPrinting] = useState(false)
  return (
    <HubCard
      title="Tata Tertib Sidang"
      headerClassName={wrappingHead}
      headerAction={
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" size="sm" disabled={isPrinting} onClick={() => setPrinting(true)}>
            <Printer aria-hidden /> Cetak Tatib
          </AppButton>
          {onEdit && (
            <AppButton variant="outline" size="sm" onClick={onEdit}>
              <Pencil aria-hidden /> Kustomisasi Klausul
            </AppButton>
          )}
        </div>
      }
    >
      <RatRulesTabContent meetingDescription={meeting.description} />
      <Suspense>{isPrinting && <RulesPrint meeting={meeting} onDone={() => setPrinting(false)} />}</Suspense>
    </HubCard>
  )
}
