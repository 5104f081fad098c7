// Every student's home asks for this list, and for little else of the domain.
import { getPage } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'
import type { AchievementFilter, AchievementRecord } from '@/student-affairs/rules'

export const achievements = '/kesiswaan/prestasi'

const blank = { siswa_id: '', poin: 0, keterangan: '', tanggal: '', nama_prestasi: '' }

export const getPrestasiSiswa = (filter: AchievementFilter = {}) =>
  getPage(achievements, { params: chosen(filter), clean: (raw: Raw<AchievementRecord>) => fill(raw, blank) })
