import { useEffect, useEffectEvent, useMemo, useState } from 'react'

import type { PrintedForm } from '@/print/pdf/request'

import type { GenerationRequest, PdfGenerator } from './rules'

/** A finished document, with what it was made of: by now the form may say something else. */
export type Pdf = {
  file: Blob
  url: string
  request: GenerationRequest
  missing: string[]
  forms?: Record<string, PrintedForm>
}

/** One attempt at the document that a form describes. */
type Job = { request: GenerationRequest; generate: PdfGenerator; attempt: number }
type State = { job?: Job; done?: number; total?: number; error?: unknown }

/** Typing ends before the document is drawn anew. */
const pause = 500

/**
 * Makes the document anew whenever the request changes, or what makes it. A job that has been overtaken ends and leaves no
 * trace.
 */
export function usePdf(request: GenerationRequest | undefined, generate: PdfGenerator) {
  const [attempt, setAttempt] = useState(0)
  const job = useMemo(() => request && { request, generate, attempt }, [request, generate, attempt])
  const [finished, setFinished] = useState<{ job: Job; pdf: Pdf }>()
  const [state, setState] = useState<State>({})

  async function draw(
    request: GenerationRequest,
    signal: AbortSignal,
    onProgress = (_done: number, _total: number) => {},
  ) {
    const missing = [...request.missing]
    let forms: Pdf['forms']
    const onLetter = (classId: string, form: PrintedForm) => (forms = { ...forms, [classId]: form })
    const file = await generate(request, { signal, onMissing: (name) => missing.push(name), onLetter, onProgress })
    return { request, missing, file, forms }
  }
  const show = (job: Job, drawn: Awaited<ReturnType<typeof draw>>): Pdf => {
    const pdf = { ...drawn, url: URL.createObjectURL(drawn.file) }
    setFinished({ job, pdf })
    return pdf
  }

  const make = useEffectEvent(async (job: Job, { signal }: AbortController) => {
    const report = (progress: State) => {
      if (!signal.aborted) setState({ job, ...progress })
    }
    try {
      const drawn = await draw(job.request, signal, (done, total) => report({ done, total }))
      if (!signal.aborted) show(job, drawn)
    } catch (error) {
      report({ error })
    }
  })

  useEffect(() => {
    if (!job) return
    const work = new AbortController()
    const start = setTimeout(() => void make(job, work), pause)
    return () => {
      clearTimeout(start)
      work.abort()
    }
  }, [job])

  // Who comes back from another tab may have corrected there what the document shows.
  useEffect(() => () => setAttempt((before) => before + 1), [])

  useEffect(() => finished && (() => URL.revokeObjectURL(finished.pdf.url)), [finished])

  const { error, done, total } = state.job === job ? state : {}
  return {
    /** The last document that was finished. */
    pdf: job && finished?.pdf,
    /** It is the one that the form describes. */
    isCurrent: !!job && finished?.job === job,
    error,
    progress: done !== undefined && total ? { done, total } : undefined,
    retry: () => setAttempt(attempt + 1),
    /** Draws the finished document once more, with what only its leaving the screen has settled. */
    redraw: async (request: GenerationRequest) => show(job!, await draw(request, new AbortController().signal)),
  }
}
