/*
 * Wraps the monthly subject recap in the academic page layout, giving it a title, a three-part
 * stat and the guide texts. The page holds no state and passes nothing to the content, so
 * choosing, reading and exporting are left to RekapBulananMapelContent.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import RekapBulananMapelContent from './RekapBulananMapelContent'

const instruction = {
  title: 'Panduan Rekap Bulanan Mapel',
  description: 'Laporan rekapitulasi presensi siswa per mata pelajaran secara bulanan.',
  items: [
    { text: 'Pilih kelas, mata pelajaran, dan bulan untuk menampilkan rekapitulasi.' },
    { text: 'Gunakan tombol Ekspor Excel atau Unduh PDF untuk mengunduh laporan resmi.' },
  ],
}

export default function RekapBulananMapelPage() {
  return (
    <AcademicPageLayout
      title="Rekap Bulanan Mapel"
      instruction={instruction}
      hardeningModuleKey="rekapbulananmapelpage"
      stats={[{ title: 'Rekap', value: 'Mapel', subtitle: 'Laporan Kehadiran' }]}
    >
      <RekapBulananMapelContent />
    </AcademicPageLayout>
  )
}
