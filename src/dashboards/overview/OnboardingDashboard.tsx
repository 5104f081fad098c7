/*
 * Shows a school the steps of its setup, with a count of those completed, next to the checklist
 * for documents. `useSetupGuide` supplies both the steps and the guide that is handed to the
 * page's frame. Steps are only displayed here: a click leads to the page where one is done.
 */
import { Check, Circle } from 'lucide-react'
import { useNavigate } from 'react-router'

import { PrepChecklist } from '@/documents/embeds'
import { tiles } from '@/navigation/rules'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { usePageGuide } from '@/ui/frame/pageState'

import { useSetupGuide } from './queries'

export default function OnboardingDashboard() {
  const navigate = useNavigate()
  const { guide, steps } = useSetupGuide()
  usePageGuide(guide)
  // Stands below the hooks, which must run at each render. Until the steps are there nothing is
  // shown, not even the checklist; an empty list does pass and reads "0 dari 0".
  if (!steps) return null
  return (
    <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-4">
      <HubCard
        title="Siapkan Sekolah Anda"
        subtitle={`${steps.filter(({ completed }) => completed).length} dari ${steps.length} langkah selesai`}
        actionLabel="Akses dari luar sekolah"
        onAction={() => void navigate('/settings/tamsu-tunnel')}
        noPadding
      >
        {steps.map(({ text, path, completed }) => (
          <HubListRow
            key={path}
            title={text}
            subtitle={completed && 'Selesai'}
            icon={completed ? Check : Circle}
            iconColorClass={completed ? tiles.emerald : undefined}
            onClick={() => void navigate(path)}
          />
        ))}
      </HubCard>
      <PrepChecklist />
    </div>
  )
}
