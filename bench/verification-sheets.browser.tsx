import { QueryClientProvider } from '@tanstack/react-query'
import { snapdom } from '@zumer/snapdom'

import { cache } from '@/core/cache'
import { captureSheets, findSheets } from '@/print/capture/captureSheets'
import { paginateVerifikasiSheets } from '@/students/national/rules'
import { VerifikasiSheet } from '@/students/national/VerifikasiSheet'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const students = Array.from({ length: 38 * 6 }, (_, n) => ({
  id: `${n}`,
  nama: `Muhammad Rizky ${n}`,
  nisn: '0091234567',
  rombel: `X AKL ${n % 38}`,
}))
const input = {
  students,
  npsn: '20219876',
  sekolah: {},
  documentNumber: '1',
  titimangsaCity: 'Bandung',
  titimangsaDate: '5 Januari 2026',
  signers: { operatorDapodik: {}, waliKelas: {}, kepsek: {}, includeKepsekTier: true },
}

async function bareImages(stage: HTMLElement) {
  for (const sheet of findSheets(stage)) {
    const canvas = await (await snapdom(sheet, { backgroundColor: '#ffffff' })).toCanvas({ scale: 2.3, dpr: 1 })
    await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92))
  }
}

const timed = (capture: (stage: HTMLElement) => Promise<unknown>) => () => async () => {
  // New sheets each time: the renderer remembers those it has seen.
  const stage = await show(
    <QueryClientProvider client={cache}>
      {paginateVerifikasiSheets(students, true).map((page, place) => (
        <VerifikasiSheet key={place} page={page} input={input} number={place + 1} total={38} />
      ))}
    </QueryClientProvider>,
  )
  const start = performance.now()
  await capture(stage)
  return { milliseconds: performance.now() - start }
}

export default {
  title: 'Capturing the verification sheets of 38 classes',
  goal: 1.1,
  against: 'the bare image renderer',
  runs: 1,
  ours: timed((stage) => captureSheets(stage, { orientation: 'landscape', scale: 2.3, quality: 0.92, tall: 'shrink' })),
  reference: timed(bareImages),
} satisfies Benchmark
