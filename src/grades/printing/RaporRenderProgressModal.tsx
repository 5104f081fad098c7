/*
 * Shows the document job held in the render progress store, from its first stage to a finished
 * file or an error. The job is running while it has neither `result` nor `error`, and each part of
 * the dialog is chosen from those two. Once there is a result, buttons to save or open the file
 * join the footer.
 */
import clsx from 'clsx'
import { Circle, CircleCheck, CircleX, Download, ExternalLink, LoaderCircle } from 'lucide-react'

import { isNativeApp } from '@/core/phone'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Progress } from '@/ui/feedback/Progress'

import { RENDER_STAGES, saveRendered, useRenderProgressStore, type RenderState } from './state'

export default function RaporRenderProgressModal() {
  const { job, isOpen, close } = useRenderProgressStore()
  // There may be no job in the store. The check stands after the store hook, since hooks must run
  // on each render.
  if (!job) return null
  // `error` is compared with undefined throughout, so an empty message still counts as a failure.
  const { result, error, current, total } = job
  // The detail line waits until `current` is above 0, so a job does not start with "0 dari 12".
  // The footer button says "Sembunyikan" while the job runs and "Tutup" once it has ended; both
  // call the same `close`.
  return (
    <Modal isOpen={isOpen} size="lg" title={job.title} onClose={close}>
      <div className="grid gap-3">
        <Stages job={job} />
        {error === undefined && <Progress aria-label="Kemajuan dokumen" value={job.progressPercent} />}
        {error !== undefined && <AppAlert variant="destructive">{error}</AppAlert>}
        {result && <AppAlert variant="success">{result.message}</AppAlert>}
        {result?.warning && <AppAlert variant="warning">{result.warning}</AppAlert>}
        {!result && error === undefined && (
          <div className="min-h-11">
            <p className="flex justify-between gap-3">
              {job.stageText} <span className="font-semibold tabular-nums">{job.progressPercent}%</span>
            </p>
            {current > 0 && (
              <p className="flex justify-between gap-3 text-sm text-muted">
                <span className="truncate">{job.detail}</span>
                <span className="shrink-0 tabular-nums">
                  {current} dari {total}
                </span>
              </p>
            )}
          </div>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={close}>
          {result || error !== undefined ? 'Tutup' : 'Sembunyikan'}
        </AppButton>
        {result && <FileButtons {...result} />}
      </ModalFooter>
    </Modal>
  )
}

/**
 * The running entry also spins its icon, through a selector on the svg inside the list item.
 */
const marks = {
  passed: { icon: CircleCheck, colour: 'text-success-ink' },
  running: { icon: LoaderCircle, colour: 'font-semibold text-work-ink [&_svg]:animate-spin' },
  failed: { icon: CircleX, colour: 'font-semibold text-danger-ink' },
  waiting: { icon: Circle, colour: 'text-muted' },
}

/**
 * Compares each stage's place with that of the current one, so the order of RENDER_STAGES is the
 * order of progress. With the current stage at place 1, place 0 is passed, place 1 is running or
 * failed, and later ones wait. An unknown stage gives -1, which leaves all of them waiting unless
 * there is a result.
 */
function Stages({ job: { stage, result, error } }: { job: RenderState }) {
  const now = RENDER_STAGES.findIndex(({ id }) => id === stage)
  const markAt = (place: number) => {
    // A result is tested first, so the current stage is ticked as well when the job ends.
    if (result || place < now) return marks.passed
    if (place > now) return marks.waiting
    return error === undefined ? marks.running : marks.failed
  }
  return (
    <ol className="grid grid-cols-4 gap-1 text-center text-sm">
      {RENDER_STAGES.map(({ id, label }, place) => {
        const { icon: Mark, colour } = markAt(place)
        return (
          <li
            key={id}
            aria-current={place === now && 'step'}
            className={clsx('grid content-start justify-items-center gap-1', colour)}
          >
            <Mark className="size-5" aria-hidden /> {label}
          </li>
        )
      })}
    </ol>
  )
}

function FileButtons(result: { blobUrl: string; fileName: string }) {
  // The phone app has no tabs.
  const hasTabs = !isNativeApp()
  // Without tabs the download is the sole button and therefore takes the primary style; otherwise
  // opening the file does.
  return (
    <>
      <AppButton variant={hasTabs ? 'outline' : 'primary'} onClick={() => void saveRendered(result)}>
        <Download aria-hidden /> Unduh PDF
      </AppButton>
      {hasTabs && (
        <AppButton onClick={() => window.open(result.blobUrl, '_blank')}>
          <ExternalLink aria-hidden /> Buka PDF
        </AppButton>
      )}
    </>
  )
}
