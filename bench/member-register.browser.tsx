import { MemoryRouter } from 'react-router'

import { account, member } from '@/cooperative/members/fixtures'
import Members from '@/cooperative/members/Members'
import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const savings = ['POKOK', 'WAJIB', 'SUKARELA', 'HARI_RAYA'].map((kind) => account(kind, 50_000))

const open = (length: number) => async () => {
  const data = Array.from({ length }, (_, n) =>
    member({ id: `m${n}`, memberNo: `KOP-${n}`, name: `Anggota ${n}`, savings }),
  )
  // Counts over all runs of one preparation, and is not set back: the first opening asks once, and
  // the later ones must find the members in the cache.
  let asked = 0
  window.fetch = async (request) => {
    asked += Number((request instanceof Request ? request.url : String(request)).includes('/cooperative/'))
    return Response.json({ success: true, data })
  }
  useAuthStore.setState({ isAuthenticated: true, user: { id: 'admin', role: { name: 'ADMIN' } } as never })
  // Takes down whatever was shown before, so that nothing on the page still uses the cache while
  // it is emptied.
  await show(null)
  cache.clear()
  return async () => {
    const stage = await show(
      <MemoryRouter>
        <ConfirmProvider>
          <Members />
        </ConfirmProvider>
      </MemoryRouter>,
    )
    // Looks again after each painted frame, and gives up after some 300.
    for (let frames = 0; !stage.textContent.includes('Anggota 0'); frames++) {
      if (frames > 300) throw new Error(`The register shows no members: ${stage.textContent}`)
      await painted()
    }
    if (asked !== 1) throw new Error(`The register of ${length} members took ${asked} requests.`)
  }
}

export default {
  title: 'Opening the register of 1,400 members, with one request',
  goal: 4,
  against: 'a register of 50',
  runs: 5,
  ours: open(1400),
  reference: open(50),
} satisfies Benchmark
