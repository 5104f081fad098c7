import clsx from 'clsx'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useEffect, useId, useRef } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'

/** The page on screen, whose number and size the caller keeps. */
export type TablePagination = {
  currentPage: number
  /** The page that was asked for last. While the one before is still shown, the next step leads on from it. */
  askedPage?: number
  isStale?: boolean
  totalPages: number
  totalItems?: number
  itemsPerPage?: number
  onPageChange?: (page: number) => void
  /** Callers go back to page 1. */
  onLimitChange?: (size: number) => void
  /** The same under another name; both are called. */
  onItemsPerPageChange?: (size: number) => void
  pageSizeOptions?: number[]
}

type Props = TablePagination & { total: number; limitId?: string; className?: string }

/** Below a list: how many there are, how many are shown, and the way to the others. */
export function Pagination({ total, limitId, className, ...pagination }: Props) {
  const ownId = useId()
  const id = limitId ?? ownId
  const { currentPage, askedPage, isStale, totalPages: pages, itemsPerPage = 10, onPageChange } = pagination
  const page = (isStale && askedPage) || currentPage
  const { onLimitChange, onItemsPerPageChange, pageSizeOptions = [10, 25, 50, 100] } = pagination
  const near = [...new Set([1, page - 1, page, page + 1, pages])].filter((n) => n >= 1 && n <= pages)
  const sizes = [...new Set([...pageSizeOptions, itemsPerPage])].sort((a, b) => a - b)
  const step = (label: string, by: number) => (
    <AppButton
      variant="ghost"
      size="sm"
      aria-label={`Halaman ${label}`}
      disabled={by < 0 ? page <= 1 : page >= pages}
      onClick={() => onPageChange?.(page + by)}
    >
      {by < 0 && <ChevronLeft aria-hidden />}
      {label}
      {by > 0 && <ChevronRight aria-hidden />}
    </AppButton>
  )
  return (
    <footer className={clsx('@container border-t print:hidden', className)}>
      <div className="flex min-h-13 flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-1.5 text-sm text-muted lg:px-3">
        <span>Total: {total} Data</span>
        {(onLimitChange || onItemsPerPageChange) && (
          <label htmlFor={id} className="flex flex-wrap items-center gap-2">
            Baris:
            <Select
              id={id}
              aria-label="Atur batas data per halaman"
              className="w-[7rem]"
              options={sizes.map((size) => ({ value: size, label: `${size} / hal` }))}
              value={itemsPerPage}
              onChange={(size) => {
                onLimitChange?.(size)
                onItemsPerPageChange?.(size)
              }}
            />
          </label>
        )}
        {pages > 1 && (
          <nav className="ml-auto flex flex-wrap items-center justify-end gap-1 touch:gap-2" aria-label="Halaman">
            {step('Sebelumnya', -1)}
            <span className="px-1 @2xl:hidden">
              {page} / {pages}
            </span>
            {near.map((n, i) => (
              <span key={n} className="whitespace-nowrap @max-2xl:hidden">
                {n - (near[i - 1] ?? 0) > 1 && <span className="px-2">…</span>}
                <AppButton
                  size="sm"
                  variant={n === page ? 'primary' : 'ghost'}
                  aria-current={n === page && 'page'}
                  onClick={() => onPageChange?.(n)}
                >
                  {n}
                </AppButton>
              </span>
            ))}
            {step('Berikutnya', 1)}
          </nav>
        )}
      </div>
    </footer>
  )
}

/** Whoever turns the page at the foot of a long list wants to read the next one from its top. */
export function useTopOfPage(page: number | undefined) {
  const list = useRef<HTMLDivElement>(null)
  const before = useRef(page)
  useEffect(() => {
    if (page === before.current) return
    before.current = page
    if (list.current && list.current.getBoundingClientRect().top < 0) list.current.scrollIntoView()
  }, [page])
  return list
}
