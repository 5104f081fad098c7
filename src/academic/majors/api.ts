import { fill, recordApi, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'

import type { Jurusan, ProgramKeahlian } from './rules'

export const programKeahlianApi = recordApi<ProgramKeahlian>('/academic/program-keahlian', {
  clean: (raw) => fill(raw, { nama: '', kode: '', singkatan: '', bidang_keahlian: '', _count: { Jurusan: 0 } }),
})

const path = '/academic/jurusan'

const clean = (raw: Raw<Jurusan> & { nama_jurusan?: string; kode_jurusan?: string }) =>
  fill<Jurusan>(
    { ...raw, nama: raw.nama || raw.nama_jurusan, kode: raw.kode || raw.kode_jurusan },
    {
      nama: '',
      kode: '',
      singkatan: '',
      program_keahlian_id: null,
      warna: null,
      logo_url: null,
      durasi_jurusan: 'DEFAULT_SEKOLAH',
      keterangan: '',
      ProgramKeahlian: null,
      _count: { Kelas: 0 },
    },
  )

export const jurusanApi = {
  ...recordApi<Jurusan>(path, { clean }),
  importJurusanFromExcel: (file: File, onProgress?: (percent: number) => void) =>
    uploadFileWithSocket(`${path}/import`, file, onProgress),
  /** Creates programmes and their majors in one go. */
  bulkCreateJurusanWizard: (data: object) => apiRequest('post', `${path}/bulk-wizard`, { data }),
}
