/*
 * Turns a document's status and kind into coloured badges. Through `satisfies` the type check
 * fails when a status or kind has no entry.
 */
import { jenisLabel, type PerangkatJenis, type PerangkatStatus } from '@/curriculum/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

const states = {
  PENDING: { own: 'MENUNGGU VERIFIKASI', variant: 'warning' },
  APPROVED: { own: 'DISETUJUI', variant: 'success' },
  REJECTED: { own: 'PERLU REVISI', variant: 'danger' },
} satisfies Record<PerangkatStatus, { own: string; variant: BadgeVariant }>

/** `isOwn`: in the words for the teacher whose document it is. */
export function StatusBadge({ status, isOwn }: { status?: string | null; isOwn?: boolean }) {
  // The cast only quiets the types: null or an unknown status finds no entry and renders nothing.
  // Others than the owner see the raw value, such as PENDING.
  const state = states[status as PerangkatStatus]
  return state ? <Badge variant={state.variant}>{isOwn ? state.own : status}</Badge> : null
}

const colours = {
  MODUL_AJAR: 'blue',
  MODUL_PROJEK: 'blue',
  ATP: 'purple',
  PROTA: 'green',
  PROMES: 'green',
  KKTP: 'amber',
  RPP: 'neutral',
  SILABUS: 'neutral',
} satisfies Record<PerangkatJenis, BadgeVariant>

/**
 * A null or empty kind gets no badge.
 */
export const KindBadge = ({ jenis }: { jenis?: string | null }) =>
  jenis ? <Badge variant={colours[jenis as PerangkatJenis]}>{jenisLabel(jenis)}</Badge> : null
