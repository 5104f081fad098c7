/*
 * Plays a user at the print centre, from the choices to the saved or printed file, with a
 * generator that each test supplies. Most generators record the requests they get, so a test can
 * compare what was chosen, what was drawn and what was posted to the register of letters. The
 * helpers `openCentre`, `choose` and `isReady` carry the common steps: sign in and render, pick
 * from a searchable list, wait until a document can be saved. All tests render with the
 * application's own query cache, so data read or changed through the APIs meets the same cache as
 * the page.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, hearColleagues, requests, signIn } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'

import { waliKelas } from '@/academic/classes/rules'
import { strukturApi } from '@/academic/organisation/api'
import { cache } from '@/core/cache'
import { Failure } from '@/core/request'
import { SocketService } from '@/core/socket'
import { getTenantToday } from '@/core/time'
import { siswaApi } from '@/students/api'
import { Toasts } from '@/ui/feedback/Toasts'

import { CetakBerkasTemplate } from './CetakBerkasTemplate'
import { chosenClasses, type GenerationRequest, type PdfGenerator } from './rules'

/**
 * One document waits for a class and the other doesn't, so choosing 'Kalender' brings a preview
 * without any further choice.
 */
const documents = [
  { value: 'letter_summons', label: 'Surat Panggilan', requireClass: true },
  { value: 'calendar', label: 'Kalender' },
]

async function openCentre(generate: PdfGenerator) {
  await signIn('kesiswaan@sekolah.test')
  withoutPictures()
  showCentre(generate)
}

/**
 * Signs nobody in, so a test can call it with a session of its own, or a second time after
 * `cleanup`. The toasts are rendered too, because several tests wait for messages.
 */
function showCentre(generate: PdfGenerator) {
  render(
    <QueryClientProvider client={cache}>
      <MemoryRouter>
        <CetakBerkasTemplate
          module="kesiswaan"
          title="Cetak Berkas Kesiswaan"
          description=""
          breadcrumbs={[]}
          instruction={{ title: '', description: '', items: [] }}
          docOptions={documents}
          defaultPrintType="letter_summons"
          pdfGenerator={generate}
        />
        <Toasts />
      </MemoryRouter>
    </QueryClientProvider>,
  )
}

/**
 * Looked up anew at each call, so a test never holds on to a button that has been replaced.
 */
const downloadButton = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' })
/**
 * The button is disabled while there is nothing to save; that it opens is the sign that a document
 * has been made.
 */
const isReady = () => waitFor(() => expect(downloadButton().disabled).toBe(false))

/**
 * The text is typed into the list and then used as a regular expression for the option's name, so
 * part of a name is enough, but signs such as brackets or dots would act as a pattern.
 */
async function choose(user: ReturnType<typeof userEvent.setup>, placeholder: string, text: string) {
  await user.click(await screen.findByPlaceholderText(placeholder))
  await user.keyboard(text)
  await user.click(await screen.findByRole('option', { name: new RegExp(text) }))
}

const register = '/correspondence/surat-keluar'
const blank = async () => new Blob(['%PDF'], { type: 'application/pdf' })

test('a letter leaves under the number that the register gives it, and says what the register says', async () => {
  const downloads = catchDownloads()
  // Each request in the order of drawing; the tests read the last one as the present state.
  const drawn: GenerationRequest[] = []
  const user = userEvent.setup()
  await openCentre(async (request) => {
    drawn.push(request)
    return blank()
  })
  await screen.findByText('Pilih kelas untuk melihat pratinjau.')
  // Without a class there is nothing to save yet.
  expect(downloadButton().disabled).toBe(true)

  await choose(user, 'Pilih kelas', 'XI PPLG 1')
  await choose(user, 'Pilih siswa', 'Muhammad Rizky Ramadhan')
  await user.type(screen.getByLabelText('Agenda'), 'Keterlambatan')
  await isReady()
  // `toMatch` with a string looks for it anywhere in the number. Until the register has answered,
  // dots hold the place of the serial number.
  expect(drawn.at(-1)!.eventDetails.nomorSurat).toMatch('800 / ..... / KESISWAAN')
  await user.click(downloadButton())
  // Takes what stands between 'nomor ' and the last full stop of the message: from 'nomor 800 /
  // 001 / KESISWAAN / 2025.' it would keep '800 / 001 / KESISWAAN / 2025'. If nothing matches, the
  // number is empty and the next check fails.
  const [, number = ''] = /nomor (.*)\./.exec((await screen.findByText(/^Tercatat di agenda/)).textContent) ?? []

  expect(number).toMatch(/^800 \/ \d{3} \/ KESISWAAN \/ \d{4}$/)
  expect(downloads.map(({ name }) => name)).toEqual(['kesiswaan_cetak_berkas_letter_summons.pdf'])
  const { selectedStudentId, letterNumbers } = drawn.at(-1)!
  // The numbers are kept by class id, and the document drawn last must carry the one from the
  // message.
  expect(letterNumbers).toEqual({ 'xi-pplg-1': number })
  // The number is sent with 'OUT' in the place of the serial number. The three digits seen above
  // are therefore the register's and not the page's.
  expect(requests('post', register).map(({ body }) => body)).toEqual([
    {
      nomor_surat: `800 / OUT / KESISWAAN / ${getTenantToday().slice(0, 4)}`,
      judul: 'Surat Panggilan Orang Tua: Keterlambatan',
      tujuan_surat: 'Orang Tua / Wali Siswa',
      tanggal_surat: getTenantToday(),
      isi_ringkas: 'Digenerasikan dari modul Cetak Berkas (kesiswaan). Agenda: Keterlambatan',
      kategori_surat: 'Panggilan',
      siswa_id: selectedStudentId,
    },
  ])

  // The student belongs to the class that was left.
  await choose(user, 'Pilih kelas', 'X AKL 1')
  // Both fields are checked in one request: a new class with the former student still in it would
  // not pass.
  await waitFor(() => expect(drawn.at(-1)).toMatchObject({ selectedClassId: 'x-akl-1', selectedStudentId: '' }))
})

test('a letter that lies open while others are at work has its new signers, and names the student anew', async () => {
  const principals: unknown[] = []
  const names: unknown[] = []
  const homeroomTeachers: unknown[] = []
  const chosenStudents: string[] = []
  await signIn()
  withoutPictures()
  void SocketService.connect()
  // The connection is closed even if a check fails, so that it doesn't last into the next test.
  onTestFinished(SocketService.disconnect)
  showCentre(async ({ sekolah, classes, students, selectedStudentId }) => {
    chosenStudents.push(selectedStudentId)
    principals.push(sekolah?.kepala_sekolah)
    homeroomTeachers.push(waliKelas(classes.find(({ id }) => id === 'xi-pplg-1')!))
    names.push(students[0]?.nama_siswa)
    return blank()
  })
  await choose(userEvent.setup(), 'Pilih kelas', 'XI PPLG 1')
  await isReady()
  await hearColleagues()
  const { KEPALA_SEKOLAH: [post] = [], WALIKELAS: homerooms = [] } = await strukturApi.getStrukturOrganisasiTree()
  await strukturApi.assignGuruToUnit(post!.id, { guru_id: 'guru-guru', start_date: getTenantToday() })
  await waitFor(() => expect(principals.at(-1)).toBe('Budi Santoso, S.Pd.'))
  // The first request still had the former principal, which proves that the name changed while the
  // letter lay open.
  expect(principals[0]).toBe('Dr. H. Bambang Sutrisno, M.Pd.')

  // The organisation tree lists a post for each homeroom, so the right one is found by its class.
  const homeroom = homerooms.find(({ kelas_id }) => kelas_id === 'xi-pplg-1')!
  await strukturApi.assignGuruToUnit(homeroom.id, { guru_id: 'guru-guru', start_date: getTenantToday() })
  await waitFor(() => expect(homeroomTeachers.at(-1)).toBe('Budi Santoso, S.Pd.'))

  const [student] = await siswaApi.getAll({ kelas_id: 'xi-pplg-1' })
  await siswaApi.update(student!.id, { nama_siswa: 'Aaliyah Terkoreksi' })
  await waitFor(() => expect(names.at(-1)).toBe('Aaliyah Terkoreksi'))

  // Who has moved to another class is no longer named: the letter would be blank, and still be entered as his.
  await choose(userEvent.setup(), 'Pilih siswa', 'Aaliyah Terkoreksi')
  // The choice must have reached a request before the student is moved. Otherwise the empty id
  // that is awaited at the end could be the one from before the choice.
  await waitFor(() => expect(chosenStudents.at(-1)).toBe(student!.id))
  await siswaApi.update(student!.id, { kelas_id: 'xi-akl-1' })
  await waitFor(() => expect(chosenStudents.at(-1)).toBe(''))
})

test("each class's letter has a number of its own, which no repetition changes, and none leaves without", async () => {
  const downloads = catchDownloads()
  const drawn: GenerationRequest[] = []
  const user = userEvent.setup()
  const generate: PdfGenerator = async (request) => {
    drawn.push(request)
    return blank()
  }
  // The numbers of the document drawn last, or an empty list if it has none.
  const numbers = () => Object.values(drawn.at(-1)!.letterNumbers ?? {})
  // Makes the same choices in either opening, so that the second round asks for the very same
  // letters as the first.
  async function begin(open: (generate: PdfGenerator) => unknown) {
    await open(generate)
    await choose(user, 'Pilih kelas', 'CETAK TINGKAT 11')
    await user.type(screen.getByLabelText('Agenda'), 'Bolos')
    await isReady()
  }
  // An own property covers the one that the browser object inherits. It is configurable so that
  // deleting it afterwards brings the inherited one back.
  Object.defineProperty(navigator, 'pdfViewerEnabled', { configurable: true, value: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'pdfViewerEnabled'))
  await begin(openCentre)
  const print = vi.fn<() => void>()
  vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue({ print } as unknown as Window)
  let files = 0
  // Each file gets an address of its own, `blob:0`, `blob:1` and so on, as in a browser.
  URL.createObjectURL = () => `blob:${files++}`
  const frame = () => document.querySelector('iframe')!
  const firstFrame = frame()
  // Only the next post is refused; the second click on 'Cetak' meets the register as usual.
  answerOnce('post', register, { status: 500 })
  await user.click(screen.getByRole('button', { name: 'Cetak' }))
  await screen.findByText(/Surat belum tercatat di agenda surat keluar, jadi belum dicetak/)
  // The frame's load event is fired by hand. A print that was merely waiting for it would show up
  // in the next check.
  fireEvent.load(frame())
  expect(print).not.toHaveBeenCalled()

  await user.click(screen.getByRole('button', { name: 'Cetak' }))
  await screen.findByText(/^Tercatat di agenda/)
  fireEvent.load(frame())
  expect(print).toHaveBeenCalledOnce()
  // Another document in the same frame is one more step back.
  expect(frame()).not.toBe(firstFrame)
  const first = numbers()
  // A set drops duplicates, so its size equals the number of classes in the grade only if no two
  // letters share a number.
  expect(new Set(first).size).toBe(chosenClasses(drawn[0]!.classes, 'all_tingkat_11').length)
  // Two clicks in quick succession must not enter the letters again; the count of posts at the end
  // of the test would show it.
  await user.dblClick(downloadButton())
  await waitFor(() => expect(downloads).not.toEqual([]))

  // Takes the page away and its state with it. What makes the numbers come back in the second
  // round must therefore lie outside the component.
  cleanup()
  await begin(showCentre)
  const { eventDetails } = drawn.at(-1)!
  await user.type(screen.getByLabelText('Waktu'), '9')
  // A field that was filled and emptied again must leave the same details as one never touched.
  // `toEqual` passes over keys that are undefined, but it would not pass over an empty string.
  await user.clear(screen.getByLabelText('Waktu'))
  await isReady()
  expect(drawn.at(-1)!.eventDetails).toEqual(eventDetails)
  await user.click(downloadButton())
  await screen.findByText(/^Tercatat di agenda/)
  expect(numbers()).toEqual(first)
  // The very first was refused.
  expect(requests('post', register)).toHaveLength(first.length + 1)
})

test('an office that may not enter letters still prints them, for the clerks to number', async () => {
  const downloads = catchDownloads()
  const user = userEvent.setup()
  await openCentre(blank)
  await choose(user, 'Pilih kelas', 'XI PPLG 1')
  await isReady()
  // A refusal for want of permission doesn't hold the letter back, unlike the server error in the
  // test before: the file is still saved, with a message to the user.
  answerOnce('post', register, { status: 403, body: { success: false, message: 'Akses ditolak' } })
  await user.click(downloadButton())
  await screen.findByText(/Sampaikan ke Tata Usaha/)
  await waitFor(() => expect(downloads).toHaveLength(1))
})

test('on a new day the document is made anew: a letter left open over the new year has no number of the old one', async () => {
  const downloads = catchDownloads()
  const user = userEvent.setup()
  await openCentre(blank)
  await choose(user, 'Pilih kelas', 'XI PPLG 1')
  await isReady()
  // Only `Date` is replaced. The timers stay real, because `waitFor` and the page go on needing
  // them.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  // Eight in the morning of 4 January in the following year, whatever year the test runs in.
  vi.setSystemTime(`${Number(getTenantToday().slice(0, 4)) + 1}-01-04T08:00+07:00`)
  fireEvent(document, new Event('visibilitychange'))
  // The button has to close first. Waiting for readiness alone could be satisfied by the document
  // of the old day.
  await waitFor(() => expect(downloadButton().disabled).toBe(true))
  await isReady()
  await user.click(downloadButton())
  await waitFor(() => expect(downloads).toHaveLength(1))
  expect(requests('post', register)[0]!.body).toMatchObject({ nomor_surat: expect.stringContaining(' / OUT / ') })
})

test('a correction made at another desk stands in the document that is printed after it', async () => {
  const downloads = catchDownloads()
  const user = userEvent.setup()
  // The generator reads this variable at each call, and the loop below assigns to it directly, so
  // each round changes what the next document is made from.
  let records = 'first'
  await openCentre(async () => {
    if (records === 'unreadable') throw new Failure('Rekap gagal dimuat.')
    return new Blob([records])
  })
  await user.selectOptions(await screen.findByLabelText('Jenis Dokumen'), 'Kalender')
  await isReady()
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  for (records of ['corrected', 'unreadable']) {
    // Two minutes pass before each click, so the document on screen is no longer fresh when it is
    // asked for.
    vi.setSystemTime(Date.now() + 120_000)
    await user.click(downloadButton())
    await isReady()
  }
  await screen.findByText(/belum diperbarui dengan data terbaru. Rekap gagal dimuat/)
  // The first click saves the corrected document, not the one that was on screen. In the second
  // round the records can't be read, so the last good document is saved again and the message says
  // so.
  expect(await Promise.all(downloads.map(({ file }) => file.text()))).toEqual(['corrected', 'corrected'])
})

test('a document that was overtaken is dropped, and none can be saved while the next one is made', async () => {
  const downloads = catchDownloads()
  // Holds the way to finish each document by its type, so the test decides which one is done
  // first.
  const finish: Record<string, () => void> = {}
  const user = userEvent.setup()
  await openCentre(
    ({ selectedPrintType }) =>
      new Promise((resolve) => {
        finish[selectedPrintType] = () => resolve(new Blob([selectedPrintType]))
      }),
  )
  await choose(user, 'Pilih kelas', 'XI PPLG 1')
  await waitFor(() => expect(finish.letter_summons).toBeDefined())
  await user.selectOptions(screen.getByLabelText('Jenis Dokumen'), 'Kalender')
  await waitFor(() => expect(finish.calendar).toBeDefined())
  // The letter is finished only after the calendar was asked for. Its arrival must neither end the
  // waiting nor open the button.
  finish.letter_summons!()
  await screen.findByText(/Menyusun dokumen/)
  expect(downloadButton().disabled).toBe(true)

  finish.calendar!()
  await isReady()
  await user.click(downloadButton())
  expect(downloads.map(({ name }) => name)).toEqual(['Kalender Akademik Sekolah.pdf'])
  // The content is the name of the type it was made for, which shows that the file is not the
  // overtaken letter.
  expect(await downloads[0]?.file.text()).toBe('calendar')
  // A calendar is no letter, so nothing at all may have been posted.
  expect(requests('post')).toEqual([])
})

test('a gap in the school’s data is named above the document, and filled with the next try', async () => {
  const user = userEvent.setup()
  catchDownloads()
  await openCentre(async () => new Blob(['%PDF']))
  // The answer is given once, so the retry reads the real structure and the notice can go.
  answerOnce('get', '/academic/struktur-organisasi', { status: 403, body: { message: 'Akses ditolak' } })
  await user.selectOptions(await screen.findByLabelText('Jenis Dokumen'), 'Kalender')
  const gap = await screen.findByText(/Gagal dimuat: struktur organisasi/)
  await user.click(screen.getByRole('button', { name: 'Coba lagi' }))
  // The very element found before must have left the page.
  await waitFor(() => expect(gap.isConnected).toBe(false))
})
