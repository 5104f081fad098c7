import { useIsFetching, useQuery, type QueryKey, type UseQueryOptions } from '@tanstack/react-query'
import { createContext, useContext, useId, useLayoutEffect, useState, type ReactNode, type RefObject } from 'react'
import { create } from 'zustand'

import { STORED_FILE } from '@/core/storedFiles'

/** A query, or what a hook hands on of one. */
export type DocumentRead = {
  isLoading: boolean
  isError: boolean
  refetch: () => unknown
  data?: unknown
  error?: unknown
  isFetching?: boolean
  isFetchedAfterMount?: boolean
  isPlaceholderData?: boolean
}

/** Something that a document still lacks. */
type Gap = {
  name: string
  isFailed: boolean
  /** The user may decide to print without it. */
  isOptional: boolean
  error?: unknown
  retry: () => unknown
}

/** The desk that the sheets lie on. */
export const DeskId = createContext<string | undefined>(undefined)

const useGaps = create<Record<string, Gap & { desk?: string }>>(() => ({}))

/**
 * Keeps the document from being printed, saved or sent until this read has succeeded; the desk shows its failure under
 * `name`, with a retry. Call it in a sheet, or in the component that shows the desk.
 */
export function useDocumentRead(name: string, read: DocumentRead, { isOptional = false, enabled = true } = {}) {
  const id = useId()
  const desk = useContext(DeskId)
  const { error, refetch: retry } = read
  // What was cached may be out of date until it has been read again. Later refreshes hold nobody up.
  const isRenewing = !!read.isFetching && (read.isError || read.isFetchedAfterMount === false)
  const isWaiting = read.isLoading || !!read.isPlaceholderData || isRenewing
  const isFailed = !isWaiting && read.isError && !(isOptional && read.data)
  useLayoutEffect(() => {
    if (!enabled || (!isWaiting && !isFailed)) return
    useGaps.setState({ [id]: { desk, name, isFailed, isOptional, error, retry } })
    return () => useGaps.setState(({ [id]: _closed, ...others }) => others, true)
  }, [id, desk, enabled, name, isWaiting, isFailed, isOptional, error, retry])
}

/**
 * The same for a query, which is read anew as the paper opens: the page behind may have been open for hours. Give it also the
 * query of which the page hands on the rows.
 */
export function useLatestRead<Read, Data = Read, Key extends QueryKey = QueryKey>(
  name: string,
  query: UseQueryOptions<Read, Error, Data, Key>,
  options?: Parameters<typeof useDocumentRead>[2],
) {
  const read = useQuery({ ...query, staleTime: 0 })
  useDocumentRead(name, read, options)
  return read
}

type LatestProps<Query> = { name: string; query: Query; children: ReactNode }

/** The same around a paper whose rows a page hands on. */
export function LatestRead<Read, Data = Read, Key extends QueryKey = QueryKey>({
  name,
  query,
  children,
}: LatestProps<UseQueryOptions<Read, Error, Data, Key>>) {
  useLatestRead(name, query)
  return children
}

export type Readiness = ReturnType<typeof useReadiness>

/** Whether all that a desk's document is made of has arrived. */
export function useReadiness(desk: string, canvas: RefObject<HTMLElement | null>) {
  const [waived, setWaived] = useState<string[]>([])
  // A read above the desk cannot know which desk it is for.
  const reads = Object.values(useGaps()).filter((gap) => (gap.desk ?? desk) === desk)
  const gaps = [...reads, ...usePictureGaps(canvas)]
  const failures = gaps.filter(({ isFailed }) => isFailed)
  const obstacles = failures.filter(({ name, isOptional }) => !isOptional || !waived.includes(name))
  const isWaiting = gaps.length > failures.length
  return {
    isReady: !isWaiting && !obstacles.length,
    isWaiting,
    failures,
    isBlocked: obstacles.length > 0,
    /** Goes on without what has failed, where the document can do without it. */
    waive: () => setWaived(failures.map(({ name }) => name)),
  }
}

function usePictureGaps(canvas: RefObject<HTMLElement | null>): Gap[] {
  // Until the first look. The redraw after it also brings, before anything is painted, what the reads have reported.
  const [isLoading, setLoading] = useState(true)
  const [isBroken, setBroken] = useState(false)
  // A stored photo is no picture on the sheet until its file has been fetched.
  const isFetching = useIsFetching({ queryKey: [STORED_FILE] }) > 0

  useLayoutEffect(() => {
    const area = canvas.current
    if (!area) return
    const look = () => {
      const pictures = [...area.querySelectorAll('img')]
      // Nobody scrolls to the last sheet before printing.
      for (const picture of pictures) if (picture.loading === 'lazy') picture.loading = 'eager'
      setLoading(pictures.some(({ complete }) => !complete))
      setBroken(brokenIn(area).length > 0)
    }
    const note = ({ type, target }: Event) => {
      if (type === 'error') failed.add(target!)
      else failed.delete(target!)
      setTimeout(look) // after the picture's own handler, which may put it away
    }
    const observer = new MutationObserver(look)
    observer.observe(area, { childList: true, subtree: true, attributeFilter: ['src'] })
    for (const type of ['load', 'error']) area.addEventListener(type, note, true)
    look()
    return () => {
      observer.disconnect()
      for (const type of ['load', 'error']) area.removeEventListener(type, note, true)
    }
  }, [canvas])

  const isWaiting = isLoading || isFetching
  const retry = () => brokenIn(canvas.current!).forEach((picture) => picture.setAttribute('src', picture.src))
  return isWaiting || isBroken ? [{ name: 'Gambar', isFailed: !isWaiting, isOptional: true, retry }] : []
}

const failed = new WeakSet<EventTarget>()

/** A logo that fails hides itself: its letterhead does without it. */
const brokenIn = (area: HTMLElement) =>
  [...area.querySelectorAll('img')].filter((picture) => failed.has(picture) && picture.style.visibility !== 'hidden')
