import { z } from 'zod'

import { Failure } from '@/core/request'

import { studentCardConfigApi } from './api'
import { firstPresetOf, snapshotOf, UNNAMED_DESIGN } from './presets'
import {
  activeKeys,
  buildWorkingCardDesign,
  hasStoredDesign,
  presetsOf,
  type CardConfig,
  type CardPrintLayout,
  type CardTargetMode,
} from './rules'

const needed = (message: string) => z.string(message).min(1, message)
const text = z.string().nullish()

export const cardConfigSchema = z.object({
  school_name: needed('Nama sekolah tidak boleh kosong'),
  school_address: needed('Alamat sekolah tidak boleh kosong'),
  header_text: text,
  subheader_text: text,
  card_title: text,
  back_signature_title: text,
  back_principal_name: text,
  back_principal_nip: text,
})

type Work = { design: CardConfig; mode: CardTargetMode; sheet: CardPrintLayout }

/** The school's record with this design in it. The other people's design stays as it is stored. */
export function recordToSave({ design, mode, sheet }: Work, stored: Partial<CardConfig> | null): CardConfig {
  const name = design.selected_preset || (mode === 'GURU' ? firstPresetOf(mode).name : UNNAMED_DESIGN)
  const snapshot = { ...snapshotOf(design), selected_preset: name }
  const filed = presetsOf(stored)
  // An older record holds the students' design in its own fields alone, which the staff's is about to replace.
  const unfiled = hasStoredDesign(stored, 'SISWA')
    ? snapshotOf(buildWorkingCardDesign({ stored, mode: 'SISWA' }))
    : undefined
  const presets = {
    ...filed,
    ...presetsOf(design),
    [activeKeys.SISWA]: filed[activeKeys.SISWA] ?? unfiled,
    [activeKeys.GURU]: filed[activeKeys.GURU],
    [name]: snapshot,
    [activeKeys[mode]]: snapshot,
  }
  return {
    ...design,
    ...(mode === 'SISWA' && snapshot),
    layout_presets: JSON.stringify(presets),
    print_paper_size: sheet.paperSize,
    print_orientation: sheet.orientation,
    print_margin_top: sheet.marginTop,
    print_margin_bottom: sheet.marginBottom,
    print_margin_left: sheet.marginLeft,
    print_margin_right: sheet.marginRight,
    print_gap_x: sheet.gapX,
    print_gap_y: sheet.gapY,
    print_custom_width: sheet.customWidth,
    print_custom_height: sheet.customHeight,
    print_auto_center_x: sheet.autoCenterX,
    print_auto_center_y: sheet.autoCenterY,
  }
}

/** Reads the record once more: a colleague may have saved the other design since the page was opened. */
export async function saveCardConfig(work: Work) {
  const { error } = cardConfigSchema.safeParse(work.design)
  if (error) throw new Failure(error.issues[0]?.message || 'Input konfigurasi tidak valid')
  return studentCardConfigApi.updateConfig(recordToSave(work, await studentCardConfigApi.getConfig()))
}
