/*
 * Drives the panels for personal papers through their rendered interface and checks two plain
 * helpers directly. Each rendered test signs in first, mounts its part on the app's shared query
 * cache, and finds things by label, role or text. answerOnce replaces a single reply, so a second
 * try at the same path goes through; requests gives back what was sent there. The steps of the
 * first test build on one another: the paper uploaded early is the one later opened, asked for
 * again and deleted.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { Toasts } from '@/ui/feedback/Toasts'

import { getMemberDocumentUrl, memberDocsApi } from './api'
import GuruDocsPanel from './GuruDocsPanel'
import { fileProblem } from './rules'
import SelfMemberDocsSection from './SelfMemberDocsSection'

/**
 * Failures and successes are looked up as text on the screen, so Toasts is mounted beside the
 * part. Deleting asks its question first, which needs ConfirmProvider around it.
 */
const show = (screenPart: ReactNode) =>
  render(
    <QueryClientProvider client={cache}>
      <ConfirmProvider>{screenPart}</ConfirmProvider>
      <Toasts />
    </QueryClientProvider>,
  )

/**
 * Four bytes are enough, because fileProblem looks at the declared type and the size and not at
 * the content.
 */
const png = (name: string) => new File([Uint8Array.of(0x89, 0x50, 0x4e, 0x47)], name, { type: 'image/png' })
const path = '/academic/guru/guru-001/documents'

test("a teacher's paper is refused, uploaded, looked at, asked for again and deleted", async () => {
  // By default user-event drops files that an input's accept attribute rules out. The GIF would
  // then never reach the check whose message is expected below.
  const user = userEvent.setup({ applyAccept: false })
  await signIn()
  show(<GuruDocsPanel guruId="guru-001" guruName="Eka Yulianti" />)

  await user.upload(await screen.findByLabelText('Berkas KTP'), new File(['GIF89a'], 'ktp.gif', { type: 'image/gif' }))
  await screen.findByText('Format tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.')
  // The type is refused in the browser, before any request is made.
  expect(requests('post', path)).toEqual([])

  // 422 is below 500, so only the word "storage" in the message makes storageOutage treat this as
  // an outage.
  answerOnce('post', path, { status: 422, body: { message: 'storage unreachable' } })
  await user.upload(screen.getByLabelText('Berkas KTP'), png('ktp.png'))
  await screen.findByText(/^Layanan Penyimpanan File/)

  // Only the last extension is cut off: sk.yayasan.png becomes "sk.yayasan", and the owner's name
  // follows it in the title.
  await user.upload(screen.getByLabelText('Berkas SK Kepegawaian'), png('sk.yayasan.png'))
  const paper = await screen.findByRole('button', { name: /^sk.yayasan - Eka Yulianti/ })
  screen.getByText('1 berkas terupload')

  await user.click(paper)
  const title = 'SK Kepegawaian - sk.yayasan - Eka Yulianti'
  expect((await screen.findByAltText(title)).getAttribute('src')).toBe('blob:file')

  // The id is not known from the upload, so the list is read to build the rescan path.
  const [stored] = await memberDocsApi.list({ kind: 'GURU', id: 'guru-001' })
  const rescan = `${path}/${stored!.id}/rescan-request`
  // A request that fails must leave the dialog open with the typed text still in it. The next try
  // clears that text, which makes the standard message go out instead.
  answerOnce('post', rescan, { body: { message: 'WhatsApp sekolah terputus' } })
  await user.click(screen.getByRole('button', { name: 'Minta Rescan' }))
  await user.type(screen.getByRole('textbox'), 'Buram')
  await user.click(screen.getByRole('button', { name: /Kirim WA/ }))
  await screen.findByText('WhatsApp sekolah terputus')
  expect((screen.getByRole('textbox') as HTMLTextAreaElement).value).toBe('Buram')
  await user.clear(screen.getByRole('textbox'))
  await user.click(screen.getByRole('button', { name: /Kirim WA/ }))
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull())
  // The failed request is recorded too, hence two bodies in the order they were sent.
  expect(requests('post', rescan).map(({ body }) => body)).toEqual([
    { message: 'Buram' },
    {
      message: `Yth. Eka Yulianti, dokumen "${title}" yang diupload tidak dapat terbaca dengan jelas. Mohon scan ulang dan upload kembali. Terima kasih.`,
    },
  ])

  await user.click(screen.getByRole('button', { name: `Hapus ${title}` }))
  const question = within(await screen.findByRole('alertdialog'))
  question.getByText(`Hapus berkas "${title}"? Tindakan ini tidak dapat dibatalkan.`)
  await user.click(question.getByRole('button', { name: 'Hapus' }))
  await screen.findByText('Belum ada berkas dipilih')
  await screen.findByText('0 berkas terupload')
})

test('who may only look finds nothing to change', async () => {
  await signIn()
  show(<GuruDocsPanel guruId="guru-001" canManage={false} />)
  await screen.findAllByText('✕ Belum diunggah')
  // The wait above matters: before the rows are drawn an empty list of buttons would prove
  // nothing.
  expect(screen.queryAllByRole('button')).toEqual([])
})

test('a failed upload leaves the form as it was', async () => {
  const user = userEvent.setup()
  await signIn('siswa@sekolah.test')
  // The session is filled by signIn, so the id can be read only after it.
  const id = useAuthStore.getState().user!.siswa_id!
  show(<SelfMemberDocsSection entityType="SISWA" entityId={id} />)
  await user.click(await screen.findByRole('button', { name: 'Unggah Berkas' }))

  // The button that opens the form has the same name as the one that sends it, so it is looked up
  // afresh at every click.
  const submit = () => user.click(screen.getByRole('button', { name: 'Unggah Berkas' }))
  await submit()
  screen.getByText('Pilih file berkas yang akan diunggah.')
  await user.upload(screen.getByLabelText('Berkas untuk diunggah'), png('kk.png'))
  await user.type(screen.getByLabelText('Judul Berkas'), 'KK baru')
  // Only this one reply fails. The later submit succeeds without choosing the file or typing the
  // title again, which shows that both were kept.
  answerOnce('post', `/academic/siswa/${id}/documents`, { status: 500 })
  await submit()
  await screen.findByText('Gagal mengunggah berkas.')
  screen.getByText(/^kk.png/)
  expect(screen.getByLabelText<HTMLInputElement>('Judul Berkas').value).toBe('KK baru')
  await submit()
  await screen.findByText('Berkas berhasil diunggah!')
  await screen.findByRole('button', { name: 'Lihat KK baru' })
})

test('ids cannot lead a request elsewhere, and no token stands in an address', () => {
  localStorage.setItem('access_token', 'rahasia')
  // Slashes and the question mark are escaped, so "../siswa/1" stays one path segment. The exact
  // comparison also rules out the stored token anywhere in the address.
  expect(getMemberDocumentUrl('GURU', '../siswa/1', 'a?b')).toBe(
    `${location.origin}/api/academic/guru/..%2Fsiswa%2F1/documents/a%3Fb/download`,
  )
  localStorage.removeItem('access_token')
})

// 10 × 1024 × 1024 is 10,485,760 bytes, which still passes; one byte more is refused. The Word
// file is tiny and fails on its type, which is tested before the size.
test.each([
  ['application/pdf', 10_485_760, undefined],
  ['application/pdf', 10_485_761, 'Ukuran file terlalu besar (maks. 10 MB).'],
  ['application/msword', 1, 'Format tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.'],
])('a file of type %s with %d bytes', (type, size, problem) => {
  expect(fileProblem({ type, size })).toBe(problem)
})
