import { formatTanggalIndonesia } from '@/core/dates'

import type { SupervisiRecord } from './rules'

/** A visit in words, the same on screen and in its minutes. */
export const visitFacts = (visit: SupervisiRecord) => ({
  'A. Pelaksanaan': {
    'Guru Terobservasi': visit.Guru?.nama_guru,
    'Supervisor / Penilai': visit.Supervisor?.nama_guru,
    'Mata Pelajaran': visit.mapel,
    Kelas: visit.kelas,
    Waktu: `${formatTanggalIndonesia(visit.tanggal)}, jam ke-${visit.jam_ke}`,
  },
  'B. Evaluasi Diri Pra-Observasi': {
    'Target Pembelajaran': visit.target_pembelajaran,
    'Tingkat Kesiapan': visit.nilai_self,
    'Catatan Guru': visit.catatan_self,
  },
  'C. Hasil Observasi': { 'Nilai (0-100)': visit.nilai, 'Catatan & Umpan Balik': visit.catatan },
})
