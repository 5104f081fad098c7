/*
 * Puts the tracking view on a page of its own, with a guide, a check of the reader's right and a
 * way back to the recap. The view's own layout and heading are switched off after the props are
 * spread, so a caller can't turn them on again and double the frame.
 */
import { useLocation, useNavigate } from 'react-router'

import { readsTracking } from '@/attendance/readers'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { useIsReader } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import TrackingSiswaView, { type TrackingProps } from './TrackingSiswaView'

const instruction = {
  title: 'Panduan Tracking Siswa',
  description: 'Lacak kehadiran dan aktivitas log siswa pada hari tertentu.',
  items: [
    { text: 'Pilih siswa dan masukkan tanggal untuk melacak aktivitas.' },
    { text: 'Log aktivitas akan diurutkan secara kronologis berdasarkan waktu pencatatan.' },
  ],
}

export default function TrackingSiswaPage(props: TrackingProps) {
  const navigate = useNavigate()
  // The state is empty when the page was not reached through a link that sets it. Only a visit
  // marked as coming from the list steps back in history; otherwise the button goes to the recap
  // by its address.
  const { state } = useLocation()
  const isPhone = useIsPhoneFrame()
  return (
    <AcademicPageLayout
      title="Tracking Aktivitas Siswa"
      instruction={instruction}
      hardeningModuleKey="trackingsiswapage"
      canView={useIsReader(readsTracking)}
      toolbar={
        // A phone's bar has the way back.
        !isPhone && (
          <AppButton
            variant="toolbarOutline"
            onClick={() => void (state?.isFromList ? navigate(-1) : navigate('/attendance/rekap'))}
          >
            Kembali ke Rekap
          </AppButton>
        )
      }
    >
      <TrackingSiswaView {...props} hideLayout hideHeader />
    </AcademicPageLayout>
  )
}
