import type { ReactNode } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import type { LetterheadInfo } from '@/print/letterhead/rules'
import { PaperFacts } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { bothNumbers, type Letter, type MutasiKeluarPreview, type MutasiMasukPreview } from './rules'

type Props<Data> = { data: Data; tenantInfo: LetterheadInfo }
type Rows = [ReactNode, ReactNode][]

const longDate = (date?: string | null) =>
  date && Number.isNaN(Date.parse(date)) ? date : formatTenantDateTime(date || null)
const loud = (value?: string | null) => <b className="uppercase">{value || '-'}</b>
const fixed = (value?: string | null) => <span className="font-mono">{value || '-'}</span>
const indented = (label: string) => <span className="pl-4">{label}</span>
const placed = (kelas?: string | null, tingkat?: number | null) => (
  <b>
    {kelas || '-'} (Tingkat {tingkat ?? '-'})
  </b>
)
const recommendation = (label: string, { no_rekomendasi_dinas }: Letter): Rows =>
  no_rekomendasi_dinas ? [[label, fixed(no_rekomendasi_dinas)]] : []

export function MutasiKeluarLetter({ data, tenantInfo }: Props<MutasiKeluarPreview>) {
  const { siswa } = data
  const rows: Rows = [
    ['1. Nama Peserta Didik', loud(siswa.nama_siswa)],
    ['2. NIS / NISN', fixed(bothNumbers(siswa))],
    ['3. Tempat, Tanggal Lahir', [siswa.tempat_lahir, longDate(siswa.tanggal_lahir)].filter(Boolean).join(', ')],
    ['4. Jenis Kelamin', siswa.gender],
    ['5. Kelas / Tingkat Terakhir', placed(siswa.kelas, siswa.tingkat)],
    ['6. Sesuai Permohonan Orang Tua', ' '],
    [indented('a. Nama Orang Tua / Wali'), siswa.nama_orang_tua],
    [indented('b. Pekerjaan'), siswa.pekerjaan_orang_tua],
    [indented('c. Alamat Domisili'), siswa.alamat_orang_tua],
    ['7. Pindah ke Sekolah Tujuan', loud(data.sekolah_tujuan)],
    ['8. Alasan Kepindahan', data.alasan],
    ...recommendation('Surat Rekomendasi Dinas', data),
  ]
  return (
    <LetterSheet title="SURAT KETERANGAN PINDAH SEKOLAH" data={data} tenantInfo={tenantInfo}>
      <p>
        Yang bertanda tangan di bawah ini, Kepala Sekolah {tenantInfo.name || data.penandatangan.nama_sekolah}{' '}
        menerangkan bahwa :
      </p>
      <PaperFacts rows={rows} />
      <p>
        Bersama surat ini kami serahkan Buku Laporan Hasil Belajar (Rapor) peserta didik yang bersangkutan. Surat
        keterangan pindah sekolah ini diberikan kepada yang bersangkutan untuk dipergunakan sebagaimana mestinya.
      </p>
      <i style={{ fontSize: '9pt' }}>
        *Catatan: Setelah peserta didik tersebut diterima secara resmi di sekolah tujuan, lembar konfirmasi tanda terima
        mohon dikirimkan kembali ke sekolah asal.
      </i>
    </LetterSheet>
  )
}

export function MutasiMasukLetter({ data, tenantInfo }: Props<MutasiMasukPreview>) {
  const rows: Rows = [
    ['Nama Peserta Didik', loud(data.siswa.nama_siswa)],
    ['NISN', fixed(data.siswa.nisn)],
    ['Sekolah Asal', data.sekolah_asal],
    ['Ditempatkan Pada Kelas', placed(data.target_kelas, data.tingkat)],
    ...recommendation('Rekomendasi Dinas', data),
  ]
  return (
    <LetterSheet title="SURAT KETERANGAN PENERIMAAN SISWA PINDAHAN" data={data} tenantInfo={tenantInfo}>
      <p>
        Menindaklanjuti permohonan pindah sekolah dari Kepala Sekolah {data.sekolah_asal}, yang bertanda tangan di bawah
        ini Kepala Sekolah {tenantInfo.name || data.penandatangan.nama_sekolah} menerangkan bahwa satuan pendidikan kami
        pada prinsipnya :
      </p>
      <b className="text-center" style={{ fontSize: '12pt' }}>
        -- DAPAT MENERIMA --
      </b>
      <p>Sebagai peserta didik baru pindahan pada satuan pendidikan kami, kepada :</p>
      <PaperFacts rows={rows} />
      <p>
        Penerimaan tersebut didasarkan atas ketersediaan daya tampung rombongan belajar dan pemenuhan syarat
        administratif. Yang bersangkutan dapat segera aktif mengikuti kegiatan pembelajaran setelah seluruh kelengkapan
        berkas resmi (Surat Keterangan Pindah Sekolah asal dan Buku Rapor Asli) telah diserahkan kepada Bagian Tata
        Usaha.
      </p>
      <p>
        Demikian surat keterangan penerimaan ini dibuat dengan sebenar-benarnya untuk dapat dipergunakan sebagaimana
        mestinya.
      </p>
    </LetterSheet>
  )
}

function LetterSheet({ title, data, tenantInfo, children }: Props<Letter> & { title: string; children: ReactNode }) {
  const { kota, nama_kepala_sekolah, nip_kepala_sekolah } = data.penandatangan
  return (
    <PrintDocumentSheet footerText="Platform Kelvora - Administrasi Kesiswaan & Mutasi Siswa">
      <PrintHeader tenantInfo={tenantInfo} />
      <div
        className="grid gap-3 text-justify"
        style={{ fontFamily: "'Book Antiqua', 'Bookman Old Style', 'Times New Roman', serif", fontSize: '10.5pt' }}
      >
        <div className="text-center">
          <h1 className="font-bold underline" style={{ fontSize: '12.5pt' }}>
            {title}
          </h1>
          <p className="font-mono">Nomor : {data.nomor_surat}</p>
        </div>
        {children}
        <UniversalDocumentSignatures
          layout="single_kepsek"
          publicToken={data.public_token}
          titimangsaCity={kota}
          titimangsaDate={longDate(data.tanggal_surat)}
          spacingHeightMm={20}
          signerRight={{ personName: nama_kepala_sekolah, nip: nip_kepala_sekolah }}
        />
      </div>
    </PrintDocumentSheet>
  )
}
