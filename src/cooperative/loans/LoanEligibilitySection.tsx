/*
 * Sets a member's savings figures beside the board's decision on the same loan. Everything comes
 * from the `loan` prop: `savingsRatio` turns it into a percentage and a band, and the right-hand
 * card picks its content by status, so that a PENDING loan gets `Pending` and any other status
 * gets `Decided`. Nothing is written here; the decision and both ways out to related records are
 * callbacks of the parent. The whole block is left out of print.
 */
import { BookOpen, UserRound } from 'lucide-react'

import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { Badge } from '@/ui/feedback/Badge'

import { savingsRatio, type CoopLoan } from './rules'

type Props = {
  /**
   * `false` stands for a reader without the right to decide, so a caller can write `may &&
   * handler`; `Pending` then explains whose decision is awaited instead of offering buttons.
   */
  loan: CoopLoan
  /** Given to those who may decide. */
  onChangeStatus: false | ((status: 'APPROVED' | 'REJECTED') => void)
  onOpenSavingsPassbook: () => void
  onOpenMemberProfile: () => void
}

/**
 * The keys have to match the bands that `savingsRatio` returns, since they are looked up directly
 * and a band without an entry would leave its badge without a variant.
 */
const bands = { Aman: 'green', Sedang: 'amber', Tinggi: 'red' } as const
const card = 'card grid content-start gap-3 px-gutter py-3 lg:p-4'

/** A request beside the member's savings, and the board's decision on it. */
export function LoanEligibilitySection({ loan, onChangeStatus, onOpenSavingsPassbook, onOpenMemberProfile }: Props) {
  // The default covers only an absent total, which then shows as zero. The other two may be absent
  // as well: no history counts as `0 Kali`, and the breakdown is left out whether it is missing or
  // empty. The `!!` before its length matters there, because React would print a bare 0.
  const { totalSavings = 0, loanHistory, savingsBreakdown } = loan.member
  const { percent, band } = savingsRatio(loan)
  return (
    <div className="grid gap-2 lg:grid-cols-[2fr_1fr] lg:gap-3 print:hidden">
      <section className={card}>
        <div>
          <h3 className="font-semibold">Analisis Kelayakan & Simpanan Anggota</h3>
          <p className="text-sm text-muted">
            Penilaian jaminan saldo simpanan internal koperasi untuk meminimalkan risiko kredit
          </p>
        </div>
        <div className="grid gap-2 sm:grid-cols-3">
          <DetailRow label="Total Simpanan" value={formatRupiahRounded(totalSavings)} />
          <DetailRow
            label="Rasio Simpanan vs Pinjaman"
            value={
              <>
                {percent}% <Badge variant={bands[band]}>{band}</Badge>
              </>
            }
          />
          <DetailRow label="Riwayat Pinjaman Lain" value={`${loanHistory?.length ?? 0} Kali`} />
        </div>
        {!!savingsBreakdown?.length && (
          <div className="flex flex-wrap gap-1.5">
            <h4 className="w-full text-sm font-medium">Rincian Saldo Simpanan</h4>
            {savingsBreakdown.map(({ categoryName, amount }) => (
              <Badge key={categoryName} className="text-sm">
                {categoryName}: {formatRupiahRounded(amount)}
              </Badge>
            ))}
          </div>
        )}
      </section>
      <section className={card}>
        <h3 className="font-semibold">Keputusan Pengurus</h3>
        {loan.status === 'PENDING' ? <Pending onChangeStatus={onChangeStatus} /> : <Decided loan={loan} />}
        <div className="flex flex-wrap gap-2 border-t pt-3 *:grow">
          <h4 className="w-full text-sm font-medium">Navigasi Terkait</h4>
          <AppButton variant="outline" size="sm" onClick={onOpenSavingsPassbook}>
            <BookOpen aria-hidden /> Buku Tabungan
          </AppButton>
          <AppButton variant="outline" size="sm" onClick={onOpenMemberProfile}>
            <UserRound aria-hidden /> Profil Anggota
          </AppButton>
        </div>
      </section>
    </div>
  )
}

/**
 * Passes on only the chosen status; any confirmation or reason has to be dealt with behind the
 * callback.
 */
function Pending({ onChangeStatus }: Pick<Props, 'onChangeStatus'>) {
  if (!onChangeStatus) return <p className="text-sm text-muted">Pengajuan ini menunggu keputusan ketua koperasi.</p>
  return (
    <>
      <p className="text-sm text-muted">
        Harap tinjau kemampuan bayar anggota berdasarkan data kelayakan di samping sebelum menyetujui pengajuan ini.
      </p>
      <DecisionButtons
        refuse={{ label: 'Tolak Pengajuan', onClick: () => onChangeStatus('REJECTED') }}
        approve={{ label: 'Setujui Pengajuan', onClick: () => onChangeStatus('APPROVED') }}
      />
    </>
  )
}

/**
 * Read with a fallback: a status without an entry, such as PAID, comes out as LUNAS. PENDING would
 * too, which is why the section must keep it away from `Decided`.
 */
const decisions: Record<string, string> = { APPROVED: 'DISETUJUI', REJECTED: 'DITOLAK' }

/**
 * The reason needs both the REJECTED status and a text that is not empty, so a leftover reason on
 * a loan of another status stays hidden.
 */
const Decided = ({ loan: { status, rejectionReason } }: { loan: CoopLoan }) => (
  <>
    <p className="text-sm text-muted">Pengajuan ini telah diputuskan dengan status final: {status}.</p>
    <DetailRow
      label="Status Keputusan"
      value={decisions[status] ?? 'LUNAS'}
      valueClassName={status === 'REJECTED' ? 'text-danger-ink' : ''}
    />
    {status === 'REJECTED' && rejectionReason && <DetailRow label="Alasan Penolakan Resmi:" value={rejectionReason} />}
  </>
)
