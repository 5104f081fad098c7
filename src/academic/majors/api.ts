/*
 * Reaches the server for programmes and majors. Both get the shared record calls, while majors add
 * the Excel import, the wizard and the logo upload on top. Rows of majors pass through `clean`, so
 * the callers meet one set of field names whichever the server used.
 */
import { fill, recordApi, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'
import { storeFile } from '@/core/uploads'

import type { Jurusan, ProgramKeahlian, WizardRequest } from './rules'

export const programKeahlianApi = recordApi<ProgramKeahlian>('/academic/program-keahlian', {
  clean: (raw) => fill(raw, { nama: '', kode: '', singkatan: '', bidang_keahlian: '', _count: { Jurusan: 0 } }),
  wholeLimit: 100,
})

const path = '/academic/jurusan'

type RawJurusan = Raw<Jurusan> & { nama_jurusan?: string; kode_jurusan?: string; Kelas?: unknown[] }

/**
 * `||` lets an empty `nama` or `kode` fall through to the longer field name as well. The class
 * count offered to `fill` is the length of the row's own `Kelas` list, or 0 without one.
 */
const clean = (raw: RawJurusan) =>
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
      _count: { Kelas: raw.Kelas?.length ?? 0 },
    },
  )

export const jurusanApi = {
  ...recordApi<Jurusan>(path, { clean, wholeLimit: 500 }),
  importJurusanFromExcel: (file: File, onProgress?: (percent: number) => void) =>
    uploadFileWithSocket<object>(`${path}/import`, file, onProgress),
  /** Creates programmes and their majors in one go. */
  bulkCreateJurusanWizard: (data: WizardRequest) => apiRequest('post', `${path}/bulk-wizard`, { data }),
  /** Where the school keeps the picture from now on, if it says so. */
  uploadLogo: (file: File) => storeFile(file, '/upload/file'),
}
