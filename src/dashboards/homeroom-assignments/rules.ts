import { formatTanggal } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { ownNip } from '@/core/format'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'

import { MISSING, type MergeValues, type SkPage } from './merge'

export * from './merge'
export * from './template'

/** What one teacher's decree says. Whatever is left out comes from the school, or is marked as missing. */
export type SkData = Partial<
  Record<
    | Exclude<keyof MergeValues, 'namaSekolah' | 'kabKota' | `${string}Kepala`>
    | `${'nama' | 'nip' | 'pangkat'}KepalaSekolah`
    | 'guruId',
    string
  >
>

export type NewSkArsip = Record<'guru_id' | 'nama_guru' | 'nama_kelas' | 'tahun_pelajaran', string> & {
  nomor_sk?: string
  tanggal_sk?: string
  halaman_html: SkPage[]
}

/** A decree that was issued. Lists may leave out its pages. */
export type SkArsip = Omit<NewSkArsip, 'halaman_html'> & { id: string; created_at: string; halaman_html?: unknown }

export function skDataOf({ Guru, Kelas, start_date }: WaliKelasAssignment): SkData {
  return {
    guruId: Guru?.id ?? undefined,
    namaGuru: Guru?.nama_guru ?? '',
    nipGuru: ownNip(Guru?.nip),
    pangkatGol: Guru?.pangkat_golongan ?? '',
    pendidikanTerakhir: Guru?.pendidikan_terakhir ?? '',
    namaKelas: Kelas?.nama_kelas,
    jabatan: `WALI KELAS ${Kelas?.nama_kelas ?? ''}`,
    tmt: start_date ? formatTanggal(start_date, { day: '2-digit', month: 'long' }) : '',
  }
}

/** The school's profile, its record on the platform, and the date. A read that failed leaves its part out. */
export type DecreeSchool = {
  profile?: object | null
  tenant?: object | null
  town?: string
  principal?: { name: string; nip: string }
  activeYear?: string
  today: string
}

const first = (record: object | null | undefined, ...fields: string[]) =>
  fields
    .map((field): unknown => Reflect.get(record ?? {}, field))
    .find((value): value is string => typeof value === 'string' && !!value.trim()) ?? ''

const calendarYears = ({ today }: DecreeSchool) => `${today.slice(0, 4)}/${Number(today.slice(0, 4)) + 1}`

export const schoolYearOf = (school: DecreeSchool) =>
  school.activeYear ||
  first(school.profile, 'tahun_pelajaran', 'tahun_ajaran') ||
  first(school.tenant, 'tahun_pelajaran', 'tahun_ajaran') ||
  calendarYears(school)

const classOf = ({ namaKelas, jabatan }: SkData) => namaKelas || jabatan?.replace('WALI KELAS ', '') || ''

/** A value that nobody knows is `MISSING`. */
export function mergeValuesOf(data: SkData, school: DecreeSchool): MergeValues {
  const { profile, tenant, town: kabKota, principal } = school
  const namaKelas = classOf(data)
  const values = {
    namaGuru: data.namaGuru,
    nipGuru: data.nipGuru,
    pangkatGol: data.pangkatGol,
    namaKelas,
    jabatan: namaKelas && `WALI KELAS ${namaKelas}`,
    tmt: data.tmt,
    pendidikanTerakhir: data.pendidikanTerakhir,
    tahunPelajaran: data.tahunPelajaran || schoolYearOf(school),
    namaSekolah: first(profile, 'nama') || first(tenant, 'name'),
    kabKota,
    nomorSk: data.nomorSk,
    tanggalSk: data.tanggalSk,
    kotaSk: data.kotaSk || kabKota,
    namaKepala: data.namaKepalaSekolah || principal?.name,
    nipKepala: data.nipKepalaSekolah || principal?.nip,
    pangkatKepala: data.pangkatKepalaSekolah || first(profile, 'pangkat_kepala') || first(tenant, 'pangkat_kepala'),
  } satisfies Record<keyof MergeValues, string | undefined>
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, value || MISSING])) as MergeValues
}

/** The number as it was typed on the template, in a line of its own words or in a row of a table. */
function typedNumber(pages: SkPage[]) {
  const lines = pages
    .map(({ html }) => html.replace(/&nbsp;|\s+/g, ' '))
    .join('<br>')
    .replace(/<(?:br|\/(?:p|div|h\d|li|tr))\b[^>]*>/gi, '\n')
    .replace(/<\/t[dh]>/gi, '\t')
    .replace(/<[^>]*>/g, '')
  const number = /Nomor[ \t]*:[ \t]*([^\t\n]*)/i.exec(lines)?.[1]?.replace(/ +/g, ' ').trim()
  return number && !number.includes(MISSING) ? number : undefined
}

export const archiveEntryOf = (data: SkData, school: DecreeSchool, halaman_html: SkPage[]): NewSkArsip => ({
  guru_id: data.guruId || 'unknown',
  nama_guru: data.namaGuru || 'Guru',
  nama_kelas: classOf(data) || 'Kelas',
  tahun_pelajaran: data.tahunPelajaran || schoolYearOf(school),
  nomor_sk: data.nomorSk || typedNumber(halaman_html),
  tanggal_sk: data.tanggalSk || undefined,
  halaman_html,
})

/** Puts the letterhead above the first page, unless the template has one. */
export const withLetterhead = (pages: SkPage[], letterhead: string) =>
  pages.some(({ html }) => html.includes('kop-surat-shared'))
    ? pages
    : pages.map((page, n) => (n ? page : { ...page, html: letterhead + page.html }))

export const zipNameOf = (school: DecreeSchool) =>
  `SK_Wali_Kelas_Massal_${fileWord(school.activeYear || calendarYears(school))}.zip`

/** A name that no file of the package has yet, also where file systems do not tell capitals apart. */
export function decreeFileName(guruName: string, kelasName: string, taken: string[]) {
  const stem = `SK_Wali_Kelas_${fileWord(guruName)}_${fileWord(kelasName)}`
  const isTaken = (name: string) => taken.some((other) => other.toLowerCase() === name.toLowerCase())
  let name = `${stem}.html`
  for (let n = 2; isTaken(name); n++) name = `${stem}_${n}.html`
  return name
}
