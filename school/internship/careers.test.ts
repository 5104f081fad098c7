/*
 * Exercises job applications, the tracer study and the competency exam through requests made as
 * different users. Each test opens its own trial and relies on the seeded records in it, whose ids
 * and figures appear as literals. Some tests also change records directly, to reach a state for
 * which the seeds offer no example.
 */
import { expect, test } from 'vitest'

import { schoolYearOf, today } from '../engine/clock.ts'
import type { Doc } from '../engine/rows.ts'
import { openTrial } from '../engine/trial.ts'

/**
 * The school year follows the clock, so the tests don't hang on the year in which they run.
 */
const of = (major: string) => `?jurusan_id=${major}&tahun_ajaran=${schoolYearOf(today()).name}`

test('an application is made once, skips no step, and is seen by its student only', async () => {
  const { ask } = openTrial()
  // The link has a valid default, so a refusal in the later calls comes from the vacancy and not
  // from the link.
  const apply = (lowongan_id: string, cv_url = 'https://cv.example') =>
    ask('alumni', 'POST', 'hubin/bkk/lamaran', { lowongan_id, cv_url })
  // A link must begin with http or https: a script address fails the check of the body.
  expect((await apply('lowongan-1', 'javascript:alert(1)')).status).toBe(422)
  expect((await apply('lowongan-5')).status).toBe(409)
  // The first valid application supplies the id for all later steps.
  const path = `hubin/bkk/lamaran/${(await apply('lowongan-1')).data.id}`
  expect((await apply('lowongan-1')).status).toBe(409)
  // Acceptance straight after applying is a conflict: the application has to be in process first.
  expect((await ask('bkk', 'PUT', `${path}/status`, { status: 'DITERIMA' })).status).toBe(409)
  await ask('bkk', 'PUT', `${path}/status`, { status: 'PROSES' })
  const meeting = { lokasi: 'Aula', kontak_narahubung: 'Bu Rina', pesan_pelamar: 'Bawa ijazah' }
  // Setting up the interview moves the status on by itself, as the next request shows.
  await ask('bkk', 'POST', `${path}/interview`, { tanggal_interview: '2027-01-05T09:00', ...meeting })
  expect((await ask('alumni', 'GET', 'hubin/bkk/lamaran')).data).toMatchObject([{ status_seleksi: 'INTERVIEW' }])
  expect((await ask('alumni', 'GET', `${path}/timeline`)).data.at(-1)).toMatchObject({
    interview_lokasi: 'Aula',
    interview_narahubung: 'Bu Rina',
    catatan: 'Bawa ijazah',
  })
  // Another student may not read the timeline, even with the right id.
  expect((await ask('siswa', 'GET', `${path}/timeline`)).status).toBe(403)
})

test('only a graduate answers the tracer study, and the last answer enters the master book', async () => {
  const { ask } = openTrial()
  const seeking = { tahun_lulus: 2026, status_alumni: 'MENCARI_KERJA' }
  // Same body as in the next request, so the refusal is due to the user alone.
  expect((await ask('siswa', 'POST', 'hubin/tracer', seeking)).status).toBe(403)
  await ask('alumni', 'POST', 'hubin/tracer', seeking)
  const { data } = await ask('alumni', 'POST', 'hubin/tracer', {
    ...seeking,
    status_alumni: 'BEKERJA',
    posisi: 'Teknisi',
    perusahaan_nama: 'PT Maju',
  })
  // Exactly one entry is expected: the second answer takes the place of the first.
  const book = await ask('admin', 'GET', `academic/buku-induk/${data.siswa_id}`)
  expect(book.data.HubinTracerStudy).toMatchObject([{ nama_instansi: 'PT Maju' }])
})

test("a head of programme keeps to their major, and to the facilities office's verdict", async () => {
  const { ask, records } = openTrial()
  const result = records.get('rapor/ukk/hasil', 'ukk-1')!
  const approval = { statusPengajuan: 'DISETUJUI_SARPRAS' }
  const { nomor_sertifikat } = records.get('rapor/ukk/hasil', 'ukk-2')!
  // Requests run one after another, in the order of the statuses below: another major, a user
  // without access, a verdict by the wrong office, a score above 100, a certificate number in use,
  // and a second result for one student.
  const refusals = [
    await ask('kaprog', 'PUT', `rapor/ukk/jadwal${of('AKL')}`, { sesi: [] }),
    await ask('guru', 'GET', `rapor/ukk/pengaturan${of('PPLG')}`),
    await ask('kaprog', 'PUT', `rapor/ukk/rab${of('PPLG')}`, approval),
    await ask('kaprog', 'POST', 'rapor/ukk/hasil', { ...result, nilai_praktik: 101 }),
    await ask('kaprog', 'POST', 'rapor/ukk/hasil', { ...result, nomor_sertifikat }),
    await ask('kaprog', 'POST', 'rapor/ukk/hasil', { ...result, id: undefined, nomor_sertifikat: 'kedua' }),
  ]
  expect(refusals.map(({ status }) => status)).toEqual([403, 403, 403, 422, 409, 409])
  // The same approval passes for the facilities office, and the stored plan, here seen by its id,
  // stays.
  expect((await ask('sarpras', 'PUT', `rapor/ukk/rab${of('PPLG')}`, approval)).data).toMatchObject({
    ...approval,
    id: 'rab_PPLG',
  })
})

test('graduates who study on are absorbed, but not employed', async () => {
  const { ask } = openTrial()
  // 80 percent are absorbed, 20 of them by studying, which leaves the 60 expected as employment
  // rate.
  expect((await ask('bkk', 'GET', 'hubin/tracer/stats')).data).toMatchObject({ serapan_persen: 80, persen_kuliah: 20 })
  expect((await ask('hubin', 'GET', 'dashboard/hubin/stats')).data.employmentRate).toBe(60)
})

test("this year's final classes were not last year's examinees", async () => {
  const { ask } = openTrial()
  // The year before the current one, named by the year in which it starts.
  const lastYear = `jurusan_id=PPLG&tahun_pelajaran_id=tp-${schoolYearOf(today()).start - 1}`
  const inGrade = async (grade: number) =>
    (await ask('kaprog', 'GET', `academic/siswa?${lastYear}&tingkat=${grade}`)).data
  expect(await inGrade(12)).toEqual([])
  // They were in grade 11 then, but `kelas_id` tells the class where they sit now.
  expect((await inGrade(11))[0].kelas_id).toMatch(/^xii-/)
})

test('who has changed classes since gets the certificate from the new homeroom teacher, who stamps nobody else’s signature', async () => {
  const { ask, records } = openTrial()
  const [first, second] = ['ukk-1', 'ukk-2'].map((id) => records.get('rapor/ukk/hasil', id)!)
  // Only the student moves. The exam result keeps its old class, so the list has to find the new
  // one itself.
  records.put('academic/siswa', { ...records.get('academic/siswa', first!.siswa_id)!, kelas_id: 'xi-pplg-1' })
  const found = async (kelas_id: string) =>
    (await ask('kaprog', 'GET', `rapor/ukk/hasil${of('PPLG')}&kelas_id=${kelas_id}`)).data.map(({ id }: Doc) => id)
  expect(await found('xi-pplg-1')).toEqual([first!.id])
  expect(await found('xii-pplg-1')).not.toContain(first!.id)
  expect((await ask('walikelas', 'GET', `rapor/ukk/hasil${of('PPLG')}`)).data).toMatchObject([{ id: first!.id }])

  // Reduced to whether a signature is there at all.
  const signature = async (who: string) =>
    !!(await ask(who, 'GET', `rapor/ukk/pengaturan${of('PPLG')}`)).data.ttd_asesor_eksternal
  expect(await signature('walikelas')).toBe(true)
  // A second external examiner within the major makes the one kept signature ambiguous for the
  // homeroom teacher. The head of programme sees all classes and still gets it.
  records.put('rapor/ukk/hasil', { ...second!, asesor_eksternal: 'Penguji Lain' })
  expect([await signature('walikelas'), await signature('kaprog')]).toEqual([false, true])
})
