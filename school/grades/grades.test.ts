import { expect, test } from 'vitest'

import { activeSemester } from '../academic/periods.ts'
import { openTrial } from '../engine/trial.ts'

function open() {
  const trial = openTrial()
  const { id: semester_id, tahun_pelajaran_id } = activeSemester(trial.records)!
  const get = (who: string, path: string, ids: Record<string, string> = {}) =>
    trial.ask(
      who,
      'GET',
      `rapor/${path}?${new URLSearchParams({ semester_id, tahun_pelajaran_id, ...ids }).toString()}`,
    )
  const pupils = (kelas_id: string) => trial.records.find('academic/siswa', { kelas_id })
  return { ...trial, get, pupils, period: { semester_id, tahun_pelajaran_id } }
}

test('a teacher saves an own sheet, whose final values the school works out, and no other', async () => {
  const { ask, get, pupils, period } = open()
  const { tasks } = (await get('guru', 'progres/guru')).data
  expect(tasks.slice(0, 2).map(({ status }: { status: string }) => status)).toEqual(['completed', 'partial'])

  const sheet = { kelas_id: 'x-dkv-1', mapel_id: 'MTK', ...period }
  const row = {
    siswa_id: pupils('x-dkv-1')[0]!.id,
    sumatif_1: 80,
    sumatif_2: 90,
    sumatif_akhir: 70,
    nilai_rapor_final: 1,
  }
  const save = async (who: string, ...scores: object[]) =>
    (await ask(who, 'POST', 'rapor/nilai/sumatif-massal', { ...sheet, scores })).status
  expect(await save('piket', row)).toBe(403)
  expect(await save('guru', row, { ...row, siswa_id: pupils('x-akl-1')[0]!.id })).toBe(422)
  expect(await save('guru', { ...row, sumatif_1: 101 })).toBe(422)
  expect((await get('guru', 'nilai', sheet)).data).toEqual([])
  expect(await save('guru', row)).toBe(200)
  expect((await get('guru', 'nilai', sheet)).data).toMatchObject([{ nilai_rapor_final: 78 }])
})

test('the ledger and a report card agree, and a student reads only their own', async () => {
  const { ask, get, pupils, period } = open()
  const [me, other] = pupils('xi-pplg-1').map(({ id }) => id) as [string, string]
  const summary = { siswa_id: me, ...period, sakit: 2, izin: 0, alpa: 1, catatan_wali: 'Rajin.' }
  expect((await ask('guru', 'PUT', 'rapor/ringkasan', summary)).status).toBe(403)
  expect((await ask('walikelas', 'PUT', 'rapor/ringkasan', summary)).status).toBe(200)

  const leger = (await get('walikelas', 'leger', { kelas_id: 'xi-pplg-1' })).data
  expect(leger.students).toHaveLength(pupils('xi-pplg-1').length)
  const { students } = (await get('siswa', 'leger', { kelas_id: 'xi-pplg-1' })).data
  expect(students).toMatchObject([{ siswa_id: me, sakit: 2, catatan_wali: 'Rajin.' }])
  const detail = (await get('siswa', 'detail', { siswa_id: me })).data
  expect(detail.wali_kelas.nama).toMatch(/^Siti Nurhaliza/)
  expect(detail.nilai_akademik[0]).toMatchObject({ mapel_id: 'PAI', nilai_akhir: students[0].nilai.PAI })

  const [first] = students[0].riwayat_semester
  const then = { siswa_id: me, semester_id: first.semesterId, tahun_pelajaran_id: first.tahunPelajaranId }
  expect((await get('walikelas', 'detail', then)).data.siswa.kelas).toBe('X PPLG 1')

  for (const path of ['detail', 'transkrip', 'p5/nilai']) {
    expect((await get('siswa', path, { siswa_id: me })).status).toBe(200)
    expect((await get('siswa', path, { siswa_id: other })).status).toBe(403)
  }
  expect((await get('walikelas', 'leger', { kelas_id: 'x-akl-1' })).status).toBe(403)
  expect((await get('kepsek', 'progres/sekolah')).data.meta.total_guru).toBeGreaterThan(40)
  expect((await get('siswa', 'p5/projek')).data).toMatchObject([{ id: 'p5-kini', tema: 'Kewirausahaan' }])
})
