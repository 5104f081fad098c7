import { hasLeft } from '../academic/seats.ts'
import { Refusal, text } from '../engine/action.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records } from '../engine/store.ts'

/** What people sign in with, tap at the gate or show to a scanner. */
const fields = { 'academic/siswa': ['nis', 'nisn', 'no_rfid'], 'academic/guru': ['nip', 'no_rfid'] } as const
const cards = { 'academic/siswa': 'Kartu sudah dipakai siswa.', 'academic/guru': 'Kartu sudah dipakai guru atau staf.' }

type Register = keyof typeof fields
type Person = Readonly<Record<string, unknown>>

/** Offices give one such number to many, until the real ones arrive. */
const isTemporaryNip = (field: string, number: string) => field === 'nip' && number.startsWith('999')

/** Who leaves for good hands in the card, which goes to somebody else. */
function takeBackCard(records: Records, no_rfid: string, next: unknown) {
  for (const siswa of records.find('academic/siswa', { no_rfid }))
    if (siswa.id !== next && hasLeft(siswa.status) && siswa.status !== 'TIDAK_AKTIF')
      records.put('academic/siswa', { ...siswa, no_rfid: null })
  for (const guru of records.find('academic/guru', { no_rfid }))
    if (guru.id !== next && records.get('user', guru.user_id)?.status === 'INACTIVE')
      records.put('academic/guru', { ...guru, no_rfid: null })
}

/**
 * Each number belongs to one person, whatever field it stands in: the other could not sign in, and taps would go to the
 * wrong one. Only a number that changes is judged: one that two share already must not hold up other corrections.
 */
export function refuseUsedNumbers(records: Records, register: Register, person: Person, before?: Person) {
  for (const field of fields[register]) {
    const number = text(person[field]).trim()
    if (['', '-', text(before?.[field]).trim()].includes(number)) continue
    if (field === 'no_rfid') takeBackCard(records, number, person.id)
    for (const kind of Object.keys(fields) as Register[]) {
      const isTaken = records.find(kind).some((other: Person) => {
        if (kind === register && other.id === person.id) return false
        // Cards of those who have no number show their id.
        return (
          other.id === number ||
          fields[kind].some((one) => isSameName(other[one], number) && !isTemporaryNip(one, number))
        )
      })
      if (isTaken) throw new Refusal(409, field === 'no_rfid' ? cards[kind] : `${field.toUpperCase()} sudah digunakan.`)
    }
    // An exam card named after a NISN follows the NISN. Others have names of their own, also before they are printed.
    const card = /\D/.test(number) && records.get('cbt/kartu', number.toUpperCase())
    if (/^CBT-/i.test(number) || (card && card.user_id !== person.user_id))
      throw new Refusal(409, `${field === 'no_rfid' ? 'Nomor kartu' : field.toUpperCase()} sudah digunakan.`)
  }
}
