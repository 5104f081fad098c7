/*
 * Draws a demo role's icon in a coloured square, with both icon and colour looked up from text in
 * the profile.
 */
import {
  BookOpen,
  Briefcase,
  Building2,
  Crown,
  FileText,
  GraduationCap,
  HeartHandshake,
  Laptop,
  ShieldCheck,
  ShoppingCart,
  Smartphone,
  Sparkles,
  UserCheck,
  Users,
  type LucideIcon,
} from 'lucide-react'

import type { DemoProfile } from './demoApi'

/**
 * The keys must equal the names stored in the profiles; an unknown name gets the crown.
 */
const DEMO_ICONS: Record<string, LucideIcon> = {
  Crown,
  BookOpen,
  Users,
  Briefcase,
  Building2,
  FileText,
  HeartHandshake,
  Laptop,
  ShoppingCart,
  ShieldCheck,
  UserCheck,
  GraduationCap,
  Sparkles,
  Smartphone,
}

/** A role's icon on the hue that its record names. */
export function DemoIcon({ iconName = '', gradient = '' }: DemoProfile) {
  const Icon = DEMO_ICONS[iconName] ?? Crown
  // "from-amber-500" gives "amber", hence `--color-amber-soft`. Without a match, or for a hue the
  // theme lacks, the `var` fallback applies.
  const hue = /from-(\w+)-/.exec(gradient)?.[1]
  return (
    <span
      className="grid size-10 shrink-0 place-items-center rounded-lg"
      style={{
        background: `var(--color-${hue}-soft, var(--color-work-soft))`,
        color: `var(--color-${hue}-ink, var(--color-work-ink))`,
      }}
    >
      <Icon className="size-5" aria-hidden />
    </span>
  )
}
