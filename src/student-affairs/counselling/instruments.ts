/**
 * Holds the questionnaires a counsellor can score and turns the figures entered for one into a
 * result. An instrument lists its aspects and how many of them lead; resultOf takes it with a
 * tally keyed by aspect name and gives back a short score and a sentence with all figures. Nothing
 * is stored here, so the caller keeps the result.
 */
export type AssessmentInstrument = {
  code: string
  nama: string
  singkatan: string
  kategori: 'Massal' | 'Khusus'
  keterangan: string
  /** What the counsellor enters for each aspect. */
  guide: string
  aspects: string[]
  /** How many of the highest aspects make the result. */
  leading: number
}

/**
 * Shared by AKPD and DCM; a change here alters both.
 */
const fields = ['Pribadi', 'Sosial', 'Belajar', 'Karir']
const marked = 'Isi jumlah butir yang ditandai siswa pada tiap bidang.'

/**
 * The order of the aspects counts: the figures are listed in it, and it decides between equal
 * counts. Their names are the keys of the tally, so renaming one makes figures entered under the
 * old name count as 0.
 */
export const instruments: AssessmentInstrument[] = [
  {
    code: 'VAK',
    nama: 'Angket Gaya Belajar (V-A-K)',
    singkatan: 'Gaya Belajar',
    kategori: 'Massal',
    keterangan: 'Mengidentifikasi kecenderungan gaya belajar siswa (Visual, Auditori, Kinestetik).',
    guide: 'Isi jumlah jawaban siswa untuk tiap gaya belajar.',
    aspects: ['Visual', 'Auditori', 'Kinestetik'],
    leading: 1,
  },
  {
    code: 'AKPD',
    nama: 'AKPD (Angket Kebutuhan Peserta Didik)',
    singkatan: 'AKPD',
    kategori: 'Massal',
    keterangan: 'Asesmen kebutuhan siswa untuk penyusunan program BK tahunan.',
    guide: marked,
    aspects: fields,
    leading: 1,
  },
  {
    code: 'AUM_UMUM',
    nama: 'AUM Umum (Alat Ungkap Masalah)',
    singkatan: 'AUM Umum',
    kategori: 'Massal',
    keterangan: 'Mengungkapkan masalah-masalah umum siswa dalam berbagai aspek kehidupan.',
    guide: marked,
    aspects: [
      'Kesehatan',
      'Diri Pribadi',
      'Hubungan Sosial',
      'Ekonomi',
      'Karir',
      'Pendidikan',
      'Agama & Moral',
      'Pergaulan',
      'Keluarga',
      'Waktu Senggang',
    ],
    leading: 2,
  },
  {
    code: 'AUM_PTSDL',
    nama: 'AUM PTSDL (Masalah Belajar)',
    singkatan: 'AUM PTSDL',
    kategori: 'Massal',
    keterangan: 'Mengungkapkan masalah belajar siswa (Prasyarat, Terbiasa, Sikap, Disiplin, Lambat).',
    guide: marked,
    aspects: ['Prasyarat', 'Terbiasa', 'Sikap', 'Disiplin', 'Lambat'],
    leading: 1,
  },
  {
    code: 'DCM',
    nama: 'DCM (Daftar Cek Masalah)',
    singkatan: 'DCM',
    kategori: 'Khusus',
    keterangan: 'Daftar cek untuk mengidentifikasi jenis masalah yang dialami siswa.',
    guide: marked,
    aspects: ['Kesehatan', 'Ekonomi', 'Keluarga', ...fields],
    leading: 2,
  },
  {
    code: 'Sosiometri',
    nama: 'Sosiometri Hubungan Sosial',
    singkatan: 'Sosiometri',
    kategori: 'Khusus',
    keterangan: 'Mengukur hubungan sosial dan keterasingan siswa dalam kelas.',
    guide: 'Isi berapa teman sekelas yang memilih, menolak, atau tidak menyebut siswa ini.',
    aspects: ['Dipilih', 'Ditolak', 'Tidak Disebut'],
    leading: 3,
  },
  {
    code: 'ITP',
    nama: 'Inventori Tugas Perkembangan (ITP)',
    singkatan: 'ITP',
    kategori: 'Massal',
    keterangan: 'Mengukur pencapaian tingkat tugas perkembangan siswa.',
    guide: 'Isi skor siswa pada tiap aspek perkembangan.',
    aspects: [
      'Religius',
      'Etis',
      'Emosional',
      'Intelektual',
      'Tanggung Jawab',
      'Peran Sosial',
      'Penerimaan Diri',
      'Kemandirian',
      'Wawasan Karir',
      'Teman Sebaya',
    ],
    leading: 2,
  },
  {
    code: 'RIASEC',
    nama: 'Kuesioner Minat Karir (RIASEC)',
    singkatan: 'RIASEC',
    kategori: 'Massal',
    keterangan: 'Mengidentifikasi kecenderungan orientasi karir siswa.',
    guide: 'Isi jumlah kegiatan yang disukai siswa pada tiap tipe minat.',
    aspects: ['Realistis', 'Investigatif', 'Artistik', 'Sosial', 'Enterprising', 'Konvensional'],
    leading: 3,
  },
]

/** The highest aspects, with those that tie with the last of them, and a sentence of all the figures. */
export function resultOf({ aspects, leading }: AssessmentInstrument, tally: Record<string, number>) {
  // An aspect without a figure counts as 0, and a tally key that is no aspect is ignored.
  const counted = aspects.map((name) => ({ name, count: tally[name] ?? 0 }))
  // Zeros never lead. Filtering makes a new array, so sorting it leaves counted in its own order
  // for the sentence.
  const ranked = counted.filter(({ count }) => count > 0).sort((a, b) => b.count - a.count)
  // The count of the last leading place is the limit. VAK with 7, 2 and 7 has one place, so the
  // limit is 7 and both sevens stay. With fewer aspects than places it falls to 0 and all ranked
  // ones stay.
  const least = ranked[leading - 1]?.count ?? 0
  return {
    score: ranked
      .filter(({ count }) => count >= least)
      .map(({ name, count }) => `${name} (${count})`)
      .join(', '),
    figures: `Rincian: ${counted.map(({ name, count }) => `${name} ${count}`).join(', ')}.`,
  }
}

/**
 * Goes by the name alone, so any name without one of these two words, matched with their capitals,
 * counts as Massal.
 */
export const assessmentKind = (name: string) => (/DCM|Sosiometri/.test(name) ? 'Asesmen Khusus' : 'Asesmen Massal')
