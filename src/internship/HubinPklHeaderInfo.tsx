/*
 * Renders a box that names the student a dialog deals with, in one of two layouts. The compact one
 * shows the student and the partner. Any other variant, or none, adds the supervisor and, if
 * given, the number of visits.
 */
import { Building2 } from 'lucide-react'

import { Badge } from '@/ui/feedback/Badge'

/**
 * Each name may be absent or null. Only a missing supervisor gets a text in its place; the other
 * names are left blank.
 */
type Props = Partial<Record<'siswaName' | 'mitraName' | 'pembimbingName', string | null>> & {
  totalKunjungan?: number
  variant?: 'detailed' | 'compact'
}

const caption = 'flex items-center gap-2 text-xs text-muted'

/** Whom a dialog is about. */
export function HubinPklHeaderInfo({ siswaName, mitraName, pembimbingName, totalKunjungan, variant }: Props) {
  if (variant === 'compact') {
    return (
      <div className="col-span-full rounded-md bg-sunken p-3">
        <p className={caption}>Siswa Ternilai</p>
        <p className="font-semibold">{siswaName}</p>
        <p className="text-sm">Mitra PKL: {mitraName}</p>
      </div>
    )
  }
  // Compared with undefined rather than tested for truth, so that 0 visits are still shown. The
  // count is rendered twice, as a badge for narrow screens and as a line for wider ones, and the
  // styles hide one of them.
  const isCounted = totalKunjungan !== undefined
  return (
    <div className="grid gap-2 rounded-md bg-sunken p-3 sm:grid-cols-2">
      <div>
        <p className={caption}>
          Siswa Dipantau {isCounted && <Badge className="sm:hidden">{totalKunjungan} Kunjungan</Badge>}
        </p>
        <p className="font-semibold">{siswaName}</p>
        <p className="flex items-center gap-1.5 text-sm">
          <Building2 aria-hidden className="size-3.5 shrink-0" /> {mitraName}
        </p>
      </div>
      <div>
        <p className={caption}>Pembimbing Lapangan</p>
        <p className="font-semibold">{pembimbingName || 'Belum ditunjuk'}</p>
        {isCounted && <p className="text-sm max-sm:hidden">Total Kunjungan: {totalKunjungan} kali</p>}
      </div>
    </div>
  )
}
