/*
 * Saves a remedial grade, naming the 'nilai' key prefix that the radar and matrix queries share.
 */
import { useWrite } from '@/core/cache'

import { remedialApi } from './api'

export const useSaveRemedial = () =>
  useWrite(remedialApi.submitRemedialSingle, ['nilai'], { done: 'Nilai remedial berhasil disimpan.' })
