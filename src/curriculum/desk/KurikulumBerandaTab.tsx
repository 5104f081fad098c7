/*
 * Draws the landing section of the curriculum desk: counts that need attention, shortcuts, and
 * cards on lesson hours, supervision visits and teaching documents, with the lesson monitoring
 * widget below. The counts come in from the dashboard, while structure, visits, documents and
 * teachers are read here by separate queries, so that one card can wait or fail without holding
 * back its neighbours. Those three data cards show their content once their data is there and
 * otherwise hand the query to Reading. Cells, shortcuts and card actions all end in onOpen with a
 * section id.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarClock, CalendarDays, FileCheck, GraduationCap, Printer, Repeat, Users } from 'lucide-react'
import { Suspense } from 'react'

import { useIsInSemester } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { MonitoringKbmWidget } from '@/attendance/monitoring/embeds'
import { useRoleFlags } from '@/core/rights'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { strukturKurikulumQuery } from '@/curriculum/structure/queries'
import { supervisiQueries } from '@/curriculum/supervision/queries'
import { useGuruOptions } from '@/teachers/queries'
import { HubActionGrid, HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { JpDistributionChart, PerangkatAjarStatusCard, SupervisiProgressCard } from './DashboardComponents'
import { groupJpByJurusanOrTingkat } from './rules'
import { asQuery, type Period, type useOfficeCounts } from './useOfficeCounts'

/**
 * The counts lack reads, which the dashboard splits off for the desk frame. What is given to
 * onOpen has to be a key of the dashboard's sections.
 */
type Props = Period & { counts: Omit<ReturnType<typeof useOfficeCounts>, 'reads'>; onOpen: (section: string) => void }

/** Besides what the cards' heads open. */
const shortcuts = [
  { id: 'delegasi', label: 'Delegasi', icon: Repeat },
  { id: 'rapor', label: 'Rapor', icon: GraduationCap },
  { id: 'kalender', label: 'Kalender', icon: CalendarDays },
  { id: 'cetak', label: 'Cetak', icon: Printer },
]

/**
 * Once counts and onOpen are taken out, the rest is exactly the period, so it can go to asQuery
 * whole.
 */
export default function KurikulumBerandaTab({ counts, onOpen, ...period }: Props) {
  const { isAdmin, isKepsek, isKurikulum } = useRoleFlags()
  const { isJenjangSmk } = useJenjang()
  const hasPermission = isAdmin || isKepsek || isKurikulum
  // Without a school year the structure and the documents are not fetched, and their cards stay
  // with Reading.
  const enabled = !!period.tahunPelajaranId
  const structure = useQuery({ ...strukturKurikulumQuery({ tahun_pelajaran_id: period.tahunPelajaranId }), enabled })
  const isInSemester = useIsInSemester(period.semesterId)
  // Visits are read whole and not by period; the card narrows them by their day with isInSemester.
  // For a user with none of the three roles nothing is fetched, so the card must also test
  // hasPermission or it would wait forever for data.
  const visits = useQuery({ ...supervisiQueries.whole(), enabled: hasPermission })
  const documents = useQuery({ ...perangkatAjarQuery(asQuery(period)), enabled })
  const teachers = useGuruOptions()
  // Each id doubles as the section that a press on the cell opens.
  const waiting = [
    {
      id: 'perangkat',
      title: 'Perangkat',
      subtext: 'Menunggu review',
      value: counts.pendingPerangkat,
      icon: FileCheck,
    },
    { id: 'guru_mapel', title: 'Beban Guru', subtext: 'Melebihi batas', value: counts.overloadCount, icon: Users },
    { id: 'jadwal', title: 'Jadwal', subtext: 'Jam bentrok', value: counts.conflicts, icon: CalendarClock },
  ]
  // Majors are named by their abbreviations: their names would not fit below the bars.
  const hours = (structure.data ?? []).map((row) => ({
    ...row,
    Jurusan: row.Jurusan && { nama: row.Jurusan.singkatan || row.Jurusan.nama },
  }))

  // A count of 0 is shown as 0, and only a missing one becomes a dash. The document card needs the
  // teachers' total too: with documents present but teachers loading or failed, Reading is given
  // the teachers' state instead.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <div className="grid grid-cols-1 gap-2 lg:gap-4 xl:grid-cols-2">
        <HubCard title="Perlu Perhatian">
          <HubBentoGrid
            columns={3}
            cells={waiting.map((cell) => ({ ...cell, value: cell.value ?? '–', onClick: () => onOpen(cell.id) }))}
          />
          <HubActionGrid
            className="mt-3"
            columns={3}
            items={shortcuts.map((item) => ({ ...item, onClick: () => onOpen(item.id) }))}
          />
        </HubCard>
        <HubCard title="Distribusi Jam Pelajaran" actionLabel="Struktur" onAction={() => onOpen('struktur')}>
          {structure.data ? (
            <JpDistributionChart data={groupJpByJurusanOrTingkat(hours, isJenjangSmk)} />
          ) : (
            <Reading query={structure} name="Struktur kurikulum" loading={<JpDistributionChart loading data={[]} />} />
          )}
        </HubCard>
        <HubCard title="Supervisi Akademik" actionLabel="Lihat semua" onAction={() => onOpen('supervisi')}>
          {visits.data || !hasPermission ? (
            <SupervisiProgressCard
              hasPermission={hasPermission}
              visits={visits.data?.filter(({ tanggal }) => isInSemester(tanggal))}
            />
          ) : (
            <Reading query={visits} name="Supervisi" loading={<SupervisiProgressCard loading />} />
          )}
        </HubCard>
        <HubCard title="Perangkat Ajar" actionLabel="Review" onAction={() => onOpen('perangkat')}>
          {documents.data && !teachers.isLoading && !teachers.isError ? (
            <PerangkatAjarStatusCard documents={documents.data} teachersCount={teachers.rawList.length} />
          ) : (
            <Reading
              query={documents.data ? { ...teachers, error: null, isFetching: teachers.isLoading } : documents}
              name="Perangkat ajar"
              loading={<PerangkatAjarStatusCard loading teachersCount={0} />}
            />
          )}
        </HubCard>
      </div>
      <Suspense fallback={<Spinner />}>
        <MonitoringKbmWidget isExecutive />
      </Suspense>
    </div>
  )
}
