import { groupBy } from '@/core/groups'

type Placed = { status?: string | null; tanggal_mulai?: string | null; tanggal_selesai?: string | null }

const day = (date?: string | null) => date?.slice(0, 10) ?? ''

/** Whether an intern is expected there on that day. Without a last day the period is open. */
export const isWithinPeriod = ({ tanggal_mulai, tanggal_selesai }: Placed, date: string) =>
  day(tanggal_mulai) <= date && (!tanggal_selesai || date <= day(tanggal_selesai))

/** The lower, the more a placement counts on that day: at work there, over, still to come. */
const rank = (placement: Placed, date: string) =>
  placement.status === 'AKTIF' && isWithinPeriod(placement, date) ? 0 : day(placement.tanggal_mulai) <= date ? 1 : 2

/**
 * Of one student's placements the one that counts on that day. After a transfer there are several: the old one counts
 * through its last day, also while the next is planned.
 */
export const currentOf = <Placement extends Placed>(placements: Placement[], date: string): Placement | undefined =>
  placements
    .filter(({ status }) => status !== 'BATAL')
    .toSorted((a, b) => {
      const [first, second] = [rank(a, date), rank(b, date)]
      const byStart = day(b.tanggal_mulai).localeCompare(day(a.tanggal_mulai))
      // Whom a partner turned away on the first day is at the next from that day on.
      const byEnd = (day(b.tanggal_selesai) || '9').localeCompare(day(a.tanggal_selesai) || '9')
      return first - second || (first === 2 ? -byStart : byStart) || byEnd
    })[0]

type Row = Placed & { siswa_id?: string | null; Siswa?: { id?: string | null } | null }

/** Each student once, by the placement that counts on that day. Those of whom nobody is named stay. */
export function currentPerStudent<Placement extends Row>(placements: Placement[], date: string) {
  const studentOf = ({ siswa_id, Siswa }: Row) => siswa_id || Siswa?.id
  const ofStudents = groupBy(placements, studentOf)
  return placements.filter((row) => {
    const student = studentOf(row)
    return student ? currentOf(ofStudents.get(student) ?? [], date) === row : row.status !== 'BATAL'
  })
}
