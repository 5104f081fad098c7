/*
 * Edits one standard through the superadmin screen and checks what is sent.
 */
import { openApp, requests } from '@tests/app'
import { fillIn, gone, press, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

test('a national standard is changed for its grade alone', async () => {
  await openApp('/superadmin/kurikulum-standards', 'superadmin@kelvora.test')
  await pressLabel('Ubah Matematika kelas 11')
  await fillIn(/^JP per Minggu/, '7')
  await press('Simpan Perubahan')
  await gone('Edit Standar JP')
  expect(requests('post')).toEqual([])
  // `toMatchObject` also compares the array's length, so a second PUT for another grade would fail
  // the test.
  expect(requests('put')).toMatchObject([{ body: { nama_mapel: 'Matematika', tingkat: 11, jp_per_minggu: 7 } }])
})
