// The school numbers its letters; no client counts. A preview holds a number, and the issue files the letter under it.
import type { SchoolSigner } from '../../src/office/graduation/rules.ts'
import { Refusal, text } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

const register = 'correspondence/surat-keluar'
const held = 'correspondence/held-number'
const counter = 'correspondence/counter'

/** `800 / 007 / TU / 2026` */
export const letterNumber = (code: string, count: number, date = today(), office = 'TU') =>
  `${code} / ${String(count).padStart(3, '0')} / ${office} / ${date.slice(0, 4)}`

/** All offices count on in one register. */
function nextCount(records: Records) {
  const year = today().slice(0, 4)
  const counts = records.find(register).map(({ nomor_surat }) => {
    const [, count, ofYear] = /\/ (\d+) \/ \w+ \/ (\d{4})$/.exec(nomor_surat) ?? []
    return ofYear === year ? Number(count) : 0
  })
  // The counter also remembers numbers that are held, and those of deleted letters, which may be on paper somewhere.
  const last = Math.max(records.get(counter, year)?.last ?? 0, ...counts) + 1
  records.put(counter, { id: year, last })
  return last
}

/** A print centre names its office and leaves the count to the register: `800 / OUT / HUBIN / 2026`. */
export function numberFor(records: Records, asked: unknown) {
  const [, code, office] = /^(\d+) \/ OUT \/ (\w+) \/ \d{4}$/.exec(text(asked)) ?? []
  return code ? letterNumber(code, nextCount(records), today(), office) : text(asked)
}

/** The year's next number, the same for every further preview. `letter` is its kind with its student or year. */
export function holdNumber(records: Records, letter: string, code: string) {
  const year = today().slice(0, 4)
  const known = records.get(held, letter)?.nomor_surat
  if (known?.endsWith(year) && !records.find(register, { nomor_surat: known }).length) return known
  const nomor_surat = letterNumber(code, nextCount(records))
  records.put(held, { id: letter, nomor_surat })
  return nomor_surat
}

/** The link of a letter that has been signed, which its sheet shows from then on, and the principal whom it names. */
export function signatureOf(records: Records, id: string) {
  const letter = records.get(register, id)
  if (letter?.status !== 'DIKIRIM') return { public_token: null }
  const { penandatangan } = (letter.dokumen?.isi ?? {}) as { penandatangan?: SchoolSigner }
  return { public_token: letter.public_token ?? '', ...(penandatangan && { penandatangan }) }
}

type Entry = Omit<Row<typeof register>, 'status'> & { status?: string }

/** Enters a letter in the outgoing register, or brings its entry up to date. */
export function fileLetter(records: Records, letter: string, entry: Entry) {
  const { nomor_surat } = entry
  if (records.get(register, entry.id)?.status === 'DIKIRIM') {
    throw new Refusal(409, 'Surat ini sudah ditandatangani dan tidak dapat diterbitkan ulang.')
  }
  const isTaken =
    records.find(register, { nomor_surat }).some(({ id }) => id !== entry.id) ||
    records.find(held, { nomor_surat }).some(({ id }) => id !== letter)
  if (isTaken) throw new Refusal(409, 'Nomor surat sudah digunakan. Segarkan pratinjau untuk nomor baru.')
  records.put(register, {
    status: 'MENUNGGU_TTD',
    tanggal_surat: today(),
    ...records.get(register, entry.id),
    ...entry,
  })
  records.remove(held, letter)
}
