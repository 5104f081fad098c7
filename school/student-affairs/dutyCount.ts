import { schoolDays } from '../attendance/schoolDays.ts'
import { today, weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'

/** The register says who is a duty teacher in the semester that runs, and the desk opens for them. */
export function countDuty(records: Records, guru_id: string) {
  const guru = records.get('academic/guru', guru_id)
  const [semester] = records.find('academic/semester', { is_active: true })
  const count = records.find('kurikulum/jadwal-piket', { guru_id, semester_id: semester?.id }).length
  if (guru && (guru.active_piket_count ?? 0) !== count)
    records.put('academic/guru', { ...guru, is_piket_guru: count > 0, active_piket_count: count })
}

/** Who keeps the duty desk today. Whoever tries the school on a free Sunday meets Monday's people, as he meets its lessons. */
export function turnsToday(records: Pick<Records, 'get' | 'find' | 'tenant'>) {
  const day = weekdayOf(today())
  const hari = day === 'MINGGU' && !schoolDays(records)(today()) ? 'SENIN' : day
  const [semester] = records.find('academic/semester', { is_active: true })
  // Whoever has left stands in the roster until the turn is given to somebody else.
  const working = new Set(activeStaff(records).map(({ id }) => id))
  const turns = records.find('kurikulum/jadwal-piket', { hari, semester_id: semester?.id })
  return { hari, turns: turns.filter(({ guru_id }) => working.has(guru_id)) }
}
