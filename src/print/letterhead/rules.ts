import type { LetterheadLine } from '@/core/tenant'

import { DEFAULT_PROVINCE_LOGO_DATA_URL } from './emblem'

export type { LetterheadLine }

/** A plain text, a line with its looks, or such a line as JSON text, which is how the school's settings keep it. */
export type StoredLetterheadLine = string | LetterheadLine

/** The letterhead of one printout. */
export type LetterheadInfo = {
  name: string
  /** An empty text means that no logo is wanted. */
  logo_url: string | null
  logo_daerah_url: string | null
  address: string
  phone: string
  email: string
  website: string
  nama_dinas_atas: string
  nama_dinas_bawah: string
  nama_cabang_dinas: string
  print_header_lines: StoredLetterheadLine[] | null
}

/** A record that may lack any field. */
type Loose<T> = { [Field in keyof T]?: T[Field] | null }

/** A letterhead that may lack any field, as the server's records do. */
export type LetterheadRecord = Loose<LetterheadInfo>

/** What the school profile knows of the letterhead, under its own names. */
export type LetterheadSchool = Loose<{
  nama: string
  alamat: string
  telepon: string
  email: string
  website: string
  print_header_lines: StoredLetterheadLine[]
  logo_daerah_url: string
  logo_daerah: string
  logo_url: string
  logo: string
}>

export type LetterheadSources = {
  /** What the caller sets goes first. */
  overrides?: LetterheadRecord | null
  tenant?: LetterheadRecord | null
  sekolah?: LetterheadSchool | null
  /** The school as it came with the login. */
  session?: Loose<Pick<LetterheadInfo, 'name' | 'logo_url'>> | null
}

/** Where this installation is at home; printouts fall back on it for schools that have not said where they are. */
export const home = {
  province: 'Jawa Barat',
  provinceShort: 'Jabar',
  /** Where documents are signed. */
  city: 'Bandung',
  places: ['Bandung', 'Bekasi', 'Bogor', 'Cirebon', 'Karawang', 'Sukabumi'],
}

export const letterheadDefaults = {
  nama_dinas_atas: `PEMERINTAH DAERAH PROVINSI ${home.province.toUpperCase()}`,
  nama_dinas_bawah: 'DINAS PENDIDIKAN',
  nama_cabang_dinas: 'CABANG DINAS PENDIDIKAN WILAYAH IV',
  name: 'SMK NEGERI KELVORA',
}

/** Finds every field's first source. Sheets and directly drawn PDFs both ask here; PDFs bring their own default lines. */
export function resolveLetterhead(
  { overrides, tenant, sekolah, session }: LetterheadSources,
  defaults = letterheadDefaults,
): LetterheadInfo {
  const name = overrides?.name || tenant?.name || sekolah?.nama || session?.name || defaults.name
  const address = overrides?.address || tenant?.address || sekolah?.alamat || ''
  const nama_dinas_atas = overrides?.nama_dinas_atas || tenant?.nama_dinas_atas || defaults.nama_dinas_atas
  const nama_dinas_bawah = overrides?.nama_dinas_bawah || tenant?.nama_dinas_bawah || defaults.nama_dinas_bawah
  const nama_cabang_dinas = overrides?.nama_cabang_dinas || tenant?.nama_cabang_dinas || defaults.nama_cabang_dinas
  return {
    name,
    address,
    phone: overrides?.phone || tenant?.phone || sekolah?.telepon || '',
    email: overrides?.email || tenant?.email || sekolah?.email || '',
    website: overrides?.website || tenant?.website || sekolah?.website || '',
    nama_dinas_atas,
    nama_dinas_bawah,
    nama_cabang_dinas,
    print_header_lines: [overrides, tenant, sekolah]
      .map((source) => source?.print_header_lines)
      .find((lines) => Array.isArray(lines)) ?? [nama_dinas_atas, nama_dinas_bawah, nama_cabang_dinas, name],
    // An empty text is an answer here: this school prints without that logo.
    logo_daerah_url:
      overrides?.logo_daerah_url ??
      tenant?.logo_daerah_url ??
      sekolah?.logo_daerah_url ??
      sekolah?.logo_daerah ??
      (isAtHome(nama_dinas_atas, address) ? DEFAULT_PROVINCE_LOGO_DATA_URL : null),
    logo_url:
      overrides?.logo_url ?? tenant?.logo_url ?? sekolah?.logo_url ?? sekolah?.logo ?? session?.logo_url ?? '/logo.png',
  }
}

function isAtHome(government: string, address: string) {
  const names = (text: string, places: string[]) =>
    places.some((place) => text.toLowerCase().includes(place.toLowerCase()))
  return names(government, [home.province, home.provinceShort]) || names(address, [home.province, ...home.places])
}

/** Reads a line as it is stored. What a plain text looks like is up to whoever draws it. */
export function letterheadLine(
  stored: StoredLetterheadLine,
  plain: (text: string) => LetterheadLine = (text) => ({ text }),
): LetterheadLine {
  if (typeof stored !== 'string') return stored
  if (!stored.trimStart().startsWith('{')) return plain(stored)
  try {
    const line = JSON.parse(stored)
    return typeof line?.text === 'string' ? line : plain(stored)
  } catch {
    return plain(stored)
  }
}

/** Fonts that a letterhead is written in, and the one that every device has from us. */
export const LETTERHEAD_FONT = "'Book Antiqua', 'Bookman Old Style', Caladea, serif"

/** The lines of the band, each with its size: a document sheet draws them like this. */
export function sheetLines(info: LetterheadRecord, isLandscape = false): (LetterheadLine & { fontSize: number })[] {
  const offices = ['nama_dinas_atas', 'nama_dinas_bawah', 'nama_cabang_dinas', 'name'] as const
  const stored = info.print_header_lines?.length
    ? info.print_header_lines
    : offices.map((office) => info[office] || letterheadDefaults[office])
  return stored.map((entry, place) => {
    const isLast = place === stored.length - 1
    const line = letterheadLine(entry, (text) => ({ text, fontSize: plainSize(text, place, isLast) }))
    const usual = isLandscape ? (isLast ? 12 : 10) : isLast ? 13 : 11
    return { ...line, fontSize: Number(line.fontSize) || usual }
  })
}

function plainSize(text: string, place: number, isLast: boolean) {
  if (place < 3) return 11
  // The school's name is the largest line, unless it would wrap.
  return place === 3 || isLast ? (text.length > 32 ? 12.5 : 13.5) : 11.5
}

/** Logos grow with the lines beside them. In pixels. */
export function logoSize(info: LetterheadRecord, lines: number, isLandscape = false) {
  const rows = lines + Number(!!info.address) + Number(!!(info.website || info.email))
  const [least, most, usual, step] = isLandscape ? [75, 115, 85, 12] : [60, 95, 70, 9]
  const height = Math.min(most, Math.max(least, usual + (rows - 4) * step))
  return { height, column: Math.max(70, Math.round(height * 0.95)), width: Math.round(height * 0.88) }
}
