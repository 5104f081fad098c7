import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { signingDayIn } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import { cache } from '@/core/cache'
import { principalLines } from '@/print/pdf/principal'
import type { CetakBerkasRequest } from '@/print/pdf/request'

import { findPrincipal } from './principal'

/**
 * Who signs the drawn papers of a school year that is over, and when. Empty for the present year: the school's own signs.
 * The year is given by its id or as `2025/2026`.
 */
export async function signersOfYear(asked: string): Promise<Pick<CetakBerkasRequest, 'principal' | 'letterDate'>> {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  const year = years.find(({ id, tahun, is_active }) => [id, tahun].includes(asked) && !is_active)
  if (!year) return {}
  const [tree, sekolah] = await Promise.all([
    cache.fetchQuery(strukturQueries.holders(year.id)),
    cache.fetchQuery(academicQueries.sekolah(year.id)),
  ])
  const { name, nip } = findPrincipal({ tree, sekolah, isOtherYear: true })
  const principal = name && principalLines({ sekolah: { kepala_sekolah: name, nip_kepala: nip } })
  return { letterDate: signingDayIn(year), ...(principal && { principal }) }
}
