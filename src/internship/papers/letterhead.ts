type Line = { text: string; bold?: boolean; fontSize?: number }

type Sizes = {
  /** Of a size that the school has set. */
  scale: number
  usual: number
  last: number
  /** A last line of plain text with more letters than this is set smaller. */
  longest: number
}

/** The lines of a drawn letterhead with their sizes. `read` tells what a stored entry says. */
export const sizedLines = <Stored>(stored: Stored[], read: (entry: Stored) => Line, sizes: Sizes) =>
  stored.map((entry, place) => {
    const { text, bold, fontSize } = read(entry)
    const isLast = place === stored.length - 1
    const usual = fontSize ? fontSize * sizes.scale : isLast ? sizes.last : sizes.usual
    const size = isLast && typeof entry === 'string' ? (text.length > sizes.longest ? 11 : 12) : usual
    return { text: text.toUpperCase(), bold: bold !== false, size }
  })
