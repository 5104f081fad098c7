/*
 * Sets one certificate as a letter: title and number, opening words with the school's name, the
 * student's facts, the clauses, the closing sentence and the principal's signature. It asks for
 * nothing and keeps no state; the certificate comes in `data`, and `tenantInfo` supplies the
 * letterhead and the school's name.
 */
import { letterheadDefaults, type LetterheadRecord } from '@/print/letterhead/rules'
import { LetterFacts, LetterSheet, LetterTitle, Paragraph } from '@/print/preview/Letter'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import type { SuratKeteranganPreviewData } from './rules'

/**
 * `data` has the same type as the letter kept with an issued certificate, so a preview and an
 * issued letter both fit.
 */
type Props = { data: SuratKeteranganPreviewData; tenantInfo: LetterheadRecord }

/**
 * The clauses arrive as one string and are cut at empty lines: 'A\n\nB' gives two paragraphs,
 * while a single line break stays inside its clause. Only the NISN is given a dash here when it is
 * null or empty.
 */
export function SuratKeteranganPrintSheet({ data, tenantInfo }: Props) {
  const { siswa, penandatangan } = data
  return (
    <LetterSheet
      tenantInfo={tenantInfo}
      points={11}
      footerText="Platform Kelvora - Layanan Persuratan & Tata Usaha Sekolah"
    >
      <LetterTitle number={data.nomor_surat}>{data.judul_surat}</LetterTitle>
      <Paragraph>
        Yang bertanda tangan di bawah ini, Kepala Sekolah {tenantInfo.name || letterheadDefaults.name} menerangkan
        dengan sesungguhnya bahwa :
      </Paragraph>
      <LetterFacts
        rows={[
          ['Nama Lengkap', siswa.nama_siswa, 'font-bold uppercase'],
          ['Nomor Induk Siswa (NIS)', siswa.nis, 'font-mono'],
          ['NISN', siswa.nisn || '-', 'font-mono'],
          ['Tempat, Tanggal Lahir', siswa.ttl],
          ['Jenis Kelamin', siswa.jenis_kelamin],
          ['Tingkat / Kelas', siswa.kelas, 'font-bold'],
          ['Nama Orang Tua / Wali', siswa.nama_ortu],
          ['Pekerjaan Orang Tua', siswa.pekerjaan_ortu],
          ['Alamat Tempat Tinggal', siswa.alamat],
        ]}
      />
      {data.klausul_pernyataan.split('\n\n').map((clause, place) => (
        <Paragraph key={place}>{clause}</Paragraph>
      ))}
      <Paragraph>
        Demikian surat keterangan ini kami buat dengan sebenarnya, agar dapat dipergunakan sebagaimana mestinya.
      </Paragraph>
      <UniversalDocumentSignatures
        layout="single_kepsek"
        publicToken={data.public_token}
        titimangsaCity={data.kota_sekolah}
        titimangsaDate={data.tanggal_surat_formatted}
        overrideSignerRight={{
          roleTitle: penandatangan.jabatan,
          personName: penandatangan.nama,
          nip: penandatangan.nip,
        }}
        spacingHeightMm={20}
      />
    </LetterSheet>
  )
}
