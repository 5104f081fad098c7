import type { ReactNode } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/structure/embeds'

type Section = { subtab: string; label: string; content: ReactNode }

const division = (code: string): Section => ({
  subtab: 'struktur_organisasi',
  label: 'Organisasi',
  content: <DivisiStrukturOrganisasiView divisionCode={code} />,
})

/** What there is already of desks that are still to come, by the `tab` and `subtab` in the address. */
export const readySections: Record<string, Section[]> = {
  bkk: [division('BKK')],
}
