import type { UseQueryResult } from '@tanstack/react-query'

import { AppButton } from '@/ui/controls/AppButton'

import { AppAlert } from './AppAlert'

type Props = { query: Pick<UseQueryResult, 'isError' | 'isFetching'> & { refetch: () => unknown }; name: string }

/** One line for a read that has failed, where the work must go on beside it. */
export function FailedRead({ query, name }: Props) {
  if (!query.isError) return null
  return (
    <AppAlert variant="destructive" size="sm" icon={null} className="max-lg:mx-gutter">
      <div className="flex items-center justify-between gap-3">
        {name} gagal dimuat.
        <AppButton variant="outline" size="sm" isLoading={query.isFetching} onClick={() => void query.refetch()}>
          Coba lagi
        </AppButton>
      </div>
    </AppAlert>
  )
}
