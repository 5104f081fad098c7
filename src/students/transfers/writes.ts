import { useWrite, type Kind } from '@/core/cache'

import { mutasiApi } from './api'

const changes: Kind[] = ['correspondence-mutasi', 'buku-induk', 'siswa', 'surat-keluar']

export const useIssueKeluar = () =>
  useWrite(mutasiApi.issueKeluar, changes, {
    done: ({ message }) => message || 'Surat mutasi keluar berhasil diterbitkan dan status siswa diperbarui!',
    failed: 'Gagal menerbitkan surat mutasi keluar',
  })

export const useIssueMasuk = () =>
  useWrite(mutasiApi.issueMasuk, changes, {
    done: ({ message }) => message || 'Surat penerimaan siswa pindahan berhasil diterbitkan!',
    failed: 'Gagal menerbitkan surat mutasi masuk',
  })
