/*
 * Runs leave letters through the routes in a trial school and then checks what they left in the
 * records. The first test follows one letter from filing to the messages about it, the second
 * looks at an intern's attendance days. Each opens its own trial, so changes to students and days
 * do not leak from one to the other.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { schoolDaysBefore } from './schoolDays.ts'

const path = 'kurikulum/wali-kelas/permohonan-izin'

test('a leave letter follows its student to the new class, and he hears what became of it', async () => {
  const { ask, records } = openTrial()
  const days = { tanggalMulai: '2027-03-02', tanggalSelesai: '2027-03-04' }
  const file = (more = {}) => ask('siswa', 'POST', path, { jenis: 'SAKIT', alasan: 'Demam', ...days, ...more })
  const { data: letter } = await file()
  // This period lies wholly within the first letter's and is refused. The next one ends a day
  // later than the first, so it is accepted although the two overlap.
  expect(await file({ tanggalMulai: '2027-03-03' })).toMatchObject({ status: 409 })
  expect(await file({ tanggalSelesai: '2027-03-05' })).toMatchObject({ status: 200 })

  const siswa = records.get('academic/siswa', letter.siswa_id)!
  records.put('academic/siswa', { ...siswa, kelas_id: 'x-akl-1' })
  const decide = () => ask('walikelas', 'PATCH', `${path}/${letter.id}/status`, { status: 'DISETUJUI' })
  expect(await decide()).toMatchObject({ status: 403 })
  // Back in his old class, the student is again one whose letter this homeroom teacher may decide.
  // The refused attempt has left the letter pending.
  records.put('academic/siswa', siswa)
  records.put('academic/siswa', { ...siswa, no_hp_ortu: '081234567890' })
  await decide()
  expect(records.find('whatsapp/outbox').at(-1)?.message).toMatch(/ telah dikonfirmasi sakit pada pukul /)
  const { data } = await ask('siswa', 'GET', 'notifications/my')
  expect(data.recentNotifications[0]).toMatchObject({ subject: 'Surat izin disetujui' })
})

test('a letter that is approved excuses an intern at the partner, but undoes no day of work', async () => {
  const { ask, records } = openTrial()
  const days = schoolDaysBefore(records, 3)
  const dayAt = (n: number) => records.get('hubin/absensi', `pkl-1-${days[n]}`)
  records.remove('hubin/absensi', `pkl-1-${days[0]}`)
  const placed = { siswa_pkl_id: 'pkl-1', siswa_id: records.get('hubin/penempatan', 'pkl-1')!.siswa_id }
  const day = { ...placed, id: `pkl-1-${days[1]}`, tanggal: `${days[1]}T00:00:00.000Z`, is_verified: false }
  const worked = { ...day, status: 'HADIR' as const, jam_masuk: '07:10:00' }
  records.put('hubin/absensi', worked)
  // The days run from the latest back, so the first is the end of the leave and the second its
  // start.
  const [tanggalSelesai, tanggalMulai] = days
  const { data } = await ask('petugas', 'POST', path, { jenis: 'SAKIT', alasan: 'Tifus', tanggalMulai, tanggalSelesai })
  await ask('kesiswaan', 'PATCH', `${path}/${data.id}/status`, { status: 'DISETUJUI' })
  expect(dayAt(0)).toMatchObject({ status: 'SAKIT', is_verified: true, keterangan: 'Tifus' })
  // The whole row must be unchanged, including `is_verified`, which approval sets on the days it
  // fills.
  expect(dayAt(1)).toEqual(worked)

  // Whom the school sends to a competition misses nothing.
  records.remove('hubin/absensi', `pkl-1-${days[2]}`)
  const errand = { jenis: 'DISPEN', alasan: 'LKS', tanggalMulai: days[2], tanggalSelesai: days[2] }
  const { data: letter } = await ask('petugas', 'POST', path, errand)
  await ask('kesiswaan', 'PATCH', `${path}/${letter.id}/status`, { status: 'DISETUJUI' })
  expect(dayAt(2)).toMatchObject({ status: 'HADIR', is_outside_radius: true, is_verified: true })
})
