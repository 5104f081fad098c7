import { findPrincipal } from '@/print/signers/principal'

import type { PrincipalSources } from './request'

export type Principal = {
  name: string
  /** With its prefix. */
  number: string
}

const DOTS = '.'.repeat(40)

/** The two lines under the principal's signature in a drawn PDF, to be filled in by hand where nobody is known. */
export function principalLines(sources: PrincipalSources): Principal {
  const { name, nip } = findPrincipal(sources)
  return { name: name || DOTS, number: `NIP. ${nip || (name ? '-' : DOTS)}` }
}
