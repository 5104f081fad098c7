/*
 * Gathers what a printed curriculum document needs: letterhead data, and the signers together with
 * town and school name. The people and the town come from useDocumentSigners for the given year,
 * the school's name from two queries of its own.
 */
import { useQuery } from '@tanstack/react-query'

import { academicQueries } from '@/academic/queries'
import { myTenantQuery } from '@/core/tenant'
import type { KurikulumSigners } from '@/curriculum/planning/rules'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'

import { useDocumentSigners } from './useDocumentSigners'

/** Who signs a year's curriculum documents. Whatever the school's records lack has a neutral text. */
export function useKurikulumSigners(tahunPelajaranId?: string) {
  const { kepsek, wakasekKurikulum, city, isLoading } = useDocumentSigners({ tahunPelajaranId })
  const { data: sekolah } = useQuery(academicQueries.sekolah())
  const { data: tenant } = useQuery(myTenantQuery())
  // `||` rather than `??`, so that an empty name or number gets its substitute too. The school's
  // name tries the school record, then the tenant, then a general word.
  const resolvedSigners: KurikulumSigners = {
    kepsekNama: kepsek.personName || 'Kepala Sekolah',
    kepsekNip: kepsek.nip || '-',
    wakaNama: wakasekKurikulum.personName || 'Wakasek Bidang Kurikulum',
    wakaNip: wakasekKurikulum.nip || '-',
    kota: city,
    sekolahNama: sekolah?.nama || tenant?.name || 'Satuan Pendidikan',
  }
  // A hook inside the return: an early return above it would change the order of hooks.
  return { headerData: usePrintHeaderData(), resolvedSigners, isLoading }
}
