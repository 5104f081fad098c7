/*
 * Switches the attendance section of a class between its monthly recap and the tracking of one
 * student. Both the list of today's absentees and the recap report a click with id and name, which
 * sets the one state that decides what is seen. The recap is hidden and not unmounted while a
 * student is tracked, whereas the tracking view is mounted anew each time. A past period makes the
 * recap read-only and leaves out today's absentees.
 */
import clsx from 'clsx'
import { ArrowLeft } from 'lucide-react'
import { Suspense, useState } from 'react'

import { RekapBulananKelasContent } from '@/attendance/recap/embeds'
import { TrackingSiswaView } from '@/attendance/tracking/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { AbsentToday } from './AbsentToday'
import { isPastPeriod, periodOf, type ClassProps } from './rules'
import { useEarlyWarning } from './useEarlyWarning'

/** The class's recap, or the tracking of one of its students. */
export default function ClassAttendance({ onOpenDeteksi, ...own }: ClassProps & { onOpenDeteksi?: () => void }) {
  const { kelasId, kelasNama, data } = own
  // The warning above the recap needs three things: at least one student at risk, a handler to
  // open the details, and nobody being tracked. A failed read is reported in every case, also
  // during tracking.
  const atRisk = useEarlyWarning(own)
  // Undefined means that the recap is seen. The name is kept beside the id so that the heading and
  // the tracking view have it at once, without a read of their own.
  const [tracked, track] = useState<{ id: string; nama: string }>()
  // Spread into both the tracking view and the recap, so the two are about the same period.
  const period = periodOf(data)
  // Serves the button above the tracking view and that view's own onClose, so both ways lead to
  // the same recap.
  const back = () => track(undefined)
  return (
    <div className={clsx('grid grid-cols-1 lg:gap-3', tracked && 'gap-3')}>
      <FailedRead query={atRisk} name="Deteksi dini" />
      {!!atRisk.data?.length && onOpenDeteksi && !tracked && (
        <AppAlert
          variant="warning"
          size="sm"
          className="items-center max-lg:rounded-none max-lg:border-x-0 lg:text-base"
        >
          <div className="flex items-center gap-x-4">
            <p className="grow">
              <strong>Deteksi Dini Rombel:</strong> <Badge variant="rose">{atRisk.data.length} Siswa</Badge>{' '}
              <span className="max-lg:sr-only">
                {'Terdapat peserta didik dengan kehadiran < 85% atau alpa beruntun yang memerlukan intervensi.'}
              </span>
            </p>
            <AppButton variant="outline" size="sm" onClick={onOpenDeteksi}>
              <span>
                Lihat<span className="max-lg:sr-only">{' Deteksi Dini >'}</span>
              </span>
            </AppButton>
          </div>
        </AppAlert>
      )}
      {tracked && (
        <>
          <div className="flex flex-wrap items-center gap-x-4 gap-y-2 max-lg:px-gutter">
            <AppButton variant="outline" onClick={back}>
              <ArrowLeft aria-hidden /> Kembali ke Rekap Rombel
            </AppButton>
            <p className="text-base text-muted">
              Detail Tracking Siswa Rombel: <strong className="text-ink">{tracked.nama}</strong>
            </p>
          </div>
          <Suspense fallback={<Spinner />}>
            <TrackingSiswaView
              siswaId={tracked.id}
              initialSiswaNama={tracked.nama}
              kelasId={kelasId}
              kelasNama={kelasNama}
              {...period}
              hideLayout
              hideHeader
              hideScopeBanner
              onClose={back}
            />
          </Suspense>
        </>
      )}
      {/* The recap keeps its month for the way back. */}
      <div hidden={!!tracked} className="grid grid-cols-1 gap-2 lg:gap-3">
        {!isPastPeriod(data) && (
          <AbsentToday
            kelasId={kelasId}
            tahunPelajaranId={period.tahunPelajaranId}
            onTrack={(id, nama) => track({ id, nama })}
          />
        )}
        <Card>
          <Suspense fallback={<Spinner />}>
            <RekapBulananKelasContent
              initialKelasId={kelasId}
              {...period}
              hideLayout
              readOnly={isPastPeriod(data)}
              onStudentTrackingClick={(id, nama) => track({ id, nama })}
            />
          </Suspense>
        </Card>
      </div>
    </div>
  )
}
