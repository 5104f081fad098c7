/*
 * Prints the certificate that a student has settled all obligations towards the school, with a
 * table of the clearance posts. Each row pairs a fixed post from `CLEARANCE_POSTS` with the state
 * recorded under its code, so all posts appear in a constant order even when nothing has been
 * recorded. Validity is not worked out from the rows: the caller passes it in, and it decides only
 * whether the not-yet-valid mark is printed.
 */
import { useJenjang } from '@/academic/state'
import type { LetterheadRecord } from '@/print/letterhead/rules'
import { LetterFacts, LetterSheet, LetterTitle, Paragraph } from '@/print/preview/Letter'
import { ruled } from '@/print/preview/PaperTables'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { ColumnHeads, NotYetValid } from './paperParts'
import {
  CLEARANCE_POSTS,
  isCleared,
  longDate,
  studentNumbers,
  withoutInternship,
  type BebasAdministrasiLetter,
} from './rules'

type Props = {
  data: BebasAdministrasiLetter
  tenantInfo: LetterheadRecord
  /** The server has found all five posts cleared. */
  isValid: boolean
}

/**
 * The keys are the column heads, and their order must match the five cells of each row below.
 */
const shares = { No: 6, 'Unit / Pos Verifikasi': 32, Status: 16, 'Petugas Verifikator': 26, Paraf: 16 }

export function BebasAdministrasiSheet({ data, tenantInfo, isValid }: Props) {
  // Affects only the small print under a post's title: for an SMK the detail is printed as it
  // stands, for other schools it first goes through `withoutInternship`.
  const { isJenjangSmk } = useJenjang()
  const { siswa, penandatangan: signer } = data
  // The wording around the table is fixed and does not follow the rows, so an unfinished clearance
  // is told by the mark and by the status cells. The school's name falls back to the signer's
  // record when the letterhead has none.
  return (
    <LetterSheet tenantInfo={tenantInfo} footerText="Platform Kelvora - Administrasi Pelepasan & Kelulusan Siswa">
      <LetterTitle number={data.nomor_surat}>SURAT KETERANGAN BEBAS ADMINISTRASI SEKOLAH</LetterTitle>
      {!isValid && <NotYetValid />}
      <Paragraph>
        Yang bertanda tangan di bawah ini, Kepala Sekolah {tenantInfo.name || signer.nama_sekolah} menerangkan bahwa
        peserta didik :
      </Paragraph>
      <LetterFacts
        rows={[
          ['Nama Lengkap', siswa.nama_siswa, 'font-bold uppercase'],
          ['NIS / NISN', studentNumbers(siswa), 'font-mono'],
          ['Kelas / Rombel', `${siswa.kelas} (Tahun Pelajaran ${siswa.tahun_pelajaran})`, 'font-bold'],
          ['Keperluan', data.keperluan],
        ]}
      />
      <p>Telah menyelesaikan seluruh kewajiban tanggungan administrasi pada pos-pos verifikasi sebagai berikut:</p>
      <table className={`${ruled} text-center leading-snug`} style={{ fontSize: '9.5pt' }}>
        <ColumnHeads shares={shares} />
        <tbody>
          {CLEARANCE_POSTS.map(({ code, title, detail }, place) => {
            // Undefined when there are no clearances at all or none for this post; the officer's
            // cell then shows a dash. Status and tick both ask `isCleared`, so they cannot
            // contradict each other.
            const state = data.pos_clearance?.[code]
            return (
              <tr key={code}>
                <td>{place + 1}</td>
                <td className="text-left">
                  <b>{title}</b>
                  <small className="block">{isJenjangSmk ? detail : withoutInternship(detail)}</small>
                </td>
                <td className="font-bold">{isCleared(state) ? 'LUNAS / BEBAS' : 'BELUM BEBAS'}</td>
                <td className="text-left">
                  {state?.petugas || '-'}
                  {state?.catatan && <small className="block italic">Ket: {state.catatan}</small>}
                </td>
                <td>{isCleared(state) ? '✓' : '-'}</td>
              </tr>
            )
          })}
        </tbody>
      </table>
      <Paragraph isFlush>
        Dengan diterbitkannya surat keterangan ini, maka yang bersangkutan dinyatakan <b>BERSIH DAN BEBAS</b> dari
        seluruh tanggungan fasilitas, sarana, dan keuangan sekolah, serta berhak untuk menerima penyerahan Ijazah Asli,
        Rapor, dan Sertifikat Kelulusan.
      </Paragraph>
      <UniversalDocumentSignatures
        layout="single_kepsek"
        publicToken={data.public_token}
        titimangsaCity={signer.kota}
        titimangsaDate={longDate(data.tanggal_surat)}
        overrideSignerRight={{ personName: signer.nama_kepala_sekolah, nip: signer.nip_kepala_sekolah }}
        spacingHeightMm={20}
      />
    </LetterSheet>
  )
}
