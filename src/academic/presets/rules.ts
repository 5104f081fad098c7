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
