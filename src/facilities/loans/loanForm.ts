import type { LoanRequest } from '@/facilities/api'
import type { Person } from '@/pickers/personSearch'

export type LoanTerms = { borrower?: Person; day: string; note: string }

export const noTerms: LoanTerms = { day: '', note: '' }

/** Why a request cannot be sent yet, if it cannot. */
export function complaintAbout(assetId: string, { borrower }: LoanTerms, isManager: boolean) {
  if (!assetId) return 'Pilih aset yang ingin dipinjam'
  if (isManager && !borrower) return 'Pilih peminjam terlebih dahulu'
  if (isManager && !borrower?.user_id) return 'Peminjam terpilih tidak memiliki akun pengguna yang aktif di sistem.'
  return undefined
}

/** Without a borrower the loan is the user's own. */
export const requestFor = (asset_id: string, { borrower, day, note }: LoanTerms): LoanRequest => ({
  asset_id,
  peminjam_id: borrower?.user_id || undefined,
  tanggal_kembali_plan: day ? `${day}T00:00:00.000Z` : undefined,
  catatan: note.trim() || undefined,
})
