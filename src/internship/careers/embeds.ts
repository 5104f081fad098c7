import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** The career centre's desk. */
export const BkkDashboard: ComponentType = MissingModule

type UkkSertifikatProps = {
  isOpen: boolean
  onClose: () => void
  studentsList?: { id: string; nama_siswa: string }[]
} & Partial<
  Record<
    'siswaId' | 'namaSiswa' | 'nomorSertifikat' | 'kelasId' | 'kelasNama' | 'jurusanId' | 'jurusanNama' | 'tahunAjaran',
    string
  >
>

/** The competency exam's certificate, for one student or a class. */
export const UkkSertifikatModal: ComponentType<UkkSertifikatProps> = MissingDialog

/** Where a head of programme runs the competency exam. */
export const UkkWorkspace: ComponentType = MissingModule
