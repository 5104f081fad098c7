/** `Rp 1.250.000`; an amount that is not known is not nothing. */
export function formatRupiah(amount: number | string | null | undefined) {
  const value = Number(amount ?? NaN)
  if (amount === '' || Number.isNaN(value)) return '-'
  return `${value < 0 ? '-' : ''}Rp ${Math.abs(value).toLocaleString('id-ID', { maximumFractionDigits: 2 })}`
}

/** `78,5`, always with so many places, so that figures below each other line up. */
export const formatDecimal = (value: number, places = 1) =>
  value.toLocaleString('id-ID', { minimumFractionDigits: places, maximumFractionDigits: places })

/** "Ayu, Budi, Citra dan 4 lainnya". */
export function firstOf(names: readonly (string | null)[], most = 3, between = ', ') {
  const more = names.length > most ? ` dan ${names.length - most} lainnya` : ''
  return names.slice(0, most).join(between) + more
}

/** A heading within a sentence: of "Data PKL" the "data PKL". */
export const inSentence = (name: string) => name.replace(/\b[A-Z](?=[a-z]+\b)/g, (letter) => letter.toLowerCase())

/** As names are kept: an iPhone writes `Nur’aini` where somebody looks for `Nur'aini`. */
export const withPlainQuotes = (text: string) => text.replace(/[‘’]/g, "'")

/** `1,2 MB` */
export function formatFileSize(bytes: number | string | null | undefined) {
  let size = Number(bytes ?? NaN)
  if (Number.isNaN(size)) return '-'
  const units = ['B', 'KB', 'MB', 'GB']
  while (size >= 1024 && units.length > 1) {
    size /= 1024
    units.shift()
  }
  return `${size.toLocaleString('id-ID', { maximumFractionDigits: size < 10 ? 1 : 0 })} ${units[0]}`
}

/** The first letters of a name's first two words; nothing for a name that is not known. */
export const formatInitials = (name: string | null | undefined) =>
  (name ?? '')
    .replace(/^\s*-\s*$/, '')
    .split(/\s+/)
    .filter(Boolean)
    .slice(0, 2)
    .map(([letter = '']) => letter.toUpperCase())
    .join('')

/** The address as students and staff records hold it. */
type Address = {
  [
    Field in
      | 'alamat_lengkap'
      | 'alamat_jalan'
      | 'alamat'
      | 'dusun'
      | 'rt'
      | 'rw'
      | 'kelurahan'
      | 'desa'
      | 'kecamatan'
      | 'kabupaten'
      | 'kota'
      | 'provinsi'
      | 'kode_pos'
  ]?: unknown
}

/** A recorded value as text, empty when nothing legible was recorded. */
export const known = (value: unknown) =>
  value && (typeof value === 'string' || typeof value === 'number') ? String(value).trim() : ''

/** A NIP that is somebody's own. Until it arrives, schools make up one that begins with 999: no paper shows that. */
export const ownNip = (nip: unknown) => known(nip).replace(/^999.*/, '')

/** A part of an address, or nothing when its value is not known. */
const part = (before: string, value: unknown) => known(value) && before + known(value)

const join = (parts: string[], between = ', ') => parts.filter(Boolean).join(between)

const rtRw = ({ rt, rw }: Address) => join([part('RT ', rt), part('RW ', rw)], ' / ')

/** The one-line address of documents: the recorded full address, else all its parts. Empty when nothing is known. */
export function buildAlamatLengkap(record: Address | null | undefined) {
  if (!record) return ''
  if (record.alamat_lengkap) return known(record.alamat_lengkap)
  return join([
    known(record.alamat_jalan || record.alamat),
    rtRw(record),
    part('Dsn. ', record.dusun),
    part('Desa/Kel. ', record.kelurahan || record.desa),
    part('Kec. ', record.kecamatan),
    known(record.kabupaten || record.kota),
    known(record.provinsi),
    known(record.kode_pos),
  ])
}

/** The short address of profile screens, `-` when nothing is known. */
export function formatAlamat(record: Address | null | undefined) {
  if (!record) return '-'
  const address = join([
    known(record.alamat) || known(record.dusun),
    rtRw(record),
    part('Desa/Kel. ', record.kelurahan),
    part('Kec. ', record.kecamatan),
    known(record.kabupaten),
    part('Prov. ', record.provinsi),
  ])
  return address ? join([address, known(record.kode_pos)], ' ') : '-'
}
