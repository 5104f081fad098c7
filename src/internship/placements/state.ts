import { toastWarning } from '@/core/toasts'

import { getPenempatanStatusInfo, type PenempatanFields } from './rules'

/** What a certificate's printer should know; empty when everybody is through. */
export function runningText(placements: PenempatanFields[]) {
  const names = placements
    .filter((one) => getPenempatanStatusInfo(one).status === 'AKTIF')
    .map(({ Siswa }) => Siswa?.nama_siswa || 'Siswa')
  const others = names.length - 3
  const listed = `${names.slice(0, 3).join(', ')}${others > 0 ? ` dan ${others} siswa lain` : ''}`
  return names.length ? `Sertifikat dibuat sebelum PKL selesai: ${listed} masih menjalaninya.` : ''
}

/** Certificates are prepared before the last day, but nobody should hand one out unaware. */
export function warnOfRunning(placements: PenempatanFields[]) {
  const text = runningText(placements)
  if (text) toastWarning(text, { id: 'pkl-berjalan', duration: 10_000 })
}
