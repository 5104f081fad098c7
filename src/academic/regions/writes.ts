/*
 * Saves and deletes regions. Both hooks name `wilayah`, the first part of the region query keys,
 * as the data they change.
 */
import { useWrite } from '@/core/cache'
import type { Payload } from '@/core/records'

import { wilayahApi } from './api'
import type { Wilayah } from './rules'

/** Renames the region with this id, or adds one. */
export const useSaveWilayah = (id?: string) =>
  useWrite((wilayah: Payload<Wilayah>) => wilayahApi.save(id, wilayah), ['wilayah'], {
    done: id ? 'Wilayah berhasil diperbarui' : 'Wilayah berhasil ditambahkan',
  })

/**
 * A whole row may be passed: only its id is used.
 */
export const useDeleteWilayah = () =>
  useWrite(({ id }: { id: string }) => wilayahApi.remove(id), ['wilayah'], {
    done: 'Wilayah berhasil dihapus',
    failed: 'Gagal menghapus wilayah',
  })
