export type CoopVoucher = {
  id: string
  code: string
  discount: number
  description: string
  /** Its last day. Empty for one that never ends. */
  validUntil: string
  /** Whose points were exchanged for it. It then works once, and for them alone. */
  memberId?: string | null
  usedCount?: number
}

export const isExpired = ({ validUntil }: Pick<CoopVoucher, 'validUntil'>, today: string) =>
  !!validUntil && validUntil < today

export const afterVoucher = (total: number, voucher?: Pick<CoopVoucher, 'discount'> | null) =>
  Math.max(0, total - (voucher?.discount ?? 0))

export type CoopPointReward = { points: number; discount: number; desc: string }

/** Negative where points were exchanged. */
export type PointEntry = { id: string; date: string; description: string; points: number }

export type OwnPoints = { balance: number; history: PointEntry[]; rewards: CoopPointReward[] }

export type NewVoucher = Pick<CoopVoucher, 'code' | 'discount' | 'description' | 'validUntil'>
