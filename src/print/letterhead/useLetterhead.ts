import { useState } from 'react'

import { signingCity } from '@/print/pdf/headings'
import { findPrincipal } from '@/print/signers/principal'

import { usePrintHeaderData } from './usePrintHeaderData'

/** The school on a paper that is both shown and drawn: `switches` are the desk's, `logos` those that they leave on. */
export function useLetterhead() {
  const {
    tenantInfo: letterhead,
    rawSekolah: sekolah,
    rawTenant,
    logoDaerahBase64,
    logoSekolahBase64,
  } = usePrintHeaderData()
  const [showLogoDaerah, onToggleLogoDaerah] = useState(true)
  const [showLogoSekolah, onToggleLogoSekolah] = useState(true)
  return {
    letterhead,
    sekolah,
    city: signingCity(sekolah, rawTenant),
    principal: findPrincipal({ sekolah, tenantInfo: rawTenant }),
    logos: {
      logoDaerahBase64: showLogoDaerah ? logoDaerahBase64 : null,
      logoSekolahBase64: showLogoSekolah ? logoSekolahBase64 : null,
    },
    switches: { allowLogoToggles: true, showLogoDaerah, showLogoSekolah, onToggleLogoDaerah, onToggleLogoSekolah },
  }
}
