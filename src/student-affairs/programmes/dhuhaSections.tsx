/*
 * Builds the sections of the Dhuha programme from the state that useProgramme returns. Each is
 * held back until the status is known and the meeting's first read has ended. The companions'
 * section also needs an active programme; otherwise a notice offers onSchedule.
 */
import { CalendarOff } from 'lucide-react'
import { lazy, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { DhuhaLaporanTimTab } from './CompanionReport'
import DhuhaStatistikTab from './DhuhaStatistikTab'
import type { ProgrammeState } from './queries'

const DhuhaKepanitiaanTab = lazy(() => import('./DhuhaKepanitiaanTab'))
/**
 * lazy needs a default export, so the named one is wrapped as such.
 */
const DhuhaLaporanKelasTab = lazy(async () => ({ default: (await import('./ClassReport')).DhuhaLaporanKelasTab }))

/** What the programme's page and its desk both show. */
export function dhuhaSections({ guard, meeting, ids }: ProgrammeState, onSchedule: () => void) {
  // A programme that is not active passes too, because its disabled meeting query is not loading.
  const whenKnown = (section: ReactNode) =>
    guard.data && !meeting.isLoading ? section : <Reading query={guard} name="Program Dhuha" />
  // These are only elements: a lazy section is fetched when it is rendered.
  return {
    statistik: whenKnown(<DhuhaStatistikTab jadwalKegiatanId={ids.jadwalKegiatanId} />),
    laporan_kelas: whenKnown(<DhuhaLaporanKelasTab {...ids} />),
    laporan_tim: whenKnown(<DhuhaLaporanTimTab {...ids} />),
    kepanitiaan: whenKnown(
      guard.data?.is_active ? (
        <DhuhaKepanitiaanTab {...ids} guard={guard.data} refetchSesi={meeting.refetch} />
      ) : (
        <div className="card">
          <Notice
            icon={CalendarOff}
            title="Agenda Pembiasaan Dhuha belum aktif"
            text="Terminal dapat dipakai setelah jadwalnya diaktifkan."
          >
            <AppButton variant="outline" onClick={onSchedule}>
              Atur Jadwal Kegiatan
            </AppButton>
          </Notice>
        </div>
      ),
    ),
  }
}
