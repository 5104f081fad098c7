/*
 * Chooses the screen on which attendance is taken. The page first sends users with a desk of their
 * own there, and otherwise passes the requested tab to Operations. Operations then asks in a fixed
 * order: an audit day comes before the school's mode, and any mode other than 'SIMPLE' gets the
 * multi-session view. The texts around the view follow the same audit flag, so both change
 * together.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'
import { Navigate, useMatch, useSearchParams } from 'react-router'

import { useCurrentTenant } from '@/core/auth'
import { useRoleFlags } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { ownDeskOf } from './operations'
import { schoolDayQuery, useGerbangModeAndRole } from './queries'

/**
 * The three views load when first rendered; the Suspense in Operations shows the spinner
 * meanwhile.
 */
const AuditModeOpsView = lazy(() => import('./AuditModeOpsView'))
const ModeSimpleView = lazy(() => import('./ModeSimpleView'))
const ModeMultiSesiView = lazy(() => import('./ModeMultiSesiView'))

/** Where attendance is taken live, in the way that the school and the day ask for. */
export default function AttendanceOpsPage() {
  const { user } = useRoleFlags()
  const [query] = useSearchParams()
  const isSessionsPath = useMatch('/attendance/sesi')
  const ownDesk = ownDeskOf(user, query)
  // Returning before Operations is rendered keeps its queries from starting for somebody who is
  // leaving. With `replace` the back button does not land on this redirect again.
  if (ownDesk) return <Navigate to={ownDesk} replace />
  // A tab in the address wins over the path: /attendance/sesi?tab=x asks for 'x', without the tab
  // for 'sesi'. On other paths useMatch gives null, and so does this.
  return <Operations asked={query.get('tab') ?? (isSessionsPath && 'sesi')} />
}

function Operations({ asked }: { asked: string | null }) {
  const { user, can } = useRoleFlags()
  const { tenantId } = useCurrentTenant()
  const { absensiMode, isPetugasSiswa, isPetugasGuru, managedKelasIds } = useGerbangModeAndRole({ user, tenantId })
  // Until the day is known, `day` is undefined and the page takes the usual texts and the view of
  // the school's mode.
  const { data: day } = useQuery(schoolDayQuery(useToday()))
  return (
    <AcademicPageLayout {...(day?.isAuditMode ? audit : usual)} hardeningModuleKey="attendance_ops">
      <Suspense fallback={<Spinner text="Menyiapkan Ruang Operasional..." />}>
        {day?.isAuditMode ? (
          <AuditModeOpsView reason={day.reason} />
        ) : absensiMode === 'SIMPLE' ? (
          <ModeSimpleView isPetugasSiswa={isPetugasSiswa} />
        ) : (
          <ModeMultiSesiView
            {...{ asked, isPetugasSiswa, managedKelasIds }}
            isPetugasGuru={isPetugasGuru || can('attendance.sessions.view.list')}
          />
        )}
      </Suspense>
    </AcademicPageLayout>
  )
}

/**
 * Spread into the layout as its props, so the keys here and in `audit` must be names that
 * AcademicPageLayout knows.
 */
const usual = {
  title: 'Operasional Presensi',
  instruction: {
    title: 'Panduan Operasional Presensi',
    description: 'Gunakan halaman ini untuk mencatat kehadiran siswa secara langsung di gerbang atau ruang KBM.',
    items: [
      { text: 'Pastikan koneksi internet terhubung untuk sinkronisasi real-time.' },
      { text: 'Gunakan scanner barcode / QR atau tap kartu RFID siswa.' },
      { text: 'Gunakan tombol Tindak Masal untuk konfirmasi pembinaan siswa terlambat.' },
    ],
  },
}

const audit = {
  title: 'Audit Keamanan Gerbang',
  instruction: {
    title: 'Panduan Audit Keamanan Gerbang',
    description:
      'Terminal gerbang saat ini berjalan dalam Mode Audit Keamanan (Hari Non-Sekolah). Akses dicatat sebagai log keamanan.',
    items: [
      { text: 'Tempelkan kartu RFID siswa/guru untuk mencatat akses masuk atau keluar.' },
      { text: 'Gunakan tombol Catat Tamu untuk pengunjung eksternal.' },
      { text: 'Tap di hari libur tidak memengaruhi rekap absensi harian KBM.' },
    ],
  },
}
