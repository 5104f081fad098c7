import { known } from '@/core/format'
import { isRecord, normalizeStudentIdentity } from '@/students/identity/rules'
import { normalizeTeacherIdentity } from '@/teachers/identity/rules'

/** What a card says about its holder. */
type CardHolder = {
  name: string
  details: string[]
  foto: string | null
  /** What a reader at the gate sees in the code. */
  code: string
}

/** Schools make up numbers for people who have none yet. A card outlives them. */
const own = (value: unknown, madeUp: RegExp) =>
  /\d/.test(known(value)) && !madeUp.test(known(value)) ? known(value) : ''
const line = (label: string, value: string) => value && `${label} ${value}`

const posts: Record<string, string> = { PENDIDIK: 'Guru', TENAGA_KEPENDIDIKAN: 'Tenaga Kependidikan' }
const employments: Record<string, string> = { HONORER: 'Honorer', KONTRAK: 'Kontrak' }

function studentHolder(record: object): CardHolder {
  const { id, nama, nis, nisn, namaKelas, fotoUrl } = normalizeStudentIdentity(record)
  const numbers = { NIS: own(nis, /^1111/), NISN: own(nisn, /^9999/) }
  const details = [line('NIS', numbers.NIS), line('NISN', numbers.NISN), known(namaKelas).replace(/^-$/, '')]
  return { name: nama, details, foto: fotoUrl, code: numbers.NIS || numbers.NISN || id }
}

function staffHolder(record: Record<string, unknown>): CardHolder {
  const { id, namaLengkapGelar, nipClean: nip, nuptk, fotoUrl } = normalizeTeacherIdentity(record)
  const [post, employment] = [known(record.jenis_ptk), known(record.status_kepegawaian)]
  const role = [posts[post] ?? post, employments[employment] ?? employment].filter(Boolean).join(' · ')
  return {
    name: namaLengkapGelar,
    details: [line('NIP', nip) || line('NUPTK', own(nuptk, /^$/)), role],
    foto: fotoUrl,
    code: nip || id,
  }
}

/** Reads a student's record, or that of somebody of the staff. */
export function cardHolder(person: object): CardHolder {
  const holder = isRecord(person) && 'nama_guru' in person ? staffHolder(person) : studentHolder(person)
  return { ...holder, details: holder.details.filter(Boolean) }
}
