import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

import type { PerangkatAjar } from './rules'

/** Teaching documents, with their review. */
export const PerangkatAjarView: ComponentType = MissingModule

type Reader = {
  isOpen: boolean
  onClose: () => void
  perangkatId?: string | null
  mapelId?: string | null
  mapelNama?: string
  kelasNama?: string
  tingkat?: number
  fase?: string | null
  /** Takes the material into the lesson's journal. */
  onOpenJurnal?: (material: { judul_materi: string; deskripsi?: string }) => void
}

/** Shows a lesson's material. */
export const BahanAjarReaderModal: ComponentType<Reader> = MissingDialog

type Studio = Pick<Reader, 'isOpen' | 'onClose' | 'perangkatId' | 'mapelId' | 'mapelNama' | 'tingkat' | 'fase'> & {
  perangkatJudul?: string
  guruId?: string
}

/** Where a teacher writes a module. */
export const ModulAjarStudioModal: ComponentType<Studio> = MissingDialog

/** Approves a document or sends it back. */
export const PerangkatAjarReviewModal: ComponentType<
  Pick<Reader, 'isOpen' | 'onClose'> & { perangkat: PerangkatAjar }
> = MissingDialog

type Rollover = Pick<Reader, 'isOpen' | 'onClose'> & { targetTahunPelajaranId: string; onSuccess?: () => void }

/** Copies documents of an earlier school year. */
export const PerangkatAjarRolloverModal: ComponentType<Rollover> = MissingDialog
