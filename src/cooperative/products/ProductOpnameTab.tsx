/*
 * Lists the stock counts and opens one of them in place of the list. Which one is open is kept as
 * an id and looked up in the live data at each render, so the detail gets the latest state of the
 * count. The one button either resumes the draft or starts a new count and opens it.
 */
import { ClipboardCheck } from 'lucide-react'
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { OpnameDetail } from './OpnameDetail'
import { OpnameSummary } from './OpnameSummary'
import { opnameQuery } from './queries'
import type { CoopProduct } from './rules'
import { useStartOpname } from './writes'

export default function ProductOpnameTab({ products }: { products: CoopProduct[] }) {
  const counts = useLiveQuery(opnameQuery())
  const start = useStartOpname()
  const [openId, open] = useState<string>()
  // All hooks stand above this return, as React needs them in the same order at each render.
  if (!counts.data) return <Reading query={counts} name="Stock opname" />
  // An id not in the list, such as that of a count just started before the list is read again,
  // leaves the list on screen until it appears.
  const opened = counts.data.find(({ id }) => id === openId)
  if (opened) return <OpnameDetail count={opened} products={products} onBack={() => open(undefined)} />
  // While a draft exists the button opens it, so no second count is started from here beside it.
  const running = counts.data.find(({ status }) => status === 'DRAFT')
  return (
    <Card>
      <Toolbar
        action={
          <AppButton
            isLoading={start.isPending}
            onClick={() => (running ? open(running.id) : start.mutate(undefined, { onSuccess: ({ id }) => open(id) }))}
          >
            {running ? 'Lanjutkan Opname' : 'Mulai Opname'}
          </AppButton>
        }
      />
      {!counts.data.length && <Notice icon={ClipboardCheck} title="Belum ada stock opname" />}
      <ul className="divide-y">
        {counts.data.map((count) => (
          <li key={count.id}>
            <button
              type="button"
              className="w-full px-3 py-2.5 text-left hover:bg-hover"
              onClick={() => open(count.id)}
            >
              <OpnameSummary count={count} />
            </button>
          </li>
        ))}
      </ul>
    </Card>
  )
}
