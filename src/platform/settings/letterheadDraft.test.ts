/*
 * Checks that untouched letterhead lines look the same after a draft is edited, stored and read
 * again.
 */
import { expect, test } from 'vitest'

import { sheetLines } from '@/print/letterhead/rules'

import { draftOf, linesToStore } from './letterheadDraft'

test('whichever line is changed, moved or removed, the others keep their looks on paper', () => {
  const print_header_lines = [
    'PEMERINTAH',
    '{"text":"DINAS","fontSize":16,"fontFamily":"Calibri"}',
    'CABANG',
    'SMK 7',
    'NSS',
  ]
  const before = sheetLines({ print_header_lines })
  const draft = draftOf({ print_header_lines })
  // Removing CABANG moves SMK 7 from place 3 to place 2, yet it must keep the look of place 3.
  const edited = draft.with(0, { key: '0', line: { ...draft[0]!.line, text: 'Z' } }).toSpliced(2, 1)
  const after = sheetLines({ print_header_lines: linesToStore(edited) })
  expect(after).toEqual([{ ...before[0], text: 'Z' }, before[1], before[3], before[4]])
})
