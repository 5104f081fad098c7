/*
 * Shows plans handed in by the caller, without fetching. The id chosen here and the highlight go
 * to `choosePlan`, and keying by the plan's id gives `DenahReader` a fresh editor for each plan.
 */
import { Map } from 'lucide-react'
import { useState } from 'react'

import { Notice } from '@/ui/feedback/Feedback'

import { DenahReader } from './DenahReader'
import { choosePlan, type DenahPlan, type Highlight } from './rules'

export default function DenahViewer({ plans, ...highlight }: Highlight & { plans: DenahPlan[] }) {
  // Undefined until a plan is picked, which leaves the first choice to `choosePlan`.
  const [denahId, choose] = useState<string>()
  const denah = choosePlan(plans, { ...highlight, denahId })
  if (!denah) return <Notice icon={Map} title="Belum ada denah yang dipilih" />
  return (
    <div className="flex h-[70dvh] min-h-96 card flex-col">
      <DenahReader
        key={denah.id}
        {...highlight}
        denah={denah}
        denahList={plans}
        onSelectDenah={({ id }) => choose(id)}
      />
    </div>
  )
}
