/*
 * Tests the print desk with its parts: zoom steps, file names, page footers, readiness, printing
 * and the layout of cards. Plain functions are checked in tables, while the desk is rendered whole
 * and judged by which of its three ways out are enabled. Requests and pictures are made to fail or
 * wait, and the tests then follow the desk from blocked to ready. The wrapper gives them the
 * application's own query cache, into which a test can put data beforehand.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, renderHook, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, signIn } from '@tests/app'
import { withoutPictures } from '@tests/files'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { sanitizePdfFileName } from './fileName'
import { PrintDocumentSheet } from './PrintDocumentSheet'
import { pageSizes, PrintOverlay } from './PrintOverlay'
import { useDocumentRead, useLatestRead, useReadiness } from './readiness'
import { UniversalDocumentModal } from './UniversalDocument'
import { fitScale, zoomIn, zoomOut, zoomTo } from './zoom'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

/** Which of sending, saving and printing are offered. */
const offered = () =>
  ['Kirim WhatsApp', 'Unduh PDF (A4)', 'Cetak Dokumen'].filter(
    (name) => !screen.getByRole<HTMLButtonElement>('button', { name }).disabled,
  )
const isReady = () => waitFor(() => expect(offered()).toHaveLength(3))

// The step from 1.12 to 1.15 is passed over as too small, so zooming in gives 1.25. The wheel's
// 2.6 stops at 2.5, and fitting is held to 1.2 on the wide desk and 0.25 on the narrow one.
test.each([
  ['in from 1', zoomIn(1), 1.15],
  ['in from nearly a step', zoomIn(1.12), 1.25],
  ['in from the largest', zoomIn(2.5), 2.5],
  ['out from 0.3', zoomOut(0.3), 0.25],
  ['out from the smallest', zoomOut(0.25), 0.25],
  ['by the wheel beyond the largest', zoomTo(2.45 + 0.15), 2.5],
  ['to a desk as wide as its sheets', fitScale(818, 'portrait'), 1],
  ['to a wide desk', fitScale(1600, 'portrait'), 1.2],
  ['to a narrow desk', fitScale(150, 'landscape'), 0.25],
])('zooming %s', (_, scale, expected) => expect(scale).toBe(expected))

// An ending that is already there is replaced and not doubled, a name with nothing usable gets a
// stock one, and 100 letters are cut to 90 before the ending is added.
test.each([
  ['Jadwal Piket Guru - Ganjil', 'Jadwal_Piket_Guru_-_Ganjil.pdf'],
  ['Rekap: Kelas/X.PDF', 'Rekap_Kelas_X.pdf'],
  [' ?? ', 'Dokumen_Resmi.pdf'],
  ['a'.repeat(100), `${'a'.repeat(90)}.pdf`],
])('%s is saved as %s', (name, file) => expect(sanitizePdfFileName(name)).toBe(file))

// An empty object means no footer at all, so the query finds nothing and the text is undefined.
test.each([
  [{ pageNumber: 2, totalPages: 5 }, 'Halaman 2 dari 5'],
  [{ pageNumber: 2 }, 'Halaman 2'],
  [{ pageNumber: 2, pageLabel: 'Lampiran' }, 'Lampiran'],
  [{}, undefined],
])('a sheet with %j ends with %s', (props, words) => {
  const { container } = render(<PrintDocumentSheet {...props}>Isi</PrintDocumentSheet>)
  expect(container.querySelector('footer')?.textContent).toBe(words)
})

test('a desk whose reads are under way is not ready in its first picture either', () => {
  const canvas = { current: document.createElement('div') }
  const read = { isLoading: true, isError: false, refetch: () => {} }
  // Gathers the answer of each render, so one early true would show up beside the false.
  const seen = new Set<boolean>()
  renderHook(
    () => {
      useDocumentRead('Nilai', read)
      seen.add(useReadiness('desk', canvas).isReady)
    },
    { wrapper },
  )
  expect([...seen]).toEqual([false])
})

test('a document is printed at its true size, and the desk looks as before when that fails', async () => {
  await signIn()
  withoutPictures()
  const user = userEvent.setup()
  const canvas = () => document.getElementById('print-desk-canvas-area')!
  const seen: unknown[] = []
  // Notes how the desk looks in the midst of printing, then fails, so that the way back after an
  // error is covered, too.
  const onPrint = vi.fn<() => void>(() => {
    seen.push(canvas().style.zoom, document.body.className)
    throw new Error('Kertas habis')
  })
  render(
    <UniversalDocumentModal title="Surat" onClose={() => {}} onPrint={onPrint} allowLogoToggles>
      <PrintDocumentSheet>
        <PrintHeader />
      </PrintDocumentSheet>
    </UniversalDocumentModal>,
    { wrapper },
  )
  // Until then the print button is disabled, and a click on it would do nothing.
  await isReady()
  await user.click(screen.getByLabelText('Perbesar (+)'))
  const zoom = canvas().style.zoom
  await user.click(screen.getByText('Cetak Dokumen'))
  // No print dialog opens here, so the event that follows one is sent by hand.
  fireEvent(window, new Event('afterprint'))
  expect(seen).toEqual(['1', 'universal-document-printing'])
  expect([zoom, canvas().style.zoom, document.body.className]).toEqual(['1.15', '1.15', ''])

  // The letterhead follows the desk's own switches.
  await screen.findByAltText('Logo Kanan Sekolah')
  await user.click(screen.getByLabelText('Logo sekolah'))
  expect(screen.queryByAltText('Logo Kanan Sekolah')).toBeNull()
})

test('nobody prints under a letterhead that could not be read', async () => {
  await signIn()
  // Once for the session, which asks for the school, too, and twice for the letterhead.
  for (let attempt = 0; attempt < 3; attempt++) answerOnce('get', '/me/tenant', { status: 500 })
  render(
    <UniversalDocumentModal title="Surat" onClose={() => {}}>
      <PrintHeader />
    </UniversalDocumentModal>,
    { wrapper },
  )
  const alert = await screen.findByRole('alert')
  expect(offered()).toEqual([])
  // The failing answers are used up by now, so this attempt gets the school's name.
  await userEvent.click(within(alert).getByText('Coba lagi'))
  await screen.findByText(/^smk negeri 7 cakrawala/i)
  expect(screen.queryByRole('alert')).toBeNull()
})

test('a document waits for the latest data, and cannot go out without them', async () => {
  await signIn()
  // Each call of queryFn adds an entry that the test settles itself: 0 is the first read, 1 the
  // retry.
  const answers: { resolve: (text: string) => void; reject: (error: Error) => void }[] = []
  const queryFn = () => new Promise<string>((resolve, reject) => answers.push({ resolve, reject }))
  const queryKey = ['guru-mapel', 'decree'] as const
  // With a staleTime of 300,000 ms React Query would take this as fresh for five minutes and not
  // fetch. The desk must wait for a new answer all the same.
  cache.setQueryData(queryKey, 'What the page has shown since the morning')
  function Decree() {
    const rows = useLatestRead('Penugasan guru', { queryKey, queryFn, retry: false, staleTime: 300_000 })
    return (
      <UniversalDocumentModal title="SK" onClose={() => {}}>
        {rows.data}
      </UniversalDocumentModal>
    )
  }
  render(<Decree />, { wrapper })
  await screen.findByText('Menyiapkan dokumen...')
  expect(offered()).toEqual([])

  answers[0]!.reject(new Error('Putus'))
  await screen.findByText('Gagal dimuat: Penugasan guru.')
  expect([offered(), screen.queryByText('Lanjutkan tanpa ini')]).toEqual([[], null])
  await userEvent.click(screen.getByText('Coba lagi'))
  answers[1]!.resolve('Isi')
  await isReady()
})

test('signers that could not be read are left out only by the user’s word, and a signature is waited for', async () => {
  await signIn()
  // As long as this answers false, the signature counts as still on its way.
  const isLoaded = vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false)
  answerOnce('get', '/sekolah/me', { status: 403 })
  render(
    <UniversalDocumentModal title="Surat" onClose={() => {}}>
      <UniversalDocumentSignatures layout="single_kepsek" signerRight={{ signatureImage: 'https://ttd.test/a.png' }} />
    </UniversalDocumentModal>,
    { wrapper },
  )
  await screen.findByText('Gagal dimuat: Penanda tangan.')
  await userEvent.click(screen.getByText('Lanjutkan tanpa ini'))
  // With no request left open, the picture alone can be what holds the desk back.
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  expect(offered()).toEqual([])

  // Browsers count a broken picture as complete, so this comes before the error event.
  isLoaded.mockReturnValue(true)
  fireEvent.error(screen.getByAltText(/^TTD/))
  // Leaving out the signers was agreed before the picture failed; the new failure blocks the desk
  // again, and both are named.
  await screen.findByText('Gagal dimuat: Penanda tangan, Gambar.')
  expect(offered()).toEqual([])
  fireEvent.load(screen.getByAltText(/^TTD/))
  await isReady()
})

/**
 * With gaps of 2 mm the cards take 3 × 54 + 2 × 2 = 166 mm, so 34 mm remain at the right against
 * 10 at the left. Backs that were not mirrored by the paper's width would miss their fronts.
 */
const layout = {
  finalW: 210,
  finalH: 330,
  cols: 3,
  cardW: 54,
  cardH: 85.6,
  effectiveMarginLeft: 10,
  effectiveMarginTop: 5,
}

// RFID takes its measures from the card and passes over the layout's 210 by 330 mm, which the
// other papers fall back to.
test.each([
  ['RFID', 'landscape', 'size: 85.6mm 54mm landscape; size: 85.6mm 54mm;'],
  ['F4', 'portrait', 'size: F4 portrait; size: 210mm 330mm;'],
  ['Custom', 'portrait', 'size: auto portrait; size: 210mm 330mm;'],
] as const)('cards on %s, %s', (paperSize, orientation, sizes) => {
  expect(pageSizes({ paperSize, orientation, gapX: 0, gapY: 0 }, layout)).toBe(sizes)
})

test('the backs of cards stand behind their fronts', () => {
  const people = Array.from({ length: 7 }, (_, id) => ({ id: `${id}` }))
  const printConfig = { paperSize: 'A4', orientation: 'portrait', gapX: 2, gapY: 4 } as const
  const config = { show_back_side: true, back_rules: ' Satu \n\n Dua' }
  render(<PrintOverlay isPrinting pages={[people, people]} {...{ printLayout: layout, printConfig, config }} />, {
    wrapper,
  })
  // In the portal each page has a div with the fronts and then the backs, so two pages give four
  // sheets.
  const sheets = [...document.querySelectorAll<HTMLElement>('#print-card-overlay-portal > div > div')]
  const places = (sheet?: HTMLElement) => [...sheet!.children].map((card) => (card as HTMLElement).style.left)
  // Only the last sheet goes without a break, as no sheet follows it.
  expect(sheets.map((sheet) => sheet.style.breakAfter)).toEqual(['page', 'page', 'page', ''])
  expect(places(sheets[0])).toEqual(['10mm', '66mm', '122mm', '10mm', '66mm', '122mm', '10mm'])
  // On paper 210 mm wide, a card of 54 mm that stands 10 mm from the left edge has its back 10 mm from the right.
  expect(places(sheets[1])).toEqual(['146mm', '90mm', '34mm', '146mm', '90mm', '34mm', '146mm'])
  expect([...sheets[1]!.querySelectorAll('ul')[0]!.children].map((rule) => rule.textContent)).toEqual(['•Satu', '•Dua'])
})
