import { findPrincipal } from '@/print/signers/principal'

import type { PrincipalSources } from './request'

export type Principal = {
  name: string
  /** With its prefix. */
  number: string
}

/** Print their own warning: nobody signs a letter under this name unnoticed. */
const unknown = { name: 'DRS. H. CONTOH KEPSEK, M.Pd.', nip: '00000000 000000 0 000' }

/** The two lines under the principal's signature in a drawn PDF. */
export function principalLines(sources: PrincipalSources): Principal {
  const { name, nip } = findPrincipal(sources)
  return { name: name || unknown.name, number: `NIP. ${nip || (name ? '-' : unknown.nip)}` }
}
