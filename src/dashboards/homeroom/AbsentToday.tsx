import { classRecapQuery } from '@/attendance/recap/queries'
import { useLiveQuery } from '@/core/live'
import { useToday } from '@/core/useToday'
import { LetterBox } from '@/pickers/AttendanceMarks'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'

type Props = { kelasId: string; tahunPelajaranId?: string; onTrack: (id: string, nama: string) => void }

/** Whom the menu's counter counts: the list follows the morning as that does, at a walk. */
export function AbsentToday({ kelasId, tahunPelajaranId, onTrack }: Props) {
  const today = useToday()
  // For 2025-03-07 the month is 2025-03 and the day is 7. Number drops the leading zero, as the
  // days in dailyMap are looked up without one.
  const [month, day] = [today.slice(0, 7), Number(today.slice(8))]
  const { data } = useLiveQuery(classRecapQuery(kelasId, month, tahunPelajaranId), { shortestPause: 30_000 })
  const absent = data?.rows.flatMap(({ siswa_id, nama_siswa, dailyMap }) => {
    const letter = dailyMap[day] ?? ''
    return ['S', 'I', 'A'].includes(letter) ? { siswa_id, nama_siswa, letter } : []
  })
  // Covers a recap that isn't there yet as well as a day without absences.
  if (!absent?.length) return null
  return (
    <HubCard title={`Tidak Hadir Hari Ini (${absent.length})`}>
      <ul className="flex flex-wrap gap-x-4 gap-y-1">
        {absent.map(({ siswa_id, nama_siswa, letter }) => (
          <li key={siswa_id}>
            <AppButton variant="ghost" size="sm" onClick={() => onTrack(siswa_id, nama_siswa)}>
              <LetterBox letter={letter} /> {nama_siswa}
            </AppButton>
          </li>
        ))}
      </ul>
    </HubCard>
  )
}
