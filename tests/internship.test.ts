/*
 * Follows one internship from placement to printed certificate, with the intern, supervisor,
 * examiner and office each on a page of their own. The API prepares the placement and checks the
 * stored outcome, and the pages do the work between. Edits are interleaved on purpose: pages keep
 * older copies while others save, and the final marks and journal show whether anything was
 * overwritten. Problems reported by the four pages gather in one list, which must be empty at the
 * end.
 */
import { readFileSync } from 'node:fs'

import type { Locator, Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'

import { emailOf, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { readPdf } from './pdf.ts'

const workshop = { latitude: -6.9, longitude: 107.6 }
/**
 * Cuts the UTC date out of the ISO string. At 05:00 UTC on 10 March, `inDays(-1)` gives the 9th.
 */
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
const press = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true }).click()

/** Asks the school as this account, and answers the envelope's data. */
async function speakerFor(account: string) {
  let token = ''
  async function ask(method: string, path: string, body?: object) {
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
    const answer = await fetch(`${inject('site')}api/${path}`, { method, headers, body: JSON.stringify(body) })
    const { data, message } = await answer.json()
    if (!answer.ok) throw new Error(`${method} ${path}: ${message}`)
    return data
  }
  ;({ token } = await ask('POST', 'auth/login', { email: emailOf(account), password: 'rahasia' }))
  return ask
}

test('an intern checks in and writes, is visited, and is graded by three people for one certificate', async () => {
  const [office, admin] = await Promise.all([speakerFor('hubin'), speakerFor('admin')])
  // This student's name finds the rows and messages further down, and the account's email opens
  // the intern's page.
  const [{ id: siswa_id, nama_siswa: name, User }] = await admin('GET', 'academic/siswa?kelas_id=xii-tjkt-1&limit=1')
  // A second try meets the first one's placement.
  for (const { id } of await office('GET', `hubin/penempatan?siswa_id=${siswa_id}`))
    await office('DELETE', `hubin/penempatan/${id}`)
  // Neither teacher has had an intern before: the placement alone must open their desks.
  const placement = await office('POST', 'hubin/penempatan', {
    siswa_id,
    mitra_id: 'mitra-2',
    pembimbing_id: 'guru-060',
    tanggal_mulai: inDays(-1),
    tanggal_selesai: inDays(60),
    lat_override: workshop.latitude,
    lon_override: workshop.longitude,
  })
  // Sends a batch of one with just the given fields. The first call names the examiner, the later
  // one adds the report's mark, and neither repeats the other's.
  const gradeAsOffice = (grades: object) =>
    office('POST', 'hubin/penempatan/nilai-batch', { scores: [{ siswa_pkl_id: placement.id, ...grades }] })
  await gradeAsOffice({ penguji_id: 'guru-061', penguji_nama: 'Agung Dwi Pratama, S.Pd.' })

  // These Chromium flags answer the camera prompt and supply an artificial picture, so taking
  // photos needs no device.
  const browser = await openBrowser('--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream')
  onTestFinished(() => browser.close())
  const errors: string[] = []
  // Keeps page errors, error boundaries, 5xx answers and 403s from the internship addresses. A
  // reported 404, for example, is dropped.
  const report = (problem: string) =>
    /^(page error|error boundary|5\d\d |403 \w+ \/api\/hubin)/.test(problem) && errors.push(problem)
  const open = (account: string, device?: 'phone') =>
    signIn(browser, account, { device, site: inject('site'), password: 'rahasia', report })
  const [intern, supervisor, examiner, hubin] = await Promise.all([
    open(User.email, 'phone'),
    open('guru-060'),
    open('guru-061'),
    open('hubin'),
  ])
  for (const page of [intern, supervisor]) {
    await page.context().grantPermissions(['geolocation', 'camera'])
    // Both stand exactly at the placement's own coordinates, so the distance is zero and the
    // check-in falls within the radius. This has to precede the first page that asks for a
    // position.
    await page.context().setGeolocation(workshop)
  }

  await intern.goto('/dashboard?tab=pkl')
  await intern.getByText('OK (Dalam Radius)').waitFor()
  await intern.getByLabel(/^Rencana kegiatan/).fill('Memasang kabel jaringan')
  await press(intern, 'Check-In Masuk')
  await press(intern, 'Ambil foto')
  await press(intern, 'Gunakan Foto')
  await intern.getByText('BERHASIL', { exact: true }).waitFor()

  // Each writes into the day while the other's screen still holds its older copy.
  await supervisor.goto('/dashboard?tab=pembimbing_pkl&subtab=jurnal')
  await press(supervisor, 'Minta Revisi')
  await supervisor.getByLabel('Catatan revisi', { exact: true }).fill('Sebutkan alat yang dipakai')
  await press(intern, 'Catat Baru')
  await intern.getByLabel(/^Deskripsi Pekerjaan/).fill('Menguji kabel dengan LAN tester')
  await press(supervisor, 'Kirim Revisi')
  await supervisor.getByText('Catatan revisi telah dikirim ke siswa!').waitFor()
  // This form was opened before the revision note was sent. Saving it must add the activity and
  // leave the note standing, which the wait below for the note's text confirms.
  await press(intern, 'Simpan Aktivitas')
  await intern.getByRole('dialog').waitFor({ state: 'detached' })
  await intern.getByText(/Sebutkan alat yang dipakai/).waitFor()

  await supervisor.reload()
  await supervisor.getByRole('tab', { name: 'Revisi', exact: true }).click()
  // `[^]*` also spans line breaks. Both texts have to stand in one element and in this order, so
  // the check-in's plan and the later activity belong to the same day's entry.
  await supervisor.getByText(/Memasang kabel jaringan[^]*LAN tester/).waitFor()
  await press(supervisor, 'Setujui Jurnal')
  await supervisor.getByText(`Jurnal ${name} berhasil diverifikasi!`).waitFor()

  await supervisor.getByRole('link', { name: 'Monitoring', exact: true }).click()
  await press(supervisor, 'Catat Supervisi')
  const visit = supervisor.getByRole('dialog')
  await press(visit, 'Lanjut')
  await visit.getByLabel('Masukan Mentor DU/DI').fill('Siswa diterima di bagian jaringan')
  await press(visit, 'Lanjut')
  // The intern's screenshot serves as a genuine PNG, with no picture file to keep beside the test.
  await visit
    .getByLabel(/^Foto Dokumentasi/)
    .setInputFiles({ name: 'kunjungan.png', mimeType: 'image/png', buffer: await intern.screenshot() })
  // The upload has to finish before the visit is saved.
  await visit.getByText('Tersimpan').waitFor()
  await press(visit, 'Deteksi Lokasi GPS')
  await visit.getByText('-6.9, 107.6').waitFor()
  await press(visit, 'Simpan Kunjungan')
  await visit.getByText('Log #1').waitFor()

  // Fills in the marks but leaves them unsaved, and waits until the page has noticed. Saving is
  // separate so that several desks can hold unsaved marks at once.
  async function type(page: Page, scores: Record<string, number>) {
    for (const [title, score] of Object.entries(scores)) await page.getByLabel(`${title} ${name}`).fill(String(score))
    await page.getByText('1 siswa belum disimpan').waitFor()
  }
  async function save(page: Page) {
    await press(page, 'Simpan')
    await page.getByText('Semua nilai tersimpan').waitFor()
  }
  await examiner.goto('/dashboard?tab=ringkasan&subtab=sidang_guru')
  await type(examiner, {
    'Laporan/Portofolio': 70,
    'Penguasaan Materi': 70,
    'Tanya Jawab/Komunikasi': 70,
    'Sikap & Etika': 70,
  })
  await supervisor.goto('/dashboard?tab=pembimbing_pkl&subtab=penilaian')
  // The eight marks add up to 720, an average of 90. The 94 and 86 balance out, yet are distinct
  // enough to be looked for on the certificate.
  await type(supervisor, {
    'Kompetensi Teknis': 94,
    'SOP & K3LH': 86,
    'Alur Bisnis': 90,
    Kedisiplinan: 90,
    'Kerajinan & Inisiatif': 90,
    Kerjasama: 90,
    Kejujuran: 90,
    'Tanggung Jawab': 90,
  })
  // All three began with an empty row, and none may wipe out what the others have saved.
  await gradeAsOffice({ nilai_laporan: 80 })
  await save(supervisor)
  await save(examiner)
  // The parts are 63 + 12 + 10.5, so a mark lost from any of the three desks changes the sum.
  // `toMatchObject` also compares array lengths: there must be exactly one placement, one
  // attendance and one visit.
  expect(await office('GET', `hubin/penempatan?siswa_id=${siswa_id}`)).toMatchObject([
    {
      nilai_akhir_pkl: 85.5, // 70% of 90, 15% of 80 and 15% of 70
      AbsensiPkl: [{ is_verified: true, is_outside_radius: false, image_url: expect.stringContaining('/file/d/') }],
      kunjungan_json: [{ tahap: 'PENGANTARAN', catatan_dudi: 'Siswa diterima di bagian jaringan', ...workshop }],
    },
  ])

  await hubin.goto('/hubin/cetak-berkas')
  await hubin.getByLabel('Jenis Dokumen').selectOption({ label: '2. SERTIFIKAT & DAFTAR NILAI PKL (DEPAN & BELAKANG)' })
  const kelas: string = placement.Siswa.Kelas.nama_kelas
  await hubin.getByLabel('Kelas', { exact: true }).fill(kelas)
  await hubin.getByRole('option', { name: kelas }).click()
  // Listening starts before the click, because a download that began sooner would be missed.
  const downloading = hubin.waitForEvent('download')
  await press(hubin, 'Unduh PDF')
  const { pages, all } = await readPdf(new Blob([readFileSync(await (await downloading).path())]))
  expect(pages).toBe(2)
  // Compared in lower case, so names set in capitals still count.
  for (const told of [name, placement.Mitra.nama, '94', '86']) expect(all.toLowerCase()).toContain(told.toLowerCase())
  // Accepts a decimal comma as well as a point.
  expect(all).toMatch(/85[.,]5/)
  expect(errors).toEqual([])
})
