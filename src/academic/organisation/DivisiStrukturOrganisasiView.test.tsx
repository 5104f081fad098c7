/*
 * Drives the division's organisation view as different signed-in users, from appointing staff to
 * the printed table, and checks separately how the duties of a post are found. `show` supplies the
 * providers and the toasts that the view's messages need.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { requests, signIn } from '@tests/app'
import type { ComponentProps } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { Toasts } from '@/ui/feedback/Toasts'

import { dutiesOf } from './divisi'
import DivisiStrukturOrganisasiView from './DivisiStrukturOrganisasiView'

const user = userEvent.setup()
const show = (props: ComponentProps<typeof DivisiStrukturOrganisasiView>) =>
  render(
    <QueryClientProvider client={cache}>
      <ConfirmProvider>
        <DivisiStrukturOrganisasiView {...props} />
        <Toasts />
      </ConfirmProvider>
    </QueryClientProvider>,
  )

test('the head of a division appoints his own people, and prints who does what', async () => {
  await signIn('kesiswaan@sekolah.test')
  show({ divisionCode: 'KESISWAAN' })
  // The text sits inside the post's button, and that is what gets clicked.
  await user.click((await screen.findByText('Staf OSIS')).closest('button')!)
  await user.type(await screen.findByLabelText(/^Guru atau Staf/), 'Rina Marlina')
  await user.click(await screen.findByText(/^Rina Marlina.*NIP/))
  const title = screen.getByLabelText('Sebutan Jabatan')
  // The field may already hold a title, and typing would add to it.
  await user.clear(title)
  await user.type(title, 'Pembina OSIS')
  await user.click(screen.getByText('Tugaskan'))
  // Waiting for the toast makes sure that the request was sent before its body is examined.
  await screen.findByText('Penugasan staf berhasil disimpan')
  expect(requests('post')[0]!.body).toMatchObject({ assignment_flag: 'OSIS', custom_title: 'Pembina OSIS' })

  await user.click(screen.getByRole('button', { name: /^Cetak Bagan/ }))
  const rows = (await screen.findAllByRole('row')).map(({ textContent }) => textContent)
  // A row's text joins its cells without spaces: number, post, duties, holder, status. OSIS is
  // third because the numbering starts with the head. Either title is accepted, but the new holder
  // has to be there.
  expect(rows).toContainEqual(expect.stringMatching(/^3(Staf|Pembina) OSIS.*Rina Marlina, S.Pd.Aktif Ditugaskan$/))
  expect(rows).toContainEqual(expect.stringMatching(/^4Staf Prestasi.*— Belum Diisi —Formasi Terbuka$/))
})

test('who only watches is told so', async () => {
  await signIn('kepsek@sekolah.test')
  show({ divisionCode: 'HUBIN', readOnly: true })
  await user.click(await screen.findByText('Staf BKK'))
  await screen.findByText('Mode pantau (Read-only): Anda tidak memiliki izin mengubah struktur ini.')
  // Checked after the message has appeared, when the click has been dealt with; earlier, a missing
  // dialog would prove nothing.
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('a division without posts says so', async () => {
  await signIn()
  show({ divisionCode: 'HUMAS' })
  await screen.findByText('Formasi Divisi Belum Tersedia')
  expect(screen.queryByText('Struktur Organisasi Divisi HUMAS')).not.toBeNull()
})

/**
 * A post reduced to what the cases vary, its label and its slot.
 */
const titled = (label: string, assignmentFlag?: string) => {
  return { id: '', label, subLabel: '', type: 'STRUCT' as const, data: { assignmentFlag }, children: [] }
}

// The label `Pembina` alone doesn't mention OSIS, so the first case passes only through the slot.
// The other two have no slot: one is known by words in its title, the last falls back to the
// general duties.
test.each([
  ['by its slot', titled('Pembina', 'OSIS'), /^Membina pengurus OSIS/],
  ['by its title', titled('Koordinator Prestasi Siswa'), /^Menjaring bakat/],
  ['as for all staff', titled('Pembina Upacara'), /^Membantu pimpinan/],
])('duties are found %s', (_, post, duties) => expect(dutiesOf('KESISWAAN', post)).toMatch(duties))
