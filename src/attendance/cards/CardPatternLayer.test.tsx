/*
 * Checks how strong the pattern layer is and in which colour it draws, by rendering it and reading
 * the inline style of its outer element.
 */
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'

import { CardPatternLayer } from './CardPatternLayer'
import type { CardConfig } from './rules'

/**
 * Gives null when the layer renders nothing, which the first table expects as an undefined
 * strength.
 */
const draw = (config: Partial<CardConfig>, isHeader?: boolean) =>
  render(<CardPatternLayer config={config} isHeader={isHeader} />).container.querySelector('div')

// The strength is the percentage times the pattern's own factor: 50% of 0.13 is 0.065. A zero must
// stay zero instead of turning into the default, and an inherited name such as toString must not
// count as a pattern.
test.each<[Partial<CardConfig>, boolean, string | undefined]>([
  [{ card_pattern: 'dots' }, false, '1'],
  [{ card_pattern: 'dots', card_pattern_opacity: 0 }, false, '0'],
  [{ header_pattern: 'dots' }, true, '0.2'],
  [{ card_pattern: 'hexagon', card_pattern_opacity: 50 }, false, '0.065'],
  [{ card_pattern: 'dots-grid' }, false, undefined],
  [{ card_pattern: 'toString' }, false, undefined],
])('the strength of %o, header: %s', (config, isHeader, strength) =>
  expect(draw(config, isHeader)?.style.opacity).toBe(strength),
)

// The colour sits inside an encoded SVG, so the background is decoded before the search.
test.each<[Partial<CardConfig>, boolean, string]>([
  [{ card_pattern: 'diamond', primary_color: '#123456' }, false, '#123456'],
  [{ card_pattern: 'diamond', primary_color: '123456' }, false, '#ffffff'],
  [{ header_pattern: 'diamond', header_text_color: '#654321' }, true, '#654321'],
  [{ header_pattern: 'diamond', header_text_color: '#654321', header_style: 'minimal' }, true, '#2563eb'],
])('the colour of %o, header: %s', (config, isHeader, colour) =>
  expect(decodeURIComponent(draw(config, isHeader)!.style.backgroundImage)).toContain(`stroke="${colour}"`),
)
