/*
 * Holds the write hooks for homeroom assignments, the decree template and the decree archive. Each
 * one hands useWrite an API call and the names of the data that the write touches, most with the
 * messages to show as well. Whatever changes an assignment names the same three kinds of data,
 * because classes and teachers carry the assignment too.
 */
import { sekolahApi } from '@/academic/api'
import { useWrite } from '@/core/cache'
import {
  assignWaliKelasStruktur,
  copyWaliKelasFromPreviousYear,
  deleteWaliKelasStruktur,
  nonaktifWaliKelasStruktur,
} from '@/dashboards/homeroom/api'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'

import { skArsipApi } from './api'

// Classes name their homeroom teacher, and teachers their class.
const changed = () => ['struktur' as const, 'kelas' as const, 'guru' as const]

/** A teacher whose assignment is moved to another class leads the one before no more. One that is over keeps its end. */
export const useAssignHomeroom = (edited?: { id: string; is_active: boolean; kelas_id: string }) =>
  useWrite(
    async (assignment: Parameters<typeof assignWaliKelasStruktur>[0]) => {
      // The new assignment is made first. If it fails, the throw skips the next line and the
      // teacher keeps the old class. Moving an active assignment from class A to B ends the one
      // for A; saving it again with A ends nothing.
      await assignWaliKelasStruktur(assignment)
      if (edited?.is_active && edited.kelas_id !== assignment.kelas_id) await nonaktifWaliKelasStruktur(edited.id)
    },
    changed(),
    { done: 'Berhasil menyimpan penugasan wali kelas', failed: 'Gagal menyimpan penugasan' },
  )

/** An assignment comes back by being made again. */
export const useReactivateAssignment = (listedYear?: string) =>
  useWrite(
    ({ guru_id, kelas_id, tahun_pelajaran_id }: WaliKelasAssignment) =>
      assignWaliKelasStruktur({
        guru_id,
        kelas_id: kelas_id ?? '',
        tahun_pelajaran_id: tahun_pelajaran_id || listedYear || undefined,
      }),
    changed(),
    { done: 'Penugasan berhasil diaktifkan kembali', failed: 'Gagal mengaktifkan penugasan' },
  )

export const useDeactivateAssignment = () =>
  useWrite(({ id }: WaliKelasAssignment) => nonaktifWaliKelasStruktur(id), changed(), {
    // The server's own message wins, and an empty one gives way to the fixed text.
    done: ({ message }) => message || 'Berhasil menonaktifkan penugasan',
    failed: 'Gagal menonaktifkan',
  })

export const useDeleteAssignment = () =>
  useWrite(({ id }: WaliKelasAssignment) => deleteWaliKelasStruktur(id), changed(), {
    done: ({ message }) => message || 'Penugasan berhasil dihapus',
    failed: 'Gagal menghapus penugasan',
  })

export const useCopyAssignments = () =>
  useWrite(copyWaliKelasFromPreviousYear, changed(), {
    // No text for failure is passed here, unlike in the hooks above.
    done: ({ message }) => message || 'Penugasan berhasil disalin!',
  })

export const useSaveSkTemplate = () => useWrite(sekolahApi.updateSKWaliKelasTemplate, ['sekolah'])

export const useDeleteArsip = () => useWrite(skArsipApi.deleteArsip, ['sk-arsip'])
