import { QueryClient } from '@tanstack/react-query'

/**
 * What open pages have read. It keeps nothing past the page, and stands apart from the staff's cache: that one is
 * emptied when an old session in this browser turns out to have ended, and would leave a visitor waiting for ever.
 */
export const visitorCache = new QueryClient({
  defaultOptions: {
    queries: { networkMode: 'always', retry: false, gcTime: 0, refetchOnWindowFocus: false, refetchOnReconnect: false },
    mutations: { networkMode: 'always' },
  },
})
