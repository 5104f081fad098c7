/*
 * Records who passes the school gate, by card reader, camera or name search. All three ways end in
 * `tap`, run through useOneAtATime, which drops repeats, sends the code and reports the result as
 * toast, history line and beep. Direction and counts may belong to the view around it or to the
 * terminal itself. Guests are registered in a dialog of their own and join the same history.
 * Bypass changes where a code is sent, not how its result is reported.
 */
import clsx from 'clsx'
import { Camera, CameraOff } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { GuestAccessModal } from '@/attendance/security-desk/embeds'
import { guestNameOf, type GuestRecord } from '@/attendance/security-desk/rules'
import { useCurrentTenant } from '@/core/auth'
import { errorText } from '@/core/request'
import { getTenantNow } from '@/core/time'
import { useToday } from '@/core/useToday'
import { AppButton } from '@/ui/controls/AppButton'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { Apart, OnDemand } from '@/ui/form/OnDemand'

import { bypassGateTap } from './api'
import DirectionSwitch from './DirectionSwitch'
import GatePersonSearch from './GatePersonSearch'
import GerbangKeyRfidInput from './GerbangKeyRfidInput'
import { GerbangStatusHero } from './GerbangStatusHero'
import { GuestTools } from './GuestTools'
import { useGateConfig, useGateCounts } from './queries'
import { bypassAnnouncement, tapAnnouncement, type GateDirection, type GateMiniStats } from './rules'
import { useGateLogic, useOneAtATime, useRepeats } from './state'
import { TapHistory } from './TapHistory'
import { useTapLog } from './useTapLog'
import { tapGerbangCard } from './writes'

/**
 * The camera's code is loaded only once somebody opens the camera.
 */
const CardCamera = lazy(() => import('./CardCamera'))

type Props = {
  /** `null` while they are not known. Without them the terminal reads the whole school's. */
  miniStats?: GateMiniStats | null
  refreshStats?: () => Promise<unknown>
  /**
   * Called after a recorded tap, also in bypass, but not for a guest or a failed tap.
   */
  onTapSuccess?: () => void
  onTapSuccessMetadata?: (person: { name: string }) => void
  /** Where the view around it has the switch. */
  direction?: GateDirection
  onDirectionChange?: (direction: GateDirection) => void
  /** The code field, the guests and the history alone, for a card of the caller's. */
  minimal?: boolean
}

/** Each result takes the place of the one before, and so must its icon. */
const tapToast = { id: 'gate-tap-toast', position: 'bottom-center', icon: undefined } as const

/** The terminal at the school gate. Each morning it begins anew: yesterday's bypass would excuse everybody today. */
export default function GateInputModule(props: Props) {
  // A new date is a new key, so React discards the old terminal with all its state: bypass, open
  // dialogs, camera and typed search.
  return <Terminal key={useToday()} {...props} />
}

function Terminal(props: Props) {
  const { minimal } = props
  const config = useGateConfig()
  const gate = useGateLogic(config.data, props.onDirectionChange)
  // The caller's direction wins. Without one the terminal keeps its own in useGateLogic, which is
  // also given onDirectionChange.
  const direction = props.direction ?? gate.internalDirection
  const { tenantId } = useCurrentTenant()
  // Undefined miniStats means that nobody else reads the counts. With null the caller reads them
  // and has none yet, so the terminal must not ask a second time. The minimal form shows no counts
  // and needs none.
  const own = useGateCounts({ tenantId, tanggal: useToday(), enabled: props.miniStats === undefined && !minimal })
  // Defaults replace undefined only, so a caller's null stays null and shows as '-'. The
  // terminal's own counts are likewise held back until their data has arrived.
  const { miniStats = own.counts.data && own.miniStats, refreshStats = own.refreshStats } = props
  const [isBypass, setBypass] = useState(false)
  const [isGuestOpen, openGuest] = useState(false)
  const log = useTapLog(5)
  const { playBeep } = useAudioFeedback()
  const [isFilming, film] = useState(false)
  const [search, setSearch] = useState('')
  const { run, isBusy } = useOneAtATime()
  const isRepeat = useRepeats()

  // Gives both ways the same outcome: a name, a message and the look of the toast. In bypass the
  // code goes out as siswa_id whatever its source, and the direction is not sent.
  async function send(code: string, isPicked: boolean) {
    if (isBypass) return bypassAnnouncement(await bypassGateTap({ siswa_id: code, note: 'Bypass Mode' }))
    // Whoever was found by name has shown no card.
    const card = isPicked ? {} : { rfid: code }
    const answer = await tapGerbangCard({ siswa_id: code, arah: direction, device_id: '', ...card })
    return { ...tapAnnouncement(answer), icon: answer.is_security_audit ? '🔒' : undefined }
  }

  // Everything that can fail on the server is caught here, so callers may pass the promise to
  // `run` without handling it. A repeated code ends before anything is sent or shown.
  async function tap(code: string, isPicked = false) {
    if (isRepeat(code)) return
    // Taken before the request, so that the history has the moment of the tap and not that of a
    // slow answer.
    const at = getTenantNow()
    try {
      // What is left in `look` goes to the toast after tapToast, and so overrides its settings.
      const { name, message, ...look } = await send(code, isPicked)
      toast.success(message, { ...tapToast, ...look, duration: 1500 })
      log.add('success', message, at)
      void playBeep('success')
      // `search` is the text as it stood at the pick. If 'bud' was picked and 'sit' typed before
      // the answer came, 'sit' stays; an unchanged 'bud' is cleared for the next person.
      if (isPicked) setSearch((typed) => (typed === search ? '' : typed))
      // Neither awaited nor reported: the tap has been recorded, and counts that fail to refresh
      // must not make it look failed.
      refreshStats().catch(() => {})
      props.onTapSuccess?.()
      props.onTapSuccessMetadata?.({ name })
    } catch (error) {
      // isBypass is the value this tap was sent with, even if the switch has been turned since, so
      // the text fits the request.
      const message = errorText(error, isBypass ? 'Gagal memproses bypass' : 'Gagal mencatat tap')
      toast.error(message, { ...tapToast, duration: 1800 })
      log.add('error', message)
      void playBeep('error')
    }
  }

  // The guest is already saved when this runs. Its toast has no shared id, so the next tap does
  // not replace it. A record without a direction is announced as MASUK.
  function welcome(guest: GuestRecord) {
    const message = `TAMU TERCATAT: ${guestNameOf(guest)} (${guest.arah ?? 'MASUK'})`
    toast.success(message, { icon: '🧑‍💼' })
    log.add('success', message)
    refreshStats().catch(() => {})
  }

  return (
    <div className={clsx(!minimal && 'mx-auto grid w-full max-w-280 grid-cols-1 gap-2 lg:gap-3')}>
      {!minimal && (
        <>
          <div className="items-center justify-between max-lg:px-gutter max-lg:pt-2 lg:flex">
            <DirectionSwitch direction={direction} onChange={gate.setInternalDirection} counts={miniStats} />
            <dl className="flex gap-8 text-right max-lg:hidden">
              <Count name="Hadir" value={miniStats?.masuk} />
              <Count name="Pulang" value={miniStats?.keluar} />
            </dl>
          </div>
          <GerbangStatusHero {...gate} {...{ direction, config, isBypass }} onBypassChange={setBypass} />
        </>
      )}
      <section
        className={clsx(
          'flex gap-3 px-gutter py-3 max-md:flex-col md:items-center lg:px-3',
          !minimal && 'card',
          isBypass && 'ring-2 ring-warning',
        )}
      >
        <GerbangKeyRfidInput
          isBypass={isBypass}
          refocusOn={`${direction} ${isGuestOpen}`}
          onSubmit={(code) => run(() => tap(code))}
        />
        <p className="flex items-center justify-between gap-3 text-sm text-muted">
          Ada tamu atau pihak luar berkunjung?
          <GuestTools onNew={() => openGuest(true)} />
        </p>
      </section>
      {!minimal && (
        <section className="grid card grid-cols-1 gap-3 p-gutter">
          <AppButton variant="outline" className="sm:justify-self-start" onClick={() => film(!isFilming)}>
            {isFilming ? <CameraOff aria-hidden /> : <Camera aria-hidden />}
            {isFilming ? 'Tutup Kamera' : 'Pindai dengan Kamera'}
          </AppButton>
          {isFilming && (
            <Apart onClose={() => film(false)}>
              <CardCamera isBusy={isBusy} onCode={(code) => void run(() => tap(code))} />
            </Apart>
          )}
          <GatePersonSearch
            text={search}
            onTextChange={setSearch}
            isBusy={isBusy}
            onPick={(person) => void run(() => tap(person.id, true))}
            onCard={(code) => void run(() => tap(code))}
          />
        </section>
      )}
      <TapHistory log={log} className={minimal ? 'border-t' : 'card'} />
      <OnDemand>{isGuestOpen && <GuestAccessModal onClose={() => openGuest(false)} onSuccess={welcome} />}</OnDemand>
    </div>
  )
}

/**
 * An unknown value shows '-', while 0 shows as '0'.
 */
const Count = ({ name, value }: { name: string; value?: number }) => (
  <div>
    <dt className="text-sm text-muted">{name}</dt>
    <dd className="text-2xl font-semibold">{value?.toLocaleString('id-ID') ?? '-'}</dd>
  </div>
)
