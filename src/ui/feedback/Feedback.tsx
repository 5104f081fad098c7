import type { UseQueryResult } from '@tanstack/react-query'
import { CloudAlert, RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'

import { useFailureBefore } from '@/core/cache'
import { inSentence } from '@/core/format'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Icon, type IconInput } from '@/ui/controls/Icon'

import { LoadingIndicator } from './LoadingIndicator'

type ReadingProps = {
  query: Pick<UseQueryResult, 'isError' | 'error' | 'isFetching'> & { refetch: () => unknown }
  /** What is read, as a failure names it. */
  name?: string
  /** Stands there until then, in place of a spinner. */
  loading?: ReactNode
}

/** Stands in place of data until it has been read; a failure can be tried again, also that of a read it waits for. */
export function Reading({ query, name, loading }: ReadingProps) {
  const before = useFailureBefore(!query.isError && !query.isFetching)
  const failed = query.isError ? query : before
  if (!failed) return loading ?? <Spinner text={name && `Memuat ${inSentence(name)}...`} />
  return (
    <div role="alert">
      <Notice
        icon={CloudAlert}
        tone="danger"
        title={`${name ?? 'Data'} gagal dimuat`}
        text={errorText(failed.error, 'Server sekolah tidak menjawab.')}
      >
        <AppButton variant="outline" isLoading={failed.isFetching} onClick={() => void failed.refetch()}>
          {!failed.isFetching && <RefreshCw aria-hidden />} Coba lagi
        </AppButton>
      </Notice>
    </div>
  )
}

/** In place of a whole page or panel. */
export const Spinner = ({ text }: { text?: string }) => (
  <LoadingIndicator size="lg" text={text} aria-label={text ?? 'Memuat data...'} className="px-4 py-20" />
)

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
