/*
 * Puts the PiketSecurity panel in the academic page layout with a guide for the gate, and lets the
 * verifiesPermits check decide who may view it.
 */
import { useIsReader } from '@/core/rights'
import { verifiesPermits } from '@/student-affairs/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { PiketSecurity } from './PiketSecurity'

/** The gate's check of exit permits, as a page of its own. */
export default function PiketSecurityStandalonePage() {
  // useIsReader is a hook although it is called inside a prop, so no conditional return may be
  // placed above this one.
  return (
    <AcademicPageLayout
      title="Pos Satpam: Verifikasi Gerbang & Izin Keluar"
      hardeningModuleKey="kesiswaan_pos_keamanan"
      instruction={guide}
      canView={useIsReader(verifiesPermits)}
    >
      <PiketSecurity />
    </AcademicPageLayout>
  )
}

/**
 * The guide quotes the button 'Siswa Kembali' by its label in PiketSecurity, so the two texts have
 * to change together.
 */
const guide = {
  title: 'Panduan Pos Satpam & Petugas Gerbang',
  description:
    'Halaman khusus ini digunakan oleh Petugas Keamanan / Satpam Gerbang untuk memverifikasi keabsahan surat izin keluar siswa di gerbang sekolah.',
  items: [
    { text: 'Pindai QR Code pada slip siswa atau tempelkan kartu RFID siswa ke reader.' },
    { text: 'Verifikasi status hijau (IZIN VALID) sebelum mengizinkan siswa melewati gerbang.' },
    { text: "Klik tombol 'Siswa Kembali' ketika siswa kembali memasuki gerbang sekolah." },
  ],
}
