/*
 * Adds, changes and deletes the visits of a placement, each through useWrite with the same
 * 'penempatan-pkl' key and its own messages.
 */
import { useWrite } from '@/core/cache'
import { hubinApi, type VisitBody } from '@/internship/api'

/** `id` is the visit's own, or its place in the list where it has none. */
export type VisitKey = { placementId: string; id: string }

/**
 * Only an undefined id adds a visit. The test is not for truthiness, so '0', a first place in the
 * list, still updates.
 */
export const useSaveVisit = () =>
  useWrite(
    ({ placementId, id, visit }: { placementId: string; id?: string; visit: VisitBody }) =>
      id === undefined ? hubinApi.addKunjungan(placementId, visit) : hubinApi.updateKunjungan(placementId, id, visit),
    ['penempatan-pkl'],
    { done: 'Laporan kunjungan berhasil disimpan.', failed: 'Gagal menyimpan kunjungan' },
  )

export const useDeleteVisit = () =>
  useWrite(({ placementId, id }: VisitKey) => hubinApi.deleteKunjungan(placementId, id), ['penempatan-pkl'], {
    done: 'Catatan kunjungan berhasil dihapus.',
    failed: 'Gagal menghapus kunjungan',
  })
