/*
 * Answers the committee's request for the login cards of a class's active pupils, sorted by name.
 * Although it is a GET, it writes: a pupil with an account but no matching card gets one stored.
 */
import { randomInt } from 'node:crypto'

import { found, type Call, type Family } from '../engine/action.ts'
import { committee } from './access.ts'

/** A card is made when it is first asked for, and stays: a reprint signs in as the first one does. */
function cardsOf({ records, query }: Call) {
  const kelas = found(records.get('academic/kelas', query.kelas_id))
  const data = records
    .find('academic/siswa', { kelas_id: kelas.id, status: 'AKTIF' })
    .map(({ id, user_id, nama_siswa, nis, nisn, foto, tempat_lahir, tanggal_lahir }) => {
      const username = (nisn || `CBT-${nis || id}`).toUpperCase()
      let card = records.get('cbt/kartu', username)
      // A card stored for another account is replaced too, with a new PIN. The upper bound of
      // randomInt is exclusive, so a PIN has eight digits.
      if (user_id && card?.user_id !== user_id) {
        card = { id: username, user_id, pin: String(randomInt(10_000_000, 100_000_000)) }
        records.put('cbt/kartu', card)
      }
      return { id, nama_siswa, nis, nisn, foto, tempat_lahir, tanggal_lahir, username, pin: user_id && card?.pin }
    })
  return { data: data.sort((a, b) => a.nama_siswa.localeCompare(b.nama_siswa, 'id')) }
}

export const examCards: Family = {
  actions: [{ method: 'get', path: 'cbt/kartu', who: committee, run: cardsOf }],
}
