/*
 * Checks the partner register through its routes, each test on a trial school of its own, so that
 * no test sees what another has written. Requests go out under a role such as `hubin` or `siswa`,
 * and the outcome is read from the answer or straight from the store. The figures expected lean on
 * the seeded partners, `mitra-1` to `mitra-8`; changing those seeds means changing the numbers
 * here.
 */
import { expect, test } from 'vitest'

import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

test('partners are filtered by their agreement, and counted over all', async () => {
  const { data } = await openTrial().ask('hubin', 'GET', 'hubin/mitra?mou=EXPIRING_SOON')
  // The filter leaves one partner in the list while the stats still cover all eight: 5 + 1 + 2.
  // The partner without an agreement is among the expired.
  expect(data).toMatchObject({ list: [{ id: 'mitra-2' }], stats: { total: 8, aktif: 5, expiringSoon: 1, expired: 2 } })
})

test("a partner's places are taken by those who are there in the period that is asked for", async () => {
  const { ask } = openTrial()
  // A limit of 50 keeps all the partners on one page, so `find` can't miss one.
  const interns = async (id: string, query = '') =>
    (await ask('hubin', 'GET', `hubin/mitra?limit=50${query}`)).data.list.find((one: { id: string }) => one.id === id)
      ._count.SiswaPkl
  // Those of `mitra-3` have finished, and those of `mitra-8` leave in fifty days.
  const next = `&tanggal_mulai=${addDays(today(), 60)}`
  expect([await interns('mitra-3'), await interns('mitra-8'), await interns('mitra-8', next)]).toEqual([0, 3, 0])
})

test('one batch after the other takes the same places', async () => {
  const { ask, records } = openTrial()
  const interns = records.find('academic/siswa', { kelas_id: 'xi-akl-1' }).map(({ id }) => id)
  const { id: mitra_id } = (await ask('hubin', 'POST', 'hubin/mitra', { nama: 'PT Dua Gelombang', kuota_pkl: 3 })).data
  // The first batch runs from day -5 to 55 and the second from 70 to 130, so they never overlap.
  for (const [n, from] of [-5, 70].entries()) {
    const period = { tanggal_mulai: addDays(today(), from), tanggal_selesai: addDays(today(), from + 60) }
    // Pupils 0 to 2 go first, 3 to 5 second; nobody is placed twice.
    const siswa_ids = interns.slice(3 * n, 3 * n + 3)
    await ask('hubin', 'POST', 'hubin/penempatan/bulk', { siswa_ids, mitra_id, ...period })
  }
  // Three, not six: without dates in the query the two batches are not added up.
  expect((await ask('hubin', 'GET', `hubin/mitra/${mitra_id}`)).data._count).toEqual({ SiswaPkl: 3 })
})

test('a supervisor changes the contact alone, and a script is no link', async () => {
  const { ask } = openTrial()
  const change = (who: string, body: object) => ask(who, 'PUT', 'hubin/mitra/mitra-8', body)
  // The quota of 99 is dropped without an error, and the contact in the same request is still
  // saved.
  expect((await change('pembimbing', { pic_nama: 'Rina', kuota_pkl: 99 })).data).toMatchObject({
    pic_nama: 'Rina',
    kuota_pkl: 3,
  })
  // This teacher supervises no placement, so even the contact is closed to him.
  expect((await change('guru', { pic_nama: 'Adi' })).status).toBe(403)
  expect((await change('hubin', { mou_url: 'javascript:alert(1)' })).status).toBe(422)
})

test('no partner is deleted whom placements, exam results or orders name, nor others along with it', async () => {
  const { ask, records } = openTrial()
  const add = async (nama: string) => (await ask('hubin', 'POST', 'hubin/mitra', { nama })).data.id
  const [free, examiner, customer] = [await add('CV Baru'), await add('CV Penguji'), await add('CV Pemesan')]
  // The references are written straight into the store, by changing seeded rows, to give each of
  // the two partners just one reason to stay.
  records.put('rapor/ukk/hasil', { ...records.get('rapor/ukk/hasil', 'ukk-1')!, mitra_industri_id: examiner })
  records.put('hubin/tefa', { ...records.get('hubin/tefa', 'tefa-4')!, mitra_id: customer })
  for (const id of ['mitra-1', examiner, customer]) {
    expect((await ask('hubin', 'DELETE', `hubin/mitra/${id}`)).status).toBe(409)
    // The free partner comes first in the list, so it has been dealt with by the time the second
    // one is refused. Its survival shows that the whole request is undone.
    expect((await ask('hubin', 'POST', 'hubin/mitra/bulk-delete', { ids: [free, id] })).status).toBe(409)
  }
  expect(records.get('hubin/mitra', free)).toBeDefined()
  expect((await ask('hubin', 'DELETE', `hubin/mitra/${free}`)).status).toBe(200)
})

test('an agreement that is typed into the profile stands in the history, corrected or renewed', async () => {
  const { ask, records } = openTrial()
  const type = (mou_nomor: string, first: string) =>
    ask('hubin', 'PUT', 'hubin/mitra/mitra-6', {
      mou_nomor,
      mou_tanggal_mulai: `${first}T00:00:00.000Z`,
      mou_tanggal_berakhir: `${Number(first.slice(0, 4)) + 3}-01-04T00:00:00.000Z`,
    })
  // The partner starts without an agreement. The first number is a slip, and the next call
  // corrects it under the same first day, so one entry remains. The two renewals share a number
  // but begin in 2029 and 2032, which makes them two more.
  await type('12/MUO', '2026-01-05')
  await type('12/MOU', '2026-01-05')
  await type('40/MOU', '2029-01-05')
  await type('40/MOU', '2032-01-05')
  // A change that leaves the agreement alone must add nothing.
  await ask('hubin', 'PUT', 'hubin/mitra/mitra-6', { bidang: 'Busana' })
  const history = records.find('hubin/mou', { mitra_id: 'mitra-6' }).map(({ mou_nomor }) => mou_nomor)
  expect(history.sort()).toEqual(['12/MOU', '40/MOU', '40/MOU'])
})

test('an import matches by name, and names the row that it cannot take', async () => {
  const { upload, records } = openTrial()
  const { data } = await upload('hubin', 'hubin/mitra/import', [
    ['Nama Mitra', 'Kuota PKL', 'Status MoU'],
    ['BANK ARTHA  CIBIRU', '40', 'Expired'],
    ['CV Salah', 'banyak'],
    ['CV Baru', '2'],
  ])
  expect(records.get('hubin/mitra', 'mitra-3')).toMatchObject({ kuota_pkl: 40, mou_status: 'EXPIRED' })
  // Rows are counted as in the sheet, with the headings as row 1, so the second partner is row 3.
  // The good rows around it are still taken.
  expect(data).toMatchObject({ created: 1, updated: 1, errors: [{ row: 3, message: 'Kuota PKL harus berupa angka.' }] })
})

test('an import tells branches of one name apart by their address, and a new one overwrites nobody', async () => {
  const { upload, records } = openTrial()
  records.put('hubin/mitra', { id: 'lama', nama: 'Toko Maju', alamat: 'Jl. Satu', kuota_pkl: 1 })
  const rows = [
    ['Nama Mitra', 'Alamat Perusahaan', 'Kuota PKL'],
    ['Toko Maju', 'Jl. Tiga', '3'],
    ['Toko Maju', 'Jl Satu', '5'],
  ]
  // `Jl Satu` finds `Jl. Satu` in spite of the full stop, and the unknown address makes a new
  // branch.
  expect((await upload('hubin', 'hubin/mitra/import', rows)).data).toMatchObject({ created: 1, updated: 1 })
  // The same sheet again changes nothing, so both rows are skipped.
  expect((await upload('hubin', 'hubin/mitra/import', rows)).data).toMatchObject({ skipped: 2 })
  expect(records.get('hubin/mitra', 'lama')?.kuota_pkl).toBe(5)
  const lacking = await upload('hubin', 'hubin/mitra/import', [
    ['Nama Mitra', 'Kuota PKL'],
    ['Toko Maju', '9'],
  ])
  // Two branches now bear the name, and without an address the row could mean either.
  expect(lacking.data.errors).toMatchObject([{ row: 2, message: expect.stringContaining('lebih dari satu') }])
})

test('pupils see where they could go, and nobody’s number there', async () => {
  const { ask } = openTrial()
  // Asks for the list and for the single partner, since a number could slip out through either.
  const phones = async (who: string) =>
    Promise.all(['hubin/mitra?limit=1', 'hubin/mitra/mitra-1'].map((path) => ask(who, 'GET', path))).then((answers) =>
      answers.map((answer) => /"pic_telepon":"08/.test(JSON.stringify(answer))),
    )
  expect([await phones('siswa'), await phones('pembimbing')]).toEqual([
    [false, false],
    [true, true],
  ])
})
