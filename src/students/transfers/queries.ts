import { queryOptions, skipToken } from '@tanstack/react-query'

import { siswaApi } from '@/students/api'

import { mutasiApi } from './api'
import { NO_SCHOOL, unnamedSchool, type KeluarRequest, type MasukRequest, type RegisterFilter } from './rules'

/** They name who signs. */
const signing = ['sekolah', 'struktur', 'guru'] as const

export const mutasiQueries = {
  bukuRegister: (filter: RegisterFilter) =>
    queryOptions({
      queryKey: ['correspondence-mutasi', 'buku-register', filter],
      queryFn: async () =>
        (
          await mutasiApi.getBukuRegister({
            tahun_pelajaran_id: filter.tahunPelajaranId,
            semester_id: filter.semesterId,
            tipe: filter.tipe,
          })
        ).data,
      meta: { shows: ['surat-keluar', 'siswa', ...signing] },
    }),
  /** Read anew for every letter. */
  student: (id?: string) =>
    queryOptions({
      queryKey: ['preview-mutasi-keluar', 'student', id],
      queryFn: id ? () => siswaApi.detail(id) : skipToken,
      staleTime: 0,
    }),
  /** The notes are not printed, so they are no reason for another preview. */
  previewKeluar: (request: KeluarRequest, jenjang: string) =>
    queryOptions({
      queryKey: [
        'preview-mutasi-keluar',
        request.siswa_id,
        request.sekolah_tujuan,
        request.alasan,
        request.tanggal_keluar,
        request.no_rekomendasi_dinas,
      ],
      queryFn: async () => {
        const sekolah_tujuan = request.sekolah_tujuan || NO_SCHOOL
        const { data } = await mutasiApi.previewKeluar({ ...request, sekolah_tujuan })
        return data?.sekolah_tujuan === NO_SCHOOL ? { ...data, sekolah_tujuan: unnamedSchool(jenjang) } : (data ?? null)
      },
      meta: { shows: ['correspondence-mutasi', 'surat-keluar', 'siswa', ...signing] },
    }),
  previewMasuk: (request: MasukRequest) =>
    queryOptions({
      queryKey: ['preview-mutasi-masuk', request],
      queryFn: async () => (await mutasiApi.previewMasuk(request)).data ?? null,
    }),
}
