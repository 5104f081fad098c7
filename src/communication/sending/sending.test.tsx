/*
 * Checks the sending rules on their own first, then both dialogs through the screen with a
 * signed-in user. The dialog tests press buttons by their labels and compare the recorded
 * requests, so they cover the way from the form to the server. `answerOnce` replaces a single
 * answer; the requests after it get the usual one, which lets a test fail once and then succeed.
 */
import { screen } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads } from '@tests/files'
import { fillIn, press } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { collectRecipients, formatPdfSize, textChatLink, typedRecipient } from './rules'
import SendDocumentWaModal from './SendDocumentWaModal'
import UniversalSendWaModal from './UniversalSendWaModal'

// Numbers are compared by their bare digits: hyphens make no difference, but a leading 0 and a
// leading 62 do. Eight digits are too few, and the chosen recipient is still returned beside the
// problem.
test.each([
  ['62812-3456-789', ['628123456789'], undefined],
  ['08123456789', ['628123456789', '08123456789'], undefined],
  ['08123456', ['628123456789'], 'Nomor WhatsApp manual minimal 9 digit.'],
])('%s typed beside a chosen number', (typed, targets, problem) => {
  const found = collectRecipients([typedRecipient('628123456789')], typed)
  expect([found.recipients.map(({ target }) => target), found.problem]).toEqual([targets, problem])
})

// 500 bytes would round to 0 KB and are lifted to 1, while 1536 bytes are 1.5 KB and round up to
// 2.
test('sizes are told roughly', () => {
  expect([0, 500, 1536, 1_048_576].map(formatPdfSize)).toEqual(['0 KB', '1 KB', '2 KB', '1,00 MB'])
})

// Of two numbers in one field the first is used, and a foreign country code is kept. A group or a
// missing target leaves the number out of the link. The text keeps its outer spaces.
test.each([
  ['0812-3456', '628123456'],
  ['+62 812 3456', '628123456'],
  ['812345', '812345'],
  ['812 3456 7890 / 0857 1111 2222', '6281234567890'],
  ['+852 9123 4567', '85291234567'],
  ['120363001@g.us', ''],
  [undefined, ''],
])('the chat link of a text to %s', (target, digits) => {
  expect(textChatLink(target, ' a&b ')).toBe(`https://wa.me/${digits}?text=%20a%26b%20`)
})

/**
 * The screen's own file name differs from the default one on purpose: as the user renames nothing,
 * "Rapor: Ani" must win and arrive as `Rapor_Ani.pdf`.
 */
async function openDocument(made = async () => ({ blob: new Blob(['%PDF-1.4']), fileName: 'Rapor: Ani' })) {
  const [onGenerateWaPdf, onClose] = [vi.fn<typeof made>(made), vi.fn<() => void>()]
  await signIn('guru@sekolah.test')
  showDialog(
    <SendDocumentWaModal
      defaultFileName="Rapor"
      defaultCaption=" Terlampir. "
      defaultRecipient={{ name: 'Ibu Ani', phone: '081234567890' }}
      {...{ onGenerateWaPdf, onClose }}
    />,
  )
  return { onGenerateWaPdf, onClose }
}

const documents = () => requests('post', '/whatsapp/send-document').map(({ body }) => body)

test('a document is made once; a partial failure names who lacks it, and only they get it with the next try', async () => {
  const { onGenerateWaPdf, onClose } = await openDocument()
  await press('Grup WA')
  await press('Info Orang Tua Kelas X')
  // Requests go out in the order of choosing, so this refusal meets Ibu Ani, and the group gets
  // the usual answer.
  answerOnce('post', '/whatsapp/send-document', { body: { success: false, message: 'Nomor tidak aktif' } })
  await press('Kirim Dokumen')
  await screen.findByText('Terkirim ke 1 penerima, gagal ke 1: Ibu Ani (081234567890) (Nomor tidak aktif)')
  const file = {
    fileName: 'Rapor_Ani.pdf',
    fileBase64: btoa('%PDF-1.4'),
    mimetype: 'application/pdf',
    caption: 'Terlampir.',
  }
  expect(documents()).toEqual(['6281234567890', '120363002@g.us'].map((to) => ({ to, ...file, senderMode: 'GATEWAY' })))
  expect(onGenerateWaPdf).toHaveBeenCalledOnce()
  expect(onClose).not.toHaveBeenCalled()

  await press('Kirim Dokumen')
  await screen.findByText('Terkirim atas nama WA Sekolah ke Ibu Ani (081234567890) (1 KB).')
  // Two requests from the first try and one from the second: the group is not sent the document
  // again.
  expect(documents()).toHaveLength(3)
  expect(onClose).toHaveBeenCalled()
})

test("nothing is sent from the user's own number before it is linked", async () => {
  await openDocument()
  await press('WA Saya')
  await press('Kirim Dokumen')
  await screen.findByText(/^Silakan klik "Scan QR WA Saya"/)
  await press('Scan QR WA Saya')
  await screen.findByText(/^Kode QR /)
  expect(documents()).toEqual([])
})

test("the chat's tab opens within the click, cut off from this page, and closes when no PDF comes", async () => {
  const tab = { opener: window, close: vi.fn<() => void>() }
  vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window)
  const downloads = catchDownloads()
  await openDocument(() => Promise.reject(new Error('no memory')))
  await press('Link WA')
  await press('Unduh & Buka WA')
  await screen.findByText('Gagal menyiapkan dokumen PDF & Link WA.')
  expect([tab.opener, tab.close.mock.calls.length, downloads]).toEqual([null, 1, []])
})

// The first press meets an empty message and sends nothing. The second is answered with `success:
// false`, which must count as a failure although the request itself went through.
test('a refused text stays, and is sent trimmed to the number as stored', async () => {
  const onSent = vi.fn<() => void>()
  await signIn('kurikulum@sekolah.test')
  showDialog(
    <UniversalSendWaModal
      title="Pengingat"
      defaultRecipientTarget="0812-3456-7890"
      defaultRecipientLabel="Budi"
      onSent={onSent}
      onClose={() => {}}
    />,
  )
  await press('Kirim via WA Sekolah')
  await screen.findByText('Pesan tidak boleh kosong')
  await fillIn('Isi pesan', ' Mohon isi nilai ')
  answerOnce('post', '/whatsapp/send-message', { body: { success: false } })
  await press('Kirim via WA Sekolah')
  await screen.findByText('Gagal mengirim pesan via WA Gateway')
  await press('Kirim via WA Sekolah')
  await screen.findByText('Pesan berhasil dikirim ke Budi!')
  // A single call shows that neither the empty nor the refused attempt was reported. The number
  // keeps its hyphens.
  expect(onSent.mock.calls).toEqual([[{ target: '0812-3456-7890', targetLabel: 'Budi', message: 'Mohon isi nilai' }]])
})
