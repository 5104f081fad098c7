import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowRight, CloudAlert, Inbox, RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Icon, type IconInput } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

import { LoadingIndicator } from './LoadingIndicator'

type ReadingProps = {
  query: Pick<UseQueryResult, 'isError' | 'error' | 'isFetching' | 'refetch'>
  /** What is read, as a failure names it. */
  name?: string
}

/** Stands in place of data until it has been read; a failure can be tried again. */
export function Reading({ query, name = 'Data' }: ReadingProps) {
  if (!query.isError) return <Spinner />
  return (
    <div role="alert">
      <Notice
        icon={CloudAlert}
        tone="danger"
        title={`${name} gagal dimuat`}
        text={errorText(query.error, 'Server sekolah tidak menjawab.')}
      >
        <AppButton variant="outline" isLoading={query.isFetching} onClick={() => void query.refetch()}>
          {!query.isFetching && <RefreshCw aria-hidden />} Coba lagi
        </AppButton>
      </Notice>
    </div>
  )
}

/** In place of a whole page or panel. */
export const Spinner = () => <LoadingIndicator size="lg" aria-label="Memuat data..." className="px-4 py-20" />

const tones = { neutral: 'bg-neutral-soft text-neutral-ink', danger: 'bg-danger-soft text-danger-ink' }

type NoticeProps = {
  icon: IconInput
  tone?: keyof typeof tones
  title: ReactNode
  text?: ReactNode
  /** The buttons that lead on. */
  children?: ReactNode
}

/** Why a list or card has nothing to show, and what to do about it. */
export const Notice = ({ icon, tone = 'neutral', title, text, children }: NoticeProps) => (
  <div className="grid justify-items-center px-4 py-12 text-center">
    <span className={`mb-3 grid size-11 place-items-center rounded-lg ${tones[tone]}`}>
      <Icon icon={icon} size={22} />
    </span>
    <h2 className="text-lg font-semibold">{title}</h2>
    <p className="max-w-sm text-base text-balance text-muted">{text}</p>
    <div className="mt-4 flex flex-wrap justify-center gap-2 empty:hidden">{children}</div>
  </div>
)

type EmptyStateAction = { label: string; onClick: () => void }

type EmptyStateProps = {
  title: ReactNode
  description?: ReactNode
  icon?: IconInput
  /** The next step. */
  action?: EmptyStateAction & { icon?: IconInput }
  secondaryAction?: EmptyStateAction
  className?: string
}

/** Fills a whole page that has nothing to show. */
export const EmptyState = ({
  title,
  description,
  icon = Inbox,
  action,
  secondaryAction,
  className,
}: EmptyStateProps) => (
  <div className={mergeClassNames('grid justify-items-center px-4 py-20 text-center', className)}>
    <span className="mb-6 grid size-24 place-items-center rounded-xl bg-neutral-soft text-neutral-ink [&_svg]:stroke-1">
      <Icon icon={icon} size={48} />
    </span>
    <h2 className="text-lg font-bold uppercase">{title}</h2>
    {description && <p className="mt-1 max-w-80 text-xs font-bold text-balance text-muted uppercase">{description}</p>}
    <div className="mt-5 flex flex-wrap justify-center gap-2 empty:hidden">
      {secondaryAction && (
        <AppButton variant="outline" onClick={secondaryAction.onClick}>
          {secondaryAction.label}
        </AppButton>
      )}
      {action && (
        <AppButton onClick={action.onClick}>
          {action.label} <Icon icon={action.icon ?? ArrowRight} size={14} />
        </AppButton>
      )}
    </div>
  </div>
)
