/*
 * Wraps the curriculum API's writes in hooks built on useWrite. Each hook names the cache key of
 * the data it changes, kurikulum-struktur for structure rows and clones or kurikulum-standards for
 * the standards, and most add the messages to show.
 */
import { runBatch } from '@/core/bulk'
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'

import type { StrukturKurikulum, StandardReference } from './rules'

export const useSaveStruktur = () =>
  useWrite(kurikulumApi.upsertStruktur, ['kurikulum-struktur'], { done: 'Alokasi JP berhasil disimpan' })

/** One request for each row. Answers which of them failed, and why. */
export const useSaveManyStruktur = () =>
  useWrite((rows: Payload<StrukturKurikulum>[]) => runBatch(rows, kurikulumApi.upsertStruktur), ['kurikulum-struktur'])

export const useDeleteStruktur = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.deleteStruktur(id), ['kurikulum-struktur'], {
    done: 'Pemetaan berhasil dihapus',
    failed: 'Gagal menghapus pemetaan',
  })

/**
 * The text shown on success depends on the reply: its own message comes first, and the fixed
 * sentence serves when that is missing or empty.
 */
export const useCloneStruktur = () =>
  useWrite(kurikulumApi.cloneStruktur, ['kurikulum-struktur'], {
    done: ({ message }) => message || 'Struktur kurikulum berhasil disalin',
  })

/**
 * The id given to the hook, not the row, chooses between updating and creating.
 */
export const useSaveStandard = (id?: string) =>
  useWrite(
    (row: Payload<StandardReference>) =>
      id ? kurikulumApi.updateStandardReference(id, row) : kurikulumApi.createStandardReference(row),
    ['kurikulum-standards'],
    { done: 'Standar JP berhasil disimpan' },
  )

export const useDeleteStandard = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.deleteStandardReference(id), ['kurikulum-standards'], {
    done: 'Standar JP berhasil dihapus',
    failed: 'Gagal menghapus standar JP',
  })
