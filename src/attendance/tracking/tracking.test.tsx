import { waitFor } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { getCurrentMonth } from '@/core/time'

test('a day of the month shows what this student did on it', async () => {
  await openApp('/attendance/tracking-siswa?siswa_id=siswa-0002')
  const tanggal = `${getCurrentMonth()}-02`
  await pressLabel(`Tanggal ${tanggal}`)
  await waitFor(() =>
    expect(requests('get', '/attendance/rekap/siswa/siswa-0002/harian').at(-1)?.query).toMatchObject({ tanggal }),
  )
})
