import { createContext } from 'react'

/** What is chosen in a desk's menu. Its sections work in it, and offer no second choice. */
export const DeskPeriod = createContext<{ tahunPelajaranId: string; semesterId: string } | undefined>(undefined)
