/*
 * Shows a student's level, streak and exam standing for the month, with buttons that open the
 * leave, points and leaderboard dialogs. StudentStanding owns which dialog is open and reads the
 * violations once, for both the level and the points dialog. Level adds the streak and the
 * semester share and works out the badges. Each part copes with its own missing data, so the
 * buttons remain when the level cannot be shown.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { mySemesterShareQuery, streakQuery } from '@/attendance/queries'
import {
  daysCounted,
  computeAttendanceGamification,
  getExamEligibilityByAttendance,
  type MyAttendanceStats,
} from '@/attendance/rules'
import { useAuthStore } from '@/core/session'
import { Percent } from '@/pickers/AttendanceMarks'
import { useMySiswaProfile } from '@/students/identity/queries'
import { ownStudent } from '@/students/identity/state'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { ownViolationsQuery, studentLeaderboardQuery } from './queries'
import type { LeaderboardScope } from './rules'

/**
 * lazy needs a default export from each of these modules and loads it when first rendered, which
 * is why the dialogs are rendered conditionally inside OnDemand.
 */
const IzinModal = lazy(() => import('./StudentAttendanceIzinModal'))
const LeaderboardModal = lazy(() => import('./StudentAttendanceLeaderboardModal'))
const PointHistoryModal = lazy(() => import('./StudentAttendancePointHistoryModal'))

/** What a student's month comes to, and what they can do about it. Without a month that was read there is no level. */
export function StudentStanding({ bulan, month }: { bulan: string; month?: MyAttendanceStats }) {
  const user = useAuthStore((session) => session.user)
  // The profile's id is preferred; until it is there, or if there is none, the id kept with the
  // session's user is used.
  const siswaId = useMySiswaProfile().siswaProfile?.id ?? ownStudent(user).id
  const violations = useQuery(ownViolationsQuery(siswaId))
  // One value for all three dialogs, so two can never be open together; undefined means none.
  const [dialog, open] = useState<'izin' | 'points' | 'standings'>()
  // Kept here and not in the dialog, so the chosen scope survives closing and reopening it.
  const [scope, setScope] = useState<LeaderboardScope>('KELAS')
  // Enabled only while the leaderboard is open, so a visit to the page alone does not fetch it.
  // Changing scope or month changes the query.
  const standings = useQuery({ ...studentLeaderboardQuery(scope, bulan), enabled: dialog === 'standings' })
  const shown = { onClose: () => open(undefined) }
  // The points dialog needs the month, so its button is disabled without one and the dialog
  // disappears if the month goes away. Unread violations are passed as null, because undefined
  // would take the dialog's default of 0 and show a clean record. The leaderboard's failure is
  // passed only when there are no entries to show, so a failed refresh keeps the earlier list.
  return (
    <section className="flex card flex-wrap items-center justify-between gap-x-6 gap-y-3 p-gutter">
      {month && <Level {...{ siswaId, bulan, month, violations }} />}
      <div className="flex flex-wrap gap-2 max-lg:w-full max-lg:*:grow">
        <AppButton variant="outline" disabled={!month} onClick={() => open('points')}>
          Riwayat Poin
        </AppButton>
        <AppButton variant="outline" onClick={() => open('standings')}>
          Klasemen
        </AppButton>
        <AppButton onClick={() => open('izin')}>Ajukan Izin / Sakit</AppButton>
      </div>
      <OnDemand text="Memuat...">
        {dialog === 'izin' && <IzinModal {...shown} />}
        {dialog === 'points' && month && (
          <PointHistoryModal
            {...shown}
            rekapStats={month}
            totalPoin={month.total_poin}
            bulanKey={bulan}
            totalPelanggaran={violations.data?.jumlah ?? null}
          />
        )}
        {dialog === 'standings' && (
          <LeaderboardModal
            {...shown}
            leaderboardScope={scope}
            onScopeChange={setScope}
            activeLeaderboardList={standings.data ?? []}
            isScopedLoading={standings.isLoading}
            failure={standings.isError && !standings.data && <Reading query={standings} name="Klasemen" />}
            userSiswaId={user?.siswa_id}
            userId={user?.id}
          />
        )}
      </OnDemand>
    </section>
  )
}

type LevelProps = {
  siswaId?: string
  bulan: string
  /**
   * Required here although optional in the parent, which renders Level only once the month is
   * read.
   */
  month: MyAttendanceStats
  violations: UseQueryResult<{ poin: number }>
}

function Level({ siswaId, bulan, month, violations }: LevelProps) {
  const streak = useQuery(streakQuery(siswaId)).data
  const semester = useQuery(mySemesterShareQuery(bulan))
  // Has to stay below both useQuery calls: React needs the same hooks in the same order on each
  // render, also when the month has no counted days.
  if (!daysCounted(month)) return <p className="text-muted">Tidak ada catatan presensi bulan ini.</p>
  const percent = semester.data
  // Compared with undefined because 0 percent is a valid share. Waiting for the violations as well
  // keeps the level from being missing at first and then popping in.
  if (percent === undefined || violations.isLoading) return <Reading query={semester} name="Kehadiran semester" />
  const { poin } = violations.data ?? {}
  // The level mixes the month's days with the semester's share and the violation points. Zero
  // points still give a level; unknown points give none, as a level worked out without them could
  // be too high.
  const standing = poin === undefined ? undefined : computeAttendanceGamification(month.detail, percent, poin)
  // Depends on the semester share alone, so the exam badge is shown even when the violations could
  // not be read.
  const exams = getExamEligibilityByAttendance(percent)
  return (
    <div className="grid grow gap-x-8 gap-y-3 sm:grid-cols-2 lg:basis-0">
      <div>
        {violations.isError && !standing && <Reading query={violations} name="Catatan pelanggaran" />}
        {standing && (
          <Badge variant={standing.badgeColor} className="text-base font-semibold">
            {standing.iconSymbol} {standing.level}
          </Badge>
        )}{' '}
        {streak !== undefined && <span className="text-sm font-medium">🔥 {streak} hari beruntun</span>}
        <p className="mt-1 text-sm text-muted">{standing?.description}</p>
      </div>
      <div>
        <span className="text-lg">
          <Percent value={percent} />
        </span>{' '}
        <span className="text-sm text-muted">semester ini</span>{' '}
        <Badge variant={exams.colorTheme}>{exams.statusLabel}</Badge>
        <p className="mt-1 text-sm text-muted">{exams.message}</p>
      </div>
    </div>
  )
}
