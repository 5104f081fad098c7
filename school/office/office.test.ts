/*
 * Checks the office's letters, certificates, meetings, diploma handovers and documents through
 * requests to a trial school. Each test opens its own trial, and `ask` sends a request as the
 * named account, or without one when the name is empty. `records` reads and writes the store
 * directly where a test has to arrange or inspect something beside the requests. Steps within a
 * test build on each other: numbers are used up, letters get signed and the clock moves, so their
 * order matters.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { activeSemester } from '../academic/periods.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

const outgoing = 'correspondence/surat-keluar'
const certificate = 'correspondence/surat-keterangan'
const handover = 'correspondence/clearance-bast'

// Some tests set the clock; without this the next one would start on their date.
afterEach(() => void vi.useRealTimers())

/**
 * The title is fixed because the upload test looks for stored documents by it.
 */
function fileForm(name: string, content: string | Uint8Array<ArrayBuffer>) {
  const form = new FormData()
  form.append('title', 'Panduan')
  form.append('category', 'MANUAL')
  form.append('file', new File([content], name))
  return form
}

test('a preview holds its number for one letter, and a deleted letter does not give its number back', async () => {
  const { ask } = openTrial()
  const about = (siswa_id: string) => ({ type: 'SKKB', siswa_id, keperluan: 'Melamar' })
  const preview = async (id: string) => (await ask('tu', 'POST', `${certificate}/preview`, about(id))).data.nomor_surat
  const issue = (id: string, nomor_surat: string) =>
    ask('tu', 'POST', `${certificate}/issue`, { ...about(id), nomor_surat })
  // Two students, so two numbers are on hold at once: asking again for the first returns the same
  // number, and the second cannot be issued under it.
  const [first, second] = [await preview('siswa-0001'), await preview('siswa-0002')]
  expect(await preview('siswa-0001')).toBe(first)
  expect(await issue('siswa-0002', first)).toMatchObject({ status: 409 })

  const { data } = await issue('siswa-0002', second)
  expect(await issue('siswa-0002', second)).toMatchObject({ status: 409 })
  expect(await ask('tu', 'DELETE', `${outgoing}/${data.id}`)).toMatchObject({ status: 200 })
  // The first number is still on hold and the second was issued and then deleted, so a third
  // student must get neither.
  expect([first, second]).not.toContain(await preview('siswa-0003'))
})

test('a typed number names one letter, and is not counted on from', async () => {
  const { ask } = openTrial()
  const year = new Date().getFullYear()
  const enter = (nomor_surat: string) =>
    ask('tu', 'POST', outgoing, { nomor_surat, perihal: 'Undangan', tujuan: 'Dinas' })
  // Gives the running number, the second part of the whole: 800 / 12700 / TU / 2026 gives 12700.
  // Each call needs another student, because a repeated preview would return the number already
  // held.
  const next = async (siswa_id: string) => {
    const { data } = await ask('tu', 'POST', `${certificate}/preview`, { type: 'SKKB', siswa_id, keperluan: 'Melamar' })
    return Number(data.nomor_surat.split(' / ')[1])
  }
  const first = await next('siswa-0001')
  const { data } = await enter(`800 / 12700 / TU / ${year}`)
  // Spacing and capitals do not make it another number.
  expect(await enter(`800/12700/tu/${year}`)).toMatchObject({ status: 409 })
  // Had the typed 12700 been counted on from, this would be 12701.
  expect(await next('siswa-0002')).toBe(first + 1)
  expect(
    await ask('tu', 'PUT', `${outgoing}/${data.id}`, { nomor_surat: `800 / ${first + 2} / TU / ${year}` }),
  ).toMatchObject({ status: 200 })
  // The typed letter now occupies first + 2, so the count steps over it.
  expect(await next('siswa-0003')).toBe(first + 3)
  // Entered anew after a mistake, it keeps its number.
  await ask('tu', 'DELETE', `${outgoing}/${data.id}`)
  // The count does not hand out a deleted number again, but a person may type it again.
  expect(await enter(data.nomor_surat)).toMatchObject({ status: 200 })
})

test('a certificate previewed on 31 December and issued on 2 January is the new year’s; deleted, it leaves the history', async () => {
  // Only Date is faked; real timers go on, so nothing that waits on one hangs.
  vi.useFakeTimers({ toFake: ['Date'] })
  // 05:00 UTC is midday or early afternoon all over Indonesia, so the local date is the same as
  // the one written here.
  vi.setSystemTime('2026-12-31T05:00:00Z')
  const { ask } = openTrial()
  const about = { type: 'SKKB', siswa_id: 'siswa-0001', keperluan: 'Melamar' }
  const { nomor_surat } = (await ask('tu', 'POST', `${certificate}/preview`, about)).data
  vi.setSystemTime('2027-01-02T05:00:00Z')
  // The number sent is the one previewed in the old year; the letter must come back with one that
  // ends in the new year.
  const { id, surat } = (await ask('tu', 'POST', `${certificate}/issue`, { ...about, nomor_surat })).data
  expect(surat.nomor_surat).toMatch(/2027$/)
  await ask('tu', 'DELETE', `${outgoing}/${id}`)
  expect((await ask('tu', 'GET', `${certificate}/history`)).data).toEqual([])
})

test('a certificate’s class is that of the year it names, from the promotion to the new year’s first day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-14T05:00:00Z') })
  const { ask, records } = openTrial()
  // The coming year exists but is not active, so the promotion below can run while the old year
  // still counts.
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  records.put('academic/semester', { id: 'odd', nama_semester: 'Ganjil', tahun_pelajaran_id: 'next', is_active: false })
  const siswa_id = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!.id
  // Takes a fresh preview at each call, so it shows the class as reckoned at that moment.
  const kelas = async () => {
    const about = { type: 'SISWA_AKTIF', siswa_id, keperluan: 'Beasiswa' }
    return (await ask('admin', 'POST', `${certificate}/preview`, about)).data.siswa.kelas
  }
  // This moves the students to XI AKL 1 at once, yet a certificate goes on naming X AKL 1 until a
  // semester of the new year is activated.
  await ask('kurikulum', 'POST', 'academic/transition/execute', {
    tahunPelajaranLamaId: activeSemester(records)!.tahun_pelajaran_id,
    tahunPelajaranBaruId: 'next',
    mappingKelas: [{ kelasLamaId: 'x-akl-1', kelasBaruId: 'xi-akl-1' }],
  })
  expect(await kelas()).toBe('10 / X AKL 1')
  await ask('admin', 'PUT', 'academic/semester/odd/activate')
  expect(await kelas()).toBe('11 / XI AKL 1')
})

test('a letter names who signs it, and the class of its own day', async () => {
  const { ask } = openTrial()
  const about = { type: 'SKKB', siswa_id: 'siswa-0001', keperluan: 'Melamar' }
  const { id, surat } = (await ask('tu', 'POST', `${certificate}/issue`, about)).data
  // The principal changes between issue and signing, so the two names differ and the test can tell
  // which one is printed.
  await ask('admin', 'PUT', 'tenants/cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  const { public_token } = (await ask('kepsek', 'POST', `${outgoing}/${id}/sign`, { status: 'DIKIRIM' })).data
  const { dokumen } = (await ask('', 'GET', `public/surat-keluar/${public_token}`)).data
  // Everything but the signer must be as it was issued.
  expect(dokumen.isi).toEqual({
    ...surat,
    penandatangan: { jabatan: 'Kepala Sekolah', nama: 'Dra. Sri Mulyani', nip: '' },
  })

  const open = async () => (await ask('', 'GET', 'public/surat-keluar/contoh')).data.siswa
  const siswa = await open()
  await ask('admin', 'PUT', `academic/siswa/${siswa.id}`, { kelas_id: 'x-akl-2' })
  // Shows that the move took effect; otherwise the unchanged letter below would prove nothing.
  expect((await ask('admin', 'GET', `academic/siswa/${siswa.id}`)).data.kelas_id).toBe('x-akl-2')
  expect(await open()).toEqual(siswa)
  // The office's own view of the letter keeps the old class too, not just the public page.
  expect((await ask('tu', 'GET', `${outgoing}/surat-panggilan`)).data.Siswa.Kelas.nama_kelas).toBe(siswa.kelas)
})

test('only the signer sends a letter; then its link opens, and it can no longer be changed', async () => {
  const { ask, records } = openTrial()
  // Gives the unsent letter a known link, so that it can be tried before and after signing.
  records.put(outgoing, { ...records.get(outgoing, 'surat-1')!, public_token: 'tautan' })
  const open = () => ask('', 'GET', 'public/surat-keluar/tautan')
  const sent = { status: 'DIKIRIM' }
  // Sending by a plain edit is refused whoever asks with these rights, and the sign action refuses
  // the clerk; the link stays shut after both.
  expect(await ask('tu', 'PUT', `${outgoing}/surat-1`, sent)).toMatchObject({ status: 422 })
  expect(await ask('tu', 'POST', `${outgoing}/surat-1/sign`, sent)).toMatchObject({ status: 403 })
  expect(await open()).toMatchObject({ status: 404 })

  expect(await ask('kepsek', 'POST', `${outgoing}/surat-1/sign`, sent)).toMatchObject({ status: 200 })
  // Read before the principal changes, to compare with what the letter names afterwards.
  const former = (await ask('', 'GET', 'public/surat-keluar/contoh')).data.sekolah.kepala_sekolah
  await ask('admin', 'PUT', 'tenants/cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  expect((await open()).data.penandatangan.nama_kepala_sekolah).toBe(former)
  // The exact list of keys: any further field about the student on the public page fails here.
  expect(Object.keys((await open()).data.siswa)).toEqual(['id', 'nama', 'nis', 'kelas', 'kelas_id'])
  expect(await ask('tu', 'PUT', `${outgoing}/surat-1`, { judul: 'Lain' })).toMatchObject({ status: 409 })
  expect(await ask('hubin', 'GET', `${outgoing}/surat-panggilan`)).toMatchObject({ status: 403 })
})

test('a signed certificate opens as it was issued, and a disposed letter reaches whom it names', async () => {
  const { ask } = openTrial()
  const about = { type: 'SKKB', siswa_id: 'siswa-0001', keperluan: 'Melamar' }
  const { id, surat } = (await ask('tu', 'POST', `${certificate}/issue`, about)).data
  const signed = (await ask('kepsek', 'POST', `${outgoing}/${id}/sign`, { status: 'DIKIRIM' })).data
  // No change of principal this time, so the whole content must match, signer included.
  expect((await ask('', 'GET', `public/surat-keluar/${signed.public_token}`)).data.dokumen.isi).toEqual(surat)

  const letter = 'correspondence/surat-masuk/masuk-1'
  // The refusal comes first, to show that the disposition is what opens the letter to this reader.
  expect((await ask('kurikulum', 'GET', letter)).status).toBe(403)
  await ask('kepsek', 'POST', `${letter}/disposisi`, { penerima_id: 'kurikulum', instruksi: 'Wakili saya' })
  const [news] = (await ask('kurikulum', 'GET', 'notifications/my')).data.recentNotifications
  expect(news).toMatchObject({ message: 'Wakili saya', path: '/correspondence/disposisi/masuk-1' })
  expect((await ask('kurikulum', 'GET', letter)).status).toBe(200)

  // Given to a colleague, it is no longer theirs: they are told, and no link leads to a refusal.
  await ask('tu', 'POST', `${letter}/disposisi`, { penerima_id: 'hubin', instruksi: 'Wakili saya' })
  // Newest first. The second check covers the earlier notice as well: its path must be gone now
  // that the letter is closed to them.
  const told = (await ask('kurikulum', 'GET', 'notifications/my')).data.recentNotifications
  expect(told[0].subject).toMatch(/^Disposisi dialihkan/)
  expect(told.filter(({ path }: { path?: string }) => path)).toEqual([])
})

test('what a certificate prints is changed neither beside it nor in it', async () => {
  const { ask } = openTrial()
  const about = { type: 'SKKB', siswa_id: 'siswa-0001', keperluan: 'Beasiswa' }
  const { id } = (await ask('tu', 'POST', `${certificate}/issue`, about)).data
  // Rejected, not sent, so the refusals below come from the printed content itself and not from
  // the lock on a sent letter.
  await ask('kepsek', 'POST', `${outgoing}/${id}/sign`, { status: 'DITOLAK', alasan: 'Keliru' })
  const change = async (to: object) => (await ask('tu', 'PUT', `${outgoing}/${id}`, to)).status
  expect(await change({ isi_ringkas: 'Pindah sekolah' })).toBe(409)
  expect(await change({ dokumen: { jenis: 'cetak_berkas', isi: {} } })).toBe(409)
  // The letter as such can still be changed: it may go back to wait for a signature.
  expect(await change({ status: 'MENUNGGU_TTD' })).toBe(200)
})

test('a print centre finds its own letters in the register, and no other office’s', async () => {
  const { ask } = openTrial()
  // The set of categories among the letters an account gets. An empty set means that the request
  // was answered with an empty list, not refused.
  const kinds = async (who: string) =>
    new Set((await ask(who, 'GET', outgoing)).data.map((one: { kategori_surat: string }) => one.kategori_surat))
  expect([await kinds('walikelas'), await kinds('hubin')]).toEqual([new Set(['Peringatan']), new Set()])
})

test('a meeting’s link gives names only, and only while it runs', async () => {
  const { ask } = openTrial()
  // The id and token are those of the seeded running meeting.
  const link = { tenantId: 'cakrawala', token: 'LATIHANRAPAT1', rapatId: 'rapat-1' }
  const attend = (more: object) => ask('', 'POST', 'public/rapat/self-attend', { ...link, ...more })
  const { data } = await ask('', 'GET', `public/rapat/verify-session?${new URLSearchParams(link).toString()}`)
  expect(Object.keys(data.peserta[0])).toEqual(['id', 'nama'])
  const byNip = { nomorIdentitas: '198703152011011004' }
  expect(await attend(byNip)).toMatchObject({ data: { nama: 'Budi Santoso, S.Pd.' } })
  // This token is a valid one, but of another meeting.
  expect(await attend({ ...byNip, token: 'LATIHANRAPAT2' })).toMatchObject({ status: 403 })
  await ask('tu', 'PUT', 'academic/rapat/rapat-1', { status: 'SELESAI' })
  // The same request that succeeded above now meets a closed meeting: 409 for its state, where a
  // wrong token gets 403.
  expect(await attend(byNip)).toMatchObject({ status: 409 })
  expect(await ask('guru', 'GET', 'academic/rapat/rapat-1')).toMatchObject({ status: 403 })
})

test('whom a meeting invites learns where it is, and what changes of that', async () => {
  const { ask, records } = openTrial()
  // The subjects of one teacher's notices, oldest first; a notice without a subject is dropped.
  const news = () => records.find('notifications/logs', { user_id: 'guru' }).flatMap(({ subject }) => subject ?? [])
  // The trial may already hold notices for this teacher, so later checks slice from here.
  const before = news().length
  const rapat = {
    judul_rapat: 'Kelulusan',
    tanggal_rapat: addDays(today(), 3),
    jam_mulai: '08:00',
    target_peserta: 'GURU',
    autoPopulatePeserta: true,
  }
  const { id } = (await ask('tu', 'POST', 'academic/rapat', rapat)).data
  // Three changes but two notices: who takes the minutes is no news to the invited.
  for (const change of [{ notulis: 'Sri' }, { link_daring: 'https://rapat.test/1' }, { status: 'DIBATALKAN' }])
    await ask('tu', 'PUT', `academic/rapat/${id}`, change)
  expect(news().slice(before)).toEqual([
    'Undangan rapat: Kelulusan',
    'Perubahan rapat: Kelulusan',
    'Rapat dibatalkan: Kelulusan',
  ])
  expect((await ask('guru', 'GET', 'notifications/my')).data.recentNotifications).toContainEqual(
    expect.objectContaining({ path: 'https://rapat.test/1' }),
  )

  // It is held after all, and put off once people have come.
  const planned = { status: 'DIJADWALKAN' }
  // Being held after all counts as a new invitation, even though the day changes too. The start
  // that follows alters nothing they were told, so it sends nothing.
  for (const change of [planned, { status: 'BERLANGSUNG' }])
    await ask('tu', 'PUT', `academic/rapat/${id}`, { ...change, tanggal_rapat: today() })
  await ask('tu', 'POST', `academic/rapat/${id}/attend`, { guru_id: 'guru-guru', is_hadir: true })
  // The teacher is marked present by now. The later day clears that, which is why the change
  // reaches them and the count below is 0.
  await ask('tu', 'PUT', `academic/rapat/${id}`, { ...planned, tanggal_rapat: addDays(today(), 7) })
  expect(news().slice(before + 3)).toEqual(['Undangan rapat: Kelulusan', 'Perubahan rapat: Kelulusan'])
  expect((await ask('tu', 'GET', `academic/rapat/${id}`)).data.stats.hadirCount).toBe(0)

  // This target invites nobody by itself, even with autoPopulatePeserta, so the invitation can
  // only come from the attend action.
  const special = { ...rapat, judul_rapat: 'Panitia', target_peserta: 'UNDANGAN_KHUSUS' }
  const { data } = await ask('tu', 'POST', 'academic/rapat', special)
  // Entered twice as absent: the first adds the teacher and tells them, the second finds them
  // listed and stays silent. The slice below therefore holds one invitation.
  for (const _time of [1, 2])
    await ask('tu', 'POST', `academic/rapat/${data.id}/attend`, { guru_id: 'guru-guru', is_hadir: false })
  await ask('tu', 'DELETE', `academic/rapat/${data.id}`)
  expect(news().slice(before + 5)).toEqual(['Undangan rapat: Panitia', 'Rapat dibatalkan: Panitia'])
})

test('a diploma leaves once, after the council has spoken and every post is cleared by the office or its own unit', async () => {
  const { ask, records } = openTrial()
  const siswa_id = records.find('academic/siswa', { kelas_id: 'xii-akl-2', status: 'AKTIF' })[0]!.id
  const plenary = 'academic/pleno/sessions/pleno'
  const clear = (who: string, pos: string) =>
    ask(who, 'POST', `${handover}/update-clearance`, { siswa_id, pos, status: 'BEBAS' })
  const number = async () =>
    (await ask('tu', 'POST', `${handover}/preview-bebas-administrasi`, { siswa_id })).data.nomor_surat
  const { data } = await ask('tu', 'POST', `${handover}/preview-bast`, { siswa_id })
  // Spreads `data` anew at each call, so the number replaced near the end of the test is picked
  // up.
  const issue = () =>
    ask('tu', 'POST', `${handover}/issue-bast`, {
      ...data,
      siswa_id,
      nomor_seri_ijazah: 'M-1',
      tanggal_serah_terima: '2026-06-30',
      penerima: { status: 'SISWA', nama: 'Ani', hubungan: 'Siswa' },
    })
  // Previewed before any post is cleared, to see later that the clearance letter takes this same
  // number.
  const nomor_surat = await number()

  await ask('kurikulum', 'POST', `${plenary}/students/${siswa_id}/decide`, { keputusan_akhir: 'NAIK' })
  // The decision is recorded, but the session is not finalised yet.
  expect((await issue()).message).toContain('belum dinyatakan lulus')
  await ask('kurikulum', 'POST', `${plenary}/finalize`, {})
  const semester = activeSemester(records)!
  // Writes the active semester back under another name: a finalised session counts as graduation
  // in Genap, not in Ganjil.
  const calledInto = (nama_semester: string) => records.put('academic/semester', { ...semester, nama_semester })
  calledInto('Ganjil')
  expect((await issue()).message).toContain('belum dinyatakan lulus')
  calledInto('Genap')
  // Graduation letters are issued from now on, weeks before the class leaves the register.
  const transcript = await ask('tu', 'GET', `rapor/transkrip?siswa_id=${siswa_id}`)
  expect(transcript.data.ringkasan.status_kelulusan).toBe('LULUS')
  // The counselling account may clear its own post, BK, and no other unit's; the office may clear
  // them all.
  expect(await clear('bpbk', 'KEUANGAN')).toMatchObject({ status: 403 })
  expect(await clear('bpbk', 'BK')).toMatchObject({ status: 200 })
  for (const pos of ['KEUANGAN', 'BENGKEL_JURUSAN']) await clear('tu', pos)
  // The refusal names just the posts still open, now that three of the five are cleared.
  expect((await issue()).message).toContain('belum bebas: Perpustakaan Sekolah, Wali Kelas.')
  for (const pos of ['PERPUSTAKAAN', 'WALI_KELAS']) await clear('tu', pos)
  expect(await number()).toBe(nomor_surat)
  // Looks the letter up by the number previewed at the start. It is there, waiting for a
  // signature, once the last post is cleared.
  const letter = () => records.find(outgoing, { nomor_surat }).map(({ status }) => status)
  expect(letter()).toEqual(['MENUNGGU_TTD'])
  // Nobody signs that a graduate owes nothing while a post is open again.
  await ask('tu', 'POST', `${handover}/update-clearance`, { siswa_id, pos: 'BK', status: 'BELUM_BEBAS' })
  // Opening a post again turns the waiting letter down, and clearing it brings the same letter
  // back: the list holds one status each time.
  expect(letter()).toEqual(['DITOLAK'])
  await clear('tu', 'BK')
  expect(letter()).toEqual(['MENUNGGU_TTD'])
  expect(await issue()).toMatchObject({ status: 200 })
  // An exact repeat of the request just accepted, so the refusal is due to the diploma having left
  // already.
  expect(await issue()).toMatchObject({ status: 409 })

  // Its record keeps the principal who signed it.
  const signer = async () =>
    (await ask('tu', 'POST', `${handover}/preview-bast`, { siswa_id })).data.penandatangan.nama_kepala_sekolah
  const former = await signer()
  await ask('kepsek', 'POST', `${outgoing}/bast-${siswa_id}/sign`, { status: 'DIKIRIM' })
  await ask('admin', 'PUT', 'tenants/cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  expect(await signer()).toBe(former)

  // Recorded under a wrong serial number, it is taken back with its letter.
  await ask('tu', 'DELETE', `${outgoing}/bast-${siswa_id}`)
  const again = (await ask('tu', 'POST', `${handover}/preview-bast`, { siswa_id })).data
  // With the letter gone the handover is gone too, so the diploma can be issued again.
  expect(again).toMatchObject({ serah_terima: null })
  // The earlier number went with the deleted letter, so the new preview's number takes its place.
  data.nomor_bast = again.nomor_bast
  expect(await issue()).toMatchObject({ status: 200 })
})

test('an agreement is a PDF behind a link that expires, and its download is logged', async () => {
  const { ask, school } = openTrial()
  const { data: mou } = await ask('hubin', 'POST', 'documents/mou', { pihak_kedua_nama: 'PT Maju' })
  const { data: link } = await ask('hubin', 'GET', `documents/${mou.id}/signed-url`)
  // Goes to the app directly, without an account, to get at the raw PDF.
  const download = () => school.app.request(`/api/documents/public/${link.token}/download`)
  // The s flag lets the dot cross line breaks, since the name stands many lines below the header.
  expect(await (await download()).text()).toMatch(/^%PDF-.*PT Maju/s)
  const { data: log } = await ask('tu', 'GET', `documents/activities?document_id=${mou.id}`)
  // Newest first. The download carried no account, yet it is logged under the one that asked for
  // the link.
  expect(log).toMatchObject([{ action: 'DOWNLOAD', ActorUser: { email: 'hubin@sekolah.test' } }, { action: 'UPLOAD' }])
  // Six minutes on, the link has expired. Timers are not faked here, so this moves only Date.
  vi.setSystemTime(Date.now() + 6 * 60_000)
  expect((await download()).status).toBe(403)
})

test('a reader gets the documents of his categories only', async () => {
  const { ask } = openTrial()
  // Matching an array also fixes its length, so a document of any other category would fail here.
  expect((await ask('hubin', 'GET', 'documents')).data).toMatchObject([{ category: 'LEGAL' }, { category: 'LEGAL' }])
  expect(await ask('hubin', 'GET', 'documents/dokumen-1/signed-url')).toMatchObject({ status: 403 })
})

// A .docx is a zip archive and so begins with PK\x03\x04. Both name and content must fit: the
// right bytes under .zip and the wrong bytes under .docx are refused alike. The last case is one
// byte over 20 MiB, 20,971,521 bytes.
test.each([
  ['panduan.docx', 'PK\x03\x04isi', 200],
  ['panduan.docx', '<script>', 415],
  ['panduan.zip', 'PK\x03\x04isi', 415],
  ['besar.pdf', new Uint8Array(20 * 1024 * 1024 + 1), 413],
])('the upload of %s (case %#)', async (name, content, status) => {
  const { ask, records } = openTrial()
  expect(await ask('tu', 'POST', 'documents', fileForm(name, content))).toMatchObject({ status })
  // A refused upload must leave no record behind.
  expect(records.find('documents', { title: 'Panduan' })).toHaveLength(status === 200 ? 1 : 0)
})

test('a summons is found by its student, and a diploma leaves between graduation and today', async () => {
  const { ask, records } = openTrial()
  const summons = records.get(outgoing, 'surat-panggilan')!
  // The title is set to one without the student's name, so a hit cannot come from there.
  records.put(outgoing, { ...summons, judul: 'Surat Panggilan Orang Tua' })
  const name = records.get('academic/siswa', summons.siswa_id)!.nama_siswa
  const { data: found } = await ask('tu', 'GET', `${outgoing}?search=${encodeURIComponent(name)}`)
  expect(found).toContainEqual(expect.objectContaining({ id: summons.id }))

  const { entries } = (await ask('tu', 'GET', `${handover}/buku-ekspedisi`)).data
  // Takes a diploma still in the vault, as one already handed over could not be issued.
  const { siswa_id } = entries.find(({ status_ambil }: { status_ambil: string }) => status_ambil === 'DI_BRANKAS')
  const { data } = await ask('tu', 'POST', `${handover}/preview-bast`, { siswa_id })
  const penerima = { status: 'SISWA', nama: 'Ani', hubungan: 'Siswa' }
  const issue = async (tanggal_serah_terima: string) => {
    const request = { ...data, siswa_id, nomor_seri_ijazah: 'M-1', tanggal_serah_terima, penerima }
    return (await ask('tu', 'POST', `${handover}/issue-bast`, request)).status
  }
  // The year was turned after the ceremony.
  const ceremony = addDays(records.get('academic/siswa', siswa_id)!.tanggal_keluar!, -12)
  // Tried in this order because a diploma leaves once: the future date and the one long before
  // graduation are refused and leave it in place for the third.
  expect([await issue('2199-01-01'), await issue('2001-01-01'), await issue(ceremony)]).toEqual([422, 422, 200])
})
