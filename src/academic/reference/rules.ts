/*
 * Holds the built-in choices of forms as pairs of value and label. Most are made by `optionsOf`
 * from a record of codes and names, some of which come from the student rules, so both places show
 * the same names. Provinces are different: there the name itself is the value.
 */
import { faithLabels, guardianRelationLabels, occupationLabels } from '@/students/identity/rules'

// The fixed choices of forms, for when the school's own lists cannot be read.

/** A code as records store it, and its name. */
export type ReferenceOption = { value: string; label: string }

/**
 * The choices appear in the order in which the record lists them. This holds because no key here
 * is a whole number: JavaScript would move a key such as "1" to the front, but "1_2_JUTA" stays
 * where it is.
 */
const optionsOf = (labels: Record<string, string>): ReferenceOption[] =>
  Object.entries(labels).map(([value, label]) => ({ value, label }))

/**
 * Exported beside its options, for looking up the name of a stored code.
 */
export const JENIS_KELAMIN_LABELS: Record<string, string> = { L: 'Laki-laki', P: 'Perempuan' }
export const JENIS_KELAMIN_OPTIONS = optionsOf(JENIS_KELAMIN_LABELS)

export const AGAMA_OPTIONS = optionsOf(faithLabels)

export const STATUS_SISWA_OPTIONS = optionsOf({
  AKTIF: 'Aktif',
  TIDAK_AKTIF: 'Tidak Aktif',
  LULUS: 'Lulus',
  PINDAH: 'Pindah',
  KELUAR: 'Keluar',
})

export const TRANSPORTASI_OPTIONS = optionsOf({
  JALAN_KAKI: 'Jalan Kaki',
  SEPEDA: 'Sepeda',
  SEPEDA_MOTOR: 'Sepeda Motor',
  MOBIL: 'Mobil',
  ANGKUTAN_UMUM: 'Angkutan Umum',
  ANTAR_JEMPUT: 'Antar Jemput',
})

export const PENDIDIKAN_OPTIONS = optionsOf({
  SD: 'SD/Sederajat',
  SMP: 'SMP/Sederajat',
  SMA: 'SMA/Sederajat',
  D1: 'Diploma 1',
  D2: 'Diploma 2',
  D3: 'Diploma 3',
  S1: 'Sarjana (S1)',
  S2: 'Magister (S2)',
  S3: 'Doktor (S3)',
  TIDAK_SEKOLAH: 'Tidak Sekolah',
})

/** What a family earns a month. */
export const PENGHASILAN_OPTIONS = optionsOf({
  KURANG_1_JUTA: 'Kurang dari Rp 1.000.000',
  '1_2_JUTA': 'Rp 1.000.000 - Rp 2.000.000',
  '2_3_JUTA': 'Rp 2.000.000 - Rp 3.000.000',
  '3_5_JUTA': 'Rp 3.000.000 - Rp 5.000.000',
  '5_10_JUTA': 'Rp 5.000.000 - Rp 10.000.000',
  LEBIH_10_JUTA: 'Lebih dari Rp 10.000.000',
  TIDAK_BERPENGHASILAN: 'Tidak Berpenghasilan',
})

export const PEKERJAAN_OPTIONS = optionsOf(occupationLabels)
export const HUBUNGAN_WALI_OPTIONS = optionsOf(guardianRelationLabels)

/**
 * One text, cut at its commas below; a name with a comma of its own would fall apart.
 */
const provinces = `Aceh, Sumatera Utara, Sumatera Barat, Riau, Kepulauan Riau, Jambi, Sumatera Selatan,
  Kepulauan Bangka Belitung, Bengkulu, Lampung, DKI Jakarta, Jawa Barat, Banten, Jawa Tengah, DI Yogyakarta, Jawa Timur,
  Bali, Nusa Tenggara Barat, Nusa Tenggara Timur, Kalimantan Barat, Kalimantan Tengah, Kalimantan Selatan,
  Kalimantan Timur, Kalimantan Utara, Sulawesi Utara, Gorontalo, Sulawesi Tengah, Sulawesi Barat, Sulawesi Selatan,
  Sulawesi Tenggara, Maluku, Maluku Utara, Papua, Papua Barat, Papua Barat Daya, Papua Selatan, Papua Tengah,
  Papua Pegunungan`

/** Records keep a region's name, not a code. */
export const regionOption = (nama: string): ReferenceOption => ({ value: nama, label: nama })

/**
 * The pattern takes the whitespace after a comma with it, line breaks included, so that "Kepulauan
 * Bangka Belitung" carries no indentation into its value.
 */
export const PROVINSI_OPTIONS = provinces.split(/,\s+/).map(regionOption)

/** A class with what wizards and recaps show beside its name. */
export type KelasOption = ReferenceOption & {
  nama_kelas: string
  tingkat: number
  /**
   * Null for a class without a major.
   */
  jurusan_id: string | null
  /**
   * Empty, not null, when the major or its name is unknown.
   */
  jurusan_nama: string
  /**
   * May be there with an empty `nama`, when a row gave the major's id alone.
   */
  Jurusan: { id: string; nama: string } | null
  is_active: boolean
  /**
   * Zero also when the server sent no count.
   */
  siswa_count: number
}
