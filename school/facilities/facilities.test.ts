/*
 * Drives loans, repairs, assets and imports through requests, as various users, and checks the
 * answers or the stored rows. A test opens its own trial school, so that what it lends or breaks
 * does not reach the next. They lean on the seeds: loan `pinjam-4` has the one camera out at the
 * start, and the balls are a batch.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

/**
 * Adds short ways to ask for a loan, to move it on and to look at a condition.
 */
function openDesk() {
  const trial = openTrial()
  const { ask, records } = trial
  return {
    ...trial,
    // Takes the asset's id without its `aset-` prefix. The teacher `guru` borrows unless another
    // user is named.
    request: (asset: string, more = {}, who = 'guru') =>
      ask(who, 'POST', 'sarpras/loans', { asset_id: `aset-${asset}`, ...more }),
    // Moves are made as `toolman`, who may make them; a test of a forbidden move has to call `ask`
    // itself.
    move: (id: string, status: string, more = {}) =>
      ask('toolman', 'PUT', `sarpras/loans/${id}/status`, { status, ...more }),
    // Reads the store directly, so the answer does not depend on what a user may see.
    conditionOf: (asset: string) => records.get('sarpras/assets', `aset-${asset}`)?.kondisi,
  }
}

test('the last unit goes to one borrower only, and comes back in the condition that was found', async () => {
  const { ask, request, move, conditionOf } = openDesk()
  // The camera is still out on `pinjam-4`, which bars a new request and a repair alike until it is
  // returned.
  expect((await request('kamera')).status).toBe(409)
  expect((await ask('toolman', 'POST', 'sarpras/repairs', { asset_id: 'aset-kamera' })).status).toBe(409)
  await move('pinjam-4', 'RETURNED')

  // Two requests for one unit are both taken: asking reserves nothing. The approval does, so the
  // second is refused once the first has been approved.
  const [first, second] = [(await request('kamera')).data.id, (await request('kamera', {}, 'siswa')).data.id]
  // A loan cannot skip its approval.
  expect((await move(first, 'ACTIVE')).status).toBe(409)
  expect((await move(first, 'APPROVED')).status).toBe(200)
  expect((await move(second, 'APPROVED')).status).toBe(409)
  await move(first, 'ACTIVE')
  await move(first, 'RETURNED', { condition_on_return: 'RUSAK' })
  expect(conditionOf('kamera')).toBe('RUSAK')
  // The camera is back, so now it is its condition that stands in the way, not the other loan.
  expect((await move(second, 'APPROVED')).status).toBe(409)
})

test('borrowers see and file their own loans, and move none', async () => {
  const { ask, request } = openDesk()
  const { list } = (await ask('siswa', 'GET', 'sarpras/loans?limit=100')).data
  // Comparing sets also fails on an empty list, which would otherwise prove nothing.
  expect(new Set(list.map(({ peminjam_id }: { peminjam_id: string }) => peminjam_id))).toEqual(new Set(['siswa']))
  // The requests differ in what they overstep: the borrower named, the user who asks, or the
  // record. A student reads just what can be lent, so `aset-pc-001` must be an asset that cannot.
  // The last two try the same floor plan by two paths.
  const refused = [
    await request('bola', { peminjam_id: 'siswa' }),
    await request('bola', {}, 'anggota'),
    await ask('guru', 'PUT', 'sarpras/loans/pinjam-1/status', { status: 'APPROVED' }),
    await ask('guru', 'PUT', 'sarpras/assets/aset-bola', { jumlah: 99 }),
    await ask('guru', 'GET', 'sarpras/repairs'),
    await ask('siswa', 'GET', 'sarpras/assets/aset-pc-001'),
    await ask('siswa', 'PUT', 'cbt/denah/denah-ujian', { elements: [] }),
    await ask('kurikulum', 'PUT', 'sarpras/denah/denah-ujian', { elements: [] }),
  ]
  // Comparing whole lists shows at which position a request got through, where a single check
  // would not.
  expect(refused.map(({ status }) => status)).toEqual(refused.map(() => 403))
})

test("a loan is overdue when its day has ended in the school's zone", async () => {
  const { ask, request, move } = openDesk()
  // Due tomorrow, so the loan can still be made and handed over today by the real clock.
  const due = addDays(today(), 1)
  const { id } = (await request('bola', { tanggal_kembali_plan: `${due}T00:00:00.000Z` })).data
  for (const status of ['APPROVED', 'ACTIVE']) await move(id, status)
  // Just the date is faked. Real timers go on, so whatever the requests wait for still arrives.
  vi.useFakeTimers({ toFake: ['Date'] })
  // Registered before the checks, so the clock is restored even when one of them fails.
  onTestFinished(() => void vi.useRealTimers())
  const statusAt = async (time: string) => {
    vi.setSystemTime(`${due}T${time}Z`)
    return (await ask('guru', 'GET', 'sarpras/loans?asset_id=aset-bola')).data.list[0].status
  }
  // Midnight in a zone seven hours ahead of UTC is 17:00Z. So 16:59Z is 23:59 on the due day, and
  // 17:01Z is a minute past its end. Nothing moves the loan in between: the time alone makes it
  // overdue.
  expect([await statusAt('16:59'), await statusAt('17:01')]).toEqual(['ACTIVE', 'OVERDUE'])
})

// The status that ends the repair, and the condition that it leaves: a finished one makes the
// drill whole, a cancelled one leaves it broken.
test.each([
  ['SELESAI', 'BAIK'],
  ['BATAL', 'RUSAK'],
])('a repair that ends as %s leaves its asset %s', async (status, kondisi) => {
  const { ask, conditionOf } = openDesk()
  const report = () => ask('toolman', 'POST', 'sarpras/repairs', { asset_id: 'aset-bor' })
  const { id } = (await report()).data
  expect(conditionOf('bor')).toBe('PERBAIKAN')
  // While the first repair is open, a second report is a conflict, and setting the condition by
  // hand is refused by the asset's own rules. Both must come before the repair is ended.
  expect((await report()).status).toBe(409)
  expect((await ask('toolman', 'PUT', 'sarpras/assets/aset-bor', { kondisi: 'BAIK' })).status).toBe(422)
  await ask('toolman', 'PUT', `sarpras/repairs/${id}`, { status })
  expect(conditionOf('bor')).toBe(kondisi)
})

test('an import matches by code, and names each bad row', async () => {
  const { upload, records } = openDesk()
  const { data } = await upload('sarpras', 'sarpras/assets/import', [
    ['Nama Aset', 'Kode', 'Lokasi', 'Jumlah'],
    ['Bola Voli', 'ALT-008', 'Kelas X AKL 1', '10'],
    ['Gitar', 'SENI-1', 'aula', '2'],
    ['Kendang', 'SENI-2', 'Atap', '1'],
    ['Suling', 'SENI-3', '', 'dua'],
    ['Angklung', 'SENI-4', '', '-2'],
    ['Bola Voli', 'ALT-008', 'Kelas X AKL 1', '10'],
  ])
  // The ball is updated by its code and the guitar created, its "aula" matched despite the small
  // letter. The last row repeats the first, changes nothing and is skipped. The other three fail
  // without holding back the good ones.
  expect(data).toMatchObject({ created: 1, updated: 1, skipped: 1, failed: 3 })
  // The heading counts as row 1, so the third asset is in row 4.
  expect(data.errors).toEqual([
    'Baris 4: Lokasi "Atap" tidak dikenal.',
    'Baris 5: Jumlah "dua" bukan bilangan bulat.',
    'Baris 6: Jumlah harus bilangan bulat, minimal 1.',
  ])
  // The file has no column for lending, and the ball keeps its `is_loanable`.
  expect(records.get('sarpras/assets', 'aset-bola')).toMatchObject({
    location_id: 'x-akl-1',
    jumlah: 10,
    is_loanable: true,
  })
})

test('a head of programme reports damage and closes nothing; of a batch only the broken and lost units are out', async () => {
  const { ask, request, move, conditionOf, records } = openDesk()
  // What is left is compared with the number at the start, so the test does not depend on how many
  // balls the seeds hold.
  const left = async () => (await ask('toolman', 'GET', 'sarpras/assets/aset-bola')).data.tersedia
  const all = await left()
  const loan = (await request('bola')).data.id
  for (const status of ['APPROVED', 'ACTIVE']) await move(loan, status)
  const { id } = (await ask('kaprog', 'POST', 'sarpras/repairs', { asset_id: 'aset-bola' })).data
  await move(loan, 'RETURNED', { condition_on_return: 'RUSAK' })
  const withdraw = async (who: string) => (await ask(who, 'PUT', `sarpras/repairs/${id}`, { status: 'BATAL' })).status
  // Two units are out: the one reported for repair and the one that came back broken.
  expect(await left()).toBe(all - 2)
  // The entries are awaited in order: the head of programme is refused first, then `toolman`
  // cancels, and the condition is read after both. One broken ball does not make the batch RUSAK.
  expect([await withdraw('kaprog'), await withdraw('toolman'), conditionOf('bola')]).toEqual([403, 200, 'BAIK'])
  expect(await left()).toBe(all - 1)

  const { jumlah } = records.get('sarpras/assets', 'aset-bola')!
  const lost = (await request('bola')).data.id
  for (const status of ['APPROVED', 'ACTIVE']) await move(lost, status)
  await move(lost, 'RETURNED', { condition_on_return: 'HILANG' })
  // A lost unit leaves the amount itself, while a broken one stays in it. With the broken ball
  // from before, two fewer are left than at the start.
  expect(records.get('sarpras/assets', 'aset-bola')).toMatchObject({ jumlah: jumlah - 1, kondisi: 'BAIK' })
  expect(await left()).toBe(all - 2)
})

test('what breaks after its approval is not handed over, can be refused, and leaves with no account', async () => {
  const { ask, request, move, conditionOf, records } = openDesk()
  await move('pinjam-4', 'RETURNED')
  const { id } = (await request('kamera')).data
  await move(id, 'APPROVED')
  await ask('sarpras', 'PUT', 'sarpras/assets/aset-kamera', { kondisi: 'RUSAK' })
  await ask('toolman', 'POST', 'sarpras/repairs', { asset_id: 'aset-kamera' })
  expect(conditionOf('kamera')).toBe('PERBAIKAN')
  // The order matters: the refused handover leaves the loan approved, and it can then still be
  // rejected.
  expect([(await move(id, 'ACTIVE')).status, (await move(id, 'REJECTED')).status]).toEqual([409, 200])

  // Whoever has something out cannot be deleted, neither as a user nor as a student.
  const { peminjam_id } = records.find('sarpras/loans', { status: 'ACTIVE' })[0]!
  const siswa = records.find('academic/siswa', { user_id: peminjam_id })[0]
  expect((await ask('admin', 'DELETE', `users/${peminjam_id}`)).status).toBe(409)
  // If the borrower had no student record, the value would be undefined and the check would fail,
  // not pass unseen.
  expect(siswa && (await ask('admin', 'DELETE', `academic/siswa/${siswa.id}`)).status).toBe(409)
})

test('a batch that is broken as a whole is repaired as a whole, and unit by unit otherwise', async () => {
  const { ask, records } = openDesk()
  const asset = async (more: object) =>
    (await ask('sarpras', 'POST', 'sarpras/assets', { nama: 'Proyektor', jumlah: 2, is_loanable: true, ...more })).data
      .id
  const repair = async (asset_id: string) => {
    const { data } = await ask('toolman', 'POST', 'sarpras/repairs', { asset_id })
    await ask('toolman', 'PUT', `sarpras/repairs/${data?.id}`, { status: 'SELESAI' })
    const { kondisi, tersedia } = (await ask('toolman', 'GET', `sarpras/assets/${asset_id}`)).data
    return [kondisi, tersedia]
  }
  // With the condition RUSAK the batch counts as broken as a whole, so one repair brings back both
  // units.
  expect(await repair(await asset({ kondisi: 'RUSAK' }))).toEqual(['BAIK', 2])
  const id = await asset({})
  // Put straight into the store, since `rusak` is not a field that a request can write. The
  // condition stays BAIK, so one repair mends one unit of the two.
  records.put('sarpras/assets', { ...records.get('sarpras/assets', id)!, rusak: 2 })
  expect(await repair(id)).toEqual(['BAIK', 1])

  records.put('sarpras/assets', { ...records.get('sarpras/assets', id)!, rusak: 2 })
  // With one unit in all and none on loan, no more than one can be broken: the 2 is cut to 1.
  await ask('sarpras', 'PUT', `sarpras/assets/${id}`, { jumlah: 1 })
  expect(records.get('sarpras/assets', id)!.rusak).toBe(1)
})

test('a file without codes is taken once, and what stood in a class that is gone can still be changed', async () => {
  const { ask, upload, records } = openDesk()
  const file = [
    ['Nama Aset', 'Kode', 'Lokasi', 'Jumlah'],
    ['Kursi Lipat', '', 'Aula', '200'],
  ]
  // The second upload finds a twin with the same name and place and no code, and creates nothing.
  for (const created of [1, 0]) {
    expect((await upload('sarpras', 'sarpras/assets/import', file)).data).toMatchObject({ created })
  }
  const { data: kelas } = await ask('admin', 'POST', 'academic/kelas', { nama_kelas: 'X UJI 1', tingkat: 10 })
  const [chairs] = records.find('sarpras/assets', { nama: 'Kursi Lipat' })
  const change = (more: object) => ask('sarpras', 'PUT', `sarpras/assets/${chairs!.id}`, more)
  await change({ location_id: kelas.id })
  // The chairs that stand in the class do not keep it from being deleted. They hold on to its id,
  // and the next change passes because that id is the same as before and is not looked up.
  expect((await ask('admin', 'DELETE', `academic/kelas/${kelas.id}`)).status).toBe(200)
  expect((await change({ jumlah: 199 })).status).toBe(200)
})
