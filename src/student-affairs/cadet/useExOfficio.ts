import { useQuery } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import { nipIn, unitSigner } from '@/print/signers/rules'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'

/** Who belongs to the programme by office: the principal, and the head of student affairs, who chairs it. */
export function useExOfficio(tahunPelajaranId?: string) {
  const { kepsek, city, titimangsa } = useDocumentSigners({ tahunPelajaranId })
  const tree = useQuery(strukturQueries.holders(tahunPelajaranId))
  const chair = unitSigner(['KESISWAAN', 'WAKA_KESISWAAN'].flatMap((code) => tree.data?.[code] ?? []))
  return { kepsek, chair: { personName: chair?.name ?? '', nip: nipIn(chair?.details) }, city, titimangsa, tree }
}
