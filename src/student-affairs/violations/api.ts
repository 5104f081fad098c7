// Every student's home asks for this list, and for little else of the domain.
import { allPages, getPage } from '@/core/lists'
import { chosen, dayOf, fill, type Raw } from '@/core/records'
import type { ViolationFilter, ViolationRecord } from '@/student-affairs/rules'

export const violations = '/kesiswaan/pelanggaran'

const blank = { siswa_id: '', poin: 0, keterangan: '', tanggal: '', jenis_pelanggaran: '', status: 'BARU' } as const

const cleanViolation = (raw: Raw<ViolationRecord>) =>
  fill<ViolationRecord>({ ...raw, tanggal: dayOf(raw.tanggal) }, blank)

export const getPelanggaran = (filter: ViolationFilter = {}) =>
  getPage(violations, { params: chosen(filter), clean: cleanViolation })

/** All of one student's. Not every server narrows the list. */
export async function getPelanggaranOf(siswa_id: string) {
  const all = await allPages((paging) => getPelanggaran({ siswa_id, ...paging }))
  return all.filter((record) => record.siswa_id === siswa_id)
}
