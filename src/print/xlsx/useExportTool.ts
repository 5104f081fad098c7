import { Download } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import type { ListTool } from '@/ui/data/ListTools'

import { exportToExcel, type ExportColumn } from './export.utils'

type Export<Row> = {
  /** Every row that the list is narrowed to, not only the page on screen. */
  read: () => Promise<Row[]>
  columns: ExportColumn<Row>[]
  fileName: string
  /** The heading above the sheet. */
  title?: string
  done?: string
}

/** The tool that saves a register's list as a spreadsheet, for `ListTools`. */
export function useExportTool<Row>(sheet: Export<Row>): ListTool {
  const { read, columns, fileName, title, done = 'Data berhasil diekspor' } = sheet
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
  return { label: 'Ekspor ke Excel', caption: 'Ekspor', icon: Download, isLoading: isBusy, onClick: () => void save() }
}
