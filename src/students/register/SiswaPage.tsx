/*
 * Frames SiswaView with a title, a guide, a permission message and two totals. The rights come
 * first: a reader bound to one class gets a different title and no totals. The open record is read
 * through the same hook and key that SiswaView uses, so the back button of the frame closes the
 * profile shown inside it.
 */
import { GraduationCap, School } from 'lucide-react'

import { useAcademicStats } from '@/academic/queries'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useOpenRecord } from '@/ui/frame/useOpenRecord'

import { useRegisterRights } from './rights'
import SiswaView from './SiswaView'

/** The register of all students, or of a homeroom teacher's class. */
export default function SiswaPage() {
  const may = useRegisterRights()
  const { openId, closeRecord } = useOpenRecord('siswa')
  const stats = useAcademicStats(may.view && !may.ownClassId)
  // A dash stands in until the data has arrived. A real zero is still shown as 0, because ?? gives
  // way only to null and undefined.
  const figures = [
    {
      title: 'Total Siswa',
      value: stats.data?.total_siswa.toLocaleString('id-ID') ?? '-',
      subtitle: 'Siswa terdaftar',
      icon: <GraduationCap />,
    },
    { title: 'Total Kelas', value: stats.data?.total_kelas ?? '-', subtitle: 'Rombongan belajar', icon: <School /> },
  ]
  const hasFigures = !openId && !may.ownClassId
  return (
    <AcademicPageLayout
      title={may.ownClassId ? 'Siswa Kelas Saya' : 'Data Master Siswa'}
      instruction={guide}
      hardeningModuleKey="academic_siswa"
      canView={may.view}
      permissionMessage="Anda tidak memiliki izin untuk mengakses data siswa."
      isLoadingStats={hasFigures && stats.isLoading}
      stats={hasFigures ? figures : []}
      onBack={openId ? closeRecord : undefined}
    >
      <SiswaView />
    </AcademicPageLayout>
  )
}

/**
 * Stands below the component that reads it, which works because rendering starts only after the
 * whole module has run.
 */
const guide = {
  title: 'Panduan Data Siswa',
  description: 'Daftar induk seluruh siswa. Presensi, nilai, kartu, dan portal orang tua mengambil datanya dari sini.',
  items: [
    { text: 'Klik nama, NIS, NISN, catatan, atau nomor kartu untuk memperbaikinya langsung di tabel.' },
    { text: 'Centang siswa untuk pindah kelas, mutasi, atau kelulusan sekaligus.' },
    { text: 'Siswa yang sudah lulus atau keluar tampil setelah saringan Status diubah.' },
    { text: 'Menu Lainnya memuat cek Excel, cek NIS/NISN, pembuatan NIS, dan akun massal.' },
  ],
}
