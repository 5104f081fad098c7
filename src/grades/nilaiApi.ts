/*
 * Sends and fetches report grades, club grades and progress figures, and turns loose answers into
 * the types used elsewhere. The `clean` functions settle missing fields and alternative names, so
 * callers need not know which name the server used. Saves and the import go out without such
 * cleaning.
 */
import { getList } from '@/core/lists'
import { textsOf, type Loose } from '@/core/records'
import { apiRequest, downloadFileBlob } from '@/core/request'
import type { EskulKegiatan, EskulMember } from '@/grades/entry/rules'

import { recordIn } from './answers'
import {
  mapSlots,
  scoreOf,
  type ClassPeriod,
  type GradeFillTask,
  type GradeMonitoring,
  type NilaiRapor,
  type NilaiSaveRow,
  type RaporPeriod,
  type SheetKey,
} from './rules'

type RawNilai = Loose<NilaiRapor & NilaiSaveRow & { Siswa: { nama_siswa: string; nis: string } }>

function cleanNilai(raw: RawNilai): NilaiRapor {
  // The order matters: `sumatif_akhir` comes after the five slots to overwrite theirs with a value
  // that may also arrive as `nilai_akhir_sumatif`. An empty name or number becomes a dash through
  // `||`, while `??` lets an empty description stand and moves on only from null or undefined.
  return {
    siswa_id: raw.siswa_id ?? '',
    nama: raw.Siswa?.nama_siswa || '—',
    nis: raw.Siswa?.nis || '—',
    ...mapSlots((slot) => scoreOf(raw[slot])),
    sumatif_akhir: scoreOf(raw.sumatif_akhir ?? raw.nilai_akhir_sumatif),
    nilai_rapor_final: scoreOf(raw.nilai_rapor_final ?? raw.nilai),
    nilai: scoreOf(raw.nilai ?? raw.nilai_rapor_final),
    deskripsi_cp: raw.deskripsi_cp ?? raw.capaian_kompetensi ?? raw.catatan_deskripsi ?? raw.deskripsi ?? '',
    deskripsi: raw.deskripsi ?? raw.deskripsi_cp ?? raw.catatan_deskripsi ?? '',
  }
}

/**
 * An unknown or missing status counts as nothing filled in.
 */
const fillStatusOf = (status: unknown) => (status === 'completed' || status === 'partial' ? status : 'empty')

/**
 * A missing count of graded students is derived from the status: with 32 students, "completed"
 * gives 32 and anything else 0. A count that was sent, even 0, is kept.
 */
function cleanTask(raw: Loose<GradeFillTask>): GradeFillTask {
  const status = fillStatusOf(raw.status)
  const total_siswa = Number(raw.total_siswa) || 0
  return {
    ...textsOf(raw, 'kelas_id', 'mapel_id', 'nama_kelas', 'nama_mapel', 'nama_guru'),
    status,
    total_siswa,
    kkm: scoreOf(raw.kkm),
    siswa_terisi: scoreOf(raw.siswa_terisi) ?? (status === 'completed' ? total_siswa : 0),
  }
}

type EskulSheet = RaporPeriod & { jenis_kegiatan_id: string }
type EskulGrade = { siswa_id: string; predikat: string; keterangan: string | null }

/**
 * Only a literal true marks a later joiner; a missing flag or a 1 does not.
 */
const cleanMember = (raw: Loose<EskulMember & { masuk_kemudian: boolean }>): EskulMember => ({
  ...textsOf(raw, 'siswa_id', 'nama_siswa', 'nis', 'nama_kelas', 'predikat', 'keterangan'),
  joinedLater: raw.masuk_kemudian === true,
})

export const nilaiApi = {
  /** The stored grades of one sheet. */
  getNilai: (params: SheetKey) => getList('/rapor/nilai', { params, clean: cleanNilai }),
  saveSumatifMassal: (data: SheetKey & { scores: NilaiSaveRow[] }) =>
    apiRequest('post', '/rapor/nilai/sumatif-massal', { repeatable: true, data }),
  importExcel: (data: FormData) => apiRequest('post', '/rapor/nilai/import', { data }),
  exportEraporKemendikbudBlob: (params: SheetKey) => downloadFileBlob('/rapor/nilai/export-erapor', { params }),

  getEskulKegiatan: () =>
    getList('/rapor/eskul/kegiatan', {
      // Editing is open unless the answer says false, so a missing `can_edit` permits it.
      clean: (raw: Loose<EskulKegiatan>): EskulKegiatan => ({
        ...textsOf(raw, 'id', 'nama'),
        can_edit: raw.can_edit !== false,
      }),
    }),
  /** A club's members, each with the grade that is stored. */
  getNilaiEskul: (params: EskulSheet) => getList('/rapor/eskul', { params, clean: cleanMember }),
  // `skipped` lists those whose grade was not stored; the success message of `useSaveEskulGrades`
  // names them.
  saveNilaiEskul: (data: EskulSheet & { grades: EskulGrade[] }) =>
    apiRequest<{ skipped?: string[] } | null>('post', '/rapor/eskul', { repeatable: true, data }),

  /** One teacher's classes and subjects: the user's own, unless another is named. */
  getTeacherProgress: (params: RaporPeriod & { guru_id?: string }) =>
    getList('/rapor/progres/guru', { params, place: 'tasks', clean: cleanTask }),
  /** The subjects of one class, each with its teacher. */
  getClassSubjectProgress: (params: ClassPeriod) => getList('/rapor/progres/kelas', { params, clean: cleanTask }),
  getMonitoringProgressGuru: async (params: RaporPeriod): Promise<GradeMonitoring> => {
    const answer = await apiRequest('get', '/rapor/progres/sekolah', { params })
    // `meta` is relied on, while a missing `teachers` becomes an empty list below.
    type Told = Pick<GradeMonitoring, 'meta'> & Partial<GradeMonitoring>
    const { meta, teachers = [] } = recordIn<Told>(answer, 'Data progres nilai tidak ditemukan.')
    // Only each teacher's status and tasks are cleaned; the other fields pass through as they
    // came.
    return {
      meta,
      teachers: teachers.map((one) => ({ ...one, status: fillStatusOf(one.status), tasks: one.tasks.map(cleanTask) })),
    }
  },
}
