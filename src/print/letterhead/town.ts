import { PROVINSI_OPTIONS } from '@/academic/reference/rules'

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

const names = { town: ['kota', 'kabupaten_kota', 'kabupaten', 'city'], address: ['alamat', 'address'] }

/**
 * The school's town, or an empty text: what the first of its records calls so, else the town in an address. Papers hand
 * over all records that they have, such as the school's profile and its record on the platform.
 */
export function townOf(...records: (object | null | undefined)[]) {
  const texts = (fields: string[]) =>
    records.flatMap((record) => fields.map((field): unknown => Reflect.get(record ?? {}, field))).filter(isText)
  const recorded = texts(names.town).map((town) => town.trim())
  const town = recorded.find((name) => !/^(tempat|-|null|undefined|)$/i.test(name) && !noTown.test(bare(name)))
  return town ? bare(town) : (texts(names.address).map(townIn).find(Boolean) ?? '')
}

const isText = (value: unknown) => typeof value === 'string'
