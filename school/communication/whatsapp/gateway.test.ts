/*
 * Runs the WhatsApp routes against a trial school, a fresh one for each test, and checks both the
 * answers and what lies in the outbox. Requests are made by a named user, so the same route can be
 * tried with different rights. Some tests write records directly to set up a case that the seed
 * does not hold. The outbox is compared as a whole list, so a letter too many fails a test just as
 * a missing one does.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { openTrial } from '../../engine/trial.ts'

test('sending fails while the number is unlinked, and works again once its code was scanned', async () => {
  // Only Date is faked: linking depends on Date.now alone, and real timers keep running for
  // whatever awaits them.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const send = async (to: string) =>
    (await ask('guru', 'POST', 'whatsapp/send-message', { to, message: 'Halo' })).status
  // The seeded account is already linked, and connecting leaves an existing link alone, so it has
  // to be cut first to get a new code.
  await ask('admin', 'POST', 'whatsapp/disconnect')
  await ask('admin', 'POST', 'whatsapp/connect')
  expect((await ask('admin', 'GET', 'whatsapp/qr')).data.qr).toBeTruthy()
  expect((await ask('guru', 'GET', 'whatsapp/qr')).status).toBe(403)
  expect(await send('0812-3456-7890')).toBe(409)
  // Ten seconds are more than the 6000 ms after which a code counts as scanned.
  vi.advanceTimersByTime(10_000)
  // The second number is too short, and the third address is not among the seeded groups.
  expect([await send('0812-3456-7890'), await send('12345'), await send('120363999@g.us')]).toEqual([200, 422, 422])
  expect(records.find('whatsapp/outbox')).toMatchObject([{ to: '6281234567890', message: 'Halo' }])
})

test('of two numbers in one field the first is written to, and neither is lost', async () => {
  const { ask, records } = openTrial()
  const [pupil] = records.find('academic/siswa', { status: 'AKTIF' })
  // Together the two numbers have 24 digits, more than the 15 up to which tidyPhone rewrites a
  // field.
  const no_hp_ortu = '0812-3456-7890 / 0857 1111 2222'
  records.put('academic/siswa', { ...pupil!, no_hp_ortu })
  await ask('admin', 'POST', 'academic/siswa/normalize-wa-phones')
  await ask('admin', 'POST', `academic/siswa/${pupil!.id}/send-parent-access`)
  expect(records.get('academic/siswa', pupil!.id)?.no_hp_ortu).toBe(no_hp_ortu)
  expect(records.find('whatsapp/outbox')).toMatchObject([{ to: '6281234567890' }])
})

test("a mother's number in Hong Kong stays hers, and is no Indonesian's", async () => {
  const { ask, records } = openTrial()
  const [pupil] = records.find('academic/siswa', { status: 'AKTIF' })
  records.put('academic/siswa', { ...pupil!, no_hp_ortu: '+852 9123 4567' })
  await ask('admin', 'POST', 'academic/siswa/normalize-wa-phones')
  await ask('admin', 'POST', `academic/siswa/${pupil!.id}/send-parent-access`)
  // The plus is left out on purpose: the number fits no Indonesian pattern, so sendWhatsapp tries
  // it again with a plus.
  await ask('guru', 'POST', 'whatsapp/send-greeting', { no_hp: '60123456789', customMessage: 'Halo' })
  // The greeting is logged under the number it was sent to, with the plus, and is still found by a
  // part of its digits.
  expect((await ask('admin', 'GET', 'whatsapp/chat-logs?search=6012345')).data).toMatchObject([
    { phone: '+60123456789' },
  ])
  expect(records.get('academic/siswa', pupil!.id)?.no_hp_ortu).toBe('+85291234567')
  expect(records.find('whatsapp/outbox')).toMatchObject([{ to: '+85291234567' }, { to: '+60123456789' }])
})

test("only an administrator reads the provider's key, and nobody else clears or redirects it", async () => {
  const { ask, records } = openTrial()
  const config = { provider_name: 'WOWA', is_active: true, api_url: 'https://wowa.test', api_token: 'kunci' }
  await ask('admin', 'POST', 'whatsapp/config', config)
  // This user may now manage the settings without being an administrator, which is the case where
  // the key is held back.
  records.put('user', { ...records.get('user', 'guru')!, capabilities: ['whatsapp.manage.config'] })
  const { data } = await ask('guru', 'GET', 'whatsapp/config')
  expect(data.api_token).toBe('')
  // The blanked key comes back with a new address and is refused. The next request sends the same
  // blank with the old address and passes.
  expect((await ask('guru', 'POST', 'whatsapp/config', { ...data, api_url: 'https://other.test' })).status).toBe(422)
  expect((await ask('guru', 'POST', 'whatsapp/config', data)).status).toBe(200)
  // The key is still `kunci`, so the blank that was just saved did not overwrite it.
  expect((await ask('admin', 'GET', 'whatsapp/config')).data).toMatchObject(config)
})

test('an announcement is filled in for each chosen teacher', async () => {
  const { ask, records } = openTrial()
  const preview = await ask('kurikulum', 'GET', 'whatsapp/kbm-teachers-preview?tanggal=2026-03-02&slots=1,2')
  const { guru_id, nama_guru, kelasList } = preview.data.teachers[0]
  // `{lain}` stands for nothing known and must reach the outbox unchanged.
  const body = { tanggal: '2026-03-02', slots: [1, 2], guru_ids: [guru_id], message: '{nama}|{tanggal}|{kelas}|{lain}' }
  // The refused attempt comes first, so the single letter found at the end also proves that it
  // sent nothing.
  expect((await ask('guru', 'POST', 'whatsapp/kbm-teachers-broadcast', body)).status).toBe(403)
  await ask('kurikulum', 'POST', 'whatsapp/kbm-teachers-broadcast', body)
  const message = `${nama_guru}|Senin, 2 Maret 2026|${kelasList.join(', ')}|{lain}`
  expect(records.find('whatsapp/outbox')).toMatchObject([{ message }])
})

test('whoever has come to the school is greeted with the others, until the bot hears from there', async () => {
  const { ask, records } = openTrial()
  const pupil = { ...records.find('academic/siswa', { status: 'AKTIF' })[0]!, nama_siswa: 'Wulan Baru' }
  // The parents' number is cleared because the copied one would lead to somebody else's contact.
  records.put('academic/siswa', { ...pupil, id: 'baru', user_id: null, no_hp: '0812-7777-0001', no_hp_ortu: null })
  const people = async () => (await ask('admin', 'GET', 'whatsapp/onboarding-users?search=Wulan Baru')).data
  expect(await people()).toMatchObject([{ id: 'baru', userType: 'SISWA', statusKomunikasi: 'BELUM' }])
  const created_at = new Date().toISOString()
  // The log holds the normalized form of 0812-7777-0001, and only in that form is the person
  // matched to it.
  const message = { id: 'halo', phone: '6281277770001', direction: 'IN', message: 'MENU', created_at } as const
  records.put('whatsapp/chat-logs', message)
  expect(await people()).toMatchObject([{ statusKomunikasi: 'SUDAH', lastCommAt: created_at }])
})
