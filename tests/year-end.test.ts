/*
 * Closes a school year through the browser on a server of its own and compares the pupils before
 * and after. `openOwnSchool` starts the server and returns `ask`, a direct line to the API as
 * admin, which prepares the semesters and fetches the lists; the deputy and the clerk work on
 * their pages. The order matters: the council decides and locks, its results are synchronised, the
 * transition moves the others, the diploma is handed over, and only then is the odd semester
 * activated. The list of pupils read at the start is the measure for the later ones.
 */
import { preview } from 'vite'
import { expect, onTestFinished, test } from 'vitest'

import { go, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'

type Pupil = { id: string; nama_siswa: string; kelas_id: string }

/** The other journeys share a school whose year must go on: this one has its own, behind the same build. */
async function openOwnSchool() {
  // The variables are set before `preview` is called, since the server runs in this same process
  // and a later change could come too late.
  Object.assign(process.env, { SCHOOL_SERVER: '', SCHOOL_FILE: ':memory:', SCHOOL_PASSWORD: 'rahasia' })
  // Port 0 lets the system pick a free port, so the address is known only from `resolvedUrls` once
  // the server listens.
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
  onTestFinished(() => server.close())
  const site = server.resolvedUrls!.local[0]!
  let token = ''
  // `token` is read at each call: the login goes out without one, and later calls carry the
  // admin's. Without a body `JSON.stringify` gives undefined, so a GET is sent with none, as
  // `fetch` demands.
  async function ask(method: string, path: string, body?: object) {
    const headers = { 'content-type': 'application/json', authorization: `Bearer ${token}` }
    const answer = await fetch(new URL(`/api/${path}`, site), { method, headers, body: JSON.stringify(body) })
    const { data, message } = await answer.json()
    if (!answer.ok) throw new Error(`${path}: ${message}`)
    return data
  }
  token = (await ask('POST', 'auth/login', { email: 'admin@sekolah.test', password: 'rahasia' })).token
  return { site, ask }
}

const council = 'academic/pleno/sessions/pleno'

test('the council decides, a graduate gets the diploma, and the next year opens with nobody lost or doubled', async () => {
  const browser = await openBrowser()
  const { site, ask } = await openOwnSchool()
  onTestFinished(() => browser.close())
  const errors: string[] = []
  const report = (problem: string) => /^(page error|error boundary|5\d\d )/.test(problem) && errors.push(problem)
  const pupils = (status: string): Promise<Pupil[]> => ask('GET', `academic/siswa?status=${status}&limit=5000`)

  // The even semester runs, and the next year is prepared.
  const running = await ask('GET', 'academic/semester/active')
  const { id: oldYear, tahun } = running.TahunPelajaran
  if (running.nama_semester !== 'Genap') {
    await ask('POST', 'academic/semester', { nama_semester: 'Genap', tahun_pelajaran_id: oldYear, is_active: true })
  }
  // From `2026/2027` the slice takes `2027`, which gives `2027/2028`.
  const nextName = `${tahun.slice(5)}/${Number(tahun.slice(5)) + 1}`
  const { id: nextYear } = await ask('POST', 'academic/tahun-pelajaran', { tahun: nextName })
  // Created without `is_active`: it is switched on by its id near the end, after the diploma has
  // been handed over.
  const odd = await ask('POST', 'academic/semester', { nama_semester: 'Ganjil', tahun_pelajaran_id: nextYear })
  const before = await pupils('AKTIF')
  expect(before.length).toBeGreaterThan(1000)
  const seniors = before.filter(({ kelas_id }) => kelas_id?.startsWith('xii-'))
  // Two from one class, so that the same council page and the same transition must produce both
  // outcomes: the first stays down, the second gets the diploma.
  const [repeater, graduate] = seniors.filter(({ kelas_id }) => kelas_id === 'xii-akl-2') as [Pupil, Pupil]
  // Objects are compared by identity here and in `staying`, which works because these lists are
  // all drawn from `before`.
  const leavers = seniors.filter((one) => one !== repeater)

  const open = (account: string) => signIn(browser, account, { site, password: 'rahasia', report })
  const [deputy, clerk] = await Promise.all([open('kurikulum'), open('tu')])
  const press = (name: string | RegExp, page = deputy) => page.getByRole('button', { name }).last().click()
  const agree = (page = deputy) =>
    page
      .getByRole('alertdialog')
      .getByRole('button', { name: /^(Ya|Konfirmasi|Lanjut)/ })
      .click()

  await go(deputy, '/academic/pleno')
  const rombel = deputy.getByRole('listitem').filter({ hasText: 'XII AKL 2' })
  await rombel.getByText('XII AKL 2').click()
  await deputy.getByRole('row', { name: repeater.nama_siswa }).getByRole('button', { name: 'Dossier 360°' }).click()
  await deputy.getByLabel('Putusan').selectOption('TINGGAL_KELAS')
  await press(/^Simpan/)
  await deputy.getByRole('dialog').waitFor({ state: 'detached' })
  await rombel.getByRole('button', { name: 'Aklamasi Hijau' }).click()
  await agree()
  await deputy.getByText(/^Aklamasi sukses/).waitFor()
  // Whoever is in the red zone moves on only with a decision of his own.
  for (const { id } of await ask('GET', `${council}/rombels`)) {
    const { candidates } = await ask('GET', `${council}/rombels/${id}/candidates`)
    // Whoever already has a decision is passed over, so the repeater's `TINGGAL_KELAS` is not
    // overwritten should he be in the red zone.
    for (const { siswa_id, triage_zone, keputusan_akhir } of candidates)
      if (triage_zone === 'RED' && !keputusan_akhir)
        await ask('POST', `${council}/students/${siswa_id}/decide`, { keputusan_akhir: 'NAIK' })
  }
  await press('Finalisasi')
  // The notice says that pupils are still undecided; the council can be locked all the same.
  await deputy.getByText(/siswa belum diputuskan/).waitFor()
  await press('Kunci Putusan')
  await agree()
  await deputy.getByRole('combobox', { name: 'Tahun Pelajaran tujuan' }).click()
  await deputy.getByRole('option', { name: nextName }).click()
  await press('Sinkronkan ke Transisi')
  await agree()
  await deputy.getByText(/Siswa Tinggal Kelas: 1/).waitFor()

  // The transition moves all whom the council has not named.
  await go(deputy, '/academic/transition')
  for (const step of ['Cakupan', 'Pemetaan Kelas', 'Pratinjau', 'Konfirmasi']) await press(`Lanjut ke ${step}`)
  for (const vow of [/^Saya mengonfirmasi/, /^Saya memahami/]) await deputy.getByText(vow).click()
  await press('Jalankan Kenaikan Kelas')
  await deputy.getByText(/^Kenaikan kelas selesai/).waitFor()

  // The old year still runs, but those who have just come up into the final grade are not its graduates.
  const ids = (all: { id: string }[]) => all.map(({ id }) => id).sort()
  // Fetched anew at each call: now for the names listed, and at the end for the totals after the
  // handover.
  const register = () => ask('GET', `correspondence/clearance-bast/buku-ekspedisi?tahun_pelajaran_id=${oldYear}`)
  const listed: { siswa_id: string }[] = (await register()).entries
  // The repeater must be absent, and so must anybody from below the final grade. Sorting both
  // sides leaves the order of the register free.
  expect(listed.map(({ siswa_id }) => siswa_id).sort()).toEqual(ids(leavers))

  await go(clerk, '/correspondence/bast-ijazah')
  await clerk.getByPlaceholder('Cari nama, NIS, kelas...').fill(graduate.nama_siswa)
  const line = clerk.getByRole('row', { name: graduate.nama_siswa }).filter({ hasText: 'XII AKL 2' })
  await line.getByRole('button', { name: /^Bebas Administrasi/ }).click()
  await clerk.getByText('BELUM BERLAKU').waitFor()
  // Each switch must be seen on before the next is clicked. The notice `BELUM BERLAKU` is expected
  // to go once these five are on, and the diploma is handed over after that.
  for (const title of ['Perpustakaan', 'Keuangan', 'Bengkel', 'Konseling', 'Wali Kelas']) {
    await clerk.getByRole('switch', { name: title }).click()
    await clerk.getByRole('switch', { name: title, checked: true }).waitFor()
  }
  await clerk.getByText('BELUM BERLAKU').waitFor({ state: 'detached' })
  await clerk.keyboard.press('Escape')
  await line.getByRole('button', { name: 'Serahkan Ijazah' }).click()
  await clerk.getByLabel('Nomor Seri Ijazah').fill('M-SMK/0001')
  await press('Validasi Serah Terima', clerk)
  await agree(clerk)
  await clerk.getByText(/Tercatat di buku ekspedisi$/).waitFor()
  await clerk.keyboard.press('Escape')
  await line.getByText('SUDAH DIAMBIL').waitFor()

  await ask('PUT', `academic/semester/${odd.id}/activate`)
  const after = await pupils('AKTIF')
  const staying = before.filter((one) => !leavers.includes(one))
  // Only the leading `x` is replaced: `x-akl-1` becomes `xi-akl-1`, and `xi-akl-1` becomes
  // `xii-akl-1`. The repeater keeps his class.
  const nextClass = ({ id, kelas_id }: Pupil) => (id === repeater.id ? kelas_id : kelas_id?.replace(/^x/, 'xi'))
  // Whole sorted lists are compared, so a lost pupil, a doubled one and a wrong class each show
  // up.
  expect(after.map(({ id, kelas_id }) => `${id} ${kelas_id}`).sort()).toEqual(
    staying.map((one) => `${one.id} ${nextClass(one)}`).sort(),
  )
  // Graduates of earlier years may be in this list too, so the leavers need only be contained in
  // it.
  expect(ids(await pupils('LULUS'))).toEqual(expect.arrayContaining(ids(leavers)))
  const seated = staying.filter(({ kelas_id }) => kelas_id)
  // The semester counts only pupils who sit in a class, so those without one are left out first.
  expect((await ask('GET', 'academic/semester/active'))._count.Siswa).toBe(seated.length)
  expect((await register()).rekap).toMatchObject({ total_lulusan: leavers.length, total_sudah_diambil: 1 })
  expect(errors).toEqual([])
})
