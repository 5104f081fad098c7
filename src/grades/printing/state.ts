import toast from 'react-hot-toast'
import { create } from 'zustand'

import { saveFile } from '@/core/files'
import { isNativeApp } from '@/core/phone'
import { toastWarning } from '@/core/toasts'
import { inSession, sessionSignal } from '@/core/work'
import { fileOf, NothingToPrint, type OnProgress, type RaporPdf } from '@/grades/papers/rules'

export const RENDER_STAGES = [
  { id: 'fetching', label: 'Data Akademik' },
  { id: 'processing', label: 'Kompilasi & CP' },
  { id: 'rendering', label: 'Render PDF' },
  { id: 'ready', label: 'Selesai' },
] as const

type Stage = (typeof RENDER_STAGES)[number]['id']
type Progress = {
  stage: Stage
  progressPercent: number
  stageText: string
  current: number
  total: number
  detail: string
}
type Update = Pick<Progress, 'stage' | 'progressPercent'> & Partial<Progress>

export type RenderState = Progress & {
  title: string
  result?: { blobUrl: string; fileName: string; message: string; warning?: string }
  error?: string
}

/** The handle of one job. Once a later job has begun, it no longer changes what the dialog shows. */
export type RenderJob = {
  updateProgress: (update: Update) => void
  step: (stage: Stage, progressPercent: number, stageText: string, total?: number) => void
  /** Answers whether the file has a tab of its own. */
  finishRender: (blobUrl: string, fileName: string, message: string, warning?: string) => boolean
  failRender: (message: string) => void
}

type Store = {
  job?: RenderState
  isOpen: boolean
  startRender: (title: string, total: number, stageText: string) => RenderJob
  /** Hides the dialog. A job goes on, and shows it again when it ends. */
  close: () => void
  /** Forgets the job. Its file stays, perhaps in a tab from which it is still to be saved. */
  reset: () => void
}

let latest = 0

export const saveRendered = ({ blobUrl, fileName }: Pick<NonNullable<RenderState['result']>, 'blobUrl' | 'fileName'>) =>
  fileOf({ blobUrl })
    .then((file) => saveFile(file, fileName))
    .catch(() => toast.error('Berkas gagal disimpan. Cetak ulang dokumen ini.'))

export const useRenderProgressStore = create<Store>((set, get) => ({
  isOpen: false,
  close: () => set({ isOpen: false }),
  reset() {
    latest++
    set({ job: undefined, isOpen: false })
  },
  startRender(title, total, stageText) {
    get().reset()
    const own = latest
    set({
      isOpen: true,
      job: { title, total, stageText, stage: 'fetching', progressPercent: 0, current: 0, detail: '' },
    })
    const change = (changes: Partial<RenderState>, isOpen = get().isOpen) => {
      if (own === latest) set({ job: { ...get().job!, ...changes }, isOpen })
    }
    return {
      updateProgress: (update) => change(update),
      step: (stage, progressPercent, text, count) =>
        change({ stage, progressPercent, stageText: text, ...(count && { total: count }) }),
      finishRender(blobUrl, fileName, message, warning) {
        sessionSignal().addEventListener('abort', () => URL.revokeObjectURL(blobUrl))
        change({ stage: 'ready', progressPercent: 100, result: { blobUrl, fileName, message, warning } }, true)
        // Browsers may block a tab this long after the click: the dialog offers the file, too, unless it shows a later
        // job by now or was left with its page.
        const tab = isNativeApp() ? null : window.open(blobUrl, '_blank')
        if (!tab && own !== latest) void saveRendered({ blobUrl, fileName })
        return !!tab
      },
      failRender: (error) => change({ error }, true),
    }
  },
}))

/** Reports each student of a class's document, from this percentage up to 98. */
export const classProgress =
  (job: RenderJob, text: string, from: number): OnProgress =>
  (current, total, name) =>
    job.updateProgress({
      stage: 'rendering',
      stageText: `${text} (${current}/${total})...`,
      progressPercent: Math.min(99, from + Math.round((current / total) * (98 - from))),
      current,
      total,
      detail: `Siswa: ${name}`,
    })

type Run<Pdf> = {
  title: string
  total?: number
  opening: string
  /** Where the bar begins. */
  percent: number
  /** A toast at the start. */
  announced?: string
  work: (job: RenderJob) => Promise<Pdf>
  /** For the dialog, and for the toast once a tab is open. */
  done: (pdf: Pdf) => [finished: string, opened: string]
  /** Stands before the reason in a failure's toast. */
  failed?: string
}

/** Makes one document in sight of the user. The job always ends, and this never rejects. */
export async function runRender<Pdf extends RaporPdf>({ title, total = 1, failed = '', ...run }: Run<Pdf>) {
  const job = useRenderProgressStore.getState().startRender(title, total, run.opening)
  job.updateProgress({ stage: 'fetching', progressPercent: run.percent })
  const announcement = run.announced && toast(run.announced)
  try {
    const pdf = await inSession(run.work(job))
    const { blobUrl, filename, skipped = [] } = pdf
    const [finished, opened] = run.done(pdf)
    const warning = skipped.length ? `${skipped.length} siswa tidak ikut tercetak: ${skipped.join(', ')}.` : undefined
    const isOpened = job.finishRender(blobUrl, filename, finished, warning)
    toast.success(isOpened ? opened : finished)
    if (warning) toastWarning(warning)
  } catch (error) {
    const message = (error instanceof Error && error.message) || `Gagal membuka ${title}.`
    job.failRender(message)
    if (error instanceof NothingToPrint) toastWarning(message)
    else toast.error(failed + message)
  } finally {
    if (announcement) toast.dismiss(announcement)
  }
}

const CONTEXT = 'kelvora_rapor_cetak_context'

type RaporCetakContext = Record<
  'tahunPelajaranId' | 'semesterId' | 'selectedKelas' | 'activeRoleTab' | 'searchQuery',
  string
> & {
  userId?: string
}

/** What the desk last showed in this tab, perhaps to somebody else. */
export function readRaporCetakContext(): Partial<RaporCetakContext> | null {
  try {
    return JSON.parse(sessionStorage.getItem(CONTEXT) ?? 'null')
  } catch {
    return null
  }
}

export function saveRaporCetakContext(context: RaporCetakContext) {
  try {
    sessionStorage.setItem(CONTEXT, JSON.stringify(context))
  } catch {
    // The class is chosen again next time.
  }
}
