import { useQuery } from '@tanstack/react-query'
import { School } from 'lucide-react'
import { lazy, Suspense, useMemo, useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { cache, readAnew } from '@/core/cache'
import { formatDecimal } from '@/core/format'
import { useGraduatingGrade } from '@/students/promotion/queries'
import { siswaQueries } from '@/students/queries'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useListFilter } from '@/ui/data/useListFilter'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { ukkQueries } from './queries'
import {
  countersOf,
  isExaminee,
  minutesOf,
  participantOf,
  rosterOf,
  wholeRoster,
  type Exam,
  type UkkMinutes,
  type UkkSession,
} from './rules'
import type { MinutesOf } from './UkkMinutesForm'
import { UkkSessionsPanel } from './UkkSessionsPanel'
import { useUkkSigners } from './useUkkSigners'

const UkkRoster = lazy(() => import('./UkkRoster'))
const UkkMinutesPanel = lazy(() => import('./UkkMinutesPanel'))
const UkkMinutesForm = lazy(() => import('./UkkMinutesForm'))
const UkkMinutesPreview = lazy(() => import('./UkkMinutesPreview'))
const UkkRabEditor = lazy(() => import('./UkkRabEditor'))
const UkkSettingsRecap = lazy(() => import('./UkkSettingsRecap'))

type Scope = Partial<Record<'kelasId' | 'tahunPelajaranId' | 'semesterId', string>>
type Props = Scope & {
  jurusanId?: string
  jurusanNama?: string
  tahunAjaran?: string | { tahun: string }
  readOnly?: boolean
}

/** The competency exam of one major. Other school years than the active one can only be read. */
export default function UkkView({ jurusanId, jurusanNama, tahunAjaran, readOnly, ...scope }: Props) {
  const years = useTahunPelajaranOptions()
  const activeYear = years.activeYear?.tahun
  const chosen = scope.tahunPelajaranId
    ? years.rawList.find(({ id }) => id === scope.tahunPelajaranId)?.tahun
    : activeYear
  const year = (typeof tahunAjaran === 'object' ? tahunAjaran.tahun : tahunAjaran) || chosen
  if (!jurusanId) return <Notice icon={School} title="Jurusan belum dipilih" />
  if (!year && years.isLoading) return <Spinner />
  if (!year)
    return (
      <Reading
        query={{ isError: true, error: null, isFetching: false, refetch: years.refetch }}
        name="Tahun pelajaran"
      />
    )
  return (
    <Workspace
      key={`${jurusanId} ${year}`}
      exam={{ jurusanId, jurusanNama: jurusanNama || 'Kejuruan', year }}
      activeYear={activeYear ?? year}
      readOnly={!!readOnly || (!!activeYear && activeYear !== year)}
      {...scope}
    />
  )
}

const sections = [
  { id: 'ploting', label: 'Sesi & Ploting' },
  { id: 'nilai', label: 'Nilai & Sertifikat' },
  { id: 'berita_acara', label: 'Berita Acara' },
  { id: 'rab', label: 'RAB' },
  { id: 'pengaturan', label: 'Pengaturan' },
] as const

type Section = (typeof sections)[number]['id']

function Workspace({
  exam,
  activeYear,
  readOnly,
  ...scope
}: Scope & { exam: Exam; activeYear: string; readOnly: boolean }) {
  const [section, setSection] = useState<Section>('ploting')
  const [dialog, show] = useState<{ name: 'preview'; record: UkkMinutes } | { name: 'form'; of: MinutesOf }>()
  const rosterFilter = useListFilter(wholeRoster)
  const asked = { jurusan_id: exam.jurusanId, kelas_id: scope.kelasId, tahun_pelajaran_id: scope.tahunPelajaranId }
  const resultsQuery = ukkQueries.results({ ...asked, tahun_ajaran: exam.year })
  const results = useQuery(resultsQuery)
  const lastGrade = useGraduatingGrade(exam.jurusanId)
  const studentsQuery = siswaQueries.whole({ ...asked, tingkat: lastGrade.data, semester_id: scope.semesterId })
  const students = useQuery({ ...studentsQuery, enabled: !!lastGrade.data })
  const examinees = useMemo(() => students.data?.filter(isExaminee), [students.data])
  const sessions = useQuery(ukkQueries.sessions(exam))
  const minutes = useQuery(ukkQueries.minutes(exam))
  const { kaprog } = useUkkSigners(exam.jurusanId, exam.jurusanNama, exam.year)
  const roster = useMemo(
    () => examinees && results.data && sessions.data && rosterOf(examinees, results.data, sessions.data, exam.year),
    [examinees, results.data, sessions.data, exam.year],
  )
  if (!roster || !students.data || !examinees || !sessions.data || !minutes.data) {
    const missing = [results, lastGrade, students, sessions, minutes].filter(({ data }) => !data)
    const query = missing.find(({ isError }) => isError) ?? missing[0]!
    return (
      <Reading
        query={{ ...query, refetch: () => Promise.all(missing.map((one) => one.refetch())) as never }}
        name="Data UKK"
      />
    )
  }
  const counters = countersOf(roster)

  /** On the day of the exam several people write at once: another section shows what is known by then. */
  const open = (next: Section) => {
    setSection(next)
    void cache.refetchQueries({
      type: 'active',
      stale: true,
      predicate: ({ queryKey }) => queryKey[0].startsWith('ukk-'),
    })
  }
  /** Others plot, and students come and go, while the page is open. */
  const readAgain = async () => {
    const [roll, now] = await Promise.all([readAnew(studentsQuery), readAnew(ukkQueries.sessions(exam))])
    return {
      sessions: now!,
      students: roll!.filter(isExaminee).map(participantOf),
      everyone: roll!.map(participantOf),
    }
  }
  const openMinutes = (session: UkkSession) => {
    const record = minutesOf(session, minutes.data)
    open('berita_acara')
    show(record ? { name: 'preview', record } : { name: 'form', of: { session } })
  }
  const grade = (session: UkkSession) => {
    rosterFilter.narrow({ ...wholeRoster, sesi: session.id })
    open('nilai')
  }
  const common = { exam, readOnly }

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      {readOnly && <AppAlert>Data UKK tahun ajaran {exam.year} hanya dapat dilihat dan dicetak.</AppAlert>}
      <AnalyticsRow>
        <AnalyticsCard mobileCompact title="Peserta" value={counters.total} />
        <AnalyticsCard mobileCompact title="Sudah Dinilai" value={`${counters.completed} (${counters.percent}%)`} />
        <AnalyticsCard mobileCompact title="Belum Dinilai" value={counters.pending} />
        <AnalyticsCard
          mobileCompact
          title="Rata-rata Praktik"
          value={counters.completed ? formatDecimal(counters.average) : '-'}
        />
      </AnalyticsRow>
      <TabSwitcher
        aria-label="Bagian UKK"
        options={sections}
        activeTab={section}
        onChange={open}
        className="max-lg:mx-gutter"
      />
      <Suspense fallback={<Spinner />}>
        {section === 'ploting' && (
          <UkkSessionsPanel
            {...common}
            isWholeMajor={!scope.kelasId}
            sessions={sessions.data}
            students={examinees.map(participantOf)}
            everyone={students.data.map(participantOf)}
            minutes={minutes.data}
            readAgain={readAgain}
            onOpenMinutes={openMinutes}
            onGrade={grade}
          />
        )}
        {section === 'nilai' && (
          <UkkRoster {...common} roster={roster} results={resultsQuery} sessions={sessions.data} list={rosterFilter} />
        )}
        {section === 'berita_acara' && (
          <UkkMinutesPanel
            minutes={minutes.data}
            onCreate={!readOnly && (() => show({ name: 'form', of: {} }))}
            onEdit={!readOnly && ((record) => show({ name: 'form', of: { record } }))}
            onPreview={(record) => show({ name: 'preview', record })}
          />
        )}
        {section === 'rab' && <UkkRabEditor {...common} jumlahPeserta={roster.length} />}
        {section === 'pengaturan' && <UkkSettingsRecap {...common} activeTahunAjaran={activeYear} />}
      </Suspense>
      <OnDemand>
        {dialog?.name === 'form' && (
          <UkkMinutesForm exam={exam} of={dialog.of} panitia={kaprog.nama} onClose={() => show(undefined)} />
        )}
        {dialog?.name === 'preview' && (
          <UkkMinutesPreview exam={exam} record={dialog.record} onClose={() => show(undefined)} />
        )}
      </OnDemand>
    </div>
  )
}
