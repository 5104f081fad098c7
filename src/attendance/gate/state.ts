import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { getTenantNow } from '@/core/time'

import { directionAt, terminalClockStatus, type GateConfig, type GateDirection } from './rules'

/**
 * A gate screen's clock, and the direction that follows it. A direction chosen by hand holds until the clock next
 * passes the going-home time or midnight.
 */
export function useGateLogic(config?: GateConfig | null, onDirectionChange?: (direction: GateDirection) => void) {
  const [currentTime, setCurrentTime] = useState(getTenantNow)
  const [internalDirection, setInternalDirection] = useState<GateDirection>('GERBANG_DATANG')
  useEffect(() => {
    const clock = setInterval(() => setCurrentTime(getTenantNow()), 1000)
    return () => clearInterval(clock)
  }, [])

  const phase = config ? directionAt(currentTime, config) : undefined
  const turn = useEffectEvent(onDirectionChange ?? setInternalDirection)
  useEffect(() => {
    if (phase) turn(phase)
  }, [phase])

  const timeStatus =
    config && internalDirection === 'GERBANG_DATANG' ? terminalClockStatus(currentTime, config) : undefined
  return { currentTime, internalDirection, setInternalDirection, timeStatus }
}

/** One tap at a time: what comes while one is under way is dropped, since its owner has heard no tone and taps again. */
export function useOneAtATime() {
  const running = useRef(false)
  const [isBusy, setBusy] = useState(false)
  async function run(work: () => Promise<void>) {
    if (running.current) return
    running.current = true
    setBusy(true)
    try {
      await work()
    } finally {
      running.current = false
      setBusy(false)
    }
  }
  return { run, isBusy }
}

/** A card that lingers at the reader is read again within this time. */
const REPEAT = 1500

/** Tells whether a code only repeats the one before, which has been taken already. */
export function useRepeats() {
  const last = useRef({ code: '', at: 0 })
  return (code: string) => {
    const at = getTenantNow().getTime()
    const isRepeat = code === last.current.code && at - last.current.at < REPEAT
    if (!isRepeat) last.current = { code, at }
    return isRepeat
  }
}
