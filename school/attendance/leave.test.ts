import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const path = 'kurikulum/wali-kelas/permohonan-izin'

test('a leave letter follows its student to the new class, and he hears what became of it', async () => {
  const { ask, records } = openTrial()
  const days = { tanggalMulai: '2027-03-02', tanggalSelesai: '2027-03-04' }
  const file = (more = {}) => ask('siswa', 'POST', path, { jenis: 'SAKIT', alasan: 'Demam', ...days, ...more })
  const { data: letter } = await file()
  expect(await file({ tanggalMulai: '2027-03-03' })).toMatchObject({ status: 409 })
  expect(await file({ tanggalSelesai: '2027-03-05' })).toMatchObject({ status: 200 })

  const siswa = records.get('academic/siswa', letter.siswa_id)!
  records.put('academic/siswa', { ...siswa, kelas_id: 'x-akl-1' })
  const decide = () => ask('walikelas', 'PATCH', `${path}/${letter.id}/status`, { status: 'DISETUJUI' })
  expect(await decide()).toMatchObject({ status: 403 })
  records.put('academic/siswa', siswa)
  await decide()
  const { data } = await ask('siswa', 'GET', 'notifications/my')
  expect(data.recentNotifications[0]).toMatchObject({ subject: 'Surat izin disetujui' })
})
