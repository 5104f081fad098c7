import {
  AGAMA_OPTIONS,
  HUBUNGAN_WALI_OPTIONS,
  PEKERJAAN_OPTIONS,
  PENDIDIKAN_OPTIONS,
  PENGHASILAN_OPTIONS,
  PROVINSI_OPTIONS,
  TRANSPORTASI_OPTIONS,
  type ReferenceOption,
} from '@/academic/reference/rules'
import { withoutUnseen, type Guesses } from '@/core/edits'
import { withPlainQuotes } from '@/core/format'
import { defaultProvince } from '@/core/installation'
import { dayOf } from '@/core/records'
import { isAttending, leavesOn, type HistoryEntry, type Siswa, type SiswaBody } from '@/students/rules'

const squeezed = (text: string) => text.toLowerCase().replace(/[\s_-]/g, '')

/** The label of a stored choice, however that was written. What the list does not know stays as it is. */
export function normalizeOptionLabel(stored: string | null | undefined, options: ReferenceOption[]) {
  if (!stored) return ''
  const wanted = stored.trim().toLowerCase()
  const found =
    options.find(({ label }) => label.toLowerCase() === wanted) ??
    options.find(({ value }) => value.toLowerCase() === wanted) ??
    options.find(({ label, value }) => [label, value].map(squeezed).includes(squeezed(wanted)))
  return found?.label ?? stored
}

/** The fields that hold the label of a choice, not its code. */
export const codedFields = {
  agama: AGAMA_OPTIONS,
  provinsi: PROVINSI_OPTIONS,
  transportasi: TRANSPORTASI_OPTIONS,
  pekerjaan_ayah: PEKERJAAN_OPTIONS,
  pekerjaan_ibu: PEKERJAAN_OPTIONS,
  pekerjaan_wali: PEKERJAAN_OPTIONS,
  pendidikan_ayah: PENDIDIKAN_OPTIONS,
  pendidikan_ibu: PENDIDIKAN_OPTIONS,
  penghasilan_ayah: PENGHASILAN_OPTIONS,
  penghasilan_ibu: PENGHASILAN_OPTIONS,
  penghasilan_wali: PENGHASILAN_OPTIONS,
  hubungan_wali: HUBUNGAN_WALI_OPTIONS,
}

const filled = <Name extends string, Value>(names: readonly Name[], value: (name: Name) => Value) =>
  Object.fromEntries(names.map((name) => [name, value(name)])) as Record<Name, Value>

const guardianFields = [
  'nama_wali',
  'nik_wali',
  'hubungan_wali',
  'pekerjaan_wali',
  'penghasilan_wali',
  'no_hp_wali',
] as const
const dateFields = ['tanggal_lahir', 'tanggal_masuk', 'tanggal_keluar'] as const
const numberFields = ['tinggi_badan', 'berat_badan', 'anak_ke'] as const
const textFields = [
  ...(['nama_siswa', 'nis', 'nik', 'no_kk', 'nisn', 'no_rfid', 'email', 'kelas_id', 'status'] as const),
  ...(['alasan_keluar', 'tempat_lahir', 'jenis_kelamin', 'no_hp', 'agama', 'hobi', 'cita_cita'] as const),
  ...(['sekolah_asal', 'no_ijazah_smp', 'transportasi', 'ekskul_1', 'ekskul_2', 'no_hp_ortu', 'alamat_ortu'] as const),
  ...(['alamat', 'dusun', 'kelurahan', 'kecamatan', 'kabupaten', 'provinsi', 'rt', 'rw', 'kode_pos'] as const),
  ...(['nama_ayah', 'nik_ayah', 'pekerjaan_ayah', 'pendidikan_ayah', 'penghasilan_ayah', 'no_hp_ayah'] as const),
  ...(['nama_ibu', 'nik_ibu', 'pekerjaan_ibu', 'pendidikan_ibu', 'penghasilan_ibu', 'no_hp_ibu'] as const),
  ...guardianFields,
  ...dateFields,
]

export type StudentFormValues = Record<(typeof textFields)[number], string> &
  Record<(typeof numberFields)[number], number | null> &
  Record<'is_osis' | 'is_mpk', boolean>

/** A student's record, or what a session knows of one. */
export type StudentSource = Partial<Siswa> & { nama?: string; name?: string; email?: string; nama_kelas?: string }

/** `2009-12-05`. What reads as no date is kept. */
function toDay(value: string | undefined) {
  if (!value || /^\d{4}-\d\d-\d\d(T|$)/.test(value)) return dayOf(value)
  return Number.isNaN(Date.parse(value)) ? value : dayOf(new Date(value).toISOString())
}

/** What a record says, as the profile and the form word it. */
export function recordedValues(source: StudentSource): StudentFormValues {
  const coded = Object.keys(codedFields) as (keyof typeof codedFields)[]
  return {
    ...filled(textFields, (name) => source[name] || ''),
    ...filled(dateFields, (name) => toDay(source[name])),
    ...filled(numberFields, (name) => source[name] ?? null),
    ...filled(coded, (name) => normalizeOptionLabel(source[name], codedFields[name])),
    // What is recorded about a guardian without a name is left over from an earlier one.
    ...(!source.nama_wali?.trim() && filled(guardianFields, () => '')),
    nama_siswa: source.nama_siswa || source.nama || '',
    email: source.User?.email || source.email || '',
    kelas_id: source.kelas_id || source.Kelas?.id || '',
    status: source.status || 'AKTIF',
    jenis_kelamin: source.jenis_kelamin || 'L',
    dusun: (source.dusun !== source.alamat && source.dusun) || '',
    is_osis: !!source.is_osis,
    is_mpk: !!source.is_mpk,
  }
}

/** The form preselects what is usual where the record is silent. */
export function formValuesOf(source: StudentSource): StudentFormValues {
  const values = recordedValues(source)
  return { ...values, agama: values.agama || 'Islam', provinsi: values.provinsi || defaultProvince }
}

/** What the form preselects, by the section that shows it. */
const sections = {
  personal: {
    guesses: ['agama', 'jenis_kelamin'],
    beside: ['tempat_lahir', 'tanggal_lahir', 'hobi', 'cita_cita', ...numberFields],
  },
  contact: {
    guesses: ['provinsi'],
    beside: ['alamat', 'dusun', 'kelurahan', 'kecamatan', 'kabupaten', 'rt', 'rw', 'kode_pos'],
  },
} as const satisfies Record<string, Guesses<keyof StudentFormValues>>

/** Without what the form has preselected and nobody has seen. */
export function withoutGuesses(
  body: SiswaBody,
  values: StudentFormValues,
  source: StudentSource,
  { shows, photo }: { shows: string[]; photo?: File },
): SiswaBody {
  const before = formValuesOf(source)
  const changed = (Object.keys(values) as (keyof StudentFormValues)[]).filter((name) => values[name] !== before[name])
  return withoutUnseen(body, source, sections, (one) => shows.includes(one), photo ? [...changed, 'foto'] : changed)
}

/** Name, numbers, placement and standing are the school's to change: nobody else's body carries them. */
export function buildStudentPayload(values: StudentFormValues, isStaffEditor: boolean): SiswaBody {
  const { nama_siswa, nis, kelas_id, status, no_rfid, email, tanggal_masuk, tanggal_keluar, alasan_keluar, ...own } =
    values
  const guardian = values.nama_wali.trim()
  const biodata = {
    ...own,
    tanggal_lahir: values.tanggal_lahir || null,
    ...filled(guardianFields, (name) => (guardian && values[name]) || null),
    nama_wali: guardian || null,
  }
  if (!isStaffEditor) return biodata
  const hasLeft = (!!status && !isAttending({ status })) || !!leavesOn({ status, tanggal_keluar })
  return {
    ...biodata,
    nama_siswa: withPlainQuotes(nama_siswa).trim() || undefined,
    nis: nis.trim() || undefined,
    no_rfid: no_rfid.trim() || null,
    email: email.trim() || undefined,
    kelas_id: kelas_id || undefined,
    status: status || 'AKTIF',
    tanggal_masuk: tanggal_masuk || null,
    tanggal_keluar: (hasLeft && tanggal_keluar) || null,
    alasan_keluar: (hasLeft && alasan_keluar) || null,
  }
}

/**
 * What a student has changed of the own record. The rest is not sent: the office may have corrected it since this device
 * read it.
 */
export function ownChanges(values: StudentFormValues, source: StudentSource): SiswaBody {
  const known = buildStudentPayload(recordedValues(source), false)
  const changed = Object.entries(buildStudentPayload(values, false)).filter(
    ([field, value]) => value !== known[field as keyof SiswaBody],
  )
  return Object.fromEntries(changed)
}

/** The latest semester first. "Genap" follows "Ganjil" in the alphabet as it does in the year. */
export const newestFirst = (entries: HistoryEntry[]) =>
  entries.toSorted(
    (a, b) =>
      (b.tahunPelajaran?.tahun ?? '').localeCompare(a.tahunPelajaran?.tahun ?? '') ||
      (b.semester?.nama_semester ?? '').localeCompare(a.semester?.nama_semester ?? ''),
  )

export const exitBundleName = (nama: string) => `Exit_Bundle_${nama.replace(/\s+/g, '_')}.zip`
