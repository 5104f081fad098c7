/*
 * Two tables pin down what mergeClassNames keeps and in which order. The first passes a kit's
 * classes and a caller's as separate arguments and spells out the result; the second passes one
 * string that must come back whole. A pattern that is too narrow fails in the first, one that is
 * too broad in the second.
 */
import { expect, test } from 'vitest'

import { mergeClassNames } from './classNames'

// In the fourth row `p-4` stays beside `px-2`: a shorthand replaces its parts, but not the other
// way round.
test.each([
  ['px-3 text-sm text-muted', 'text-lg', 'px-3 text-muted text-lg'],
  ['text-sm font-semibold', 'text-danger-ink font-bold', 'text-sm text-danger-ink font-bold'],
  ['px-3 py-2 pl-8', 'p-0', 'p-0'],
  ['p-4', 'px-2', 'p-4 px-2'],
  ['h-control w-full hover:bg-hover', 'w-32 bg-surface', 'h-control hover:bg-hover w-32 bg-surface'],
  ['border border-line rounded-md', 'border-danger rounded-full', 'border border-danger rounded-full'],
  ['flex max-w-sm items-center', 'hidden max-w-none', 'items-center hidden max-w-none'],
  ['[&_svg]:size-4 sm:grid-cols-2', '[&_svg]:size-5 sm:grid-cols-3', '[&_svg]:size-5 sm:grid-cols-3'],
  [
    'ring-1 ring-pick ring-inset -translate-x-1/2',
    '-translate-y-full',
    'ring-1 ring-pick ring-inset -translate-x-1/2 -translate-y-full',
  ],
  [
    'underline justify-center bg-surface',
    'underline-offset-2 justify-items-end bg-linear-to-b',
    'underline justify-center bg-surface underline-offset-2 justify-items-end bg-linear-to-b',
  ],
  ['bg-work', '', 'bg-work'],
  ['text-muted text-clip', 'text-ellipsis', 'text-muted text-ellipsis'],
])('%s, then %s', (kit, callers, result) => {
  expect(mergeClassNames(kit, callers, undefined)).toBe(result)
})

test.each([
  'bg-surface bg-cover bg-center bg-no-repeat bg-clip-text bg-[url(/logo.png)]',
  'border-line border-collapse border-spacing-0 border-double border-[3px]',
  'ring-pick ring-offset-2 ring-offset-surface ring-[3px]',
  'shadow-pop shadow-black/20',
  'from-danger-soft from-10%',
  'text-ink text-[clamp(1rem,4vw,2rem)]',
  'w-full! w-32',
])('classes that only begin alike are all kept: %s', (names) => {
  // Order counts too, so the names must come back exactly as given.
  expect(mergeClassNames(names)).toBe(names)
})
