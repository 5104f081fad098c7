/*
 * Drives the searchable select as a user would, with clicks, keys and typed text, and checks what
 * the field shows, which entries are listed and what the caller is told. Picker keeps the chosen
 * value in state, so that a choice comes back to the field as its new value. The placement and
 * naming rules need no rendering, so their tests call placeList and namedBy directly with plain
 * numbers and texts.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'

import { Modal } from '@/ui/dialog/Modal'

import { matching, namedBy, placeList, type SelectOption } from './options'
import { SearchableSelect } from './SearchableSelect'

afterEach(cleanup)

/**
 * The disabled class is written in another case, so a search for "rpl" must find both.
 */
const classes: SelectOption<string>[] = [
  { value: 'h10', label: 'Kelas X', isGroupHeader: true },
  { value: '1', label: 'X RPL 1' },
  { value: '2', label: 'X Rpl 2', disabled: true },
  { value: 'h11', label: 'Kelas XI', isGroupHeader: true },
  { value: '3', label: 'XI AKL 1' },
]

function Picker({ report, start = '' }: { report?: (value: string) => void; start?: string }) {
  const [value, setValue] = useState(start)
  const choose = (next: string) => {
    setValue(next)
    report?.(next)
  }
  return <SearchableSelect clearable options={classes} value={value} onValueChange={choose} placeholder="Pilih kelas" />
}

const names = () => screen.queryAllByRole('option').map((option) => option.textContent)
const field = () => screen.getByRole<HTMLInputElement>('combobox')

test('a class is found by a part of its name, chosen with the keys, and cleared', async () => {
  const user = userEvent.setup()
  const report = vi.fn<(value: string) => void>()
  render(<Picker report={report} start="xi akl 1" />) // old records keep the label
  expect(field().value).toBe('XI AKL 1')

  await user.click(field())
  expect(names()).toEqual(['X RPL 1', 'X Rpl 2', 'XI AKL 1'])
  await user.keyboard('rpl')
  expect(names()).toEqual(['X RPL 1', 'X Rpl 2'])
  screen.getByText('Kelas X')
  expect(screen.queryByText('Kelas XI')).toBeNull()
  // The old choice is not among the matches, so the first arrow starts from -1, steps over the
  // heading at 0 and lands on 1. The second meets the disabled entry at 2 and then the end, and
  // stays on 1.
  await user.keyboard('{ArrowDown}{ArrowDown}{Enter}') // the second one is disabled
  expect(report).toHaveBeenLastCalledWith('1')
  expect(field().value).toBe('X RPL 1')
  expect(names()).toEqual([])

  await user.click(screen.getByLabelText('Bersihkan pilihan'))
  expect(report).toHaveBeenLastCalledWith('')
  expect(field().value).toBe('')
  expect(names()).toHaveLength(3)
  await user.keyboard('zzz')
  screen.getByText('No options found.')
  await user.tab()
  expect(field().value).toBe('')
})

test('what is typed takes the place of a choice whose name arrives late', async () => {
  const user = userEvent.setup()
  const show = (options: typeof classes) => <SearchableSelect options={options} value="1" placeholder="Pilih kelas" />
  const { rerender } = render(show([]))
  await user.click(field())
  // The label arrives in a field that is already open. It must become selected, or "xi" would be
  // added to "X RPL 1" and find nothing.
  rerender(show(classes))
  await user.keyboard('xi')
  expect(names()).toEqual(['XI AKL 1'])
})

test('Escape closes the list, not the dialog around it', async () => {
  const user = userEvent.setup()
  const close = vi.fn<() => void>()
  render(
    <Modal title="Pindah kelas" onClose={close}>
      <Picker />
    </Modal>,
  )
  expect(names()).toEqual([]) // the dialog enters its first field by itself
  await user.click(field())
  expect(names()).toHaveLength(3)
  await user.keyboard('{Escape}')
  expect(names()).toEqual([])
  expect(close).not.toHaveBeenCalled()
  // The open list used up the first Escape; with no list left, this one reaches the dialog.
  await user.keyboard('{Escape}')
  expect(close).toHaveBeenCalledOnce()
})

test('the server is asked once the typing pauses, and the choice outlives its answers', async () => {
  const user = userEvent.setup()
  const search = vi.fn<(text: string) => void>()
  function Siswa() {
    const [found, setFound] = useState<SelectOption<string>[]>([])
    const [value, setValue] = useState('')
    const look = (text: string) => {
      search(text)
      // An empty text empties the answers, so after the choice its label can only come from what
      // the select has kept.
      setFound(text ? [{ value: '7', label: 'Eka Yulianti' }] : [])
    }
    return <SearchableSelect options={found} value={value} onValueChange={setValue} onSearch={look} searchDelay={20} />
  }
  render(<Siswa />)
  for (const text of ['e', 'ek', 'eka']) fireEvent.change(field(), { target: { value: text } })
  await user.click(await screen.findByText('Eka Yulianti'))
  // The three changes fall within one pause, so only the last is told; the empty text follows when
  // the choice closes the list.
  expect(search.mock.calls).toEqual([['eka'], ['']])
  expect(field().value).toBe('Eka Yulianti')
})

test('Enter chooses nobody whom an earlier search has found', () => {
  const report = vi.fn<(value: string) => void>()
  const found = [{ value: '7', label: 'Budi Santoso (A-1)' }]
  render(<SearchableSelect options={found} onValueChange={report} onSearch={() => {}} />)
  // "ani" does not occur in the entry still on show, so Enter chooses nothing; "budi" finds that
  // entry alone and picks "7".
  for (const text of ['ani', 'budi']) {
    fireEvent.change(field(), { target: { value: text } })
    fireEvent.keyDown(field(), { key: 'Enter' })
  }
  expect(report.mock.calls).toEqual([['7']])
})

test('of a thousand students only those near the view are drawn', async () => {
  const user = userEvent.setup()
  const students = Array.from({ length: 1300 }, (_, i) => ({ value: `${i}`, label: `Siswa ${i}` }))
  render(<SearchableSelect options={students} value="900" />)
  await user.click(field())
  expect(names().length).toBeLessThan(50)
})

const view = { width: 1000, height: 700, visible: 700 }
// Twenty entries are estimated at 320 pixels. Below the second field only 700 - 536 = 164 are
// left, so the list stands above, 700 - 500 + 4 = 204 from the bottom. For the third, 700 + 360
// passes 984, so the right edge holds it, at 1000 - 900 = 100.
test.each([
  ['below its field', { top: 100, bottom: 136, left: 40, right: 240 }, { top: 140, left: 40, minWidth: 340 }],
  ['above, where there is more room', { top: 500, bottom: 536, left: 40, right: 240 }, { bottom: 204, left: 40 }],
  ['at the right edge', { top: 100, bottom: 136, left: 700, right: 900 }, { top: 140, right: 100 }],
])('the list stands %s', (_, field, expected) => {
  expect(placeList({ ...field, width: 200 }, 20, view)).toMatchObject(expected)
})

test('the list is as wide as a phone, beside whatever its field stands', () => {
  const field = { top: 100, bottom: 144, left: 28, right: 280, width: 252 }
  // Here 28 + 360 passes 344, so the right side counts: min(80, 360 - 356) = 4 is raised to the
  // margin of 16, which leaves 360 - 16 - 16 = 328.
  expect(placeList(field, 2, { width: 360, height: 800, visible: 800 })).toMatchObject({ right: 16, maxWidth: 328 })
})

test('what is typed far down a long list shows its matches at once', async () => {
  const options = Array.from({ length: 1300 }, (_, i) => ({ value: `s${i}`, label: `Siswa ${i}` }))
  render(<SearchableSelect options={options} />)
  await userEvent.click(screen.getByRole('combobox'))
  fireEvent.scroll(screen.getByRole('listbox'), { target: { scrollTop: 36_000 } })
  await userEvent.keyboard('12')
  expect(screen.getAllByRole('option')[0]!.textContent).toBe('Siswa 12')
})

// "budi santoso" fits two entries, but only the first goes on with " (", so that one is named.
// "budi" fits the same two and names neither.
test.each([
  ['budi santoso', 'Budi Santoso (NIS: 1)'],
  ['citra', 'Citra'],
  ['budi', undefined],
  ['', undefined],
])('Enter after typing "%s" means %s', (text, wanted) => {
  const options = ['Budi Santoso (NIS: 1)', 'Budi Santoso Putra (NIS: 2)', 'Citra'].map((label, value) => ({
    value,
    label,
  }))
  expect(namedBy(text, matching(options, text))?.label).toBe(wanted)
})
