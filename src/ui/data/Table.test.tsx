/*
 * Drives the tables, the phone list and the card as a user would, and looks at what is on the
 * screen or what the callbacks were told. The first tests cover sorting, row presses, failed reads
 * and selection, the later ones the phone list, the card, the light table and the drawing of long
 * lists in steps. Most share the three teachers in `guru`; small `Register` components hold state
 * or queries where a test needs a caller that answers.
 */
import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { act, cleanup, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { Failure } from '@/core/request'

import { CleanDeckCard } from './CleanDeckCard'
import { MobileDataList } from './MobileDataList'
import { Table, type TableColumn } from './Table'
import { Tabular } from './Tabular'

afterEach(() => {
  // One test installs fake timers. Left in place, they would hold up later tests that wait for
  // real time, also when that test fails halfway.
  vi.useRealTimers()
  cleanup()
})

type Guru = { id: string; nama: string; jam: number | null }
/**
 * In neither order, with one name in lower case and one missing number, so that each sort has to
 * move something and the edge cases show.
 */
const guru: Guru[] = [
  { id: 'a', nama: 'Eka', jam: 4 },
  { id: 'b', nama: 'Bagas', jam: null },
  { id: 'c', nama: 'ahmad', jam: 24 },
]
const columns: TableColumn<Guru>[] = [
  { key: 'nama', label: 'Nama', sortable: true },
  { key: 'jam', label: 'Jam', sortable: true, render: (jam) => jam ?? 'Belum ada' },
]
/**
 * Skips the head row, and in each other row the cells that hold a button, such as a check box or
 * the actions.
 */
const firstCells = () =>
  screen
    .getAllByRole('row')
    .slice(1)
    .map((row) => row.querySelector('td:not(:has(button))')!.textContent)

test('a table without a sorting caller sorts its own rows, the missing values last', async () => {
  const user = userEvent.setup()
  render(<Table columns={columns} data={guru} />)
  await user.click(screen.getByText('Nama'))
  expect(firstCells()).toEqual(['ahmad', 'Bagas', 'Eka'])
  await user.click(screen.getByText('Jam'))
  // The second press turns the order round: 24, 4, and the missing one still last rather than
  // first.
  await user.click(screen.getByText('Jam'))
  expect(firstCells()).toEqual(['ahmad', 'Eka', 'Bagas'])
  expect(screen.getByRole('columnheader', { name: 'Jam' }).getAttribute('aria-sort')).toBe('descending')
})

test('one page of several is not sorted by itself', () => {
  // Two pages and no `onSort`: the table has only a part of the list, so the head is plain text
  // instead of a button.
  render(<Table columns={columns} data={guru} pagination={{ currentPage: 1, totalPages: 2 }} />)
  expect(screen.queryByRole('button', { name: 'Nama' })).toBeNull()
})

test('a press on a row is told from one on its buttons; columns without a field sort by what they say', async () => {
  const user = userEvent.setup()
  const open = vi.fn<(row: Guru) => void>()
  // The values are -4, 0 and -24, so ascending order puts the most hours first. No row has a field
  // `_load`; only `sortValue` can give this order.
  const hours: TableColumn<Guru> = { key: '_load', label: 'Beban', sortable: true, sortValue: ({ jam }) => -(jam ?? 0) }
  render(
    <Table
      columns={[...columns, hours]}
      data={guru}
      onRowClick={open}
      actions={() => <button type="button">Hapus</button>}
    />,
  )
  await user.click(screen.getByText('Beban'))
  expect(firstCells()).toEqual(['ahmad', 'Eka', 'Bagas'])
  await user.click(screen.getAllByText('Hapus')[0]!)
  expect(open).not.toHaveBeenCalled()
  await user.click(screen.getByText('Eka'))
  expect(open).toHaveBeenCalledExactlyOnceWith(guru[0])
})

test('a failed read is no empty list: it can be tried again', async () => {
  const user = userEvent.setup()
  const refetch = vi.fn<() => never>()
  // Still marked as failed in the second render, where only `data` is added: rows that are there
  // win over the error.
  const failed = { data: undefined, isError: true, error: new Error('x'), isFetching: false, refetch }
  const { rerender } = render(<Table name="Guru" columns={columns} data={failed as never} />)
  screen.getByText('Guru gagal dimuat')
  await user.click(screen.getByText('Coba lagi'))
  expect(refetch).toHaveBeenCalledOnce()
  // What has been read stays when only a later refresh fails.
  rerender(<Table name="Guru" columns={columns} data={{ ...failed, data: guru } as never} />)
  screen.getByText('Bagas')
})

test('a list that waits for a failed read shows that failure, and is read once it succeeds', async () => {
  const user = userEvent.setup()
  // Fails only the first time. The answer for the next read has to be set before the button is
  // pressed.
  const readYear = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Failure('Tahun tidak terbaca.'))
  function Register() {
    const meta = { shows: [] }
    const year = useQuery({ queryKey: ['stored-file', 'year'], queryFn: readYear, meta, retry: false })
    // Stays disabled until the year is there, so it never fails itself. The table is given only
    // this query, yet has to show why the other one failed and to repeat that one.
    const rows = useQuery({ queryKey: ['stored-file', year.data], queryFn: () => guru, meta, enabled: !!year.data })
    return <Table name="Guru" columns={columns} data={rows} />
  }
  render(<Register />, { wrapper: (props) => <QueryClientProvider client={cache} {...props} /> })
  await screen.findByText('Tahun tidak terbaca.')
  readYear.mockResolvedValue('2026')
  await user.click(screen.getByText('Coba lagi'))
  expect(await screen.findByText('Bagas')).toBeDefined()
})

test('a selection outlives the page that it was made on', async () => {
  const user = userEvent.setup()
  const report = vi.fn<(keys: string[]) => void>()
  function Register() {
    // `z` belongs to no row shown here, as if it had been chosen on another page. It has to
    // survive each change except the one that clears everything.
    const [selected, select] = useState(['z'])
    const change = (keys: string[]) => {
      report(keys)
      select(keys)
    }
    return (
      <Table name="Guru" columns={columns} data={guru} selectedRowKeys={selected} onSelectedRowKeysChange={change} />
    )
  }
  render(<Register />)
  await user.click(screen.getByLabelText('Pilih Bagas'))
  expect(report).toHaveBeenLastCalledWith(['z', 'b'])
  expect(screen.getByLabelText('Pilih semua').getAttribute('aria-checked')).toBe('mixed')
  // From a mixed state it selects the rest: `z` stays in front, the shown rows follow in their own
  // order, and `b` is not doubled.
  await user.click(screen.getByLabelText('Pilih semua'))
  expect(report).toHaveBeenLastCalledWith(['z', 'a', 'b', 'c'])
  await user.click(screen.getByText('Batalkan pilihan'))
  expect(report).toHaveBeenLastCalledWith([])
})

test('a phone shows the first records at once and the others right after', () => {
  // Has to come before the render, so that the timer that brings the other rows is already a fake
  // one.
  vi.useFakeTimers()
  const rows = Array.from({ length: 40 }, (_, i) => ({ id: i, nama: `Siswa ${i}` }))
  const { rerender } = render(<MobileDataList data={rows} />)
  expect(screen.getAllByRole('listitem')).toHaveLength(15)
  rerender(<MobileDataList data={[...rows]} />) // the same records, filtered anew
  act(() => void vi.advanceTimersByTime(250))
  expect(screen.getAllByRole('listitem')).toHaveLength(40)
})

test('records without a card of their own show what names them', async () => {
  const user = userEvent.setup()
  const view = vi.fn<(row: object) => void>()
  // The empty `mapel` must not count as a name, so `nama` is used. The second record has nothing
  // to show and is called by its place.
  const rows = [{ mapel: '', nama: 'Eka', nis: 17, status: 'AKTIF' }, { status: '' }]
  const pagination = { currentPage: 2, totalPages: 2, onPageChange: vi.fn<(page: number) => void>() }
  // `onAdd` without `canManage` brings no button to add. The pagination has no total either, so
  // the number of rows stands in.
  render(<MobileDataList title="Siswa" data={rows} onView={view} onAdd={() => {}} pagination={pagination} />)
  const [eka, other] = screen.getAllByRole('listitem').map((item) => within(item))
  eka!.getByText('17')
  eka!.getByText('AKTIF')
  other!.getByText('Item #2')
  await user.click(eka!.getByLabelText('Detail Eka'))
  expect(view.mock.calls).toEqual([[rows[0]]])
  expect(screen.queryByText('Tambah')).toBeNull()
  screen.getByText('Total: 2 Data')
  expect(screen.getByLabelText<HTMLButtonElement>('Halaman Berikutnya').disabled).toBe(true)
  await user.click(screen.getByLabelText('Halaman Sebelumnya'))
  expect(pagination.onPageChange).toHaveBeenCalledWith(1)
})

test('a card is opened by a press or a key, but not by choosing it', async () => {
  const user = userEvent.setup()
  const open = vi.fn<() => void>()
  const select = vi.fn<(selected: boolean) => void>()
  render(<CleanDeckCard title="Eka" onDetail={open} onSelect={select} showDetailButton={false} />)
  await user.click(screen.getByLabelText('Pilih item'))
  expect(select).toHaveBeenCalledWith(true)
  expect(open).not.toHaveBeenCalled()
  await user.click(screen.getByText('Eka'))
  await user.tab()
  await user.tab({ shift: true })
  // The click on the title was the first call, this key is the second.
  await user.keyboard('{Enter}')
  expect(open).toHaveBeenCalledTimes(2)
})

test('a light table shows zero, and nothing for what is missing', () => {
  // A check for truthy values would lose the zero; only the missing value may leave its cell
  // empty.
  const shifts = [{ jam: 0 }, { jam: null }]
  const { rerender } = render(<Tabular columns={[{ key: 'jam', label: 'Jam' }]} data={shifts} />)
  expect(screen.getAllByRole('cell').map((cell) => cell.textContent)).toEqual(['0', ''])
  rerender(<Tabular columns={[]} data={shifts} loading />)
  screen.getByText('Memuat data...')
  rerender(<Tabular columns={[]} data={[]} />)
  screen.getByText('Tidak ada data ditemukan')
})

test('a long list is drawn to its end, also when a search narrows it while it grows', async () => {
  const many = Array.from({ length: 300 }, (_, n) => ({ id: `${n}`, nama: `Guru ${n}`, jam: n }))
  const view = render(<Table columns={columns} data={many} />)
  // At the moment at which more rows are asked for, and none of them is drawn yet.
  await new Promise<void>((narrowed) => {
    setTimeout(() => {
      // Runs outside `act` on purpose of timing: the list shrinks from 300 to 100 while it is
      // still growing, and must still reach its last row.
      view.rerender(<Table columns={columns} data={many.slice(0, 100)} />)
      narrowed()
    }, 200)
  })
  expect(await screen.findByText('Guru 99')).toBeTruthy()
  // The same records, made anew by whoever shows them, and one less.
  view.rerender(<Table columns={columns} data={many.slice(1, 100).map((row) => ({ ...row }))} />)
  // Asked without waiting: new objects for the same records must not send the list back to its
  // first rows.
  expect(screen.queryByText('Guru 99')).toBeTruthy()
})
