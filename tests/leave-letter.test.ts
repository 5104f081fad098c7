/*
 * Sends a sick note from a parent's page, approves it on the homeroom's, and follows the sick day
 * into the lesson's roll and the report card. The parent's count of sick days is the measure:
 * unchanged while the letter waits, one higher after approval. Parent and homeroom keep their
 * pages open throughout, so the letter and the decision must reach them unasked, while the teacher
 * reloads.
 */
import { expect, test } from 'vitest'

import { go } from '../scripts/look.mjs'
import { openSchoolAt } from './schoolDay.ts'

const reason = 'Demam berdarah, dirawat di puskesmas.'

test("a parent's letter counts once it is approved: in the lesson's roll, and on the report card", async () => {
  const { open, openAsParentOf, ask, errors } = await openSchoolAt('2026-10-20T09:10:00+07:00')
  // One who has come to school: without the letter the day counts as present.
  const taps: Record<string, string>[] = await ask('GET', 'attendance/gerbang?limit=2000')
  const id = taps.find(({ kelas_id }) => kelas_id === 'xi-pplg-1')!.siswa_id!
  const { nama_siswa: name } = await ask('GET', `academic/siswa/${id}`)
  const lessons: Record<string, string>[] = await ask('GET', 'attendance/sesi-absensi?kelas_id=xi-pplg-1')
  const { guru_id, guru_pelaksana_id } = lessons.find(({ isLive }) => isLive)!
  // Gives a known email to whoever holds the lesson now, so that `open` can sign in as them.
  // `guru_pelaksana_id` goes before `guru_id` when it is set.
  await ask('PUT', `academic/guru/${guru_pelaksana_id ?? guru_id}`, { email: 'pengajar@sekolah.test' })
  const [parent, homeroom, teacher] = await Promise.all([
    openAsParentOf(id),
    open('walikelas', '/dashboard?tab=binaan&subtab=izin'),
    open('pengajar', '/dashboard', 'phone'),
  ])
  // Tabs are chosen by key: a toast lies over them, and stays while the mouse is on it.
  async function sickDays() {
    await parent.getByTitle('Rapor & Nilai').press('Enter')
    // "Sakit 3 hari" gives 3. The tab is opened again on each call, since the steps between leave
    // it.
    return Number(/\d+/.exec(await parent.getByText(/^Sakit \d+ hari/).innerText())![0])
  }
  const before = await sickDays()
  // The list has loaded before the letter is sent, so the letter has to arrive as an update.
  await homeroom.getByText('2 Perlu Ditindaklanjuti').waitFor()

  await parent.getByTitle('Kirim Surat Izin').press('Enter')
  await parent.getByLabel('Alasan / Keterangan').fill(reason)
  const note = { name: 'surat-dokter.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4\n%%EOF') }
  await parent.getByLabel('Lampiran surat').setInputFiles(note)
  await parent.getByRole('button', { name: 'Kirim Surat', exact: true }).click()
  await parent.getByText('Terdaftar, menunggu persetujuan').waitFor()
  expect(await sickDays()).toBe(before)

  // The letter and the decision each arrive on a page that is open already.
  const letter = homeroom.getByRole('listitem').filter({ hasText: reason }).filter({ hasText: name })
  await letter.getByText('Setujui & Sinkronkan Absen').click()
  // The parent's page turns to today's summary before the approval is confirmed, so the new status
  // must appear there while it is being looked at.
  await parent.getByTitle('Ringkasan Hari Ini').press('Enter')
  await homeroom.getByRole('button', { name: 'Ya, Setujui Permohonan' }).click()
  await parent.getByText('Surat izin disetujui').waitFor()
  await parent
    .getByRole('paragraph')
    .filter({ hasText: /^Sakit$/ })
    .waitFor()
  expect(await sickDays()).toBe(before + 1)

  await teacher.reload()
  await teacher
    .getByRole('article')
    .filter({ hasText: 'XI PPLG 1' })
    .getByRole('button', { name: 'Buka presensi kelas ini' })
    .first()
    .click()
  // `pressed` reads the button's `aria-pressed` state. Nobody has touched this roll here, so the
  // choice must come from the approved letter.
  await teacher
    .getByRole('group', { name: `Status ${name}` })
    .getByRole('button', { name: 'Sakit', pressed: true })
    .waitFor()
  await teacher.getByText(reason).waitFor()

  await go(homeroom, '/rapor/cetak')
  await homeroom
    .getByRole('row', { name })
    .getByTitle(/^Buka Catatan Walas/)
    .click()
  // The dialog's field is already filled in, with the same count that the parent sees.
  expect(await homeroom.getByRole('dialog').getByLabel('Sakit').inputValue()).toBe(String(before + 1))
  expect(errors).toEqual([])
})
