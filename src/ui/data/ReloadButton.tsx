import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { RefreshCw } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'

/** Reads a list again, for those who wait for somebody else's change. */
export const ReloadButton = ({ query }: { query: Pick<UseQueryResult, 'isFetching' | 'refetch'> }) => (
  <IconButton
    label="Muat ulang"
    icon={RefreshCw}
    className={clsx(query.isFetching && '[&_svg]:animate-spin')}
    disabled={query.isFetching}
    onClick={() => void query.refetch()}
  />
)
