/*
 * Asks for a yes or no in a `Modal` and can stay open while the confirmed action runs. The style
 * picks icon, colours and button from one table, and the wording can turn the icon into a bin. The
 * owner holds all state: it passes `isOpen`, `loading` and `progress`, and hears of the answer
 * through `onConfirm` or `onCancel`. While `loading` is set, every way of calling off is shut and
 * a progress bar appears.
 */
import clsx from 'clsx'
import { CircleCheck, CircleQuestionMark, Info, Trash2, TriangleAlert } from 'lucide-react'
import { useId, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { Modal, ModalFooter, useElementId } from './Modal'

/**
 * One entry for each style: `tile` colours the icon's square, `button` is the variant of the
 * confirming button, `bar` colours the progress. `as const` keeps the variants as literal types,
 * and the keys become `ConfirmStyle`, so a new entry is at once a new style.
 */
const looks = {
  danger: { icon: TriangleAlert, tile: 'bg-danger-soft text-danger-ink', button: 'danger', bar: 'bg-danger' },
  warning: { icon: TriangleAlert, tile: 'bg-warning-soft text-warning-ink', button: 'warning', bar: 'bg-warning' },
  success: { icon: CircleCheck, tile: 'bg-success-soft text-success-ink', button: 'success', bar: 'bg-success' },
  info: { icon: Info, tile: 'bg-info-soft text-info-ink', button: 'primary', bar: 'bg-work-mark' },
  primary: { icon: CircleQuestionMark, tile: 'bg-work-soft text-work-ink', button: 'primary', bar: 'bg-work-mark' },
} as const

export type ConfirmStyle = keyof typeof looks

type Props = {
  isOpen?: boolean
  title?: string
  description?: ReactNode
  confirmText?: string
  cancelText?: string
  style?: ConfirmStyle
  /** While the confirmed action runs, it can no longer be called off. */
  loading?: boolean
  /** In percent, where it is known. */
  progress?: number
  progressLabel?: string
  /**
   * Neither answer closes the dialog from in here. The owner has to set `isOpen` to false or stop
   * rendering it.
   */
  onConfirm: () => void
  onCancel: () => void
}

/** A question with two answers. The title names what happens, the description what goes with it. */
export function ConfirmDialog({
  isOpen = true,
  title = 'Konfirmasi Aksi',
  description = 'Apakah Anda yakin ingin melanjutkan tindakan ini?',
  confirmText = 'Konfirmasi',
  cancelText = 'Batal',
  style = 'danger',
  loading = false,
  progress,
  progressLabel = 'Sedang memproses...',
  onConfirm,
  onCancel,
}: Props) {
  const titleId = useElementId('confirm-title')
  const descriptionId = useId()
  // A style that is not in the table, which only unchecked data can bring, takes the look of
  // `primary`; without the fallback, destructuring `undefined` would throw.
  const { icon, tile, button, bar } = looks[style] ?? looks.primary
  // Only the title and the confirming text are searched, not the description, and only in the
  // `danger` style. "Hapus 2 siswa?" gets the bin, while "Buang isian?" as a `warning` keeps its
  // triangle.
  const isDeletion = style === 'danger' && /hapus|delete|buang|kosongkan/i.test(`${title} ${confirmText}`)
  const Icon = isDeletion ? Trash2 : icon
  return (
    <Modal
      isOpen={isOpen}
      onClose={() => loading || onCancel()}
      role="alertdialog"
      labelledBy={titleId}
      describedBy={descriptionId}
      size="sm"
      zIndex={200}
    >
      <div className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3.5 gap-y-1 pt-1 max-sm:gap-y-3">
        <span className={clsx('grid size-10 place-items-center rounded-md sm:row-span-2', tile)}>
          <Icon className="size-5" aria-hidden />
        </span>
        <h2 id={titleId} className="pr-8 text-lg font-semibold wrap-break-word max-sm:self-center">
          {title}
        </h2>
        <div id={descriptionId} className="grid gap-2 text-base text-muted max-sm:col-span-2">
          {description}
        </div>
      </div>
      {loading && <Progress label={progressLabel} percent={progress} bar={bar} />}
      <ModalFooter>
        <AppButton variant="outline" data-autofocus disabled={loading} onClick={onCancel}>
          {cancelText}
        </AppButton>
        <AppButton variant={button} isLoading={loading} onClick={onConfirm}>
          {loading ? 'Memproses...' : confirmText}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Without a `percent` no number is shown and a bar of a third of the width sweeps along. With one,
 * the text is rounded and the width held between 0 and 100: 45.6 reads 46% over a bar of 45.6%.
 * Zero counts as known, hence the comparison with `undefined`.
 */
const Progress = ({ label, percent, bar }: { label: string; percent?: number; bar: string }) => (
  <div className="mt-4 text-sm">
    <p role="status" className="flex items-center gap-2">
      <span className={clsx('size-2 animate-pulse rounded-full', bar)} aria-hidden />
      <span className="grow">{label}</span>
      {percent !== undefined && <span className="font-semibold">{Math.round(percent)}%</span>}
    </p>
    <div className="mt-2 h-1.5 overflow-hidden rounded-full bg-neutral-soft">
      <div
        className={clsx(
          'h-full rounded-full transition-[width] duration-500',
          bar,
          percent === undefined && 'w-1/3 animate-sweep',
        )}
        style={percent === undefined ? {} : { width: `${Math.max(0, Math.min(percent, 100))}%` }}
      />
    </div>
  </div>
)
