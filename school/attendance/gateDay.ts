import { text, type Call } from '../engine/action.ts'
import { clockIn } from '../engine/clock.ts'
import type { Doc, Records } from '../engine/store.ts'
import { configOf } from '../platform/config.ts'
import { isLateAtGate } from './lateness.ts'

/** Finds whoever a card, a number or a printed code belongs to. */
export function whose(records: Records, code: string) {
  if (!code) return {}
  const among = <Person>(find: (match: Record<string, string>) => readonly Person[], ...fields: string[]) =>
    fields.flatMap((field) => find({ [field]: code }))[0]
  const siswa =
    records.get('academic/siswa', code) ??
    among((match) => records.find('academic/siswa', match), 'no_rfid', 'nis', 'nisn')
  if (siswa) return { siswa }
  return {
    guru:
      records.get('academic/guru', code) ?? among((match) => records.find('academic/guru', match), 'no_rfid', 'nip'),
  }
}

/** The school's day at its gate, by its own hours and clock. */
export function gateDayOf({ shared, store, user }: Pick<Call, 'shared' | 'store' | 'user'>) {
  const school: Partial<Doc> = shared.get('tenant', user.tenant_id) ?? {}
  return {
    zone: school.timezone,
    tanggal: clockIn(school.timezone).slice(0, 10),
    isLate: (comer: Parameters<typeof isLateAtGate>[1]) =>
      isLateAtGate(school, comer, configOf({ shared, store }, text(user.tenant_id)).default_late_threshold),
    allowsManualPresence: school.allow_manual_hadir_gate !== false,
    isSimple: school.absensi_mode === 'SIMPLE',
    /** Every day is a school day here, until the school's record names a holiday in `libur_hari_ini`. */
    holiday: text(school.libur_hari_ini),
  }
}
