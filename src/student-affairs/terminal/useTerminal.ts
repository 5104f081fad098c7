/*
 * Holds what a terminal shows: its latest taps, the last error, and whether it is muted or busy.
 * submitTerminalTap sends a code, turns the answer into an entry and signals it; a failure becomes
 * the error text and the error tone instead. The isSending ref is the actual lock, while isBusy
 * only lets the screen show it.
 */
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { notFoundText } from '@/core/request'
import { getTenantNow, inSchoolZone } from '@/core/time'
import type { KegiatanTapResult } from '@/student-affairs/programmes/rules'

import { playTerminalBeep, type ToneKind } from './beep'
import type { TerminalMeeting } from './queries'
import { tapEntry, tapSignal, type PickedPerson, type TapEntry, type TapMethod } from './rules'
import { sendTap } from './writes'

/**
 * Newest first, so the 26th tap pushes out the oldest.
 */
const KEPT = 25

/** Takes taps strictly one at a time, and answers each by ear and eye. */
export function useTerminal(meeting: TerminalMeeting, onTapped?: (answer: KegiatanTapResult) => void) {
  const [entries, setEntries] = useState<TapEntry[]>([])
  const [error, setError] = useState<string>()
  const [isMuted, mute] = useState(false)
  const [isBusy, setBusy] = useState(false)
  // A second code may come before the first has been drawn.
  const isSending = useRef(false)

  function signal({ tone, text, icon }: { tone: ToneKind; text: string; icon?: string }) {
    if (!isMuted) playTerminalBeep(tone)
    // The fixed id makes a new toast replace the one before it. A late tap has the 'error' tone
    // and so appears as an error toast, though it was recorded.
    toast[tone === 'error' ? 'error' : 'success'](text, { id: 'activity-tap', position: 'bottom-center', icon })
  }

  async function submitTerminalTap(typed: string, metode: TapMethod = 'RFID', person?: PickedPerson) {
    const code = typed.trim()
    // A code that comes during a send is dropped, not queued. Returning before the try matters:
    // the finally would otherwise release the lock of the tap still under way.
    if (!code || isSending.current) return
    isSending.current = true
    setBusy(true)
    setError(undefined)
    // Taken before the request, so the entry shows the time of the tap and not that of the answer.
    const jam = inSchoolZone({ timeStyle: 'medium' }).format(getTenantNow())
    try {
      const answer = await sendTap({ rfid_token: code, ...meeting })
      const entry = tapEntry(answer, { code, metode, jam, person })
      setEntries((before) => [entry, ...before].slice(0, KEPT))
      signal(tapSignal(entry))
      onTapped?.(answer)
    } catch (failure) {
      const text = notFoundText(
        failure,
        'Kartu atau identitas tidak terdaftar di sistem',
        'Gagal memproses presensi kegiatan',
      )
      setError(text)
      signal({ tone: 'error', text })
    } finally {
      isSending.current = false
      setBusy(false)
    }
  }

  return { entries, error, isBusy, isMuted, mute, submitTerminalTap }
}
