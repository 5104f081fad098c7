/*
 * Turns letters into PDF files, for the office to open and for the public to save. Both paths
 * print through `printRegisteredLetter`; a public letter is first reshaped into the register's
 * form. Opening reports its own outcome, while downloading lets a failure reach the caller.
 */
import toast from 'react-hot-toast'

import { openFile, saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { printRegisteredLetter } from '@/documents/embeds'
import type { PublicSuratKeluar, SuratKeluarRecord } from '@/office/rules'

/** To be called within the click, which alone may open a tab. */
export function openSuratKeluarPdf(letter: SuratKeluarRecord) {
  // Reusing this id makes the later message replace the loading one, which would otherwise stay on
  // screen.
  const id = toast.loading('Menyiapkan dokumen PDF...')
  // The promise is handed over unawaited, so that `openFile` still runs within the click.
  openFile(printRegisteredLetter(letter), `${letter.judul || 'Surat'}.pdf`).then(
    () => toast.success('Surat berhasil dibuka!', { id }),
    (error: unknown) => {
      logger.error('Failed to generate PDF:', error)
      toast.error('Gagal memuat dokumen surat', { id })
    },
  )
}

/** A public letter is a summons to parents, unless it says otherwise. */
export const isSummons = ({ kategori_surat }: PublicSuratKeluar) => (kategori_surat ?? 'Panggilan') === 'Panggilan'

export async function downloadPublicSuratPdf(letter: PublicSuratKeluar) {
  const { siswa, pemanggilan, penandatangan, sekolah, tenantInfo, strukturList } = letter
  // The token comes from the page's address: `/surat/abc` gives `abc`. Called from another route,
  // this would put that route's last segment on the letter.
  const file = await printRegisteredLetter(
    {
      nomor_surat: letter.nomor_surat,
      judul: letter.judul ?? '',
      tujuan_surat: letter.tujuan_surat ?? '',
      tanggal_surat: letter.tanggal_surat ?? '',
      kategori_surat: letter.kategori_surat ?? 'Panggilan',
      isi_ringkas: pemanggilan?.alasan ?? letter.isi_ringkas ?? '',
      pemanggilan,
      penandatangan,
      dokumen: letter.dokumen,
      public_token: location.pathname.split('/').at(-1),
      // The server opens a link only for a letter that is signed.
      status: 'DIKIRIM',
      siswa_id: siswa?.id ?? undefined,
      Siswa: {
        id: siswa?.id,
        nama_siswa: siswa?.nama,
        nis: siswa?.nis,
        Kelas: { id: siswa?.kelas_id, nama_kelas: siswa?.kelas },
      },
    },
    { sekolah, tenantInfo, strukturList: strukturList ?? [] },
  )
  // Runs of whitespace become one underscore: "Surat Panggilan Ani" is saved as
  // `Surat_Panggilan_Ani.pdf`.
  const name = isSummons(letter) ? `Surat Panggilan ${siswa?.nama || 'Siswa'}` : letter.judul || 'Surat'
  await saveFile(file, `${name.replace(/\s+/g, '_')}.pdf`)
}
