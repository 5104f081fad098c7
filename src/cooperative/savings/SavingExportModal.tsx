/*
 * Lets the user pick a span of days, then either exports its cash movements as a spreadsheet or
 * loads them for a print preview. A single state tells which of the two is running or whether the
 * preview is open. The loaded recap is held apart from that state, so closing the preview hides it
 * without throwing its data away.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { getCurrentMonth, getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { savingsApi } from './api'
import { exportSavingMutasiRecap, NO_MOVEMENTS } from './cashRecap'
import { SavingMutasiPreviewModal, type Recap } from './SavingMutasiPreviewModal'

/** Asks for the days whose cash movements are to be printed or exported. */
export default function SavingExportModal({ onClose }: { onClose: () => void }) {
  // Starts at the first day of the current month: a month read as 2025-03 gives 2025-03-01.
  const [startDate, setStartDate] = useState(() => `${getCurrentMonth()}-01`)
  const [endDate, setEndDate] = useState(() => getTenantToday())
  // Undefined means idle. Any other value disables the spreadsheet button, so no export starts
  // while a preview is loading or open.
  const [doing, setDoing] = useState<'exporting' | 'loading' | 'previewing'>()
  // It stays when the preview is closed, and so do the preview's signature switches.
  const [recap, setRecap] = useState<Recap>()

  async function exportSheet() {
    setDoing('exporting')
    await exportSavingMutasiRecap('EXCEL', startDate, endDate)
    setDoing(undefined)
  }

  async function preview() {
    setDoing('loading')
    try {
      // The preview shows these same rows; the spreadsheet export gets only the two dates.
      const transactions = await savingsApi.movements(startDate, endDate)
      // The dates are stored with their rows, so the preview's period goes on matching its
      // movements after the pickers change.
      if (transactions.length) setRecap({ transactions, startDate, endDate })
      else toast.error(NO_MOVEMENTS)
      // With no movements it returns to idle. A recap from an earlier, successful load stays in
      // place but closed.
      setDoing(transactions.length ? 'previewing' : undefined)
    } catch (error) {
      // Back to idle after a failed load, so the buttons can be used again with the same dates.
      toast.error(errorText(error, 'Gagal memuat rekap mutasi kas'))
      setDoing(undefined)
    }
  }

  return (
    <Modal title="Rekap Mutasi Kas Koperasi" size="lg" onClose={onClose}>
      <p className="mb-3 text-muted">
        Silakan pilih rentang tanggal transaksi simpanan yang ingin diekspor untuk laporan mutasi kas harian atau
        rekonsiliasi.
      </p>
      <div className="grid gap-3 sm:grid-cols-2">
        <FieldFrame label="Tanggal Mulai" htmlFor="exportStartDate">
          <DatePicker id="exportStartDate" name="exportStartDate" value={startDate} onChange={setStartDate} />
        </FieldFrame>
        <FieldFrame label="Tanggal Selesai" htmlFor="exportEndDate">
          <DatePicker id="exportEndDate" name="exportEndDate" value={endDate} onChange={setEndDate} />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          variant="outline"
          isLoading={doing === 'exporting'}
          disabled={!!doing}
          onClick={() => void exportSheet()}
        >
          Ekspor Excel
        </AppButton>
        <AppButton isLoading={doing === 'exporting' || doing === 'loading'} onClick={() => void preview()}>
          Cetak PDF
        </AppButton>
      </ModalFooter>
      {recap && (
        <SavingMutasiPreviewModal {...recap} isOpen={doing === 'previewing'} onClose={() => setDoing(undefined)} />
      )}
    </Modal>
  )
}
