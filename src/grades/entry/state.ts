import { useState } from 'react'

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

/** A subject's pass mark on this device, for a sheet that stays with its subject. */
export function usePassMark(mapelId: string) {
  const key = `kelvora_kkm_mapel_${mapelId}`
  const [kkmThreshold, setPassMark] = useState(
    () => Number.parseInt(localStorage.getItem(key) ?? '', 10) || DEFAULT_KKM,
  )
  function handleKkmThresholdChange(value: number) {
    const mark = passMarkOf(value)
    setPassMark(mark)
    localStorage.setItem(key, String(mark))
  }
  return { kkmThreshold, handleKkmThresholdChange }
}
