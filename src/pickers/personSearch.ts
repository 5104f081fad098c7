import { queryOptions } from '@tanstack/react-query'

import { withPlainQuotes } from '@/core/format'
import { isRefusal } from '@/core/request'
import { findStudents } from '@/students/api'
import { isAttending, type Siswa } from '@/students/rules'
import { guruApi } from '@/teachers/api'
import { isAtWork, type Guru } from '@/teachers/rules'

/** A student or a teacher, of whom the other's fields are missing. */
export type Person = Partial<Omit<Siswa, 'id'>> & Partial<Omit<Guru, 'id' | keyof Siswa>> & { id: string }

/** `universal` finds students and teachers together, and says in `_type` which one a person is. */
export type PersonOf = { siswa: Siswa; guru: Guru; universal: Person & { _type: 'siswa' | 'guru' } }

export type PersonMode = keyof PersonOf

const MIN_LETTERS = 2
export const isLongEnough = (text: string) => text.trim().length >= MIN_LETTERS

/** Besides those at school: all who have left, only the graduates or who changed schools, or those who are yet to begin. */
export type AlsoFound = 'former' | 'graduates' | 'transferred' | 'newcomers' | false

/** Whoever is found by a part of a name, or by the number on a card. */
export const personSearch = (mode: PersonMode, text: string, jurusan = '', alsoFind: AlsoFound = false) =>
  queryOptions({
    queryKey: ['person-search', mode, text.trim(), jurusan, alsoFind],
    meta: { shows: ['siswa', 'guru'] },
    queryFn: (): Promise<Person[]> => searches[mode](text.trim(), jurusan, alsoFind),
    enabled: isLongEnough(text),
  })

const searches = {
  siswa: findSiswa,
  guru: (search: string, _jurusan: string, alsoFind: AlsoFound) => findGuru(search, 'nip,nik,nama_guru,id', alsoFind),
  async universal(search: string, jurusan: string, alsoFind: AlsoFound): Promise<PersonOf['universal'][]> {
    const answers = await Promise.allSettled([
      findSiswa(search, jurusan, alsoFind),
      // A school's card readers know its staff, too.
      findGuru(search, 'nip,nik,nama_guru,no_rfid,id', alsoFind),
    ])
    // Some people may look up only one of the two. A search that could not be made is told.
    const failures = answers.flatMap((answer) => (answer.status === 'rejected' ? [answer.reason as unknown] : []))
    if (failures.length === answers.length || !failures.every(isRefusal)) throw failures[0]
    const [siswa, guru] = answers.map((answer): Person[] => (answer.status === 'fulfilled' ? answer.value : []))
    return [
      ...siswa!.map((person) => ({ ...person, _type: 'siswa' as const })),
      ...guru!.filter((person) => isOfMajor(person, jurusan)).map((person) => ({ ...person, _type: 'guru' as const })),
    ]
  },
}

function findSiswa(search: string, jurusan: string, alsoFind: AlsoFound) {
  const filter = {
    search,
    limit: 15,
    search_fields: 'nisn,nis,no_rfid,nama_siswa,id',
    elevated_context: 'true',
    context: 'elevated',
    jurusan,
    nama_jurusan: jurusan,
    jurusan_id: jurusan,
  } as const
  const standing = standings[alsoFind || 'none']
  return findStudents(
    filter,
    (siswa) => (standing.test(siswa.status) || isAttending(siswa)) && isOfMajor(siswa, jurusan),
  )
}

const standings = {
  none: /^(AKTIF)?$/i,
  former: /^/,
  graduates: /^(AKTIF|LULUS)?$/i,
  transferred: /^(AKTIF|MUTASI|PINDAH)?$/i,
  newcomers: /^(AKTIF|AKTIF_PPDB|CALON)?$/i,
}

const findGuru = async (search: string, search_fields: string, alsoFind: AlsoFound) =>
  (await guruApi.list({ search, limit: 10, search_fields })).rows.filter(
    (guru) => alsoFind === 'former' || isAtWork(guru),
  )

type Names = Record<string, unknown>

/** Whether a person belongs to a major, given by its id or named in any way: records keep it in many places. */
export function isOfMajor(person: object, jurusan: string) {
  const wanted = jurusan.trim().toUpperCase()
  if (!wanted) return true
  const record = person as Names & { [key in 'Kelas' | 'kelas' | 'Jurusan' | 'jurusan']?: Names | null }
  const { Kelas: kelas = record.kelas, Jurusan: major = record.jurusan } = record
  if ([record.jurusan_id, kelas?.jurusan_id, major?.id].includes(jurusan)) return true
  const majorNames = ['nama_jurusan', 'singkatan', 'kode']
  const pick = (from: unknown, names: string[]) =>
    names.map((name) => (from as Names | null | undefined)?.[name]).filter((name) => typeof name === 'string')
  const known = [
    ...[record.Kelas, record.kelas].flatMap((kelas) => [
      ...pick(kelas?.Jurusan ?? kelas?.jurusan, majorNames),
      ...pick(kelas, ['nama_kelas']),
    ]),
    ...pick(record.Jurusan, majorNames),
    ...pick(record.jurusan, majorNames),
    ...pick(record, ['nama_jurusan', 'kode_jurusan', 'singkatan_jurusan', 'nama_kelas', 'kelas_nama']),
  ].filter(Boolean)
  return known.some((name) => {
    const text = name.toUpperCase()
    return text.includes(wanted) || wanted.includes(text)
  })
}

type Holds = (number: string) => boolean
const has =
  (holds: Holds) =>
  ({ id, no_rfid, nis, nisn, nip, nik }: Person) =>
    [id, no_rfid, nis, nisn, nip, nik].some((number) => holds(String(number ?? '')))

/** The person whom a card, a code or a whole name names, where it leaves no doubt. */
export const namedBy = (code: string, found: Person[]) =>
  found.find(has((number) => number === code)) ??
  // Some card readers leave out the zeros at the beginning.
  only(found.filter(has((number) => number.replace(/^0+/, '') === code))) ??
  only(
    found.filter(
      ({ nama_siswa, nama_guru }) => (nama_siswa ?? nama_guru)?.toLowerCase() === withPlainQuotes(code).toLowerCase(),
    ),
  ) ??
  // A mistyped NIS may stand within somebody else's NISN.
  only(/^\d+$/.test(code) ? found.filter((person) => !has((number) => number.includes(code))(person)) : found)

const only = (found: Person[]) => (found.length === 1 ? found[0] : undefined)
