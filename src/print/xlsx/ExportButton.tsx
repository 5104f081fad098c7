import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { AppButton } from '@/ui/controls/AppButton'

import { exportToExcel, type ExportColumn } from './export.utils'

type Props<Row> = {
  /** Every row that the list is narrowed to, not only the page on screen. */
  read: () => Promise<Row[]>
  columns: ExportColumn<Row>[]
  fileName: string
  /** The heading above the sheet. */
  title?: string
  done?: string
}

/** Saves a register's list as a spreadsheet. */
export function ExportButton<Row>({ read, columns, fileName, title, done = 'Data berhasil diekspor' }: Props<Row>) {
  const [isBusy, setBusy] = useState(false)
  async function save() {
    setBusy(true)
    try {
      const rows = await read()
      if (!rows.length) return void toastWarning('Tidak ada data untuk diekspor.')
      await exportToExcel(rows, columns, fileName, title)
      toast.success(done)
    } catch (error) {
      toast.error(errorText(error, 'Gagal mengekspor data'))
    } finally {
      setBusy(false)
    }
  }
  return (
    <AppButton variant="outline" aria-label="Ekspor ke Excel" isLoading={isBusy} onClick={() => void save()}>
      {!isBusy && <Download aria-hidden />} <span className="max-sm:hidden">Ekspor</span>
    </AppButton>
  )
}
