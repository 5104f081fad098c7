import { cache, dataChanged } from '@/core/cache'
import { readAgain } from '@/core/events'
import { tapKegiatanRfid } from '@/student-affairs/programmes/api'

/** The next card does not wait for any read. */
export async function sendTap(tap: Parameters<typeof tapKegiatanRfid>[0]) {
  const answer = await tapKegiatanRfid(tap)
  void readAgain(['kegiatan-feed'])
  // Hundreds of students tap in a row: their reports are read again when they are next opened.
  if (answer.siswa) void cache.invalidateQueries({ queryKey: ['kegiatan'], refetchType: 'none' })
  else void dataChanged('kegiatan', 'sesi', 'guru-attendance')
  return answer
}
