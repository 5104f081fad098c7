/*
 * Derives what the examination papers print from records that are often incomplete: the verdict on
 * a score, the town of signing, and the programme with its unit. Each rule tries the most reliable
 * source first and falls back step by step. The functions are pure and depend on their arguments
 * and the pass mark alone.
 */
import { SIDANG_PASS_MARK } from '@/internship/grading/rules'

/**
 * A score of 0 is a score and gives REVISI; only null, undefined and an empty string mean that
 * none was given. The pass mark itself passes.
 */
export function examinationStatus(score?: number | string | null) {
  if (score === null || score === undefined || score === '') return 'Belum'
  return Number(score) >= SIDANG_PASS_MARK ? 'LULUS' : 'REVISI'
}

type Text = string | null | undefined

const capitalised = (name: string) => name.charAt(0).toUpperCase() + name.slice(1)

/**
 * Trimming comes first, so that the prefix and the postcode stand at the very ends: ` Kab. Garut
 * 44151 ` becomes `Garut`.
 */
const bare = (place: string) =>
  place
    .trim()
    .replace(/^(Kabupaten|Kab\.|Kota)\s+/i, '')
    .replace(/\s*\d{5}$/, '')

/**
 * The abbreviations stand outside the word boundary, because between a full stop and a space there
 * is none and `Jl. ` would not match.
 */
const street = /^(Jl\.|Kp\.|Kel\.|(Jalan|Kampung|Desa|Dusun|RT|RW)\b)/i
const quarter = /^(Gg\.|(Kelurahan|Blok|Komplek|Gang)\b)/i

type School = { towns: Text[]; name?: Text; address?: Text }

/** Where the minutes are signed. Schools note their town in many ways, or only within their name or address. */
export function signingTown({ towns, name, address }: School, home: { city: string; province: string }) {
  const mentionsHome = (text: Text) => !!text?.toLowerCase().includes(home.city.toLowerCase())
  // Only the first town that is filled in is considered; a placeholder there leads on to the name
  // and address.
  const recorded = bare(towns.find(Boolean) ?? '')
  if (recorded && !/^(tempat|-|null|undefined)$/i.test(recorded) && !street.test(recorded)) return capitalised(recorded)
  if (mentionsHome(name)) return home.city
  // Takes a last word after a hyphen: `SMK Negeri 1 - GARUT` gives `Garut`. Words for the kind of
  // school are refused below.
  const ending = name?.match(/-\s*(\p{L}{3,})\s*$/u)?.[1]
  if (ending && !/^(SMK|SMA|SMP|Negeri|Swasta|Indonesia)$/i.test(ending)) return capitalised(ending.toLowerCase())
  if (!address || mentionsHome(address)) return home.city
  // A named regency or city goes before other parts of the address. The name ends at a postcode,
  // the province, a comma, a full stop or the end: `Kab. Garut 44151` gives `Garut`.
  const regency = address.match(
    /\b(?:Kab\.|Kabupaten\b|Kota\b)\s*([\p{L} ]+?)\s*(?:\d{5}|\b(?:Prov|Jawa)|[,.]|$)/iu,
  )?.[1]
  const isTown = (piece: string) =>
    piece.length >= 3 &&
    !['indonesia', home.province.toLowerCase()].includes(piece.toLowerCase()) &&
    !street.test(piece) &&
    !quarter.test(piece)
  // Else the first piece that could be a town: of `Jl. Merdeka 1, Tarogong` the street is refused
  // and `Tarogong` stays.
  return capitalised(regency ?? address.split(/[,-]/).map(bare).find(isTown) ?? home.city)
}

export type Programme = { id: string; code: string; name: string }

type Examinee = Record<'jurusan_id' | 'singkatan_jurusan' | 'nama_jurusan' | 'nama_kelas', string>

/** The programme of a list of examinees. Without a short name of its own it has that within a class's: `XII TKJ 1`. */
export function programmeOf(rows: Examinee[]): Programme {
  const inClassName = rows.map(({ nama_kelas }) => nama_kelas.split(/[\s-]+/)[1] ?? '').find((part) => part.length >= 2)
  // Id and name come from the first row, and an empty list gives three empty strings.
  const { jurusan_id = '', singkatan_jurusan, nama_jurusan = '' } = rows[0] ?? {}
  return { id: jurusan_id, code: (singkatan_jurusan || inClassName || '').toUpperCase(), name: nama_jurusan }
}

/** The unit that is the programme's own, else the first that is named like it. */
export function unitOfProgramme<Unit>(
  units: Unit[],
  namesOf: (unit: Unit) => { id: Text; code: Text; name: Text },
  programme: Programme,
) {
  const wanted = programme.name.toUpperCase()
  // The programme's code has to be in upper case already, as programmeOf returns it. Empty texts
  // are ruled out before comparing, because each string includes the empty one and any unit would
  // match.
  const isAlike = (unit: Unit) => {
    const { code, name } = namesOf(unit)
    const own = name?.toUpperCase() ?? ''
    if (programme.code && (code?.toUpperCase() === programme.code || own.includes(programme.code))) return true
    return !!own && !!wanted && (own.includes(wanted) || wanted.includes(own))
  }
  // The whole list is searched by id before names are compared, so a similar name further up can't
  // win over the programme's own unit.
  return units.find((unit) => !!programme.id && namesOf(unit).id === programme.id) ?? units.find(isAlike)
}
