import { postsOf } from '../access/people.ts'
import { signedIn, staff } from '../engine/access.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import { presenceOf, schoolDaysOf } from '../seed/history.ts'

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
function myMonth({ user, query }: Call) {
  const days = schoolDaysOf(query.bulan || today().slice(0, 7), today()).map((date) =>
    presenceOf(text(user.guru_id), date),
  )
  const count = (status: string) => days.filter((day) => day.status === status).length
  const arrivals = days.flatMap(({ at }) => at ?? []).sort()
  const JAM_MASUK = arrivals[Math.floor(arrivals.length / 2)] ?? null
  const statistik = { HADIR: count('HADIR'), TERLAMBAT: count('TERLAMBAT'), IZIN: count('IZIN'), SAKIT: count('SAKIT') }
  return { data: { statistik: { ...statistik, JAM_MASUK, ALPA: count('ALPA') } } }
}

export const gate: Family = {
  actions: [
    { method: 'get', path: 'attendance/petugas-kelas/me', who: signedIn, run: officer },
    { method: 'get', path: 'attendance/rekap/guru/me/bulanan', who: staff, run: myMonth },
  ],
}
