/** From where to where, down the sheet. */
export type Span = { top: number; bottom: number }

/** A strip of the sheet, and where it stands on its page. */
export type Strip = Span & { y: number }

type Sheet = {
  height: number
  /** As high as a page of paper. */
  page: number
  /** White space that the sheet begins and ends with; pages that go on keep it. */
  margin: Span
  /** Lines, rows, pictures and blocks that must not be cut through. */
  whole: Span[]
  tables: (Span & { head: Span })[]
}

/** Five millimetres, which printers don't reach. */
const EDGE = 19

/** Neighbours that are measured in fractions of a pixel may seem to overlap by as much. */
const TOUCH = 0.5

/** Divides a sheet that is taller than its paper where nothing is cut through. A table's head goes on with its rows. */
export function layOutPages({ page, margin, whole, tables, ...sheet }: Sheet): Strip[][] {
  const pages: Strip[][] = []
  for (let top = 0; ;) {
    const head = tables.find(
      ({ head, bottom }) => head.bottom <= top && bottom > top && head.bottom - head.top < page / 3,
    )?.head
    const strips: Strip[] = head ? [{ ...head, y: margin.top }] : []
    const y = top === 0 ? 0 : margin.top + (head ? head.bottom - head.top : 0)
    const room = page - y
    // Rather a narrow margin than a page for one last line.
    const isLast = sheet.height - top - Math.max(0, margin.bottom - EDGE) <= room
    const bottom = isLast ? Math.min(sheet.height, top + room) : lastBreak(top, top + room - margin.bottom, whole)
    pages.push([...strips, { top, bottom, y }])
    if (isLast) break
    top = bottom
  }
  return pages
}

/** The lowest place, down to a limit, that no block stands across. A block as tall as a page is cut all the same. */
function lastBreak(top: number, limit: number, whole: Span[]) {
  let place = limit
  for (;;) {
    const crossed = whole.filter(
      (block) => block.top < place - TOUCH && block.bottom > place + TOUCH && block.top > top,
    )
    if (!crossed.length) return place
    place = Math.min(...crossed.map((block) => block.top))
  }
}
