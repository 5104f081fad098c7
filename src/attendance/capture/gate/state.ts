import { useEffect, useEffectEvent, useState } from 'react'

import { getTenantNow } from '@/core/time'

import { directionAt, timeStatusAt, type GateConfig, type GateDirection } from './rules'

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

  const timeStatus = config && internalDirection === 'GERBANG_DATANG' ? timeStatusAt(currentTime, config) : undefined
  return { currentTime, internalDirection, setInternalDirection, timeStatus }
}
