import type { Match } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'

const kind = 'attendance/gerbang'

/** The seeds know the whole day's taps from its beginning: those to come have not happened yet. */
export const hasHappened = ({ waktu }: { waktu?: string | null }) => !waktu || Date.parse(waktu) <= Date.now()

/** Who has passed the gate so far. The seeds do not know who has left the school since it opened. */
export const passagesOf = (records: Pick<Records, 'find' | 'get'>, match: Match<typeof kind>) =>
  records.find(kind, match).filter((tap) => {
    const lastDay = records.get('academic/siswa', tap.orang_id)?.tanggal_keluar
    return hasHappened(tap) && (!lastDay || tap.tanggal <= lastDay)
  })
