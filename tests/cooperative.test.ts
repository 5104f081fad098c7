/*
 * Follows one new member through a cooperative, with the treasurer, the chair, the till and the
 * member each in a browser session of their own. What the screens do is checked against the
 * ledger, whose balances are read through the API before and after. The steps build on each other:
 * the deposit pays for the shopping, the loan has to be approved before an instalment, and the
 * share rests on both. Uncaught errors from all the pages gather in one list that must be empty at
 * the end.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'

import { today } from '../school/engine/clock.ts'
import { openBrowser } from './browser.ts'

/**
 * Sends a POST when there is a body and a GET otherwise, and returns only the answer's `data`. The
 * JSON is read before the status is checked, because a refusal carries its message there.
 */
async function ask(token: string, path: string, body?: object) {
  const answer = await fetch(new URL(`/api/${path}`, inject('site')), {
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  })
  const { data, message } = await answer.json()
  if (!answer.ok) throw new Error(`${path}: ${message}`)
  return data
}

const tokenOf = async (email: string, password = 'rahasia') => (await ask('', 'auth/login', { email, password })).token
/**
 * Without `exact`, a name also matches inside a longer one: `Setuju` would find `Ya, Setujui` too.
 */
const press = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true }).click()
/**
 * `waitFor` refuses a locator with several matches, and the same text may also stand hidden in the
 * page; hence the filter and the first.
 */
const see = (within: Page | Locator, text: string | RegExp) =>
  within.getByText(text).filter({ visible: true }).first().waitFor()
const section = (page: Page, name: string) => page.getByRole('link', { name }).first().click()

/** Cash, loans, stock, the three kinds of savings, and the store's turnover. */
const accounts = ['1010', '1020', '1030', '2010', '2020', '2030', '4010']

async function balancesOf(token: string) {
  const { rows, summary } = await ask(token, 'cooperative/reports/trial-balance')
  // Checked at each reading, so the books must balance both before the member's dealings and after
  // them.
  expect(summary.debit).toBe(summary.credit)
  const all: { code: string; debit: number; credit: number }[] = rows
  const balances = new Map(all.map(({ code, debit, credit }) => [code, debit - credit]))
  // Debit less credit: money held for members or earned shows as negative. An account without a
  // row counts as 0.
  return accounts.map((code) => balances.get(code) ?? 0)
}

test("a new member's deposit, loan and purchase balance in the ledger, earn a share, and give a vote", async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const errors: Error[] = []
  // A context of its own keeps each sign-in apart from the others, so four people can work side by
  // side.
  async function open(email: string, address: string, { width = 1366, password = 'rahasia' } = {}) {
    const context = await browser.newContext({ baseURL: inject('site'), viewport: { width, height: 800 } })
    context.setDefaultTimeout(90_000)
    context.on('weberror', (failure) => errors.push(failure.error()))
    const page = await context.newPage()
    await page.goto(address)
    await page.getByLabel('Email atau NISN/NIP').fill(email)
    await page.getByLabel('Kata Sandi').fill(password)
    await press(page, 'Masuk')
    return page
  }
  const desk = (login: string, subtab: string) =>
    open(`${login}@sekolah.test`, `/dashboard?tab=koperasi&subtab=${subtab}`)
  const [treasurer, chair, till] = await Promise.all([
    desk('koperasi', 'anggota'),
    desk('ketuakoperasi', 'pinjaman'),
    desk('toko', 'pos'),
  ])
  const books = await tokenOf('koperasi@sekolah.test')
  // Taken before the member exists. Only the differences are compared later, so whatever the books
  // already hold does not matter.
  const before = await balancesOf(books)

  // A member of her own for each try.
  const mark = Date.now()
  // The mark makes name, address and number unique, so that a search or a table row later finds
  // this member alone.
  const [name, email, memberNo] = [`Wulan ${mark}`, `wulan${mark}@sekolah.test`, `K-${mark}`]
  const dialog = treasurer.getByRole('dialog')
  await press(treasurer, 'Tambah Anggota')
  await dialog.getByRole('tab', { name: /Eksternal/ }).click()
  const typed = { 'Nomor Anggota': memberNo, 'Nama Lengkap': name, Email: email, 'No. Telepon': '081234567890' }
  for (const [label, text] of Object.entries(typed)) await dialog.getByLabel(label).fill(text)
  await dialog.getByLabel(/^PIN Transaksi/).fill('246810')
  await press(dialog, 'Simpan')
  await dialog.waitFor({ state: 'detached' })

  // Her card's code is typed as a reader would.
  await section(treasurer, 'Simpanan Anggota')
  await treasurer.getByLabel('Cari Anggota / Tempelkan Kartu').fill(memberNo)
  await treasurer.keyboard.press('Enter')
  await treasurer.getByRole('switch', { name: 'Simpanan Sukarela' }).click()
  await treasurer.getByLabel('Nominal Simpanan Sukarela').fill('200000')
  await press(treasurer, 'Proses Pembayaran')
  await see(treasurer, 'Pembayaran Terpadu Berhasil!')

  const { password: first } = await ask(books, 'cooperative/members/defaults')
  const password = 'sandi-wulan'
  // The password is changed through the API first, so the page below can sign in with the new one
  // straight away.
  await ask(await tokenOf(email, first), 'auth/change-password', { current_password: first, new_password: password })
  const member = await open(email, '/cooperative/dashboard?subtab=pinjaman', { width: 360, password })
  await press(member, 'Ajukan Pinjaman')
  await member.getByLabel('Nominal Pinjaman').fill('1200000')
  await press(member, 'Kirim Pengajuan')
  await see(member, /sedang ditinjau pengurus/)

  // The chair's page was opened before the request was made and is not reloaded, so the row has to
  // arrive by itself. The click waits for it.
  await press(chair.getByRole('row', { name }), 'Setuju')
  await press(chair, 'Ya, Setujui')
  // 18.000 less than the 1.200.000 asked for: that much is held back from the payout.
  await see(chair, 'Rp 1.182.000')
  await press(chair, 'Selesai')
  // The member's page is not reloaded either; the approval must reach it while it is open.
  await see(member, 'APPROVED')

  // At the till she pays the first instalment, and her shopping from her savings.
  await till.getByLabel('Cari Anggota').fill(memberNo)
  await till.keyboard.press('Enter')
  await see(till, /Saldo Rp\s200\.000/)
  await till.getByRole('button', { name: /^Loket Simpan Pinjam/ }).click()
  await press(till, 'Proses Pembayaran')
  // An instalment of 100.000 on the loan and 12.000 interest.
  await see(till, 'Rp 112.000')
  await see(till, 'Pembayaran Terpadu Berhasil!')
  await till.keyboard.press('Escape')
  await till.getByLabel('Cari Produk').fill('SRG-002')
  await till.keyboard.press('Enter')
  await till.getByRole('button', { name: /^Bayar Sekarang/ }).click()
  await till.getByRole('tab', { name: 'Tabungan' }).click()
  await till.getByLabel('PIN Transaksi').fill('246810')
  await press(till, 'Proses Pembayaran')
  await see(till, /Rp\s22\.000 · Tabungan · \+2 Poin/)

  const after = await balancesOf(books)
  // Cash takes in 270.000, which is 200.000 + 50.000 + 20.000 of savings, pays out the loan and
  // receives the instalment. The purchase leaves cash alone, as its 22.000 comes out of savings,
  // while stock falls by 16.000. These changes add up to 14.000 and not to zero: the 18.000 held
  // back, the 12.000 interest and the 16.000 for the goods have their other side in accounts not
  // listed.
  expect(Object.fromEntries(accounts.map((code, place) => [code, after[place]! - before[place]!]))).toEqual({
    1010: 270_000 - 1_182_000 + 112_000,
    1020: 1_200_000 - 100_000,
    1030: -16_000,
    2010: -(200_000 - 22_000),
    2020: -50_000,
    2030: -20_000,
    4010: -22_000,
  })

  // Her capital is the principal and compulsory savings, her business the purchase and the interest.
  await section(treasurer, 'Sisa Hasil Usaha')
  await treasurer.getByRole('cell', { name: new RegExp(`^Tahun Buku ${today().slice(0, 4)}`) }).click()
  // The wait is set up before the click; started afterwards, it could miss a quick answer.
  await Promise.all([treasurer.waitForResponse('**/sync'), press(treasurer, 'Tarik data Laba Rugi')])
  await press(treasurer, 'Hitung SHU')
  await treasurer.getByPlaceholder('Cari anggota...').fill(memberNo)
  // 70.000 is 50.000 + 20.000 of savings, and 34.000 is the purchase of 22.000 with 12.000
  // interest. The voluntary savings are not part of it.
  const share = treasurer.getByRole('row', { name: new RegExp(`${memberNo}.*70\\.000.*34\\.000`) })
  // The test does not work out the share itself: the figure on the treasurer's screen must be the
  // one the member sees.
  const amount = await share.getByRole('cell').last().innerText()
  await member.goto('/cooperative/dashboard?subtab=shu')
  await see(member.getByRole('heading', { name: /Estimasi/ }), amount)

  await section(chair, 'Sidang RAT & Voting')
  await chair.getByRole('tab', { name: 'Presensi' }).click()
  // Opened before attendance is recorded, to show the refusal first. The ballot must then appear
  // on the same page without a reload.
  await member.goto('/cooperative/dashboard?subtab=rat')
  await see(member, /Anda belum tercatat hadir/)
  await chair.getByLabel('Kartu, nomor anggota, atau nama').fill(memberNo)
  await chair.keyboard.press('Enter')
  // Reads the second option of the first session, which must be the candidate ticked below. Votes
  // may already be there, so only the increase by one is checked.
  const votes = async () => (await ask(books, 'cooperative/rat/rat-tahunan')).votingSessions[0].options[1].voteCount
  const counted = await votes()
  await member.getByLabel(/Euis Kurniasih/).check()
  await press(member, 'Kirim Suara Sah')
  await see(member, 'Hak Suara Berhasil Diberikan!')
  expect(await votes()).toBe(counted + 1)

  // The chairman is a member like her.
  await chair.getByRole('tab', { name: 'e-Voting' }).click()
  await chair.getByRole('button', { name: 'Beri Suara' }).waitFor()
  // Comes last, so that errors from every step and every page are counted.
  expect(errors).toEqual([])
})
