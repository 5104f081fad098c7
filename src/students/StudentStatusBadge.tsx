import { formatTanggal } from '@/core/dates'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { studentStatusLabels, type StudentStatus } from './status'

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
export const StudentStatusBadge = ({ status, until }: { status: string; until?: string }) =>
  status === 'AKTIF' ? (
    until ? (
      <Badge variant="warning">Keluar {formatTanggal(until)}</Badge>
    ) : (
      <span className="text-muted">Aktif</span>
    )
  ) : (
    <Badge variant={colours[status]}>{studentStatusLabels[status as StudentStatus] ?? status}</Badge>
  )
