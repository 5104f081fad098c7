import { AppButton } from '@/ui/controls/AppButton'

import type { getKbmReminderState } from './rules'

type ReminderProps = {
  state: ReturnType<typeof getKbmReminderState>
  action: string
  onClose: () => void
  onOpen: () => void
}

/** Dark in both themes, so that it is noticed. */
const LessonReminder = ({ state: { title, body, isLate, indicatorColor }, action, onClose, onOpen }: ReminderProps) => (
  <div
    role="alert"
    className={`dark w-90 max-w-[calc(100vw-2rem)] rounded-lg border bg-raised p-4 text-ink shadow-dialog ${isLate ? 'border-danger-line' : 'border-indigo-solid'}`}
  >
    <p className="flex items-center gap-2 font-semibold">
      <span className={`size-2.5 shrink-0 animate-pulse rounded-full ${indicatorColor}`} aria-hidden />
      {title}
    </p>
    <p className="mt-1 text-sm text-muted">{body}</p>
    <div className="mt-3 flex justify-end gap-2">
      <AppButton variant="ghost" onClick={onClose}>
        Tutup
      </AppButton>
      <AppButton onClick={onOpen}>{action}</AppButton>
    </div>
  </div>
)
export default LessonReminder
