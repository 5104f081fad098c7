/*
 * Lays out the cover letter that accompanies the grade lists to the education office, as a single
 * page. It keeps no state and fetches no letter: the text comes from the data passed in, and the
 * school's level and majors choose between wordings. Reference block, enclosures and signature are
 * drawn in the order in which they stand on paper.
 */
import { useJenjang } from '@/academic/state'
import type { LetterheadRecord } from '@/print/letterhead/rules'
import { signingCity } from '@/print/pdf/headings'
import { LetterSheet, Paragraph } from '@/print/preview/Letter'
import { PaperList } from '@/print/preview/PaperTables'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { longDate, type DknSuratPengantar } from './rules'
import { teacherSigner } from './teacherSigner'

export function DknSuratPengantarSheet({
  data,
  tenantInfo,
}: {
  data: DknSuratPengantar
  tenantInfo: LetterheadRecord
}) {
  // Two separate switches: isJenjangSmk adds the competency exam to the opening paragraph, while
  // hasMajors adds the programme line and addresses the closing to the branch office instead of
  // the education office.
  const { jenjang, isJenjangSmk, hasMajors } = useJenjang()
  const { pejabat, rekapitulasi } = data
  // The keys serve as labels, and their order here is the order of the rows on paper.
  const references = {
    Nomor: <b>{data.nomor_surat}</b>,
    Sifat: 'Penting / Resmi',
    Lampiran: data.lampiran,
    Perihal: <b>{data.perihal}</b>,
  }
  // Kept apart from the table because this cell may hold two lines; schools without majors get the
  // title alone.
  const gradeList = (
    <>
      <b>Daftar Kolektif Nilai (DKN) Asli</b>
      {hasMajors && <small className="block">Program Keahlian: {data.program_keahlian}</small>}
    </>
  )
  // Place and date stand at the top right, so the signature block is told not to show them, or
  // they would appear twice. The page count is fixed at 1 of 1 and does not follow the length of
  // the text. The third enclosure takes its figures from the recapitulation: 120 students with 118
  // passes print as 'Total: 120 Siswa (Lulus: 118)'. The note is left out altogether when empty,
  // and the principal is the one signer passed on.
  return (
    <LetterSheet
      tenantInfo={tenantInfo}
      footerText="Surat Pengantar Dinas Penyerahan Berkas Kelulusan & DKN"
      pageNumber={1}
      totalPages={1}
    >
      <div className="flex items-start justify-between gap-6">
        <table>
          <tbody>
            {Object.entries(references).map(([label, value]) => (
              <tr key={label} className="align-top">
                <td>{label}</td>
                <td className="px-2">:</td>
                <td>{value}</td>
              </tr>
            ))}
          </tbody>
        </table>
        <p className="shrink-0">
          {signingCity(pejabat)}, {longDate(data.tanggal_surat)}
        </p>
      </div>
      <div>
        <p>Kepada Yth.</p>
        <p className="font-bold">{data.tujuan_dinas}</p>
        <p>{data.alamat_dinas}</p>
      </div>
      <Paragraph>
        Dengan hormat, sehubungan telah diselesaikannya seluruh rangkaian proses pembelajaran, Asesmen Akhir Jenjang,
        {isJenjangSmk && ' Uji Kompetensi Keahlian (UKK),'} serta Rapat Pleno Penetapan Kelulusan Peserta Didik{' '}
        {jenjang} Tahun Pelajaran <b>{data.tahun_pelajaran}</b>, bersama surat ini kami sampaikan berkas laporan
        kelulusan dan dokumen <b>Daftar Kolektif Nilai (DKN)</b> untuk diverifikasi dan dijadikan dasar penerbitan
        Ijazah.
      </Paragraph>
      <p className="font-bold">Adapun rincian berkas yang kami lampirkan adalah sebagai berikut:</p>
      <PaperList
        className="[&_td:nth-child(3)]:whitespace-nowrap"
        head={['No.', 'Jenis Dokumen / Berkas', 'Jumlah', 'Keterangan']}
        body={[
          ['1', gradeList, '2 Rangkap', 'Asli Cap Basah & Legalitas'],
          [
            '2',
            <b key="minutes">Berita Acara Rapat Kelulusan Satuan Pendidikan</b>,
            '1 Berkas',
            'Dilengkapi Daftar Hadir Dewan Guru',
          ],
          [
            '3',
            <b key="totals">Rekapitulasi Daya Tampung & Kelulusan</b>,
            '1 Lembar',
            `Total: ${rekapitulasi.total_siswa} Siswa (Lulus: ${rekapitulasi.total_lulus})`,
          ],
        ]}
      />
      {data.catatan_pengantar && (
        <p className="border-l-2 border-black pl-3 italic">Catatan Tambahan: {data.catatan_pengantar}</p>
      )}
      <Paragraph>
        Demikian surat pengantar ini kami sampaikan. Atas perhatian, bimbingan, dan kerja sama yang baik dari Bapak/Ibu
        Kepala {hasMajors ? 'Cabang Dinas Pendidikan Wilayah' : 'Dinas Pendidikan'}, kami ucapkan terima kasih.
      </Paragraph>
      <UniversalDocumentSignatures
        layout="single_kepsek"
        publicToken={data.public_token}
        showTitimangsa={false}
        overrideSignerRight={teacherSigner('Kepala Sekolah,', pejabat.kepala_sekolah)}
        spacingHeightMm={18}
      />
    </LetterSheet>
  )
}
