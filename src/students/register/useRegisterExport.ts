/*
 * Offers the Excel export as a tool of the list: it fetches the students, has registerWorkbook lay
 * them out and saves the file. The whole chain is one write, whose pending state drives the button
 * and whose failure text covers each step.
 */
import { Download } from 'lucide-react'
import toast from 'react-hot-toast'

import { useJurusanOptions } from '@/academic/majors/queries'
import { useWrite } from '@/core/cache'
import { toastWarning } from '@/core/toasts'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'
import { getSiswaForExport } from '@/students/api'
import type { ListTool } from '@/ui/data/ListTools'

import { registerWorkbook } from './sheets'

/** Saves everybody of the chosen class or major, whatever else the list is narrowed to. */
export function useRegisterExport(filter: { kelas_id: string; jurusan_id: string }): ListTool {
  const majors = useJurusanOptions()
  async function save() {
    const students = await getSiswaForExport(filter)
    // Returns normally instead of throwing, so an empty result gives a warning, no file and no
    // failure message.
    if (!students.length) return void toastWarning('Tidak ada data untuk diekspor.')
    // Without a match major stays undefined, and the workbook's heading then names the whole
    // school.
    const major = majors.rawList.find(({ id }) => id === filter.jurusan_id)
    const { sheets, fileName, active, former } = registerWorkbook(students, major?.nama)
    await saveWorkbook(sheets, fileName)
    toast.success(`✅ Berhasil! ${active} siswa aktif + ${former} alumni diekspor.`)
  }
  const { mutate, isPending } = useWrite(save, [], { failed: 'Gagal mengekspor data.' })
  return {
    label: 'Ekspor ke Excel',
    caption: 'Ekspor',
    icon: Download,
    isLoading: isPending,
    onClick: () => mutate(undefined),
  }
}
