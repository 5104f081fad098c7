import { useEffect, useEffectEvent, useState } from 'react'

import type { GenerationRequest, PdfGenerator } from './rules'

/** A finished document, with what it was made of: by now the form may say something else. */
export type Pdf = { file: Blob; url: string; request: GenerationRequest; missing: string[] }

type Run = { request: GenerationRequest; done?: number; total?: number; error?: unknown }

/** Typing ends before the document is drawn anew. */
const pause = 500

/** Makes the document anew whenever the request changes. A run that has been overtaken ends and leaves no trace. */
export function usePdf(request: GenerationRequest | undefined, generate: PdfGenerator) {
  const [pdf, setPdf] = useState<Pdf>()
  const [run, setRun] = useState<Run>()
  const [attempt, setAttempt] = useState(0)

  const make = useEffectEvent(async (wanted: GenerationRequest, { signal }: AbortController) => {
    const report = (progress: Omit<Run, 'request'>) => {
      if (!signal.aborted) setRun({ request: wanted, ...progress })
    }
    const missing = [...wanted.missing]
    report({})
    try {
      const onMissing = (name: string) => missing.push(name)
      const file = await generate(wanted, { signal, onMissing, onProgress: (done, total) => report({ done, total }) })
      if (!signal.aborted) setPdf({ file, url: URL.createObjectURL(file), request: wanted, missing })
    } catch (error) {
      report({ error })
    }
  })

  useEffect(() => {
    if (!request) return
    const work = new AbortController()
    const start = setTimeout(() => void make(request, work), pause)
    return () => {
      clearTimeout(start)
      work.abort()
    }
  }, [request, attempt])

  useEffect(() => pdf && (() => URL.revokeObjectURL(pdf.url)), [pdf])

  const isCurrent = !!request && pdf?.request === request
  const { error, done, total } = run?.request === request && !isCurrent ? (run ?? {}) : {}
  return {
    pdf: request && pdf,
    /** The document on screen is the one that the form describes. */
    isCurrent,
    error,
    progress: done !== undefined && total ? { done, total } : undefined,
    retry: () => setAttempt(attempt + 1),
  }
}
