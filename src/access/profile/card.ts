import { queryOptions } from '@tanstack/react-query'

import type { SchoolProfile } from '@/academic/rules'
import { studentCardConfigApi } from '@/attendance/records/api'
import { DEFAULT_STAFF_CARD_CONFIG, DEFAULT_STUDENT_CARD_CONFIG, type CardConfig } from '@/attendance/records/rules'
import { saveFile } from '@/core/files'

export const cardDesignQuery = () =>
  queryOptions({ queryKey: ['student-card-config'], queryFn: studentCardConfigApi.getConfig, staleTime: 600_000 })

/** The staff's design is kept inside the students' one. */
function staffDesign(stored: Partial<CardConfig> | null): Partial<CardConfig> {
  try {
    return JSON.parse(stored?.layout_presets || '{}').guru_active_config ?? {}
  } catch {
    return {}
  }
}

/** How the school's card looks. Where it has designed none, the usual one with the school's own names. */
export function designOf(stored: Partial<CardConfig> | null, isSiswa: boolean, school: SchoolProfile = {}): CardConfig {
  const usual = isSiswa ? DEFAULT_STUDENT_CARD_CONFIG : DEFAULT_STAFF_CARD_CONFIG
  const own = {
    school_name: school.nama ?? '',
    school_address: school.alamat ?? '',
    back_principal_name: school.kepala_sekolah ?? '',
    back_principal_nip: school.nip_kepala ? `NIP. ${school.nip_kepala}` : '',
  }
  return { ...usual, ...own, ...(isSiswa ? stored : staffDesign(stored)) }
}

export type CardSide = 'front' | 'back'

export const cardFileName = (name: string, side: CardSide) =>
  `Kartu_Identitas_${name.replace(/\s+/g, '_')}_${side === 'front' ? 'Depan' : 'Belakang'}`

type Download = { format: 'png' | 'pdf'; fileName: string; isVertical: boolean }

/** Saves the card that is on screen as a picture, or as a page of the card's own size. */
export async function downloadCard(card: HTMLElement, { format, fileName, isVertical }: Download) {
  if (format === 'png') {
    const { snapdom } = await import('@zumer/snapdom')
    const picture = await snapdom(card, { backgroundColor: 'transparent', placeholders: false })
    return saveFile(await picture.toBlob({ type: 'png', scale: 3, dpr: 1 }), `${fileName}.png`)
  }
  const { captureSheets } = await import('@/print/capture/captureSheets')
  const paper = isVertical ? { width: 54, height: 85.6 } : { width: 85.6, height: 54 }
  const { blob } = await captureSheets(card, { sheets: [card], paper, scale: 3, quality: 0.95, tall: 'shrink' })
  return saveFile(blob, `${fileName}.pdf`)
}
