import type { ReactNode } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/structure/embeds'
import { UsersPage } from '@/access/admin/embeds'
import { CetakBerkasPage } from '@/print/centre/embeds'
import { SiswaPage } from '@/students/embeds'
import { GuruPage } from '@/teachers/register/embeds'

type Section = { subtab: string; label: string; content: ReactNode }

const division = (code: string): Section => ({
  subtab: 'struktur_organisasi',
  label: 'Organisasi',
  content: <DivisiStrukturOrganisasiView divisionCode={code} />,
})

/** What there is already of desks that are still to come, by the `tab` and `subtab` in the address. */
export const readySections: Record<string, Section[]> = {
  admin: [
    { subtab: 'guru', label: 'Guru & Staf', content: <GuruPage /> },
    { subtab: 'siswa', label: 'Data Master Siswa', content: <SiswaPage /> },
    { subtab: 'pengguna', label: 'Pengguna', content: <UsersPage /> },
    { subtab: 'cetak', label: 'Cetak Berkas', content: <CetakBerkasPage /> },
  ],
  hubin: [division('HUBIN')],
  bkk: [division('BKK')],
}
