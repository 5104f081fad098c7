/*
 * Lays out a student's landing tab: notices and failed reads on top, four figures, the day's
 * timeline beside the top of the class standings and the latest record entries, and dialogs with
 * details. Most data arrives through the `student` prop, while the standings are read here by
 * `useClassStandings`. The place in class, the short list and the full dialog draw on that one
 * result, so they agree. A single `dialog` state decides which detail is open, and links to other
 * tabs go through `onNavigateTab`.
 */
import { useQuery } from '@tanstack/react-query'
import { Briefcase, CalendarCheck, Medal, ShieldCheck, Trophy } from 'lucide-react'
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { studentLeaderboardQuery } from '@/attendance/own/queries'
import { attendancePercent, leaderboardPoints } from '@/attendance/rules'
import { formatTanggal } from '@/core/dates'
import { isRefusal } from '@/core/request'
import { formatClockWithZone, getCurrentMonth, getTenantToday } from '@/core/time'
import { HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { DayTimeline } from './DayTimeline'
import { signed, type Internship, type StandingsEntry } from './standing'
import { Standings } from './Standings'
import type { Student } from './useStudent'

/**
 * `CareerLinks` and `ExamNotice` load in chunks of their own. Their `Suspense` wrappers below have
 * no fallback, so nothing shows in their place while they load and the rest of the tab stays on
 * screen.
 */
const CareerLinks = lazy(() => import('./CareerLinks'))
const ExamNotice = lazy(() => import('./ExamNotice'))
/**
 * The three dialogs share one module. Calling `import()` again returns the module already loaded,
 * so opening a second dialog fetches nothing new.
 */
const dialogs = () => import('./StandingDialogs')
/**
 * `lazy` expects a module with a default export, and these dialogs are named exports, so each is
 * wrapped as `default`.
 */
const AchievementBookDialog = lazy(async () => ({ default: (await dialogs()).AchievementBookDialog }))
const ClassStandingsDialog = lazy(async () => ({ default: (await dialogs()).ClassStandingsDialog }))
const MonthlyAttendanceDialog = lazy(async () => ({ default: (await dialogs()).MonthlyAttendanceDialog }))

type Props = {
  student: Student
  onNavigateTab: (tab: string) => void
  /** The identity header. */
  children: ReactNode
}

export function StudentOverviewTab({ student, onNavigateTab, children }: Props) {
  const { month, recordBook, placements, internship, attendanceRate, currentClassName, studentName, siswaId } = student
  // One value instead of three flags: two dialogs can't be open together, and `undefined` means
  // none.
  const [dialog, open] = useState<'month' | 'standings' | 'achievements'>()
  const standings = useClassStandings()
  const close = () => open(undefined)
  const book = recordBook.data
  // Turns an index into a place counted from one. No match, or standings not yet read, gives -1 +
  // 1 = 0, which is falsy and lets the caller fall through.
  const place = (own: (one: StandingsEntry) => boolean) => (standings.data?.findIndex(own) ?? -1) + 1
  // The id is tried first and the name only when no row carries that id. A student at index 4 gets
  // place 5; if both searches fail, the 0 is shown as '-'. The place depends on the order of the
  // rows, so `useClassStandings` must not reorder them.
  const rank = place(({ id }) => id === siswaId) || place(({ nama }) => nama === studentName)
  const monthName = formatTanggal(getTenantToday(), { day: undefined, month: 'long' })
  // Marks the student's own row, and is spread into both the short list and the full dialog so
  // that they use the same identity.
  const me = { currentUserId: siswaId, studentName }
  // A school without internships refuses the question.
  const hasNoInternships = isRefusal(placements.error)
  // Either flag brings up `CareerLinks`, which is told which of the two cases it is by
  // `isGraduate` alone. A missing profile makes both false, since `Number(undefined)` is NaN and
  // NaN >= 12 is false.
  const isGraduate = student.profile?.status === 'LULUS'
  const isFinalYear = Number(student.profile?.Kelas?.tingkat) >= 12
  // The first three cells get no click handler until their data is there, so their dialogs can't
  // be opened empty. `attendanceRate` is compared with `undefined` so that a rate of 0 still reads
  // "0%".
  const figures = [
    {
      id: 'kehadiran',
      title: 'Kehadiran',
      value: attendanceRate === undefined ? '-' : `${attendanceRate}%`,
      icon: CalendarCheck,
      onClick: month.data && (() => open('month')),
    },
    {
      id: 'peringkat',
      title: 'Peringkat Kehadiran',
      value: rank ? `#${rank}` : '-',
      icon: Medal,
      onClick: standings.data && (() => open('standings')),
    },
    {
      id: 'prestasi',
      title: 'Poin Prestasi',
      value: book ? signed(book.totalPoinPrestasi) : '-',
      icon: Trophy,
      onClick: book && (() => open('achievements')),
    },
    {
      id: 'disiplin',
      title: 'Skor Disiplin',
      value: book?.currentDisciplineScore ?? '-',
      icon: ShieldCheck,
      // Unlike its neighbours this cell opens a tab, which reads the record book itself, so it
      // needs no data to be clickable.
      onClick: () => onNavigateTab('catatan'),
    },
  ]
  // A failed `placements` read is reported unless it is a refusal. In the list of latest entries,
  // anything but PRESTASI has its points negated, so a violation of 5 is passed to `signed` as -5.
  // The row key joins type and id, which keeps entries of different types apart when their ids
  // coincide. The month and achievements dialogs check their data again, because the dialog state
  // alone doesn't prove it to the type checker.
  return (
    <div className="grid grid-cols-1 gap-3">
      {children}
      <Suspense>
        <ExamNotice onOpen={() => onNavigateTab('cbt')} />
      </Suspense>
      <FailedRead query={month} name="Kehadiran bulan ini" />
      <FailedRead query={recordBook} name="Buku catatan" />
      {!hasNoInternships && <FailedRead query={placements} name="Data PKL" />}
      {internship.isAktifPkl && <InternshipCard {...internship} onOpen={() => onNavigateTab('pkl')} />}
      <Suspense>{(isGraduate || isFinalYear) && <CareerLinks isGraduate={isGraduate} />}</Suspense>
      <HubCard noPadding>
        <HubBentoGrid columns={4} cells={figures} />
      </HubCard>
      <div className="grid items-start gap-3 *:min-w-0 xl:grid-cols-[3fr_2fr]">
        <DayTimeline kelasId={student.kelasId} placements={placements.data} />
        <div className="grid grid-cols-1 gap-3">
          <HubCard
            title="Klasemen Kelas"
            subtitle={monthName}
            actionLabel={standings.data && 'Semua'}
            onAction={() => open('standings')}
            noPadding
          >
            {standings.data ? (
              <Standings students={standings.data.slice(0, 3)} {...me} />
            ) : (
              <Reading query={standings} name="Klasemen" />
            )}
          </HubCard>
          {!!book?.bukuCatatanList.length && (
            <HubCard title="Catatan Terakhir" noPadding bodyClassName="divide-y">
              {book.bukuCatatanList.slice(0, 3).map(({ id, type, judul, tanggal, poin = 0 }) => (
                <HubListRow
                  key={`${type} ${id}`}
                  title={judul}
                  subtitle={`${tanggal} • ${signed(type === 'PRESTASI' ? poin : -poin)} Poin`}
                  onClick={() => onNavigateTab('catatan')}
                />
              ))}
            </HubCard>
          )}
        </div>
      </div>
      <OnDemand text="Memuat rincian...">
        {dialog === 'month' && month.data && (
          <MonthlyAttendanceDialog
            selectedMonthFormatted={monthName}
            attendanceRate={attendanceRate}
            monthStats={{
              hadir: month.data.HADIR + month.data.TERLAMBAT,
              sakit: month.data.SAKIT,
              izin: month.data.IZIN,
              alpa: month.data.ALPA,
            }}
            onNavigateToTab={onNavigateTab}
            onClose={close}
          />
        )}
        {dialog === 'standings' && (
          <ClassStandingsDialog
            students={standings.data}
            currentClassName={currentClassName}
            selectedMonthFormatted={monthName}
            {...me}
            onClose={close}
          />
        )}
        {dialog === 'achievements' && book && <AchievementBookDialog {...book} onClose={close} />}
      </OnDemand>
    </div>
  )
}

/**
 * Reads the class leaderboard for the current month and reshapes it into the rows that `Standings`
 * and the dialog take. The mapping is one to one and keeps the order received.
 */
const useClassStandings = () =>
  useQuery({
    ...studentLeaderboardQuery('KELAS', getCurrentMonth()),
    // `select` changes only what this hook returns; the cached rows stay as fetched for other
    // users of the same query. Late arrivals count as present, so hadir 18 and terlambat 2 show as
    // 20. The percentage still gets both counts separately, and the points are worked out from the
    // 18, not the 20.
    select: (rows) =>
      rows.map(({ id, nama, nama_siswa, hadir = 0, terlambat = 0, izin, sakit, alpa, total_poin }): StandingsEntry => ({
        id,
        nama: nama || nama_siswa,
        hadir: hadir + terlambat,
        persentase: attendancePercent({ HADIR: hadir, TERLAMBAT: terlambat, IZIN: izin, SAKIT: sakit, ALPA: alpa }),
        total_poin: leaderboardPoints({ total_poin, hadir }),
      })),
  })

/**
 * Shown only while `internship.isAktifPkl` holds. The whole internship object is spread in, and
 * the card picks out what it needs.
 */
function InternshipCard({
  myPenempatan,
  todayPklAbsensi: today,
  pklHadir,
  pklSisaHari,
  onOpen,
}: Internship & { onOpen: () => void }) {
  // The order matters: a student who has left has usually also arrived, so the leaving time is
  // tested first. Without either time the day's `status` is shown, and without a record for today,
  // the text that there is no check-in yet.
  const state = today?.jam_pulang
    ? `Sudah pulang ${formatClockWithZone(today.jam_pulang)}`
    : today?.jam_masuk
      ? `Masuk ${formatClockWithZone(today.jam_masuk)}`
      : (today?.status ?? 'Belum check-in hari ini')
  // The remaining days are left out only when `undefined`, so a last day still reads "sisa 0
  // hari".
  return (
    <HubCard title="PKL" subtitle={myPenempatan?.Mitra?.nama} noPadding>
      <HubListRow
        icon={Briefcase}
        title={state}
        subtitle={`${pklHadir} hari hadir${pklSisaHari === undefined ? '' : ` • sisa ${pklSisaHari} hari`}`}
        onClick={onOpen}
      />
    </HubCard>
  )
}
