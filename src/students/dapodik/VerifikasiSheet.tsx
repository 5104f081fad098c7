/*
 * Lays out one landscape page of the sheet on which class teachers check differing student data
 * against documents. The page object, worked out beforehand, says what goes on it: the full
 * heading or a one-line continuation, the student table or a closing statement, and whether
 * signatures follow. A page with a rombel belongs to one class; without it the page is a mixed
 * one, and the table names the classes in rows of their own. The input carries the school, the
 * texts and the signers.
 */
import clsx from 'clsx'
import { Fragment, memo } from 'react'

import { levelBefore } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import type { SignerBlock } from '@/print/signers/rules'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { named, type PaperSchool } from './paper'
import {
  nameInDapodik,
  nikOf,
  otherDifferences,
  SHEET_AUDIENCE,
  SHEET_TITLE,
  supportingPapers,
  type DapodikComparisonRow,
  type VerifikasiSheetPage,
} from './rules'

/** The rows that pass the workbench's filters, and what these are called. */
export type SheetChoice = {
  /**
   * Here the filtered rows serve just for the total in the heading of a mixed page; the printed
   * lines come from the page.
   */
  students: DapodikComparisonRow[]
  activeFilterLabel?: string
  activeRombel?: string
  /**
   * The bare grade without the word Kelas, which Opening puts back: 7 prints as Kelas 7, and an
   * empty or absent grade as Semua Tingkat.
   */
  activeTingkat?: string
  npsn: string
}

export type VerifikasiSheetInput = SheetChoice &
  PaperSchool &
  Record<'documentNumber' | 'titimangsaCity' | 'titimangsaDate', string> & {
    /**
     * includeKepsekTier chooses the signature layout, two tiers when true and the dual one when
     * false. kepsek is passed on in both cases, so its block must be present either way.
     */
    signers: Record<'operatorDapodik' | 'waliKelas' | 'kepsek', SignerBlock> & { includeKepsekTier: boolean }
  }

type Props = { page: VerifikasiSheetPage; input: VerifikasiSheetInput }

/**
 * An empty title falls back to a standard one for each signer. On a class page the teacher's title
 * is built from rombel and outranks the typed one, so a single set of signers can serve the pages
 * of several classes: 7A prints Wali Kelas 7A, and 7B prints Wali Kelas 7B. The typed title counts
 * on mixed pages. The caller supplies number and total, since a page does not know its place in
 * the document.
 */
export function VerifikasiSheet({ page, input, number, total }: Props & { number: number; total: number }) {
  const { rombel } = page
  const { operatorDapodik, waliKelas, kepsek, includeKepsekTier } = input.signers
  // The fallback also reaches the head's standard title, so a school without a name gives Kepala
  // Sekolah.
  const school = input.sekolah.nama || 'Sekolah'
  return (
    <PrintDocumentSheet
      orientation="landscape"
      className="px-10 py-5 leading-tight"
      style={{ fontSize: 10 }}
      pageNumber={number}
      totalPages={total}
      footerText={`Lembar Verifikasi ${rombel ? `Rombel ${rombel}` : 'Selisih Data Siswa'} — ${school} (NPSN: ${input.npsn || '-'})`}
    >
      {page.isOpening ? (
        <Opening page={page} input={input} />
      ) : (
        <p className="mb-2 flex justify-between border-b border-black pb-1 font-bold uppercase">
          <span>
            Lanjutan Lembar Verifikasi {rombel ? `Kelas ${rombel}` : 'Data Siswa'} — {school}
          </span>
          <span>
            Halaman {number} dari {total}
          </span>
        </p>
      )}
      {page.isSignaturesOnly ? (
        <div className="mb-6 border border-black p-3 leading-normal" style={{ fontSize: 12 }}>
          <h2 className="font-bold uppercase">Rekapitulasi Verifikasi & Penyerahan Berkas</h2>
          Telah dilaksanakan pemeriksaan dan pencocokan silang data peserta didik pada rombongan belajar{' '}
          <b>{rombel || input.activeRombel || 'seluruh rombel'}</b>. Seluruh berkas pendukung fisik dan perbaikan data
          pada lembar ini diserahkan kepada tim Operator Pendataan Dapodik / Tata Usaha untuk dimutakhirkan ke dalam
          sistem Dapodik Kemendikbudristek dan database sekolah.
        </div>
      ) : (
        <Students page={page} />
      )}
      {page.hasSignatures && (
        // Smaller than on a letter, so that both tiers stand below ten students.
        <div className="mt-1" style={{ zoom: page.isSignaturesOnly ? 1 : 0.75 }}>
          <UniversalDocumentSignatures
            layout={includeKepsekTier ? 'triangle_2tier' : 'dual_custom'}
            titimangsaCity={input.titimangsaCity}
            titimangsaDate={input.titimangsaDate}
            notesOrApprovalLabel="Mengetahui / Mengesahkan,"
            spacingHeightMm={14}
            signerLeft={named({
              ...operatorDapodik,
              roleTitle: operatorDapodik.roleTitle || 'Petugas Pendataan /\nOperator Dapodik,',
            })}
            signerRight={named({
              ...waliKelas,
              roleTitle: rombel ? `Wali Kelas ${rombel},` : waliKelas.roleTitle || 'Wali Kelas,',
            })}
            signerCenter={named({ ...kepsek, roleTitle: kepsek.roleTitle || `Kepala ${school}` })}
          />
        </div>
      )}
    </PrintDocumentSheet>
  )
}

/**
 * Draws the full heading with the letterhead, the facts about the choice and the instructions. It
 * is rendered just for pages marked isOpening, which leaves more room for students on the pages
 * that continue.
 */
function Opening({ page: { rombel, lines }, input }: Props) {
  // The certificate to collect is that of the level before the school's own. Anything other than
  // SMP falls to the primary school certificate.
  const ijazah = levelBefore(useJenjang().jenjang) === 'SMP' ? 'Ijazah SMP/MTs' : 'Ijazah SD/MI'
  // The keys are the printed labels and their order is the printed order. On a class page the
  // count is the classSize carried by its first line, for example Siswa di Kelas Ini: 12 Siswa,
  // and not the number of lines on the page. A mixed page gives the number of filtered students.
  const facts = {
    'Kategori Selisih:': input.activeFilterLabel,
    'Rombongan Belajar:': rombel || input.activeRombel || 'Semua Rombel (Gabungan)',
    'Tingkat:': input.activeTingkat ? `Kelas ${input.activeTingkat}` : 'Semua Tingkat',
    [rombel ? 'Siswa di Kelas Ini:' : 'Total Siswa Terfilter:']:
      `${rombel ? lines[0]?.classSize : input.students.length} Siswa`,
    'Tanggal Tarik/Cetak:': input.titimangsaDate,
  }
  return (
    <>
      <PrintHeader variant="landscape" className="mb-1" style={{ zoom: 0.8 }} />
      <div className="text-center">
        <h1 className="font-bold" style={{ fontSize: 13 }}>
          {SHEET_TITLE}
        </h1>
        <p className="font-bold">{rombel ? `ROMBONGAN BELAJAR: ${rombel}` : SHEET_AUDIENCE}</p>
        <i>Nomor: {input.documentNumber}</i>
      </div>
      <p className="mt-1 flex justify-between gap-3 border border-black px-2 py-0.5">
        {Object.entries(facts).map(([label, value]) => (
          <span key={label}>
            <b>{label}</b> {value}
          </span>
        ))}
      </p>
      <p className="mb-1 border border-t-0 border-black px-2 py-0.5" style={{ fontSize: 9 }}>
        <b>Petunjuk Pengisian Wali Kelas:</b> 1. Cocokkan identitas siswa di bawah ini dengan dokumen autentik siswa. 2.
        Berikan centang <b>[✔]</b> pada kolom berkas pendukung fisik yang telah dikumpulkan dan di-upload ke sistem (
        {ijazah}, Kartu Keluarga, KTP Siswa/Ortu, NISN, Akta Kelahiran). 3. Tuliskan perbaikan data yang sah pada kolom
        Catatan Validasi dan bubuhkan paraf pengesahan.
      </p>
    </>
  )
}

/**
 * Name and hint of the documents to tick off, used for both the head and the boxes so that they
 * line up. The table's spans suppose five of them: the head spans 5, and the class row spans 12,
 * which is 1 + 1 + 2 + 1 + 5 + 1 + 1. Another document would need both spans raised.
 */
const papers = Object.entries(supportingPapers)

/**
 * Takes the page without the input, so memo can skip the table while texts or signers are edited,
 * provided the page object stays the same. On a mixed page a class row is drawn where rombel
 * differs from the line before: 7A, 7A, 7B gives one above the first line and one above the third.
 * The first line has no predecessor, so a class that runs on from the previous page is named
 * again. Lines must arrive grouped by rombel, or a class gets several headings.
 */
const Students = memo(function Students({ page: { lines, rombel: ownClass } }: Pick<Props, 'page'>) {
  return (
    <table className={clsx(ruled, 'leading-[1.1]')} style={{ fontSize: 9 }}>
      <thead>
        <tr>
          <th rowSpan={2} className="w-7">
            No
          </th>
          <th rowSpan={2} className="w-72">
            NISN & NIK
          </th>
          <th colSpan={2}>Perbandingan Nama Siswa</th>
          <th rowSpan={2} className="w-18">
            Rombel / Kelas
          </th>
          <th colSpan={5}>Ceklis Berkas Autentik (Upload / Fisik)</th>
          <th rowSpan={2} className="w-36">
            Catatan Validasi / Nama Benar Sesuai Berkas
          </th>
          <th rowSpan={2} className="w-12">
            Paraf
          </th>
        </tr>
        <tr>
          <th>Nama di Dapodik (Port 5774)</th>
          <th>Nama di Kelvora (Sekolah)</th>
          {papers.map(([name, hint]) => (
            <th key={name} title={hint} className="w-9">
              {name}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {lines.map(({ row, rombel, number, classSize }, place) => (
          <Fragment key={row.id}>
            {!ownClass && rombel !== lines[place - 1]?.rombel && (
              <tr>
                <td colSpan={12} style={{ background: '#e2e8f0' }}>
                  ROMBONGAN BELAJAR DAPODIK: <b className="uppercase">{rombel}</b>
                  <span className="float-right">{classSize} Siswa Perlu Verifikasi</span>
                </td>
              </tr>
            )}
            <tr className="h-5.5">
              <td className="text-center">{number}</td>
              <td>
                <b className="font-mono">{row.nisn || '-'}</b> NIK: {nikOf(row)}
                {otherDifferences(row) && (
                  <i className="block" style={{ fontSize: 8 }}>
                    *{otherDifferences(row)}
                  </i>
                )}
              </td>
              <td className="font-bold">{nameInDapodik(row)}</td>
              <td>{row.kelvoraRaw?.nama_siswa || '-'}</td>
              <td className="text-center">{rombel}</td>
              {papers.map(([name]) => (
                <td key={name} aria-label={name}>
                  <div className="mx-auto size-2.5 border border-black" />
                </td>
              ))}
              <td aria-label="Catatan" />
              <td aria-label="Paraf" />
            </tr>
          </Fragment>
        ))}
      </tbody>
    </table>
  )
})
