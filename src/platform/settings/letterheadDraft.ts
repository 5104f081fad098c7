import { resolveLetterhead, sheetLines, type LetterheadLine, type LetterheadRecord } from '@/print/letterhead/rules'

/** A line in the editor, with the look that it has on paper. */
export type DraftLine = { key: string; line: LetterheadLine }

export const blankLine: LetterheadLine = {
  text: '',
  fontSize: 12,
  bold: true,
  italic: false,
  underline: false,
  fontFamily: 'Arial',
}

export function draftOf({ print_header_lines: own, ...rest }: LetterheadRecord): DraftLine[] {
  const print_header_lines = own?.length ? own : resolveLetterhead({ tenant: rest }).print_header_lines
  return sheetLines({ ...rest, print_header_lines }).map((line, place) => ({ key: String(place), line }))
}

/** All lines with their looks: a plain one would take its size from its place, which others may take. */
export const linesToStore = (draft: DraftLine[]) =>
  draft.filter(({ line }) => line.text.trim()).map(({ line }) => JSON.stringify(line))
