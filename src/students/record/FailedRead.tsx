import type { UseQueryResult } from '@tanstack/react-query'

import { errorText } from '@/core/request'
import { AppAlert } from '@/ui/feedback/AppAlert'

/** Stands in place of a timeline that could not be read. */
export const FailedRead = ({ query, text }: { query: UseQueryResult; text: string }) => (
  <AppAlert variant="destructive">
    {errorText(query.error, text)}{' '}
    <button type="button" className="underline" disabled={query.isFetching} onClick={() => void query.refetch()}>
      Coba lagi
    </button>
  </AppAlert>
)
