/*
 * Merges the movements of the given accounts and lists the first ten in a box of fixed height. It
 * requests nothing: the rows follow from the savings prop alone, so they change when the caller
 * passes new savings. On wide screens this is a table with a sticky head; on a phone the head is
 * hidden and each row becomes a small grid.
 */
import clsx from 'clsx'
import { useMemo } from 'react'

import { formatCoopDocDateTime } from '@/cooperative/rules'
import { isMoneyIn, passbookEntries, signedRupiah, type CoopSavingAccount } from '@/cooperative/savings/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

/**
 * Badge text and colour by movement type. A type missing here is shown as BIAYA in amber, so a new
 * type needs its own entry to be told apart from a fee.
 */
const kinds: Record<string, [string, BadgeVariant]> = {
  DEPOSIT: ['SETOR', 'green'],
  WITHDRAWAL: ['TARIK', 'red'],
  INTEREST: ['BUNGA', 'blue'],
}

/** The ten latest movements of all of a member's accounts. */
export function MemberTransactionHistory({ savings }: { savings: CoopSavingAccount[] }) {
  // The cut comes after the merge, so ten is the limit for all accounts together: three accounts
  // with 8 movements each give 24 entries, of which 10 are shown. It takes the head of the list
  // and so relies on passbookEntries putting the newest first.
  const latest = useMemo(() => passbookEntries(savings).slice(0, 10), [savings])
  return (
    <section>
      <h3 className="mb-2 font-semibold">Mutasi Rekening & Riwayat Transaksi</h3>
      <div className="h-52 overflow-auto rounded-md border">
        <table className="w-full text-left text-sm sm:whitespace-nowrap sm:[&_:is(td,th)]:px-2.5 sm:[&_:is(td,th)]:py-1.5">
          <thead className="sticky top-0 bg-sunken text-muted max-sm:hidden">
            <tr>
              {['Tanggal', 'Tabungan', 'Tipe', 'Nominal', 'Keterangan'].map((head) => (
                <th key={head} className={clsx('font-medium', head === 'Nominal' && 'text-right')}>
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          <tbody className="divide-y">
            {latest.map((entry, place) => {
              const [kind, colour] = kinds[entry.type] ?? ['BIAYA', 'amber']
              // In the phone grid the date and the account take the left column, dense flow lifts
              // the badge and the amount up beside them, and the description spans both. In the
              // date, the pattern matches only a space before two digits and a colon, so "05 Maret
              // 2026 14:30" becomes "05 Maret 2026, 14:30" and its other spaces stay.
              return (
                // On a phone a row is stacked, or its amount would lie beyond the edge.
                <tr
                  key={entry.id ?? place}
                  className="grid-cols-[1fr_auto] gap-x-2 px-2.5 py-1.5 max-sm:grid max-sm:grid-flow-dense"
                >
                  <td className="max-sm:text-muted">{formatCoopDocDateTime(entry.date).replace(/ (?=\d\d:)/, ', ')}</td>
                  <td className="col-start-1">{entry.savingCategoryName}</td>
                  <td className="max-sm:text-right">
                    <Badge variant={colour}>{kind}</Badge>
                  </td>
                  <td
                    className={clsx(
                      'text-right font-semibold',
                      isMoneyIn(entry) ? 'text-success-ink' : 'text-danger-ink',
                    )}
                  >
                    {signedRupiah(entry)}
                  </td>
                  <td
                    className="col-span-2 truncate max-sm:text-muted sm:w-full sm:max-w-0 sm:min-w-28"
                    title={entry.description || undefined}
                  >
                    {entry.description || '-'}
                  </td>
                </tr>
              )
            })}
            {!latest.length && (
              <tr>
                <td colSpan={5} className="h-32 text-center text-muted">
                  Belum ada riwayat transaksi tabungan.
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </div>
    </section>
  )
}
