/*
 * Shows the stock movements of one product, a page at a time. The whole ledger is fetched by
 * product id and cut into pages in the browser, and each row is drawn by `Movement`.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowDownLeft, ArrowLeftRight, ArrowUpRight } from 'lucide-react'

import { pageOf } from '@/core/records'
import { Pagination } from '@/ui/data/Pagination'
import { useListFilter } from '@/ui/data/useListFilter'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { movementsQuery } from './queries'
import { splitMovementTimestamp, type CoopStockMovement } from './rules'

/** A product's ledger, the latest first. */
export function StockMovements({ productId }: { productId: string }) {
  const movements = useQuery(movementsQuery(productId))
  const { filter, paging } = useListFilter({})
  // Without data the query is either still loading or has failed, and `Reading` is given the query
  // to tell which. An empty ledger is a valid answer and gets its own notice.
  if (!movements.data) return <Reading query={movements} name="Mutasi stok" />
  if (!movements.data.length) return <Notice icon={ArrowLeftRight} title="Belum ada mutasi stok" />
  const { rows, page, pages, total } = pageOf<CoopStockMovement>(filter)(movements.data)
  return (
    <>
      <ul className="divide-y">
        {rows.map((movement) => (
          <Movement key={movement.id} {...movement} />
        ))}
      </ul>
      <Pagination currentPage={page} totalPages={pages} total={total} onPageChange={paging.onPageChange} />
    </>
  )
}

/**
 * The arrow follows `masuk` alone: 12 units in draw the incoming arrow, 0 the outgoing one.
 */
function Movement({ timestamp, masuk, keluar, stok, reason }: CoopStockMovement) {
  const { time, day, monthYear } = splitMovementTimestamp(timestamp)
  // The five columns hold the date, the three figures and the arrow; the reason spans the full row
  // beneath. The figures appear in the order their keys are written.
  return (
    <li className="grid grid-cols-[2fr_1fr_1fr_1fr_auto] items-center gap-x-2 py-2">
      <div>
        <p className="font-mono text-xs text-muted">{time}</p>
        <p className="text-sm whitespace-nowrap">
          <b className="text-xl font-semibold">{day}</b> {monthYear}
        </p>
      </div>
      {Object.entries({ Masuk: masuk, Keluar: keluar, Stok: stok }).map(([label, units]) => (
        <p key={label} className="text-center">
          <span className="block text-xs text-muted">{label}</span>
          <span className="font-semibold tabular-nums">{units}</span>
        </p>
      ))}
      {masuk ? (
        <ArrowDownLeft size={16} className="text-success-ink" aria-hidden />
      ) : (
        <ArrowUpRight size={16} className="text-danger-ink" aria-hidden />
      )}
      <p className="col-span-full text-xs text-muted">{reason}</p>
    </li>
  )
}
