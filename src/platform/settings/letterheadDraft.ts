import {
  letterheadLine,
  resolveLetterhead,
  type LetterheadLine,
  type LetterheadRecord,
  type StoredLetterheadLine,
} from '@/print/letterhead/rules'

/** A line in the editor. Until it is changed it keeps its stored form, which printouts draw in sizes of their own. */
export type DraftLine = { key: string; line: LetterheadLine; stored?: StoredLetterheadLine }

export const plainLine = (text: string, fontSize = 12): LetterheadLine => ({
  text,
  fontSize,
  bold: true,
  italic: false,
  underline: false,
  fontFamily: 'Arial',
})

export function draftOf(tenant: LetterheadRecord): DraftLine[] {
  const { print_header_lines: own, ...rest } = tenant
  const lines = own?.length ? own : resolveLetterhead({ tenant: rest }).print_header_lines!
  const sizeAt = (place: number) =>
    place < 2 ? 14 : place === 3 || (place > 3 && place === lines.length - 1) ? 18 : 12
  return lines.map((stored, place) => ({
    key: String(place),
    stored,
    line: letterheadLine(stored, (text) => plainLine(text, sizeAt(place))),
  }))
}

export const linesToStore = (draft: DraftLine[]) =>
  draft.filter(({ line }) => line.text.trim()).map(({ line, stored }) => stored ?? JSON.stringify(line))
