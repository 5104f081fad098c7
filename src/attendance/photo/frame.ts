const LONGEST = 960

type Size = { width: number; height: number }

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
