/*
 * Plays a school year through requests and checks that the class last decided for a semester is
 * the one in force when it begins. `openSchool` freezes the day, prepares the semesters ahead and
 * hands out helpers that send, activate and read back. The steps in a test build on one another: a
 * decision is made under one running semester, the clock moves, another is activated, and only
 * then is the student's own record expected to change. Registrations are read directly where the
 * record alone cannot show what became of an earlier semester.
 */
import { expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'

/** A school in October that has prepared the rest of this year, and the next. */
function openSchool(day = '2026-10-12') {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T03:00:00Z`) })
  const { ask, records } = openTrial()
  records.put('academic/tahun-pelajaran', { id: 'tp-2027', tahun: '2027/2028', is_active: false })
  // Writes the dates of a semester and keeps its active flag if it exists already, so preparing
  // the year does not change which one is running.
  const semester = (id: string, nama_semester: string, tahun_pelajaran_id: string, ...days: [string, string]) => {
    const [tanggal_mulai, tanggal_selesai] = days
    const period = { nama_semester, tahun_pelajaran_id, tanggal_mulai, tanggal_selesai }
    records.put('academic/semester', {
      id,
      is_active: records.get('academic/semester', id)?.is_active ?? false,
      ...period,
    })
  }
  semester('tp-2026-genap', 'Genap', 'tp-2026', '2027-01-05', '2027-06-20')
  semester('next', 'Ganjil', 'tp-2027', '2027-07-14', '2027-12-19')
  const send = async (method: string, path: string, body?: object) => {
    const answer = await ask('admin', method, path, body)
    // Every step has to succeed, or a later assertion would fail for a reason that is hard to
    // find. The message names the request that was refused.
    expect(answer, `${method} ${path}`).toMatchObject({ status: 200 })
    return answer.data
  }
  // Without a day the semester begins at the present clock, which is how a test starts one too
  // early or goes back to the one before.
  const begin = (id: string, on?: string) => {
    if (on) vi.setSystemTime(new Date(`${on}T03:00:00Z`))
    return send('PUT', `academic/semester/${id}/activate`)
  }
  const change = (id: string, fields: object) => send('PUT', `academic/siswa/${id}`, fields)
  const standing = (id: string) => {
    const { status, kelas_id } = records.get('academic/siswa', id)!
    return `${status} ${kelas_id}`
  }
  const [one, other] = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })
  return { records, send, begin, change, standing, one: one!.id, other: other!.id }
}

const [odd, even] = ['tp-2026-ganjil', 'tp-2026-genap']

test('who is moved after the second semester was filled or begun too early keeps the new class in January', async () => {
  const { send, begin, change, standing, one, other } = openSchool()
  await send('POST', 'academic/siswa-akademik/sync', { tahun_pelajaran_id: 'tp-2026', semester_id: even })
  await change(one, { kelas_id: 'x-akl-2' })
  await begin(even)
  await change(other, { kelas_id: 'x-pplg-1' })
  await begin(odd)
  // There he sits where he had sat, until the office decides again.
  expect(standing(other)).toBe('AKTIF x-akl-1')
  // His registration ahead says X PPLG 1 and not the class he leaves now, so it does not merely
  // repeat it. It is replaced all the same, because the second half belongs to the same year and
  // starts on 2027-01-05, after today.
  await change(other, { kelas_id: 'x-akl-2' })
  await begin(even, '2027-01-05')
  expect([one, other].map(standing)).toEqual(['AKTIF x-akl-2', 'AKTIF x-akl-2'])
})

test('new students sit where they were last put, from the first day that is theirs', async () => {
  const { send, begin, change, standing, one } = openSchool('2027-06-28')
  await send('POST', 'academic/ppdb/map', { siswa_ids: ['calon-1401', 'calon-1402'], kelas_id: 'x-akl-1' })
  await change('calon-1401', { kelas_id: 'x-akl-2' })
  // Leaving marks the registration ahead as KELUAR as well, so the start of the year does not
  // receive this candidate.
  await change('calon-1402', { status: 'KELUAR' })
  const typed = await send('POST', 'academic/siswa', { nama_siswa: 'Baru', status: 'AKTIF_PPDB', kelas_id: 'x-akl-1' })
  const arrive = async (nama_siswa: string, tanggal_masuk: string, siswa_id?: string) => {
    const letter = {
      siswa_id,
      nama_siswa,
      sekolah_asal: 'SMKN 1 Garut',
      kelas_tujuan: 'XI AKL 1',
      nomor_surat: `421.5/${nama_siswa}`,
    }
    return (await send('POST', 'correspondence/mutasi/issue-masuk', { ...letter, tanggal_masuk })).siswa_id
  }
  // The order matters below: `slice(3)` means the four who arrive by letter, and `slice(-2)` the
  // two who are expected in January 2028.
  const everybody = ['calon-1401', 'calon-1402', typed.id]
  // In the holidays, in the next year, and in a half of it that nobody has prepared.
  for (const day of ['2027-07-05', '2027-07-19', '2028-01-10']) everybody.push(await arrive(`Pindahan ${day}`, day))
  // Somebody who has left comes back then, too.
  await change(one, { status: 'MUTASI' })
  // Passing the id brings back the existing student instead of making a new one.
  everybody.push(await arrive('Kembali', '2028-01-10', one))
  const waiting = 'AKTIF_PPDB xi-akl-1'
  expect(everybody.map(standing).slice(3)).toEqual([waiting, waiting, waiting, waiting])
  await begin('next', '2027-07-14')
  // Those dated 5 and 19 July both become active on 14 July, since both dates lead to this
  // semester. The two for January go on waiting.
  expect(everybody.map(standing)).toEqual([
    'AKTIF x-akl-2',
    'KELUAR x-akl-1',
    'AKTIF x-akl-1',
    'AKTIF xi-akl-1',
    'AKTIF xi-akl-1',
    waiting,
    waiting,
  ])
  const half = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2027', is_active: true }
  vi.setSystemTime(new Date('2028-01-05T03:00:00Z'))
  await send('POST', 'academic/semester', half)
  expect(everybody.slice(-2).map(standing)).toEqual(['AKTIF xi-akl-1', 'AKTIF xi-akl-1'])
})

test('a candidate placed before anybody has prepared the next year begins with it all the same', async () => {
  const { records, send, begin, standing } = openSchool('2027-06-15')
  const prepared = records.get('academic/semester', 'next')!
  // With no later semester to register in, the placement can only stand in the candidate's own
  // record until the year begins.
  records.remove('academic/semester', 'next')
  await send('POST', 'academic/ppdb/map', { siswa_ids: ['calon-1401'], kelas_id: 'x-akl-1' })
  // Semesters of the present year may come and go without taking in a candidate for the next.
  await begin(odd)
  await begin(even)
  expect(standing('calon-1401')).toBe('AKTIF_PPDB x-akl-1')
  records.put('academic/semester', prepared)
  await begin('next', '2027-07-14')
  expect(standing('calon-1401')).toBe('AKTIF x-akl-1')
})

test('a class of another grade, given once the year has begun, corrects how the last one ended', async () => {
  const { send, begin, change, one, records } = openSchool('2027-06-28')
  const years = { tahunPelajaranLamaId: 'tp-2026', tahunPelajaranBaruId: 'tp-2027' }
  const mappingKelas = [{ kelasLamaId: 'x-akl-1', kelasBaruId: 'xi-akl-1' }]
  await send('POST', 'academic/transition/execute', { ...years, mappingKelas })
  await begin('next', '2027-07-14')
  const decision = async () => {
    const { keputusan_transisi, siswa } = await send('GET', `rapor/detail?siswa_id=${one}&semester_id=${even}`)
    return [siswa.kelas, keputusan_transisi]
  }
  expect(await decision()).toEqual(['X AKL 1', 'NAIK'])
  // X AKL 2 is not of a higher grade than X AKL 1, so the registration of the ended semester turns
  // from NAIK to TINGGAL, which the card shows as MENETAP. Only its status changes, so the card
  // still names X AKL 1.
  await change(one, { kelas_id: 'x-akl-2' })
  expect(await decision()).toEqual(['X AKL 1', 'MENETAP'])
  expect(records.get('academic/siswa', one)).toMatchObject({ kelas_id: 'x-akl-2' })
})

test('a graduate who returns sits in the last class again, and can graduate once more', async () => {
  const { send, begin, change, standing, records } = openSchool('2027-06-28')
  const { id } = records.find('academic/siswa', { kelas_id: 'xii-akl-1', status: 'AKTIF' })[0]!
  const leave = () => send('POST', 'academic/siswa/bulk-status', { ids: [id], status: 'LULUS', tanggal: '2027-06-20' })
  const graduation = () => records.find('academic/siswa-akademik', { siswa_id: id, status: 'LULUS' })
  await leave()
  await begin('next', '2027-07-14')
  await change(id, { status: 'AKTIF' })
  // Returning turns the LULUS registration back to AKTIF. If it stayed, the student would count as
  // a graduate of that semester while sitting in class.
  expect([standing(id), graduation()]).toEqual(['AKTIF xii-akl-1', []])
  await leave()
  // The next year is running by now, but the last day, 20 June, falls in the second half of the
  // old one, where he still has a registration in the same class. The graduation is entered there.
  expect(graduation()).toMatchObject([{ semester_id: even, kelas_id: 'xii-akl-1' }])
})

test('who has left, and is received again for a later semester, was in the former class until then', async () => {
  const { records, send, begin, change, standing, one } = openSchool()
  await change(one, { status: 'MUTASI' })
  const letter = { nomor_surat: '421.5/1', sekolah_asal: 'SMK 9', kelas_tujuan: 'X AKL 2', tanggal_masuk: '2027-01-05' }
  // The letter makes him AKTIF_PPDB with a new class, yet the running semester must keep MUTASI
  // and X AKL 1. `decidePresent` leaves that registration alone for somebody who has left and is
  // still to return.
  await send('POST', 'correspondence/mutasi/issue-masuk', { ...letter, siswa_id: one, nama_siswa: 'Ani' })
  expect(standing(one)).toBe('AKTIF_PPDB x-akl-2')
  await begin(even, '2027-01-05')
  expect(standing(one)).toBe('AKTIF x-akl-2')
  const seatOf = (semester_id: string) => records.find('academic/siswa-akademik', { siswa_id: one, semester_id })
  expect([odd, even].flatMap(seatOf)).toMatchObject([
    { kelas_id: 'x-akl-1', status: 'MUTASI' },
    { kelas_id: 'x-akl-2', status: 'AKTIF' },
  ])
})

test('of two semesters at work, activating one ends the other', async () => {
  const { begin, records } = openSchool()
  // Written straight to the store, because activating it would end the first one and the case
  // could not arise.
  records.put('academic/semester', { ...records.get('academic/semester', even)!, is_active: true })
  await begin(odd)
  expect(records.find('academic/semester', { is_active: true }).map(({ id }) => id)).toEqual([odd])
})
