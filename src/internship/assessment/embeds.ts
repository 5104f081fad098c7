import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

import type { MitraBody } from './rules'

/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

/** The industry office's desk. */
export const HubinDashboard: ComponentType = MissingModule

type Period = { guruId?: string; tahunPelajaranId?: string; semesterId?: string }

/** Examines interns and grades them. */
export const NilaiPklView: ComponentType<Period> = MissingModule

/** The same, on a supervisor's desk. */
export const PklPenilaianTab: ComponentType<Period> = MissingModule

export const MitraIndustriPage: ComponentType<{ hideLayout?: boolean }> = MissingModule

export const CetakBerkasHubinPage: ComponentType<{ hideLayout?: boolean }> = MissingModule

/** A partner's form. It does not save: `onSubmit` is given the whole record, and a refusal that it throws is shown. */
export const MitraFormModal: ComponentType<{
  isOpen: boolean
  onClose: () => void
  onSubmit: (record: MitraBody) => unknown
  editingMitra?: MitraBody | null
  isPending?: boolean
  isEditKontakOnly?: boolean
}> = MissingDialog

/** Shows one placement's certificate before it is printed. */
export const SertifikatPklPrintModal: ComponentType<{
  isOpen: boolean
  onClose: () => void
  penempatanId: string
  siswa: { id: string; nama_siswa: string; nis?: string; nisn?: string }
}> = MissingDialog
