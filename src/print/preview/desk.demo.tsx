/*
 * Shows the print desk with sample documents in three uses: a letter in a dialog with switches, a
 * long table followed by the letter in a second dialog, and a landscape sheet within the page. One
 * state says which dialog is open. The sheets of the letter and the table name no orientation, so
 * they take the desk's, while the landscape sheet names its own.
 */
import { useState } from 'react'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { AppButton } from '@/ui/controls/AppButton'

import { PrintDocumentSheet } from './PrintDocumentSheet'
import { UniversalDocumentModal, UniversalDocumentTab } from './UniversalDocument'

/**
 * Each label is also the key of its table row, so no two may be alike.
 */
const student = [
  ['Nama', 'Raden Ajeng Kartika Sari Dewi Pramesti'],
  ['NIS / NISN', '232411136 / 0081117340'],
  ['Tempat, tanggal lahir', 'Karangsari, 14 Februari 2009'],
  ['Kelas', 'XII Teknik Kendaraan Ringan Otomotif 2'],
]

/**
 * Stands in both dialogs. In the first, the switches turn the sheet and show or hide the logos of
 * its letterhead; the second has no switches, so there it stays portrait.
 */
const Letter = () => (
  <PrintDocumentSheet footerText="Layanan Persuratan Tata Usaha" pageNumber={1} totalPages={1}>
    <PrintHeader />
    <div className="grid gap-4 text-justify" style={{ fontSize: '11.5pt' }}>
      <div className="text-center">
        <h3 className="font-bold underline">SURAT KETERANGAN SISWA AKTIF</h3>
        <p>Nomor: 421.5/118/TU/VIII/2026</p>
      </div>
      <p>Yang bertanda tangan di bawah ini menerangkan bahwa:</p>
      <table className="ml-8">
        <tbody>
          {student.map(([label, value]) => (
            <tr key={label}>
              <td className="w-44 align-top">{label}</td>
              <td>: {value}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <p>
        adalah benar siswa yang aktif mengikuti kegiatan belajar mengajar di sekolah kami sampai surat ini dibuat. Surat
        keterangan ini diberikan untuk keperluan pengajuan beasiswa.
      </p>
      <UniversalDocumentSignatures layout="single_kepsek" spacingHeightMm={20} />
    </div>
  </PrintDocumentSheet>
)

/**
 * The days start again after 28: the 29th entry, with i = 28, falls on 1 Agustus. The amounts rise
 * by 25.000 from Rp 75.000 to Rp 1.650.000 and never repeat, which lets them serve as the rows'
 * keys. Within a row the four values must differ as well, since each is the key of its cell.
 */
const rows = Array.from({ length: 64 }, (_, i) => ({
  tanggal: `${(i % 28) + 1} Agustus 2026`,
  anggota: ['Eka Yulianti', 'Muḥammad Rizky Ramadhan', 'Siti Nur Azizah binti Abdul Rahman'][i % 3],
  jumlah: `Rp ${((i + 3) * 25_000).toLocaleString('id-ID')}`,
}))

/** Longer than its paper. */
const Recap = () => (
  <PrintDocumentSheet>
    <PrintHeader documentTitle="Rekap Mutasi Kas Koperasi" academicYear="Tahun Pelajaran 2026/2027" />
    <table className="mb-8 w-full border-collapse">
      <thead>
        <tr className="bg-sunken">
          {['No', 'Tanggal', 'Anggota', 'Jumlah'].map((title) => (
            <th key={title} className="border border-black px-2 py-1 text-left">
              {title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row, i) => (
          <tr key={row.jumlah}>
            {[i + 1, row.tanggal, row.anggota, row.jumlah].map((value) => (
              <td key={value} className="border border-black px-2 py-1 last:text-right">
                {value}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
    <UniversalDocumentSignatures
      layout="triangle_2tier"
      fontFamilyClass="font-sans"
      spacingHeightMm={16}
      verifierLabel="Diperiksa & Disetujui,"
      makerLabel="Disiapkan Oleh,"
      notesOrApprovalLabel="Mengetahui / Menyetujui,"
      signerLeft={{ roleTitle: 'Ketua Koperasi', personName: 'Drs. H. Bambang Sutrisno, M.M.', nip: 'No. Anggota: 12' }}
      signerRight={{ roleTitle: 'Bendahara Koperasi', personName: 'Nur Hasanah, S.Pd.' }}
      signerBottom={{ roleTitle: 'Kepala Sekolah' }}
    />
  </PrintDocumentSheet>
)

export default function DeskDemo() {
  // Undefined means that both dialogs are closed. One value for the two keeps them from being open
  // together.
  const [open, setOpen] = useState<'letter' | 'recap'>()
  // Serves both dialogs, since at most one can be open.
  const close = () => setOpen(undefined)
  return (
    <div className="grid gap-4">
      <div className="flex gap-2">
        <AppButton onClick={() => setOpen('letter')}>Buka Surat</AppButton>
        <AppButton variant="outline" onClick={() => setOpen('recap')}>
          Buka Rekap Panjang
        </AppButton>
      </div>
      <UniversalDocumentModal
        isOpen={open === 'letter'}
        onClose={close}
        title="Surat Keterangan Siswa Aktif"
        subtitle="Raden Ajeng Kartika Sari Dewi Pramesti · XII TKRO 2"
        allowOrientationToggle
        allowLogoToggles
      >
        <Letter />
      </UniversalDocumentModal>
      <UniversalDocumentModal isOpen={open === 'recap'} onClose={close} title="Rekap Mutasi Kas">
        <Recap />
        <Letter />
      </UniversalDocumentModal>
      <UniversalDocumentTab title="Jadwal Piket Guru" subtitle="Di dalam halaman" orientation="landscape">
        <PrintDocumentSheet orientation="landscape" pageNumber={2} totalPages={5}>
          <PrintHeader variant="landscape" documentTitle="Jadwal Piket Guru" />
        </PrintDocumentSheet>
      </UniversalDocumentTab>
    </div>
  )
}
