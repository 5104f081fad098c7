/*
 * Fetches the list of plans, settles on one and hands it to the reader or the editor. Nothing but
 * a spinner appears until a fetch has ended after mounting; if it failed and left no data, the
 * reader shows a stand-by plan. The choice is pinned at the first list that arrives, and changing
 * floor or creating a plan moves it. Keying the child by the plan's id remounts it, which gives
 * each plan an editor of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { lazy, Suspense, useMemo, useState, type Ref } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'

import { DenahReader } from './DenahReader'
import { NewPlanDialog } from './NewPlanDialog'
import { plansQuery } from './queries'
import {
  choosePlan,
  firstPlanFor,
  standByPlan,
  type DenahPlan,
  type Highlight,
  type PlanType,
  type RoomRow,
} from './rules'

/**
 * Loaded on demand, so readers do not download the editor. It must stay at module level: created
 * during rendering, it would be a new component each time and lose its state.
 */
const InteractiveDenahCanvas = lazy(() => import('./InteractiveDenahCanvas'))

type Props = Highlight & {
  denahId?: string
  /** Preferred, not required. */
  tipe?: PlanType
  roomMappings?: RoomRow[]
  /** Fills what is around it, without a card of its own. */
  hideLayout?: boolean
  readOnly?: boolean
  onClose?: () => void
  /** Is given a way to close that asks before edits are lost. */
  closeRef?: Ref<() => void>
}

/** The school's plans, opened at the one that fits the caller. */
export function DenahSpasialView(props: Props) {
  const {
    denahId,
    tipe,
    roomMappings,
    hideLayout,
    readOnly,
    onClose,
    closeRef,
    highlightRoomCode,
    highlightLabel,
    eventName,
  } = props
  const highlight = { highlightRoomCode, highlightLabel, eventName }
  // Looking at a plan creates none.
  const plans = useQuery(plansQuery(readOnly ? undefined : firstPlanFor(highlight)))
  // Depends on the two values and not on `highlight`, which is a new object at every render.
  const standBy = useMemo(() => standByPlan({ highlightRoomCode, eventName }), [highlightRoomCode, eventName])
  // No data and an empty list both lead to the stand-by plan, so the list has at least one element
  // for `choosePlan`.
  const denahList = plans.data?.length ? plans.data : [standBy]
  // Also set during rendering below. The test that nothing is chosen yet stops that from looping.
  const [chosenId, choose] = useState<string>()
  const [isNaming, name] = useState(false)
  const denah = choosePlan(denahList, { ...highlight, tipe, denahId: chosenId ?? denahId })!
  // Whatever others add to the list, the plan that is being drawn stays open.
  if (!chosenId && plans.data?.length && plans.isFetchedAfterMount) choose(denah.id)
  const shared = { ...highlight, denah, denahList, onClose, onSelectDenah: ({ id }: DenahPlan) => choose(id) }

  // Serves both the wait for the list and the wait for the editor's code. It brings its own close
  // button, so the user can leave before the plan appears.
  const loading = (
    <div className="relative grid grow place-items-center">
      {onClose && <IconButton className="absolute top-2 right-2" label="Tutup denah" icon={X} onClick={onClose} />}
      <Spinner text="Memuat kanvas denah & peta satelit..." />
    </div>
  )
  // A failed refresh with older data still opens the editor, under the error message. The floor
  // suggested for a new plan is the number of plans plus one: with three plans, 4.
  return (
    <div
      className={
        hideLayout
          ? 'flex min-h-0 grow flex-col'
          : 'flex h-[calc(100dvh-9.5rem)] min-h-96 card flex-col lg:h-[calc(100dvh-8rem)]'
      }
    >
      <FailedRead query={plans} name="Denah" />
      {!plans.isFetchedAfterMount ? (
        loading
      ) : readOnly || !plans.data ? (
        <DenahReader key={denah.id} {...shared} canPrint />
      ) : (
        <Suspense fallback={loading}>
          <InteractiveDenahCanvas
            key={denah.id}
            {...shared}
            roomMappings={roomMappings}
            closeRef={closeRef}
            onCreateNewDenah={() => name(true)}
          />
        </Suspense>
      )}
      {isNaming && (
        <NewPlanDialog
          tipe={tipe ?? (highlightRoomCode ? 'EVENT_UJIAN' : 'MASTER_SARPRAS')}
          lantai={denahList.length + 1}
          onCreated={({ id }) => choose(id)}
          onClose={() => name(false)}
        />
      )}
    </div>
  )
}
