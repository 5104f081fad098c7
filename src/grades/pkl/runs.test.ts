import { answerOnce, requests, signIn } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { beforeEach, expect, test, vi } from 'vitest'

import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { assignWaliKelasStruktur, getWaliKelasStrukturList, nonaktifWaliKelasStruktur } from '@/dashboards/homeroom/api'
import type { RenderJob } from '@/grades/printing/state'
import { loadPklPages } from '@/internship/papers/embeds'
import { guruApi } from '@/teachers/api'

import { findPklPlacement } from './queries'
import type { PklClass } from './rules'
import { printClassRaporPkl, printClassSertifikatPkl, readRaporPkl } from './runs'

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
  await printClassRaporPkl(job, [{ id: 'Adi', nama_siswa: 'Ade', izin: 2 }, { id: 'Baru' }], of)
  expect(draw.mock.lastCall![0]!.map(({ siswa, pkl }) => [siswa.nama_siswa, pkl.sakit_pkl, pkl.izin_pkl])).toEqual([
    ['Eka', 4, 0],
    ['Adi', 4, 2],
  ])
})

test('a report tells what the major has written for the partner that year, alone and among its class', async () => {
  await signIn('kurikulum@sekolah.test') // for the school's own placements
  const draw = vi.spyOn(await loadPklPages(), 'buildRaporPklClassPdf').mockResolvedValue(pdf)
  const kelas = { ...of, kelasId: 'xii-pplg-1', tahunPelajaranId: 'tp-2026' }
  await printClassRaporPkl(job, [], kelas)
  const report = draw.mock.lastCall![0]!.find(({ pkl }) => pkl.mitra_nama.startsWith('CV Cipta Digital'))!
  expect(report.pkl.deskripsi_tp).toContain('aplikasi web')
  expect(requests('get', '/hubin/deskripsi-tp')).toHaveLength(1)
  expect(await readRaporPkl(report.siswa, kelas)).toMatchObject({ pkl: { deskripsi_tp: report.pkl.deskripsi_tp } })
})

test('a certificate whose data cannot be read is left out and named', async () => {
  const draw = vi.spyOn(await loadPklPages(), 'buildPklCertificateClassPdf').mockResolvedValue(pdf)
  answerOnce('get', '/hubin/sertifikat/Eka', { status: 500 })
  answerOnce('get', '/hubin/sertifikat/Adi', { body: { success: true, nomor_sertifikat: '007' } })
  expect(await printClassSertifikatPkl(job, [], of, false)).toMatchObject({ total: 1, skipped: ['Eka'] })
  expect(draw.mock.lastCall![0]).toMatchObject([{ nomor_sertifikat: '007', siswa: { nama_siswa: 'Adi' } }])
})

test.each(['placement', 'history'])(
  "last year's internship is found, and bears the class, year and homeroom teacher of then, by its %s",
  async (source) => {
    const post = { kelas_id: 'xi-akl-1', tahun_pelajaran_id: 'tp-2025' }
    for (const guru_id of ['guru-001', 'guru-002']) await assignWaliKelasStruktur({ ...post, guru_id })
    const { rows } = await getWaliKelasStrukturList(1, 10, '', post)
    await nonaktifWaliKelasStruktur(rows[0]!.id) // as the year ended
    const { nama_guru } = await guruApi.detail('guru-002')
    const then = { kelas: { nama_kelas: 'XI AKL 1' }, tahunPelajaran: { tahun: '2025/2026' } }
    // Placed in December for January.
    const filed = { tahun_pelajaran_id: 'tp-2025', semester_id: 'tp-2025-ganjil', tanggal_selesai: '2026-03-31' }
    const placement = { id: 'p', siswa_id: 'Budi', ...filed, ...(source === 'placement' && { SiswaAkademik: then }) }
    answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [placement] } })
    answerOnce('get', '/academic/siswa/Budi/history', { body: { success: true, data: [then] } })
    const found = await findPklPlacement({ id: 'Budi', nama_siswa: 'Budi' }, { ...of, tahunPelajaranId: 'tp-2026' })
    expect(found).toMatchObject({ id: 'p', of: { kelasNama: 'XI AKL 1', tahunPelajaranNama: '2025/2026' } })
    expect(found.of).toMatchObject({ semesterId: 'tp-2025-genap', semesterNama: 'Genap' })
    expect(found.of.waliKelas.nama).toBe(nama_guru)
  },
)
