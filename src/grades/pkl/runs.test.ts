import { answerOnce, signIn } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { beforeEach, expect, test, vi } from 'vitest'

import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { assignWaliKelasStruktur, getWaliKelasStrukturList, nonaktifWaliKelasStruktur } from '@/dashboards/homeroom/api'
import type { RenderJob } from '@/grades/printing/state'
import { loadPklPages } from '@/internship/papers/embeds'
import { guruApi } from '@/teachers/api'

import { findPklPlacement, withClassesThen } from './queries'
import type { PklClass } from './rules'
import { printClassRaporPkl, printClassSertifikatPkl } from './runs'

const job = { step: () => {} } as unknown as RenderJob
const of = { kelasId: 'xii-akl-1', kelasNama: 'XII AKL 1', semesterNama: 'Ganjil' } as PklClass
const pdf = { blobUrl: 'blob:paper', filename: 'PKL.pdf' }

beforeEach(async () => {
  withoutPictures()
  await signIn('kurikulum@sekolah.test')
  const data = ['Eka', 'Adi'].map((name) => ({ id: name, siswa_id: name, Siswa: { nama_siswa: name }, auto_sakit: 4 }))
  // The class's second batch, which has no papers yet.
  const later = { id: 'Nanti', siswa_id: 'Nanti', status: 'AKTIF', tanggal_mulai: addDays(getTenantToday(), 5) }
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [...data, later] } })
})

test("the class's reports count absences as a single one does, and bear a corrected name", async () => {
  const draw = vi.spyOn(await loadPklPages(), 'buildRaporPklClassPdf').mockResolvedValue(pdf)
  answerOnce('get', '/hubin/penempatan', { status: 422 }) // nobody is found by the third name
  await printClassRaporPkl(job, [{ id: 'Adi', nama_siswa: 'Ade', izin: 2 }, { id: 'Baru' }], of)
  expect(draw.mock.lastCall![0]!.map(({ siswa, pkl }) => [siswa.nama_siswa, pkl.sakit_pkl, pkl.izin_pkl])).toEqual([
    ['Eka', 4, 0],
    ['Adi', 4, 2],
  ])
})

test("a report card has its partner's objective, also where a server tells that apart", async () => {
  const placement = { id: 'p', mitra_id: 'mitra-4', tahun_pelajaran_id: 'tp-2026', Siswa: { jurusan_id: 'PPLG' } }
  const [told] = await withClassesThen([placement], 'tp-2026')
  expect(told).toMatchObject({ deskripsi_tp: expect.stringContaining('aplikasi web') })
})

test('a certificate whose data cannot be read is left out and named', async () => {
  const draw = vi.spyOn(await loadPklPages(), 'buildPklCertificateClassPdf').mockResolvedValue(pdf)
  answerOnce('get', '/hubin/sertifikat/Eka', { status: 500 })
  answerOnce('get', '/hubin/sertifikat/Adi', { body: { success: true, nomor_sertifikat: '007' } })
  expect(await printClassSertifikatPkl(job, [], of, false)).toMatchObject({ total: 1, skipped: ['Eka'] })
  expect(draw.mock.lastCall![0]).toMatchObject([{ nomor_sertifikat: '007', siswa: { nama_siswa: 'Adi' } }])
})

test("last year's internship is found, and bears the class, year and homeroom teacher of then", async () => {
  const post = { kelas_id: 'xi-akl-1', tahun_pelajaran_id: 'tp-2025' }
  for (const guru_id of ['guru-001', 'guru-002']) await assignWaliKelasStruktur({ ...post, guru_id })
  const { rows } = await getWaliKelasStrukturList(1, 10, '', post)
  await nonaktifWaliKelasStruktur(rows[0]!.id) // as the year ended
  const { nama_guru } = await guruApi.detail('guru-002')
  const then = {
    kelas: { id: 'xi-akl-1', nama_kelas: 'XI AKL 1' },
    tahunPelajaran: { id: 'tp-2025', tahun: '2025/2026' },
  }
  const days = { tanggal_mulai: '2026-01-05T00:00:00.000Z', tanggal_selesai: '2026-03-31T00:00:00.000Z' }
  // The first was placed by a spreadsheet, which names no semester, and the second in December. That one stands in this
  // year's list, for it went on over the summer.
  for (const semester_id of [null, 'tp-2025-ganjil']) {
    const filed = { tahun_pelajaran_id: 'tp-2025', semester_id, ...days }
    const data = [{ id: 'p', siswa_id: 'Budi', ...filed, SiswaAkademik: then }]
    answerOnce('get', '/hubin/penempatan', { body: { success: true, data } })
    const found = await findPklPlacement({ id: 'Budi', nama_siswa: 'Budi' }, { ...of, tahunPelajaranId: 'tp-2026' })
    expect(found).toMatchObject({ id: 'p', of: { kelasNama: 'XI AKL 1', tahunPelajaranNama: '2025/2026' } })
    expect(found.of).toMatchObject({ semesterId: 'tp-2025-genap', semesterNama: 'Genap' })
    expect(found.of.waliKelas?.nama).toBe(nama_guru)
  }
})

test('the class of then comes from the history where a server tells none with the placement', async () => {
  const tahunPelajaran = { tahun: '2025/2026' }
  const Siswa = { nama_siswa: 'Budi', Kelas: { id: 'xii-akl-1', nama_kelas: 'XII AKL 1' } }
  const placement = {
    id: 'p',
    siswa_id: 'Budi',
    tahun_pelajaran_id: 'tp-2025',
    Siswa,
    SiswaAkademik: { tahunPelajaran },
  }
  const history = [{ kelas: { nama_kelas: 'XI AKL 1' }, tahunPelajaran }]
  const leaders = ['XI AKL 1', 'XI AKL 2'].map((nama_kelas) => ({
    kelas_id: nama_kelas.at(-1),
    Kelas: { nama_kelas },
    Guru: { nama_guru: `Wali ${nama_kelas}` },
  }))
  const find = () => {
    answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [placement] } })
    return findPklPlacement({ id: 'Budi', nama_siswa: 'Budi' }, { ...of, tahunPelajaranId: 'tp-2026' })
  }
  answerOnce('get', '/academic/siswa/Budi/history', { status: 500, body: { message: 'Server sibuk.' } })
  await expect(find()).rejects.toThrow('Server sibuk.')
  answerOnce('get', '/academic/siswa/Budi/history', { body: { success: true, data: history } })
  answerOnce('get', '/kurikulum/wali-kelas/struktur', { body: { success: true, data: leaders } })
  const found = await find()
  expect(found.of).toMatchObject({ kelasNama: 'XI AKL 1', waliKelas: { nama: 'Wali XI AKL 1' } })
})
