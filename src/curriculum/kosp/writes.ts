/*
 * Saves the KOSP document under the key its query starts with.
 */
import { useWrite } from '@/core/cache'

import { kospConfigApi } from './api'

export const useSaveKosp = () =>
  useWrite(kospConfigApi.upsertConfig, ['kosp'], {
    done: 'Dokumen KOSP tersimpan',
    failed: 'Gagal menyimpan dokumen KOSP',
  })
