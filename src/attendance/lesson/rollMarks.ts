import { isUncounted, type SesiAttendance } from './rules'

type Mark = { letter: string; label: string; look: string }

/** The letter, name and colour of each status in a lesson's roll. */
export const marks = {
  HADIR: { letter: 'H', label: 'Hadir', look: 'bg-green-soft text-green-ink' },
  TERLAMBAT: { letter: 'T', label: 'Terlambat', look: 'bg-purple-soft text-purple-ink' },
  SAKIT: { letter: 'S', label: 'Sakit', look: 'bg-amber-soft text-amber-ink' },
  IZIN: { letter: 'I', label: 'Izin', look: 'bg-blue-soft text-blue-ink' },
  DISPEN: { letter: 'D', label: 'Dispensasi', look: 'bg-cyan-soft text-cyan-ink' },
  ALPA: { letter: 'A', label: 'Alpa', look: 'bg-red-soft text-red-ink' },
} satisfies Record<string, Mark>

const uncounted: Mark = {
  letter: '?',
  label: 'Belum dipindai',
  look: 'border border-dashed border-line-strong text-muted',
}
export const allMarks: Mark[] = [...Object.values(marks), uncounted]

export type RollStatus = keyof typeof marks

/** How a student's place in the roll is marked. A late one is present. */
export function markOf(row: SesiAttendance): Mark {
  if (isUncounted(row)) return uncounted
  return marks[row.status === 'HADIR' && row.is_terlambat ? 'TERLAMBAT' : (row.status as RollStatus)] ?? uncounted
}
