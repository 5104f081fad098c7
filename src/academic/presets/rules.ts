import { groupsOf } from '@/core/groups'
import { JENJANG_TINGKAT_MAP } from '@/curriculum/rules'

// The platform's catalogues, from which schools fill their own lists.

export type PresetJurusan = { id: string; program_preset_id: string; nama: string; kode: string; singkatan: string }

export type ProgramPreset = {
  id: string
  bidang_keahlian: string
  nama: string
  kode: string
  singkatan: string
  jurusan_presets: PresetJurusan[]
}

export type MapelPreset = {
  id: string
  jenjang: string
  /** `UMUM`, `KEJURUAN` and others; schools treat some of them apart. */
  category: string
  nama_mapel: string
  kode_mapel: string
}

/** One topic that teachers may take for a lesson. */
export type TopikPreset = {
  id: string
  jenjang: string
  nama_mapel: string
  kode_mapel: string
  fase: string
  tingkat: number
  judul_topik: string
  deskripsi: string
  /** `UMUM`, `KEJURUAN` or `P5` */
  kategori: string
}

export const TOPIK_JENJANG_LIST = ['SD', 'MI', 'SMP', 'MTs', 'SMA', 'MA', 'SMK', 'MAK', 'ALL'].map((value) => {
  return { value, label: value }
})

export const TOPIK_KATEGORI_LIST = [
  { value: 'UMUM', label: 'UMUM (KBM Reguler)' },
  { value: 'KEJURUAN', label: 'KEJURUAN (SMK/MAK)' },
  { value: 'P5', label: 'PROJEK P5' },
]

// Religious schools have the grades of their general counterparts.
const counterparts: Record<string, keyof typeof JENJANG_TINGKAT_MAP> = { MI: 'SD', MTs: 'SMP', MA: 'SMA', MAK: 'SMK' }

/** The grades that a topic for this level may be meant for, each with its phase of the curriculum. */
export const gradesForTopics = (jenjang: string) =>
  JENJANG_TINGKAT_MAP[counterparts[jenjang] ?? (jenjang as keyof typeof JENJANG_TINGKAT_MAP)] ?? JENJANG_TINGKAT_MAP.SMK

/** The topics of each subject of a level, in the order in which the list first names them. */
export const topicGroups = (topics: TopikPreset[]) =>
  groupsOf(topics, (topic) => `${topic.jenjang} - ${topic.nama_mapel}`)
