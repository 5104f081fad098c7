import { create } from 'qrcode'
import { useMemo, type CSSProperties } from 'react'

type Props = {
  text: string
  /** White around it, in squares of the code. */
  margin?: number
  /** `H` survives creases and smudges, and is denser. */
  level?: 'M' | 'H'
  colour?: string
  className?: string
  style?: CSSProperties
}

/** A text as a code for cameras: drawn as lines, so that it is sharp on paper. */
export function QrCode({ text, margin = 2, level = 'M', colour = '#000000', className, style }: Props) {
  const { size, path } = useMemo(() => draw(text, level), [text, level])
  const [start, length] = [-margin, size + 2 * margin]
  return (
    <svg
      viewBox={`${start} ${start} ${length} ${length}`}
      className={className}
      style={style}
      shapeRendering="crispEdges"
    >
      <title>{`Kode QR ${text}`}</title>
      <path d={`M${start} ${start}h${length}v${length}h-${length}z`} fill="#ffffff" />
      <path d={path} fill={colour} />
    </svg>
  )
}

function draw(text: string, errorCorrectionLevel: 'M' | 'H') {
  const { size, data } = create(text, { errorCorrectionLevel }).modules
  const rows = Array.from({ length: size }, (_, row) => [...data.subarray(row * size, (row + 1) * size)].join(''))
  const path = rows.flatMap((row, y) =>
    [...row.matchAll(/1+/g)].map((run) => `M${run.index} ${y}h${run[0].length}v1h-${run[0].length}z`),
  )
  return { size, path: path.join('') }
}
