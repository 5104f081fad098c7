/*
 * Plays through the organisation chart page in the running app as a user would, and checks both
 * what the screen shows and what was sent. `assign` goes from a post's card through its dialog to
 * the submit button, `answerOnce` prepares a single answer for one address beforehand, and
 * `requests` reads back the calls made to it. Two tests go past the page and call `strukturApi`
 * directly, one for the state after an assignment and one for paging. The clock is fixed for dates
 * only, so timers and delayed answers still run.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { beforeEach, expect, test, vi } from 'vitest'

import { resolveSigners } from '@/print/signers/useDocumentSigners'

import { strukturApi } from './api'

const path = '/academic/struktur-organisasi'
const user = userEvent.setup()

/** The card of a post, by its title. */
const post = async (title: string) => (await screen.findByText(title, { selector: 'button span' })).closest('button')!

/**
 * Ends with the click on the submit button and does not wait for the outcome, so each caller has
 * to await a message or the changed card itself. The name goes into a pattern unescaped and must
 * be how the option's text begins, with "NIP" somewhere after it.
 */
async function assign(title: string, name: string) {
  await user.click(await post(title))
  const people = await screen.findByLabelText(/^Guru atau Staf/)
  await user.clear(people)
  await user.type(people, name)
  await user.click(await screen.findByText(new RegExp(`^${name}.*NIP`)))
  await user.click(screen.getByText('Tugaskan'))
}

// At one in the morning it is still yesterday in Greenwich.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T01:00:00+07:00') }))

test('a vacant post is filled, another one is handed over, and a refusal loses nothing', async () => {
  await openApp(path)
  // Holds for one call only: the first submission is refused, and the second click on the same
  // button gets through with what the dialog still holds.
  answerOnce('post', `${path}/kurikulum/guru`, { body: { message: 'Guru sudah menjabat.' } })
  await assign('Staf Asesmen', 'Maya Sari Dewi')
  await screen.findByText('Guru sudah menjabat.')
  // The chart's next reading takes a second, which leaves the old chart on screen long enough to
  // open another post before the new one arrives.
  answerOnce('get', `${path}/tree`, { delay: 1000 })
  await user.click(screen.getByText('Tugaskan'))
  await screen.findByText('Penugasan berhasil diperbarui')
  // Whoever fills one post after the other does not wait for the chart.
  await user.click(await post('Waka Bidang Kurikulum'))
  // The card is looked up anew at every attempt, and `getByText` throws until the name is in it,
  // which is what makes `waitFor` try again.
  await waitFor(async () => within(await post('Staf Asesmen')).getByText('Maya Sari Dewi, S.Kom.'))
  await user.click(within(screen.getByRole('dialog')).getByText('Batal'))
  // Index 0 is the refused call, index 1 the repeated one. The start date is the local day: 01:00
  // at +07:00 is 18:00 UTC on 4 October, so a date cut from the UTC time would read 2026-10-04.
  expect(requests('post', `${path}/kurikulum/guru`)[1]!.body).toMatchObject({
    guru_id: 'guru-pembimbing',
    start_date: '2026-10-05',
    is_leader: false,
    assignment_flag: 'ASESMEN',
    tahun_pelajaran_id: expect.any(String),
  })

  await assign('Waka Bidang Kurikulum', 'Budi Santoso')
  await waitFor(async () => within(await post('Waka Bidang Kurikulum')).getByText('Budi Santoso, S.Pd.'))
  expect(screen.queryByText(/^Dewi Anggraini/)).toBeNull()
  // Handing a post over takes the one assignment call; the former holder is not removed by a
  // request of his own.
  expect(requests('delete')).toEqual([])

  await user.click(await post('Waka Bidang Kurikulum'))
  await user.click(await screen.findByText('Hapus'))
  await screen.findByText(/menghapus "Budi Santoso, S.Pd." dari jabatan ini/)
  await user.click(screen.getByText('Ya, Hapus'))
  await waitFor(async () => within(await post('Waka Bidang Kurikulum')).getByText('+ Klik Isi Slot'))
})

test('documents are signed by whoever was made principal', async () => {
  await openApp(path)
  await assign('Kepala Sekolah', 'Budi Santoso')
  await screen.findByText('Penugasan berhasil diperbarui')
  // Reads the tree afresh instead of looking at the page, so the signer comes from what the
  // assignment left behind.
  const { kepsek } = resolveSigners({ tree: await strukturApi.getStrukturOrganisasiTree() })
  expect(kepsek).toMatchObject({ personName: 'Budi Santoso, S.Pd.', nip: '198703152011011004' })

  await user.click(screen.getByText('Cetak Bagan'))
  await user.click(await screen.findByText('Bidang Kurikulum'))
  // Searches inside the dialog, since the same name also stands on the chart behind it.
  const chart = within(await screen.findByRole('dialog', { name: 'Struktur Organisasi Bidang Kurikulum' }))
  await waitFor(() => expect(chart.getAllByText('Budi Santoso, S.Pd.').length).toBeGreaterThan(0))
})

test('class officers are students, one of whom makes way for another; attendance officers are teachers', async () => {
  await openApp(`${path}?tab=PETUGAS_KELAS`)
  // Both cards bear the class name as their title, so only their order tells them apart: officers
  // first, attendance second.
  const [officers, attendance] = (await screen.findAllByText('XI PPLG 1')).map((title) => title.closest('button')!)
  const before = officers!.lastChild!.textContent!
  await user.click(officers!)
  const students = await screen.findByLabelText(/^Siswa/)
  // The field must show the present holder before it is cleared, or the clearing would act on a
  // field that is still loading.
  await waitFor(() => expect((students as HTMLInputElement).value).toContain(before))
  await user.clear(students)
  const others = (await screen.findAllByRole('option')).filter(({ textContent }) => !textContent!.includes(before))
  // `every` is also true of an empty list; the click on `others[0]` below is what fails when
  // nobody else is offered.
  expect(others.every(({ textContent }) => textContent!.includes('[XI PPLG 1]'))).toBe(true)
  await user.click(others[0]!)
  await user.click(screen.getByText('Tugaskan'))
  await waitFor(() => expect(screen.queryByText(before)).toBeNull())
  expect(Object.keys(requests('post')[0]!.body as object)).toContain('siswa_id')

  await user.click(attendance!)
  await user.type(await screen.findByLabelText(/^Guru atau Staf/), 'Slamet')
  await user.click(await screen.findByText('Slamet Riyadi'))
  await user.click(screen.getByText('Tugaskan'))
  await screen.findByText('Slamet Riyadi')
  expect(requests('post')[1]!.body).toMatchObject({ guru_id: 'guru-gerbang' })
})

test('posts beyond the first page are read as well', async () => {
  await signIn()
  // Two answers are queued for the same address. Each reports a total of 2 at 1 per page, so the
  // reader has to ask a second time to get "b".
  for (const id of ['a', 'b']) {
    answerOnce('get', path, { body: { success: true, data: [{ id }], pagination: { total: 2, limit: 1 } } })
  }
  expect((await strukturApi.getStrukturOrganisasi()).map(({ id }) => id)).toEqual(['a', 'b'])
})

test('teachers without the right see no chart', async () => {
  await openApp(path, 'guru@sekolah.test')
  await screen.findByText('Anda tidak memiliki izin untuk mengakses halaman Struktur Organisasi.')
  expect(requests('get', `${path}/tree`)).toEqual([])
})
