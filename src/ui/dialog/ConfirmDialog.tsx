import { Dialog } from '@base-ui/react/dialog'
import clsx from 'clsx'
import { CircleCheck, CircleQuestionMark, Info, Trash2, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { Layer, ModalFooter } from './Modal'

const looks = {
  danger: { icon: TriangleAlert, tile: 'bg-danger-soft text-danger-ink', button: 'danger' },
  warning: { icon: TriangleAlert, tile: 'bg-warning-soft text-warning-ink', button: 'warning' },
  success: { icon: CircleCheck, tile: 'bg-success-soft text-success-ink', button: 'success' },
  info: { icon: Info, tile: 'bg-info-soft text-info-ink', button: 'primary' },
  primary: { icon: CircleQuestionMark, tile: 'bg-work-soft text-work-ink', button: 'primary' },
} as const

export type ConfirmStyle = keyof typeof looks

type Props = {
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
  onConfirm: () => void
  onCancel: () => void
}

/** A question with two answers. The title names what happens, the description what goes with it. */
export function ConfirmDialog({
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
  const { icon, tile, button } = looks[style]
  const isDeletion = style === 'danger' && /hapus|delete|buang|kosongkan/i.test(`${title} ${confirmText}`)
  const Icon = isDeletion ? Trash2 : icon
  return (
    <Layer role="alertdialog" width="max-w-96" onClose={() => loading || onCancel()}>
      <div className="flex gap-3.5 overflow-y-auto p-5">
        <span className={clsx('grid size-10 shrink-0 place-items-center rounded-md', tile)}>
          <Icon className="size-5" aria-hidden />
        </span>
        <div className="min-w-0 grow">
          <Dialog.Title className="text-lg font-semibold">{title}</Dialog.Title>
          <div className="mt-1 grid gap-2 text-base text-muted">
            {loading ? <Progress label={progressLabel} percent={progress} /> : description}
          </div>
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={loading} onClick={onCancel}>
          {cancelText}
        </AppButton>
        <AppButton variant={button} isLoading={loading} onClick={onConfirm}>
          {loading ? 'Memproses...' : confirmText}
        </AppButton>
      </ModalFooter>
    </Layer>
  )
}

const Progress = ({ label, percent }: { label: string; percent?: number }) => (
  <>
    <p role="status" className="flex justify-between gap-2">
      {label} {percent !== undefined && <span>{Math.round(percent)}%</span>}
    </p>
    <div className="h-1.5 overflow-hidden rounded-full bg-neutral-soft">
      <div
        className={clsx(
          'h-full rounded-full bg-work-mark transition-[width] duration-500',
          percent === undefined && 'w-1/3 animate-sweep',
        )}
        style={percent === undefined ? {} : { width: `${Math.max(0, Math.min(percent, 100))}%` }}
      />
    </div>
  </>
)
