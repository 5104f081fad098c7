import { z } from 'zod'

import { withoutUnseen, type Guesses } from '@/core/edits'
import { withPlainQuotes } from '@/core/format'
import { getTenantToday } from '@/core/time'
import type { Guru } from '@/teachers/rules'

import { accountEmail, withoutBlanks } from './rules'

/** A new person's form. */
export const newGuru = {
  nama: '',
  nip: '',
  nuptk: '',
  npwp: '',
  nik: '',
  no_kk: '',
  nama_ibu_kandung: '',
  email: '',
  no_hp: '',
  tempat_lahir: '',
  tanggal_lahir: '',
  jenis_kelamin: 'L',
  agama: 'ISLAM',
  alamat: '',
  rt: '',
  rw: '',
  dusun: '',
  provinsi: '',
  kabupaten: '',
  kecamatan: '',
  kelurahan: '',
  kode_pos: '',
  jenis_ptk: 'PENDIDIK',
  status_kepegawaian: 'PNS',
  pangkat_golongan: '',
  tmt_guru: '',
  pendidikan_terakhir: 'S1',
  status: 'ACTIVE',
  rfid_tag: '',
  max_jp: null as number | null,
  foto: '',
  mapel_ids: [] as string[],
}

export type GuruFormValues = typeof newGuru

/** One's own form: how somebody is employed is for the office to say. */
export const ownGuru: GuruFormValues = { ...newGuru, status_kepegawaian: '' }

/** Somebody of whom nothing is known yet. */
export const unknownGuru: GuruFormValues = {
  ...newGuru,
  jenis_kelamin: '',
  agama: '',
  jenis_ptk: '',
  status_kepegawaian: '',
  pendidikan_terakhir: '',
}

const texts = Object.entries(newGuru).filter(([, value]) => typeof value === 'string')
const text = Object.fromEntries(texts.map(([name]) => [name, z.string()])) as {
  [Name in Exclude<keyof GuruFormValues, 'max_jp' | 'mapel_ids'>]: z.ZodString
}

const officialNumber = z.string().transform(withoutBlanks)

export const guruFormSchema = z.object({
  ...text,
  nama: z
    .string()
    .transform((name) => withPlainQuotes(name).trim().replace(/\s+/g, ' '))
    .pipe(z.string().min(1, 'Nama wajib diisi')),
  nip: officialNumber.pipe(z.string().max(18, 'NIP maksimal 18 karakter')),
  nuptk: officialNumber,
  nik: officialNumber,
  no_kk: officialNumber,
  tanggal_lahir: z
    .string()
    .refine((date) => date.slice(0, 10) <= getTenantToday(), 'Tanggal lahir tidak boleh setelah hari ini'),
  email: accountEmail(),
  max_jp: z.number().int('JP harus bilangan bulat').min(0, 'JP minimal 0').nullable(),
  mapel_ids: z.array(z.string()),
})

/** What a stored record fills its form with. Where it says nothing, the form says what is usual. */
export function valuesOf(guru: Guru, usual = newGuru): GuruFormValues {
  const { User, nama_guru, no_rfid, max_jp, ...same } = guru
  const known = Object.fromEntries(Object.keys(usual).map((name) => [name, same[name as keyof typeof same]]))
  const filled = Object.fromEntries(Object.entries(known).filter(([, value]) => value))
  return {
    ...usual,
    ...(filled as Partial<GuruFormValues>),
    nama: nama_guru,
    email: guru.email || User?.email || '',
    no_hp: guru.no_hp || User?.no_hp || '',
    foto: guru.foto || User?.foto || '',
    status: User?.status || 'ACTIVE',
    rfid_tag: no_rfid,
    max_jp,
  }
}

const groups = {
  pribadi: {
    guesses: ['jenis_kelamin', 'agama'],
    beside: ['nik', 'no_kk', 'tempat_lahir', 'tanggal_lahir', 'nama_ibu_kandung'],
  },
  kepegawaian: {
    guesses: ['status_kepegawaian', 'pendidikan_terakhir', 'jenis_ptk'],
    beside: ['pangkat_golongan', 'tmt_guru'],
  },
} as const satisfies Record<string, Guesses<keyof GuruFormValues>>

/** The names of the fields that say something else than when the form was opened. */
export const changedFields = ({ mapel_ids: _own, ...values }: GuruFormValues, stored?: GuruFormValues) =>
  Object.entries(values).flatMap(([name, value]) =>
    (value ?? '') === (stored?.[name as keyof typeof values] ?? '') ? [] : name,
  )

/** Without what the form guesses on a tab that was never open, or beside a change of something else. */
export const seenOf = <Body extends object>(
  body: Body,
  guru: Guru,
  seen: Record<keyof typeof groups, boolean>,
  changed: string[] = [],
) => withoutUnseen(body, guru, groups, (tab) => seen[tab], changed)

/** What somebody may be without. */
export const optionalFields = [
  'nip',
  'nuptk',
  'nik',
  'no_kk',
  'npwp',
  'nama_ibu_kandung',
  'tempat_lahir',
  'dusun',
  'kelurahan',
  'kecamatan',
  'kabupaten',
  'provinsi',
  'rt',
  'rw',
  'kode_pos',
  'pangkat_golongan',
  'tmt_guru',
] as const

/**
 * The record as the server takes it. What was never filled in is left out, what has been emptied is cleared. Nobody goes
 * without an address to sign in with, a phone number and a birthday: a new person gets stand-ins for them.
 */
export function bodyOf(values: GuruFormValues, stored?: Partial<GuruFormValues>) {
  const optional = <Value>(name: keyof GuruFormValues, value: Value) => {
    if (value || value === 0) return value
    return stored?.[name] || stored?.[name] === 0 ? null : undefined
  }
  const { nama, email, no_hp, tanggal_lahir } = values
  return {
    ...Object.fromEntries(optionalFields.map((name) => [name, optional(name, values[name])])),
    foto: optional('foto', values.foto),
    nama_guru: nama,
    email: email || undefined,
    no_hp: no_hp.trim() ? no_hp : stored ? undefined : '000000000',
    alamat: values.alamat,
    tanggal_lahir: tanggal_lahir.trim() ? tanggal_lahir : stored ? undefined : '1990-01-01',
    jenis_kelamin: values.jenis_kelamin,
    status_kepegawaian: values.status_kepegawaian || undefined,
    agama: values.agama,
    pendidikan_terakhir: values.pendidikan_terakhir,
    status: values.status,
    no_rfid: optional('rfid_tag', values.rfid_tag.trim()),
    max_jp: optional('max_jp', values.max_jp),
    jenis_ptk: values.jenis_ptk,
  }
}
