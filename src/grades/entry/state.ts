import { useState } from 'react'

import { recall, remember } from '@/core/storage'

import { DEFAULT_KKM, passMarkOf } from './rules'

const CONTEXT = 'kelvora_rapor_nilai_context'

export type NilaiContext = { selectedKelas: string; selectedMapel: string }

/** The sheet that was last open in this tab, perhaps by somebody else. */
export function readRaporNilaiContext(): Partial<NilaiContext> | null {
  try {
    return JSON.parse(sessionStorage.getItem(CONTEXT) ?? 'null')
  } catch {
    return null
  }
}

export function saveRaporNilaiContext(context: NilaiContext) {
  try {
    sessionStorage.setItem(CONTEXT, JSON.stringify(context))
  } catch {
    // The sheet is chosen again next time.
  }
}

/** A subject's pass mark: the school's, until the teacher sets another on this device. The sheet stays with its subject. */
export function usePassMark(mapelId: string, schools?: number | null) {
  const usual = schools ?? DEFAULT_KKM
  const key = `kelvora_kkm_mapel_${mapelId}`
  const [own, setPassMark] = useState(() => Number(recall(key)) || undefined)
  function handleKkmThresholdChange(value: number) {
    const mark = passMarkOf(value, usual)
    setPassMark(mark)
    remember(key, mark)
  }
  return { kkmThreshold: own ?? usual, handleKkmThresholdChange }
}
