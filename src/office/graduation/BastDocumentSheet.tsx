/*
 * Lays out the handover record of a diploma on letter paper. School, student and signer come from
 * `data`, while the serial number, date and recipient come from the filed handover, the typed one
 * or a blank, in that order. As long as nothing is filed, the sheet carries the not-yet-valid
 * mark. It keeps no state, so a form can feed it anew with every keystroke.
 */
import type { LetterheadRecord } from '@/print/letterhead/rules'
import { LetterFacts, LetterSheet, LetterTitle, Paragraph } from '@/print/preview/Letter'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { NotYetValid } from './paperParts'
import { documentNames, longDate, studentNumbers, type BastPaper, type Handover } from './rules'

/**
 * `typed` counts only while `data.serah_terima` is empty, so a filed record can be shown without
 * it.
 */
type Props = { data: BastPaper; typed?: Handover; tenantInfo: LetterheadRecord }

/**
 * Stands where the serial number or the recipient's name is empty or only spaces.
 */
const DOTS = '.'.repeat(42)
/**
 * Lets the sheet render with neither a filed nor a typed handover; its empty strings keep the
 * `trim()` calls below from meeting undefined.
 */
const blank: Handover = {
  nomor_seri_ijazah: '',
  tanggal_serah_terima: '',
  penerima: { status: '', nama: '', hubungan: '' },
}

/** The record of a diploma's handover: as it was filed, else as it is being typed. */
export function BastDocumentSheet({ data, typed, tenantInfo }: Props) {
  // The officer who hands over is named from `filed` alone, so that signature gets no name before
  // the filing.
  const { siswa, penandatangan: signer, serah_terima: filed } = data
  // One source is taken whole, not merged field by field: beside a filed record no typed value
  // shows.
  const { nomor_seri_ijazah, tanggal_serah_terima, penerima } = filed ?? typed ?? blank
  const documents = documentNames(data.dokumen_diserahkan)
  return (
    <LetterSheet tenantInfo={tenantInfo} footerText="Platform Kelvora - Administrasi Pelepasan & Kelulusan Siswa">
      <LetterTitle number={data.nomor_bast}>Berita Acara Serah Terima Ijazah</LetterTitle>
      {!filed && <NotYetValid />}
      <Paragraph>
        Pada tanggal {longDate(tanggal_serah_terima)}, {tenantInfo.name || signer.nama_sekolah} menyerahkan dokumen
        kelulusan atas nama:
      </Paragraph>
      <LetterFacts
        rows={[
          ['Nama Lengkap', siswa.nama_siswa, 'font-bold uppercase'],
          ['NIS / NISN', studentNumbers(siswa), 'font-mono'],
          ['Kelas / Tahun Pelajaran', [siswa.kelas, siswa.tahun_pelajaran].filter(Boolean).join(' / ')],
          ['No. Seri Ijazah', nomor_seri_ijazah.trim() || DOTS, 'font-bold'],
        ]}
      />
      {documents.length > 0 && (
        <div>
          Dokumen yang diserahkan:
          <ol className="list-decimal pl-12">
            {documents.map((name) => (
              <li key={name}>{name}</li>
            ))}
          </ol>
        </div>
      )}
      <p>Dokumen tersebut diterima dalam keadaan baik dan lengkap oleh:</p>
      <LetterFacts
        rows={[
          ['Nama Penerima', penerima.nama.trim() || DOTS, 'font-bold'],
          ['Hubungan', penerima.hubungan],
          ['NIK', penerima.nik || '-'],
          ['No. HP', penerima.no_hp || '-'],
        ]}
      />
      <UniversalDocumentSignatures
        layout="triangle_2tier"
        publicToken={data.public_token}
        titimangsaCity={signer.kota}
        titimangsaDate={longDate(tanggal_serah_terima)}
        signerLeft={{ roleTitle: 'Yang Menerima,', personName: penerima.nama }}
        signerRight={{ roleTitle: 'Yang Menyerahkan,', personName: filed?.petugas_nama }}
        signerBottom={{
          roleTitle: 'Mengetahui, Kepala Sekolah,',
          personName: signer.nama_kepala_sekolah,
          nip: signer.nip_kepala_sekolah,
        }}
        spacingHeightMm={14}
      />
    </LetterSheet>
  )
}
