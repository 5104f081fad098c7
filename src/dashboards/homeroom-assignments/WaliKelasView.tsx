/*
 * Shows the homeroom assignments, either as a bare list for embedding or as a full page with
 * figures, a filter bar and that same list. The rights of the current user decide both what is
 * drawn and whether the list may be changed. On the full page the filter hook holds the year and
 * the search text: the bar changes them, the list reads them, and the list can set the year itself
 * through `onShowYear`.
 */
import { GraduationCap, Network, School, Users } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { appointsHomerooms, readsHomerooms } from '@/dashboards/readers'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { WaliKelasList } from './WaliKelasList'

type Props = {
  /** The year to begin with; without the frame, the only one. */
  tahunPelajaranId?: string
  /**
   * Takes effect just for a user who may view; without that right the framed layout is drawn all
   * the same, with `canView` false.
   */
  hideLayout?: boolean
}

/** Which teacher leads which class. */
export default function WaliKelasView({ tahunPelajaranId, hideLayout = false }: Props) {
  const { isAuthenticated } = useRoleFlags()
  const canManage = useIsReader(appointsHomerooms)
  const canView = useIsReader(readsHomerooms)
  // The flag is false for the bare list and for users without the right, as neither is shown the
  // figures.
  const stats = useAcademicStats(canView && !hideLayout)
  const filter = useAcademicFilter({ enableTp: true, enableSearch: true, initialTpId: tahunPelajaranId })
  const navigate = useNavigate()

  // Stands after the hooks, because React needs the same hooks in the same order on each render.
  if (hideLayout && canView) return <WaliKelasList selectedTpId={tahunPelajaranId} canManage={canManage} />

  // `of` picks both the field and the target: 'kelas' reads `total_kelas` and opens
  // `/academic/kelas`. The test is on the loaded data and not on the number, so a total of 0 shows
  // as "0" and "-" is left for data that is absent.
  const figure = (title: string, of: 'kelas' | 'guru' | 'siswa') => ({
    title,
    value: stats.data ? stats.data[`total_${of}`].toLocaleString('id-ID') : '-',
    onClick: () => void navigate(`/academic/${of}`),
  })
  return (
    <AcademicPageLayout
      title="Penugasan Wali Kelas"
      hardeningModuleKey="walikelas"
      instruction={guide}
      canView={canView}
      isLoading={!isAuthenticated}
      isLoadingStats={stats.isLoading}
      stats={[
        { ...figure('Total Kelas', 'kelas'), icon: <School /> },
        { ...figure('Total Guru', 'guru'), icon: <Users /> },
        { ...figure('Total Siswa', 'siswa'), icon: <GraduationCap /> },
        {
          title: 'Pemetaan Wali Kelas',
          value: 'Diagram Struktur',
          subtitle: 'Gunakan diagram agar pemetaan lebih mudah',
          icon: <Network />,
          onClick: () => void navigate('/academic/struktur-organisasi?tab=WALI_KELAS'),
        },
      ]}
    >
      <FailedRead query={stats} name="Statistik" />
      <AcademicFilterBar {...filter.toolbarProps} variant="plain" searchPlaceholder="Cari kelas atau wali kelas..." />
      <WaliKelasList
        selectedTpId={filter.values.tahunPelajaranId || tahunPelajaranId}
        searchQuery={filter.searchQuery}
        canManage={canManage}
        onShowYear={filter.toolbarProps.setTahunPelajaranId}
      />
    </AcademicPageLayout>
  )
}

const guide = {
  title: 'Panduan Wali Kelas',
  description: (
    <>
      <p>
        Menentukan guru penanggung jawab untuk setiap rombongan belajar. Wali kelas memiliki hak otorisasi presensi,
        catatan siswa, dan penerbitan rapor.
      </p>
      <p>
        <strong>Fungsi:</strong> Menugaskan wali kelas di setiap kelas.
      </p>
      <p>
        <strong>Waktu Penggunaan:</strong> Setiap awal semester atau tahun ajaran baru.
      </p>
    </>
  ),
  items: [
    { text: 'Pilih kelas dan tentukan guru yang bertugas sebagai wali kelas.' },
    { text: 'Cetak SK Wali Kelas langsung melalui tombol aksi atau generator SK massal.' },
  ],
}
