import { withUsualNames } from '@/academic/rules'

import type { PrincipalSources } from './request'

export type Principal = {
  name: string
  /** With its prefix. */
  number: string
}

/** Print their own warning: nobody signs a letter under this name unnoticed. */
const unknown = { name: 'DRS. H. CONTOH KEPSEK, M.Pd.', nip: '00000000 000000 0 000' }

/** Who signs for the school. */
export function findPrincipal({ strukturList, ...sources }: PrincipalSources): Principal {
  const [sekolah, tenantInfo] = [withUsualNames(sources.sekolah ?? {}), withUsualNames(sources.tenantInfo ?? {})]
  const unit = strukturList?.find(({ kode }) => kode === 'KEPALA_SEKOLAH')
  const guru = unit?.organizationalAssigns?.[0]?.User?.Guru
  const nip = sekolah.nip_kepala || tenantInfo.nip_kepala || guru?.nip || unknown.nip
  return {
    name: sekolah.kepala_sekolah || tenantInfo.kepala_sekolah || guru?.nama_guru || unknown.name,
    number: nip.startsWith('NIP') ? nip : `NIP. ${nip}`,
  }
}
