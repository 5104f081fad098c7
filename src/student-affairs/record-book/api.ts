// A student's violations and achievements: every student's home asks for them, and for nothing else of the domain.
import { getPage } from '@/core/lists'
import { chosen, dayOf, fill, type ListFilter, type Raw } from '@/core/records'
import type { AchievementRecord, ViolationRecord } from '@/student-affairs/discipline/rules'

/** What lists of records about students can be narrowed to. */
export type StudentRecordFilter = ListFilter & {
  siswa_id?: string
  kelas_id?: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
  startDate?: string
  endDate?: string
}
export type ViolationFilter = StudentRecordFilter & { status?: string; jenis_pelanggaran?: string }
export type AchievementFilter = StudentRecordFilter & { tingkat_prestasi?: string; kategori?: string }

export const violations = '/kesiswaan/pelanggaran'
export const achievements = '/kesiswaan/prestasi'

const common = { siswa_id: '', poin: 0, keterangan: '', tanggal: '' }

const cleanViolation = (raw: Raw<ViolationRecord>) =>
  fill<ViolationRecord>({ ...raw, tanggal: dayOf(raw.tanggal) }, { ...common, jenis_pelanggaran: '', status: 'BARU' })

const cleanAchievement = (raw: Raw<AchievementRecord>) => fill<AchievementRecord>(raw, { ...common, nama_prestasi: '' })

export const getPelanggaran = (filter: ViolationFilter = {}) =>
  getPage(violations, { params: chosen(filter), clean: cleanViolation })

export const getPrestasiSiswa = (filter: AchievementFilter = {}) =>
  getPage(achievements, { params: chosen(filter), clean: cleanAchievement })
