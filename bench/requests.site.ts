/*
 * Counts the requests that pages of a running school make, where a clock would tell less than the
 * number. Each benchmark signs in as a user with a fitting role, opens a page or presses its
 * buttons, and counts the requests that match a pattern. Some first ask the school directly for
 * what they need to know. Their order matters, since the last one moves the school into its next
 * year.
 */
import type { Page } from 'playwright-core'

import type { Count } from './harness/measure.ts'
import { asUser, howMany, load, press, requestsOf } from './samples/site.ts'

/** Asks the school directly, as the page's user. */
async function ask(page: Page, path: string, data?: object) {
  // The session's token may be in either storage.
  const token = await page.evaluate(
    () => localStorage.getItem('access_token') ?? sessionStorage.getItem('access_token'),
  )
  // Giving data makes it a POST. A refused request throws, so no count is made on a school that
  // was not prepared.
  const request = { method: data ? 'POST' : 'GET', data, headers: { Authorization: `Bearer ${token}` } }
  return (await (await page.request.fetch(`/api/${path}`, { ...request, failOnStatusCode: true })).json()).data
}

/** The transition begins in an even semester, and needs a next year with its odd one. */
async function prepareNextYear(page: Page) {
  const { nama_semester, TahunPelajaran: year } = await ask(page, 'academic/semester/active')
  if (nama_semester !== 'Genap')
    await ask(page, 'academic/semester', { nama_semester: 'Genap', tahun_pelajaran_id: year.id, is_active: true })
  // From `2026/2027` this takes 2027, and the next year becomes `2027/2028`.
  const begins = Number(year.tahun.slice(5))
  const next = await ask(page, 'academic/tahun-pelajaran', { tahun: `${begins}/${begins + 1}` })
  await ask(page, 'academic/semester', { nama_semester: 'Ganjil', tahun_pelajaran_id: next.id })
}

const supervisorSections = ['ringkasan', 'bimbingan', 'jurnal', 'presensi', 'monitoring', 'penilaian', 'rekap', 'mitra']

export default [
  {
    title: 'List requests for a page of the student register',
    goal: 1,
    count: asUser('admin', async (page) => howMany(await load(page, '/academic/siswa'), /^GET .api.academic.siswa\?/)),
  },
  {
    title: "Requests for a class's monthly recap",
    goal: 1,
    count: asUser('walikelas', async (page) =>
      howMany(await load(page, '/attendance/rekap/kelas-bulanan'), /^GET .api.attendance.rekap/),
    ),
  },
  {
    title: "Reads of profile, settings, a logo or a font for a class's report cards",
    goal: 1,
    count: asUser('walikelas', async (page) => {
      await load(page, '/rapor/cetak')
      await press(page, 'Cetak Sekelas')
      // Only what is asked between the click and the finished PDF is counted, not the opening of
      // the page.
      const asked = await requestsOf(page, async () => {
        await page.getByRole('menuitem', { name: 'Bundel Lengkap' }).click()
        await page.getByText('Buka PDF').waitFor()
      })
      const students = howMany(asked, /rapor.detail/)
      // With few report cards, a file read once for each of them would hardly show.
      if (students < 30) throw new Error(`Only ${students} report cards were read.`)
      const once = [/sekolah.me/, /rapor.pengaturan/, /logo.cakrawala/, /logo.daerah/, /cambria\.ttf/, /cambria-bold/]
      // The highest of the six counts decides, so a single logo read twice gives 2 and misses the
      // goal.
      return Math.max(...once.map((such) => howMany(asked, such)))
    }),
  },
  {
    title: "Requests for single interns on the supervisor's desk",
    goal: 0,
    count: asUser('pembimbing', async (page) => {
      const open = (section: string) => load(page, `/dashboard?tab=pembimbing_pkl&subtab=${section}`)
      // Finds the list that the desk itself asks for, and repeats that request below to learn
      // which interns it shows.
      const list = (await open('ringkasan')).find((one) => one.startsWith('GET /api/hubin/penempatan?'))!
      const interns: { id: string; siswa_id: string }[] = await ask(page, list.slice('GET /api/'.length))
      if (interns.length < 2) throw new Error('The supervisor has too few interns.')
      // An intern can be asked for by the placement or by the student, so both ids are looked for.
      const ids = interns.flatMap(({ id, siswa_id }) => [id, siswa_id])
      const asked = []
      for (const section of supervisorSections) asked.push(...(await open(section)))
      // A request that names several interns counts once.
      return asked.filter((one) => ids.some((id) => one.includes(id))).length
    }),
  },
  // Last, for it changes the school.
  {
    title: 'Writes for the year transition of the whole school',
    goal: 1,
    count: asUser('admin', async (page) => {
      await prepareNextYear(page)
      await load(page, '/academic/transition')
      for (const step of ['Cakupan', 'Pemetaan Kelas', 'Pratinjau', 'Konfirmasi'])
        await press(page, `Lanjut ke ${step}`)
      // Both statements are confirmed before the transition is started.
      for (const vow of [/^Saya mengonfirmasi/, /^Saya memahami/]) await page.getByText(vow).click()
      const asked = await requestsOf(page, async () => {
        await press(page, 'Jalankan Kenaikan Kelas')
        await page.getByText(/^Kenaikan kelas selesai/).waitFor()
      })
      // Matches whatever does not begin with GET: a POST counts, a read does not.
      return howMany(asked, /^(?!GET)/)
    }),
  },
] satisfies Count[]
