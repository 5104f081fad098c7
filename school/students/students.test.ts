/*
 * Checks the student register through its addresses: who may see or change what, how numbers and
 * cards stay with one holder, and how imports, parent links, changes of status and class updates
 * behave. Each test opens a trial school of its own, so changes in one do not reach the next.
 * Requests go through ask, upload, send or login, while records is used to look behind them or to
 * set up a state directly. Many tests lean on seeded ids and classes, so a change to the seeds can
 * break them.
 */
import { expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const path = 'academic/siswa'
const other = `${path}/siswa-0001`

test('pupils see the names of others, not their papers', async () => {
  const { data } = await openTrial().ask('siswa', 'GET', other)
  expect(data).toMatchObject({ id: 'siswa-0001', nama_siswa: expect.any(String) })
  expect(Object.keys(data)).not.toContain('nik')
})

test('pupils change their biodata, and by neither address what the school decides', async () => {
  const { ask } = openTrial()
  const { data: before } = await ask('siswa', 'GET', `${path}/me`)
  // Everything here is up to the school. The request is not refused for it; the fields are
  // dropped.
  const theirs = { nama_siswa: 'X', nis: '1', kelas_id: 'x-akl-1', status: 'LULUS', no_rfid: '1', email: 'x@a.test' }
  const dates = { tanggal_masuk: '2020-01-01', tanggal_keluar: '2020-01-01', alasan_keluar: 'X' }
  for (const id of ['me', before.id]) {
    const { data } = await ask('siswa', 'PUT', `${path}/${id}`, { ...theirs, ...dates, hobi: id })
    // Comparing the whole row catches any field that slipped through. The hobby differs on each
    // round, so the second address has to write as well.
    expect(data).toEqual({ ...before, hobi: id })
  }
})

test.each([
  ['guru', 'PUT', other],
  ['walikelas', 'PUT', other],
  ['walikelas', 'POST', `${other}/send-parent-access`],
  ['walikelas', 'POST', `${path}/bulk-generate-accounts`],
  ['guru', 'GET', `${other}/exit-bundle`],
  ['siswa', 'GET', `${other}/timeline`],
  ['kesiswaan', 'DELETE', `${path}/all`],
])('%s may not %s %s', async (who, method, address) => {
  // Only a 403 will do: an answer that the address is unknown or the body incomplete would fail
  // here too.
  expect((await openTrial().ask(who, method, address, method === 'GET' ? undefined : {})).status).toBe(403)
})

test('a number that two share already holds up no other correction, but nobody takes another’s', async () => {
  const { ask, records } = openTrial()
  // The seeds give siswa-0416 the NIS of siswa-0415. Sending his own number back unchanged must
  // not count as taking it.
  const { nis } = records.get(path, 'siswa-0416')!
  expect((await ask('tu', 'PUT', `${path}/siswa-0416`, { nis, catatan: 'Cek' })).status).toBe(200)
  expect((await ask('tu', 'PUT', other, { nis })).status).toBe(409)
})

test('the card of somebody who has left goes to the next one', async () => {
  const { ask, records } = openTrial()
  const no_rfid = '2000000001'
  // Put straight into the store, so the card has a holder before anybody asks for it.
  records.put(path, { ...records.get(path, 'siswa-0416')!, no_rfid })
  const take = async () => (await ask('tu', 'PUT', other, { no_rfid })).status
  expect(await take()).toBe(409)
  // The date must not lie ahead of the school's today. A later one would only plan the leaving,
  // and he would still be a student with his card.
  await ask('tu', 'POST', `${path}/bulk-status`, { ids: ['siswa-0416'], status: 'LULUS', tanggal: '2026-06-20' })
  expect(await take()).toBe(200)
  // Finding one holder proves that the card was taken from the leaver, not just given out twice.
  expect(records.find(path, { no_rfid }).map(({ id }) => id)).toEqual(['siswa-0001'])

  const [staff] = records.find('academic/guru', { user_id: 'guru-toolman' })
  records.put('academic/guru', { ...staff!, no_rfid: '2000000002' })
  const takeTheirs = async () => (await ask('tu', 'PUT', other, { no_rfid: '2000000002' })).status
  expect(await takeTheirs()).toBe(409)
  // For staff it is the account that counts: the teacher's row still bears the card, but an
  // inactive account no longer holds it.
  records.put('user', { ...records.get('user', 'guru-toolman')!, status: 'INACTIVE' })
  expect(await takeTheirs()).toBe(200)
})

test('numbering keeps real numbers, and a second run repeats none', async () => {
  const { ask, records } = openTrial()
  const numbers = () => records.find(path, { kelas_id: 'x-akl-1' }).map(({ nis }) => nis)
  const [first, second] = records.find(path, { kelas_id: 'x-akl-1' })
  // One number is cleared and given anew on each round, so the second run could hand out the first
  // run's number again if it did not look at those in use.
  for (const siswa of [first, second]) {
    await ask('tu', 'PUT', `${path}/${siswa?.id}`, { nis: null })
    await ask('tu', 'POST', `${path}/generate-nis`, { kelas_ids: ['x-akl-1'] })
  }
  const given = numbers()
  // One check covers two faults. A pupil without a number makes the set smaller than the list, as
  // does a number given twice: 1, 2 and null give 2 against 3.
  expect(new Set(given.filter(Boolean)).size).toBe(given.length)
  expect((await ask('tu', 'POST', `${path}/generate-nis`, { kelas_ids: ['x-akl-1'] })).data.generated).toBe(0)
})

test('a new student is in the lists of the running semester before anybody has registered them', async () => {
  // Only Date is replaced, so real timers still run. It comes before openTrial so that the school
  // opens in that semester.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-12T05:00:00Z') }) // newcomers of the holidays wait
  const { ask, records } = openTrial()
  const [semester] = records.find('academic/semester', { is_active: true })
  await ask('tu', 'POST', path, { nama_siswa: 'Aa Baru', kelas_id: 'xii-pplg-1' })
  const period = `semester_id=${semester!.id}`
  const found = async (query: string) => (await ask('tu', 'GET', `${path}?search=Aa Baru&${query}`)).data.length
  expect(await found(`tahun_pelajaran_id=${semester!.tahun_pelajaran_id}&${period}`)).toBe(1)
  // The semester alone finds only those registered in it; together with its year it also brings in
  // the newcomer.
  expect(await found(period)).toBe(0)
})

test('asked about an earlier year, the register tells everybody’s class of then', async () => {
  const { ask, records } = openTrial()
  // Sorted from late to early, the first is the latest year that is over.
  const former = records
    .find('academic/tahun-pelajaran', { is_active: false })
    .toSorted((a, b) => b.tahun.localeCompare(a.tahun))[0]!
  const { data } = await ask('tu', 'GET', `${path}?tahun_pelajaran_id=${former.id}&kelas_id=x-pplg-1`)
  expect(data.length).toBeGreaterThan(0)
  // Those who sat in X PPLG 1 then are in a higher grade by now, so a single name shows that the
  // class of that year is told and not the present one.
  expect(new Set(data.map(({ Kelas }: { Kelas: { nama_kelas: string } }) => Kelas.nama_kelas))).toEqual(
    new Set(['X PPLG 1']),
  )
})

test('deleting all leaves no account or registration behind', async () => {
  const { ask, records } = openTrial()
  await ask('tu', 'DELETE', `${path}/all`)
  // The three lists are joined so that a failure shows the rows that were left.
  expect([
    ...records.find(path),
    ...records.find('academic/siswa-akademik'),
    ...records.find('user', { role_id: 'role-siswa' }),
  ]).toEqual([])
})

test('an import gives numbers their zeros back, and names a wrong cell by its heading and row', async () => {
  const { ask, upload, records } = openTrial()
  const head = ['Nama Lengkap', 'NIS', 'NISN', 'JK', 'Kelas', 'NIK', 'Tempat Lahir', 'Tanggal Lahir', 'Alamat Lengkap']
  const rest = ['No HP Siswa', 'Sekolah Asal', 'Nama Ayah', 'Nama Ibu', 'No HP Orang Tua']
  // The cast only satisfies the types: numbers stay numbers, as a spreadsheet delivers them. The
  // row stops after the pupil's phone, and the empty NIS is allowed because the NISN is there.
  const rowOf = (nisn: string | number, born: string) =>
    ['Ani', '', nisn, 'P', 'X AKL 1', '', '', born, '', 81234567890].map((cell) => cell as string)
  const { data } = await upload('admin', `${path}/import`, [
    [...head, ...rest],
    rowOf(98765432, '2010-02-03'),
    rowOf(98765433, '31 Februari 2010'),
  ])
  // The heading is row 1, so the second pupil stands in row 3. His impossible date does not hold
  // up the pupil before him.
  expect(data).toMatchObject({ created: 1, errors: [{ row: 3, message: 'Isian "Tanggal Lahir" tidak valid.' }] })
  expect(records.find('academic/siswa', { nisn: '0098765432' })).toMatchObject([{ no_hp: '081234567890' }])
  expect((await ask('admin', 'GET', `${path}?search=0098765433`)).data).toEqual([])
})

test('a link that went to a wrong number ends when it is corrected, and one link opens all children of a parent', async () => {
  const { ask, send, records } = openTrial()
  const [child, sibling] = ['xi-pplg-1', 'x-akl-1'].map((kelas_id) => records.find(path, { kelas_id })[0]!)
  // The family card number is emptied and the mother's name made the same, so that seeded
  // differences do not keep the two children apart.
  const put = async (siswa: typeof child, no_hp_ortu: string, who = 'tu') => {
    const family = { no_kk: '', no_hp_ortu, no_hp_ayah: '', no_hp_ibu: '', no_hp_wali: '', nama_ibu: 'Ibu Sri' }
    expect((await ask(who, 'PUT', `${path}/${siswa!.id}`, family)).status).toBe(200)
  }
  // Returns a function instead of an answer, so that the same link can be tried again after the
  // numbers have changed. A refused link gives undefined.
  const open = async (id: string) => {
    const { loginLink } = (await ask('tu', 'POST', `${path}/${id}/send-parent-access`)).data
    return async () => (await send(loginLink.split('token=')[1], 'GET', 'parent-app/me')).data?.siswa.length
  }
  await put(child, '0812-0000-0001')
  const stranger = await open(child!.id)
  expect(await stranger()).toBe(1)
  await put(child, '081299999999')
  // Another spelling of the number just given to the first child; both must count as one parent.
  await put(sibling, '+62 812 9999 9999')
  expect(await stranger()).toBeUndefined()
  const links = [await open(child!.id), await open(sibling!.id)]
  expect(await Promise.all(links.map((link) => link()))).toEqual([2, 2])

  // Nobody cuts his own parents off.
  const { email } = records.get('user', child!.user_id)!
  // This time the pupil changes the number himself. Unlike the correction by the office above, it
  // leaves the old link working.
  await put(child, '081211112222', String(email))
  expect(await links[0]!()).toBe(2)
})

// The same phone number is not enough. A dash is no name to match on, and two different family
// cards keep children apart. For a link from the walikelas, both records must bear the same card
// number.
test.each([
  ['tu', {}, {}, 2],
  ['tu', { nama_ibu: '-' }, { nama_ibu: '-' }, 1],
  ['tu', { no_kk: '3273000000000001' }, { no_kk: '3273000000000002' }, 1],
  // Who writes only one of the two records could put any family's number and name there.
  ['walikelas', {}, { no_kk: '3273000000000002' }, 1],
  ['walikelas', { no_kk: '3273000000000001' }, { no_kk: '3273000000000001' }, 2],
])('a link sent by %s for %j, beside %j with the same number, opens %i', async (who, own, others, count) => {
  const { ask, send, records } = openTrial()
  const family = { no_kk: '', no_hp_ortu: '081299999999', nama_ayah: '', nama_ibu: 'Ibu Sri', nama_wali: '' }
  const [child, sibling] = ['xi-pplg-1', 'x-akl-1'].map((kelas_id) => records.find(path, { kelas_id })[0]!)
  // Written straight to the store, with the case's own values last so that they win over the
  // shared family.
  records.put(path, { ...child!, ...family, ...own })
  records.put(path, { ...sibling!, ...family, ...others })
  const { loginLink } = (await ask(who, 'POST', `${path}/${child!.id}/send-parent-access`)).data
  expect((await send(loginLink.split('token=')[1], 'GET', 'parent-app/me')).data.siswa).toHaveLength(count)
})

test('who was wrongly said to have left, and has graduated, signs in again; a closed class takes nobody', async () => {
  const { ask, login, records, upload } = openTrial()
  const siswa = records.find(path, { kelas_id: 'xii-akl-1', status: 'AKTIF' })[2]!
  const { email } = records.get('user', siswa.user_id)!
  const standing = (status: string) =>
    ask('admin', 'POST', `${path}/bulk-status`, { ids: [siswa.id], status, tanggal: '2026-06-20', keterangan: 'x' })
  const signsIn = async () => (await login(String(email))).status
  await standing('KELUAR')
  expect(await signsIn()).toBe(401)
  // He goes from one way of having left to another without being a student in between, and the
  // account must still open again.
  await standing('LULUS')
  expect(await signsIn()).toBe(200)

  const kelas_id = 'xii-mplb-2'
  expect((await ask('admin', 'PUT', `${path}/siswa-0009`, { kelas_id })).status).toBe(422)
  // Nor does it take back who had left it.
  records.put(path, { ...records.get(path, 'siswa-0009')!, kelas_id, status: 'KELUAR' })
  // His registrations move to the closed class as well, so that they do not point to the open one
  // he sat in before.
  for (const one of records.find('academic/siswa-akademik', { siswa_id: 'siswa-0009' }))
    records.put('academic/siswa-akademik', { ...one, kelas_id })
  // Naming the closed class in a request gives 422. Here only the status is sent, and it is the
  // return itself that is refused, with 409.
  expect((await ask('admin', 'PUT', `${path}/siswa-0009`, { status: 'AKTIF' })).status).toBe(409)
  const { data } = await upload('admin', `${path}/import`, [
    ['Nama Lengkap', 'NISN', 'Kelas'],
    ['Anak Baru', '0123456788', 'XII MPLB 2'],
  ])
  expect(data.errors).toHaveLength(1)
})

test('a change of class is remembered, also by whoever gets an account with it', async () => {
  const { ask, records } = openTrial()
  const siswa = records.find(path, { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!
  // Without an account, the email in the update creates one. That happens in the same request as
  // the change of class, and neither may overwrite what the other has written to the pupil.
  records.remove('user', siswa.user_id!)
  await ask('tu', 'PUT', `${path}/${siswa.id}`, { kelas_id: 'x-akl-2', email: 'baru@sekolah.test' })
  expect(records.get(path, siswa.id)).toMatchObject({
    user_id: siswa.user_id,
    kelas_sebelumnya: [{ kelas_id: 'x-akl-1' }],
  })
})

test('pupils who have each other’s NISN get their own back in one update', async () => {
  const { ask, records } = openTrial()
  const pupils = records.find(path, { kelas_id: 'x-akl-1', status: 'AKTIF' }).slice(0, 3)
  // The numbers go round in a ring: the first gets the second's, the second the third's, the third
  // the first's. The pupils list still holds the right ones.
  for (const [place, siswa] of pupils.entries()) records.put(path, { ...siswa, nisn: pupils[(place + 1) % 3]!.nisn })
  const students = pupils.map(({ id, nama_siswa, nisn }) => ({ kelvoraId: id, nama: nama_siswa, nisn }))
  const body = { action: 'UPDATE_SELECTED', fields_to_update: ['nisn'], students }
  // Every number asked for is still held by another of the three at the start. A check of each row
  // against the store alone would refuse the first.
  expect((await ask('tu', 'POST', 'dapodik/sync-students', body)).data.errors).toEqual([])
  expect(pupils.map(({ id }) => records.get(path, id)?.nisn)).toEqual(pupils.map(({ nisn }) => nisn))
})

// The first name writes the grade as a number and leads to another class of grade twelve. The
// second names no grade, so it must mean the class in the pupil's own grade and not X AKL 1.
test.each([
  ['12PPLG 1', 'xii-pplg-1'],
  ['AKL 1', 'xii-akl-1'],
])('the class name %s moves nobody into another grade', async (rombel, kelas_id) => {
  const { ask, records } = openTrial()
  const [siswa] = records.find(path, { kelas_id: 'xii-akl-1', status: 'AKTIF' })
  const students = [{ kelvoraId: siswa!.id, nama: siswa!.nama_siswa, rombel }]
  const body = { action: 'UPDATE_SELECTED', fields_to_update: ['kelas_id'], students }
  expect((await ask('tu', 'POST', 'dapodik/sync-students', body)).status).toBe(200)
  expect(records.get(path, siswa!.id)?.kelas_id).toBe(kelas_id)
})
