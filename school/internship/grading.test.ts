/*
 * Checks grading through the API: who may write which scores, how the final score follows from
 * them, and which placements are listed as still to be graded. Each test opens its own trial,
 * sends requests as a named user, and then looks at the answer or straight at the stored
 * placement. The expected numbers lean on the seeded interns, whose grades and examiners depend on
 * the number in their id, so a change to the seeds can break tests here.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { toGradeRow, type NilaiPkl } from '../../src/internship/grading/row.ts'
import { PKL_SCORES, SIDANG_SCORES } from '../../src/internship/grading/scores.ts'
import type { RekapPkl } from '../../src/internship/placements/rules.ts'
import { activeSemester } from '../academic/periods.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

/**
 * `stored` reads the record itself, without the status that answers work out on reading. `rows`
 * names no year or semester, so it lists what is due as of today.
 */
function open() {
  const trial = openTrial()
  const save = (who: string, ...scores: object[]) => trial.ask(who, 'POST', 'hubin/penempatan/nilai-batch', { scores })
  const stored = (id: string) => trial.records.get('hubin/penempatan', id)!
  const rows = async (who: string): Promise<{ id: string }[]> =>
    (await trial.ask(who, 'GET', 'hubin/penempatan/rekap?status=ELIGIBLE')).data
  return { ...trial, save, stored, rows }
}

const all = (score: number | null) => Object.fromEntries(PKL_SCORES.map((field) => [field, score]))

test('null clears, absent keeps, and components alone give a new final score', async () => {
  const { save, stored } = open()
  await save('pembimbing', { siswa_pkl_id: 'pkl-1', ...all(80), catatan_pkl: 'Rajin', instruktur_nama: 'Adi' })
  // The null reaches the record because only undefined fields are dropped, while `instruktur_nama`
  // is not sent and stays. One aspect is enough for an examination score, here 100, and to have
  // the final score computed again.
  await save('pembimbing', { siswa_pkl_id: 'pkl-1', catatan_pkl: null, sidang_materi: 100 })
  expect(stored('pkl-1')).toMatchObject({
    catatan_pkl: null,
    instruktur_nama: 'Adi',
    nilai_json: { nilai_sidang: 100 },
    nilai_akhir_pkl: 83.5,
    predikat_pkl: 'Baik',
  })
})

test('one wrong score, or one intern of somebody else, refuses the whole batch', async () => {
  const { save, stored } = open()
  // The good row comes first in the mixed batches, so the last check would find its 80 if a
  // refused batch kept the rows before the refused one.
  const good = { siswa_pkl_id: 'pkl-1', hard_sop_k3lh: 80 }
  expect(await save('hubin', good, { siswa_pkl_id: 'pkl-2', hard_sop_k3lh: 150 })).toMatchObject({
    status: 422,
    message: 'Nilai harus di antara 0 dan 100.',
  })
  expect((await save('pembimbing', good, { siswa_pkl_id: 'pkl-13', hard_sop_k3lh: 80 })).status).toBe(403)
  expect((await save('petugas', good)).status).toBe(403)
  expect((await save('kaprog', { siswa_pkl_id: 'pkl-40', hard_sop_k3lh: 80 })).status).toBe(403)
  expect(stored('pkl-1').hard_sop_k3lh).toBeUndefined()
})

test('a transfer takes nothing off the days of absence', async () => {
  const { ask } = open()
  type Counted = {
    id: string
    siswa_id: string
    status: string
    auto_sakit: number
    auto_izin: number
    auto_alpa: number
  }
  const counted = async (wanted: (row: Counted) => unknown) => {
    const { data } = await ask('hubin', 'GET', 'hubin/penempatan/rekap?status=ELIGIBLE')
    return (data as Counted[]).find((row) => wanted(row))!
  }
  // Sick days and days without leave must both be above zero here, or a transfer that lost them
  // would go unnoticed.
  const { id, siswa_id, auto_sakit, auto_izin, auto_alpa } = await counted(
    ({ status, ...row }) => status === 'AKTIF' && row.auto_sakit && row.auto_alpa,
  )
  const { data } = await ask('hubin', 'POST', `hubin/penempatan/${id}/mutasi`, {
    mitra_id_baru: 'mitra-8',
    tanggal_selesai_lama: addDays(today(), -1),
    tanggal_mulai_baru: today(),
  })
  // The search is by student, since the transfer makes a new placement. The old one ended
  // yesterday and is no longer the current one, so the row found must carry the new id and the old
  // counts.
  expect(await counted((row) => row.siswa_id === siswa_id)).toMatchObject({
    id: data.id,
    auto_sakit,
    auto_izin,
    auto_alpa,
  })
})

test('days of absence that a supervisor has set to none stay so, until the field is cleared', async () => {
  const { ask, save } = open()
  const shown = async (id?: string) => {
    const { data } = await ask('hubin', 'GET', 'hubin/penempatan/rekap?status=ELIGIBLE')
    const rows: NilaiPkl[] = data.map((row: RekapPkl) => toGradeRow(row))
    return rows.find((row) => (id ? row.siswa_pkl_id === id : row.alpa_pkl))!
  }
  // Without an id, `shown` picks a row whose count is above zero, so that the 0 saved next can be
  // told from the counted days.
  const { siswa_pkl_id, alpa_pkl } = await shown()
  await save('hubin', { siswa_pkl_id, alpa_pkl: 0 })
  expect((await shown(siswa_pkl_id)).alpa_pkl).toBe(0)
  await save('hubin', { siswa_pkl_id, alpa_pkl: null })
  expect((await shown(siswa_pkl_id)).alpa_pkl).toBe(alpa_pkl)
})

test('an internship that goes on is still to be graded in the next semester', async () => {
  // Only `Date` is faked: real timers go on running, so awaited requests that need them can still
  // finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T09:00:00+07:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records, rows } = open()
  const { tahun_pelajaran_id } = activeSemester(records)!
  const { data } = await ask('admin', 'POST', 'academic/semester', { nama_semester: 'Genap', tahun_pelajaran_id })
  await ask('admin', 'PUT', `academic/semester/${data.id}/activate`)
  const period = new URLSearchParams({ status: 'ELIGIBLE', tahun_pelajaran_id, semester_id: data.id }).toString()
  const then = (await ask('pembimbing', 'GET', `hubin/penempatan/rekap?${period}`)).data
  // Naming the new semester must list as many as naming no period at all. The check after it keeps
  // two empty lists from passing as equal.
  expect(then).toHaveLength((await rows('pembimbing')).length)
  expect(then.length).toBeGreaterThan(10)

  const next = { id: 'next', tahun_pelajaran_id: 'next', tanggal_mulai: '2027-07-14', tanggal_selesai: '2027-12-31' }
  records.put('academic/semester', { ...activeSemester(records)!, ...next, is_active: false })
  // Ending on 2027-08-20, it is still running when the semester of 2027-07-14 begins, so it is
  // listed there although it belongs to another year.
  records.put('hubin/penempatan', { ...records.get('hubin/penempatan', 'pkl-1')!, tanggal_selesai: '2027-08-20' })
  const later = await ask('pembimbing', 'GET', 'hubin/penempatan/rekap?tahun_pelajaran_id=next&semester_id=next')
  expect(later.data).toMatchObject([{ id: 'pkl-1' }])
})

test('an examiner changes the examination alone, and has none of an earlier year that is through', async () => {
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime('2026-10-05T02:00:00Z')
  const { save, stored, rows, records } = open()
  const { hard_sop_k3lh } = stored('pkl-32')
  // `pembimbing` only examines `pkl-32`. The industry scores of 1 and the new examiner are passed
  // over without a refusal, and `sidang_sikap` alone is kept.
  await save('pembimbing', { siswa_pkl_id: 'pkl-32', ...all(1), sidang_sikap: 90, penguji_id: 'guru-guru' })
  expect(stored('pkl-32')).toMatchObject({
    hard_sop_k3lh,
    nilai_json: { sidang_sikap: 90, penguji_id: 'guru-pembimbing' },
  })
  // The 7 are those whom `pembimbing` examines: `pkl-32` to `pkl-39` without `pkl-33`, which the
  // seeds leave without an examiner.
  expect(await rows('pembimbing')).toHaveLength(12 + 7)
  const past = { id: 'past', tahun_pelajaran_id: 'tp-2025', tanggal_mulai: '2026-01-05', tanggal_selesai: '2026-04-30' }
  // Written straight to the records, with the dates and the year of `past`. It ended before the
  // active year, so only a missing examination can still bring it into the list.
  const examinedBy = (score: number | null) =>
    records.put('hubin/penempatan', {
      ...stored('pkl-32'),
      ...past,
      nilai_json: { ...Object.fromEntries(SIDANG_SCORES.map((aspect) => [aspect, score])), penguji_id: 'guru-guru' },
    })
  examinedBy(null)
  expect(await rows('guru')).toEqual([]) // the company's grades were all that counted
  records.put('hubin/settings', { ...records.get('hubin/settings', 'tp-2025')!, assessmentMode: 'DUDI_SIDANG' })
  expect(await rows('guru')).toHaveLength(1)
  // With every aspect scored nothing is left to examine, and the row goes again under the same
  // settings.
  examinedBy(80)
  expect(await rows('guru')).toEqual([])
})

test('whoever is named an examiner has the right to grade, until another is', async () => {
  const { save, ask } = open()
  const mayGrade = async () => (await ask('guru', 'GET', 'auth/me')).data.capabilities.includes('hubin.guidance.manage')
  expect(await mayGrade()).toBe(false)
  await save('hubin', { siswa_pkl_id: 'pkl-1', penguji_id: 'guru-guru', penguji_nama: 'Guru' })
  expect(await mayGrade()).toBe(true)
  await save('hubin', { siswa_pkl_id: 'pkl-1', penguji_id: 'guru-pembimbing', penguji_nama: 'Maya' })
  expect(await mayGrade()).toBe(false)
})

test('only emptying grades that were there makes a finished intern active again', async () => {
  const { save, stored } = open()
  // Both get the same nulls, but the seeds gave `pkl-32` industry scores and `pkl-36` none (36 % 9
  // = 0), so only the first loses something and is reopened.
  await save('hubin', { siswa_pkl_id: 'pkl-32', ...all(null) }, { siswa_pkl_id: 'pkl-36', ...all(null) })
  expect([stored('pkl-32').status, stored('pkl-36').status]).toEqual(['AKTIF', 'SELESAI'])
})

test('an approved claim cancels the placement, which is then not to be graded, like the half before a transfer', async () => {
  const { ask, rows } = open()
  const review = (who: string) => ask(who, 'PUT', 'hubin/penempatan/pkl-9/sanggah/review', { decision: 'APPROVE' })
  // A supervisor may grade and make a claim, but not decide on one.
  expect((await review('pembimbing')).status).toBe(403)
  expect((await review('kaprog')).status).toBe(200)
  const ids = (await rows('hubin')).map(({ id }) => id)
  // `pkl-12` must remain, which shows that the two others are missing for their own reasons and
  // not because the list is empty.
  expect(['pkl-0', 'pkl-9', 'pkl-12'].filter((id) => ids.includes(id))).toEqual(['pkl-12'])
})

test('a head of programme writes what is learnt for the own major alone', async () => {
  const { ask, records } = open()
  const write = async (kelas: string) => {
    const { jurusan_id } = records.get('academic/kelas', kelas)!
    const objective = { mitra_id: 'mitra-4', jurusan_id, deskripsi_tp: 'Rumusan baru' }
    return (await ask('kaprog', 'POST', 'hubin/deskripsi-tp', objective)).status
  }
  expect([await write('xii-akl-1'), await write('xii-pplg-1')]).toEqual([403, 200])
})

test('a new scheme must add up, and scores the year anew', async () => {
  const { ask, save, stored } = open()
  await save('hubin', { siswa_pkl_id: 'pkl-1', ...all(80), sidang_materi: 100 })
  const { tahun_pelajaran_id } = stored('pkl-1')
  const set = (weightDudi: number, weightSidang: number) =>
    ask('hubin', 'PUT', 'hubin/settings', {
      tahun_pelajaran_id,
      assessmentMode: 'DUDI_SIDANG',
      weightDudi,
      weightSidang,
    })
  // These weights add up to 100 as well, so the sum alone would not refuse them: each must also be
  // in range.
  expect((await set(150, -50)).status).toBe(422)
  expect((await set(50, 50)).data.tempatTerbit).toBe('Bandung')
  // 80 × 0.5 + 100 × 0.5 = 90, without the placement having been saved again by a grader.
  expect(stored('pkl-1').nilai_akhir_pkl).toBe(90)
  const { data } = await ask('hubin', 'GET', 'hubin/activity/recent')
  // Newest first. The refused scheme has left no entry between the two, and `dudi_avg` is the mean
  // of the industry scores alone, so the 100 of the examination does not raise it.
  expect(data.slice(0, 2)).toMatchObject([{ action: 'SETTINGS_UPDATE' }, { metadata: { dudi_avg: 80 } }])
})

test("a certificate has the placement's own number, else the year's", async () => {
  const { ask, save } = open()
  const numbers = async () => {
    const { data } = await ask('hubin', 'GET', 'hubin/sertifikat/pkl-2')
    return [data.nomor_sertifikat, data.referensi_sertifikat.nomor_surat]
  }
  expect(await numbers()).toEqual([expect.stringContaining('421.5'), expect.stringContaining('421.5')])
  await save('hubin', { siswa_pkl_id: 'pkl-2', nomor_sertifikat: '007' })
  expect(await numbers()).toEqual(['007', '007'])
})
