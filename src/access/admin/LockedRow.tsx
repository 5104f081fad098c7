import { AppButton } from '@/ui/controls/AppButton'

/** In place of ticks that would be saved over rights that nobody has seen. */
export const LockedRow = ({ onRetry }: { onRetry?: () => void }) => (
  <span role="alert" className="flex flex-wrap items-center gap-x-2 text-danger-ink">
    Izin gagal dimuat, jadi belum dapat diubah.
    {onRetry && (
      <AppButton variant="outline" size="xs" onClick={onRetry}>
        Coba lagi
      </AppButton>
    )}
  </span>
)
