import { QueryClientProvider, type QueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useId, useRef, type ReactNode } from 'react'
import { createRoot } from 'react-dom/client'

import { Failure } from '@/core/request'
import { DeskId, useReadiness } from '@/print/preview/readiness'

import { captureSheets } from './captureSheets'

/** Makes a PDF of sheets that lie on no desk, once all that they show has arrived. They read through this cache. */
export async function sheetsToPdf(sheets: ReactNode, client: QueryClient) {
  const area = document.body.appendChild(document.createElement('div'))
  area.className = 'pointer-events-none fixed top-0 right-full w-max'
  area.setAttribute('aria-hidden', 'true')
  let close = () => {}
  try {
    await new Promise<void>((onReady, onFailed) => {
      // What a sheet still lacks is noted by ids, which must differ from those on screen.
      const root = createRoot(area, { identifierPrefix: 'unseen-', onUncaughtError: onFailed })
      close = () => root.unmount()
      root.render(
        <QueryClientProvider client={client}>
          <Unseen {...{ onReady, onFailed }}>{sheets}</Unseen>
        </QueryClientProvider>,
      )
    })
    return (await captureSheets(area)).blob
  } finally {
    close()
    area.remove()
  }
}

type UnseenProps = { onReady: () => void; onFailed: (error: unknown) => void; children: ReactNode }

function Unseen({ onReady, onFailed, children }: UnseenProps) {
  const id = useId()
  const canvas = useRef<HTMLDivElement>(null)
  const { isWaiting, failures } = useReadiness(id, canvas)
  const finish = useEffectEvent(() => {
    const missing = failures.find(({ isOptional }) => !isOptional)
    if (missing) onFailed(missing.error ?? new Failure(`${missing.name} gagal dimuat.`))
    else onReady()
  })
  useEffect(() => {
    if (isWaiting) return
    // A read that has just come may begin another.
    const timer = setTimeout(finish, 100)
    return () => clearTimeout(timer)
  }, [isWaiting])
  return (
    <div ref={canvas}>
      <DeskId value={id}>{children}</DeskId>
    </div>
  )
}
