import { writeParagraph, writeRows } from '@/print/pdf/letter'
import type { DrawDocument } from '@/print/pdf/request'
import { text } from '@/print/pdf/writer'

/** A certificate about a student, with the same words as the sheet from which it was issued. */
export const drawCertificate: DrawDocument = (doc, { certificate, sekolah, tenantInfo }, y, width) => {
  if (!certificate) return y
  const { siswa, judul_surat, nomor_surat, klausul_pernyataan } = certificate
  text(doc, judul_surat.toUpperCase(), width / 2, y + 8, { size: 12, bold: true, align: 'center' })
  text(doc, `Nomor : ${nomor_surat}`, width / 2, y + 13, { align: 'center' })
  const school = tenantInfo?.name || sekolah?.nama || 'Sekolah'
  y = writeParagraph(
    doc,
    `Yang bertanda tangan di bawah ini, Kepala Sekolah ${school} menerangkan dengan sesungguhnya bahwa :`,
    y + 22,
  )
  y = writeRows(
    doc,
    [
      ['Nama Lengkap', siswa.nama_siswa.toUpperCase(), true],
      ['Nomor Induk Siswa (NIS)', siswa.nis],
      ['NISN', siswa.nisn || '-'],
      ['Tempat, Tanggal Lahir', siswa.ttl],
      ['Jenis Kelamin', siswa.jenis_kelamin],
      ['Tingkat / Kelas', siswa.kelas, true],
      ['Nama Orang Tua / Wali', siswa.nama_ortu],
      ['Pekerjaan Orang Tua', siswa.pekerjaan_ortu],
      ['Alamat Tempat Tinggal', siswa.alamat],
    ],
    y + 2,
    [20, 65, 68],
  )
  const closing =
    'Demikian surat keterangan ini kami buat dengan sebenarnya, agar dapat dipergunakan sebagaimana mestinya.'
  for (const clause of [...klausul_pernyataan.split('\n\n'), closing]) y = writeParagraph(doc, clause, y + 3)
  return y + 6
}
