import type { ReactNode } from 'react'

import { useLatestRead } from '@/print/preview/readiness'

import type { pklQueries } from './queries'

type Props = { list: ReturnType<typeof pklQueries.placements>; children: ReactNode }

/**
 * Around a paper that is made of this list: it may have been open since the morning, and a visit was recorded on a phone.
 */
export function LatestPlacements({ list, children }: Props) {
  useLatestRead('Daftar siswa', list)
  return children
}
