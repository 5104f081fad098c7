/*
 * Checks that an icon loaded on demand replaces its placeholder, while an unknown name keeps it.
 */
import { render, waitFor } from '@testing-library/react'
import { createElement } from 'react'
import { expect, test } from 'vitest'

import { resolveMenuIcon } from './rules'

test('a rare icon takes the place of its circle, and a name that the set lacks keeps it', async () => {
  const { container } = render(['Anchor', 'Harian'].map((key) => createElement(resolveMenuIcon(key), { key })))
  // The second class of a lucide svg names its icon.
  const shown = () => [...container.children].map(({ classList }) => classList[1])
  expect(shown()).toEqual(['lucide-circle', 'lucide-circle'])
  await waitFor(() => expect(shown()).toEqual(['lucide-anchor', 'lucide-circle']))
})
