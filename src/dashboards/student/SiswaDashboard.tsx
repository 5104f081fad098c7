import { lazy, Suspense, useState } from 'react'

import { SessionManagerModule } from '@/attendance/class-lessons/embeds'
import { TrackingSiswaView } from '@/attendance/tracking/embeds'
import { UniversalCoopMemberView } from '@/cooperative/portal/embeds'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { AbsensiPklView } from '@/internship/attendance/embeds'
import { SiswaDocsPanel } from '@/students/record/embeds'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { StudentHeaderCard } from './StudentHeaderCard'
import { StudentOverviewTab } from './StudentOverviewTab'
import { buildStudentTabs, studentTabCategories } from './tabs'
import { useStudent } from './useStudent'

const DigitalCardDialog = lazy(() => import('./DigitalCardDialog'))
const ExamCall = lazy(() => import('./ExamCall'))
const NotPresentStudentsDialog = lazy(() => import('./NotPresentStudentsDialog'))
const StudentClubsTab = lazy(() => import('./StudentClubsTab'))
const StudentExamTab = lazy(() => import('./StudentExamTab'))
const StudentPortalTab = lazy(() => import('./StudentPortalTab'))
const StudentProfileTab = lazy(() => import('./StudentProfileTab'))
const StudentRecordsTab = lazy(() => import('./StudentRecordsTab'))
const StudentWeeklyScheduleGrid = lazy(() => import('./StudentWeeklyScheduleGrid'))

/** A student's whole school day. After a sign-in with an exam card there are only the exams. */
export default function SiswaDashboard() {
  const student = useStudent()
  const { user, profile, siswaId, kelasId, studentName, currentClassName: kelasNama, internship } = student
  const [dialog, open] = useState<'card' | 'notPresent'>()
  const close = () => open(undefined)
  const desk = useDesk({
    ecosystem: 'siswa',
    param: 'tab',
    categories: studentTabCategories,
    menu: buildStudentTabs({
      isExamOnly: student.isExamOnly,
      isPetugasKelas: student.isPetugasKelas,
      hasPlacement: !!internship.myPenempatan,
      pendingJurnalCount: internship.pendingJurnalCount,
      pelanggaranCount: student.recordBook.data?.pelanggaranCount,
    }),
  })

  const header = (
    <StudentHeaderCard
      student={student}
      onOpenDigitalCard={() => open('card')}
      onOpenBelumAbsen={() => open('notPresent')}
    />
  )
  const sections = {
    ringkasan: (
      <StudentOverviewTab student={student} onNavigateTab={desk.open}>
        {header}
      </StudentOverviewTab>
    ),
    'presensi-kelas': (
      <SessionManagerModule
        selectedKelasId={kelasId}
        setSelectedKelasId={() => {}}
        kelasOptions={[{ value: kelasId, label: kelasNama }]}
        managedKelasIds={[kelasId]}
        isPetugasSiswa
        canCreateSession
        userRole={user?.role.name}
        user={user}
      />
    ),
    jadwal: <StudentWeeklyScheduleGrid kelasId={kelasId} kelasNama={kelasNama} />,
    ekskul: <StudentClubsTab student={student} />,
    pkl: <AbsensiPklView />,
    cbt: <StudentExamTab kelasId={kelasId} />,
    kehadiran: (
      <TrackingSiswaView
        siswaId={siswaId ?? user?.id}
        initialSiswaNama={studentName}
        initialSiswaNis={profile?.nis ?? undefined}
        kelasId={kelasId}
        kelasNama={kelasNama}
        jurusanNama={student.currentJurusan}
        hideLayout
        hideHeader
        hideScopeBanner
        hideStudentSelector
      />
    ),
    catatan: <StudentRecordsTab recordBook={student.recordBook} />,
    berkas: siswaId ? (
      <div className="max-lg:px-gutter max-lg:pt-3">
        <SiswaDocsPanel
          siswaId={siswaId}
          siswaName={studentName}
          nis={profile?.nis ?? undefined}
          nisn={profile?.nisn ?? undefined}
          mode="full"
          canManage
        />
      </div>
    ) : (
      <Spinner text="Memuat data berkas siswa..." />
    ),
    portal: (
      <StudentPortalTab
        hasTab={(id) => desk.titles.has(id)}
        onNavigateTab={desk.open}
        onBackToBeranda={() => desk.open(desk.home)}
      />
    ),
    profil: <StudentProfileTab student={student}>{header}</StudentProfileTab>,
  }
  return (
    <>
      {/* The cooperative's portal is a desk of its own. */}
      {desk.section === 'koperasi' ? (
        <Suspense fallback={<Spinner />}>
          <UniversalCoopMemberView />
        </Suspense>
      ) : (
        <DeskFrame
          desk={desk}
          title={studentName}
          subtitle={kelasNama === '-' ? undefined : `Kelas ${kelasNama}`}
          badge="SISWA"
          sections={sections}
        />
      )}
      <Suspense>
        <ExamCall
          studentName={studentName}
          kelasId={kelasId}
          kelasNama={kelasNama}
          isOnExamTab={desk.section === 'cbt'}
          onGoToCbtTab={() => desk.open('cbt')}
        />
      </Suspense>
      <OnDemand text="Memuat daftar...">
        {dialog === 'notPresent' && (
          <NotPresentStudentsDialog kelasId={kelasId} currentClassName={kelasNama} onClose={close} />
        )}
      </OnDemand>
      <OnDemand text="Memuat kartu...">{dialog === 'card' && <DigitalCardDialog onClose={close} />}</OnDemand>
    </>
  )
}
