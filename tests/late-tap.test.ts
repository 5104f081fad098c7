/*
 * Scans one late student at the gate and checks that the same day is counted alike on four
 * people's pages. Figures are read through the API before the scan, and the pages must then show
 * them raised by one day or five points. The homeroom's recap, once checked against those figures,
 * becomes the measure for the student's and the parents' pages. The pages are opened before the
 * scan, and the parents' must show it without a reload.
 */
import { expect, test } from 'vitest'

import { go } from '../scripts/look.mjs'
import { figure, openSchoolAt } from './schoolDay.ts'

/** The recap's first page shows her. */
const name = 'Aaliyah Putri'

test('a late tap is one violation, and one late day for the school, the homeroom, the student and her parents', async () => {
  const { open, openAsParentOf, ask, errors } = await openSchoolAt('2026-10-20T07:40:00+07:00')
  // Taken from those who have not yet come today, so the scan is her first arrival.
  const { id, nis } = (await ask('GET', 'attendance/gerbang/belum-hadir?kelas_id=xi-pplg-1')).at(-1)
  // The known email lets `open` sign her in by a short account name.
  await ask('PUT', `academic/siswa/${id}`, { nama_siswa: name, email: 'aaliyah@sekolah.test' })
  const recap: Record<string, number>[] = await ask('GET', 'attendance/rekap/kelas/xi-pplg-1/bulanan?bulan=2026-10')
  const before = recap.find(({ siswa_id }) => siswa_id === id)!
  const { list: violations } = await ask('GET', `kesiswaan/pelanggaran?siswa_id=${id}&limit=100`)
  const sumOf = (some: { poin: number }[]) => some.reduce((sum, { poin }) => sum + poin, 0)
  // ISO dates compare as text: '2026-07-01' sorts after '2026-07' and '2026-06-30' before it.
  const thisTerm = violations.filter(({ tanggal }: { tanggal: string }) => tanggal >= '2026-07')
  const classes: { TERLAMBAT: number }[] = await ask('GET', 'attendance/statistik-harian')
  const lateBefore = classes.reduce((sum, { TERLAMBAT }) => sum + TERLAMBAT, 0)

  const [gate, parent, homeroom, student] = await Promise.all([
    open('gerbang', '/attendance/ops'),
    openAsParentOf(id),
    open('walikelas', '/dashboard', 'phone'),
    open('aaliyah', '/dashboard', 'phone'),
  ])

  // Set up before the scan so the answer cannot slip by. Reading the list uses the same ending,
  // hence the check for POST.
  const noted = gate.waitForResponse(
    (answer) => answer.request().method() === 'POST' && new URL(answer.url()).pathname.endsWith('/pelanggaran'),
  )
  await gate.getByPlaceholder('Scan Kartu RFID / QR...').fill(nis)
  await gate.keyboard.press('Enter')
  await noted

  // The parents' page has been open all the while.
  const notice = parent.getByRole('link', { name: `${name} tiba di sekolah terlambat` })
  // "pukul 07.40" becomes the pattern `07[.:]40`, which fits a page that writes either sign.
  const time = /pukul (\d\d)\.(\d\d)/
    .exec(await notice.innerText())!
    .slice(1)
    .join('[.:]')
  await parent.getByText('Terlambat', { exact: true }).waitFor()

  await go(gate, '/attendance/dashboard')
  await gate
    .getByText(new RegExp(`^Terlambat\\s*${lateBefore + 1}$`))
    .first()
    .waitFor()

  await go(homeroom, '/kesiswaan/pelanggaran')
  const card = homeroom.getByRole('listitem').filter({ hasText: name })
  // With earlier violations of 10 and 5 points, the card must show "+20 Poin" and "3 kali". A tap
  // counted twice would fail on both.
  await card
    .filter({ hasText: `+${sumOf(thisTerm) + 5} Poin` })
    .filter({ hasText: `${thisTerm.length + 1} kali` })
    .waitFor()

  await go(homeroom, '/attendance/rekap')
  // `card` is searched for afresh at each use, so here it finds her entry in the recap. The value
  // is the `dd` right after the `dt` with exactly this letter.
  const inRecap = async (letter: string) => Number(await card.locator(`dt:text-is("${letter}") + dd`).innerText())
  const month = {
    Hadir: await inRecap('H'),
    Sakit: await inRecap('S'),
    Izin: await inRecap('I'),
    Alpa: await inRecap('A'),
  }
  const [late, earned] = [await inRecap('T'), await inRecap('Total Poin')]
  // A late day is counted apart from the days present, which must not move.
  expect([late, month.Hadir]).toEqual([before.TERLAMBAT! + 1, before.HADIR])

  await student.goto('/my-attendance')
  await student.getByText(new RegExp(time)).first().waitFor()
  await parent.getByRole('button', { name: 'Perbarui data' }).press('Enter')
  await parent.getByText('Data kehadiran anak berhasil diperbarui!').waitFor()
  await parent.getByTitle('Riwayat Kehadiran').press('Enter')
  for (const [status, days] of Object.entries(month)) {
    // The status is included so that a failure says which figure differs.
    expect([status, await figure(student, status), await figure(parent, status)]).toEqual([status, days, days])
  }
  expect(await figure(student, 'Terlambat')).toBe(late)
  await parent.getByText(`Tercatat ${late}x keterlambatan`).waitFor()
  await parent.getByTitle('Poin & Catatan').press('Enter')
  await parent.getByText(new RegExp(`Bulan ini\\s*${earned} Poin`)).waitFor()
  await parent.getByText(new RegExp(`Selama bersekolah\\s*${sumOf(violations) + 5} Poin`)).waitFor()
  expect(errors).toEqual([])
})
