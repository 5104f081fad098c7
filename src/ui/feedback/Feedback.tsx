import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { CircleAlert, CloudAlert, LoaderCircle, RefreshCw, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'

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

const tones = { neutral: 'bg-neutral-soft text-neutral-ink', danger: 'bg-danger-soft text-danger-ink' }

type NoticeProps = {
  icon: LucideIcon
  tone?: keyof typeof tones
  title: string
  text?: string
  /** The button that leads on. */
  children?: ReactNode
}

/** Why there is nothing to see, and what to do about it. */
export const Notice = ({ icon: Icon, tone = 'neutral', title, text, children }: NoticeProps) => (
  <div className="grid justify-items-center px-4 py-12 text-center">
    <span className={clsx('mb-3 grid size-11 place-items-center rounded-lg', tones[tone])}>
      <Icon className="size-5.5" aria-hidden />
    </span>
    <h2 className="text-lg font-semibold">{title}</h2>
    <p className="max-w-sm text-base text-balance text-muted">{text}</p>
    <div className="mt-4 empty:hidden">{children}</div>
  </div>
)

export const Spinner = () => (
  <div role="status" aria-label="Memuat data..." className="grid place-items-center px-4 py-20 text-work-mark">
    <LoaderCircle className="size-8 animate-spin" aria-hidden />
  </div>
)

/** A failure, told where it happened. */
export const Alert = ({ children }: { children: ReactNode }) => (
  <div
    role="alert"
    className="flex gap-2.5 rounded-md border border-danger-line bg-danger-soft px-3 py-2.5 text-base text-danger-ink"
  >
    <CircleAlert className="mt-0.5 size-4.5 shrink-0" aria-hidden />
    <div>{children}</div>
  </div>
)
