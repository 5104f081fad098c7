/*
 * Makes the image fail twice by hand and checks which address it takes after each failure, until
 * no place is left to look.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { PhotoPreviewModal } from './PhotoPreviewModal'

afterEach(cleanup)

test('a photo is looked for at the school’s server, then at its own address, then given up', () => {
  const address = 'http://localhost:5000/uploads/kbm.jpg' // as a development server once stored it
  render(<PhotoPreviewModal isOpen onClose={() => {}} photoUrl={address} />, {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  })
  const image = () => screen.getByAltText<HTMLImageElement>('Foto Bukti Pembelajaran Kelas')
  // Were the first address the record's own already, the step to the second could not be seen.
  expect(image().src).not.toBe(address)
  fireEvent.error(image())
  expect(image().src).toBe(address)
  fireEvent.error(image())
  screen.getByText('File foto bukti KBM tidak dapat ditemukan pada server.')
  // With no address left there is nothing to download, and the badge must not vouch for a photo
  // that nobody sees.
  expect(screen.queryByText('Unduh Foto')).toBeNull()
  expect(screen.queryByText(/TERVERIFIKASI/)).toBeNull()
})
