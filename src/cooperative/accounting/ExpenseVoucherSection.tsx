/*
 * Lists the cooperative's cash vouchers under three tabs, one for each kind, and opens the
 * matching entry form. The chosen tab drives everything together: the list, its texts, the form
 * and the mutation that saves it. The list below keeps its own search and page, and is started
 * afresh on each change of tab.
 */
import { ArrowDownLeft, ArrowLeftRight, ArrowUpRight } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { Pagination } from '@/ui/data/Pagination'
import { ListState, readList } from '@/ui/data/rows'
import { useListFilter } from '@/ui/data/useListFilter'
import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { DepositFormModal, ExpenseFormModal } from './CashVoucherForm'
import { bookQueries } from './queries'
import type { CashBankTab, CashVoucher } from './rules'
import { useKeepsBooks } from './state'
import { TransferFormModal } from './TransferFormModal'
import { VoucherCard } from './VoucherCard'
import { useCreateVoucher, useDeleteVoucher } from './writes'

const tabs = [
  { id: 'EXPENSE', label: 'Kas Keluar (BKK)', icon: ArrowUpRight },
  { id: 'DEPOSIT', label: 'Kas Masuk (BKM)', icon: ArrowDownLeft },
  { id: 'TRANSFER', label: 'Mutasi / Pindah Kas Bank', icon: ArrowLeftRight },
] as const

/**
 * Must have the same keys as the tabs above, since both the list and the form look up their tab
 * here.
 */
const kinds = {
  EXPENSE: {
    name: 'Kas Keluar',
    Dialog: ExpenseFormModal,
    loading: 'Memuat transaksi kas keluar...',
    empty: 'Belum ada transaksi pengeluaran kas (BKK) yang tercatat.',
  },
  DEPOSIT: {
    name: 'Kas Masuk',
    Dialog: DepositFormModal,
    loading: 'Memuat transaksi kas masuk...',
    empty: 'Belum ada transaksi penerimaan kas (BKM) yang tercatat.',
  },
  TRANSFER: {
    name: 'Transfer',
    Dialog: TransferFormModal,
    loading: 'Memuat transaksi transfer dana...',
    empty: 'Belum ada transaksi transfer kas & bank yang tercatat.',
  },
}

type Props = { initialSubTab?: CashBankTab; autoOpenCreateModal?: boolean }

export default function ExpenseVoucherSection({ initialSubTab = 'EXPENSE', autoOpenCreateModal = false }: Props) {
  // The prop counts only at mounting; a later change of it does not move the tab, so callers that
  // need that must change the key.
  const [tab, setTab] = useState(initialSubTab)
  // An empty object means open and undefined means closed; the object carries nothing. The form
  // still appears only to those who may write, even when it was asked to open by itself.
  const [dialog, open] = useState(autoOpenCreateModal ? {} : undefined)
  // Shared by cancelling and by a successful save. A failed save does not call it, so the form
  // stays open with what was typed.
  const close = closing(open, dialog)
  const mayWrite = useKeepsBooks()
  // Follows the tab, as the form does, so the values from a form reach the mutation of the same
  // kind.
  const create = useCreateVoucher(tab)
  const { Dialog } = kinds[tab]
  return (
    <>
      <TabSwitcher
        className="max-lg:mx-gutter max-sm:mt-2"
        aria-label="Jenis transaksi"
        options={tabs}
        value={tab}
        onChange={setTab}
      />
      <Vouchers key={tab} kind={tab} onAdd={mayWrite && (() => open({}))} />
      {dialog && mayWrite && (
        <Dialog
          isLoading={create.isPending}
          onClose={close}
          onSubmit={(values) => create.mutate(values, { onSuccess: close })}
        />
      )}
    </>
  )
}

/**
 * The onAdd prop doubles as the right to write: when it is false, the add button and the vouchers'
 * delete action are both withheld. The caller keys this component by tab; without that, a search
 * typed for one kind would carry over to the next.
 */
function Vouchers({ kind, onAdd }: { kind: CashBankTab; onAdd: false | (() => void) }) {
  const { filter, narrow, isNarrowed, paging } = useListFilter({ search: '' })
  // The page is missing until data has been read, hence the checks before the total and the
  // pagination are drawn.
  const list = readList(useLiveQuery(bookQueries.vouchers(kind, filter), { shortestPause: 3000 }))
  const isMobile = useIsMobile()
  // The empty text is used only when no filter is on; a search without hits gets its own message,
  // so it is not mistaken for a kind with no vouchers.
  const { name, loading, empty } = kinds[kind]
  // Running this for a voucher asks first, and the question names its number.
  const remove = useRowAction(useDeleteVoucher(kind), ({ voucherNumber }: CashVoucher) => ({
    title: `Hapus voucher ${voucherNumber}?`,
    description: 'Jurnalnya dibalik dengan jurnal penyesuaian, sehingga saldo kembali seperti semula.',
    confirmText: 'Hapus',
    style: 'danger',
  }))
  return (
    <Card>
      <Toolbar
        lead={isMobile && onAdd && list.page && `${list.page.total} data`}
        action={onAdd && <AddButton name={name} onClick={onAdd} />}
      >
        <DebouncedSearchInput
          value={filter.search}
          onChange={(search) => narrow({ search })}
          placeholder="Cari nomor atau keterangan..."
        />
      </Toolbar>
      <ListState
        list={list}
        name={name}
        loading={<Spinner text={loading} />}
        emptyMessage={isNarrowed ? 'Tidak ada transaksi yang cocok' : empty}
      >
        <ul className="divide-y">
          {list.rows.map((voucher) => (
            <VoucherCard key={voucher.id} voucher={voucher} onDelete={onAdd && (() => remove.run(voucher))} />
          ))}
        </ul>
        {list.page && (
          <Pagination
            {...paging}
            isStale={list.isStale}
            currentPage={list.page.page}
            totalPages={list.page.pages}
            total={list.page.total}
          />
        )}
      </ListState>
    </Card>
  )
}
