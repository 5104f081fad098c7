/*
 * Works the exam workspace through its screens and reads the result back with `ukkApi`, so a case
 * can check both what is shown and what is stored. Many cases stage two writers: a form or page is
 * opened, a colleague's change is saved straight through the API, and only then is the form
 * submitted. That order is the point of them, because the page must hold outdated data when it
 * saves. The school year is resolved after the app has been opened or somebody has signed in, and
 * the API calls are made as whoever is signed in then.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads, withCapturedSheets, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { answer, choose, fillIn, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { UkkSertifikatModal } from '@/internship/competency-certificates/embeds'
import { resolveSchoolYearLabel } from '@/print/pdf/headings'
import { bulkUpdateSiswaStatus, siswaApi } from '@/students/api'

import { ukkApi } from './api'
import { UkkWorkspace } from './embeds'
import type { UkkRab, UkkResult } from './rules'

const exam = '/dashboard?tab=kaprog&subtab=ukk'

test('deleting a session keeps the one that a colleague has added meanwhile', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  // The confirmation stays open from here until it is answered, which is the gap in which the
  // colleague's session gets stored.
  await pressLabel('Hapus Sesi 3')
  const year = resolveSchoolYearLabel()
  const added = { id: 'baru', nama_sesi: 'Susulan', tanggal: '2027-01-04' }
  // A save carries the whole list of the major and year, so the colleague's call repeats the
  // sessions stored so far and appends one.
  await ukkApi.saveUkkJadwal('PPLG', [...(await ukkApi.getUkkJadwal('PPLG', year)), added], year)
  await answer('Hapus')
  // This page never held "Susulan" before, so its label can only come from sessions read again
  // after the deletion.
  await screen.findByLabelText('Susulan')
  await waitFor(() => expect(screen.queryByLabelText('Sesi 3')).toBeNull())

  const before = await ukkApi.getUkkJadwal('PPLG', year)
  await pressLabel('Edit Sesi 2')
  await fillIn('Ruang / Laboratorium', 'Lab Baru')
  await press('Simpan Perubahan')
  await screen.findByText(/Lab Baru/)
  // The list of students is dropped from the expectation, while the other fields of the session,
  // its `siswa_ids` included, must survive the edit.
  const { siswa_list: _, ...second } = before[1]!
  // For an array `toMatchObject` also compares the length, so a revived third session fails here
  // just as a lost "Susulan" does.
  expect(await ukkApi.getUkkJadwal('PPLG', year)).toMatchObject([before[0], { ...second, ruang: 'Lab Baru' }, added])
})

test("of a year's units one is deleted", async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  await press('Pengaturan')
  const year = resolveSchoolYearLabel()
  // Asks the server at each call, so that `waitFor` below polls the stored units and not one early
  // answer.
  const units = async () => (await ukkApi.getUkkSettings('PPLG', year)).unit_kompetensi
  const before = await units()
  await user.click(await screen.findByTitle(`Edit pengaturan TA ${year}`))
  await pressLabel('Hapus unit 2')
  await press('Simpan Perubahan')
  // `toSpliced(1, 1)` copies the list without its second entry: of units a, b, c it leaves a, c,
  // in that order and otherwise unchanged.
  await waitFor(async () => expect(await units()).toEqual(before!.toSpliced(1, 1)))
})

test('saving minutes keeps the signature and the photo that a colleague has added meanwhile', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  await press('Berita Acara')
  await rowAction('Sesi 1', 'Ubah')
  await fillIn('Kendala & Solusi', 'Tidak ada')
  const year = resolveSchoolYearLabel()
  const stored = async () => (await ukkApi.getUkkMinutes('PPLG', year))[0]!
  const before = await stored()
  // The external examiner's signature serves as the committee's here, and one photo is added
  // behind those already stored.
  const theirs = {
    ttd_panitia: before.ttd_penguji_eksternal,
    foto_dokumentasi: [...before.foto_dokumentasi, 'uploads/foto/L-2.png'],
  }
  // Stored while the form is open, so the form's copy has neither this signature nor the new
  // photo.
  await ukkApi.saveUkkMinutes('PPLG', { ...before, ...theirs }, year)
  await press('Simpan')
  await screen.findByText('Berita Acara berhasil disimpan')
  // The note comes from the form and the rest from the colleague. The photo list has to match
  // entry by entry, with the new one still last.
  expect(await stored()).toMatchObject({ ...theirs, kendala: 'Tidak ada' })
})

test('a session that two examiners write minutes for at the same time has one record', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  // The button belongs to a session without minutes; the first such session is `sesi_2`, as the
  // records checked at the end show.
  await user.click((await screen.findAllByText('Buat Berita Acara'))[0]!)
  await fillIn('Kendala & Solusi', 'Satu peserta sakit')
  const year = resolveSchoolYearLabel()
  const [first] = await ukkApi.getUkkMinutes('PPLG', year)
  // The colleague's record has an id and an attendance of its own. Both must remain, since the
  // examiner at the form changed neither.
  const theirs = { id: 'ba_2', jadwal_id: 'sesi_2', jumlah_hadir: 17, ttd_panitia: first!.ttd_penguji_eksternal }
  await ukkApi.saveUkkMinutes('PPLG', { ...first!, ...theirs }, year)
  await press('Simpan')
  await screen.findByText('Berita Acara berhasil disimpan')
  const ofSession = (await ukkApi.getUkkMinutes('PPLG', year)).filter(({ jadwal_id }) => jadwal_id === 'sesi_2')
  // The expected array has one entry, so a second record for the session fails even if its
  // contents are right.
  expect(ofSession).toMatchObject([{ ...theirs, kendala: 'Satu peserta sakit' }])
})

test('papers of a page that was open all day say what has been corrected since', async () => {
  withoutPictures()
  // The school's records are kept at hand to change a student directly further down, without going
  // through any screen.
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit(exam)
  await press('Berita Acara')
  // The page must have shown the old minutes before they are corrected. Without this wait it might
  // load the corrected ones at once and prove nothing.
  await screen.findByText('18/18 hadir')
  const year = resolveSchoolYearLabel()
  const [minutes] = await ukkApi.getUkkMinutes('PPLG', year)
  await ukkApi.saveUkkMinutes('PPLG', { ...minutes!, kendala: 'Satu peserta sakit' }, year)
  await rowAction('Sesi 1', 'Pratinjau & Cetak')
  await screen.findByText('Satu peserta sakit')
  await user.keyboard('{Escape}')

  await press('Nilai & Sertifikat')
  const [result] = await ukkApi.getUkk({ jurusan_id: 'PPLG', tahun_ajaran: year })
  // `Siswa` and `MitraIndustri` are records joined to the answer, so they are taken off before the
  // result is sent back.
  const { Siswa, MitraIndustri: _, ...stored } = result!
  await screen.findByText(Siswa!.nama_siswa!)
  await ukkApi.saveUkkResult({ ...stored, nomor_sertifikat: 'UKK/BENAR/1' })
  const { id: siswa_id } = (await ukkApi.getUkkJadwal('PPLG', year))[1]!.siswa_list!.at(-1)!
  // Without an id this counts as a further result, for the last student of the second session, and
  // the corrected one is left alone.
  await ukkApi.saveUkkResult({ ...stored, id: undefined, siswa_id, nomor_sertifikat: 'UKK/BARU' })
  const student = records.get('academic/siswa', stored.siswa_id)!
  // The row is still looked up by the old name below, because the page has not heard of this
  // change; only the opened certificate must show the new one, in capitals.
  records.put('academic/siswa', { ...student, nama_siswa: 'Nama Menurut Akta', nisn: '0099887766' })
  await rowAction(Siswa!.nama_siswa!, 'Sertifikat')
  await screen.findByText('Nomor : UKK/BENAR/1')
  await screen.findByText('NAMA MENURUT AKTA')
  expect(screen.getByText('NISN: 0099887766')).toBeDefined()
  await screen.findByText('Unduh Sekelas (32)') // with the one who was graded since
})

test('new minutes whose answer was lost are stored once, though they were written again', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  await press('Berita Acara')
  const year = resolveSchoolYearLabel()
  const before = (await ukkApi.getUkkMinutes('PPLG', year)).length
  const write = async () => {
    await pressLabel('Tambah Berita Acara')
    await fillIn('Nama Sesi', 'Susulan')
    await press('Simpan')
  }
  // Only the first save loses its answer; the second run of `write` gets a normal one.
  answerOnce('put', '/rapor/ukk/berita-acara', { isLost: true })
  await write()
  await screen.findAllByText(/^Jawaban server tidak diterima/)
  // The filled form asks before it closes, and discarding it means that the second attempt starts
  // from a new form.
  await user.keyboard('{Escape}')
  await answer('Buang isian')
  await write()
  await screen.findByText('Berita Acara berhasil disimpan')
  // One more than before, not two: the repeated entry has to end up in the same record as the
  // first.
  expect(await ukkApi.getUkkMinutes('PPLG', year)).toHaveLength(before + 1)
})

test('a budget that could not be read cannot be written over, nor can a colleague’s change', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  // Has to be set before the tab is pressed, since opening the tab sends the request. It holds for
  // one request, so the retry succeeds.
  answerOnce('get', '/rapor/ukk/rab', { status: 403 })
  await press('RAB')
  const retry = await screen.findByText(/Coba lagi/i)
  // While the budget is unknown there must be no way to submit one.
  expect(screen.queryByText('Ajukan ke Sarpras')).toBeNull()
  await user.click(retry)
  await rowAction('Flashdisk', 'Ubah')
  // The dot separates thousands: 1.250 pieces at 65.000 make the 81.250.000 expected below. Read
  // as a decimal, the same input would give 81.250.
  await fillIn('Jumlah Total', '1.250')
  const read = await ukkApi.getUkkRab('PPLG', resolveSchoolYearLabel())
  const theirs = (read as UkkRab).items.map((item) => ({ ...item, status_ketersediaan: 'TERSEDIA' as const }))
  // The colleague changes the title and the availability of the items while this form is open on
  // one of them.
  const changed = { ...(read as UkkRab), judulPenugasan: 'Judul baru', items: theirs }
  await ukkApi.saveUkkRab('PPLG', changed, resolveSchoolYearLabel())
  await press('Simpan Perubahan')
  await (await row('Flashdisk')).findByText(/81\.250\.000/)
  // The same row must show the new amount from the form and the availability set by the colleague.
  await (await row('Flashdisk')).findByText('Tersedia')
  await screen.findByText(/Judul baru/)
  await rowAction('Flashdisk', 'Hapus')
  await answer('Hapus Item')
  await waitFor(() => expect(screen.queryByText('Flashdisk')).toBeNull())
  const { items } = (await ukkApi.getUkkRab('PPLG', resolveSchoolYearLabel())) as UkkRab
  // `read` still has the item, so exactly one may be missing after the deletion.
  expect(items).toHaveLength((read as UkkRab).items.length - 1)
})

test('a budget given no year is the active year’s, and a long one is saved on several pages', async () => {
  withoutPictures()
  withCapturedSheets()
  const downloads = catchDownloads()
  await signIn('kaprog@sekolah.test')
  // No school year is passed, so the workspace has to find the active one by itself.
  showDialog(<UkkWorkspace jurusanId="PPLG" jurusanNama="PPLG" />)
  await press('RAB')
  await press('Cetak RAB')
  // The selector limits the search to a cell of the printed sheet, so the same words elsewhere on
  // the screen do not count.
  const sheet = (await screen.findByText('Total Anggaran', { selector: '.print-sheet td' })).closest('.print-sheet')!
  expect(sheet.textContent).toContain(resolveSchoolYearLabel())
  // jsdom has no layout, so the size is made up: A4 is about 794 by 1123 pixels at 96 dpi, and a
  // sheet 2.5 pages high needs three pages.
  sheet.getBoundingClientRect = () => new DOMRect(0, 0, 794, 2.5 * 1123)
  const save = screen.getByText('Unduh PDF (A4)').closest('button')!
  // A click on a disabled button does nothing, so the test waits until the sheet can be saved.
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await waitFor(() => expect(downloads).toHaveLength(1))
  // The word boundary leaves out `/Type /Pages`, the node of the page tree, which would otherwise
  // be counted as a page.
  expect((await downloads[0]!.file.text()).match(/\/Type \/Page\b/g)).toHaveLength(3)
})

test("a result needs its score, and a class's certificates each state their own", async () => {
  withoutPictures()
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(true) // jsdom never loads the emblem
  const downloads = catchDownloads()
  await openApp(exam, 'kaprog@sekolah.test')
  await press('Nilai & Sertifikat')
  await rowAction(/PPLG\/006$/, 'Ubah Nilai')
  // An emptied score must be reported as missing and not pass for a zero.
  await user.clear(await screen.findByLabelText(/Nilai Praktik/))
  await press('Simpan Perubahan')
  await screen.findByText('Nilai praktik wajib diisi')
  await fillIn(/Nilai Praktik/, '100')
  await fillIn('Nilai Teori', '95')
  await press('Simpan Perubahan')
  await (await row(/PPLG\/006$/)).findByText('Sangat Kompeten')

  await press('Cetak Sertifikat')
  const all = (await screen.findByText(/Unduh Sekelas/)).closest('button')!
  await waitFor(() => expect(all.disabled).toBe(false))
  await user.click(all)
  await screen.findByText(/Berhasil mengunduh Sertifikat/)
  const { pages, texts } = await readPdf(downloads[0]!.file)
  const numbers = new Set(texts.map(({ text }) => text).filter((text) => text.startsWith('Nomor :')))
  // Each certificate has two pages and one number. Three certificates make six pages and three
  // numbers; if two of them shared a number, the set would have only two.
  expect(numbers.size).toBe(pages / 2)
})

test('who has failed gets the statement letter alone, and no certificate with the class either', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  await press('Nilai & Sertifikat')
  // Counts everybody with a result, whether passed or failed.
  const graded = (await ukkApi.getUkk({ jurusan_id: 'PPLG', tahun_ajaran: resolveSchoolYearLabel() })).length
  await rowAction(/PPLG\/006$/, 'Surat Keterangan')
  await screen.findByText('SURAT KETERANGAN')
  expect(screen.queryByText('SERTIFIKAT KOMPETENSI')).toBeNull()
  // The letter is offered for all who were graded, but the certificate further down for one fewer,
  // as one of them failed: with 31 results that is 31 and 30.
  await screen.findByText(`Unduh Sekelas (${graded})`)
  await user.keyboard('{Escape}')
  await press('Cetak Sertifikat')
  await screen.findByText('SERTIFIKAT KOMPETENSI')
  await screen.findByText(`Unduh Sekelas (${graded - 1})`)
})

test('who passes the second time is certified by the examiners of that session', async () => {
  await signIn('kaprog@sekolah.test')
  const year = resolveSchoolYearLabel()
  const results = () => ukkApi.getUkk({ jurusan_id: 'PPLG', tahun_ajaran: year })
  const failed = (await results()).find(({ predikat }) => predikat === 'Belum Kompeten')!
  const again = { id: 'ulang', nama_sesi: 'Ujian Ulang', tanggal: getTenantToday(), siswa_ids: [failed.siswa_id] }
  const examiner = { asesor_eksternal: 'Dewi Penguji', mitra_nama: 'PT Lintas Serat Nusantara' }
  // Saved before the page is visited, so the workspace knows the repeat session from the start.
  await ukkApi.saveUkkJadwal('PPLG', [...(await ukkApi.getUkkJadwal('PPLG', year)), { ...again, ...examiner }], year)
  visit(exam)
  await press('Nilai & Sertifikat')
  await rowAction(/PPLG\/006$/, 'Ubah Nilai')
  await fillIn(/Nilai Praktik/, '82')
  await press('Pakai penguji sesi itu')
  // Typed after the button has filled in the session's examiner, so the save must keep the
  // corrected name and not the one from the session.
  await fillIn(/Asesor Eksternal/, 'Dewi Penguji, S.T.')
  await fillIn(/Nilai Teori/, '85')
  await press('Simpan Perubahan')
  await (await row(/PPLG\/006$/)).findByText('Kompeten')
  // The repeat session names no internal examiner, so the earlier one stays. Its partner's name
  // has become an id, and the certificate is dated today.
  expect((await results()).find(({ id }) => id === failed.id)).toMatchObject({
    asesor_internal: failed.asesor_internal,
    asesor_eksternal: 'Dewi Penguji, S.T.',
    mitra_industri_id: 'mitra-2',
    tanggal_terbit: getTenantToday(),
  })
})

test('where two examiners each change one score at the same time, the predicate is that of both', async () => {
  await signIn('kaprog@sekolah.test')
  const year = resolveSchoolYearLabel()
  const results = () => ukkApi.getUkk({ jurusan_id: 'PPLG', tahun_ajaran: year })
  const { Siswa: _, MitraIndustri: __, ...stored } = (await results())[0]!
  // Both examiners start from 74 and 74, and the predicate that goes with these scores.
  const before = { ...stored, nilai_praktik: 74, nilai_teori: 74, predikat: 'Cukup Kompeten' }
  await ukkApi.saveUkkResult(before)
  visit(exam)
  await press('Nilai & Sertifikat')
  await rowAction(/PPLG\/001$/, 'Ubah Nilai')
  await fillIn(/Nilai Praktik/, '76')
  // Waits until the form has worked out its own predicate, from 76 and the old 74, before the
  // other score changes behind it.
  await screen.findByDisplayValue('Sesuai nilai: Kompeten')
  await ukkApi.saveUkkResult({ ...before, nilai_teori: 60 })
  await press('Simpan Perubahan')
  await screen.findByText('Hasil UKK berhasil disimpan')
  // 76 and 60 together give "Cukup Kompeten". Storing the predicate the form had shown would leave
  // "Kompeten" beside scores that do not earn it.
  expect((await results())[0]).toMatchObject({ nilai_praktik: 76, nilai_teori: 60, predikat: 'Cukup Kompeten' })
})

/** Grades somebody of the second session who has no result yet. */
async function openSecondSession() {
  await openApp(exam, 'kaprog@sekolah.test')
  await user.click((await screen.findAllByText('Penilaian Sesi'))[1]!)
  const year = resolveSchoolYearLabel()
  const sessions = await ukkApi.getUkkJadwal('PPLG', year)
  const { id: siswa_id, nama_siswa } = sessions[1]!.siswa_list!.at(-1)!
  // The number is the same one that `enter` types, so the two entries do not disagree about it.
  const others = { nomor_sertifikat: 'UKK/99', asesor_eksternal: 'Dewi Penguji', tanggal_terbit: getTenantToday() }
  return {
    year,
    sessions,
    // Fills in the form but does not save it, which lets a test store something else before it
    // presses "Simpan".
    enter: async (score: string) => {
      await rowAction(nama_siswa, 'Input Nilai')
      await fillIn(/Nilai Praktik/, score)
      await fillIn(/Nomor Sertifikat/, 'UKK/99')
    },
    enterElsewhere: (result: Pick<UkkResult, 'nilai_praktik' | 'nilai_teori' | 'predikat'>) =>
      ukkApi.saveUkkResult({ ...others, siswa_id, ...result }),
    // Returns all results of the student and not just the first, so that a duplicate makes the
    // comparison fail.
    stored: async () => {
      const results = await ukkApi.getUkk({ jurusan_id: 'PPLG', tahun_ajaran: year })
      return results.filter((one) => one.siswa_id === siswa_id)
    },
  }
}

test('a result that the other examiner has entered meanwhile is completed, not replaced', async () => {
  const { enter, enterElsewhere, stored } = await openSecondSession()
  await enter('80')
  // Both enter 80 for practice, but only the colleague gives a score for theory.
  const theirs = { nilai_praktik: 80, nilai_teori: 95, predikat: 'Kompeten' }
  await enterElsewhere(theirs)
  await press('Simpan')
  await screen.findByText('Hasil UKK berhasil disimpan')
  // The theory score that the form left empty must not wipe out the 95, and there must still be
  // one result.
  expect(await stored()).toMatchObject([theirs])
})

test('a predicate that somebody has chosen for the scores of both examiners stays', async () => {
  const { enter, enterElsewhere, stored } = await openSecondSession()
  await enter('70')
  await enterElsewhere({ nilai_praktik: 72, nilai_teori: 60, predikat: 'Belum Kompeten' })
  await press('Simpan')
  // Here 70 stands against the stored 72, so the first save stops with a notice and the examiner
  // has to decide.
  await screen.findByText(/juga diubah orang lain$/)
  await choose(/Predikat/, 'Belum Kompeten')
  await press('Simpan')
  await screen.findByText('Hasil UKK berhasil disimpan')
  // The second save goes through with the examiner's 70, and the predicate chosen by hand is not
  // worked out again from the scores.
  expect(await stored()).toMatchObject([{ nilai_praktik: 70, predikat: 'Belum Kompeten' }])
})

test('what others plot while the page is open is kept by the form, and told before all are dealt out anew', async () => {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit(exam)
  await screen.findByLabelText('Sesi 3')
  const year = resolveSchoolYearLabel()
  const stored = () => ukkApi.getUkkJadwal('PPLG', year)
  const before = await stored()
  const [mine, theirs] = before[0]!.siswa_list!
  // Reads the sessions again for each call and replaces a single one, so earlier changes to the
  // others are kept.
  const plot = async (place: number, ids: string[]) =>
    ukkApi.saveUkkJadwal('PPLG', (await stored()).with(place, { ...before[place]!, siswa_ids: ids }), year)

  await plot(2, [theirs!.id])
  await pressLabel('Edit Sesi 3')
  // The page was loaded before this plotting, so a count of one shows that the form took the
  // participants as they are stored now.
  await screen.findByText('Peserta (1 dipilih)')
  await user.click(await screen.findByLabelText(mine!.nama_siswa))
  // While the form is open, the colleague takes out the student it started with and puts in
  // another.
  await plot(2, [before[1]!.siswa_list![0]!.id])
  await press('Simpan Perubahan')
  await screen.findByText('Sesi dan ploting UKK berhasil disimpan')
  // The form contributes only what was ticked in it. The colleague's student stays, the removed
  // one does not come back, and `mine` is added at the end.
  expect((await stored())[2]!.siswa_ids).toEqual([before[1]!.siswa_list![0]!.id, mine!.id])

  await plot(2, [])
  const classmate = records.get('academic/siswa', mine!.id)!
  // A copy of a classmate under another id and other numbers, so the newcomer is in the same class
  // but was unknown when the page was loaded.
  records.put('academic/siswa', { ...classmate, id: 'pindahan', nama_siswa: 'Siswa Pindahan', nis: '99', nisn: '99' })
  await press('Bagi Rata')
  // Dealing out anew replaces everybody's plotting, so the question has to mention the colleague's
  // recent change before it is answered.
  await screen.findByText(/Ploting yang baru saja diubah orang lain ikut diganti/)
  await answer('Ya, Bagi Rata')
  await waitFor(async () => expect((await stored()).flatMap(({ siswa_ids }) => siswa_ids)).toContain('pindahan'))
})

test('a budget that was approved since the page was opened is not submitted again unseen', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  await press('RAB')
  await press('Ajukan ke Sarpras')
  const year = resolveSchoolYearLabel()
  const rab = () => ukkApi.getUkkRab('PPLG', year) as Promise<UkkRab>
  // Read before the prepared answer is set, as this request would otherwise use it up.
  const approved = { ...(await rab()), statusPengajuan: 'DISETUJUI_SARPRAS' as const }
  // Only the next answer says "approved"; the stored budget keeps its status, so the last check
  // can tell whether a submission got through.
  answerOnce('get', '/rapor/ukk/rab', { body: { success: true, data: approved } })
  await press('Kirim Pengajuan')
  await screen.findAllByText(/Status RAB kini “Disetujui Sarpras”/)
  expect((await rab()).statusPengajuan).not.toBe('DIAJUKAN_KE_SARPRAS')
})

test('whoever stands in for an examiner on the day of the exam is named by its minutes', async () => {
  await openApp(exam, 'kaprog@sekolah.test')
  // The page has to know the former examiner before the session is changed.
  await screen.findByLabelText('Sesi 2')
  const year = resolveSchoolYearLabel()
  const sessions = await ukkApi.getUkkJadwal('PPLG', year)
  const now = sessions.with(1, { ...sessions[1]!, asesor_eksternal: 'Dewi Penguji' })
  await ukkApi.saveUkkJadwal('PPLG', now, year)
  await user.click((await screen.findAllByText('Buat Berita Acara'))[0]!)
  await screen.findByDisplayValue('Dewi Penguji')
  await press('Simpan')
  await screen.findByText('Berita Acara berhasil disimpan')
  const minutes = await ukkApi.getUkkMinutes('PPLG', year)
  expect(minutes.at(-1)).toMatchObject({ jadwal_id: 'sesi_2', penguji_eksternal: 'Dewi Penguji' })
})

test('whoever stands in for an examiner on the day of the exam is named by its results', async () => {
  const { year, sessions, enter, stored } = await openSecondSession()
  const standIn = { asesor_eksternal: 'Dewi Penguji', mitra_nama: 'PT Lintas Serat Nusantara' }
  // The page is already showing the session, so the form opened next must fetch its examiners
  // again.
  await ukkApi.saveUkkJadwal('PPLG', sessions.with(1, { ...sessions[1]!, ...standIn }), year)
  await enter('80')
  await screen.findByDisplayValue(standIn.asesor_eksternal)
  await press('Simpan')
  await screen.findByText('Hasil UKK berhasil disimpan')
  // The session knows the partner by name, but the result stores its id.
  expect(await stored()).toMatchObject([{ asesor_eksternal: 'Dewi Penguji', mitra_industri_id: 'mitra-2' }])
})

test('who leaves before the exam is not examined, and leaves his session with the next split', async () => {
  await signIn('admin@sekolah.test')
  const [gone, stays] = (await siswaApi.getAll({ kelas_id: 'xii-pplg-1', status: 'AKTIF' })).slice(-2)
  const year = resolveSchoolYearLabel()
  const leaving = { status: 'KELUAR', tanggal: getTenantToday(), keterangan: 'Pindah rumah' }
  // Done as administrator and before the head of programme signs in, so the student has already
  // left when the workspace opens.
  await bulkUpdateSiswaStatus({ ids: [gone!.id], ...leaving })
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  // Taken out before the spy replaces it; the mock would otherwise call itself without end.
  const { getUkkJadwal } = ukkApi
  vi.spyOn(ukkApi, 'getUkkJadwal').mockImplementation(async (...exam) =>
    (await getUkkJadwal(...exam)).map((one) => ({ ...one, siswa_list: null })),
  )
  visit(exam)
  await pressLabel('Edit Sesi 3')
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findByLabelText(stays!.nama_siswa)
  // Somebody who has left is not offered to a session he was not plotted in.
  expect(dialog.queryByLabelText(gone!.nama_siswa)).toBeNull()
  await user.keyboard('{Escape}')
  await pressLabel('Edit Sesi 2')
  await screen.findByLabelText(gone!.nama_siswa) // to be taken out
  await user.keyboard('{Escape}')
  await press('Bagi Rata')
  await answer('Ya, Bagi Rata')
  await screen.findByText('Sesi dan ploting UKK berhasil disimpan')
  const plotted = (await ukkApi.getUkkJadwal('PPLG', year)).flatMap(({ siswa_ids }) => siswa_ids)
  expect(plotted).toContain(stays!.id)
  expect(plotted).not.toContain(gone!.id)
})

test('a major of four years examines its class XIII', async () => {
  await signIn('admin@sekolah.test')
  const major = { kode: 'PPLG', singkatan: 'PPLG', durasi_jurusan: '4_TAHUN' }
  await apiRequest('put', '/academic/jurusan/PPLG', { data: major })
  // Turns a class of the third year into one of level 13, which the page must pick up because the
  // major now lasts four years.
  await apiRequest('put', '/academic/kelas/xi-pplg-1', { data: { nama_kelas: 'XIII PPLG 1', tingkat: 13 } })
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit(exam)
  await press('Nilai & Sertifikat')
  expect(await screen.findAllByText(/XIII PPLG 1$/)).not.toEqual([])
})

test('who has no result gets no certificate', async () => {
  await signIn('kaprog@sekolah.test')
  showDialog(<UkkSertifikatModal siswaId="petugas" namaSiswa="Eka" jurusanId="PPLG" onClose={() => {}} />)
  await screen.findByText(/Eka belum memiliki hasil ujian/)
  // Without a result there is nothing to print, so the button must be absent as well.
  expect(screen.queryByText('Cetak Dokumen')).toBeNull()
})
