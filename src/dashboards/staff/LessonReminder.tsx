/*
 * Draws the lesson reminder from a state worked out elsewhere; it keeps nothing itself and hands
 * both buttons back to its caller.
 */
import { AppButton } from '@/ui/controls/AppButton'

import type { getKbmReminderState } from './rules'

type ReminderProps = {
  /**
   * Tied to what the rule returns, so a change there shows up here as a type error. It is
   * destructured at once, so the caller renders this only when it has a state.
   */
  state: ReturnType<typeof getKbmReminderState>
  /**
   * The wording of the button that calls onOpen; the closing button has a fixed one.
   */
  action: string
  onClose: () => void
  onOpen: () => void
}

/** Dark in both themes, so that it is noticed. */
const LessonReminder = ({ state: { title, body, isLate, indicatorColor }, action, onClose, onOpen }: ReminderProps) => (
  <div
    role="alert"
    className={`dark flex flex-wrap items-center justify-end gap-x-4 gap-y-2 rounded-lg border bg-raised px-4 py-2 text-ink ${isLate ? 'border-danger-line' : 'border-indigo-solid'}`}
  >
    <div className="min-w-0 grow">
      <p className="flex items-center gap-2 font-semibold">
        <span className={`size-2.5 shrink-0 animate-pulse rounded-full ${indicatorColor}`} aria-hidden />
        {title}
      </p>
      <p className="text-sm text-muted">{body}</p>
    </div>
    <div className="flex flex-wrap justify-end gap-2">
      <AppButton variant="ghost" onClick={onClose}>
        Tutup
      </AppButton>
      <AppButton onClick={onOpen}>{action}</AppButton>
    </div>
  </div>
)
export default LessonReminder
