/*
 * Edits the sub-ledger rows ten at a time and shows totals over all of them. The rows belong to
 * the caller: each change builds a new array and hands it to onChange, and only the chosen page is
 * kept here. A row has no id, so its index in the full list identifies it for editing, removing
 * and labelling. Typing a number or a name goes through withTyped, which may fill the other cells
 * from a registered member.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatRupiah } from '@/core/format'
import { Facts } from '@/ui/cards/Facts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { Pagination } from '@/ui/data/Pagination'

import {
  blankSubledgerRow,
  SUBLEDGER_AMOUNTS,
  withTyped,
  type CoopSetupMemberOption,
  type CoopSubledgerRow,
  type SubledgerAmount,
} from './rules'

/** A whole school's members are thousands of fields. */
const PAGE = 10

/**
 * The first five fields hold money and share one kind of input. The sixth, the remaining months,
 * has its own column. The order of SUBLEDGER_AMOUNTS therefore matters here and for the totals,
 * which take the first four.
 */
const money = (Object.keys(SUBLEDGER_AMOUNTS) as SubledgerAmount[]).slice(0, 5)

type Props = {
  rows: CoopSubledgerRow[]
  members: CoopSetupMemberOption[]
  onChange: (rows: CoopSubledgerRow[]) => void
}

export function SubledgerTable({ rows, members, onChange }: Props) {
  const [chosenPage, setPage] = useState(1)
  const pages = Math.ceil(rows.length / PAGE)
  // The chosen page may lie past the end once rows are gone. With 21 rows and page 3 open,
  // removing one leaves 2 pages, and page 2 is shown.
  const page = Math.min(chosenPage, pages)
  // Index in the full list of the first row shown: page 3 starts at 20, and its first line is
  // called "baris 21". Edits add the offset to it, since an index within the page would change the
  // wrong row.
  const first = (page - 1) * PAGE
  // Sums every row, not just the page. Empty cells and text that is no number count as 0.
  const total = (field: SubledgerAmount) => formatRupiah(rows.reduce((sum, row) => sum + (Number(row[field]) || 0), 0))

  function addRow() {
    onChange([...rows, blankSubledgerRow])
    // Means the last page, whatever it turns out to be: going from 20 to 21 rows makes 3 pages,
    // and the minimum above turns Infinity into 3.
    setPage(Infinity)
  }

  return (
    <>
      <div className="relative overflow-x-auto">
        <table className="w-full min-w-[85rem] table-fixed text-left text-sm [&_:is(td,th)]:p-0.5">
          <thead className="text-muted">
            <tr>
              <th className="w-48">NIK / No. Anggota</th>
              <th className="w-52">Nama</th>
              <th>No. HP</th>
              {money.map((field) => (
                <th key={field}>{SUBLEDGER_AMOUNTS[field]}</th>
              ))}
              <th className="w-18">{SUBLEDGER_AMOUNTS.pinjaman_sisa_tenor_bulan}</th>
              <th className="w-9" aria-label="Aksi" />
            </tr>
          </thead>
          <tbody>
            {rows.slice(first, first + PAGE).map((row, offset) => (
              <Line
                key={first + offset}
                row={row}
                name={`baris ${first + offset + 1}`}
                members={members}
                onChange={(changed) => onChange(rows.with(first + offset, changed))}
                onRemove={rows.length > 1 ? () => onChange(rows.toSpliced(first + offset, 1)) : undefined}
              />
            ))}
          </tbody>
        </table>
      </div>
      <AppButton variant="toolbarGhost" className="my-1" onClick={addRow}>
        <Plus aria-hidden />
        Tambah Baris
      </AppButton>
      {pages > 1 && <Pagination currentPage={page} totalPages={pages} total={rows.length} onPageChange={setPage} />}
      <div className="mt-2 lg:*:grid-cols-5">
        <Facts
          facts={{
            Anggota: rows.filter(({ nama }) => nama.trim()).length,
            ...Object.fromEntries(
              money.slice(0, 4).map((field) => [`Total ${SUBLEDGER_AMOUNTS[field]}`, total(field)]),
            ),
          }}
        />
      </div>
    </>
  )
}

/**
 * Without onRemove the delete button is disabled. The table leaves it out for a single row, so its
 * buttons cannot empty the list.
 */
type LineProps = {
  row: CoopSubledgerRow
  name: string
  members: CoopSetupMemberOption[]
  onChange: (row: CoopSubledgerRow) => void
  onRemove?: () => void
}

/**
 * Every edit passes on a copy, which matters because added rows all start as the same
 * blankSubledgerRow object. A cleared amount becomes '' and not 0: '' says nothing about the
 * balance, while 0 empties it. The months keep digits only, so "10 bln" becomes "10".
 */
const Line = ({ row, name, members, onChange, onRemove }: LineProps) => (
  <tr>
    <td>
      <AppInput
        aria-label={`NIK ${name}`}
        value={row.nik}
        onChange={({ target }) => onChange(withTyped(row, 'nik', target.value, members))}
      />
    </td>
    <td>
      <AppInput
        aria-label={`Nama ${name}`}
        value={row.nama}
        onChange={({ target }) => onChange(withTyped(row, 'nama', target.value, members))}
      />
    </td>
    <td>
      <AppInput
        aria-label={`No. HP ${name}`}
        type="tel"
        value={row.phone}
        onChange={({ target }) => onChange({ ...row, phone: target.value })}
      />
    </td>
    {money.map((field) => (
      <td key={field}>
        <MoneyInput
          aria-label={`${SUBLEDGER_AMOUNTS[field]} ${name}`}
          value={row[field]}
          onChange={(amount) => onChange({ ...row, [field]: amount ?? '' })}
        />
      </td>
    ))}
    <td>
      <AppInput
        aria-label={`Sisa tenor ${name}`}
        inputMode="numeric"
        value={row.pinjaman_sisa_tenor_bulan}
        onChange={({ target }) => onChange({ ...row, pinjaman_sisa_tenor_bulan: target.value.replace(/\D/g, '') })}
      />
    </td>
    <td>
      <IconButton small icon={Trash2} label={`Hapus ${name}`} isOnce disabled={!onRemove} onClick={onRemove} />
    </td>
  </tr>
)
