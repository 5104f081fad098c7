import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, requests, signIn } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { Toaster } from 'react-hot-toast'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import type { SuratKeluar } from '@/office/rules'

import { CetakBerkasTemplate } from './CetakBerkasTemplate'
import type { GenerationRequest, PdfGenerator } from './rules'

const documents = [
  { value: 'letter_summons', label: 'Surat Panggilan', requireClass: true },
  { value: 'calendar', label: 'Kalender' },
]

async function openCentre(generate: PdfGenerator) {
  await signIn('kesiswaan@sekolah.test')
  withoutPictures()
  showCentre(generate)
}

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
        <Toaster />
      </MemoryRouter>
    </QueryClientProvider>,
  )
}

const downloadButton = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' })
const isReady = () => waitFor(() => expect(downloadButton().disabled).toBe(false))

async function choose(user: ReturnType<typeof userEvent.setup>, placeholder: string, text: string) {
  await user.click(await screen.findByPlaceholderText(placeholder))
  await user.keyboard(text)
  await user.click(await screen.findByRole('option', { name: new RegExp(text) }))
}

test('a letter is entered in the register as it was drawn', async () => {
  const downloads = catchDownloads()
  const drawn: GenerationRequest[] = []
  const user = userEvent.setup()
  await openCentre(async (request) => {
    drawn.push(request)
    return new Blob(['%PDF'], { type: 'application/pdf' })
  })
  await screen.findByText('Pilih kelas untuk melihat pratinjau.')
  expect(downloadButton().disabled).toBe(true)

  await choose(user, 'Pilih kelas', 'XI PPLG 1')
  await choose(user, 'Pilih siswa', 'Muhammad Rizky Ramadhan')
  await user.type(screen.getByLabelText('Agenda'), 'Keterlambatan')
  await isReady()
  await user.click(downloadButton())

  expect(downloads.map(({ name }) => name)).toEqual(['kesiswaan_cetak_berkas_letter_summons.pdf'])
  const number = `800 / OUT / KESISWAAN / ${getTenantToday().slice(0, 4)}`
  const { eventDetails, selectedStudentId } = drawn.at(-1)!
  expect(eventDetails).toEqual({ agendaPertemuan: 'Keterlambatan', nomorSurat: number })
  await waitFor(() => expect(requests('post', '/correspondence/surat-keluar')).toHaveLength(1))
  expect(requests('post', '/correspondence/surat-keluar')[0]?.body).toEqual({
    nomor_surat: number,
    judul: 'Surat Panggilan Orang Tua: Keterlambatan',
    tujuan_surat: 'Orang Tua / Wali Siswa',
    tanggal_surat: getTenantToday(),
    isi_ringkas: 'Digenerasikan dari modul Cetak Berkas (kesiswaan). Agenda: Keterlambatan',
    kategori_surat: 'Panggilan',
    siswa_id: selectedStudentId,
  })
})

test('a letter enters the register once, printed or downloaded, now or after a reload; another enters, too', async () => {
  catchDownloads()
  const user = userEvent.setup()
  const entries = () => requests('post', '/correspondence/surat-keluar').map(({ body }) => (body as SuratKeluar).judul)
  async function write(agenda: string) {
    await user.clear(screen.getByLabelText('Agenda'))
    await user.type(screen.getByLabelText('Agenda'), agenda)
    await isReady()
  }
  async function begin(open: (generate: PdfGenerator) => unknown) {
    await open(async () => new Blob(['%PDF']))
    await choose(user, 'Pilih kelas', 'XI PPLG 1')
    await choose(user, 'Pilih siswa', 'Muhammad Rizky Ramadhan')
    await write('Bolos')
  }
  Object.defineProperty(navigator, 'pdfViewerEnabled', { configurable: true, value: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'pdfViewerEnabled'))
  await begin(openCentre)
  const print = vi.spyOn(document.querySelector('iframe')!.contentWindow!, 'print').mockImplementation(() => {})
  answerOnce('post', '/correspondence/surat-keluar', { status: 500 })
  await user.click(screen.getByRole('button', { name: 'Cetak' }))
  await screen.findByText(/Surat belum tercatat di agenda/)
  expect(print).toHaveBeenCalledOnce()
  await user.dblClick(downloadButton())
  await waitFor(() => expect(entries()).toHaveLength(2))

  cleanup()
  await begin(showCentre)
  await user.click(downloadButton())
  await write('Seragam')
  await user.click(downloadButton())
  await waitFor(() => expect(entries().at(-1)).toContain('Seragam'))
  // The first attempt was refused.
  expect(entries().map((title) => title.split(': ')[1])).toEqual(['Bolos', 'Bolos', 'Seragam'])
})

test('a document that was overtaken is dropped, and none can be saved while the next one is made', async () => {
  const downloads = catchDownloads()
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
  finish.letter_summons!()
  await screen.findByText(/Menyusun dokumen/)
  expect(downloadButton().disabled).toBe(true)

  finish.calendar!()
  await isReady()
  await user.click(downloadButton())
  expect(downloads.map(({ name }) => name)).toEqual(['Kalender Akademik Sekolah.pdf'])
  expect(await downloads[0]?.file.text()).toBe('calendar')
  expect(requests('post')).toEqual([])
})

test('a gap in the school’s data is named above the document, and filled with the next try', async () => {
  const user = userEvent.setup()
  catchDownloads()
  await openCentre(async () => new Blob(['%PDF']))
  answerOnce('get', '/academic/prep-checklist', { status: 403, body: { message: 'Akses ditolak' } })
  await user.selectOptions(await screen.findByLabelText('Jenis Dokumen'), 'Kalender')
  const gap = await screen.findByText(/Gagal dimuat: tahun pelajaran aktif/)
  await user.click(screen.getByRole('button', { name: 'Coba lagi' }))
  await waitFor(() => expect(gap.isConnected).toBe(false))
})
