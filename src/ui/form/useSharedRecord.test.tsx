/*
 * Plays a colleague and a server through a local variable that `readAgain` returns, and checks
 * what would be written. The first tests call `merge` directly; the settings tests go through
 * `change` and `save`, which hand their state to the same merge. The provider is there for the
 * question that a conflict raises.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'

import { Failure } from '@/core/request'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { useSharedEdits } from './useSharedEdits'
import { useSharedRecord } from './useSharedRecord'

const wrapper = ConfirmProvider

test('a save that is repeated after a failure still keeps what a colleague has changed', async () => {
  const record = { id: '1', visi: 'lama', misi: 'lama' }
  let stored: typeof record | undefined = { ...record, misi: 'rekan' }
  const readAgain = () => (stored ? Promise.resolve(stored) : Promise.reject(new Failure('Server sibuk.')))
  const { result } = renderHook(() => useSharedRecord(record, (now) => now, { readAgain }), { wrapper })
  const merge = () => act(() => result.current.merge({ ...record, visi: 'saya' }))
  for (const attempt of [await merge(), await merge()]) {
    expect(attempt).toEqual({ id: '1', visi: 'saya', misi: 'rekan' })
  }
  // From here `readAgain` rejects. `merge` catches that and gives undefined, at which `save`
  // writes nothing.
  stored = undefined
  expect(await merge()).toBeUndefined() // nobody knows what it would replace
})

test('the page is not left without a question while the record is read again', async () => {
  const record = { id: '1' }
  let answer = () => {}
  const readAgain = () => new Promise<typeof record>((resolve) => (answer = () => resolve(record)))
  const { result } = renderHook(() => useSharedRecord(record, (now) => now, { readAgain }), { wrapper })
  // `dispatchEvent` gives false once a listener has prevented a cancelable event, so true here
  // means that the browser would ask before leaving.
  const isHeld = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  act(() => void result.current.merge(record))
  expect(isHeld()).toBe(true)
  await act(async () => answer())
  expect(isHeld()).toBe(false)
})

test('settings: a colleague’s change on the screen can be set back', async () => {
  let stored = { jam: 'A', lain: 'x' }
  const { result, rerender } = renderHook(
    () => useSharedEdits(stored, (now) => now ?? stored, { readAgain: async () => stored, isPending: false }),
    { wrapper },
  )
  act(() => result.current.change({ lain: 'y' }))
  stored = { ...stored, jam: 'B' }
  rerender()
  await waitFor(() => expect(result.current.value.jam).toBe('B'))
  // A is what the page was opened with, but `change` notes B as the value it was typed over.
  // Measured against the first A, it would pass for untouched and B would stay.
  act(() => result.current.change({ jam: 'A' }))
  let written: object = {}
  await act(() => result.current.save((whole) => (written = whole)))
  expect(written).toEqual({ jam: 'A', lain: 'y' })
})

test('settings: what was sent can be set back, though neither its answer nor a read has come since', async () => {
  let stored = { jam: '07:00' }
  const { result } = renderHook(
    () => useSharedEdits({ jam: '07:00' }, (now) => now!, { readAgain: async () => stored, isPending: false }),
    { wrapper },
  )
  // The record on the screen stays at 07:00 and `stored` is never reported. In the second round
  // 07:00 therefore equals what is shown, and counts as a change only because 06:45 is remembered
  // as sent.
  for (const jam of ['06:45', '07:00']) {
    act(() => result.current.change({ jam }))
    expect(result.current.isChanged).toBe(true)
    await act(() => result.current.save((whole) => (stored = whole)))
    expect(stored).toEqual({ jam })
  }
})

test('settings: what is typed on during a save is no colleague’s change', async () => {
  let stored = { jam: 'A' }
  let onStored = () => {}
  const { result, rerender } = renderHook(
    () => useSharedEdits(stored, (now) => now ?? stored, { readAgain: async () => stored, isPending: false }),
    { wrapper },
  )
  // `void` keeps `act` from waiting for the whole save, hence the `waitFor` at the end.
  const save = () => act(async () => void result.current.save((whole, done) => ([stored, onStored] = [whole, done])))
  act(() => result.current.change({ jam: 'B' }))
  await save()
  act(() => result.current.change({ jam: 'C' }))
  // Without an argument, what was written (B) becomes the state that C was typed over. With A
  // still there, the server's B would look like a colleague's change and the second save would
  // stop at the question.
  act(() => onStored())
  rerender()
  await save()
  await waitFor(() => expect(stored).toEqual({ jam: 'C' }))
})
