/*
 * Runs the gate screen: the picker feeds a slip, a card or a name to useGateCheck, and the result
 * appears as an alert with the student's details and the next steps, above the day's figures and
 * two queues. These parts share one polled list of permits. useGateActions chooses the buttons for
 * the alert and for the queue rows alike, from the permit's type, its state and the exit time in
 * the gate's store. Letting a student out writes to that store, while a return goes through
 * useClosePermit.
 */
import { DoorOpen, Undo2 } from 'lucide-react'
import { useRef } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatJamZona } from '@/core/zoned'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { SteadyRows } from '@/ui/data/SteadyRows'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { useReaderField } from '@/ui/form/useReaderField'
import { Card } from '@/ui/frame/Page'

import { PanelHead, PermitFigures, StaleWarning } from './PermitParts'
import { usePiketIzinKeluarOptions } from './queries'
import {
  computePermitStats,
  getPermitState,
  isPermitWaiting,
  type ExitPermit,
  type PermitState,
  classOf,
  nameOf,
  nisOf,
} from './rules'
import { SmartPermitPicker } from './SmartPermitPicker'
import { useGateExitStore } from './state'
import { useGateCheck } from './useGateCheck'
import { useClosePermit } from './writes'

/** The gate: checks a slip or a card against the day's permits, lets the student out and notes his return. */
export function PiketSecurity() {
  // Asks for the list again every 3 seconds, so permits issued or closed elsewhere show up while
  // this screen stays open.
  const permits = usePiketIzinKeluarOptions({ refetchInterval: 3000 })
  const { rawList } = permits
  const { verificationResult: result, reset, handleSecuritySelect, handleSecurityEnter } = useGateCheck(rawList)
  // Points to the picker's input, for useReaderField and for next(). The hooks stand above the
  // early return below because React needs the same hooks in the same order on each render.
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  // Without the list every slip would be refused.
  if (!permits.data) return <Reading query={permits} name="Daftar izin" />

  /** The card reader types wherever the focus is, and its Enter would press the last button again. */
  function next() {
    reset()
    // preventScroll keeps the page where it is when a button in a queue further down was pressed.
    field.current?.focus({ preventScroll: true })
  }
  // A permit in neither of the two states asked for below appears in no queue, but it is still in
  // the list that the picker receives.
  const inState = (state: PermitState) => rawList.filter((permit) => getPermitState(permit) === state)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <StaleWarning permits={permits} />
      <div className="grid gap-2 max-lg:px-gutter max-lg:pt-2">
        <SmartPermitPicker
          ref={field}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into it
          autoFocus
          permitList={rawList}
          onSelect={handleSecuritySelect}
          onEnter={handleSecurityEnter}
        />
        {result.status !== 'IDLE' && (
          <AppAlert
            size="lg"
            aria-label="Hasil verifikasi"
            variant={result.status === 'VALID' ? 'success' : 'destructive'}
          >
            <AppAlertTitle className="text-lg wrap-anywhere">{result.message}</AppAlertTitle>
            {result.permit && <Details permit={result.permit} />}
            <div className="mt-2 flex flex-wrap gap-2">
              {result.permit && <CheckedActions permit={result.permit} onDone={next} />}
              <AppButton variant="outline" onClick={next}>
                Periksa Berikutnya
              </AppButton>
            </div>
          </AppAlert>
        )}
      </div>
      <PermitFigures stats={computePermitStats(rawList)} />
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-3">
        <Queue
          title="Sedang di Luar"
          empty="Tidak ada siswa di luar saat ini"
          permits={inState('OUTSIDE')}
          onDone={next}
        />
        <Queue
          title="Menuju Meja Piket"
          empty="Tidak ada rujukan jurusan yang menunggu"
          permits={inState('WAITING')}
          onDone={next}
        />
      </div>
    </div>
  )
}

/** When this post let the student through, if it did. */
const useExitTime = ({ id }: ExitPermit) => useGateExitStore(({ exitTimes }) => exitTimes[id])

/**
 * With an exit noted at the gate it shows that time under 'Keluar'; otherwise it shows jam_keluar
 * under 'Terbit', so the time of issue is not mistaken for the moment of leaving.
 */
function Details({ permit }: { permit: ExitPermit }) {
  const left = useExitTime(permit)
  return (
    <div className="text-sm">
      <p>
        NIS: {nisOf(permit)} | {classOf(permit)}
      </p>
      <p>
        Alasan: &quot;{permit.alasan}&quot; • {left ? 'Keluar' : 'Terbit'}: {formatJamZona(left ?? permit.jam_keluar)}
      </p>
      {isPermitWaiting(permit) && <Badge variant="warning">Belum diverifikasi Meja Piket</Badge>}
    </div>
  )
}

/**
 * Passing true marks the student as standing at the gate. That gives the filled colours, and it
 * offers letting out even when the permit's state is already OUTSIDE.
 */
function CheckedActions({ permit, onDone }: RowProps) {
  const { next, others } = useGateActions(permit, onDone, true)
  return (
    <>
      {next} {others}
    </>
  )
}

type QueueProps = { title: string; empty: string; permits: ExitPermit[]; onDone: () => void }

function Queue({ title, empty, permits, onDone }: QueueProps) {
  // Both layouts take the same props, so only the component is swapped. Crossing the breakpoint
  // changes the component type, and React then mounts the rows anew.
  const Row = useIsMobile() ? PermitCard : PermitLine
  return (
    <Card>
      <PanelHead title={title} />
      {permits.length === 0 && <Notice icon={DoorOpen} title={empty} />}
      <SteadyRows ids={permits.map(({ id }) => id)}>
        <ul aria-label={title} className="divide-y">
          {permits.map((permit) => (
            <li key={permit.id} className="px-gutter py-2 lg:px-3">
              <Row permit={permit} onDone={onDone} />
            </li>
          ))}
        </ul>
      </SteadyRows>
    </Card>
  )
}

type RowProps = { permit: ExitPermit; onDone: () => void }

/**
 * Gives false for the other types, which renders nothing; in PermitCard the paragraph around it is
 * then empty and hides itself.
 */
const EarlyBadge = ({ tipe_izin }: ExitPermit) =>
  tipe_izin === 'PULANG_AWAL' && <Badge variant="purple">Pulang Awal</Badge>

/**
 * Only the next step goes into the card's action slot; the remaining buttons, if there are any,
 * stand in its body below the details.
 */
function PermitCard({ permit, onDone }: RowProps) {
  const { next, others } = useGateActions(permit, onDone)
  return (
    <UnfoldingCard
      title={nameOf(permit)}
      line={`${classOf(permit)} • ${formatJamZona(permit.jam_keluar)} • ${permit.alasan}`}
      action={next}
    >
      <p className="empty:hidden">
        <EarlyBadge {...permit} />
      </p>
      <Details permit={permit} />
      {others && <div className="flex justify-end gap-2">{others}</div>}
    </UnfoldingCard>
  )
}

function PermitLine({ permit, onDone }: RowProps) {
  const { next, others } = useGateActions(permit, onDone)
  return (
    <div className="flex flex-wrap items-center justify-end gap-2">
      <div className="min-w-0 grow basis-56 text-muted">
        <p className="font-semibold text-ink">
          <span>{nameOf(permit)}</span> <EarlyBadge {...permit} />
        </p>
        <Details permit={permit} />
      </div>
      {next}
      {others}
    </div>
  )
}

/** Going home and going out differ in colour. Filled is only what is meant for the student who stands at the gate. */
const looks = {
  home: ['bg-purple-soft text-purple-ink', 'bg-purple-solid text-white hover:bg-purple-solid'],
  out: ['bg-warning-soft text-warning-ink', 'bg-warning text-on-status'],
} as const

/** What can be done with a permit at the gate, the next step first. */
function useGateActions(permit: ExitPermit, onDone: () => void, isAtGate = false) {
  // false becomes 0 and picks the soft look, true becomes 1 and picks the filled one. The cast
  // narrows the number to the two indexes that exist.
  const look = Number(isAtGate) as 0 | 1
  const { confirmGateExit, removeGateExit } = useGateExitStore()
  const hasPassed = !!useExitTime(permit)
  // Each caller of this hook has its own mutation, so only the row or alert whose button was
  // pressed shows as loading.
  const close = useClosePermit()
  const { id } = permit
  const name = nameOf(permit)
  // A closed permit leaves the screen with its button, so the hook's own callbacks would never run.
  const closeIt = () => void close.mutateAsync(permit).then(onDone, () => {})

  // Going home is a single step that closes the permit at once. No exit time is noted, and neither
  // a return nor an undo is offered.
  if (permit.tipe_izin === 'PULANG_AWAL') {
    const letHome = (
      <AppButton variant="secondary" className={looks.home[look]} isLoading={close.isPending} onClick={closeIt}>
        Izinkan Pulang
      </AppButton>
    )
    return { next: letHome }
  }
  // Part of each result below, either as the next step or beside it. It turns green only when the
  // student is at the gate and his exit was noted.
  const takeBack = (
    <AppButton variant={isAtGate && hasPassed ? 'success' : 'outline'} isLoading={close.isPending} onClick={closeIt}>
      {isAtGate ? 'Siswa Kembali' : 'Kembali'}
    </AppButton>
  )
  // Tested before the state, so that a noted exit can be undone from the queue as well as from the
  // alert.
  if (hasPassed) {
    // Calls no onDone, so a check result on the screen stays there and its buttons are worked out
    // again without the exit time.
    const undo = <IconButton label={`Batalkan tanda keluar ${name}`} icon={Undo2} onClick={() => removeGateExit(id)} />
    return { next: takeBack, others: undo }
  }
  // In the list of those outside nobody waits to be let out: that is done when the student shows his slip.
  if (!isAtGate && getPermitState(permit) === 'OUTSIDE') return { next: takeBack }
  // Reached at the gate when no exit is noted, and in a queue for a permit that is not OUTSIDE. A
  // WAITING permit in its queue therefore gets 'Izinkan Keluar' first and 'Kembali' second.
  const letOut = (
    <AppButton
      variant="secondary"
      className={looks.out[look]}
      isOnce
      onClick={() => {
        // Nothing is awaited here, so onDone follows directly; closing a permit calls it only
        // after the request has succeeded.
        confirmGateExit(id)
        onDone()
      }}
    >
      Izinkan Keluar
    </AppButton>
  )
  return { next: letOut, others: takeBack }
}
