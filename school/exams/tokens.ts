import { createHmac, randomBytes, randomInt } from 'node:crypto'

import { eventIdOf, type Jadwal, type Reader } from './access.ts'

const key = randomBytes(16)

export const newToken = () => String(randomInt(100_000, 1_000_000))

/** A running session's token changes every `token_refresh_interval` minutes, unless its event has a fixed one. */
export function tokenOf(records: Reader, jadwal: Jadwal, at = Date.now()) {
  const { id, token_ujian, status, diaktifkan_pada, setting_keamanan } = jadwal
  const minutes = setting_keamanan.token_refresh_interval
  const isFixed = token_ujian === records.get('cbt/event', eventIdOf(records, jadwal))?.custom_token
  if (!minutes || isFixed || status !== 'ACTIVE' || !diaktifkan_pada) return token_ujian
  const turn = Math.floor((at - Date.parse(diaktifkan_pada)) / (minutes * 60_000))
  if (turn < 1) return token_ujian
  const drawn = createHmac('sha256', key).update(`${id} ${token_ujian} ${turn}`).digest().readUInt32BE()
  return String(100_000 + (drawn % 900_000))
}

/** The last one holds for two minutes more: a student signs between typing it and starting. */
export const isTokenOf = (records: Reader, jadwal: Jadwal, token: string) =>
  [0, 120_000].some((ago) => token === tokenOf(records, jadwal, Date.now() - ago))
