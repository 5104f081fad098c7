import { runBatch } from '@/core/bulk'
import { useWrite } from '@/core/cache'
import { kesiswaanApi, type NewViolation } from '@/student-affairs/discipline/api'

export const useSaveViolation = (id?: string) =>
  useWrite(
    (record: NewViolation): Promise<unknown> =>
      id ? kesiswaanApi.updatePelanggaran(id, record) : kesiswaanApi.createPelanggaran(record),
    ['violation'],
    { done: 'Catatan pelanggaran berhasil disimpan' },
  )

export const useDeleteViolation = () =>
  useWrite(({ id }: { id: string }) => kesiswaanApi.deletePelanggaran(id), ['violation'], {
    done: 'Catatan pelanggaran berhasil dihapus',
    failed: 'Gagal menghapus catatan pelanggaran',
  })

/** The same violation for several students. Tells for whom it was stored, and for whom not. */
export const useRecordViolations = () =>
  useWrite(
    ({ students, ...violation }: Omit<NewViolation, 'siswa_id'> & { students: string[] }) =>
      runBatch(students, (siswa_id) => kesiswaanApi.createPelanggaran({ ...violation, siswa_id })),
    ['violation'],
  )
