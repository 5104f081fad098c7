import { formatTanggal } from '@/core/dates'
import { getServerToday, getTenantToday } from '@/core/time'

/** Above a list of today's: a device with a wrong date shows another day than the school's. */
export function WrongDate() {
  const [own, school] = [getTenantToday(), getServerToday()]
  if (own === school) return null
  return (
    <p className="bg-warning-soft px-gutter py-2.5 text-sm text-warning-ink lg:px-4">
      Tanggal di perangkat ini {formatTanggal(own)}, di sekolah {formatTanggal(school)}. Perbaiki tanggal perangkat agar
      jadwal hari ini tampil.
    </p>
  )
}
