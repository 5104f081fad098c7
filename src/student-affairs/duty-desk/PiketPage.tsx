/*
 * Puts DutyDesk in the academic page layout, with a title taken from the persona and a short
 * guide. The last segment of the URL path chooses the tab on which the desk opens, and the whole
 * path is the desk's key.
 */
import { useLocation } from 'react-router'

import { useIsReader } from '@/core/rights'
import { keepsDutyDesk } from '@/student-affairs/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { DutyDesk } from './DutyDesk'
import { useDeskRights } from './useDeskRights'
import { usePersona } from './usePersona'

/** The dock's entries that open another tab than the first. */
const firstTabs: Record<string, 'terlambat' | 'riwayat' | undefined> = {
  terlambat: 'terlambat',
  'jurnal-piket': 'riwayat',
}

/** The duty teacher's desk, as a page of its own. */
export default function PiketPage() {
  const persona = usePersona(useDeskRights().mainDesk)
  // A path ending in 'jurnal-piket' gives the first tab 'riwayat', and an unlisted ending gives
  // undefined. Without the key React could keep the mounted desk, and its state, when only the
  // path changes.
  const { pathname } = useLocation()
  return (
    <AcademicPageLayout
      title={persona.title}
      hardeningModuleKey="kesiswaan_piket"
      instruction={guide}
      canView={useIsReader(keepsDutyDesk)}
      permissionMessage="Halaman ini untuk guru piket dan petugas piket jurusan."
    >
      <DutyDesk key={pathname} persona={persona} firstTab={firstTabs[pathname.split('/').at(-1)!]} />
    </AcademicPageLayout>
  )
}

/**
 * Read only while rendering, when the module has been evaluated, so it may stand below the
 * component.
 */
const guide = {
  title: 'Panduan Meja Piket',
  items: [
    { text: 'Terbitkan izin dengan kartu, kode QR atau nama siswa, lalu serahkan slipnya untuk diperiksa di gerbang.' },
    { text: 'Izin keluar sementara berlaku 45 menit. Hubungi siswa atau orang tuanya bila terlewati.' },
    { text: 'Di akhir tugas, cetak laporan dari tab Rekap.' },
  ],
}
