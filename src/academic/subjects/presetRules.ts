import type { Jurusan } from '@/academic/majors/rules'
import type { MapelPreset } from '@/academic/presets/rules'
import { isVocational } from '@/academic/rules'

import type { Mapel } from './rules'

/** Of the platform's subjects for a school's level, those that its curriculum has. */
export const offeredPresets = (
  presets: MapelPreset[],
  { jenjang, kurikulum }: { jenjang: string; kurikulum: string },
) =>
  presets.filter(({ category, kode_mapel }) =>
    kurikulum === 'K13' ? category !== 'SENI_PILIHAN' : isVocational(jenjang) || kode_mapel !== 'SENI',
  )

/** By which of its names a major's competency is known to the platform; the first that fits decides. */
const competencies: [key: string, name: RegExp][] = [
  ['RPL', /rpl|rekayasa.*perangkat.*lunak/i],
  ['TKJ', /tkj|komputer.*jaringan/i],
  ['AKL', /akl|akuntansi/i],
  ['MPLB', /mplb|perkantoran|administrasi.*perkantoran/i],
  ['DKV', /dkv|multimedia|desain.*komunikasi.*visual/i],
  ['TBSM', /tbsm|sepeda.*motor/i],
  ['TKR', /tkr|kendaraan.*ringan/i],
  ['TP', /\btp\b|pemesinan|mesin/i],
  ['PH', /\bph\b|perhotelan/i],
  ['KL', /\bkl\b|kuliner|jasa.*boga/i],
  ['TB', /\btb\b|tata.*busana|busana/i],
  ['TAV', /tav|audio.*video/i],
  ['TOI', /toi|otomasi.*industri/i],
]

export const competencyOf = ({ singkatan, kode, nama }: Pick<Jurusan, 'singkatan' | 'kode' | 'nama'>) =>
  competencies.find(([, pattern]) => [singkatan, kode, nama].some((text) => pattern.test(text)))?.[0]

const compulsory: [words: string, tag: string][] = [
  ['praktik kerja lapangan', 'PKL Wajib'],
  ['projek kreatif', 'PKK Wajib'],
  ['dasar-dasar', 'Dasar Program'],
]

/** What a subject is to its major: everyone takes it, or only those who specialise. */
export const productiveTag = ({ nama_mapel }: Pick<MapelPreset, 'nama_mapel'>) =>
  compulsory.find(([words]) => nama_mapel.toLowerCase().includes(words))?.[1] ?? 'Konsentrasi'

/** Subjects that schools of a level usually take over. */
export const isGeneral = ({ category, kode_mapel }: MapelPreset) =>
  ['UMUM', 'KEAGAMAAN', 'UMUM_KELAS10'].includes(category) || kode_mapel === 'SRPA'

/** Which presets a school has already, by name or by code. Behind a code may stand the school's mark. */
export function presenceTest(subjects: Mapel[], tenantId = '') {
  const codes = new Set(subjects.map(({ kode_mapel }) => kode_mapel.toUpperCase()).filter(Boolean))
  const names = new Set(subjects.map(({ nama_mapel }) => nama_mapel.trim().toUpperCase()))
  return ({ kode_mapel, nama_mapel }: MapelPreset) => {
    const code = kode_mapel.toUpperCase()
    return (
      codes.has(code) ||
      codes.has(`${code}-${tenantId.slice(0, 4).toUpperCase()}`) ||
      names.has(nama_mapel.trim().toUpperCase())
    )
  }
}

const families: [words: RegExp, colour: string][] = [
  [/UMUM/, 'bg-indigo-soft text-indigo-ink'],
  [/KEJURUAN|PRODUCTIVE|RPL|TKJ|AKL/, 'bg-emerald-soft text-emerald-ink'],
  [/MULOK|LOKAL/, 'bg-sky-soft text-sky-ink'],
  [/PILIHAN|PEMINATAN/, 'bg-amber-soft text-amber-ink'],
]

/** The colour that tells general, vocational, local and elective subjects apart. */
export const categoryColour = (category: string) =>
  families.find(([words]) => words.test(category.toUpperCase()))?.[1] ?? 'bg-slate-soft text-slate-ink'
