/*
 * Gives each category of minutes its label, icon and badge colour.
 */
import { CircleHelp, Gavel, Lightbulb, Presentation, Reply, StickyNote, type LucideIcon } from 'lucide-react'

import type { BadgeVariant } from '@/ui/feedback/Badge'

import type { RatMinuteCategory } from './rules'

/**
 * Keyed by the category type, so a category added in the rules does not compile until it has an
 * entry here. The keys are the stored values; the labels are only for display.
 */
export const minuteCategories: Record<RatMinuteCategory, { label: string; icon: LucideIcon; colour: BadgeVariant }> = {
  REPORT: { label: 'Pemaparan', icon: Presentation, colour: 'blue' },
  QUESTION: { label: 'Pertanyaan', icon: CircleHelp, colour: 'amber' },
  RESPONSE: { label: 'Tanggapan', icon: Reply, colour: 'teal' },
  PROPOSAL: { label: 'Usulan', icon: Lightbulb, colour: 'purple' },
  DECISION: { label: 'Keputusan', icon: Gavel, colour: 'green' },
  NOTE: { label: 'Catatan', icon: StickyNote, colour: 'neutral' },
}
