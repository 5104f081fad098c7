import { createContext, use } from 'react'

/** The examples spin only when asked to: a page that always looks busy cannot be told from one that hangs. */
export const ShowsLoading = createContext(false)

export const useShowsLoading = () => use(ShowsLoading)
