import { schoolDays } from '../attendance/schoolDays.ts'
import { text } from '../engine/action.ts'
import { today, weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'

const roster = 'kurikulum/jadwal-piket'

/**
 * The turns of the semester that runs. Until it has any, the last roster goes on: nobody finds the duty desk closed on
 * the first morning.
 */
function turnsInForce(records: Pick<Records, 'find'>) {
  const [running] = records.find('academic/semester', { is_active: true })
  const turns = records.find(roster, { semester_id: running?.id })
  if (turns.length || !running) return turns
  return records
    .find('academic/semester')
    .filter(({ tanggal_mulai }) => text(tanggal_mulai) < text(running.tanggal_mulai))
    .sort((a, b) => text(b.tanggal_mulai).localeCompare(text(a.tanggal_mulai)))
    .reduce((found, { id }) => (found.length ? found : records.find(roster, { semester_id: id })), turns)
}

/** The register says who is a duty teacher now, and the desk opens for them. */
export function countDuties(records: Records) {
  const turns = turnsInForce(records)
  for (const guru of records.find('academic/guru')) {
    const count = turns.filter(({ guru_id }) => guru_id === guru.id).length
    if ((guru.active_piket_count ?? 0) !== count)
      records.put('academic/guru', { ...guru, is_piket_guru: count > 0, active_piket_count: count })
  }
}

/** Who keeps the duty desk today. Whoever tries the school on a free Sunday meets Monday's people, as he meets its lessons. */
export function turnsToday(records: Pick<Records, 'get' | 'find' | 'tenant'>) {
  const day = weekdayOf(today())
  const hari = day === 'MINGGU' && !schoolDays(records)(today()) ? 'SENIN' : day
  // Whoever has left stands in the roster until the turn is given to somebody else.
  const working = new Set(activeStaff(records).map(({ id }) => id))
  const turns = turnsInForce(records).filter((turn) => turn.hari === hari && working.has(turn.guru_id))
  return { hari, turns }
}
