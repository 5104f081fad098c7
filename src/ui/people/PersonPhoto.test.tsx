/*
 * Renders the photo and the student chip inside the shared query cache and checks what a reader
 * would see, by role or by plain text.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { PersonPhoto } from './PersonPhoto'
import { StudentIdentityChip } from './StudentIdentityChip'

afterEach(cleanup)

test('a broken photo gives way to initials until there is another one', () => {
  const photo = (foto: string) => (
    <QueryClientProvider client={cache}>
      <PersonPhoto name="raden ajeng Kartika" foto={foto} />
    </QueryClientProvider>
  )
  const { rerender } = render(photo('lama.jpg'))
  fireEvent.error(screen.getByRole('img'))
  expect(screen.queryByRole('img')).toBeNull()
  screen.getByText('RA')
  rerender(photo('baru.jpg'))
  screen.getByRole('img', { name: 'raden ajeng Kartika' })
  // The first address is tried afresh: the mark that it was broken went away with its image when
  // the address changed.
  rerender(photo('lama.jpg'))
  screen.getByRole('img')
})

// In the first row the letter is trimmed but the name keeps its space, hence "E eka". Without a
// name the figure adds no text, so only the dash shows.
test.each([
  [{ nama: ' eka', nis: '12', tahunPelajaran: '2026/2027' }, 'E ekaNIS: 12 • TP 2026/2027'],
  [{ nama: 'Eka', kelas: 'X 1', jurusan: 'RPL', showMeta: false }, 'EEka'],
  [{ jurusan: 'RPL' }, '—RPL'],
])('the chip of %j', (student, text) => {
  const { container } = render(
    <QueryClientProvider client={cache}>
      <StudentIdentityChip {...student} />
    </QueryClientProvider>,
  )
  expect(container.textContent).toBe(text)
})
