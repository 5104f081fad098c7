/*
 * Composes the administration office's desk from its menu, its sections and a few dialogs. The
 * chosen period feeds the figures, and the figures together with the user's rights build the menu,
 * from which the desk and its categories are derived. The start page receives the same figures,
 * rights and menu, and reports back which section or dialog to open. Sections are switched by the
 * desk, while the open dialog is kept here, so a dialog does not depend on its section being
 * loaded.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { userHasCapability } from '@/core/auth'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { SarprasDenahTab, SarprasInventarisTab, SarprasPeminjamanTab, SarprasPerbaikanTab } from '@/facilities/embeds'
import { dknQueries } from '@/office/graduation/queries'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { DapodikIntegrationView } from '@/students/dapodik/embeds'
import { BukuIndukView } from '@/students/master-book/embeds'
import { MutasiKeluarModal, MutasiSiswaView } from '@/students/transfers/embeds'
import { KepegawaianDashboard } from '@/teachers/desk/embeds'
import { OnDemand } from '@/ui/form/OnDemand'

import { getTuMenuItems, getTuPresentCategories } from './menu'
import { tuStatsQuery } from './queries'
import { tuMenuCounts, type CanAccess, type HubDialog } from './rules'
import { TuBerandaTab } from './TuBerandaTab'

/**
 * A lazy view is fetched when React first renders it. Creating its element in the map of sections
 * below does not load it yet.
 */
const RapatManagementView = lazy(() => import('@/office/meetings/RapatManagementView'))
const SuratKeluarView = lazy(() => import('@/office/letters/SuratKeluarView'))
const SuratMasukView = lazy(() => import('@/office/letters/SuratMasukView'))
const BastIjazahModal = lazy(() => import('@/office/graduation/BastIjazahModal'))
const BastIjazahView = lazy(() => import('@/office/graduation/BastIjazahView'))
const DknPrintModal = lazy(() => import('@/office/graduation/DknPrintModal'))
const DknView = lazy(() => import('@/office/graduation/DknView'))
const SuratKeteranganModal = lazy(() => import('@/office/certificates/SuratKeteranganModal'))
const SuratKeteranganView = lazy(() => import('@/office/certificates/SuratKeteranganView'))

export default function TataUsahaDashboard() {
  const { user } = useRoleFlags()
  // An administrator has every right, whatever is listed.
  const can: CanAccess = (code) => userHasCapability(user, code)
  // The year and the semester are chosen once here; the year also serves the printing of the DKN.
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  // Waits until both pickers have loaded, or the figures would be asked for before the period is
  // settled and then asked for again.
  const stats = useLiveQuery({
    ...tuStatsQuery({ tahun_pelajaran_id: values.tahunPelajaranId, semester_id: values.semesterId }),
    enabled: !toolbarProps.isLoadingTp && !toolbarProps.isLoadingSem,
  })
  // Until the figures arrive the counts are undefined and the menu rests on rights alone, so it
  // can be used without waiting for them.
  const menu = getTuMenuItems(stats.data && tuMenuCounts(stats.data), can)
  // Categories are worked out from the filtered menu, not from the full catalogue, so they follow
  // the user's rights.
  const desk = useDesk({ ecosystem: 'tu', menu, categories: getTuPresentCategories(menu) })
  // Holds one name at a time, so opening a dialog replaces the one before it; undefined closes it.
  const [dialog, open] = useState<HubDialog>()
  const closing = { onClose: () => open(undefined) }
  return (
    <>
      <DeskFrame
        desk={desk}
        counted={[stats]}
        title="Tata Usaha"
        subtitle="Persuratan & administrasi sekolah"
        // The period is that of the figures. A section that needs one has its own.
        period={desk.section === desk.home ? toolbarProps : undefined}
        sections={{
          beranda: <TuBerandaTab stats={stats} canAccess={can} menu={menu} onSelectTab={desk.open} onOpen={open} />,
          'surat-masuk': <SuratMasukView />,
          'surat-keluar': <SuratKeluarView />,
          'surat-keterangan': <SuratKeteranganView />,
          rapat: <RapatManagementView />,
          'buku-induk': <BukuIndukView />,
          mutasi: <MutasiSiswaView />,
          'bast-ijazah': <BastIjazahView />,
          dkn: <DknView />,
          kepegawaian: <KepegawaianDashboard hideLayout />,
          dapodik: <DapodikIntegrationView />,
          struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="TU_KEPALA" />,
          inventaris: <SarprasInventarisTab />,
          peminjaman: <SarprasPeminjamanTab />,
          perbaikan: <SarprasPerbaikanTab />,
          denah: <SarprasDenahTab />,
        }}
      />
      <OnDemand>
        {dialog === 'keterangan' && <SuratKeteranganModal {...closing} />}
        {dialog === 'mutasi' && <MutasiKeluarModal {...closing} />}
        {dialog === 'bast' && <BastIjazahModal {...closing} />}
        {dialog === 'dkn' && <WholeCohortPrint yearId={values.tahunPelajaranId} onClose={closing.onClose} />}
      </OnDemand>
    </>
  )
}

/**
 * Reads the DKN for a whole school year, with no class named in the request, and hands it to the
 * print dialog. It is mounted only while that dialog is open, so the read starts with the opening.
 */
function WholeCohortPrint({ yearId, onClose }: { yearId: string; onClose: () => void }) {
  // With `staleTime` at zero a cached copy counts as old when the dialog opens, and is read again
  // before printing.
  const { data, isError, isFetching, refetch } = useQuery({
    ...dknQueries.matriks({ tahun_pelajaran_id: yearId }),
    staleTime: 0,
  })
  // `isFetching` is also true while a cached copy is being renewed, so the dialog counts as
  // loading then. After a failed renewal the query still holds the old data; it is withheld here
  // so that outdated marks are not passed on as current.
  return (
    <DknPrintModal
      data={isError ? undefined : data}
      isLoading={isFetching}
      tahunPelajaranId={yearId}
      tahunPelajaran={data?.tahun_pelajaran}
      onRetry={refetch}
      onClose={onClose}
    />
  )
}
