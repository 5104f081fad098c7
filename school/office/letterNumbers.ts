// The school numbers its letters; no client counts. A preview holds a number, and the issue files the letter under it.
import type { SchoolSigner } from '../../src/office/graduation/rules.ts'
import type { LetterContent } from '../../src/office/rules.ts'
import { Refusal, text } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

const register = 'correspondence/surat-keluar'
const held = 'correspondence/held-number'
const counter = 'correspondence/counter'

/** `800 / 007 / TU / 2026` */
export const letterNumber = (code: string, count: number, date = today(), office = 'TU') =>
  `${code} / ${String(count).padStart(3, '0')} / ${office} / ${date.slice(0, 4)}`

/** Which count of which year a number bears, if the school counts so. */
const partsOf = (nomor_surat: string) => {
  const [, count, year = ''] = /\/ *(\d+) *\/ *\w+ *\/ *(\d{4})$/.exec(nomor_surat) ?? []
  return { count: Number(count), year }
}

const counterOf = (records: Records, year: string) => ({
  deleted: [],
  ...(records.get(counter, year) ?? { id: year, last: 0 }),
})

/** All offices count on in one register. Numbers that somebody has typed are left out, and not counted on from. */
function nextCount(records: Records) {
  const now = counterOf(records, today().slice(0, 4))
  const typed = records.find(register).map(({ nomor_surat }) => partsOf(nomor_surat))
  const taken = new Set([...now.deleted, ...typed.flatMap(({ count, year }) => (year === now.id ? count : []))])
  let last = now.last + 1
  while (taken.has(last)) last++
  records.put(counter, { ...now, last })
  return last
}

/** The number of a deleted letter is not given again: it may be on paper somewhere. */
export function retireNumber(records: Records, { nomor_surat }: Row<typeof register>) {
  const { count, year } = partsOf(nomor_surat)
  if (!year) return
  const then = counterOf(records, year)
  records.put(counter, { ...then, deleted: [...then.deleted, count] })
}

const plain = (number: string) => number.replace(/\s/g, '').toUpperCase()

/** One number names one letter, however its blanks are typed. */
const isNumbered = (nomor_surat: string) => (other: { nomor_surat: string }) =>
  plain(other.nomor_surat) === plain(nomor_surat)

export function checkNumber(records: Records, { id, nomor_surat }: Row<typeof register>) {
  const isSame = isNumbered(nomor_surat)
  const other = records.find(register).find((one) => one.id !== id && isSame(one))
  if (other) throw new Refusal(409, `Nomor surat ini sudah digunakan untuk "${text(other.judul)}".`)
  if (records.find(held).some(isSame)) throw new Refusal(409, 'Nomor surat ini sudah disiapkan untuk surat lain.')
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
  const { penandatangan, pejabat } = (letter.dokumen?.isi ?? {}) as { penandatangan?: SchoolSigner; pejabat?: object }
  return {
    public_token: letter.public_token ?? '',
    ...(penandatangan && { penandatangan }),
    ...(pejabat && { pejabat }),
  }
}

/** A letter names the principal who signs it, though it may have been written under another. */
export function signedBy(dokumen: LetterContent, signer: SchoolSigner): LetterContent {
  const { nama_kepala_sekolah, nip_kepala_sekolah } = signer
  const [nama, nip] = [nama_kepala_sekolah, nip_kepala_sekolah]
  // Here the register's own entry names him.
  if (dokumen.jenis === 'cetak_berkas') return { ...dokumen, isi: { ...dokumen.isi, principal: undefined } }
  if (dokumen.jenis === 'surat_keterangan')
    return { ...dokumen, isi: { ...dokumen.isi, penandatangan: { ...dokumen.isi.penandatangan, nama, nip } } }
  if (dokumen.jenis === 'pengantar_dkn') {
    const pejabat = { ...dokumen.isi.pejabat, kepala_sekolah: { nama_guru: nama, nip } }
    return { ...dokumen, isi: { ...dokumen.isi, pejabat } }
  }
  const penandatangan = { ...dokumen.isi.penandatangan, nama_kepala_sekolah, nip_kepala_sekolah }
  return { ...dokumen, isi: { ...dokumen.isi, penandatangan } } as LetterContent
}

type Entry = Omit<Row<typeof register>, 'status'> & { status?: string }

/** Enters a letter in the outgoing register, or brings its entry up to date. */
export function fileLetter(records: Records, letter: string, entry: Entry) {
  const { nomor_surat, tanggal_surat } = entry
  const filed = records.get(register, entry.id)
  if (filed?.status === 'DIKIRIM') {
    throw new Refusal(409, 'Surat ini sudah ditandatangani dan tidak dapat diterbitkan ulang.')
  }
  const isSame = isNumbered(nomor_surat)
  const isTaken =
    records.find(register).some((other) => other.id !== entry.id && isSame(other)) ||
    records.find(held).some((other) => other.id !== letter && isSame(other))
  if (isTaken) throw new Refusal(409, 'Nomor surat sudah digunakan. Segarkan pratinjau untuk nomor baru.')
  const { year } = partsOf(nomor_surat)
  const yearOfLetter = text(tanggal_surat ?? today()).slice(0, 4)
  if (!filed && year && year < yearOfLetter) {
    const isAhead = yearOfLetter > today().slice(0, 4)
    const wayOut = isAhead ? 'Ubah tanggal suratnya.' : 'Buka lagi pratinjaunya untuk nomor baru.'
    throw new Refusal(409, `Nomor surat ini milik tahun ${year}. ${wayOut}`)
  }
  records.put(register, {
    status: 'MENUNGGU_TTD',
    tanggal_surat: today(),
    ...filed,
    ...entry,
  })
  records.remove(held, letter)
}
