/*
 * Sets up two queries, the second disabled until the first has data, lets the first fail, and
 * checks that Reading shows this failure for the second.
 */
import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { Failure } from '@/core/request'

import { Reading } from './Feedback'

/**
 * Serves both queries, so its count of calls covers the two together.
 */
const read = vi.fn<() => Promise<string>>()
const useYear = () => useQuery({ queryKey: ['tahun-pelajaran'], queryFn: read })

/** Waits for the year, and is never asked without one. */
function Lessons() {
  const year = useYear()
  return <Reading query={useQuery({ queryKey: ['jadwal-kbm', year.data], queryFn: read, enabled: !!year.data })} />
}

test('what a failed read keeps from being asked shows that failure, and a page around it does not load for ever', async () => {
  read.mockRejectedValue(new Failure('Ditolak.', { isRefusal: true, status: 403 }))
  // Lessons mounts only after the year has failed, and then uses the same query again.
  const Page = () => (useYear().isLoading ? 'Memuat' : <Lessons />)
  render(<Page />, { wrapper: (props) => <QueryClientProvider client={cache} {...props} /> })
  await screen.findByText('Ditolak.')
  // Leaves time for a loop to show: if mounting Lessons asked again, Page would return to Memuat,
  // unmount it and start over.
  await new Promise((resolve) => setTimeout(resolve, 300))
  screen.getByText('Ditolak.')
  // One call means that the year was not read again and that the timetable was never asked for.
  expect(read).toHaveBeenCalledOnce()
})
