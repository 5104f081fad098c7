/*
 * Works out by how many degrees the phone is turned, as one of four right angles. The screen's own
 * angle decides while it is not 0; at 0 the tilt sensor is asked, since a screen locked upright
 * reports nothing else. Both paths end in one state, from which the style for the controls is
 * derived.
 */
import { useEffect, useState } from 'react'

import { heldAngle, type Angle } from './frame'

const isAngle = (angle: number): angle is Angle => [0, 90, 180, 270].includes(angle)

function screenAngle(): Angle {
  const told = screen.orientation?.angle ?? (window as { orientation?: number }).orientation ?? 0
  // `window.orientation` may be -90, which becomes (-90 + 360) % 360 = 270.
  const angle = (told + 360) % 360
  return isAngle(angle) ? angle : 0
}

/**
 * 270 is written as -90, so that controls coming from 0 swing a quarter back and not three
 * quarters forward.
 */
const turns = { 0: 0, 90: 90, 180: 180, 270: -90 }

/** How the phone is held, also where its screen does not turn along. */
export function useDeviceRotationAngle() {
  const [angle, setAngle] = useState<Angle>(0)
  useEffect(() => {
    const readScreen = () => setAngle(screenAngle())
    function readTilt({ gamma, beta }: DeviceOrientationEvent) {
      if (screenAngle()) return readScreen()
      if (gamma === null || beta === null) return
      setAngle((now) => heldAngle(beta, gamma) ?? now)
    }
    readScreen()
    addEventListener('orientationchange', readScreen)
    addEventListener('resize', readScreen)
    addEventListener('deviceorientation', readTilt)
    screen.orientation?.addEventListener?.('change', readScreen)
    return () => {
      removeEventListener('orientationchange', readScreen)
      removeEventListener('resize', readScreen)
      removeEventListener('deviceorientation', readTilt)
      screen.orientation?.removeEventListener?.('change', readScreen)
    }
  }, [])
  const isStill = screenAngle() !== 0
  return {
    angle,
    isLandscape: angle === 90 || angle === 270,
    /** For the controls, which are to stand upright in the user's hand. */
    uiRotationStyle: { transform: `rotate(${isStill ? 0 : turns[angle]}deg)`, transition: 'transform 0.35s' },
  }
}
