import { skipToken, useQuery } from '@tanstack/react-query'

import { cache } from './cache'
import { getApiBaseUrl } from './client'
import { downloadFileBlob, resolveMediaUrl } from './request'

/**
 * The part of the address that only a request with the session's token can read, if it is one of those. Whoever stores
 * the address is not who looks at it: it is judged as the browser would send it, and must be where files are kept.
 */
export function protectedPath(address: string) {
  if (!URL.canParse(address)) return undefined
  const { origin, pathname, search } = new URL(address)
  const api = new URL(getApiBaseUrl())
  // A proxy may read an encoded slash as a real one.
  if (origin !== api.origin || /%2f|%5c/i.test(pathname)) return undefined
  const isFile = /^\/api\/(academic\/|(?!uploads\/).+\/download$)/.test(pathname)
  return isFile ? pathname.slice(api.pathname.length) + search : undefined
}

export const STORED_FILE = 'stored-file'

// A fetched file stays in memory as long as its address does.
cache.getQueryCache().subscribe(({ type, query }) => {
  if (type === 'removed' && query.queryKey[0] === STORED_FILE && query.state.data) {
    URL.revokeObjectURL(query.state.data as string)
  }
})

/** An address that pictures and frames can show, once there is one. A protected file is fetched for it. */
export function useFileUrl(path?: string | null) {
  const address = resolveMediaUrl(path)
  const needed = protectedPath(address)
  const { data, isLoading, isError, error, isFetching, refetch } = useQuery({
    queryKey: [STORED_FILE, needed],
    queryFn: needed ? async () => URL.createObjectURL(await downloadFileBlob(needed)) : skipToken,
    staleTime: Infinity, // a changed file gets a new address
  })
  return { url: (needed ? data : address) || undefined, isLoading, isError, error, isFetching, refetch }
}
