/*
 * Lets staff pick a person by name and records the tap, either as a normal one with a direction or
 * as a bypass. The picked person goes through run to record, which sends the request, then shows
 * the outcome as a toast and adds it to the history below. Search text, bypass switch and log
 * belong to the inner component, which is thrown away when the day changes.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { getTenantNow } from '@/core/time'
import { useToday } from '@/core/useToday'
import { UniversalEcosystemTopbar } from '@/navigation/embeds'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { Page } from '@/ui/frame/Page'

import { bypassGateTap } from './api'
import DirectionSwitch from './DirectionSwitch'
import GatePersonSearch from './GatePersonSearch'
import { useGateConfig } from './queries'
import { bypassAnnouncement, tapAnnouncement, tapFailureText, type ManualInputCandidate } from './rules'
import { useGateLogic, useOneAtATime } from './state'
import { TapHistory } from './TapHistory'
import { useTapLog } from './useTapLog'
import { tapGerbangCard } from './writes'

const title = 'Input Presensi Manual'
const below = { position: 'bottom-center' } as const

/** Records somebody at the gate who has no card at hand. It, too, begins anew each morning. */
export default function StaffManualInputTab() {
  // A new day gives a new key, so React mounts ManualInput afresh: the bypass switch is off again
  // and the search text empty, even on a screen left open overnight.
  return <ManualInput key={useToday()} />
}

function ManualInput() {
  const { internalDirection: arah, setInternalDirection } = useGateLogic(useGateConfig().data)
  const [text, setText] = useState('')
  const [isBypass, setBypass] = useState(false)
  const log = useTapLog(10)
  // Each pick goes through run, and isBusy drives both the indicator and the search field while a
  // record is under way.
  const { run, isBusy } = useOneAtATime()
  const { playBeep } = useAudioFeedback()

  // Uses the bypass switch and text as they were when the person was picked. Flipping the switch
  // during the request changes neither what is sent nor which failure text is shown.
  async function record({ id: siswa_id, displayName }: ManualInputCandidate) {
    // Taken before the request, so the history shows when the person was recorded and not when the
    // answer came, on success and failure alike.
    const at = getTenantNow()
    try {
      // The bypass call sends no direction, so the DirectionSwitch has no bearing on it. Both
      // branches are reduced to a message, which lets the lines below treat them the same.
      const { message } = isBypass
        ? bypassAnnouncement(await bypassGateTap({ siswa_id, note: 'Bypass Manual' }), displayName)
        : tapAnnouncement(await tapGerbangCard({ siswa_id, arah, device_id: 'MANUAL_DASHBOARD' }), displayName)
      toast.success(message, below)
      log.add('success', message, at)
      void playBeep('success')
      // Empties the field only if it still holds the text of the pick. Picked under "budi" and
      // untouched, it is cleared; if "sari" has been typed meanwhile, that stays.
      setText((typed) => (typed === text ? '' : typed))
      void dataChanged('gerbang')
    } catch (error) {
      // The error ends here, so run sees a finished task either way. The search text is left
      // standing, and the same person can be picked again without typing.
      const message = tapFailureText(
        error,
        isBypass ? 'Gagal memproses bypass' : 'Gagal mencatat tap',
        'Gagal mencatat presensi',
      )
      toast.error(message, below)
      log.add('error', message, at)
    }
  }

  return (
    <Page title={title}>
      <UniversalEcosystemTopbar ecosystem="satpam" title={title} />
      <div className="mx-auto grid w-full max-w-3xl grid-cols-1 gap-2 lg:gap-3">
        <section className="grid card grid-cols-1 gap-3 p-gutter">
          <div className="flex flex-wrap items-center justify-between gap-3">
            <DirectionSwitch direction={arah} onChange={setInternalDirection} />
            {isBusy && <LoadingIndicator size="sm" aria-label="Mencatat..." />}
            <LabelledSwitch label="Mode Bypass" checked={isBypass} onChange={setBypass} />
          </div>
          {isBypass && <AppAlert variant="warning">Yang dipilih dicatat sebagai HADIR (Tepat Waktu).</AppAlert>}
          <GatePersonSearch
            text={text}
            onTextChange={setText}
            isBusy={isBusy}
            onPick={(person) => void run(() => record(person))}
          />
        </section>
        <TapHistory log={log} className="card" />
      </div>
    </Page>
  )
}
