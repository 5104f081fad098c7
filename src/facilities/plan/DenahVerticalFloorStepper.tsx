/*
 * Offers the floors of the current building as a column of buttons, or just a label when there are
 * fewer than two. A press reports the plan to the caller, who does the switching.
 */
import { AppButton } from '@/ui/controls/AppButton'

import { floorName, floorsOf, type DenahPlan } from './rules'

type Props = { current: DenahPlan; denahList: DenahPlan[]; onSelectDenah: (plan: DenahPlan) => void }

/** Up and down a building, as in a lift. It stands beside the canvas, where it covers no room. */
export function DenahVerticalFloorStepper({ current, denahList, onSelectDenah }: Props) {
  const floors = floorsOf(denahList, current.gedung)
  if (floors.length < 2) {
    return (
      <p
        title={`Anda sedang melihat denah Lantai ${current.lantai}`}
        className="absolute top-2 right-2 rounded-md bg-raised px-2 py-1 text-sm font-semibold shadow-pop"
      >
        Lt {current.lantai}
      </p>
    )
  }
  return (
    <nav aria-label="Lantai" className="grid shrink-0 content-start gap-0.5 overflow-y-auto border-l p-1 text-center">
      <p className="text-xs text-muted">Lt</p>
      {floors.map((plan) => {
        // Compares floors and not ids, so the button is marked even if the list holds another plan
        // for the same floor.
        const isCurrent = plan.lantai === current.lantai
        return (
          <AppButton
            key={plan.id}
            size="icon"
            variant={isCurrent ? 'ecosystemSubtle' : 'ghost'}
            aria-current={isCurrent}
            title={`Pindah ke Denah ${plan.nama_denah} (Lantai ${plan.lantai})`}
            onClick={() => onSelectDenah(plan)}
          >
            {floorName(plan.lantai)}
          </AppButton>
        )
      })}
    </nav>
  )
}
