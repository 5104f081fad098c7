/*
 * Supplies the dialogs that ask before a semester is activated or deleted, and joins each to the
 * write that carries it out. Activation builds its text from the row at hand, whereas deletion
 * first reads the semester again and may turn the question into a refusal. The first hook hands
 * out just the function that starts the action, the second all that the row action returns.
 */
import { Facts } from '@/ui/cards/Facts'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { semesterApi } from './api'
import { semesterName, type Semester } from './rules'
import { useActivateSemester, useDeleteSemester } from './writes'

/** There is always a semester at work: it ends when another one begins, so the running one is offered no switch. */
export const useSemesterActivation = () =>
  useRowAction(useActivateSemester(), (semester: Semester) => ({
    title: 'Konfirmasi Aktivasi Semester',
    description: (
      <>
        <p>
          Apakah Anda yakin ingin mengaktifkan semester{' '}
          <strong className="font-semibold text-ink">{semesterName(semester)}</strong>?
        </p>
        <AppAlert variant="info" size="sm">
          Tindakan ini juga akan otomatis mengaktifkan Tahun Pelajaran &quot;{semester.TahunPelajaran?.tahun}&quot; dan
          mensinkronisasi status siswa menjadi AKTIF.
        </AppAlert>
      </>
    ),
    confirmText: 'Aktifkan',
    style: 'success',
    progressLabel: 'Mengaktifkan semester...',
  })).run

/** Only the semester's own record counts what has been filed under it, so that is read first. */
export const useSemesterDeletion = () =>
  useRowAction(useDeleteSemester(), async (row: Semester) => {
    // The year may be absent from this record, in which case the one in the row is shown.
    const { _count, TahunPelajaran } = await semesterApi.detail(row.id)
    // Either count is enough: no sessions but 32 students still blocks the deletion.
    const isBlocked = _count.SesiAbsensi > 0 || _count.Siswa > 0
    // A blocked dialog has no confirm text and explains the reason in place of the question,
    // leaving "Tutup" as its only label.
    return {
      title: 'Konfirmasi Hapus Semester',
      description: (
        <>
          <Facts
            facts={{
              'Tahun Pelajaran': (TahunPelajaran ?? row.TahunPelajaran)?.tahun,
              'Nama Semester': semesterName(row),
              'Sesi Absensi': _count.SesiAbsensi.toLocaleString('id-ID'),
              'Siswa Terdaftar': _count.Siswa.toLocaleString('id-ID'),
            }}
          />
          {isBlocked ? (
            <AppAlert variant="destructive" size="sm">
              Semester ini tidak dapat dihapus karena masih memiliki keterkaitan dengan data Sesi Absensi atau Siswa.
            </AppAlert>
          ) : (
            <p>Apakah Anda yakin ingin menghapus semester ini? Tindakan ini tidak dapat dibatalkan.</p>
          )}
        </>
      ),
      isBlocked,
      confirmText: isBlocked ? undefined : 'Hapus Semester',
      cancelText: 'Tutup',
      progressLabel: 'Menghapus semester...',
    }
  })
