/*
 * Opens the app at a path as a named user, works it through its Indonesian labels, and checks both
 * what the screen shows and which requests went out. `answerOnce` arranges a slow, failed or
 * special answer and has to come before the step that sends the request. Messages from other
 * people are posted with a plain `fetch` under a token of their own. The tables in between call
 * the functions of `rules` and `drafts` directly, without a screen.
 */
import { focusManager } from '@tanstack/react-query'
import { act, screen, waitFor } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests } from '@tests/app'
import { choose, fillIn, press, pressLabel, user } from '@tests/screen'
import { expect, onTestFinished, test } from 'vitest'

import { dataChanged } from '@/core/cache'

import { messagesIn } from './drafts'
import { chatInitials, newThreadRequest, noticeOf, type NewMessage, type NewThread } from './rules'

/** From another device. */
async function post(path: string, body: object, token = '') {
  // Signing in passes no token, so its header is a bare `Bearer`; the answer to it supplies the
  // token for later posts.
  const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
  return (await fetch(`${location.origin}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })).json()
}
/**
 * The token goes back to the test and is handed to `post`, so what follows is written by this
 * person and not by the user of the opened screen.
 */
const signInElsewhere = async (who: string): Promise<string> =>
  (await post('auth/login', { email: `${who}@sekolah.test`, password: 'rahasia' })).data.token

test('a message that fails returns to the composer, and the next try sends it', async () => {
  await openApp('/communication', 'guru@sekolah.test')
  await press('Siti Nurhaliza Rahmawati, S.Pd.')
  await screen.findByLabelText('Putar pesan suara')
  await waitFor(() => expect(requests('post', '/communication/threads/guru-walikelas/read')).toHaveLength(1))

  // Only the next send fails. The second try, by the button, gets the normal answer.
  answerOnce('post', '/communication/threads/guru-walikelas/messages', { status: 500 })
  // Two files go up and the first is taken out again. The request checked at the end names
  // `modul.pdf` alone, so neither the removal nor the remaining file may get lost when the message
  // returns.
  for (const name of ['catatan.pdf', 'modul.pdf']) {
    await user.upload(
      screen.getByLabelText('Berkas lampiran'),
      new File(['%PDF-1.4'], name, { type: 'application/pdf' }),
    )
    // The delete button appears once the file hangs on the draft, so the next upload does not
    // start before that.
    await screen.findByLabelText(`Hapus lampiran ${name}`)
  }
  await pressLabel('Hapus lampiran catatan.pdf')
  await fillIn('Tulis pesan', 'Terima kasih{Enter}')
  // The returned text stands in front of what the box holds by now, with a line break between. The
  // box was empty, so only the break follows it.
  await waitFor(() => expect(screen.getByLabelText<HTMLTextAreaElement>('Tulis pesan').value).toBe('Terima kasih\n'))
  await pressLabel('Kirim')
  // The selector accepts paragraphs of the log alone; the same words in the thread list or the
  // composer would prove nothing.
  await screen.findByText('Terima kasih', { selector: '[role=log] p' })
  await screen.findByText(/modul\.pdf/, { selector: '[role=log] *' })
  // The failed attempt is recorded as well, so the retry is the last request. Its content has lost
  // the line break that the composer showed.
  expect(requests('post', '/communication/threads/guru-walikelas/messages').at(-1)!.body).toMatchObject({
    content: 'Terima kasih',
    attachments: [{ name: 'modul.pdf' }],
  })

  await fillIn('Cari percakapan', 'kisi')
  // `li *` limits the search to the list, because the chat that is still open may show the same
  // name.
  expect(screen.queryByText('Siti Nurhaliza Rahmawati, S.Pd.', { selector: 'li *' })).toBeNull()
  await press('Kisi-kisi soal sumatif')
  await waitFor(() =>
    expect(requests('get', '/communication/threads/disposisi-soal/messages').length).toBeGreaterThan(0),
  )
})

const messages = '/communication/threads/guru-walikelas/messages'
/**
 * Failed sends are counted too, in the order in which they went out. Later checks slice off what
 * earlier steps have sent.
 */
const sent = () => requests('post', messages).map(({ body }) => (body as NewMessage).content)

test('a long chat begins with its latest messages', async () => {
  // `n` runs from 0 to 49, which gives "Pesan 151" to "Pesan 200": the newest 50 of 200, one page
  // of the four.
  const data = Array.from({ length: 50 }, (_, n) => ({ id: `${n}`, content: `Pesan ${n + 151}` }))
  await openApp('/communication', 'guru@sekolah.test')
  answerOnce('get', messages, { body: { success: true, data, pagination: { total: 200, totalPages: 4 } } })
  await press('Siti Nurhaliza Rahmawati, S.Pd.')
  await screen.findByText('Pesan 200')
  await screen.findByText('Muat pesan sebelumnya')
  // A single request has to bring the newest messages; reading a first page just to learn the
  // total would make it two.
  expect(requests('get', messages)).toHaveLength(1)
})

test('on a slow line messages keep their order, and what fails returns in it with all behind it', async () => {
  await openApp('/communication?thread=guru-walikelas', 'guru@sekolah.test')
  const box = await screen.findByLabelText<HTMLTextAreaElement>('Tulis pesan')
  // The first send takes 400 ms, so the other two are entered while it is under way. Sent at once,
  // they could overtake it.
  answerOnce('post', messages, { delay: 400 })
  for (const text of ['Ya', 'Ya', 'Besok saja']) await fillIn('Tulis pesan', `${text}{Enter}`)
  await waitFor(() => expect(screen.queryAllByText('Ya', { selector: '[role=log] p' })).toHaveLength(2))
  await screen.findByText('Besok saja', { selector: '[role=log] p' })
  // Both "Ya" must arrive: a queue that dropped equal texts would send two messages instead of
  // three.
  expect(sent()).toEqual(['Ya', 'Ya', 'Besok saja'])

  // The failure comes after a second, which leaves time to queue "Dua" and to begin a third line
  // that is not yet sent.
  answerOnce('post', messages, { delay: 1000, status: 503 })
  await user.type(box, 'Satu{Enter}Dua{Enter}Ti')
  // Both queued messages come back in front of the unfinished "Ti", one on each line.
  await waitFor(() => expect(box.value).toBe('Satu\nDua\nTi'))
  // The three sends from before are cut off. "Dua" was never tried, because the queue stops at the
  // first failure.
  expect(sent().slice(3)).toEqual(['Satu'])
  // Finishing the word and pressing Enter sends the whole box. After the three old sends and the
  // failed "Satu", three separate messages go out, not one text of three lines.
  await user.type(box, 'ga{Enter}')
  await screen.findByText('Tiga', { selector: '[role=log] p' })
  expect(sent().slice(4)).toEqual(['Satu', 'Dua', 'Tiga'])
})

/**
 * These stand for the messages that came back after a failure, in the order in which they were
 * queued.
 */
const [one, two] = ['Satu', 'Dua'].map((content) => ({ content, attachments: [] }))
// Returned messages are split again only while each still fills its own lines. "Satu\nDua\nTiga"
// gives the two and a new third, but in "Satu\nDuabelas" the second has been changed, so
// everything goes as one message. An emptied composer sends nothing.
test.each([
  ['Satu\nDua', ['Satu', 'Dua']],
  ['Satu\nDua\nTiga', ['Satu', 'Dua', 'Tiga']],
  ['Satu\nDuabelas', ['Satu\nDuabelas']],
  ['', []],
])('after a failure of two messages, "%s" in the composer is sent as %j', (content, expected) =>
  expect(messagesIn({ content, attachments: [], returned: [one!, two!] }).map((message) => message.content)).toEqual(
    expected,
  ),
)

test('a text that is too long stays whole, and is not sent', async () => {
  await openApp('/communication?thread=guru-walikelas', 'guru@sekolah.test')
  const box = await screen.findByLabelText<HTMLTextAreaElement>('Tulis pesan')
  await user.click(box)
  // Pasting puts in all 20,001 letters in one step, one more than 20,000 and far above the limit
  // of 4,000 named in the warning.
  await user.paste('x'.repeat(20_001))
  await screen.findByText('Terlalu panjang: 20.001 dari 4.000 huruf.')
  await user.keyboard('{Enter}')
  // The text is neither cut to the limit nor sent by Enter.
  expect([box.value.length, sent()]).toEqual([20_001, []])
})

test('an attachment waits where it was chosen', async () => {
  await openApp('/communication?thread=guru-walikelas', 'guru@sekolah.test')
  // The upload takes 300 ms, so the user has time to open another thread before it ends.
  answerOnce('post', '/upload/file', { delay: 300 })
  const file = new File(['%PDF-1.4'], 'modul.pdf', { type: 'application/pdf' })
  await user.upload(await screen.findByLabelText('Berkas lampiran'), file)
  await press('Kisi-kisi soal sumatif')
  await press('Siti Nurhaliza Rahmawati, S.Pd.')
  await screen.findByLabelText('Hapus lampiran modul.pdf')
  // The file shows up in the thread where it was chosen, and coming back does not upload it a
  // second time.
  expect(requests('post', '/upload/file')).toHaveLength(1)
})

test('what arrives in a hidden tab stays unread until the tab is looked at', async () => {
  await openApp('/communication?thread=guru-walikelas', 'guru@sekolah.test')
  const read = () => requests('post', '/communication/threads/guru-walikelas/read').length
  await waitFor(() => expect(read()).toBe(1))
  // `undefined` gives the focus manager back to the real state of the tab. It is registered before
  // the override, so a failing test does not leave the later ones without focus.
  onTestFinished(() => focusManager.setFocused(undefined))
  act(() => focusManager.setFocused(false))
  const token = await signInElsewhere('walikelas')
  await post('communication/threads/guru-walikelas/messages', { content: 'Rapat dimajukan' }, token)
  // Stands in for the news of a change, which makes the screen read its messages again.
  await act(() => dataChanged('internal-communication'))
  await screen.findByText('Rapat dimajukan', { selector: '[role=log] p' })
  // The message is already in the log, yet the count is still the one from opening the thread.
  expect(read()).toBe(1)
  act(() => focusManager.setFocused(true))
  await waitFor(() => expect(read()).toBe(2))
})

test('a student begins a private chat, and is offered neither assignment nor broadcast', async () => {
  await openApp('/communication', 'siswa@sekolah.test')
  await press('Percakapan Baru')
  await choose(/Penerima/, /Budi Santoso, S.Pd./)
  expect(screen.queryByText(/^(Disposisi|Siaran)$/)).toBeNull()
  // The spaces around the text are deliberate: the request below must carry it trimmed.
  await fillIn('Pesan pertama', ' Izin bertanya ')
  await press('Mulai Percakapan')
  await screen.findByText('Izin bertanya', { selector: '[role=log] p' })
  expect(requests('post', '/communication/threads')[0]!.body).toMatchObject({
    type: 'DIRECT',
    targetUserIds: ['guru'],
    initialMessage: 'Izin bertanya',
  })
})

test('an assignment goes to those who were left chosen', async () => {
  await openApp('/communication', 'guru@sekolah.test')
  await press('Percakapan Baru')
  await press('Disposisi')
  // Three people are chosen and one is removed again, so that the request shows whether the
  // removal counts.
  for (const name of [/^Siti Nurhaliza/, /^Agus Firmansyah/, /^Rina Marlina/]) await choose(/^Penerima/, name)
  await pressLabel('Hapus Agus Firmansyah, S.T.')
  await fillIn(/^Judul/, 'Rekap nilai')
  await choose('Prioritas', 'Penting')
  await press('Mulai Percakapan')
  await waitFor(() => expect(requests('post', '/communication/threads')).toHaveLength(1))
  const { targetUserIds, ...body } = requests('post')[0]!.body as NewThread
  expect(body).toMatchObject({ type: 'DISPOSISI', title: 'Rekap nilai', category: 'UMUM', priority: 'PENTING' })
  // Number and membership are compared instead of the whole list, so the order of the ids does not
  // matter.
  expect([targetUserIds.length, targetUserIds.includes('walikelas'), targetUserIds.includes('kaprog')]).toEqual([
    2,
    true,
    false,
  ])
})

test('a colleague’s message is noticed on any screen and opens in the window; so does a support ticket', async () => {
  await openApp('/notifications', 'guru@sekolah.test')
  await screen.findByLabelText(/^Obrolan, /)
  // From here on the screen hears of new messages, so this has to come before the colleague
  // writes.
  await hearColleagues()
  const token = await signInElsewhere('walikelas')
  await post('communication/threads/guru-walikelas/messages', { content: 'Sudah terkumpul' }, token)
  await press('Sudah terkumpul')
  // An older voice note of the same thread proves that the whole conversation has opened, not just
  // the notice.
  await screen.findByText('🎙️ Pesan Suara (Voice Note)')
  await pressLabel('Buka halaman pesan')
  await waitFor(() => expect(location.search).toBe('?thread=guru-walikelas'))

  // `openMessenger` sends this event without details, so the test dispatches it itself in order to
  // name a ticket. `void` drops the boolean that `dispatchEvent` returns, since `act` expects
  // nothing or a promise.
  act(() => void dispatchEvent(new CustomEvent('open-floating-messenger', { detail: { ticketId: 'tiket-1' } })))
  expect(globalThis).toHaveProperty('__ACTIVE_FLOATING_TICKET_ID__', 'tiket-1')
  await pressLabel('Tutup obrolan')
  // Closing the window leaves an empty string, not a missing property.
  expect(globalThis).toHaveProperty('__ACTIVE_FLOATING_TICKET_ID__', '')
})

// The prefix goes first: "Grp. Kelas X" becomes "Kelas X" and then "KE". With no letters left,
// "CH" is used.
test.each([
  ['Grp. Kelas X', 'KE'],
  ['📢 Info', 'IN'],
  ['', 'CH'],
])('the initials of "%s" are %s', (name, initials) => expect(chatInitials(name)).toBe(initials))

// The draft asks for confidentiality in every row, but only an assignment about `BK` keeps it.
test.each([
  ['DISPOSISI', 'BK', true],
  ['DISPOSISI', 'UMUM', false],
  ['DIRECT', 'BK', false],
] as const)('a %s about %s is confidential: %s', (type, category, isConfidential) => {
  const draft = { title: 'T', message: '', priority: 'NORMAL', category, targetUserIds: ['a'], isConfidential: true }
  expect(newThreadRequest(type, draft)).toMatchObject({ isConfidential })
})

// The sender `me` is found inside the message, and the empty arrival has no sender at all. The
// last one has a sender id and nothing else, so its title and name are the fallbacks.
test('own and nameless arrivals raise no notice; a bare broadcast has its own words', () => {
  expect([noticeOf({ message: { sender_id: 'me' } }, false, 'me'), noticeOf({}, true, 'me')]).toEqual([
    undefined,
    undefined,
  ])
  expect(noticeOf({ senderId: 'a' }, true, 'me')).toMatchObject({
    title: '📢 Siaran Pengumuman Sekolah',
    senderName: 'Administrator',
  })
})
