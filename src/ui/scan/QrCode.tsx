import { create } from 'qrcode'
import { useMemo, type CSSProperties } from 'react'

type Props = {
  text: string
  /** White around it, in squares of the code. */
  margin?: number
  className?: string
  style?: CSSProperties
}

/** A text as a code for cameras: drawn as lines, so that it is sharp on paper. */
export function QrCode({ text, margin = 2, className, style }: Props) {
  const { size, path } = useMemo(() => draw(text), [text])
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
      <path d={path} fill="#000000" />
    </svg>
  )
}

function draw(text: string) {
  const { size, data } = create(text, { errorCorrectionLevel: 'M' }).modules
  const rows = Array.from({ length: size }, (_, row) => [...data.subarray(row * size, (row + 1) * size)].join(''))
  const path = rows.flatMap((row, y) =>
    [...row.matchAll(/1+/g)].map((run) => `M${run.index} ${y}h${run[0].length}v1h-${run[0].length}z`),
  )
  return { size, path: path.join('') }
}
