/*
 * Drives the timetable step of the session page as a user would, and then reads through the API
 * what became of the sessions. One test changes the way of publishing and lets the first creation
 * fail; the other changes a setting of the event and publishes again. Both go by the requests and
 * the stored sessions, not just by the text on the screen.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, gone, press } from '@tests/screen'
import { expect, test } from 'vitest'

import { cbtApi } from '@/exams/api'
import type { JadwalBody } from '@/exams/rules'

import { waitingIn } from './rules'

test('published in another way, a timetable replaces the sessions that wait, if need be at the second try', async () => {
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  const read = async () => waitingIn(await cbtApi.getJadwalList({ event_id: 'event-aktif' }))
  const before = (await read()).map(({ id }) => id)
  await press('3. Jadwal')
  await choose('Cara menerbitkan', 'Satu sesi per tingkat')
  answerOnce('post', '/cbt/jadwal/bulk-create', { body: { message: 'Server sibuk.' } })
  await press('Terbitkan Jadwal')
  await answer('Ya, Ganti')
  await screen.findByText(/^Sesi yang diganti mungkin sudah dihapus/)
  expect(requests('post', '/cbt/jadwal/bulk-delete')).toMatchObject([{ body: { ids: before } }])
  // The old sessions go before the new ones are created, so the failed creation leaves none
  // waiting.
  expect(await read()).toEqual([])
  // Whoever comes back first finds it as it was chosen.
  visit('/cbt/jadwal')
  // Waits until the old page has gone, or the next press could hit its button.
  await gone('3. Jadwal')
  visit('/cbt/sesi')
  await press('3. Jadwal')
  await press('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses/)
  // Nobody is called a second time to what has begun.
  const { items } = requests('post', '/cbt/jadwal/bulk-create').at(-1)!.body as { items: JadwalBody[] }
  expect(items.flatMap((one) => (one.bank_soal_id === 'bank-mtk-x' ? one.target_kelas_ids : []))).toEqual([])
  expect((await read()).some(({ target_kelas_ids }) => target_kelas_ids.length > 1)).toBe(true)
})

test('what an event is given after publishing reaches its sessions when they are published again', async () => {
  await signIn('kurikulum@sekolah.test')
  await cbtApi.upsertEvent({ id: 'event-aktif', strict_browser_guard: false })
  visit('/cbt/sesi')
  await press('3. Jadwal')
  await press('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses/)
  expect((await cbtApi.getJadwalById('sesi-3-x-akl-1')).setting_keamanan.block_tab_switching).toBe(false)
})
