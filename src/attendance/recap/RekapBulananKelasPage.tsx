/*
 * Puts the monthly class recap into the academic page frame and lets the address preselect what it
 * shows.
 */
import { useSearchParams } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import RekapBulananKelasContent from './RekapBulananKelasContent'

const instruction = {
  title: 'Panduan Rekap Bulanan',
  description: 'Laporan kehadiran akumulatif seluruh siswa kelas dalam satu bulan.',
  items: [
    { text: 'Pilih kelas dan bulan untuk melihat rekap bulanan kelas.' },
    { text: 'Gunakan sakelar Tampilan untuk beralih antara mode Total Akumulasi dan Detail Per Hari.' },
  ],
}

export default function RekapBulananKelasPage() {
  // Links must use `kelas_id` and `jurusanId` exactly, in two spellings. A missing one is read as
  // null and passed on as undefined, like a prop not given.
  const [address] = useSearchParams()
  return (
    <AcademicPageLayout
      title="Rekap Bulanan Kelas"
      instruction={instruction}
      hardeningModuleKey="rekapbulanankelaspage"
    >
      <RekapBulananKelasContent
        initialKelasId={address.get('kelas_id') ?? undefined}
        jurusanId={address.get('jurusanId') ?? undefined}
      />
    </AcademicPageLayout>
  )
}
