// Every student's home asks for this list, and for little else of the domain.
import { allPages, getPage } from '@/core/lists'
import { chosen, dayOf, fill, type Raw } from '@/core/records'
import type { ViolationFilter, ViolationRecord } from '@/student-affairs/rules'

/**
 * The same text is the path of the screen in routes.ts, so one can change without the other.
 */
export const violations = '/kesiswaan/pelanggaran'

const blank = { siswa_id: '', poin: 0, keterangan: '', tanggal: '', jenis_pelanggaran: '', status: 'BARU' } as const

/**
 * The raw day is replaced before fill runs, so fill gets what dayOf made of it.
 */
const cleanViolation = (raw: Raw<ViolationRecord>) =>
  fill<ViolationRecord>({ ...raw, tanggal: dayOf(raw.tanggal) }, blank)

export const getPelanggaran = (filter: ViolationFilter = {}) =>
  getPage(violations, { params: chosen(filter), clean: cleanViolation })

/**
 * Each page goes through getPelanggaran, and so through cleanViolation.
 */
export const getPelanggaranOf = (siswa_id: string) => allPages((paging) => getPelanggaran({ siswa_id, ...paging }))
