const LONGEST = 960

type Size = { width: number; height: number }

export type Angle = 0 | 90 | 180 | 270

const sine = (degrees: number) => Math.sin((degrees * Math.PI) / 180)

/**
 * How a phone is held, from its tilt to the front and to the right; nothing for one that lies flat. One that stands
 * upright tells a large tilt to the side with every small turn of the hand: then only its weight says which edge is down.
 */
export function heldAngle(beta: number, gamma: number): Angle | undefined {
  const toRight = sine(90 - beta) * sine(gamma)
  if (Math.abs(gamma) > 45 && Math.abs(toRight) > Math.abs(sine(beta))) return toRight > 0 ? 90 : 270
  if (Math.abs(beta) > 35) return beta > 0 ? 0 : 180
  return undefined
}

/** No side longer than the school stores. */
export function shrink({ width, height }: Size): Size {
  const share = Math.min(1, LONGEST / Math.max(width, height))
  return { width: Math.round(width * share), height: Math.round(height * share) }
}

/**
 * Which part of the camera's picture is what the user saw, and how it is turned when the phone is held across while
 * its screen stays upright.
 */
export function frameOf(source: Size, shown: Size, angle: number) {
  const isAcross = angle === 90 || angle === 270
  const turn = (isAcross && source.width <= source.height) || angle === 180 ? angle : 0
  const isTurned = turn === 90 || turn === 270
  const target = shown.width && shown.height ? shown.width / shown.height : isAcross ? 16 / 9 : 9 / 16
  const aspect = isTurned ? source.height / source.width : source.width / source.height

  const crop = { ...source }
  if (Math.abs(aspect - target) > 0.05) {
    if (aspect > target) crop.width = Math.min(source.width, Math.round(source.height * target))
    else crop.height = Math.min(source.height, Math.round(source.width / target))
  }
  return {
    turn,
    crop: {
      ...crop,
      x: Math.max(0, Math.round((source.width - crop.width) / 2)),
      y: Math.max(0, Math.round((source.height - crop.height) / 2)),
    },
    output: shrink(isTurned ? { width: crop.height, height: crop.width } : crop),
  }
}
