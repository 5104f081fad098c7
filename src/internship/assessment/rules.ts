/** A company that takes interns. */
export type Mitra = {
  id: string
  nama: string
  bidang: string
  /** How many interns it takes; 0 is no limit. */
  kuota_pkl: number
  _count: { SiswaPkl: number }
}

/** What the defence of an internship was given, by the teacher who examined it. */
type DefenceGrades = {
  penguji_id?: string | null
  sidang_portofolio?: number | null
  sidang_materi?: number | null
  sidang_komunikasi?: number | null
  sidang_sikap?: number | null
}

export type RekapPkl = { id: string; nilai_json?: DefenceGrades | null }

export const PKL_SCORES = [
  'hard_kompetensi_teknis',
  'hard_sop_k3lh',
  'hard_alur_bisnis',
  'soft_kedisiplinan',
  'soft_kerajinan_inisiatif',
  'soft_kerjasama',
  'soft_kejujuran',
  'soft_tanggung_jawab',
] as const

type Texts<Field extends string> = Partial<Record<Field, string | null>>
type Numbers<Field extends string> = Partial<Record<Field, number | null>>
type Major = Texts<'nama'> & { ProgramKeahlian?: Texts<'nama'> | null }

/** A student's place at a company. */
export type Penempatan = Texts<'id' | 'siswa_id' | 'updated_at' | 'tanggal_mulai' | 'tanggal_selesai'> &
  Texts<'mitra_nama' | 'alamat_dudi' | 'instruktur_nama' | 'penanggung_jawab_nama' | 'penanggung_jawab_jabatan'> &
  Texts<'catatan_pkl' | 'deskripsi_tp' | 'predikat_pkl' | 'nomor_sertifikat'> &
  Texts<'program_keahlian' | 'konsentrasi_keahlian'> &
  Numbers<(typeof PKL_SCORES)[number] | 'nilai_akhir_pkl'> &
  Numbers<`${'sakit' | 'izin' | 'alpa'}_pkl` | `auto_${'sakit' | 'izin' | 'alpa'}`> & {
    Siswa?:
      | (Texts<'id' | 'nis' | 'nisn' | 'nama_siswa' | 'kelas_id' | 'tempat_lahir' | 'tanggal_lahir' | 'foto'> & {
          Kelas?: (Texts<'nama_kelas'> & { Jurusan?: Major | null }) | null
          Jurusan?: Major | null
        })
      | null
    Mitra?: Texts<'nama' | 'alamat' | 'pic_nama' | 'pic_jabatan' | 'pimpinan_nama'> | null
    Pembimbing?: Texts<'nama_guru' | 'nama' | 'nip'> | null
    referensi_sertifikat?:
      | (Texts<'nomor_surat' | 'tempat_terbit' | 'tanggal_terbit' | 'penandatangan_nama' | 'penandatangan_nip'> & {
          durasi_jp?: number | string | null
        })
      | null
  }

/** A placement with what else its certificate needs. */
export type SertifikatPklAnswer = Penempatan &
  Texts<'assessment_mode' | 'pembimbing_nama' | 'pembimbing_nip'> &
  Numbers<'nilai_laporan' | 'nilai_sidang' | `weight_${'dudi' | 'laporan' | 'sidang'}`> & {
    sekolah?: Record<string, unknown> | null
  }

/** A partner with the places that are taken and left. */
export function withPlaces<Partner extends Pick<Mitra, 'kuota_pkl' | '_count'>>(mitra: Partner) {
  const terisi = mitra._count.SiswaPkl
  const kuota = mitra.kuota_pkl
  return { ...mitra, terisi, kuota, sisa: Math.max(0, kuota - terisi), isPenuh: kuota > 0 && terisi >= kuota }
}

/** `PT Maju (Otomotif) • (Sisa 3/10 slot)` */
export function mitraLabel({ nama, bidang, terisi, kuota, sisa, isPenuh }: ReturnType<typeof withPlaces<Mitra>>) {
  const name = `${nama}${bidang && ` (${bidang})`}`
  if (isPenuh) return `${name} • [PENUH: ${terisi}/${kuota}]`
  if (kuota > 0) return `${name} • (Sisa ${sisa}/${kuota} slot)`
  return terisi > 0 ? `${name} • (${terisi} siswa aktif)` : name
}
