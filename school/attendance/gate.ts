import { postsOf } from '../access/people.ts'
import { signedIn, staff } from '../engine/access.ts'
import { action, found, text, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { keepPhoto } from '../platform/uploads.ts'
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
    action({
      method: 'post',
      path: 'attendance/unified-kegiatan/selfie-guru',
      who: staff,
      body: {
        sesi_id: is.id,
        jadwal_kegiatan_id: is.id,
        jenis_kegiatan: is.text,
        foto_bukti: required(is.text, 'Foto wajib diambil.'),
      },
      run: (call) => {
        const { foto_bukti, ...fields } = call.body
        const kind = 'attendance/selfie-kegiatan'
        const photo = keepPhoto(call, foto_bukti)
        const row = { ...fields, id: crypto.randomUUID(), guru_id: call.user.guru_id, foto_bukti: photo }
        call.records.put(kind, { ...row, waktu: new Date().toISOString() })
        call.announce('absen_guru_update', { id: row.id })
        return { data: row, message: 'Kehadiran kegiatan berhasil dicatat.' }
      },
    }),
  ],
}
