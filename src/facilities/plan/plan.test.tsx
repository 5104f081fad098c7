/*
 * Drives the plan editor, the exam dialog and the visitors' viewer as a user would, against a
 * server whose next answers a test can set with `answerOnce`. Most checks look at two ends: the
 * boxes on the canvas, found by `boxOf`, and the bodies of the requests that went out, read by
 * `sent`. An answer set in advance is used up by the next matching request, so it has to be queued
 * before the press that triggers the request.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { apiRequest } from '@/core/request'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { fetchDenahList } from './api'
import CbtDenahModal from './CbtDenahModal'
import DenahViewer from './DenahViewer'
import { denahQueryKeys } from './queries'
import { cleanPlan, type DenahPlan } from './rules'

const openEditor = () => openApp('/dashboard?tab=sarpras&subtab=denah', 'sarpras@sekolah.test')
/**
 * The selector keeps to labels inside a box, since the same text may also stand on a button or in
 * a field.
 */
const boxOf = (label: string) => screen.findByText(label, { selector: '[data-box] p' })
/**
 * Reads the latest save only, and throws if there was none on that path.
 */
const sent = (path: string) => (requests('put', path).at(-1)!.body as DenahPlan).elements
const stored = 'Denah spasial, peta satelit & gambar latar berhasil disimpan!'

test('a drag is one edit, a class gets one room, and a failed save loses nothing', async () => {
  await openEditor()
  const target = await boxOf('AULA')
  // Two moves within one press of the button: if each counted as an edit, the three undo steps at
  // the end would not bring the box back.
  await user.pointer([
    { keys: '[MouseLeft>]', target },
    { coords: { clientX: 30, clientY: 0 } },
    { coords: { clientX: 80, clientY: 0 } },
    '[/MouseLeft]',
  ])
  await press('X AKL 1')
  // The class already has its room, so a second press must lead to that room and not add another.
  await press('Terpasang')
  await screen.findByText('Ruang ini sudah ada di denah (kamera dipusatkan)')

  // The delay keeps the save under way while the test tries to change floors; the failure arrives
  // afterwards.
  answerOnce('put', '/sarpras/denah/denah-2', { status: 500, delay: 300 })
  await press('Simpan')
  await waitFor(() => expect(requests('put')).toHaveLength(1))
  await press('2F')
  // Staying on the floor keeps the unsaved drag and the new room for the second save.
  await answer('Lanjut mengisi')
  await screen.findByText('Gagal menyimpan denah')
  await press('Simpan')
  await screen.findByText(stored)
  await boxOf('AULA')
  const elements = sent('/sarpras/denah/denah-2')
  expect(elements.find(({ label_utama }) => label_utama === 'AULA')).toMatchObject({ x: 160, y: 240 })
  // `toMatchObject` also compares the length of an array, so a second box with a class would fail
  // here.
  expect(elements.filter(({ kelas_id }) => kelas_id)).toMatchObject([
    { label_utama: 'R.01', kelas_id: 'x-akl-1', tingkat: 10 },
  ])
  // A server error must not send the save to the path of the exams; a refusal with 403 does that
  // for reads, as a later test shows.
  expect(requests('put', '/cbt/denah/denah-2')).toEqual([])

  await pressLabel('Ubah label')
  await screen.findByDisplayValue('R.01')
  await fillIn('Kode atau nama ruang', 'R.99')
  await fillIn('Baris kedua', 'Ruang rapat')
  await press('Terapkan')
  await boxOf('R.99')
  // Takes back the new label. The two undo steps after it take back the added room and then the
  // drag, so the history also has to outlast a save.
  await pressLabel('Urungkan')

  await pressLabel('Urungkan')
  await pressLabel('Urungkan')
  // The drag took the box from x 60 to x 160; undone as one edit, it stands at 60 again.
  expect(target.closest<HTMLElement>('[data-box]')!.style.transform).toBe('translate(60px, 240px)')
})

test('a room that a colleague has added outlasts two saves, though one goes on drawing during the first', async () => {
  await openEditor()
  await boxOf('AULA')
  const path = '/sarpras/denah/denah-2'
  const { elements } = (await fetchDenahList()).find(({ id }) => id === 'denah-2')!
  // A copy of an existing box with its own id, so that it counts as a further room and not as a
  // change to the first.
  const theirs = { ...elements[0]!, id: 'rekan', label_utama: 'RUANG REKAN', x: 700, y: 400 }
  // Goes to the server past the open editor, which still holds the plan without this room. It is
  // also the first PUT counted below, so the editor's own saves are the second and the third.
  await apiRequest('put', path, { data: { elements: [...elements, theirs] } })

  await press('X AKL 1')
  answerOnce('put', path, { delay: 500 })
  await press('Simpan')
  await waitFor(() => expect(requests('put', path)).toHaveLength(2))
  // Added while the first save waits for its answer. Taking over that answer must neither drop
  // this room nor lose the colleague's.
  await press('X AKL 2')
  await screen.findByText(stored)
  await press('Simpan')
  await waitFor(() => expect(requests('put', path)).toHaveLength(3))
  expect(sent(path).map(({ label_utama }) => label_utama)).toContain('RUANG REKAN')
  // `?? []` makes `flatMap` leave out boxes without a class, so just the two placed classes
  // remain, in the order of placing.
  expect(sent(path).flatMap(({ kelas_id }) => kelas_id ?? [])).toEqual(['x-akl-1', 'x-akl-2'])
})

test('unsaved boxes outlast a read that fails, and a colleague’s new plan', async () => {
  await openEditor()
  await press('X AKL 1')
  await boxOf('R.01')
  // One failure for the first read and one for its second try; the message is awaited after both.
  for (const _ of ['first', 'second try']) answerOnce('get', '/sarpras/denah', { status: 502 })
  await cache.invalidateQueries({ queryKey: denahQueryKeys.all })
  await screen.findByText(/^Denah gagal/)
  await boxOf('R.01')

  const plans = await fetchDenahList()
  const theirs = { ...plans.find(({ tipe }) => tipe === 'MASTER_SARPRAS')!, id: 'baru', nama_denah: 'Gedung Baru' }
  // The new plan stands first in the list, so an editor that simply opened the first plan would
  // leave the unsaved boxes behind.
  answerOnce('get', '/sarpras/denah', { body: { success: true, data: [theirs, ...plans] } })
  await press('Coba lagi')
  await screen.findByText('Gedung Baru', { selector: 'option' })
  expect(await boxOf('R.01')).toBeTruthy()
})

test('a damaged file changes nothing; a picture that cannot be uploaded travels in the plan', async () => {
  await openEditor()
  await pressLabel('Ekspor / impor konfigurasi')
  // The text is set in one go, because `user.type` would read `{` and `[` as the start of key
  // names.
  const paste = async (value: string) =>
    fireEvent.change(await screen.findByLabelText('Atau tempel isi berkas JSON'), { target: { value } })
  await paste('{"elements": [')
  await press('Terapkan')
  await screen.findByText('Data konfigurasi belum valid untuk diterapkan.')
  // A bare list without a wrapping object is accepted too, and the missing width and height are
  // filled in.
  await paste('[{"id":"node-1","x":0,"y":0,"label_utama":"POS"}]')
  await choose('Cara menerapkan', 'Gabungkan dengan ruangan yang ada')
  await press('Terapkan')
  // Merging must keep the old rooms: the imported box and one that was there before are both
  // looked for.
  await Promise.all([boxOf('POS'), boxOf('RUANG GURU')])

  answerOnce('post', '/upload', { status: 500 })
  await user.upload(screen.getByLabelText('Gambar denah'), new File(['gambar'], 'denah.png', { type: 'image/png' }))
  await screen.findByText('Gambar denah siap digunakan (Mode Lokal)!')
  await press('Simpan')
  await screen.findByText(stored)
  // The picture guide travels in the last element, with its settings as text in `catatan`. As the
  // upload failed, the picture itself is in there as a data address.
  expect(sent('/sarpras/denah/denah-2').at(-1)?.catatan).toContain('data:image/png')
})

test('a new plan opens at once', async () => {
  await openEditor()
  await pressLabel('Denah baru')
  // The spaces around the name are meant to go: the request below carries `Gedung B`.
  await fillIn(/Masukkan nama denah baru/, ' Gedung B {Enter}')
  await screen.findByLabelText('Kanvas Gedung B')
  expect(requests('post', '/sarpras/denah')[0]?.body).toEqual({
    nama_denah: 'Gedung B',
    tipe: 'MASTER_SARPRAS',
    lantai: 6,
    elements: [],
  })
})

const dialog = (isReadOnly: boolean) => (
  <CbtDenahModal isReadOnly={isReadOnly} highlightRoomCode="R.03" eventName="PAS Ganjil" onClose={() => {}} />
)

test('a candidate is shown the room, on the path of the exams where the other is refused', async () => {
  await signIn('siswa@sekolah.test')
  // The first path refuses this candidate, and the dialog must then read the plans from
  // `/cbt/denah`, exactly once.
  answerOnce('get', '/sarpras/denah', { status: 403 })
  showDialog(dialog(true))
  expect((await screen.findByText('RUANGAN ANDA')).parentElement?.textContent).toContain('R.03')
  expect(requests('get', '/cbt/denah')).toHaveLength(1)
  expect(screen.queryByText('Simpan')).toBeNull()
})

// Someone who only looks must not create a plan, so nothing is posted. An editor causes two posts,
// first to the facilities' path and then to that of the exams.
test.each([
  [true, []],
  [false, ['/sarpras/denah', '/cbt/denah']],
])('where a school has no plan, read-only: %s posts to %j', async (isReadOnly, paths) => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/sarpras/denah', { body: { success: true, data: [] } })
  showDialog(dialog(isReadOnly))
  // The canvas appears in both cases, under a name made from the event, even when nothing has been
  // stored.
  await screen.findByLabelText('Kanvas Denah PAS Ganjil')
  expect(requests('post').map(({ path }) => path)).toEqual(paths)
})

test('the committee is asked before Escape closes the dialog over its edits', async () => {
  await signIn('kurikulum@sekolah.test')
  // A spy, so that the test can tell a dialog that waits for an answer from one that has closed,
  // and see that it closes just once.
  const onClose = vi.fn<() => void>()
  showDialog(
    <ConfirmProvider>
      <CbtDenahModal onClose={onClose} />
    </ConfirmProvider>,
  )
  // An unsaved edit, without which there would be nothing to ask about.
  await press('MUSHOLA')
  await user.keyboard('{Escape}')
  expect(onClose).not.toHaveBeenCalled()
  await answer('Buang isian')
  expect(onClose).toHaveBeenCalledOnce()
})

test('a visitor walks through the floors without a request', async () => {
  openNewSchool()
  // `cleanPlan` fills in what these short plans leave out, such as the size of the canvas. The
  // label carries the floor, so the two floors can be told apart.
  const floor = (lantai: number) =>
    cleanPlan({
      id: `lt${lantai}`,
      lantai,
      elements: [{ id: 'a', x: 0, y: 0, width: 90, height: 60, rotation: 0, label_utama: `LAB${lantai}` }],
    })
  showDialog(<DenahViewer plans={[floor(1), floor(2)]} />)
  await press('2F')
  await boxOf('LAB2')
  await gone('LAB1')
  // The plans come in as a prop; changing floors must not read them from the server.
  expect(requests('get')).toEqual([])
})
