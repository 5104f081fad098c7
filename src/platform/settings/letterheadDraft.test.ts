import { expect, test } from 'vitest'

import { draftOf, linesToStore } from './letterheadDraft'

test('letterhead lines are stored as they were, until one is changed', () => {
  const stored = ['A', 'B', '{"text":"C","fontSize":16}', 'D', 'E']
  const draft = draftOf({ print_header_lines: stored })
  expect(draft.map(({ line }) => line.fontSize)).toEqual([14, 14, 16, 18, 18])
  const changed = draft.with(0, { key: '0', line: { text: 'Z' } }).with(1, { key: '1', line: { text: ' ' } })
  expect(linesToStore(changed)).toEqual(['{"text":"Z"}', ...stored.slice(2)])
})
