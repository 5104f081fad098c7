/*
 * Shows a student's status in words, as a badge or as plain text.
 */
import { formatTanggal } from '@/core/dates'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { studentStatusLabels, type StudentStatus } from './status'

/**
 * Open to any text as a key, yet a StudentStatus without a colour fails to compile.
 */
const colours: Record<string, BadgeVariant> = {
  AKTIF: 'success',
  AKTIF_PPDB: 'info',
  CALON: 'info',
  TIDAK_AKTIF: 'warning',
  LULUS: 'indigo',
  PINDAH: 'neutral',
  MUTASI: 'neutral',
  KELUAR: 'danger',
  DO: 'danger',
  MENINGGAL: 'neutral',
} satisfies Record<StudentStatus, BadgeVariant>

/** Being at school is normal, and no badge, unless one is about to leave. */
export function StudentStatusBadge({ status, until }: { status: string; until?: string }) {
  // Comes first, so a leaving date wins over any status.
  if (until) return <Badge variant="warning">Keluar {formatTanggal(until)}</Badge>
  if (status === 'AKTIF') return <span className="text-muted">Aktif</span>
  // A status without a label shows as it came.
  return <Badge variant={colours[status]}>{studentStatusLabels[status as StudentStatus] ?? status}</Badge>
}
