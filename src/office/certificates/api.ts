import { getPage } from '@/core/lists'
import { chosen, textsOf, type Loose } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  certificateTitle,
  type CertificateFilter,
  type IssuedCertificate,
  type SuratKeteranganPreviewData,
  type SuratKeteranganRequest,
} from './rules'

const path = '/correspondence/surat-keterangan'

type RawCertificate = Loose<IssuedCertificate & SuratKeteranganPreviewData> &
  Pick<IssuedCertificate, 'id' | 'type'> & { Siswa?: { nama_siswa?: string | null } | null }

/** The letter's fields may stand beside the others, or not all be there. */
function cleanIssued({ surat, ...raw }: RawCertificate): IssuedCertificate {
  const letter = { ...raw, ...surat }
  return {
    ...textsOf(raw, 'id', 'siswa_id', 'keperluan', 'tanggal_surat'),
    type: raw.type,
    surat: {
      ...textsOf(letter, 'nomor_surat', 'tanggal_surat_formatted', 'kota_sekolah', 'klausul_pernyataan'),
      // An empty one belongs to a signed letter.
      public_token: letter.public_token,
      judul_surat: letter.judul_surat || certificateTitle(raw.type),
      penandatangan: textsOf(letter.penandatangan, 'jabatan', 'nama', 'nip'),
      siswa: { ...letter.siswa, nama_siswa: letter.siswa?.nama_siswa ?? raw.Siswa?.nama_siswa ?? '' },
    },
  }
}

export const suratKeteranganApi = {
  preview: (data: SuratKeteranganRequest) =>
    apiRequest<SuratKeteranganPreviewData>('post', `${path}/preview`, { repeatable: true, data }),
  /** The number is that of the preview, which may have been printed already. */
  issue: (data: SuratKeteranganRequest & { nomor_surat: string }) =>
    apiRequest<{ nomor_surat?: string; surat?: SuratKeteranganPreviewData } | null>('post', `${path}/issue`, {
      data,
      proposed: { nomor_surat: data.nomor_surat },
    }),
  getHistory: (filter: CertificateFilter) => getPage(`${path}/history`, { params: chosen(filter), clean: cleanIssued }),
}
