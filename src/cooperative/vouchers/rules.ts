import type { CoopVoucher } from '@/cooperative/store/rules'

export type CoopPointReward = { points: number; discount: number; desc: string }

/** Negative where points were exchanged. */
export type PointEntry = { id: string; date: string; description: string; points: number }

export type OwnPoints = { balance: number; history: PointEntry[]; rewards: CoopPointReward[] }

export type NewVoucher = Pick<CoopVoucher, 'code' | 'discount' | 'description' | 'validUntil'>
