/*
 * Finds the names and numbers printed under the bell times, for the deputy head on the left and
 * the principal on the right. Each side tries its sources in order and ends with a plain title.
 */
import { useQuery } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import type { useRoleFlags } from '@/core/rights'
import { findPrincipal } from '@/print/signers/principal'
import { pickUnitHolder } from '@/print/signers/rules'
import { useDocumentSigners, useSignersRead } from '@/print/signers/useDocumentSigners'

type User = ReturnType<typeof useRoleFlags>['user']

/** Who signs the bell times. Where the chart names nobody: the list of units, then the user if he holds the post. */
export function useDistribusiSigners(tahunPelajaranId: string | undefined, holder?: User) {
  const { kepsek, wakasekKurikulum, isLoading } = useDocumentSigners({ tahunPelajaranId })
  // This stays false while the signers load, so the units are requested only once a name is known
  // to be missing.
  const isLacking = !isLoading && !(kepsek.personName && wakasekKurikulum.personName)
  const units = useQuery({ ...strukturQueries.units(), enabled: isLacking })
  useSignersRead(units, isLacking)

  const principal = findPrincipal({ strukturList: units.data })
  // Code and name are tested as one text, so the word may stand in either, in any case.
  const unit = units.data?.find(({ kode, nama }) => /KURIKULUM/i.test(`${kode} ${nama}`))
  const listed = pickUnitHolder(unit?.organizationalAssigns)?.User?.Guru
  // Name and number come from the same person, the first one with a name; a missing number becomes
  // '-' and is not borrowed from the next source.
  const first = (usual: string, ...people: { personName?: string | null; nip?: string | null }[]) => {
    const person = people.find(({ personName }) => personName)
    return { personName: person?.personName ?? usual, nip: person?.nip || '-' }
  }
  return {
    signerLeft: {
      roleTitle: 'Wakil Kepala Sekolah Bidang Kurikulum',
      ...first(
        'Wakasek Bidang Kurikulum',
        wakasekKurikulum,
        { personName: listed?.nama_guru, nip: listed?.nip },
        { personName: holder?.full_name, nip: holder?.nip || holder?.guru_profile?.nip },
      ),
    },
    signerRight: first('Kepala Sekolah', kepsek, { personName: principal.name, nip: principal.nip }),
  }
}
