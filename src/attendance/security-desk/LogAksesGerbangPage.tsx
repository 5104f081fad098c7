/*
 * Shows the gate log of a period, narrows it by book, kind, direction and search text, and opens
 * the dialogs that add, show or correct an entry. The log is read from the first day on; isListed
 * then applies the whole filter in the browser, and the result feeds both the table, page by page,
 * and the printed register. An unchosen end of the period is kept as an empty string and resolved
 * to a day on every render, so code that needs real days must take startDate and endDate, not the
 * filter's own.
 */
import { BookUser, Eye, Pencil, Plus, Printer, Trash2 } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { useWrite } from '@/core/cache'
import { addDays } from '@/core/days'
import { pageOf } from '@/core/records'
import { useToday } from '@/core/useToday'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { deleteGateGuestLog } from './api'
import { GuestAccessModal } from './embeds'
import { GateLogCard, gateLogColumns, GateLogDetail } from './GateLogRecord'
import { printGateAccessRegister } from './printRegister'
import { useGateLog, useGuestBookRights } from './queries'
import { isListed, loggedNameOf, type GateAccessLog } from './rules'

/**
 * Fetched when the dialog is first opened, so the list does not wait for its code.
 */
const GuestEditModal = lazy(() => import('./GuestEditModal'))

/**
 * The union ties a row to the dialogs that need one; "new" has none.
 */
type Dialog = { name: 'new' } | { name: 'detail' | 'edit'; row: GateAccessLog }

/** Who has passed the gate in a period, and the guest books printed from that. */
export default function LogAksesGerbangPage() {
  const may = useGuestBookRights()
  return (
    <AcademicPageLayout title="Buku Tamu & Log Akses Gerbang" hardeningModuleKey="buku-tamu" canView={may.read}>
      <Log mayWrite={may.write} />
    </AcademicPageLayout>
  )
}

/**
 * Kept apart from the page, so that its hooks, and with them the reading of the log, start only if
 * the layout renders its children.
 */
function Log({ mayWrite }: { mayWrite: boolean }) {
  // The default week counts both ends: if today is the 10th, it begins on the 4th.
  const today = useToday()
  const weekAgo = addDays(today, -6)
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter(
    {
      searchTerm: '',
      selectedTipe: 'SEMUA',
      selectedArah: 'SEMUA',
      book: 'SEMUA',
      startDate: '',
      endDate: '',
    },
    25,
  )
  // A day that nobody has chosen moves with the calendar: the page stands open at the front desk overnight.
  const [startDate, endDate] = [filter.startDate || weekAgo, filter.endDate || today]
  // Only the first day goes into the query. Changing the last day, the book or the search sifts
  // rows that are already here.
  const log = useGateLog(startDate)
  // The resolved days are spread last to replace the empty strings in the filter. Until the log
  // has been read the result is undefined, not an empty list, which also keeps the print button
  // disabled.
  const rows = useMemo(
    () => log.data?.filter((row) => isListed(row, { ...filter, startDate, endDate })),
    [log.data, filter, startDate, endDate],
  )
  // One value for all the dialogs, so two can never be open together; undefined means none.
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  const isMobile = useIsMobile()

  const deletion = useWrite(({ id }: GateAccessLog) => deleteGateGuestLog(id), ['buku-tamu'], {
    done: 'Catatan berhasil dihapus',
    failed: 'Gagal menghapus catatan',
  })
  // The question names the person of the row, so the officer sees which entry is about to go.
  const remove = useRowAction(deletion, (row) => ({
    title: 'Hapus Log',
    description: `Catatan akses ${loggedNameOf(row)} akan dihapus permanen.`,
    confirmText: 'Ya, Hapus',
    style: 'danger',
  }))

  // Used by the table's rows on wide screens and by the cards on a phone. Correcting is offered
  // for guests alone, while deleting is open to any kind of entry once the user may write.
  const actions = (row: GateAccessLog) => (
    <>
      <IconButton small label="Detail Tamu" title="Detail" icon={Eye} onClick={() => open({ name: 'detail', row })} />
      {mayWrite && row.tipe_orang === 'TAMU' && (
        <IconButton small label="Ubah Tamu" title="Ubah" icon={Pencil} onClick={() => open({ name: 'edit', row })} />
      )}
      {mayWrite && (
        <IconButton
          small
          label="Hapus Log"
          title="Hapus"
          icon={Trash2}
          disabled={deletion.isPending}
          onClick={() => remove.run(row)}
        />
      )}
    </>
  )

  // Sorting is needed when a field is cleared: with the 1st to the 2nd chosen and the default
  // start on the 4th, clearing the start gives the 4th and the 2nd, which become the 2nd to the
  // 4th. Days are compared as plain strings, so they must be written year first.
  const setPeriod = (...days: [string, string]) => {
    const [first, last] = days.sort()
    // A bound equal to its default is stored as empty, so it goes on moving with the calendar
    // instead of freezing at today's value.
    narrow({ startDate: first === weekAgo ? '' : first, endDate: last === today ? '' : last })
  }
  // Placed either in the toolbar or, on a phone, among the further filters. A start beyond the end
  // pulls the end along: choosing the 12th in a period that ends on the 10th gives the 12th alone.
  const period = (
    <div className="items-center gap-2 text-sm text-muted max-md:grid md:flex">
      <DatePicker
        aria-label="Dari tanggal"
        value={startDate}
        onChange={(day) => setPeriod(day || weekAgo, day > endDate ? day : endDate)}
      />
      s/d
      <DatePicker
        aria-label="Sampai tanggal"
        value={endDate}
        onChange={(day) => setPeriod(day && day < startDate ? day : startDate, day || today)}
      />
    </div>
  )

  return (
    <>
      <TabSwitcher
        aria-label="Buku"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={books}
        activeTab={filter.book}
        onChange={(book) => narrow({ book })}
      />
      <Card>
        <Table
          name="Log akses"
          data={{ ...log, data: rows && pageOf<GateAccessLog>(filter)(rows) }}
          columns={gateLogColumns}
          actions={!isMobile && actions}
          card={(row) => <GateLogCard row={row} actions={actions(row)} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari nama, instansi, keperluan..."
                value={filter.searchTerm}
                onChange={(searchTerm) => narrow({ searchTerm })}
              />
              <MoreFilters
                count={[filter.selectedTipe, filter.selectedArah].filter((value) => value !== 'SEMUA').length}
                onClear={() => narrow({ selectedTipe: 'SEMUA', selectedArah: 'SEMUA' })}
              >
                <FieldFrame label="Jenis">
                  <Select
                    options={kinds}
                    value={filter.selectedTipe}
                    onChange={(selectedTipe) => narrow({ selectedTipe })}
                  />
                </FieldFrame>
                <FieldFrame label="Arah">
                  <Select
                    options={ways}
                    value={filter.selectedArah}
                    onChange={(selectedArah) => narrow({ selectedArah })}
                  />
                </FieldFrame>
                {isMobile && period}
              </MoreFilters>
              {!isMobile && period}
            </>
          }
          toolbarRight={
            <>
              <AppButton
                variant="outline"
                disabled={!rows}
                onClick={() => rows && printGateAccessRegister({ ...filter, startDate, endDate, rows })}
              >
                <Printer aria-hidden /> Cetak
              </AppButton>
              {mayWrite && (
                <AppButton onClick={() => open({ name: 'new' })}>
                  <Plus aria-hidden /> Catat Tamu
                </AppButton>
              )}
            </>
          }
          emptyMessage={<NoRows name="kunjungan" icon={BookUser} onClear={isNarrowed && clear} />}
          {...paging}
        />
      </Card>
      <OnDemand>
        {dialog?.name === 'new' && <GuestAccessModal onClose={close} />}
        {dialog?.name === 'edit' && <GuestEditModal record={dialog.row} onClose={close} />}
        {dialog?.name === 'detail' && <GateLogDetail row={dialog.row} onClose={close} />}
      </OnDemand>
    </>
  )
}

/**
 * These lists stand below the components that use them, which is fine because they are read at
 * rendering, after the module has run. Tabs take an id where the selects take a value.
 */
const books = [
  { id: 'SEMUA', label: 'Semua' },
  { id: 'UMUM', label: 'Buku Umum' },
  { id: 'KHUSUS', label: 'Buku Khusus' },
]

/**
 * The value is the label in capitals: "Siswa" gives SISWA. Rewording a label therefore changes
 * what is filtered by, and "Semua" must keep giving the SEMUA with which the filter starts.
 */
const choices = (...labels: string[]) => labels.map((label) => ({ value: label.toUpperCase(), label }))
const kinds = choices('Semua', 'Siswa', 'Guru', 'Tamu', 'Alumni')
const ways = choices('Semua', 'Masuk', 'Keluar')
