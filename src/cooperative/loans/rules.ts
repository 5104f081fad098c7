import type { MemberKind } from '@/cooperative/members/rules'
import { percentOf } from '@/core/percent'
import { getTenantToday } from '@/core/time'

export type LoanStatus = 'PENDING' | 'APPROVED' | 'REJECTED' | 'PAID'

export type CoopLoanInstallment = {
  id: string
  amount: number
  dueDate: string
  paidDate?: string | null
  status: 'UNPAID' | 'PAID'
}

export type Borrower = {
  id?: string
  name?: string
  memberNo?: string
  type?: string | null
  siswaId?: string | null
  guruId?: string | null
  totalSavings?: number
  /** The member's other loans. */
  loanHistory?: unknown[]
  savingsBreakdown?: { categoryName: string; amount: number }[]
}

export type CoopLoan = {
  id: string
  memberId?: string
  member: Borrower
  amount: number
  /** Principal and interest. */
  totalAmount: number
  /** Flat, in percent a month. */
  interestRate: number
  /** In months. */
  duration: number
  status: LoanStatus
  rejectionReason?: string | null
  createdAt: string
  /** When it was approved, and so paid out, or refused. */
  decidedAt?: string | null
  /** By due date. For a request it is what an approval would make of it. */
  installments: CoopLoanInstallment[]
}

/** The banner's texts, worded by the server. */
export type LoanMetrics = { [Text in `card${1 | 2 | 3}${'Title' | 'Val' | 'Sub'}`]?: string } & {
  isOverdue?: boolean
  hasApprovedLoans?: boolean
}

export type NumberedInstallment = CoopLoanInstallment & { no: number }

/** An instalment's number is its place by due date, wherever a sorted or paged list shows it. */
export const scheduleOf = ({ installments }: Pick<CoopLoan, 'installments'>): NumberedInstallment[] =>
  installments
    .toSorted((a, b) => Date.parse(a.dueDate) - Date.parse(b.dueDate))
    .map((installment, place) => ({ ...installment, no: place + 1 }))

export const nextInstallment = (loan: CoopLoan) => scheduleOf(loan).find(({ status }) => status === 'UNPAID')

/** Only then has money been paid out, so only then are there papers and payments. */
export const isDisbursed = ({ status }: Pick<CoopLoan, 'status'>) => status === 'APPROVED' || status === 'PAID'

const dayOf = (date: string) =>
  date.length === 10 || Number.isNaN(Date.parse(date)) ? date : getTenantToday(new Date(date))

export function isOverdue(loan: CoopLoan, today = getTenantToday()) {
  const next = loan.status === 'APPROVED' && nextInstallment(loan)
  return !!next && dayOf(next.dueDate) < today
}

/** What is to be paid now: the next instalment, and those behind it that are due as well. */
export const billedInstallments = (loan: Pick<CoopLoan, 'installments'>, today = getTenantToday()) =>
  scheduleOf(loan)
    .filter(({ status }) => status === 'UNPAID')
    .filter(({ dueDate }, place) => !place || dayOf(dueDate) <= today)

export type RequestObstacle = 'noMember' | 'inactive' | 'overdue' | 'waiting'

/** Why somebody cannot ask for a loan now. */
export function requestObstacle(member: { status: string } | null, loans: CoopLoan[]): RequestObstacle | undefined {
  if (!member) return 'noMember'
  if (member.status !== 'ACTIVE') return 'inactive'
  if (loans.some((loan) => isOverdue(loan))) return 'overdue'
  return loans.some(({ status }) => status === 'PENDING') ? 'waiting' : undefined
}

export type BookYear = { startDate: string; endDate?: string }

/** Whatever is still open belongs to every fiscal year; the rest to those in which it was asked for or repaid. */
export function belongsTo({ status, createdAt, installments }: CoopLoan, { startDate, endDate }: BookYear) {
  if (status === 'PENDING' || status === 'APPROVED') return true
  const last = installments.findLast(({ paidDate }) => paidDate)?.paidDate ?? createdAt
  return (!endDate || dayOf(createdAt) <= endDate.slice(0, 10)) && dayOf(last) >= startDate.slice(0, 10)
}

export function progressOf({ installments, duration }: CoopLoan) {
  const paid = installments.filter(({ status }) => status === 'PAID').length
  const total = installments.length || duration
  return { paid, total, percent: percentOf(paid, total) }
}

export function remainingBalanceOf({ installments, totalAmount, status }: CoopLoan) {
  if (!installments.length) return status === 'PAID' ? 0 : totalAmount
  return installments.reduce((rest, one) => rest + (one.status === 'PAID' ? 0 : one.amount), 0)
}

export function borrowerKind({ siswaId, guruId, type }: Borrower): MemberKind {
  const code = (type ?? '').toUpperCase()
  if (siswaId || ['STUDENT', 'SISWA'].includes(code)) return 'Siswa'
  return guruId || ['TEACHER', 'STAFF'].includes(code) ? 'Guru' : 'Umum'
}

/** How much of a loan the member's savings cover. It advises the board and blocks nothing. */
export function savingsRatio({ member, amount }: CoopLoan) {
  const percent = member.totalSavings && amount ? Math.round((member.totalSavings * 100) / amount) : 0
  if (percent >= 100) return { percent, band: 'Aman' } as const
  return { percent, band: percent >= 50 ? 'Sedang' : 'Tinggi' } as const
}

export function installmentLabel({ status }: CoopLoanInstallment, loan: CoopLoan) {
  if (status === 'PAID') return 'Lunas'
  return loan.status === 'PENDING' ? 'Simulasi' : 'Belum Lunas'
}

type Terms = Pick<CoopLoan, 'amount' | 'interestRate' | 'duration'>

export const totalToRepay = ({ amount, interestRate, duration }: Terms) =>
  Math.round(amount + (amount * interestRate * duration) / 100)

/** What the agreement names as due each month. */
export function monthlyInstallment(loan: Terms & Partial<Pick<CoopLoan, 'installments' | 'totalAmount'>>) {
  const { installments, totalAmount, amount, interestRate } = loan
  const months = loan.duration || 1
  if (installments?.[0]) return Math.round(installments[0].amount)
  return Math.round(totalAmount ? totalAmount / months : amount / months + (amount * interestRate) / 100)
}

/** The fee of 1.5 % is kept back when a loan is paid out. */
export function disbursementOf(amount: number) {
  const fee = Math.round((amount * 15) / 1000)
  return { fee, net: amount - fee }
}

const yearOf = (date?: string | null) => (date ? dayOf(date) : getTenantToday()).slice(0, 4)
const loanKey = ({ id }: CoopLoan) => id.slice(0, 8).toUpperCase()

export const loanDocumentNumber = (prefix: 'KKP' | 'SPK' | 'KPT', loan: CoopLoan) =>
  `${prefix}/${loanKey(loan)}/${yearOf(loan.createdAt)}`

export const repaymentSlipNumber = (loan: CoopLoan, { no, paidDate }: NumberedInstallment) =>
  `BSR/${loanKey(loan)}/${no}/${yearOf(paidDate)}`

export const PRESET_REJECTION_REASONS = [
  {
    id: 'capacity',
    title: 'Kapasitas Pembayaran Melebihi Batas',
    description: 'Rasio cicilan bulanan melebihi batas kemampuan atau potongan gaji (take-home pay).',
  },
  {
    id: 'savings',
    title: 'Saldo Simpanan Tidak Mencukupi',
    description: 'Total simpanan belum memenuhi rasio minimal jaminan kredit sesuai AD/ART koperasi.',
  },
  {
    id: 'tenure',
    title: 'Masa Keanggotaan Belum Memenuhi Syarat',
    description: 'Masa aktif keanggotaan pemohon belum mencapai batas waktu minimal pengajuan kredit.',
  },
  {
    id: 'docs',
    title: 'Dokumen / Berkas Persyaratan Tidak Lengkap',
    description: 'Surat permohonan, slip penghasilan, atau dokumen pendukung lain belum lengkap.',
  },
  {
    id: 'history',
    title: 'Riwayat Kolektibilitas Kurang Lancar',
    description: 'Masih memiliki kewajiban cicilan lain atau riwayat pelunasan sebelumnya kurang lancar.',
  },
  {
    id: 'other',
    title: 'Lainnya (Ketik Alasan Khusus)',
    description: 'Alasan khusus yang ditentukan oleh komite kredit pengurus koperasi.',
  },
] as const

export type RejectionPreset = (typeof PRESET_REJECTION_REASONS)[number]

/** Empty while the board's own reason has not been typed. */
export function rejectionText({ id, title }: RejectionPreset, note: string) {
  if (id === 'other') return note.trim()
  return note.trim() ? `${title} — ${note.trim()}` : title
}
