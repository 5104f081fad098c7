/*
 * Wraps the calls that change a meeting in write hooks, so that a component gets a mutation with
 * its messages. Each meeting id is bound when the hook is called, except for deletion, which takes
 * it with the write; self-attendance is the one that hands over an empty key list in place of
 * 'rapat-global'.
 */
import { useWrite } from '@/core/cache'

import { rapatApi } from './api'
import type { AttendanceEntry, RapatPayload, RapatStatus } from './rules'

/**
 * The id is tested for truthiness, so an empty string creates a meeting just as undefined does;
 * the success message follows the same test.
 */
export const useSaveRapat = (id?: string) =>
  useWrite(
    (data: RapatPayload) => (id ? rapatApi.updateRapat(id, data) : rapatApi.createRapat(data)),
    ['rapat-global'],
    { done: id ? 'Rapat berhasil diperbarui' : 'Rapat berhasil dijadwalkan' },
  )

export const useSetRapatStatus = (id: string) =>
  useWrite((status: RapatStatus) => rapatApi.updateRapat(id, { status }), ['rapat-global'], {
    done: 'Status rapat diperbarui',
    failed: 'Gagal memperbarui status rapat',
  })

export const useDeleteRapat = () =>
  useWrite(({ id }: { id: string }) => rapatApi.deleteRapat(id), ['rapat-global'], {
    done: 'Rapat berhasil dihapus',
    failed: 'Gagal menghapus rapat',
  })

export const useRecordAttendance = (id: string) =>
  useWrite((entry: AttendanceEntry) => rapatApi.recordAttendance(id, entry), ['rapat-global'], {
    failed: 'Gagal mencatat kehadiran',
  })

export const useRapatSelfAttend = () => useWrite(rapatApi.selfAttend, [], { failed: 'Gagal mencatat kehadiran' })
