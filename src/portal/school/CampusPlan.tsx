/*
 * Passes each plan through cleanPlan before display, again only when the array changes.
 */
import { useMemo } from 'react'

import { DenahViewer } from '@/facilities/embeds'
import { cleanPlan } from '@/facilities/plan/rules'

export default function CampusPlan({ plans }: { plans: { id: string }[] }) {
  return <DenahViewer plans={useMemo(() => plans.map(cleanPlan), [plans])} />
}
