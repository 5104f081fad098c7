import { PROVINSI_OPTIONS } from '@/academic/reference/rules'

type School = { kota?: string | null; alamat?: string | null }

/** Where the town is not known, it is written in by hand. */
export const NO_TOWN = '.'.repeat(20)

const provinces = new RegExp(
  `\\b(prov(insi|\\.)?\\s*)?(${PROVINSI_OPTIONS.map(({ value }) => value).join('|')}|indonesia)\\b\\.?\\s*$`,
  'i',
)
const noTown =
  /^(jl|jln|jalan|gg|gang|raya|kp|kampung|komplek|kompleks|perum|perumahan|desa|ds|dusun|dsn|blok|kel|kelurahan|kec|kecamatan|rt|rw|no)\b|\d/i

const bare = (part: string) => {
  const name = part
    .replace(/\s*\b\d{5}\b/, '')
    .trim()
    .replace(/^(kabupaten|kab\.?|kota)\s+/i, '')
  const words = name === name.toUpperCase() ? name.toLowerCase() : name
  return words.replace(/(?<!\p{L})\p{Ll}/gu, (letter) => letter.toUpperCase())
}

/** The town in a written address: the one that it calls so, else the last part that is no street, quarter or province. */
function townIn(address: string) {
  const parts = address.split(',').map((part) => part.replace(/\s*\b\d{5}\b/, '').trim())
  const named = parts.flatMap((part) => /(?:^|\s)((?:kabupaten|kab\.|kota)\s+\p{L}.*)$/iu.exec(part)?.[1] ?? []).at(-1)
  if (named) return bare(named.replace(provinces, '').trim() || named)
  return bare(
    parts.findLast((part) => part.length > 2 && !noTown.test(part) && part.replace(provinces, '').trim()) ?? '',
  )
}

/** The school's town, or an empty text. */
export function townOf(school: School | null | undefined) {
  const recorded = school?.kota?.trim() ?? ''
  const isTown = recorded && !/^(tempat|-|null|undefined)$/i.test(recorded) && !noTown.test(bare(recorded))
  return isTown ? bare(recorded) : townIn(school?.alamat ?? '')
}
