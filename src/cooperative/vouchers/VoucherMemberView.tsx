/*
 * Shows a member's points, what they can be exchanged for, the vouchers gained that way, past
 * purchases and the history of the points. Balance, rewards and history come in one answer, which
 * the page waits for; the vouchers have a query of their own and are handed on as they are. An
 * exchange goes out from `Rewards`, and its new voucher comes back through the queries rather than
 * through local state.
 */
import { useQuery } from '@tanstack/react-query'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { SalesHistoryTable } from '@/cooperative/receipts/embeds'
import { grouped } from '@/cooperative/savings/rules'
import { formatTanggal } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { CoopVoucherMobileDeck } from './CoopVoucherMobileDeck'
import { voucherQueries } from './queries'
import type { CoopPointReward, PointEntry } from './rules'
import { usePointExchange } from './writes'

/**
 * The arrow around `signedPoints` matters: that constant is declared further down, so naming it
 * here directly would throw while the module loads. Inside the arrow it is looked up at render.
 */
const columns: TableColumn<PointEntry>[] = [
  { key: 'description', label: 'Keterangan' },
  { key: 'date', label: 'Tanggal', render: (date) => formatTanggal(date) },
  { key: 'points', label: 'Poin', align: 'right', render: (points) => signedPoints(points) },
]

/**
 * Adds the plus alone: 12 becomes "+12 Poin", 0 gets no sign, and the minus of an exchange is left
 * to `grouped`.
 */
const signedPoints = (points: number) => `${points > 0 ? '+' : ''}${grouped(points)} Poin`

export default function VoucherMemberView() {
  const me = useQuery(memberQueries.me())
  const points = useLiveQuery(voucherQueries.ownPoints(), { shortestPause: 30_000 })
  const vouchers = useLiveQuery(voucherQueries.own(), { shortestPause: 30_000 })
  // The whole history arrives with the points, so turning a page asks the server for nothing:
  // `pageOf` applies this filter to the array in memory, and `paging` goes to the table.
  const { filter, paging } = useListFilter({})
  // Null alone means no member. While the answer is still undefined the page goes on to the
  // points. Hooks belong above these returns, since React needs the same ones at every render.
  if (me.data === null) return <NonMemberBanner />
  if (!points.data) return <Reading query={points} name="Poin" />
  const { balance, rewards, history } = points.data
  return (
    <div className="grid gap-3 *:min-w-0">
      <Card>
        <div className="px-3 pt-3">
          <p className="text-sm text-muted">Poin Saya</p>
          <p className="text-2xl font-semibold">{grouped(balance)} Poin</p>
          <p className="text-sm text-muted">Setiap belanja Rp 10.000 menghasilkan 1 poin.</p>
        </div>
        <Rewards balance={balance} rewards={rewards} />
      </Card>
      <Card>
        <h2 className="px-3 pt-3 font-semibold">Voucher Saya</h2>
        <CoopVoucherMobileDeck vouchers={vouchers} emptyMessage="Belum ada voucher hasil penukaran poin." />
      </Card>
      <SalesHistoryTable
        receipt={{
          Frame: BasicModal,
          dateStyle: { day: 'numeric', month: 'long' },
          discountLabel: 'DISKON VOUCHER',
        }}
      />
      <Card>
        <h2 className="p-3 font-semibold">Riwayat Poin</h2>
        <Table
          name="Riwayat poin"
          data={{ ...points, data: pageOf<PointEntry>(filter)(history) }}
          columns={columns}
          emptyMessage="Belum ada riwayat poin."
          {...paging}
          card={(entry) => (
            <>
              <p className="font-medium">{entry.description}</p>
              <p className="text-sm text-muted">
                {formatTanggal(entry.date)} · {signedPoints(entry.points)}
              </p>
            </>
          )}
        />
      </Card>
    </div>
  )
}

/**
 * The price in points is both the key of a card and all that the server is told about the choice,
 * so no two rewards may share one.
 */
function Rewards({ balance, rewards }: { balance: number; rewards: CoopPointReward[] }) {
  // One mutation serves all the cards, so during an exchange every button shows that it is
  // loading, not just the pressed one.
  const exchange = usePointExchange()
  return (
    <ul className="grid gap-2 p-3 sm:grid-cols-3">
      {rewards.map(({ points, discount, desc }) => {
        // With a balance of 30, a reward of 50 lacks 20: its button is disabled and names that
        // number. With 80 the difference of -30 is raised to 0, which enables the button and,
        // being falsy, also picks its colour and label.
        const shortfall = Math.max(0, points - balance)
        return (
          <li key={points} className="flex flex-col gap-1 rounded-md border p-3">
            <Badge variant="amber" className="self-start">
              {grouped(points)} Poin
            </Badge>
            <h3 className="font-semibold">Voucher {formatRupiah(discount)}</h3>
            <p className="mb-1 grow text-sm text-muted">{desc}</p>
            <AppButton
              variant={shortfall ? 'outline' : 'primary'}
              disabled={shortfall > 0}
              isLoading={exchange.isPending}
              onClick={() => exchange.mutate(points)}
            >
              {shortfall ? `Kurang ${grouped(shortfall)} Poin` : 'Tukar Poin Sekarang'}
            </AppButton>
          </li>
        )
      })}
    </ul>
  )
}
