import type { SosialisasiSession } from '../../../src/communication/socialisation/rules.ts'
import type { Stored } from '../../engine/rows.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    /** Earlier meetings stay, without the mark. */
    'academic/sosialisasi': Stored<Omit<SosialisasiSession, 'peserta' | 'tenant_id'>, 'status', { is_current: boolean }>
    /** One for each who is present. */
    'academic/sosialisasi-hadir': Record<'id' | 'session_id' | 'guru_id' | 'waktu_hadir' | 'metode_scan', string>
  }
}
