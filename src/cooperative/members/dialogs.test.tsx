/*
 * Runs the member dialogs and the savings and loan embeds as a signed-in user would, and checks
 * both what appears and what goes to the server. Each test calls `show` to sign in and open its
 * content, waits for text to arrive, acts by visible labels, and then reads the recorded requests
 * or a spy.
 */
import { screen, waitFor } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { withoutPictures } from '@tests/files'
import { atReaderSpeed, fillIn, press, pressLabel, user } from '@tests/screen'
import { Suspense, type ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'

import { Loans } from '@/cooperative/loans/embeds'
import { CategoriesTable, Savings } from '@/cooperative/savings/embeds'

import { MemberBulkAddModal, MemberDetailModalProxy, MemberSavingsPassbookModal } from './embeds'

/**
 * Signing in comes first, so that the content is already rendered as that user. The member dialogs
 * are lazy components and suspend while their code loads, hence the `Suspense` and the awaited
 * queries that follow in the tests.
 */
async function show(content: ReactNode, who = 'koperasi') {
  await signIn(`${who}@sekolah.test`)
  showDialog(
    <MemoryRouter>
      <Suspense>{content}</Suspense>
    </MemoryRouter>,
  )
}
const nothing = () => {}

test('in the portal an officer sees only what is their own', async () => {
  await show(
    <>
      <Savings own />
      <Loans own />
    </>,
  )
  await screen.findByText(/^Riwayat: Nining/)
  await screen.findByText('Belum ada pinjaman')
  // Checked after both texts have appeared; any earlier, an empty list could merely mean that
  // nothing had loaded yet.
  expect(requests('get', '/cooperative/savings')).toEqual([])
})

test('a member prints their own passbook', async () => {
  withoutPictures()
  await show(<MemberSavingsPassbookModal memberId="anggota-siswa" onClose={nothing} />, 'siswa')
  await screen.findByText('Mutasi Rekening & Riwayat Transaksi')
  await press('Cetak Rekap Buku Tabungan')
  expect(await screen.findByText('REKAP BUKU TABUNGAN ANGGOTA')).toBeTruthy()
})

test('a new PIN is sent only with six digits', async () => {
  await show(<MemberDetailModalProxy canUpdate memberId="anggota-siswa" onClose={nothing} />)
  await press('Ganti PIN')
  await fillIn('PIN Baru (6-Digit)', '12{Enter}')
  await screen.findByText('PIN harus berupa 6 digit angka.')
  atReaderSpeed()
  await fillIn('PIN Baru (6-Digit)', '0012345678{Enter}')
  await screen.findByText(/nomor kartu/)
  await fillIn('PIN Baru (6-Digit)', '654321')
  await press('Simpan PIN Baru')
  await screen.findByText('PIN transaksi berhasil diubah.')
  // One entry for the whole test: the two digits and the ten digits were both submitted with
  // Enter, and neither may show up here.
  expect(requests('put').map(({ body }) => body)).toEqual([{ pin: '654321' }])
})

test('the ticked staff are enrolled at once', async () => {
  const onSuccess = vi.fn<() => void>()
  await show(<MemberBulkAddModal onClose={nothing} onSuccess={onSuccess} />)
  await press('Guru / Staf')
  await pressLabel(/Yuliana Puspitasari/)
  await press('Daftarkan 1 Anggota')
  await waitFor(() => expect(onSuccess).toHaveBeenCalled())
  expect(requests('post')[0]!.body).toEqual({ personType: 'guru', personIds: ['guru-bpbk'] })
})

test('a reader of the categories changes nothing', async () => {
  const change = vi.fn<() => void>()
  // One spy stands behind all four callbacks, so a single assertion covers them.
  const actions = { onToggleActive: change, onEdit: change, onDelete: change, onOpenCreate: change }
  await show(
    <CategoriesTable
      {...actions}
      categories={[{ id: '1', code: 'THR', name: 'Raya' }]}
      loadingCategories={false}
      canEditCategories={false}
    />,
  )
  await user.click(await screen.findByTitle('Aksi tidak diizinkan'))
  expect(screen.getAllByRole('button')).toHaveLength(1)
  expect(change).not.toHaveBeenCalled()
})
