/*
 * Reads the remedial radar and a student's semester matrix, and submits single remedial grades.
 * Radar rows go through `cleanRow` on their way to the queries; the matrix is only given its
 * declared type here.
 */
import { getList } from '@/core/lists'
import { chosen, fill, getRecord, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { RaporPeriod } from '@/grades/rules'

import type { GradeMatrix, RemedialRadarRow, RemedialSingleInput, RemedialStatus } from './rules'

/**
 * The defaults of a row. 'completed' keeps a row without a status out of the remedial count, and a
 * null grade is displayed as '-', where 0 would look like a real score.
 */
const cleanRow = (raw: Raw<RemedialRadarRow>) =>
  fill<RemedialRadarRow>(raw, {
    status: 'completed',
    siswa_id: '',
    nama_siswa: '',
    nis: '',
    kelas_id: '',
    nama_kelas: '',
    mapel_id: '',
    nama_mapel: '',
    nama_guru: '',
    nilai_saat_ini: null,
    kkm: 75,
    catatan_remedial: '',
    tahun_pelajaran_id: '',
    semester_id: '',
  })

/** With a class, all of its subjects; without, the sheets that the user teaches. Without a period, the running one. */
export type RadarFilter = Partial<RaporPeriod> & { kelas_id?: string; status?: RemedialStatus }

export const remedialApi = {
  getRemedialRadar: (filter: RadarFilter) => getList('/rapor/remedial', { params: chosen(filter), clean: cleanRow }),
  submitRemedialSingle: (data: RemedialSingleInput) =>
    apiRequest('post', '/rapor/remedial', { repeatable: true, data }),
  getMultiSemesterMatrix: (siswa_id: string) => getRecord<GradeMatrix>('/rapor/matriks', { params: { siswa_id } }),
}
