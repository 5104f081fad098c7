import { useEffect, useEffectEvent, useMemo, useState } from 'react'

import { errorText, Failure } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import type { PrintedForm } from '@/print/pdf/request'

import type { GenerationRequest, PdfGenerator } from './rules'

/** A finished document, with what it was made of: by now the form may say something else. */
export type Pdf = {
  file: Blob
  url: string
  request: GenerationRequest
  missing: string[]
  forms?: Record<string, PrintedForm>
  visit: number
  drawnAt: number
}

/** One attempt at the document that a form describes. */
type Job = { request: GenerationRequest; generate: PdfGenerator; attempt: number }
type State = { job?: Job; done?: number; total?: number; error?: unknown }

/** Typing ends before the document is drawn anew. */
const pause = 500

/** What was drawn longer ago may have been corrected since, at another desk. */
const STAYS_NEW = 60_000

/** How often the user has come back from another window of the browser, where they may have corrected something. */
let visits = 0
document.addEventListener('visibilitychange', () => {
  if (!document.hidden) visits++
})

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
    const visit = visits
    const missing = [...request.missing]
    let forms: Pdf['forms']
    const onLetter = (classId: string, form: PrintedForm) => (forms = { ...forms, [classId]: form })
    const file = await generate(request, { signal, onMissing: (name) => missing.push(name), onLetter, onProgress })
    return { request, missing, file, forms, visit }
  }
  const show = (job: Job, drawn: Awaited<ReturnType<typeof draw>>, isAgain = false): Pdf => {
    const pdf = { ...drawn, url: URL.createObjectURL(drawn.file), drawnAt: Date.now() }
    // Its new document may have been finished first.
    setFinished((before) => (isAgain && before?.job !== job ? before : { job, pdf }))
    setState((before) => (before.job === job ? { job } : before))
    return pdf
  }
  /** Draws the finished document once more, with what only its leaving the screen has settled. */
  const redraw = async (request: GenerationRequest) =>
    show(job!, await draw(request, new AbortController().signal), true)
  /** The finished document as it would be drawn now. Where that fails, what is on screen may still leave it. */
  async function renew(shown: Pdf) {
    if (Date.now() - shown.drawnAt < STAYS_NEW && shown.visit === visits) return shown
    // By now the form may describe another document, with a state of its own.
    const tell = (state: State) => setState((before) => (before.job === job ? { job, ...state } : before))
    tell({ done: 0, total: 1 })
    try {
      const drawn = await draw(shown.request, new AbortController().signal, (done, total) => tell({ done, total }))
      if (drawn.missing.length > shown.missing.length) throw new Failure(`Gagal dimuat: ${drawn.missing.join(', ')}.`)
      return show(job!, drawn, true)
    } catch (error) {
      tell({})
      toastWarning(`Dokumen ini belum diperbarui dengan data terbaru. ${errorText(error, '')}`.trim())
      return shown
    }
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
    redraw,
    renew,
  }
}
