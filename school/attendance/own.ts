/*
 * Answers a person's question about his own attendance, for one day or for a month with its
 * counts. Both answers pass their days through shown, so a day looks alike in each; the answer for
 * one day adds its entries by channel.
 */
import type { MyAttendance, MyAttendanceStats } from '../../src/attendance/rules.ts'
import { insiders } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { askedDate, askedMonth } from './asked.ts'
import { entriesOf } from './channels.ts'
import { countsOf, dayOf, monthOf, type Day, type School } from './days.ts'

const shown = ({ date, status, arrived, left, note }: Day) => ({
  tanggal: date,
  status,
  jam_masuk: arrived,
  jam_pulang: left,
  keterangan: note,
})

export function dayAnswer(school: School, person: string, date: string): MyAttendance {
  const day = dayOf(school, person, date)
  return { ...shown(day), rincian: entriesOf(school, person, day) }
}

export function monthAnswer(school: School, person: string, bulan: string): MyAttendanceStats {
  const days = monthOf(school, person, bulan)
  return { bulan, ...countsOf(days), detail: days.map(shown) }
}

/**
 * The order matters: the id of a pupil or teacher comes first, and the account's own id serves
 * only those who have neither.
 */
const me = ({ user }: Call) => text(user.siswa_id || user.guru_id || user.id)

export const ownAttendance: Family = {
  actions: [
    {
      method: 'get',
      path: 'attendance/me',
      who: insiders,
      run: (call) => ({ data: dayAnswer(call, me(call), askedDate(call)) }),
    },
    {
      method: 'get',
      path: 'attendance/me/stats',
      who: insiders,
      run: (call) => ({ data: monthAnswer(call, me(call), askedMonth(call)) }),
    },
  ],
}
