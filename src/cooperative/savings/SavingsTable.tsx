/*
 * Draws the table of members' savings, one row per member, with a search box, an export button and
 * two actions per row. The parent owns the query, the rows and what the actions do; here the rows
 * pass through a text filter, then through sorting and paging, and only the resulting cut reaches
 * the table. Filter and paging state live in one hook, whose filter also feeds the cutting hook.
 * The wide columns and the card draw the same row and call the same two callbacks.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { BookOpen, FileSpreadsheet, PiggyBank } from 'lucide-react'
import { useMemo } from 'react'

import { memberKind } from '@/cooperative/members/rules'
import { mentions } from '@/core/search'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { openOnTap } from '@/ui/data/tap'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { formatRupiahRounded, type SavingMemberRow } from './rules'

/**
 * Both callbacks get the whole row, so the parent can choose between the member and the primary
 * account.
 */
type Actions = Record<'onServe' | 'onPassbook', (row: SavingMemberRow) => void>

/**
 * `accounts` lends the table its query state, while `rows` holds what is listed. `rows` may be
 * undefined, which is not the same as an empty list.
 */
type Props = Actions & { accounts: UseQueryResult<unknown>; rows?: SavingMemberRow[]; onExport: () => void }

export function SavingsTable({ accounts, rows, onExport, ...actions }: Props) {
  // `narrow` changes the search and `clear` undoes it. `paging` comes from the same hook as the
  // filter and is spread into the table below.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  // Name and number are joined into one text, so a search can match either. Undefined rows stay
  // undefined instead of becoming an empty list, and the memo keeps the same array until the rows
  // or the search text change.
  const listed = useMemo(
    () => rows?.filter(({ member }) => mentions(filter.search, `${member.name} ${member.memberNo}`)),
    [rows, filter.search],
  )
  // Cuts after filtering, so a search covers all rows and not just the page on show.
  const { shown, sorting } = useCutPages(listed, filter)
  // Built inside the component because its buttons need the callbacks from the props; the other
  // columns need nothing from there and stay constant outside.
  const buttons: TableColumn<SavingMemberRow> = {
    key: 'actions',
    label: 'Aksi',
    align: 'right',
    // `actions` is no field of a row, so the first argument is ignored and the row itself is used.
    render: (_, row) => (
      <span className="inline-flex gap-1.5">
        <AppButton
          variant="ecosystemSubtle"
          size="sm"
          title="Buka Loket Transaksi Simpanan untuk Anggota ini"
          onClick={() => actions.onServe(row)}
        >
          Transaksi
        </AppButton>
        <AppButton
          variant="outline"
          size="sm"
          title="Pratinjau & Cetak Rekap Buku Tabungan Anggota"
          onClick={() => actions.onPassbook(row)}
        >
          Buku
        </AppButton>
      </span>
    ),
  }
  // The query is spread first and its data replaced after it; the other way round, the table would
  // get the raw accounts instead of the page of member rows. `onClear` is false while nothing is
  // narrowed, so clearing is offered only when there is a search to clear.
  return (
    <Card>
      <Table
        data={{ ...accounts, data: shown }}
        name="Simpanan"
        {...paging}
        {...sorting}
        columns={[...columns, buttons]}
        card={(row) => <MemberCard row={row} {...actions} />}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari nama / no. anggota..."
            delay={200}
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={
          <AppButton variant="outline" onClick={onExport}>
            <FileSpreadsheet aria-hidden /> Rekap Mutasi Kas
          </AppButton>
        }
        emptyMessage={<NoRows name="rekening simpanan" icon={PiggyBank} onClear={isNarrowed && clear} />}
      />
    </Card>
  )
}

/** This list goes by the links alone. */
const kindOf = ({ member: { siswaId, guruId } }: SavingMemberRow) => memberKind({ siswaId, guruId })

/** Their accounts stay in the list, but take no deposits. */
const Standing = ({ status = 'ACTIVE' }: SavingMemberRow['member']) =>
  status !== 'ACTIVE' && <Badge variant="warning">{status === 'PENDING' ? 'Pendaftar Baru' : 'Nonaktif'}</Badge>

/**
 * Shared by the four amount columns. `as const` keeps `'right'` a literal, which the column type
 * needs; `className` is added after the spread for the total.
 */
const money = { align: 'right', sortable: true, render: (amount: number) => formatRupiahRounded(amount) } as const

const columns: TableColumn<SavingMemberRow>[] = [
  {
    key: 'member',
    label: 'Anggota',
    sortable: true,
    // The value under this key is an object, so sorting needs the name picked out of it.
    sortValue: ({ member }) => member.name,
    render: (member) => (
      <>
        {member.name} <Standing {...member} />
      </>
    ),
  },
  {
    key: '_number',
    label: 'No. Anggota',
    sortable: true,
    // `_number` is not a field of the row, so both sorting and drawing read the number from the
    // member. Sorting leaves out the kind that is shown beside it.
    sortValue: ({ member }) => member.memberNo,
    className: 'text-sm text-muted',
    render: (_: unknown, row: SavingMemberRow) => `${row.member.memberNo} • ${kindOf(row)}`,
  },
  { key: 'pokokAmount', label: 'Pokok', ...money },
  { key: 'wajibAmount', label: 'Wajib', ...money },
  { key: 'sukarelaAmount', label: 'Sukarela', ...money },
  { key: 'totalAmount', label: 'Total Saldo', ...money, className: 'font-semibold' },
]

/** A tap opens the counter, which also tells the balance of each account. */
const MemberCard = ({ row, onServe, onPassbook }: Actions & { row: SavingMemberRow }) => (
  <div {...openOnTap(() => onServe(row))} className="flex min-h-11 w-full items-center gap-1.5">
    <div className="min-w-0 grow">
      <p className="font-semibold wrap-anywhere">{row.member.name}</p>
      <p className="text-sm text-muted">
        {row.member.memberNo} • {formatRupiahRounded(row.totalAmount)} <Standing {...row.member} />
      </p>
    </div>
    <AppButton variant="ecosystemSubtle" size="sm" title="Buka Transaksi" onClick={() => onServe(row)}>
      Transaksi
    </AppButton>
    <IconButton
      small
      label={`Rekap Buku ${row.member.name}`}
      title="Rekap Buku"
      icon={BookOpen}
      onClick={() => onPassbook(row)}
    />
  </div>
)
