// Cards are laid out while they are hidden, where a browser measures nothing: the widths of letters stand here.

const widths: [letters: RegExp, em: number][] = [
  [/[\s!'(),.:;[\]ijl|]/, 0.3],
  [/[-/\\"Ifrt]/, 0.42],
  [/[%@MWmw]/, 0.87],
  [/[A-Z&#]/, 0.67],
]
const widthOf = (text: string) =>
  text.split('').reduce((sum, letter) => sum + (widths.find(([letters]) => letters.test(letter))?.[1] ?? 0.59), 0)

/** How many lines a text takes; no number is enough for a word that is longer than the line. */
function linesOf(text: string, line: number) {
  let lines = 1
  let filled = 0
  for (const word of text.split(' ')) {
    const width = widthOf(word)
    if (width > line) return Infinity
    const next = filled && filled + 0.3 + width
    const isNew = next > line
    if (isNew) lines++
    filled = isNew ? width : next || width
  }
  return lines
}

export const LEADING = 1.15

export type Line = {
  text: string
  size: number
  /** How small it may become, as a share of its size, to stay on one line. */
  least?: number
}

/** The sizes at which texts fit below each other: those that may shrink by themselves first, then all together. */
export function fitLines(lines: Line[], room: { width: number; height: number }): number[] {
  // Letters differ a little from one weight to the next.
  const width = room.width * 0.96
  const own = lines.map(({ text, size, least = 1 }) => Math.min(size, Math.max(size * least, width / widthOf(text))))
  for (let scale = 1; scale > 0.3; scale -= 0.04) {
    const sizes = own.map((size) => size * scale)
    const height = sizes.reduce((sum, size, i) => sum + linesOf(lines[i]!.text, width / size) * size * LEADING, 0)
    if (height <= room.height) return sizes
  }
  return own.map((size) => size * 0.3)
}
