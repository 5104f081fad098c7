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
