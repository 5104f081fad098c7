/*
 * Checks what happens to a student's status, account, register entries and letters when a
 * departure or arrival is dated before, on or after today. The tests open a trial school under a
 * faked clock, act through requests in the role of a member of staff, and move the clock between
 * steps. No step applies a due change by hand: the next request has to show it. Some results are
 * read straight from the records, to see what was really stored.
 */
import { expect, test, vi } from 'vitest'

import { NO_SCHOOL } from '../../src/students/transfers/rules.ts'
import { openTrial } from '../engine/trial.ts'

const path = 'academic/siswa'
const register = 'correspondence/mutasi'
/**
 * At 05:00 UTC it is midday seven hours to the east, so the calendar day is the same in both
 * zones.
 */
const noon = (day: string) => new Date(`${day}T05:00:00Z`)

/** A school day, on which somebody is to leave in three days. */
function openBefore() {
  // Only Date is faked, so timers and promises run on as usual. The clock is set before the trial
  // opens because seeds may be dated by it.
  vi.useFakeTimers({ toFake: ['Date'], now: noon('2026-10-12') })
  const trial = openTrial()
  const siswa = trial.records.find(path, { kelas_id: 'x-akl-1', status: 'AKTIF' })[1]!
  const account = () => trial.records.get('user', siswa.user_id)?.status
  // The request is awaited before the account is read, so the second value includes whatever that
  // request brought about.
  const standing = async () => [(await trial.ask('tu', 'GET', `${path}/${siswa.id}`)).data.status, account()]
  return { ...trial, id: siswa.id, standing }
}

test('whoever leaves on a later day is a student until then, with his account', async () => {
  const { ask, records, id, standing } = openBefore()
  // The day is sent as a full timestamp and expected back as a bare date.
  const leaving = { ids: [id], status: 'PINDAH', tanggal: '2026-10-15T00:00:00.000Z', keterangan: 'Ikut orang tua' }
  await ask('tu', 'POST', `${path}/bulk-status`, leaving)
  expect(await standing()).toEqual(['AKTIF', 'ACTIVE'])
  // The day of leaving is already shown while the status is still AKTIF.
  expect((await ask('tu', 'GET', `${path}/${id}`)).data).toMatchObject({ tanggal_keluar: '2026-10-15' })
  // Another correction of the record is none of the leaving.
  await ask('tu', 'PUT', `${path}/${id}`, { hobi: 'Renang', status: 'AKTIF', tanggal_keluar: '2026-10-15' })
  // Nothing but the clock changes here, so the new standing can only come from the plan made
  // earlier.
  vi.setSystemTime(noon('2026-10-15'))
  expect(await standing()).toEqual(['PINDAH', 'INACTIVE'])
  expect(records.get(path, id)).toMatchObject({ tanggal_keluar: '2026-10-15', alasan_keluar: 'Ikut orang tua' })
})

test('a transfer that is called off leaves the register, before its day and after it, and nobody signs its letter', async () => {
  const { ask, records, id, standing } = openBefore()
  const transfer = { siswa_id: id, sekolah_tujuan: 'SMK 9', alasan: 'Pindah', tanggal_keluar: '2026-10-15' }
  // Issuing needs the number that the preview hands out. The result is how many register entries
  // the student has afterwards.
  const issue = async () => {
    const { data } = await ask('tu', 'POST', `${register}/preview-keluar`, transfer)
    await ask('tu', 'POST', `${register}/issue-keluar`, { ...transfer, nomor_surat: data.nomor_surat })
    return records.find(register, { siswa_id: id }).length
  }
  // Nulls clear the day and the reason, which together with AKTIF calls the departure off.
  const stay = () => ask('tu', 'PUT', `${path}/${id}`, { status: 'AKTIF', tanggal_keluar: null, alasan_keluar: null })
  // The entry is in the register at once, though the student is still active.
  expect([await issue(), ...(await standing())]).toEqual([1, 'AKTIF', 'ACTIVE'])
  await stay()
  expect(records.find(register, { siswa_id: id })).toEqual([])
  // The second transfer is called off only after its day has passed, when status and account have
  // already changed.
  await issue()
  vi.setSystemTime(noon('2026-10-16'))
  expect(await standing()).toEqual(['MUTASI', 'INACTIVE'])
  await stay()
  expect([records.find(register, { siswa_id: id }), await standing()]).toEqual([[], ['AKTIF', 'ACTIVE']])
  // The register entries are gone but both letters remain, marked as refused, so their numbers
  // stay accounted for.
  const letters = records.find('correspondence/surat-keluar', { siswa_id: id, kategori_surat: 'Mutasi' })
  expect(letters.map(({ status }) => status)).toEqual(['DITOLAK', 'DITOLAK'])

  // Who comes back in another semester was away, and stays in the books of the former one.
  await issue()
  // The register entry and its letter share one id, which is used here to sign the letter.
  const { id: letter } = records.find(register, { siswa_id: id })[0]!
  await ask('kepsek', 'POST', `correspondence/surat-keluar/${letter}/sign`, { status: 'DIKIRIM' })
  vi.setSystemTime(noon('2027-03-01'))
  const { tahun_pelajaran_id } = records.find('academic/semester', { is_active: true })[0]!
  const even = { nama_semester: 'Genap', tahun_pelajaran_id, tanggal_mulai: '2027-01-04', is_active: false }
  // The new semester is put in inactive and then activated by request, so that the switch itself
  // runs as it would in use.
  records.put('academic/semester', { id: 'even', ...even })
  await ask('admin', 'PUT', 'academic/semester/even/activate')
  await stay()
  // Unlike the two earlier rounds, the entry survives the return, because the semester has changed
  // in between.
  expect([records.find(register, { siswa_id: id }).length, await standing()]).toEqual([1, ['AKTIF', 'ACTIVE']])
})

test('a transfer letter that is printed again names who was principal then', async () => {
  const { ask, id } = openBefore()
  const transfer = { siswa_id: id, sekolah_tujuan: 'SMK 9', alasan: 'Pindah', tanggal_keluar: '2026-10-12' }
  const preview = async (sekolah_tujuan: string) =>
    (await ask('tu', 'POST', `${register}/preview-keluar`, { ...transfer, sekolah_tujuan })).data
  const { nomor_surat, penandatangan } = await preview('SMK 9')
  await ask('tu', 'POST', `${register}/issue-keluar`, { ...transfer, nomor_surat })
  await ask('admin', 'PUT', 'tenants/cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  // The preview is asked for with another school on purpose. Getting the first school, number and
  // signer back shows that the answer comes from the issued letter and not from the request or the
  // new principal.
  expect(await preview(NO_SCHOOL)).toMatchObject({ nomor_surat, penandatangan, sekolah_tujuan: 'SMK 9' })
})

test.each(['MUTASI', 'PINDAH'])(
  'the proof of a %s that is dated ahead changes neither its day nor its reason',
  async (status) => {
    const { ask, login, send, records, id, standing } = openBefore()
    const leaving = { ids: [id], status, tanggal: '2026-10-15T00:00:00.000Z', keterangan: 'Ikut orang tua' }
    await ask('tu', 'POST', `${path}/bulk-status`, leaving)
    const proof = new FormData()
    // The proof says MUTASI in both runs, so a planned PINDAH ends as MUTASI while day and reason
    // stay those of the plan.
    proof.append('status', 'MUTASI')
    proof.append('file', new File(['%PDF-1'], 'dapodik.pdf', { type: 'application/pdf' }))
    const { data } = await login('tu')
    expect(await send(data.token, 'POST', `${path}/${id}/keluar`, proof)).toMatchObject({ status: 200 })
    // Handing in the proof early must not bring the departure forward.
    expect(await standing()).toEqual(['AKTIF', 'ACTIVE'])
    vi.setSystemTime(noon('2026-10-15'))
    expect(await standing()).toEqual(['MUTASI', 'INACTIVE'])
    expect(records.get(path, id)).toMatchObject({ tanggal_keluar: '2026-10-15', alasan_keluar: 'Ikut orang tua' })
  },
)

test('who leaves between two years was never in the class that waited for him', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: noon('2027-06-14') })
  const { ask, records } = openTrial()
  const { id, kelas_id } = records.find(path, { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!
  const { tahun_pelajaran_id } = records.find('academic/semester', { is_active: true })[0]!
  const { data: next } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })
  const odd = { nama_semester: 'Ganjil', tahun_pelajaran_id: next.id }
  const { data: semester } = await ask('admin', 'POST', 'academic/semester', odd)
  // The student is still active at this point, so the transition gives him a place in next year's
  // class.
  await ask('kurikulum', 'POST', 'academic/transition/execute', {
    tahunPelajaranLamaId: tahun_pelajaran_id,
    tahunPelajaranBaruId: next.id,
    mappingKelas: [{ kelasLamaId: kelas_id, kelasBaruId: 'xi-akl-1' }],
  })
  // The departure falls after the transition but before the new semester is activated, so he never
  // sits in that class.
  await ask('tu', 'POST', `${path}/bulk-status`, { ids: [id], status: 'PINDAH', tanggal: '2027-06-30' })
  vi.setSystemTime(noon('2027-07-14'))
  await ask('admin', 'PUT', `academic/semester/${semester.id}/activate`)
  const { SiswaAkademik } = (await ask('tu', 'GET', `academic/buku-induk/${id}`)).data
  // Two entries, the old class and its result; a third would mean that the waiting class was
  // counted.
  expect(SiswaAkademik.map(({ status }: { status: string }) => status)).toEqual(['AKTIF', 'NAIK'])
  expect((await ask('tu', 'GET', `${path}/${id}/history`)).data).toHaveLength(2)
})

test('a transfer between two semesters is in the register of the later one, though it was prepared only then', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: noon('2026-12-29') })
  const { ask, records } = openTrial()
  const { tahun_pelajaran_id, id: odd } = records.find('academic/semester', { is_active: true })[0]!
  // The day of arrival lies ahead, in a semester that does not exist yet when the letter is
  // issued.
  const arrival = { nama_siswa: 'Ani', sekolah_asal: 'SMK 4', kelas_tujuan: 'X AKL 1', tanggal_masuk: '2027-01-05' }
  const { nomor_surat } = (await ask('tu', 'POST', 'correspondence/mutasi/preview-masuk', {})).data
  await ask('tu', 'POST', 'correspondence/mutasi/issue-masuk', { ...arrival, nomor_surat })
  vi.setSystemTime(noon('2027-01-05'))
  const even = { nama_semester: 'Genap', tahun_pelajaran_id, is_active: true }
  // Created active on the very day of arrival, after the transfer was entered.
  const { data } = await ask('admin', 'POST', 'academic/semester', even)
  const namesIn = async (semester: string): Promise<string[]> =>
    (await ask('tu', 'GET', `${register}/buku-register?semester_id=${semester}`)).data.entries.map(
      ({ nama_siswa }: { nama_siswa: string }) => nama_siswa,
    )
  expect(await namesIn(data.id)).toEqual(['Ani'])
  // Checked on both sides, since an entry listed under both semesters would pass the first
  // expectation alone.
  expect(await namesIn(odd)).not.toContain('Ani')
})
