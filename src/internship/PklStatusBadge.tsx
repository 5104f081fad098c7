import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

const looks = new Map<string, [label: string, variant: BadgeVariant]>([
  ['AKTIF', ['Aktif Praktik', 'success']],
  ['TERJADWAL', ['Terjadwal', 'secondary']],
  ['PERIODE_BERAKHIR', ['Periode Berakhir', 'warning']],
  ['SELESAI', ['Selesai Praktik', 'info']],
  ['BATAL', ['Dibatalkan', 'danger']],
  ['HADIR', ['Hadir', 'green']],
  ['TERLAMBAT', ['Terlambat', 'purple']],
  ['SAKIT', ['Sakit', 'amber']],
  ['IZIN', ['Izin', 'blue']],
  ['ALPA', ['Alpa', 'red']],
])

/** In a list of interns they would stand in every row. */
const normal = ['AKTIF', 'SELESAI']

/** The status of a placement, or of one of its days. */
export function PklStatusBadge({ status }: { status: string }) {
  const [label, variant] = looks.get(status) ?? [status, 'secondary']
  if (normal.includes(status)) return <span className="text-sm text-muted">{label}</span>
  return <Badge variant={variant}>{label}</Badge>
}

const verdicts: Record<string, BadgeVariant> = { DISETUJUI: 'success', REVISI: 'danger' }

/** Where the review of a daily or final journal stands. */
export const ReviewBadge = ({ status }: { status: string }) => (
  <Badge variant={verdicts[status] ?? 'warning'} className="uppercase">
    {status === 'MENUNGGU_REVIEW' ? 'Menunggu Review' : status}
  </Badge>
)
