// Cards are laid out while they are hidden, where a browser measures nothing: the widths of letters stand here.

const widths: [letters: RegExp, em: number][] = [
  [/[\s!'(),.:;[\]ijl|]/, 0.3],
  [/[-/\\"Ifrt]/, 0.42],
  [/[%@MWmw]/, 0.87],
  [/[A-Z&#]/, 0.67],
]
const widthOf = (text: string) =>
  text.split('').reduce((sum, letter) => sum + (widths.find(([letters]) => letters.test(letter))?.[1] ?? 0.59), 0)

/** How many lines a text takes. A word that is longer than the line goes on in the next. */
function linesOf(text: string, line: number) {
  let lines = 1
  let filled = 0
  for (const word of text.split(' ')) {
    const width = widthOf(word)
    if (filled && filled + 0.3 + width > line) {
      lines++
      filled = 0
    }
    filled += (filled && 0.3) + width
    lines += Math.ceil(filled / line) - 1
    filled %= line
  }
  return lines
}

export const LEADING = 1.15

export type Line = {
  text: string
  size: number
  /** How much smaller it may become, by itself, to take fewer lines. */
  least?: number
}

type Room = { width: number; height: number }

/** The sizes at which texts fit below each other. */
export function fitLines(lines: Line[], room: Room, leading = LEADING): number[] {
  // Letters differ a little from one weight to the next.
  const width = room.width * 0.96
  const own = lines.map(({ text, size, least = 1 }) => Math.min(size, Math.max(size * least, width / widthOf(text))))
  let scale = 1
  const heightOf = (size: number, i: number) => linesOf(lines[i]!.text, width / size) * size * leading
  const sizes = () => own.map((size) => size * scale)
  while (scale > 0.4 && sizes().reduce((sum, size, i) => sum + heightOf(size, i), 0) > room.height) scale -= 0.04
  return sizes()
}
