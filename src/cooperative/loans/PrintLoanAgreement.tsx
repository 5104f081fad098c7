/*
 * Prints the loan contract as an A4 paper with three signers: the head of the cooperative, the
 * borrower and the school principal. The dialog calls its child function with the signature
 * settings in shown, and these go on to the signature block. Terms writes the body from the loan's
 * own figures, with Article as the frame of each clause. The date of the agreement is worked out
 * in two places that must stay alike, once for the signers and once for the opening sentence.
 */
import type { ReactNode } from 'react'

import { fileKey } from '@/cooperative/members/rules'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { terbilang } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { formatTenantDateTime } from '@/core/dates'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { borrowerAs, LoanSheet, useCoopName, useSignersOn, type PaperProps } from './paperParts'
import { loanDocumentNumber, monthlyInstallment, type CoopLoan } from './rules'

/** The contract between the cooperative and its borrower. */
export default function PrintLoanAgreement({ loan, onClose }: PaperProps) {
  // The day of the decision dates the contract, or the day of the request if there is no decision
  // date. Terms uses the same fallback, so the date above the signature and the one in the first
  // sentence agree.
  const { ketuaKoperasi, kepsek, placeAndDate } = useSignersOn(loan.decidedAt || loan.createdAt)
  // One number goes onto the sheet and, passed through fileKey, into the name of the PDF, so file
  // and paper can be matched.
  const number = loanDocumentNumber('SPK', loan)
  // The slots left, center and right name the same three places as signerLeft, signerCenter and
  // signerRight below; a change to one set needs the same change in the other. Since shown is
  // spread first, the layout, spacing and signers given after it win over anything of the same
  // name in it. For the principal, the role title is likewise set after the spread and replaces
  // the one from useSignersOn.
  return (
    <CoopPaperDialog
      title="Cetak Surat Perjanjian Pinjaman / Akad Kredit (A4 Portrait)"
      onClose={onClose}
      slots={[
        { slot: 'left', label: 'Ketua Koperasi' },
        { slot: 'center', label: 'Peminjam (Anggota)' },
        { slot: 'right', label: 'Kepala Sekolah', isKepsek: true },
      ]}
      pdf={{
        fileName: `AKAD_PINJAMAN_${fileKey(number)}.pdf`,
        preparing: 'Mempersiapkan PDF Akad Perjanjian Pinjaman...',
        logTag: '[PrintLoanAgreement PDF Error]',
      }}
    >
      {(shown) => (
        <LoanSheet
          className="font-print"
          title="SURAT PERJANJIAN PINJAMAN (AKAD KREDIT)"
          number={number}
          name="Surat Perjanjian Pinjaman (Akad Kredit)"
        >
          <Terms loan={loan} />
          <UniversalDocumentSignatures
            {...shown}
            layout="tri_party_coop"
            spacingHeightMm={16}
            signerLeft={{ ...ketuaKoperasi, headerPrefix: 'PIHAK PERTAMA,' }}
            signerCenter={{ ...borrowerAs('Peminjam (Anggota)', loan.member), headerPrefix: 'PIHAK KEDUA,' }}
            signerRight={{
              ...kepsek,
              headerPrefix: 'MENGETAHUI,',
              roleTitle: 'Kepala Sekolah / Pembina',
              topDate: placeAndDate,
            }}
          />
        </LoanSheet>
      )}
    </CoopPaperDialog>
  )
}

/**
 * The legal text, with the amount, term, rate and monthly instalment filled in from the loan. The
 * instalment is computed by monthlyInstallment rather than read from the schedule. The clauses
 * refer to each other's parties as PIHAK PERTAMA and PIHAK KEDUA, the same words that head the
 * signatures, so these names must change together.
 */
function Terms({ loan }: { loan: CoopLoan }) {
  // The name is repeated in the heading of the first party and in the clauses on payment and
  // sanctions, so all of them follow one source.
  const coop = useCoopName()
  // The member's name and number each print as a dash when empty, which keeps the layout of the
  // contract intact.
  const { amount, duration, interestRate, member } = loan
  return (
    <div className="mb-3 grid gap-2 text-justify leading-normal">
      <p>
        Pada hari ini,{' '}
        <b>{formatTenantDateTime(loan.decidedAt || loan.createdAt, { weekday: 'long', day: '2-digit' })}</b>, telah
        disepakati perjanjian pinjaman dana koperasi simpan pinjam antara pihak-pihak di bawah ini:
      </p>
      <div className="grid grid-cols-[7mm_1fr] gap-y-1.5 pl-4">
        <b>I.</b>
        <div>
          <b className="uppercase">PENGURUS {coop}</b>
          <p>
            Bertindak atas nama {coop}, selaku penyalur fasilitas simpan pinjam, untuk selanjutnya disebut sebagai{' '}
            <b>PIHAK PERTAMA</b>.
          </p>
        </div>
        <b>II.</b>
        <div>
          <b className="uppercase">{member.name || '-'}</b>
          <dl className="grid grid-cols-[24mm_1fr]">
            <dt>No. Anggota</dt>
            <dd>: {member.memberNo || '-'}</dd>
            <dt>Status</dt>
            <dd>: Anggota Koperasi</dd>
          </dl>
          <p>
            Selaku penerima fasilitas pinjaman, untuk selanjutnya disebut sebagai <b>PIHAK KEDUA</b>.
          </p>
        </div>
      </div>
      <p>
        Kedua belah pihak telah bersepakat untuk mengadakan perjanjian pinjaman uang dengan syarat dan ketentuan yang
        diatur dalam pasal-pasal berikut ini:
      </p>
      <Article title="Pasal 1 — JUMLAH PINJAMAN DAN JANGKA WAKTU">
        PIHAK PERTAMA memberikan pinjaman kepada PIHAK KEDUA sebesar <b>{formatRupiahRounded(amount)}</b> (Terbilang:{' '}
        <i>{terbilang(amount)}</i>) dengan jangka waktu <b>{duration} bulan</b>, terhitung sejak tanggal perjanjian ini
        ditandatangani.
      </Article>
      <Article title="Pasal 2 — SUKU BUNGA DAN ANGSURAN">
        PIHAK KEDUA dikenakan jasa bunga koperasi sebesar <b>{interestRate}%</b> flat per bulan dan wajib membayar
        angsuran sebesar <b>{formatRupiahRounded(monthlyInstallment(loan))} / bulan</b> selama {duration} bulan
        berturut-turut.
      </Article>
      <Article title="Pasal 3 — MEKANISME PEMBAYARAN DAN PELUNASAN">
        Setiap angsuran dibayar selambat-lambatnya pada tanggal jatuh tempo setiap bulan, sesuai jadwal pada kartu
        kendali angsuran, melalui Bendahara {coop} atau saluran pembayaran resmi koperasi.
      </Article>
      <Article title="Pasal 4 — SANKSI DAN KETENTUAN KHUSUS">
        Apabila PIHAK KEDUA terlambat atau lalai membayar, PIHAK PERTAMA berhak melakukan penagihan, membatasi sementara
        hak keanggotaan, atau memotong simpanan PIHAK KEDUA, sesuai dengan AD/ART {coop}.
      </Article>
      <p>
        Demikian Surat Perjanjian ini dibuat secara sadar, tanpa paksaan dari pihak mana pun, dan ditandatangani oleh
        para pihak untuk dipergunakan sebagaimana mestinya.
      </p>
    </div>
  )
}

/**
 * The children land inside a paragraph, so pass only text and inline elements such as bold or
 * italic; a block element there would be invalid HTML.
 */
const Article = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className="text-center font-bold uppercase">{title}</h2>
    <p className="indent-8">{children}</p>
  </section>
)
