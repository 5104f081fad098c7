/*
 * Puts the curriculum desk together from one period filter, one set of counts and a table of
 * sections, and leaves the drawing to DeskFrame. The period chosen in the toolbar goes to the
 * counts and to those sections that take a year or semester as a prop. The counts go on to the
 * menu and to the landing section, which also gets desk.open so that its cards can switch
 * sections.
 */
import { lazy, Suspense, type ReactNode } from 'react'

import { KalenderAkademikView } from '@/academic/calendar/embeds'
import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { MonitoringKbmWidget, RekapKBMView } from '@/attendance/monitoring/embeds'
import { RapatSosialisasiPanel } from '@/communication/socialisation/embeds'
import { WhatsAppChatLogView } from '@/communication/whatsapp/embeds'
import { SupervisiAkademikView } from '@/curriculum/supervision/embeds'
import { WaliKelasView } from '@/dashboards/homeroom-assignments/embeds'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { CetakBerkasKurikulumPage } from '@/documents/embeds'
import { KurikulumCbtTab } from '@/exams/desk/embeds'
import { RaporSettingsView } from '@/grades/settings/embeds'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { TenantAttendanceForm } from '@/platform/embeds'
import { JadwalDelegasiView, JadwalPelajaranView } from '@/schedule/builder/embeds'
import { JamKBMView } from '@/schedule/hours/embeds'
import { JadwalPiketGuruView } from '@/schedule/rosters/embeds'
import { DapodikIntegrationView } from '@/students/dapodik/embeds'
import { GuruMapelView } from '@/teachers/assignments/embeds'
import { Spinner } from '@/ui/feedback/Feedback'

import { kurikulumMenuCategories, getKurikulumMenuItems } from './menu'
import { useOfficeCounts } from './useOfficeCounts'

/**
 * The code of a lazy section is fetched when it is first rendered, and needs a Suspense boundary
 * above it, which whileLoading supplies.
 */
const MasterStrukturPage = lazy(() => import('@/curriculum/structure/MasterStrukturPage'))

const EvaluasiKinerjaGuruView = lazy(() => import('@/curriculum/evaluation/EvaluasiKinerjaGuruView'))

const KurikulumBerandaTab = lazy(() => import('./KurikulumBerandaTab'))
const KurikulumPerangkatTab = lazy(() => import('./KurikulumPerangkatTab'))
const KurikulumRaporTab = lazy(() => import('./KurikulumRaporTab'))

export default function KurikulumDashboard() {
  // The filter is kept whole because the report section needs its active year and semester as
  // records and not just their ids.
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { tahunPelajaranId, semesterId } = filter.values
  const period = { tahunPelajaranId, semesterId }
  // The reads go to the frame as counted; what remains are plain counts for the menu and the
  // landing section.
  const { reads, ...counts } = useOfficeCounts(period)
  // The key in unlisted is also a key of sections, so renaming it takes a change in both places.
  const desk = useDesk({
    ecosystem: 'kurikulum',
    menu: getKurikulumMenuItems(counts),
    categories: kurikulumMenuCategories,
    unlisted: { 'cek-dapodik': 'Dapodik' },
  })
  // The keys are the ids used in the subtab parameter and by onOpen, so renaming one breaks links
  // to it. Creating the elements here mounts nothing: a section starts its queries only when the
  // frame renders it.
  const sections = {
    ringkasan: <KurikulumBerandaTab {...period} counts={counts} onOpen={desk.open} />,
    monitoring_kbm: <MonitoringKbmWidget />,
    delegasi: <JadwalDelegasiView />,
    rekap_kbm: <RekapKBMView />,
    perangkat: <KurikulumPerangkatTab {...period} />,
    supervisi: <SupervisiAkademikView semesterId={semesterId} />,
    evaluasi_kinerja: <EvaluasiKinerjaGuruView hideLayout {...period} />,
    sosialisasi: <RapatSosialisasiPanel />,
    cbt: <KurikulumCbtTab />,
    rapor: <KurikulumRaporTab filter={filter} />,
    log_wa: <WhatsAppChatLogView />,
    kalender: <KalenderAkademikView tahunPelajaranId={tahunPelajaranId} />,
    jam_kbm: <JamKBMView />,
    aturan_absensi: <TenantAttendanceForm />,
    struktur: <MasterStrukturPage tahunPelajaranId={tahunPelajaranId} />,
    guru_mapel: <GuruMapelView />,
    wali_kelas: <WaliKelasView hideLayout tahunPelajaranId={tahunPelajaranId} />,
    jadwal: <JadwalPelajaranView hideLayout />,
    piket: <JadwalPiketGuruView />,
    titimangsa_rapor: <RaporSettingsView hideLayout {...period} />,
    cetak: <CetakBerkasKurikulumPage {...period} />,
    struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="KURIKULUM" />,
    'cek-dapodik': <DapodikIntegrationView />,
  }
  // Every section gets a boundary of its own, so a loading one is replaced by a spinner while the
  // frame around it stays.
  return (
    <DeskFrame
      desk={desk}
      counted={reads}
      title="Kurikulum"
      period={filter.toolbarProps}
      refreshedText="Data kurikulum berhasil diperbarui"
      sections={Object.fromEntries(Object.entries(sections).map(([id, section]) => [id, whileLoading(section)]))}
    />
  )
}

/**
 * Defined below its user, which works because it is called during rendering, after the module has
 * been evaluated.
 */
const whileLoading = (section: ReactNode) => (
  <Suspense fallback={<Spinner text="Memuat modul kurikulum..." />}>{section}</Suspense>
)
