import type { UseQueryResult } from '@tanstack/react-query'
import { Inbox } from 'lucide-react'
import { startTransition, useEffect, useRef, useState, type ReactNode } from 'react'
import { flushSync } from 'react-dom'

import type { List } from '@/core/request'
import { Notice, Reading } from '@/ui/feedback/Feedback'

export const NO_DATA = 'Tidak ada data ditemukan'

/** A query over a list, which says itself whether it is loading or has failed. */
type ListQuery<Row> = Pick<UseQueryResult, 'isError' | 'error' | 'isFetching' | 'refetch'> & {
  data: List<Row> | Row[] | undefined
  isPlaceholderData?: boolean
}

/** Rows at hand, or the query that reads them. */
export type ListData<Row> = readonly Row[] | ListQuery<Row> | undefined

type ListRead<Row> = {
  rows: readonly Row[]
  /** The answer, when it says which page it is. */
  page?: List<Row>
  isLoading: boolean
  /** What has brought no rows yet: it is being asked, waits for another read, or has failed. */
  unread?: ListQuery<Row>
  /** The rows are those of the page before; the next ones are on their way. */
  isStale?: boolean
}

const isRows = <Row,>(data: ListData<Row>): data is readonly Row[] => Array.isArray(data)
const none: never[] = []

export function readList<Row>(data: ListData<Row>, isLoading = false): ListRead<Row> {
  if (!data || isRows(data)) return { rows: data ?? none, isLoading }
  const { data: answer, isError, isPlaceholderData } = data
  // Rows that are on screen stay there when a later refresh fails.
  if (!answer) return { rows: none, isLoading: !isError, unread: data }
  return 'rows' in answer
    ? { rows: answer.rows, page: answer, isLoading, isStale: isPlaceholderData }
    : { rows: answer, isLoading, isStale: isPlaceholderData }
}

type StateProps = {
  list: ListRead<unknown>
  /** What the rows are, as a failure names them. */
  name?: string
  /** As tall as the rows to come. */
  loading: ReactNode
  /** A text, or a `Notice` that also says what to do next. */
  emptyMessage: ReactNode
  children: ReactNode
}

/** Loading, failed, empty, or the rows: every list shows its states alike. */
export function ListState({ list, name, loading, emptyMessage, children }: StateProps) {
  if (list.unread) return <Reading query={list.unread} name={name} loading={loading} />
  if (list.isLoading) return loading
  if (list.rows.length) return children
  return typeof emptyMessage === 'string' ? <Notice icon={Inbox} title={emptyMessage} /> : emptyMessage
}

type Simple = string | number | boolean

/** A value as text; records and missing values have none. */
export const plainText = (value: unknown) =>
  ['string', 'number', 'boolean'].includes(typeof value) ? String(value as Simple) : ''

const fieldsOf = (row: unknown) => (row ?? {}) as Record<string, unknown>

/** What tells a row from the others: its `id`, else its `key`, else its position. */
export const rowKeyOf = (row: unknown, index: number) => plainText(fieldsOf(row).id ?? fieldsOf(row).key ?? index)

/** A field as it stands, when its column does not draw it. */
export const fieldText = (row: unknown, key: string) => plainText(fieldsOf(row)[key])

const STEP = 150

/** How many rows lie between those that both lists begin with, and those that both end with. */
function countChanged(rows: readonly unknown[], before: readonly unknown[]) {
  const isKept = (row: unknown, old: unknown, place: number) =>
    row === old || (typeof row === 'object' && rowKeyOf(row, place) === rowKeyOf(old, place))
  const longest = Math.max(rows.length, before.length)
  const shortest = Math.min(rows.length, before.length)
  let kept = 0
  while (kept < shortest && isKept(rows[kept], before[kept], kept)) kept++
  for (let end = 1; kept < shortest && isKept(rows.at(-end), before.at(-end), -end); end++) kept++
  return longest - kept
}

/**
 * How many rows to draw: a screenful at once, so that the list appears immediately, then more, and of a very long list
 * the rest only as the user comes near its end. Also returns what to place behind the rows until then.
 */
export function useGrowing(rows: readonly unknown[], first: number) {
  const [shown, setShown] = useState({ rows, count: first })
  const changed = countChanged(rows, shown.rows)
  // While a few come, go or are made anew, as when one is ticked, the others keep their place on the screen.
  if (changed) setShown({ rows, count: changed > first ? first : shown.count })
  const { count } = shown
  const isComplete = count >= rows.length
  const end = useRef<HTMLDivElement>(null)

  useEffect(() => {
    if (isComplete) return
    const grow = () => startTransition(() => setShown((now) => ({ ...now, count: now.count + STEP })))
    const drawAll = () => flushSync(() => setShown((now) => ({ ...now, count: now.rows.length })))
    addEventListener('beforeprint', drawAll)
    const nearEnd =
      shown.count > first && 'IntersectionObserver' in window
        ? new IntersectionObserver(([entry]) => entry?.isIntersecting && grow(), { rootMargin: '1500px' })
        : undefined
    if (end.current) nearEnd?.observe(end.current)
    const timer = nearEnd ? 0 : setTimeout(grow, 200)
    return () => {
      removeEventListener('beforeprint', drawAll)
      nearEnd?.disconnect()
      clearTimeout(timer)
    }
    // Not by the count: rows that change while more are being drawn begin anew with the same one.
  }, [shown, first, isComplete])
  return { count, isComplete, end }
}
