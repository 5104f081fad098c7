/*
 * Runs the desk of a programme head: picks a major and a period, reads the figures of that major,
 * and hands the sections to the desk frame. The choice flows from `jurusan_id` through the stats
 * query into the menu counts and the sections. A user without the head's role gets a general
 * selector of majors instead of the headed ones. Two menu entries lead out of the desk and are
 * answered with a redirect.
 */
import { useQuery } from '@tanstack/react-query'
import { Briefcase, School } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import { Link, Navigate } from 'react-router'

import { jurusanQueries, useHeadedMajors } from '@/academic/majors/queries'
import { useIsSemesterKnown } from '@/academic/periods/queries'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { UkkWorkspace } from '@/internship/competency-exam/embeds'
import { NilaiPklView } from '@/internship/grading/embeds'
import { PenempatanPklPage } from '@/internship/placements/embeds'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { JurusanSelect } from '@/pickers/selects'
import { Select } from '@/ui/controls/Select'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { KaprogBerandaTab } from './KaprogBerandaTab'
import { kaprogMenuCategories, getKaprogMenuItems, reportCards } from './menu'
import { kaprogStatsQuery } from './queries'

/**
 * Each lazy section is fetched when it is first rendered, not with the dashboard itself.
 */
const KaprogSiswaTab = lazy(() => import('./KaprogSiswaTab'))
const KaprogGuruSesiList = lazy(() => import('./KaprogGuruSesiList'))
const KaprogKehadiranTab = lazy(() => import('./KaprogKehadiranTab'))
const KaprogPelanggaranTab = lazy(() => import('./KaprogPelanggaranTab'))
const KaprogPlotingPengujiList = lazy(() => import('./KaprogPlotingPengujiList'))
const KaprogSaranaTab = lazy(() => import('./KaprogSaranaTab'))

const ownInterns = { id: 'bimbingan', label: 'Meja Bimbingan Saya', category: 'pkl', icon: Briefcase }

export default function KaprogDashboard() {
  const { isKaprog, isPembimbingPkl, kaprogJurusan } = useRoleFlags()
  const headed = useHeadedMajors()
  const period = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { tahunPelajaranId, semesterId } = period.values
  // Empty means no choice yet, which lets the fallbacks below apply; they are worked out on each
  // render rather than stored, so a major that loads late is still picked up.
  const [chosen, choose] = useState('')
  const majors = useQuery(jurusanQueries.whole())
  // Whoever also leads the school is not taken to the first major, but to the own one.
  const jurusan_id = chosen || kaprogJurusan?.id || (isKaprog ? headed[0]?.value : majors.data?.[0]?.id)
  // Undefined while the majors load, or when the id isn't among them. Sections wrapped in
  // `withStats` wait for this record, not for the id alone.
  const jurusan = majors.data?.find(({ id }) => id === jurusan_id)
  const isPeriodKnown = useIsSemesterKnown(semesterId)
  // Waits for a major and a known period, so no read goes out with half its parameters.
  const read = useQuery({
    ...kaprogStatsQuery({ jurusan_id, tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    enabled: !!jurusan_id && isPeriodKnown,
  })
  const stats = read.data ?? {}
  const { tpStatus: objectives, kelasKehadiranList = [] } = stats
  const scope = { jurusanId: jurusan?.id, jurusanNama: jurusan?.nama, tahunPelajaranId, semesterId }

  // With 12 partners and 9 filled this is 3. It stays undefined without objectives, and both
  // undefined and 0 keep the warning in the `pkl` section hidden.
  const pendingMitra = objectives && objectives.totalMitra - objectives.filledMitra

  const menu = getKaprogMenuItems({
    ...stats.penilaianStatus,
    saranaRusak: stats.saranaCounts?.rusak,
    atRiskStudents: stats.atRiskStudents?.length,
    pelanggaran: stats.pelanggaran,
    pendingMitra,
  })
  // `reportCards` and `ownInterns` join the menu as ordinary entries, so their ids can turn up in
  // `desk.section` and are caught right below.
  const desk = useDesk({
    ecosystem: 'kaprog',
    menu: [...menu, reportCards, ...(isPembimbingPkl ? [ownInterns] : [])],
    categories: kaprogMenuCategories,
  })
  // Returns early, but below the hooks: React needs the same hooks in the same order on each
  // render. `replace` takes the redirecting entry out of the history, otherwise going back would
  // land here and redirect again.
  if (desk.section === reportCards.id) return <Navigate replace to="/rapor/cetak" />
  if (desk.section === ownInterns.id) return <Navigate replace to="/dashboard?tab=pembimbing_pkl" />

  /** What shows the major's figures waits for them. */
  const withStats = (section: ReactNode) => (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      {(!isKaprog || headed.length > 1) && (
        <div className="max-w-sm max-lg:px-gutter">
          {isKaprog ? (
            <Select aria-label="Jurusan" options={headed} value={jurusan_id ?? ''} onChange={choose} />
          ) : (
            <JurusanSelect aria-label="Jurusan" value={jurusan_id} onChange={choose} />
          )}
        </div>
      )}
      {read.data && <FailedRead query={read} name="Data jurusan" />}
      {jurusan && read.data ? (
        section
      ) : (
        <Card>
          {majors.data && !jurusan ? (
            <Notice icon={School} title="Belum ada jurusan yang Anda pimpin." />
          ) : (
            <Reading query={jurusan ? read : majors} name="Data jurusan" />
          )}
        </Card>
      )}
    </div>
  )

  // A `key` with the major's id remounts a section when the major changes, so its local state
  // doesn't carry over; `ploting_penguji` adds the year for the same reason. `pkl` and `nilai_pkl`
  // are not wrapped in `withStats` and don't wait for the figures. In the wrapped ones a failed
  // refresh is reported above the data already loaded.
  return (
    <DeskFrame
      desk={desk}
      counted={[read]}
      title="Program Keahlian"
      subtitle={jurusan?.nama}
      period={period.toolbarProps}
      sections={{
        beranda: withStats(<KaprogBerandaTab stats={stats} onSelectTab={desk.open} />),
        siswa: withStats(<KaprogSiswaTab key={jurusan?.id} classes={kelasKehadiranList} {...scope} />),
        guru: withStats(<KaprogGuruSesiList teachers={stats.guruList ?? []} />),
        sarana: withStats(<KaprogSaranaTab saranaCounts={stats.saranaCounts} saranaList={stats.saranaList ?? []} />),
        kehadiran: withStats(
          <KaprogKehadiranTab
            kelasKehadiranList={kelasKehadiranList}
            atRiskStudents={stats.atRiskStudents ?? []}
            {...scope}
          />,
        ),
        pelanggaran: withStats(<KaprogPelanggaranTab key={jurusan?.id} {...scope} />),
        pkl: (
          <div className="grid grid-cols-1 gap-3">
            {!!pendingMitra && (
              <AppAlert variant="warning" size="sm">
                {pendingMitra} mitra belum memiliki deskripsi TP.{' '}
                <Link to="/hubin/nilai-pkl?tab=deskripsi" className="font-semibold underline">
                  Isi deskripsi TP
                </Link>
              </AppAlert>
            )}
            <PenempatanPklPage hideLayout tahunPelajaranId={tahunPelajaranId} />
          </div>
        ),
        nilai_pkl: <NilaiPklView {...{ tahunPelajaranId, semesterId }} />,
        ploting_penguji: withStats(<KaprogPlotingPengujiList key={`${jurusan?.id} ${tahunPelajaranId}`} {...scope} />),
        ukk: withStats(<UkkWorkspace {...scope} />),
      }}
    />
  )
}
