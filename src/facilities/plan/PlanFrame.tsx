/*
 * Lays out a plan's page: a head with the choice of plan and the tools, a side panel, the canvas
 * with its zoom buttons, and the dialogs around them. The parent supplies the panel, tools and
 * notices, while the boxes and the camera come from the shared `editor`. When a plan arrives it is
 * handed to the editor, and then the camera is aimed once, at the highlighted room or else at all
 * boxes. Later camera moves come from the buttons and from the canvas itself.
 */
import clsx from 'clsx'
import { Maximize, Minus, PanelLeft, Plus, Printer, X } from 'lucide-react'
import { lazy, useEffect, useRef, useState, type KeyboardEvent, type ReactNode } from 'react'
import { useStore } from 'zustand'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { OnDemand } from '@/ui/form/OnDemand'

import { DenahMobileNavigationSheet } from './DenahMobileNavigationSheet'
import { DenahVerticalFloorStepper } from './DenahVerticalFloorStepper'
import type { Editor } from './editor'
import { boundsOf, centreOf, findRoom, type DenahPlan, type Highlight } from './rules'
import { Stage } from './Stage'

/**
 * The print dialog's code is fetched when it is first rendered, not with the page.
 */
const DenahPrintModal = lazy(() => import('./DenahPrintModal'))

export type PlanProps = Highlight & {
  denah: DenahPlan
  /**
   * With more than one entry the head shows a select, otherwise the plan's name. The select's
   * options are made from this same list, so looking up the chosen id there finds a plan.
   */
  denahList: DenahPlan[]
  onSelectDenah: (plan: DenahPlan) => void
  onClose?: () => void
}

type Props = PlanProps & {
  editor: Editor
  isReadOnly: boolean
  /** A printout reads the school's letterhead, which an open page cannot. */
  canPrint?: boolean
  tools?: ReactNode
  /** Beside the canvas; on a phone over it, until `done` is called. */
  panel: (done: () => void) => ReactNode
  /** Over the head of the canvas. */
  notice?: ReactNode
  /** Below the canvas. */
  foot?: ReactNode
  /**
   * Bound to the canvas, so it hears keys only while the focus is on or inside it.
   */
  onKeyDown?: (event: KeyboardEvent) => void
}

/** What the editor and the viewer share: the canvas, the way to other plans, and the room that is pointed out. */
export function PlanFrame(props: Props) {
  const { editor, denah, denahList, onSelectDenah, onClose, isReadOnly, highlightRoomCode, highlightLabel, eventName } =
    props
  const { store, camera } = editor
  const isMobile = useIsMobile()
  // Matters on a phone only; on wider screens the panel is shown whatever this holds.
  const [isPanelOpen, openPanel] = useState(false)
  const [isPrinting, print] = useState(false)
  // Returns the node object itself, so the frame renders again when that object is replaced, not
  // when other boxes change.
  const target = useStore(store, ({ nodes }) => findRoom(nodes, highlightRoomCode))
  // Reads the boxes at the click, which spares the frame a subscription to all of them.
  const showAll = () => camera.show(boundsOf(store.getState().nodes))

  // Runs again for a new `denah` object even if its id is the same. React takes what `adopt`
  // returns as the effect's cleanup, so it may return only a function or nothing. Effects run in
  // the order they are written, so this precedes the aiming below.
  useEffect(() => editor.adopt(denah), [editor, denah])

  // Editing the highlighted box replaces `target` and runs the effect again; without this mark the
  // camera would jump back each time. It is a ref because setting it need not render anything.
  const isAimed = useRef(false)
  useEffect(() => {
    if (isAimed.current) return
    isAimed.current = true
    // `Stage` has attached its element to the camera by now, since React sets refs before it runs
    // effects. A box at (100, 200) of 100 by 60 is centred on (150, 230).
    if (target) camera.centreOn(centreOf(target), 1)
    else camera.show(boundsOf(store.getState().nodes))
  }, [camera, store, target])

  // The zoom factors 1.25 and 1 / 1.25 undo each other. The navigation sheet appears for any given
  // room code, even if no box matches; centring then does nothing.
  return (
    <>
      <header className="flex flex-wrap items-center gap-x-2 gap-y-1 border-b p-2">
        {isMobile && (
          <IconButton
            label="Panel denah"
            icon={PanelLeft}
            aria-expanded={isPanelOpen}
            onClick={() => openPanel(!isPanelOpen)}
          />
        )}
        <div className="min-w-0 grow basis-32">
          {denahList.length > 1 ? (
            <Select
              aria-label="Denah"
              className="md:max-w-72"
              options={denahList.map(({ id, nama_denah }) => ({ value: id, label: nama_denah }))}
              value={denah.id}
              onChange={(chosen) => onSelectDenah(denahList.find(({ id }) => id === chosen)!)}
            />
          ) : (
            <h2 className="truncate px-1 text-lg font-semibold">{denah.nama_denah}</h2>
          )}
        </div>
        {props.canPrint && <IconButton label="Cetak denah" icon={Printer} onClick={() => print(true)} />}
        {props.tools && (
          <div className="flex items-center justify-between gap-1 max-md:order-last max-md:w-full">{props.tools}</div>
        )}
        {onClose && <IconButton label="Tutup denah" icon={X} onClick={onClose} />}
      </header>
      <div className="relative flex min-h-0 grow">
        {(!isMobile || isPanelOpen) && (
          <aside
            className={clsx(
              'flex shrink-0 flex-col gap-3 overflow-y-auto bg-surface p-3',
              isMobile ? 'absolute inset-0 z-10' : 'w-72 border-r',
            )}
          >
            {props.panel(() => openPanel(false))}
          </aside>
        )}
        <div className="flex min-w-0 grow flex-col">
          <div className="relative flex min-h-40 grow">
            <div className="relative min-w-0 grow">
              <Stage
                {...{ editor, denah, isReadOnly, highlightLabel }}
                highlightId={target?.id}
                onKeyDown={props.onKeyDown}
              />
              <div className="pointer-events-none absolute top-2 right-16 left-2">{props.notice}</div>
              <div className="absolute bottom-2 left-2 flex items-center rounded-lg bg-raised shadow-pop">
                <IconButton label="Perkecil" icon={Minus} onClick={() => camera.zoomBy(1 / 1.25)} />
                <IconButton label="Perbesar" icon={Plus} onClick={() => camera.zoomBy(1.25)} />
                <IconButton label="Tampilkan semua" icon={Maximize} onClick={showAll} />
              </div>
              {target && (
                <AppButton
                  className="absolute right-2 bottom-2 shadow-pop"
                  title="Pusatkan Kamera ke Posisi Ruangan Anda"
                  onClick={() => editor.pointOut(target, 1)}
                >
                  Fokus Ruang Saya
                </AppButton>
              )}
            </div>
            <DenahVerticalFloorStepper current={denah} denahList={denahList} onSelectDenah={onSelectDenah} />
          </div>
          {props.foot}
          {highlightRoomCode && (
            <DenahMobileNavigationSheet
              {...{ denah, highlightRoomCode, eventName, onClose }}
              targetNode={target}
              onCenterRoom={() => target && editor.pointOut(target, 1)}
            />
          )}
        </div>
      </div>
      <OnDemand>
        {isPrinting && (
          <DenahPrintModal
            denah={denah}
            drawing={store.getState()}
            eventName={eventName}
            onClose={() => print(false)}
          />
        )}
      </OnDemand>
    </>
  )
}
