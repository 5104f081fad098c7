/*
 * Checks where a component's workspace comes from, in order of precedence, and that the outermost
 * provider also marks the document's root element.
 */
import { cleanup, render } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'

import { EcosystemProvider, useEcosystem } from './EcosystemProvider'

afterEach(cleanup)

/**
 * The first label follows the surroundings; the second names its workspace itself and must read
 * the same everywhere.
 */
const Labels = () => `${useEcosystem().label}, ${useEcosystem('sarpras').label}`

test('a workspace comes from the screen, the frame around it or the address, also outside a router', () => {
  const page = render(
    <MemoryRouter initialEntries={['/kurikulum/jadwal']}>
      <Labels />
      <EcosystemProvider ecosystem="hubin">
        <Labels />
        <EcosystemProvider ecosystem="dhuha" as="aside">
          <Labels />
        </EcosystemProvider>
      </EcosystemProvider>
    </MemoryRouter>,
  )
  expect(page.container.innerHTML).toBe(
    'Kurikulum, Sarpras<div data-ecosystem="hubin">Hubinmas, Sarpras' +
      '<aside data-ecosystem="dhuha">Kesiswaan • Pembiasaan Dhuha, Sarpras</aside></div>',
  )
  // The inner provider must not replace this mark with its own "dhuha".
  expect(document.documentElement.dataset.ecosystem).toBe('hubin')
  page.unmount()

  // With no router around it, the component reads the browser's own address, query included.
  history.replaceState(null, '', '/dashboard?tab=bk')
  expect(render(<Labels />).container.textContent).toBe('BK / Konseling, Sarpras')
})
