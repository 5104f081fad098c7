/*
 * Lays out the portrait assignment letter from one `data` object: letterhead, letter number, the
 * table of interns, the partner's facts and a single signature. Nobody is filtered or sorted here,
 * so whoever builds `data` decides who is sent, and the order of `data.peserta` is the printed
 * order, numbered from 1. A letter without a number prints `DOTTED_NAME` in its place, and one
 * without a date hands the signature block no date.
 */
import { formatTenantDateTime } from '@/core/dates'
import { DOTTED_NAME, PaperTitle } from '@/internship/papers/parts'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import type { SuratTugasPkl } from './rules'

/** The letter that sends one intern, or all of a partner's, to the firm. */
export function SuratTugasSheet({ data }: { data: SuratTugasPkl }) {
  // Only the school's name in the opening sentence is taken from here. The head's name and NIP and
  // the city come from `data.penandatangan`, which may be absent: each is then passed on as
  // undefined and the letter still renders.
  const { tenantInfo } = usePrintHeaderData()
  return (
    <PrintDocumentSheet orientation="portrait">
      <PrintHeader variant="portrait" />
      <div className="grid gap-3 text-[13px]">
        <PaperTitle title="Surat Tugas Praktik Kerja Lapangan">Nomor: {data.nomor_surat ?? DOTTED_NAME}</PaperTitle>
        <p>Kepala {tenantInfo.name} dengan ini menugaskan peserta didik berikut:</p>
        <PaperList
          className="text-[11px]"
          head={['No', 'Nama Siswa', 'NIS', 'Kelas', 'Periode', 'Guru Pembimbing']}
          body={data.peserta.map(({ nama, nis, kelas, periode, pembimbing }, place) => [
            place + 1,
            nama,
            nis,
            kelas,
            periode,
            pembimbing,
          ])}
        />
        <p>untuk melaksanakan Praktik Kerja Lapangan (PKL) di:</p>
        <PaperFacts
          rows={[
            ['Mitra DU/DI', <b key="name">{data.mitra}</b>],
            ['Alamat', data.alamat],
          ]}
        />
        <p className="mb-4 text-justify">
          Selama PKL peserta didik wajib menaati tata tertib sekolah dan tempat praktik, serta mengisi presensi dan
          jurnal kegiatan setiap hari. Demikian surat tugas ini dibuat untuk dilaksanakan dengan penuh tanggung jawab.
        </p>
        <UniversalDocumentSignatures
          layout="single_kepsek"
          publicToken={data.public_token}
          titimangsaCity={data.penandatangan?.kota}
          titimangsaDate={data.tanggal_surat ? formatTenantDateTime(data.tanggal_surat) : undefined}
          signerRight={{
            personName: data.penandatangan?.nama_kepala_sekolah,
            nip: data.penandatangan?.nip_kepala_sekolah,
          }}
        />
      </div>
    </PrintDocumentSheet>
  )
}
