import { AppCard } from '@/ui/cards/AppCard'
import { AppButton } from '@/ui/controls/AppButton'

/** Stands in for the attendance screens when they fail. */
export const AttendanceErrorFallback = () => (
  <div role="alert" className="mx-auto max-w-2xl">
    <AppCard>
      <h2 className="text-lg font-semibold">Terjadi kesalahan pada UI Attendance</h2>
      <p className="mt-1 text-base text-muted">Silakan muat ulang atau kembali ke dashboard.</p>
      <div className="mt-4 flex flex-wrap gap-2">
        <AppButton onClick={() => location.reload()}>Muat Ulang</AppButton>
        {/* A fresh start, since whatever broke may still be in memory. */}
        <AppButton variant="outline" onClick={() => location.assign('/dashboard')}>
          Kembali ke Dashboard
        </AppButton>
      </div>
    </AppCard>
  </div>
)
