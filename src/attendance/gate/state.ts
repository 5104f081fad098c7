import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { getServerNow, getTenantNow, getTenantToday } from '@/core/time'

import { directionAt, terminalClockStatus, type GateConfig, type GateDirection } from './rules'

/**
 * A gate screen's clock, and the direction that follows the school's. A direction chosen by hand holds until that next
 * passes the going-home time or midnight.
 */
export function useGateLogic(config?: GateConfig | null, onDirectionChange?: (direction: GateDirection) => void) {
  const [currentTime, setCurrentTime] = useState(getTenantNow)
  const [internalDirection, setInternalDirection] = useState<GateDirection>('GERBANG_DATANG')
  useEffect(() => {
    const clock = setInterval(() => setCurrentTime(getTenantNow()), 1000)
    return () => clearInterval(clock)
  }, [])

  const now = getServerNow(currentTime)
  const phase = config ? directionAt(now, config) : undefined
  const day = getTenantToday(now) // a tablet that slept from one morning to another has passed both turns
  const turn = useEffectEvent(onDirectionChange ?? setInternalDirection)
  useEffect(() => {
    if (phase) turn(phase)
  }, [phase, day])

  const timeStatus = config && internalDirection === 'GERBANG_DATANG' ? terminalClockStatus(now, config) : undefined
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
