/*
 * Shows the history of goods received, as cards that open one at a time. On wide screens the
 * supplier and date fields feed `filter`, which shapes the query; on a phone a date preset and a
 * search text sift the loaded receipts instead. Both ways end in `shown`, which is drawn in
 * growing portions by the card component that suits the width.
 */
import { clsx } from 'clsx'
import { ChevronDown, Search } from 'lucide-react'
import { useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { dataChanged } from '@/core/cache'
import { useLiveQuery } from '@/core/live'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { ListState, readList, useGrowing } from '@/ui/data/rows'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { datePresets, type DatePreset } from './presets'
import { stockInQuery } from './queries'
import { PhoneReceipt, WideReceipt } from './receiptCards'
import { receiptMatches, type StockInFilter } from './rules'

/**
 * Also what `reset` goes back to, so it is one shared object and must not be changed in place.
 */
const blank: StockInFilter = { supplier: '', startDate: '', endDate: '' }

/** Wide screens let the server filter; a phone narrows what came. */
export default function ProductHistoryTab() {
  // Replaced as a whole at each change of a wide field, by a copy with one field altered; the
  // query is built from it on the next render.
  const [filter, setFilter] = useState(blank)
  const [preset, setPreset] = useState<DatePreset>('ALL')
  const [search, setSearch] = useState('')
  // A single id, so opening one receipt closes the one before; toggling the open one sets it back
  // to undefined.
  const [openId, setOpenId] = useState<string>()
  // The fields write to `filter` as they change, so the query already follows them. The Filter
  // button refetches with the same filter rather than applying a new one.
  const receipts = useLiveQuery(stockInQuery(filter))
  const isMobile = useIsMobile()
  const { passes } = datePresets()[preset]
  // On a wide screen every loaded receipt stays. On a phone a receipt has to pass the preset's
  // dates and also match the search: of 40 loaded, 12 in the period and 3 of those matching, 3 are
  // shown. Until data arrives the list is empty, which lets the code below go on without checks.
  const shown =
    receipts.data?.filter((receipt) => !isMobile || (passes(receipt.date) && receiptMatches(receipt, search))) ?? []
  // `count` limits how many of `shown` are drawn. The thin element holding `end` is rendered after
  // them only while some remain. It has to be given the sifted list, as the slice is taken from
  // that one.
  const { count, isComplete, end } = useGrowing(shown, 30)
  const Receipt = isMobile ? PhoneReceipt : WideReceipt

  // Setting `blank` when the filter is already that same object changes nothing in React, so
  // `dataChanged` is what still marks the receipts as changed in that case. The phone's preset and
  // search are left alone.
  function reset() {
    setFilter(blank)
    void dataChanged('coop-stock-in')
  }

  return (
    <Card>
      {isMobile ? (
        <div className="grid gap-2 border-b p-3">
          <PresetMenu preset={preset} onChange={setPreset} />
          <AppInput
            aria-label="Cari riwayat"
            placeholder="Cari supplier atau nama barang..."
            leftIcon={Search}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </div>
      ) : (
        <div className="grid grid-cols-[2fr_1fr_1fr_auto_auto] items-end gap-2 border-b p-3">
          <AppInput
            label="Supplier"
            placeholder="Nama vendor..."
            value={filter.supplier}
            onChange={({ target }) => setFilter({ ...filter, supplier: target.value })}
          />
          <FieldFrame label="Mulai">
            <DatePicker
              aria-label="Mulai"
              value={filter.startDate}
              onChange={(startDate) => setFilter({ ...filter, startDate })}
            />
          </FieldFrame>
          <FieldFrame label="Selesai">
            <DatePicker
              aria-label="Selesai"
              value={filter.endDate}
              onChange={(endDate) => setFilter({ ...filter, endDate })}
            />
          </FieldFrame>
          <AppButton isLoading={receipts.isLoading} onClick={() => void receipts.refetch()}>
            Filter
          </AppButton>
          <AppButton variant="outline" onClick={reset}>
            Reset
          </AppButton>
        </div>
      )}
      <ListState
        name="Riwayat barang masuk"
        list={{ ...readList(receipts), rows: shown }}
        loading={<Spinner text={isMobile ? 'Memuat riwayat barang masuk...' : 'Loading riwayat...'} />}
        emptyMessage={
          isMobile ? 'Belum ada Riwayat Pembelian Tercatat' : 'Tidak ada riwayat penerimaan barang masuk ditemukan.'
        }
      >
        <ul className="divide-y">
          {shown.slice(0, count).map((receipt) => (
            <Receipt
              key={receipt.id}
              receipt={receipt}
              isOpen={receipt.id === openId}
              onToggle={() => setOpenId(receipt.id === openId ? undefined : receipt.id)}
            />
          ))}
        </ul>
        {!isComplete && <div ref={end} className="h-px" />}
      </ListState>
    </Card>
  )
}

/**
 * Keeps only whether the menu is open; the chosen preset belongs to the tab. Each preset gives a
 * `label` for the closed button and a `menu` text for its entry, while its `passes` is used by the
 * tab.
 */
function PresetMenu({ preset, onChange }: { preset: DatePreset; onChange: (preset: DatePreset) => void }) {
  const [isOpen, setOpen] = useState(false)
  const presets = datePresets()
  return (
    <div className="grid gap-1">
      <AppButton variant="outline" className="justify-between" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {presets[preset].label} <ChevronDown className={clsx(isOpen && 'rotate-180')} aria-hidden />
      </AppButton>
      {isOpen &&
        Object.entries(presets).map(([code, { menu }]) => (
          <AppButton
            key={code}
            variant={code === preset ? 'ecosystemSubtle' : 'ghost'}
            className="justify-start"
            aria-pressed={code === preset}
            onClick={() => {
              // `Object.entries` types its keys as plain strings, hence the cast; the codes come
              // from the presets' own keys.
              onChange(code as DatePreset)
              setOpen(false)
            }}
          >
            {menu}
          </AppButton>
        ))}
    </div>
  )
}
