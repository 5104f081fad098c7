/*
 * Carries one exam from the teacher's question bank to the report card, through browser pages
 * signed in as different accounts. The pages do what people would do, while the function from
 * `apiOf` clears old sessions, looks up the room and the student, and reads the stored mark. The
 * shared title and class let later steps find what earlier ones made. Order matters: the entry
 * token and the card's link are taken from the committee's page before it closes, and the phone
 * needs both to get in.
 */
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'

import { emailOf, go, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { openOwnSchool } from './schoolDay.ts'

const kelas = { id: 'x-akl-2', name: 'X AKL 2' }
/**
 * These texts serve twice: they go into the imported paper, and joined with `|` they form the
 * pattern that finds the right button. Keep them free of regular expression signs and different
 * from `nol` and `seribu`, or a wrong option would match.
 */
const rightAnswers = {
  'Berapa 6 × 7?': 'empat puluh dua',
  'Berapa 9 + 8?': 'tujuh belas',
  'Berapa 20 − 5?': 'lima belas',
}
/**
 * The first entry becomes "1. Berapa 6 × 7?", then "A. nol", "B. empat puluh dua", "C. seribu" and
 * "Kunci: B", a line each.
 */
const paper = Object.entries(rightAnswers)
  .map(([question, right], n) => `${n + 1}. ${question}\nA. nol\nB. ${right}\nC. seribu\nKunci: B`)
  .join('\n')

/**
 * Where a dialog repeats the name of a button beneath it, `last()` takes the one later in the
 * document. Playwright ignores `exact` for a pattern, so patterns bring their own anchors.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
async function choose(page: Page, field: string, option: string | RegExp) {
  const control = page.getByRole('combobox', { name: field }).last()
  // A native select and a custom list both have the combobox role, but a native one shows no
  // listbox to click in. Its label must be given whole, so the full text of the matching option is
  // read first.
  if (await control.evaluate(({ tagName }) => tagName === 'SELECT')) {
    const label = (await control.locator('option', { hasText: option }).first().textContent())!
    await control.selectOption({ label })
    return
  }
  await control.click()
  if (typeof option === 'string') await control.fill(option)
  await page.getByRole('listbox').getByRole('option', { name: option }).first().click()
}

async function apiOf(site: string, account: string) {
  let token = ''
  async function ask(method: string, path: string, body?: object) {
    const headers = { 'content-type': 'application/json', authorization: `Bearer ${token}` }
    // Without a body `JSON.stringify` gives undefined, which `fetch` needs for a GET. `site` has
    // to end in a slash.
    const answer = await fetch(`${site}api/${path}`, { method, headers, body: JSON.stringify(body) })
    const { data, message } = await answer.json()
    if (!answer.ok) throw new Error(`${path}: ${message}`)
    return data
  }
  // `ask` reads `token` when it is called, so this login goes out before there is one, and later
  // calls carry what it returned.
  token = (await ask('POST', 'auth/login', { email: emailOf(account), password: 'rahasia' })).token
  return ask
}

test("a teacher's questions are sat with a printed card over a dropped connection, and reach the report card", async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const site = await openOwnSchool()
  const title = 'Ulangan Bilangan Bulat'
  const ask = await apiOf(site, 'kurikulum')
  // A class sits one exam at a time.
  for (const { id, status, target_kelas_ids } of (await ask('GET', 'cbt/jadwal')).items) {
    // `join` equals the id just when this class is the sole target. A session for two classes
    // gives "a,b" and stays, as do completed ones.
    if (status !== 'COMPLETED' && target_kelas_ids.join() === kelas.id) await ask('DELETE', `cbt/jadwal/${id}`)
  }

  const guru = await signIn(browser, 'guru', { site })
  await go(guru, '/cbt/bank-soal')
  await press(guru, 'Buat Bank Soal')
  await choose(guru, 'Keperluan', 'Ulangan mandiri guru')
  await choose(guru, 'Mata Pelajaran', 'Matematika')
  // The word boundaries keep XI and XII from matching.
  await choose(guru, 'Tingkat', /\bX\b/)
  await press(guru, kelas.name)
  await press(guru, 'Lanjut')
  await guru.getByLabel('Judul Bank Soal').fill(title)
  await press(guru, 'Simpan Bank Soal')
  await guru.getByRole('row', { name: title }).getByRole('button', { name: 'Kelola Soal' }).last().click()
  await press(guru, 'Impor Soal')
  await guru.getByLabel('Teks soal', { exact: true }).fill(paper)
  await press(guru, 'Baca Teks')
  await press(guru, 'Impor 3 Soal')
  await guru.getByText('3 soal • 3 poin').waitFor()

  const committee = await signIn(browser, 'kurikulum', { site })
  await go(committee, '/cbt/jadwal')
  await press(committee, 'Buat Jadwal')
  await choose(committee, 'Bank Soal', title)
  await committee.getByLabel('Nama Sesi').fill(title)
  await press(committee, 'Lanjut')
  await press(committee, kelas.name)
  await press(committee, 'Lanjut')
  await committee.getByText('Transfer nilai otomatis ke e-Rapor').click()
  await press(committee, 'Simpan Jadwal')
  await committee.getByText('Jadwal ujian berhasil dibuat').waitFor()
  await committee.getByPlaceholder('Cari sesi ujian...').fill(title)
  await press(committee, `Monitor ${title}`)
  await press(committee, 'Aktifkan Sesi')
  const token = /\d{6}/.exec(await committee.getByRole('alertdialog').getByText('Token Masuk Siswa').innerText())![0]
  await press(committee, 'Aktifkan Sekarang')
  await committee.getByText('Sesi ujian berhasil diaktifkan').waitFor()

  await go(committee, '/cbt/sesi')
  await press(committee, /^2\. Ruang/)
  const { room_mappings: rooms } = (await ask('GET', 'cbt/settings/events')).active_event
  // The button's label carries the room's slot, which the committee's page is not asked for: it
  // comes from the active event's room mappings.
  await press(committee, `Kartu (${rooms.find((room: { kelas_id: string }) => room.kelas_id === kelas.id).slot_ruang})`)
  const link = (await committee.locator('article svg title').first().textContent())!.replace('Kode QR ', '')
  // Relies on the first printed card and the first listed student being the same person, because
  // the mark is later looked up by this id.
  const [student] = await ask('GET', `cbt/kartu?kelas_id=${kelas.id}`)
  await committee.close()

  const phone = await signIn(browser, undefined, { site, device: 'phone', report: () => {} })
  await phone.goto(link)
  await phone.waitForURL('**/dashboard**')
  await go(phone, '/cbt/ruang-ujian')
  await phone.getByLabel('Token Ujian').fill(token)
  await press(phone, 'Masuk Ujian')
  await press(phone, /^Buka Pen Tanda Tangan/)
  const pad = phone.getByLabel(/^Bidang tanda tangan/)
  // Dragging the pad onto itself draws one diagonal stroke, 200 pixels across and 200 down.
  await pad.dragTo(pad, { sourcePosition: { x: 40, y: 10 }, targetPosition: { x: 240, y: 210 } })
  await press(phone, 'Simpan Tanda Tangan')
  await press(phone, 'Mulai Ujian')
  // Waiting for the question's number keeps the press from landing on an option of the question
  // before.
  async function answerRightly(number: number) {
    await phone.getByText(`Soal No. ${number} dari 3`).waitFor()
    await press(phone, new RegExp(Object.values(rightAnswers).join('|')))
  }
  await press(phone, /seribu/)
  await phone.getByText('1/3 terjawab').waitFor()
  await phone.getByText('Tersimpan', { exact: true }).waitFor()

  // The school holds a wrong answer. Its correction and the next one lie on the phone alone, through a reload.
  await phone.context().setOffline(true)
  await answerRightly(1)
  await press(phone, 'Lanjut')
  await answerRightly(2)
  await phone.getByText('Offline, aman di perangkat').waitFor()
  // Syncing is blocked before the network returns. The other way round, the answers could reach
  // the school at once and the reload would prove nothing. The reload itself needs the network.
  await phone.route('**/sync', (route) => route.abort())
  await phone.context().setOffline(false)
  await phone.getByText('Belum terkirim').waitFor()
  // The question about leaving comes up during the reload, so its handler must already be in
  // place.
  phone.once('dialog', (leaving) => void leaving.accept())
  await phone.reload()
  await phone.getByText('2/3 terjawab').waitFor()
  await phone.unroute('**/sync')
  await press(phone, 'Lanjut')
  await answerRightly(3)
  await press(phone, 'Selesai')
  await press(phone, 'Serahkan Ujian')
  await phone.getByText('Ujian Selesai').waitFor()

  await go(guru, '/cbt/jadwal')
  await guru.getByPlaceholder('Cari sesi ujian...').fill(title)
  await press(guru, `Transfer Rapor ${title}`)
  await press(guru, 'Transfer 1 Nilai')
  await guru.getByText(/^Berhasil mentransfer \d nilai siswa ke kolom SUM 1/).waitFor()
  const { nilai_akademik: lines } = await ask('GET', `rapor/detail?siswa_id=${student.id}`)
  // A full 100 needs the offline correction to have replaced the wrong first answer. With two
  // right out of three points it would be about 67.
  expect(lines).toContainEqual(expect.objectContaining({ mapel_id: 'MTK', sumatif_1: 100 }))
  await go(guru, '/rapor/nilai')
  await guru.getByText(kelas.name, { exact: true }).first().click()
  await guru.getByLabel(`Sumatif 1 ${student.nama_siswa}`).filter({ hasText: /^100$/ }).waitFor()
})
