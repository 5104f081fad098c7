/*
 * Lists passbook entries through the shared Table, as columns or as a compact card for each entry.
 * Direction, sign and correction state are worked out from the entry by the helpers in rules, so
 * both layouts agree on them. Two columns are optional, and the correction button reports its
 * entry to the parent, which carries out the rest.
 */
import clsx from 'clsx'
import { ArrowDownLeft, ArrowUpRight } from 'lucide-react'

import { formatCoopDocDateTime } from '@/cooperative/rules'
import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { cleanTransactionMemo, correctionOf, isMoneyIn, signedRupiah, type PassbookEntry } from './rules'

type Props = {
  entries: PassbookEntry[]
  /**
   * Set it when entries of several accounts stand together; it adds the account name to both the
   * columns and the cards.
   */
  withAccount: boolean
  /**
   * False or left out removes the whole actions column, badges included.
   */
  onCorrect?: false | ((entry: PassbookEntry) => void)
}

export function PassbookEntries({ entries, withAccount, onCorrect }: Props) {
  // An optional column leaves a falsy value in the list when it is off, and the filter below takes
  // it out before Table sees it. Row numbers come from the place in the list, counted from 0: the
  // first entry shows 1.
  const columns: (TableColumn<PassbookEntry> | false | undefined)[] = [
    { key: '_no', label: 'No', render: (_, __, place) => place + 1 },
    {
      key: 'date',
      label: `Tanggal & Waktu (${getTimezoneLabel()})`,
      className: 'whitespace-nowrap',
      render: (date) => formatCoopDocDateTime(date),
    },
    withAccount && { key: 'savingCategoryName', label: 'Rekening', render: (name) => <Badge>{name}</Badge> },
    {
      key: 'type',
      label: 'Jenis',
      // Takes the whole entry and leaves the `type` value unused, so the badge follows the same
      // isMoneyIn test as the amount's colour.
      render: (_, entry) =>
        isMoneyIn(entry) ? <Badge variant="success">SETORAN (+)</Badge> : <Badge variant="danger">PENARIKAN (-)</Badge>,
    },
    { key: 'amount', label: 'Nominal', align: 'right', render: (_, entry) => <Amount entry={entry} /> },
    { key: 'description', label: 'Keterangan', render: (_, entry) => <Memo entry={entry} className="max-w-52" /> },
    onCorrect && {
      key: 'actions',
      label: 'Aksi',
      align: 'right',
      render: (_, entry) => <Correction entry={entry} onCorrect={onCorrect} />,
    },
  ]
  return (
    <div className="max-md:-mx-5">
      <Table
        compact
        data={entries}
        columns={columns.filter((column) => !!column)}
        rowClassName={(entry) => correctionOf(entry) === 'corrected' && 'opacity-60'}
        card={(entry) => <EntryCard entry={entry} withAccount={withAccount} />}
        emptyMessage="Belum ada histori transaksi."
      />
    </div>
  )
}

/**
 * Only an entry that has been corrected is struck through. The reversing entry keeps its plain
 * look, as it is the one that takes the amount back.
 */
const Amount = ({ entry }: { entry: PassbookEntry }) => (
  <span
    className={clsx(
      'font-semibold whitespace-nowrap',
      isMoneyIn(entry) ? 'text-success-ink' : 'text-danger-ink',
      correctionOf(entry) === 'corrected' && 'line-through',
    )}
  >
    {signedRupiah(entry)}
  </span>
)

/**
 * The title carries the full text, since the visible line is cut off when it is too long.
 */
function Memo({ entry, className }: { entry: PassbookEntry; className?: string }) {
  const memo = cleanTransactionMemo(entry.description)
  return (
    <span title={memo} className={clsx('block truncate', className)}>
      {memo}
    </span>
  )
}

/**
 * An entry shows either a badge or a button, never both. Any correction state ends here with a
 * badge, so neither a corrected entry nor its reversal can be corrected again from this table.
 */
function Correction({ entry, onCorrect }: { entry: PassbookEntry; onCorrect: (entry: PassbookEntry) => void }) {
  const state = correctionOf(entry)
  if (state) return state === 'corrected' ? <Badge>Dikoreksi</Badge> : <Badge variant="warning">Jurnal Balik</Badge>
  // A reversal is addressed by id, so an entry without one gets no button. Only an explicit false
  // in isCash rules an entry out; undefined still allows the correction.
  if (!entry.id || entry.isCash === false) return null
  return (
    <AppButton variant="outline" size="xs" title="Buat transaksi pembalik (Koreksi)" onClick={() => onCorrect(entry)}>
      Koreksi
    </AppButton>
  )
}

/**
 * Uses the same Amount and Memo as the columns, so strike-through and cleaned memo text stay alike
 * in both layouts. Here the memo has no width limit of its own.
 */
const EntryCard = ({ entry, withAccount }: { entry: PassbookEntry; withAccount: boolean }) => (
  <div className="grid w-full grid-cols-1 gap-1">
    <div className="flex items-center gap-1.5">
      <Badge variant={isMoneyIn(entry) ? 'success' : 'danger'}>
        {isMoneyIn(entry) ? <ArrowDownLeft aria-hidden /> : <ArrowUpRight aria-hidden />}
        {isMoneyIn(entry) ? 'SETOR' : 'TARIK'}
      </Badge>
      {withAccount && <Badge>{entry.savingCategoryName}</Badge>}
      <span className="ml-auto">
        <Amount entry={entry} />
      </span>
    </div>
    <div className="flex justify-between gap-2 text-xs text-muted">
      <Memo entry={entry} />
      <span className="shrink-0">{formatCoopDocDateTime(entry.date)}</span>
    </div>
  </div>
)
