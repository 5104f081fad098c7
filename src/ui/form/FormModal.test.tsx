/*
 * Drives forms built on `useRecordForm` as a user and a server would: keys and clicks go into the
 * rendered fields, `rerender` hands in a later state of the record, and `readAgain` plays the read
 * that comes before a save. What leaves a form is seen by a `save` stub, what stays in it by the
 * values of its inputs. Where a test reassigns `stored` or `answer`, the next read gets the new
 * value, which stands for somebody else's write. The order of steps is therefore part of each
 * case: the same change made before or after a save tests something different.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import toast from 'react-hot-toast'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { z } from 'zod'

import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { SwitchField } from './Choice'
import { NumberField, TextField } from './Field'
import { FormModal, RecordFields, useRecordForm } from './FormModal'

// `getByLabelText('Nama')` throws on more than one match, so a form left over from the test before
// would break the next one.
afterEach(cleanup)

/**
 * `nomor` has two rules that one text can break together: "12ab" is too long and no number, which
 * tells `failing` 'first' from 'last'. `tahun` is required, but `Form` draws no field for it, so
 * its error can only appear in the list on top.
 */
const schema = z.object({
  nama: z.string().trim().min(1, 'Nama wajib diisi'),
  nomor: z.string().max(3, 'Nomor terlalu panjang').regex(/^\d*$/, 'Nomor hanya boleh angka'),
  kuota: z.number().nullable(),
  aktif: z.boolean(),
  tahun: z.string().min(1, 'Tahun pelajaran belum dipilih'),
})
const blank = { nama: '', nomor: '', kuota: null, aktif: true, tahun: '' }

type Props = {
  record?: object
  readAgain?: () => Promise<object | undefined>
  failing?: 'last'
  save?: (values: object) => void
  onClose?: () => void
}

/**
 * With a record the mode becomes 'edit', without one 'create'. If `readAgain` is left out, a save
 * sends the checked values straight away, so a test that is about conflicts has to pass it.
 */
function Form({ record, readAgain, failing, save = () => {}, onClose = () => {} }: Props) {
  const form = useRecordForm({ schema, blank, record, readAgain, failing, save })
  return (
    <FormModal title="Mitra" form={form} submitText="Simpan" onClose={onClose}>
      <TextField form={form} name="nama" label="Nama" />
      <TextField form={form} name="nomor" label="Nomor" />
      <NumberField form={form} name="kuota" label="Kuota" />
      <SwitchField form={form} name="aktif" label="Aktif" />
    </FormModal>
  )
}

// The three errors are the empty `nama`, the "12ab" in `nomor` and the empty `tahun`; a `kuota` of
// null is allowed. Lookups go through `list` because "Nomor" stands both in the alert and as the
// label of the field.
test('a refused form lists what is wrong, also what has no field, and leads there', async () => {
  const user = userEvent.setup()
  const page = render(<Form />, { wrapper: ConfirmProvider })
  await user.type(screen.getByLabelText('Nomor'), '12ab')
  await user.click(screen.getByText('Simpan'))
  const list = within(await screen.findByRole('alert'))
  list.getByText('Belum tersimpan: 3 isian perlu diperbaiki')
  list.getByText('Tahun pelajaran belum dipilih')
  screen.getByText('Nomor terlalu panjang')
  await user.click(list.getByText('Nomor'))
  expect(document.activeElement).toBe(screen.getByLabelText('Nomor'))

  // The rerender keeps the typed text and the submitted state, so one more key checks "12abc"
  // anew, and now the last broken rule gives the message.
  page.rerender(<Form failing="last" />)
  await user.type(screen.getByLabelText('Nomor'), 'c')
  await screen.findByText('Nomor hanya boleh angka')
})

test('a later read fills only what was not touched, the save sends both, and another record starts anew', async () => {
  const user = userEvent.setup()
  const save = vi.fn<(values: object) => void>()
  const page = render(
    <Form save={save} record={{ id: 'a', nama: 'Astra', kuota: 4, tahun: '2026', dibuat: 'kemarin' }} />,
  )
  await user.type(screen.getByLabelText('Nama'), ' Daya')
  // `nama` differs from what was typed and must not replace it; the other fields are untouched and
  // follow. `kuota` comes as the text '6' and has to leave as the number 6.
  const later = { id: 'a', nama: 'Astra Motor', kuota: '6', tahun: '2027', aktif: false }
  page.rerender(<Form save={save} record={later} />)
  expect(screen.getByLabelText('Kuota')).toHaveProperty('value', '6')
  // The second click falls into the first save and must not send again, hence exactly one call
  // below. `dibuat` is missing from what is sent, as the form takes only the names in `blank`.
  await user.dblClick(screen.getByText('Simpan'))
  const sent = { nama: 'Astra Daya', nomor: '', kuota: 6, aktif: false, tahun: '2027' }
  await waitFor(() => expect(save.mock.calls.map(([values]) => values)).toEqual([sent]))

  // Another id means another record: "Astra Daya" was typed for 'a' and is dropped instead of
  // being carried into 'b'.
  page.rerender(<Form save={save} record={{ id: 'b', nama: 'Bengkel Jaya' }} />)
  expect(screen.getByLabelText('Nama')).toHaveProperty('value', 'Bengkel Jaya')
})

// Going from no id to 'a' counts as the same record, since only two known ids that differ make it
// another one. The typing is thus merged, not reset.
test('what is typed into a record that has no id yet stays when it gets one', async () => {
  const user = userEvent.setup()
  const page = render(<Form record={{ id: undefined, nama: 'Astra' }} />)
  await user.type(screen.getByLabelText('Nama'), ' Daya')
  page.rerender(<Form record={{ id: 'a', nama: 'Astra Honda' }} />)
  expect(screen.getByLabelText('Nama')).toHaveProperty('value', 'Astra Daya')
})

test('what others have changed stays; where both changed a field, their value is shown before it is replaced', async () => {
  const user = userEvent.setup()
  const stored = { id: 'a', nama: 'Astra', kuota: 4, tahun: '2026' }
  let answer: object | undefined
  // Looks at `answer` on each call: the first save meets a failed read, the later ones a record
  // that somebody has changed.
  const readAgain = () => (answer ? Promise.resolve(answer) : Promise.reject(new Failure('Server sedang sibuk.')))
  const save = vi.fn<(values: object) => void>()
  render(<Form save={save} record={stored} readAgain={readAgain} />, { wrapper: ConfirmProvider })
  await user.type(screen.getByLabelText('Nama'), ' Daya')
  await user.click(screen.getByText('Simpan'))
  await screen.findByText('Server sedang sibuk.') // nobody knows what would be replaced
  // Both sides have changed `nama`, so the save stops there. Only the others have changed `kuota`,
  // so its 6 is filled in without a question, and the alert counts one field, not two.
  answer = { ...stored, nama: 'Astra Honda', kuota: 6 }
  await user.click(screen.getByText('Simpan'))
  await screen.findByText(/diubah orang lain: “Astra Honda”/)
  screen.getByText('Belum tersimpan: 1 isian juga diubah orang lain')
  expect(screen.getByLabelText('Kuota')).toHaveProperty('value', '6')
  expect(save).not.toHaveBeenCalled()
  await user.click(screen.getByText('pakai yang baru'))
  expect(screen.getByLabelText('Nama')).toHaveProperty('value', 'Astra Honda')
  expect(screen.queryByText(/Belum tersimpan/)).toBeNull()
  // After the conflict the form takes the record just read as its base. "Astra Honda Motor" is
  // then a change by this user alone, and the same answer from `readAgain` no longer stops the
  // save.
  await user.type(screen.getByLabelText('Nama'), ' Motor')
  await user.click(screen.getByText('Simpan'))
  await waitFor(() => expect(save.mock.lastCall?.[0]).toMatchObject({ nama: 'Astra Honda Motor', kuota: 6 }))
})

test('a number that is left with its comma is kept', () => {
  render(<Form record={{ id: 'a', kuota: 85.5 }} />)
  const field = screen.getByLabelText('Kuota')
  // What an Indonesian browser tells of "85,".
  Object.defineProperty(field, 'validity', { value: { badInput: true } })
  // An empty value together with `badInput` means unfinished text, not a cleared field. 85.5
  // without its last digit must end as 85 on blur, not as null.
  fireEvent.change(field, { target: { value: '' } })
  expect(field).toHaveProperty('value', '') // or the comma would go before the next digit is typed
  fireEvent.blur(field)
  expect(field).toHaveProperty('value', '85')
})

// The form gets neither a new `record` nor a `reset` after saving, so it learns of its own write
// only from `readAgain`. The name is typed with a space at its end, which the schema trims: what
// comes back differs from what was typed and still must not pass for somebody else's change.
test('what was saved without an answer, if in other words, can be set back', async () => {
  const user = userEvent.setup()
  let stored: object = { id: 'a', nama: 'Astra', nomor: '7', tahun: '2026' }
  const save = vi.fn<(values: object) => void>((values) => (stored = { ...stored, ...values }))
  render(<Form save={save} record={stored} readAgain={() => Promise.resolve(stored)} />, { wrapper: ConfirmProvider })
  // The record was read with '7'. In the second round '7' equals that old reading while the server
  // holds '8'; without the memory of what was sent, the field would look untouched and be filled
  // with '8' again.
  for (const [typed, times] of [
    ['8', 1],
    ['7', 2],
  ] as const) {
    await user.clear(screen.getByLabelText('Nomor'))
    await user.type(screen.getByLabelText('Nomor'), typed)
    await user.type(screen.getByLabelText('Nama'), ' Motor ')
    await user.click(screen.getByText('Simpan'))
    await waitFor(() => expect(save).toHaveBeenCalledTimes(times))
    expect(stored).toMatchObject({ nomor: typed })
  }
})

test('after a failed save the form still follows what others change', async () => {
  const user = userEvent.setup()
  let stored = { id: 'a', nama: 'Astra', nomor: '1', tahun: '2026' }
  const save = vi.fn<(values: object) => void>() // the school refuses it
  // A function, so that each call draws the form with the `stored` of that moment.
  const form = () => <Form save={save} record={stored} readAgain={() => Promise.resolve(stored)} />
  const page = render(form(), { wrapper: ConfirmProvider })
  await user.type(screen.getByLabelText('Nama'), ' Daya')
  await user.click(screen.getByText('Simpan'))
  await waitFor(() => expect(save).toHaveBeenCalledOnce())
  // The first try had sent nomor '1', which the user did not type. It must not count as an edit,
  // or the '2' would be kept out of the field.
  stored = { ...stored, nomor: '2' }
  page.rerender(form())
  await waitFor(() => expect(screen.getByLabelText('Nomor')).toHaveProperty('value', '2'))
  // No rerender follows, so the form still shows '2' and meets the '1' only in the read before the
  // save. That '1' equals what the failed try had sent, yet it has to be taken as the others'
  // value.
  stored = { ...stored, nomor: '1' } // set back, just before the next try
  await user.click(screen.getByText('Simpan'))
  await waitFor(() => expect(save.mock.lastCall?.[0]).toMatchObject({ nama: 'Astra Daya', nomor: '1' }))
  expect(save).toHaveBeenCalledTimes(2)
})

test('what is typed while a form that stays open is being saved is still to be saved', async () => {
  const user = userEvent.setup()
  const stored = { id: 'a', nama: 'Astra', nomor: '1' }
  // The promise runs its callback at once, so `finish` is the real one before anything is saved.
  // Until it is called the write counts as under way.
  let finish = () => {}
  const saved = new Promise<void>((done) => (finish = done))
  const sent: object[] = []
  function Card() {
    const form = useRecordForm({
      schema: schema.pick({ nama: true, nomor: true }),
      blank: { nama: '', nomor: '' },
      record: stored,
      readAgain: () => Promise.resolve(stored),
      save: (values): void => {
        sent.push(values)
        // The page empties `nomor` after saving. `reset` compares the fields with what was sent:
        // `nomor` is still the "12" that went out and takes the empty value, `nama` has been typed
        // since and stays.
        void saved.then(() => form.reset({ ...values, nomor: '' }))
      },
    })
    return (
      <RecordFields form={form}>
        <TextField form={form} name="nama" label="Nama" />
        <TextField form={form} name="nomor" label="Nomor" />
      </RecordFields>
    )
  }
  render(<Card />, { wrapper: ConfirmProvider })
  await user.type(screen.getByLabelText('Nomor'), '2')
  await user.click(screen.getByText('Simpan Perubahan'))
  await waitFor(() => expect(sent).toHaveLength(1))
  await user.type(screen.getByLabelText('Nama'), ' Daya')
  finish()
  await waitFor(() => expect(screen.getByLabelText('Nomor')).toHaveProperty('value', ''))
  expect(screen.getByLabelText('Nama')).toHaveProperty('value', 'Astra Daya')
  // The kept name must also count as unsaved, not just be visible: the next save has to send it
  // over the 'Astra' that `readAgain` still gives.
  await user.type(screen.getByLabelText('Nama'), '!')
  await user.click(screen.getByText('Simpan Perubahan'))
  await waitFor(() => expect(sent[1]).toMatchObject({ nama: 'Astra Daya!' }))
})

test('a record that comes late is never shown as an empty one', () => {
  // Collects the name at each drawing, also one that is replaced at once and that a look at the
  // finished screen would miss.
  const shown: string[] = []
  function Detail({ record }: { record?: { nama: string } }) {
    const form = useRecordForm({ schema, blank, mode: 'view', record, save: () => {} })
    const query = { data: record } as UseQueryResult
    return (
      <RecordFields form={form} record={query}>
        <TextField form={form} name="nama" label="Nama" show={(nama: string) => void shown.push(nama)} />
      </RecordFields>
    )
  }
  const page = render(<Detail />)
  // Here the record is present one drawing before an effect has filled the form, and the fields
  // must wait for that. The fresh `render` after it has the record from the start.
  page.rerender(<Detail record={{ nama: 'Astra' }} />)
  render(<Detail record={{ nama: 'Astra' }} />)
  expect(new Set(shown)).toEqual(new Set(['Astra']))
})

test.each([
  ['is closed', undefined],
  ['turns to another one', { id: 'b', nama: 'Bengkel Jaya', tahun: '2026' }],
])('a form that %s while its record is read again saves nothing, and says so', async (_, next) => {
  const user = userEvent.setup()
  const save = vi.fn<() => void>()
  const record = { id: 'a', nama: 'Astra', tahun: '2026' }
  let answer: (record: object) => void
  const readAgain = () => new Promise<object>((resolve) => (answer = resolve))
  const page = render(<Form save={save} record={record} readAgain={readAgain} />)
  await user.click(screen.getByText('Simpan'))
  // Both rows leave the form while its read is still open: a bare `<p />` unmounts it, another id
  // turns it to a different record.
  page.rerender(next ? <Form save={save} record={next} readAgain={readAgain} /> : <p />)
  const told = vi.spyOn(toast, 'error')
  // The answer equals the record, so there is no conflict that could stop the save; only the
  // leaving can.
  answer!(record)
  await waitFor(() => expect(told).toHaveBeenCalledOnce())
  expect(save).not.toHaveBeenCalled()
})

test('only a form with something typed asks before it closes', async () => {
  const user = userEvent.setup()
  const close = vi.fn<() => void>()
  render(<Form onClose={close} />, { wrapper: ConfirmProvider })
  await user.type(screen.getByLabelText('Nama'), 'A')
  await user.keyboard('{Escape}')
  await user.click(await screen.findByText('Lanjut mengisi'))
  expect(close).not.toHaveBeenCalled()
  // Back at its blank value the form is no longer dirty, though it has been typed in, and closes
  // without a question.
  await user.clear(screen.getByLabelText('Nama'))
  await user.click(screen.getByLabelText('Tutup dialog'))
  expect(close).toHaveBeenCalledOnce()
})

test('a form that stood open overnight begins with the new day, unless it holds something', async () => {
  // Only `Date` is faked: typing and waiting need timers that run.
  vi.useFakeTimers({ now: new Date('2026-10-06T15:00+07:00'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  type Stored = { id: string; tanggal: string }
  function Letter({ record }: { record?: Stored | undefined }) {
    const form = useRecordForm({
      schema: z.object({ tanggal: z.string(), perihal: z.string() }),
      blank: { tanggal: getTenantToday(), perihal: '' },
      record,
      readAgain: undefined,
      save: () => {},
    })
    return (
      <div>
        <TextField form={form} name="tanggal" label="Tanggal" />
        <TextField form={form} name="perihal" label="Perihal" />
      </div>
    )
  }
  // One letter with typing, one untouched, one with a stored record. The keys keep each instance,
  // and so its state, through the rerenders.
  const letters = (record?: Stored) => [<Letter key="1" />, <Letter key="2" />, <Letter key="3" record={record} />]
  const stored = { id: 'surat', tanggal: '2026-10-01' }
  const { rerender } = render(letters(stored))
  await userEvent.type(screen.getAllByLabelText('Perihal')[0]!, 'Undangan')
  vi.setSystemTime(new Date('2026-10-07T07:00+07:00'))
  // For a moment the third letter has no record and looks like a new one. It must remember that it
  // held one, or its 2026-10-01 would give way to today.
  rerender(letters()) // the new day's list is being read
  rerender(letters(stored))
  const days = screen.getAllByLabelText<HTMLInputElement>('Tanggal').map(({ value }) => value)
  expect(days).toEqual(['2026-10-06', '2026-10-07', '2026-10-01'])
  expect(screen.getByDisplayValue('Undangan')).toBeTruthy()
})
