/*
 * Draws records as a column of cards, with an optional header, toolbar and page controls around
 * them. `readList` turns plain records or a query into one list state, from which `ListState` and
 * the card loop both draw. Of the rows, only the first `count` are mounted, and a marker after
 * them stays until the list is complete. A caller's `renderCard` draws each row; without one,
 * `RecordCard` picks its texts from well-known field names. The academic variant wraps all this
 * and renders nothing on wider screens.
 */
import clsx from 'clsx'
import { Plus, RefreshCw } from 'lucide-react'
import { memo, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { mergeClassNames } from '@/ui/theme/classNames'

import { CleanDeckCard } from './CleanDeckCard'
import { Pagination, useTopOfPage, type TablePagination } from './Pagination'
import { fieldText, ListState, NO_DATA, readList, rowKeyOf, useGrowing, type ListData } from './rows'

type Props<Row> = {
  title?: string
  /** The records of the page, or the query itself, so that a failure is shown, too. */
  data?: ListData<Row>
  loading?: boolean
  isLoading?: boolean
  onRefresh?: () => void
  onAdd?: () => void
  canManage?: boolean
  /**
   * Shown as a badge, even when it is 0. The page controls use it only if `pagination` has no
   * total of its own, then fall back to the query's total and last to the number of rows.
   */
  totalItems?: number
  renderCard?: (row: Row, index: number) => ReactNode
  /** For the list's own cards. */
  onView?: (row: Row) => void
  onItemClick?: (row: Row) => void
  pagination?: TablePagination
  emptyMessage?: ReactNode
  toolbar?: ReactNode
  className?: string
}

/** A phone's list of records. */
export function MobileDataList<Row>(props: Props<Row>) {
  const { title, data, onRefresh, onAdd, canManage, totalItems, renderCard, pagination, toolbar, className } = props
  // `onView` reaches only `RecordCard`. With a `renderCard`, neither it nor `onItemClick` is
  // called from here, so that card must handle its own presses.
  const { emptyMessage = NO_DATA, onView = props.onItemClick } = props
  const list = readList(data, props.loading || props.isLoading)
  const { rows, page } = list
  // Turns the refresh icon during a refetch, too, when rows are already on screen. `data` is
  // tested first because `in` throws on undefined, and plain records have no `isFetching`.
  const isReading = list.isLoading || (data && 'isFetching' in data && data.isFetching)
  const { count, isComplete, end } = useGrowing(rows, 15)
  // The caller's page number goes before the query's. When it changes, the list scrolls to its top
  // if that has left the screen; with neither number, nothing ever scrolls.
  const top = useTopOfPage(pagination?.currentPage ?? page?.page)
  // Either the handler itself or something falsy, so it decides whether the button appears and is
  // also what the button calls.
  const add = canManage && onAdd
  return (
    <div ref={top} className={mergeClassNames('grid gap-2', className)}>
      {(title || onRefresh || add) && (
        <header className="flex min-h-control items-center gap-2 max-lg:px-gutter">
          <h2 className="min-w-0 text-lg font-semibold">{title}</h2>
          {typeof totalItems === 'number' && <Badge className="rounded-full">{totalItems}</Badge>}
          <div className="ml-auto flex gap-2">
            {onRefresh && (
              <AppButton
                variant="ghost"
                size="icon"
                className="rounded-full"
                aria-label={`Refresh Data ${title ?? ''}`.trim()}
                onClick={onRefresh}
              >
                <RefreshCw className={clsx(isReading && 'animate-spin')} aria-hidden />
              </AppButton>
            )}
            {add && (
              <AppButton className="rounded-full" aria-label={`Tambah ${title ?? ''}`.trim()} onClick={add}>
                <Plus aria-hidden /> Tambah
              </AppButton>
            )}
          </div>
        </header>
      )}
      {toolbar}
      <ListState
        list={list}
        name={title}
        loading={<Placeholders />}
        emptyMessage={
          <div className="rounded-lg border border-dashed border-neutral-line px-4 py-10 text-center text-base text-muted max-lg:mx-gutter">
            {typeof emptyMessage === 'string' ? (
              <strong className="font-semibold">{emptyMessage}</strong>
            ) : (
              emptyMessage
            )}
          </div>
        }
      >
        <ul className={clsx('grid gap-2 transition-opacity', list.isStale && 'opacity-60')}>
          {rows.slice(0, count).map((row, index) => (
            <li key={rowKeyOf(row, index)}>
              {renderCard ? renderCard(row, index) : <RecordCard row={row} index={index} onView={onView} />}
            </li>
          ))}
        </ul>
        {!isComplete && (
          <div ref={end}>
            <LoadingIndicator size="sm" className="py-3" />
          </div>
        )}
        {pagination && (
          <Pagination
            {...pagination}
            total={pagination.totalItems ?? totalItems ?? page?.total ?? rows.length}
            limitId="mobile-page-limit"
            className="card border-t"
          />
        )}
      </ListState>
    </div>
  )
}

/**
 * The order is a ranking: a row with both `mapel` and `nama` is titled by `mapel`.
 */
const titles = ['mapel', 'nama', 'nama_siswa', 'nama_guru', 'nama_kelas', 'title', 'judul', 'name']
const subtitles = ['nis', 'nip', 'kode', 'tingkat', 'kelas', 'keterangan', 'description', 'email', 'category']

type RecordCardProps<Row> = { row: Row; index: number; onView?: (row: Row) => void }

/** For records whose screen has no card of its own. */
function RecordCard<Row>({ row, index, onView }: RecordCardProps<Row>) {
  // Goes by the order of `names`, not of the row's fields, and passes over empty text and '0'. A
  // row with `nis` '0' and `kelas` '7A' gets the subtitle '7A'. If nothing is left, the subtitle
  // is dropped and the title counts from one: 'Item #1' for index 0.
  const first = (names: string[]) => names.map((name) => fieldText(row, name)).find((text) => text && text !== '0')
  const status = fieldText(row, 'status')
  return (
    <CleanDeckCard
      title={first(titles) || `Item #${index + 1}`}
      subtitle={first(subtitles)}
      badge={status && <Badge>{status}</Badge>}
      onDetail={onView && (() => onView(row))}
    />
  )
}

/**
 * The label on the outer element speaks for all the grey shapes, which have no text of their own.
 */
const Placeholders = () => (
  <div role="status" aria-label="Memuat data..." className="grid gap-2">
    {[1, 2, 3].map((card) => (
      <div key={card} className="grid card gap-3 p-4">
        <div className="flex justify-between">
          <div className="grid gap-2">
            <Skeleton className="h-4 w-44" />
            <Skeleton className="h-3 w-28" />
          </div>
          <Skeleton className="h-5 w-14 rounded-full" />
        </div>
        <div className="flex items-end gap-6">
          {[1, 2].map((pair) => (
            <div key={pair} className="grid gap-1.5">
              <Skeleton className="h-2.5 w-12" />
              <Skeleton className="h-3 w-20" />
            </div>
          ))}
          <Skeleton className="ml-auto h-8 w-20" />
        </div>
      </div>
    ))}
  </div>
)

type AcademicProps<Row> = Omit<Props<Row>, 'renderCard'> & { renderCard?: (row: Row) => ReactNode }

/** For phones only, where the wide form is a grid or a matrix. A `Table` draws its phone's cards itself. */
export const MobileAcademicList = memo(function MobileAcademicList<Row>({ renderCard, ...list }: AcademicProps<Row>) {
  // On a wide screen the list is not mounted at all, so what it keeps, such as how far it has
  // grown, starts afresh when the screen narrows again.
  if (!useIsMobile()) return null
  // Passes on the row without its index. A missing `renderCard` stays undefined, so that
  // `RecordCard` still steps in.
  return <MobileDataList<Row> {...list} renderCard={renderCard && ((row) => renderCard(row))} />
}) as <Row>(props: AcademicProps<Row>) => ReactNode
