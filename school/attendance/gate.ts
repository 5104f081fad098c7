/*
 * Answers two personal questions: which classes the user keeps attendance for, and how a teacher's
 * own month went. Both take the person from the signed-in user, so the query cannot ask for
 * somebody else's.
 */
import { postsOf } from '../access/people.ts'
import { signedIn, staff } from '../engine/access.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { askedMonth } from './asked.ts'
import { countsOf, monthOf } from './days.ts'

/** Who keeps a class's attendance, and for which classes. */
function officer({ records, user, query }: Call) {
  const managed = postsOf(records, user.id)
    .filter(({ unit }) => unit.kode === 'PETUGAS_KELAS')
    .map(({ unit }) => found(records.get('academic/kelas', unit.kelas_id)))
  return {
    data: {
      active: managed.some(({ id }) => !query.kelas_id || id === query.kelas_id),
      managed_kelas_ids: managed.map(({ id }) => id),
      managed_kelas_names: managed.map(({ nama_kelas }) => nama_kelas),
    },
  }
}

/** The signed-in teacher's own month. */
function myMonth(call: Call) {
  const days = monthOf(call, text(call.user.guru_id), askedMonth(call))
  const { HADIR, TERLAMBAT, IZIN, SAKIT, ALPA } = countsOf(days)
  const arrivals = days.flatMap(({ arrived }) => arrived ?? []).sort()
  // The middle arrival stands for the month, so a single very late day hardly moves it. Of an even
  // count it is the upper middle one: four arrivals give index 2, the third. A month without
  // arrivals gives null.
  const JAM_MASUK = arrivals[Math.floor(arrivals.length / 2)] ?? null
  return { data: { statistik: { HADIR, TERLAMBAT, IZIN, SAKIT, ALPA, JAM_MASUK } } }
}

export const gate: Family = {
  actions: [
    { method: 'get', path: 'attendance/petugas-kelas/me', who: signedIn, run: officer },
    { method: 'get', path: 'attendance/rekap/guru/me/bulanan', who: staff, run: myMonth },
  ],
}
