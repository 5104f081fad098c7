/*
 * Keeps each member's transaction PIN as a salted scrypt hash, with the count of misses and the
 * end of a pause in the same row. setPin starts that row afresh, while pinRefusal reads it,
 * compares and writes the new count back.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

import { Refusal, text, type Answer } from '../../engine/action.ts'
import type { Records } from '../../engine/store.ts'

export const memberDefaults = () => ({
  pin: process.env.SCHOOL_MEMBER_PIN || '907152',
  password: process.env.SCHOOL_MEMBER_PASSWORD || 'harvests615',
})

const ALLOWED_MISSES = 5
const PAUSE_MINUTES = 15

/**
 * The salt stands before the colon, so a typed PIN can be hashed with the same salt and the two
 * whole strings compared.
 */
const hashOf = (pin: string, salt = randomBytes(16).toString('hex')) =>
  `${salt}:${scryptSync(pin, salt, 32).toString('hex')}`

export function setPin(records: Records, memberId: string, pin: string) {
  if (!/^\d{6}$/.test(pin)) throw new Refusal(422, 'PIN harus berupa 6 digit angka.')
  records.put('cooperative/pins', { id: memberId, hash: hashOf(pin), misses: 0, pausedUntil: 0 })
}

/**
 * Nothing for the right PIN, else the "no" to answer with. Ask before anything is changed, and return it: a thrown
 * refusal would take back the count of misses.
 */
export function pinRefusal(records: Records, memberId: string, typed: unknown): Answer | undefined {
  const kept = records.get('cooperative/pins', memberId) ?? { id: memberId, hash: null, misses: 0, pausedUntil: 0 }
  if (kept.pausedUntil > Date.now()) {
    const message = `PIN salah ${ALLOWED_MISSES} kali. Pembayaran dari simpanan dijeda ${PAUSE_MINUTES} menit.`
    return { success: false, message }
  }
  const hash = kept.hash ?? hashOf(memberDefaults().pin)
  const isRight = timingSafeEqual(Buffer.from(hashOf(text(typed), hash.split(':')[0])), Buffer.from(hash))
  const misses = isRight ? 0 : kept.misses + 1
  // The fifth miss in a row starts the pause and is stored as 5 % 5 = 0, so counting begins anew
  // once the pause is over. A right PIN also sets the count to 0.
  const pausedUntil = misses === ALLOWED_MISSES ? Date.now() + PAUSE_MINUTES * 60_000 : 0
  records.put('cooperative/pins', { ...kept, misses: misses % ALLOWED_MISSES, pausedUntil })
  return isRight ? undefined : { success: false, message: 'PIN transaksi salah.' }
}
