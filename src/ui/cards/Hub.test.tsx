/*
 * Renders the action grid and both sliders in a test DOM and checks their text, the disabled state
 * and the scroll thumb. That DOM does no layout, so the scroll test supplies the widths and
 * triggers the measuring itself.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Printer } from 'lucide-react'
import { afterEach, expect, test, vi } from 'vitest'

import { HubActionSlider, QuickActionSlider } from './ActionSlider'
import { HubActionGrid } from './Hub'

// Unstubbing puts back the real `ResizeObserver`, so a stub doesn't leak into the next test.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const act0 = { id: 'a', label: 'Cetak', title: 'Cetak', icon: Printer, badge: 0, onClick: () => {} }

test.each([
  ['HubActionGrid', <HubActionGrid key="" items={[act0]} />, 'Cetak'],
  ['HubActionSlider', <HubActionSlider key="" items={[act0]} />, 'Cetak'],
  ['QuickActionSlider', <QuickActionSlider key="" items={[act0]} />, '0Cetak'],
])('%s and a counter of 0', (_, element, text) => {
  expect(render(element).container.textContent).toBe(text)
})

// The spread comes first, so the explicit `undefined` overrides the handler of `act0`.
test('an action without anything to do is disabled', () => {
  render(<HubActionGrid variant="slider" columns={7} items={[{ ...act0, onClick: undefined }]} />)
  expect(screen.getByRole('button')).toHaveProperty('disabled', true)
})

test.each([
  [204, 0, undefined],
  [205, 0, 'translateX(0px)'],
  [400, 100, 'translateX(14px)'],
  [400, 200, 'translateX(28px)'],
])('a row of %s px in 200, scrolled by %s', (scrollWidth, scrollLeft, transform) => {
  // Holds the callback of the observer that was created last, so it must be called after `render`.
  let measure = () => {}
  const Watch = class {
    constructor(report: () => void) {
      measure = report
    }
    observe() {}
    disconnect() {}
  }
  vi.stubGlobal('ResizeObserver', Watch)
  const { container } = render(<QuickActionSlider items={[act0]} />)
  const row = container.querySelector('.overflow-x-auto')!
  // Own properties shadow the read-only getters, and must be set before `measure` reads them.
  Object.defineProperties(row, { scrollWidth: { value: scrollWidth }, clientWidth: { value: 200 } })
  act(() => measure())
  row.scrollLeft = scrollLeft
  fireEvent.scroll(row)
  // Without a thumb the chain gives `undefined`, as expected for 204 px. At 400 px, 100 of the 200
  // hidden px give half of 28 px.
  expect(container.querySelector<HTMLElement>('.bg-indigo-solid')?.style.transform).toBe(transform)
})
