/*
 * Gathers the saved KOSP document and the school data from which a new one can be built. The reads
 * run side by side, and their results are joined into one sources object only when all have
 * succeeded. Until then the caller gets undefined there, along with the saved query and the first
 * read that failed.
 */
import { useQuery } from '@tanstack/react-query'

import { kalenderQueries } from '@/academic/calendar/queries'
import { useJurusanOptions } from '@/academic/majors/queries'
import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { resolveMediaUrl } from '@/core/request'
import { strukturKurikulumQuery } from '@/curriculum/structure/queries'
import { useMajorGrades } from '@/curriculum/structure/useMajorGrades'
import { mitraQueries } from '@/internship/partners/queries'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { useLessonHours } from '@/schedule/queries'

import { kospQuery } from './queries'
import type { KospSources } from './template'

/** A year's saved document, and all that a new one is made of. Nothing is made of a read that has failed. */
export function useKospSources(tahunPelajaranId: string, year: string) {
  const { hasMajors, isJenjangSmk } = useJenjang()
  const gradesOf = useMajorGrades()
  // Kept out of the reads below, so its failure shows on the returned saved query and not in
  // failed.
  const saved = useQuery(kospQuery(tahunPelajaranId))
  const tree = useQuery(strukturQueries.holders(tahunPelajaranId))
  const structure = useQuery(strukturKurikulumQuery({ tahun_pelajaran_id: tahunPelajaranId, limit: 500 }))
  const calendar = useQuery(kalenderQueries.events(tahunPelajaranId))
  // Only a vocational school asks for partners. For others the query stays disabled, which counts
  // as neither loading nor failed, so it does not hold up the rest.
  const partners = useQuery({ ...mitraQueries.whole(), enabled: isJenjangSmk })
  const [profile, majors, hours] = [useQuery(academicQueries.sekolah()), useJurusanOptions(), useLessonHours()]
  const { kepsek, wakasekKurikulum: waka, titimangsa } = useDocumentSigners({ tahunPelajaranId })
  const header = usePrintHeaderData()

  const reads = [tree, structure, calendar, partners, profile, { ...majors, isFetching: false }, hours]
  // The address of the logo is only used when the header has no embedded image of it.
  const { name, address, logo_url } = header.tenantInfo
  // A read that fails on a later refetch also counts, even if it still holds older data, and takes
  // the sources away again.
  const isWhole = !header.isLoading && reads.every(({ isLoading, isError }) => !isLoading && !isError)
  // The team comes from the saved document, so there are no sources before that has arrived.
  const sources: KospSources | undefined =
    isWhole && saved.data
      ? {
          year,
          school: {
            name,
            address,
            logo: header.logoSekolahBase64 ?? (logo_url && resolveMediaUrl(logo_url)),
            titimangsa,
            isVocational: isJenjangSmk,
          },
          kepsek,
          waka,
          gradesOf,
          team: saved.data.tim_penyusun,
          tree: tree.data ?? {},
          majors: hasMajors ? majors.rawList : [],
          structure: structure.data ?? [],
          calendar: calendar.data ?? [],
          hours: hours.data,
          partners: partners.data ?? [],
        }
      : undefined
  // With several failures, this is the first in the order of reads.
  return { saved, sources, failed: reads.find(({ isError }) => isError) }
}
