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

/** Being at school is normal, and no badge. */
export const StudentStatusBadge = ({ status }: { status: string }) =>
  status === 'AKTIF' ? (
    <span className="text-muted">Aktif</span>
  ) : (
    <Badge variant={colours[status]}>{studentStatusLabels[status as StudentStatus] ?? status}</Badge>
  )
