/*
 * Holds the shapes of what the portal reads and sends, and the pure rules that go with them: which
 * school an address means, how a document becomes a text file, how wide a quota bar is, and how
 * positions are grouped. The types are built from Texts, for fields that may be missing or null,
 * and from Record, for fields that must be there. Nothing here keeps state or makes a request.
 */
import { formatTanggalIndonesia } from '@/core/dates'
import type { StrukturKurikulum } from '@/curriculum/structure/rules'
import type { Lowongan } from '@/internship/job-board/rules'
import type { LetterheadRecord } from '@/print/letterhead/rules'

type Text = string | null
/**
 * Each named field may be absent, null or a text, so readers have to handle all three, and the
 * empty text as well.
 */
type Texts<Name extends string> = Partial<Record<Name, Text>>

export const SOCIAL_NETWORKS = { instagram: 'Instagram', facebook: 'Facebook', youtube: 'YouTube', tiktok: 'TikTok' }
/**
 * Taken from the keys above, so adding a network there also widens social_links in the settings.
 */
export type SocialNetwork = keyof typeof SOCIAL_NETWORKS

/**
 * The settings as the public profile returns them. The save call takes other names and forms:
 * hero_title is sent as web_hero_title, and switches as text.
 */
export type PortalWebConfig = Texts<
  | 'theme_color'
  | 'hero_title'
  | 'hero_subtitle'
  | 'sambutan_kepsek'
  | 'foto_kepsek'
  | 'visi'
  | 'ppdb_url'
  | 'ppdb_announcement'
  | 'graduation_announce_date'
  | 'tefa_whatsapp'
> & {
  hero_images?: string[]
  misi?: string[]
  ppdb_active?: boolean
  /** Missing counts as on. */
  graduation_announce_active?: boolean
  social_links?: Texts<SocialNetwork>
}

/**
 * Only the name is certain. Everything else may be missing, the stats and the settings included,
 * so a new school still has a valid profile.
 */
export type PortalProfile = { nama: string } & Texts<
  | 'jenjang'
  | 'npsn'
  | 'alamat'
  | 'kelurahan'
  | 'kecamatan'
  | 'kota'
  | 'provinsi'
  | 'kode_pos'
  | 'telepon'
  | 'email'
  | 'website'
  | 'logo_url'
  | 'kepala_sekolah'
  | 'nip_kepala'
  | 'timezone'
> & {
    /**
     * The template spells out five keys, from total_siswa to total_fasilitas, and each of them may
     * be missing.
     */
    stats?: Partial<Record<`total_${'siswa' | 'guru' | 'jurusan' | 'mitra_industri' | 'fasilitas'}`, number>>
    web_config?: PortalWebConfig | null
  }

export type LivePulse = Texts<'tahun_ajaran' | 'semester' | 'status_pembiasaan_pagi'> &
  Record<'indeks_kehadiran_siswa' | 'indeks_kehadiran_guru' | 'sesi_kbm_terlaksana_pct' | 'total_rombel_aktif', number>

export type PortalEvent = Record<'id' | 'judul' | 'jenis' | 'tanggal_mulai' | 'tanggal_selesai', string> &
  Texts<'keterangan'>
export type PortalActivity = Record<'id' | 'nama' | 'tipe', string> &
  Texts<'waktu_mulai' | 'waktu_selesai'> & { jadwal_hari?: string[] | null; jumlah_anggota: number }
export type PortalCalendar = { tahun_ajaran: string; calendar: PortalEvent[]; ekskul: PortalActivity[] }

export type PortalMajor = { id: string; nama: string; jumlah_kelas: number } & Texts<
  'kode' | 'singkatan' | 'warna' | 'durasi_jurusan' | 'program_keahlian'
>
export type PortalStaff = { id: string; nama_guru: string; mata_pelajaran?: string[] } & Texts<
  'foto' | 'jabatan' | 'jenis_ptk'
>
export type PortalAchievement = Record<'id' | 'tanggal' | 'nama_prestasi', string> &
  Texts<'kategori' | 'nama_siswa' | 'nama_kelas' | 'keterangan'>
export type PortalFacility = { id: string; nama: string } & Texts<'deskripsi' | 'unit_jurusan'>
export type PublicDocument = Record<'nomor_dokumen' | 'judul' | 'kategori' | 'tanggal_publikasi', string> &
  Texts<'ringkasan'>
export type PortalPosition = Record<'id' | 'jabatan_kode' | 'jabatan_nama' | 'nama_pejabat', string> &
  Texts<'nip' | 'unit_label'>

type PortalPartner = {
  mitra_id: string
  nama_mitra: string
  jumlah_siswa: number
  kuota_pkl?: number | null
} & Texts<'bidang' | 'alamat'>
export type PortalHubin = {
  mitra: PortalPartner[]
  /**
   * Picks its fields from the job board's own type, so a renamed field there shows up here as a
   * type error.
   */
  lowongan: Pick<Lowongan, 'id' | 'judul_posisi' | 'perusahaan_nama' | 'tanggal_tutup'>[]
  tefa_projects: ({ id: string; nama_proyek: string; nilai_kontrak?: number | null } & Texts<'deskripsi'>)[]
}

export type PortalCurriculum = {
  /** The weekly hours of one grade in one major. */
  struktur?: { label: string; mapel: { nama: string; jp: number }[] }[]
  /** The whole structure, for its sheet. */
  lembar?: { kop: LetterheadRecord; tahun: string; baris: StrukturKurikulum[] } | null
  p5?: ({ id: string; judul: string } & Texts<'tema' | 'deskripsi'>)[]
}

export type PortalLesson = Record<'hari' | 'jam_mulai' | 'jam_selesai' | 'mapel', string> & Texts<'guru'>
/**
 * One answer serves both the choice of class and the lessons of the class that kelas_id names.
 */
export type PortalSchedule = {
  kelas?: { id: string; nama_kelas: string }[]
  kelas_id?: string
  jadwal?: PortalLesson[]
  /** The campus's floor plans, as they are stored. */
  denah?: { id: string }[]
}

/**
 * A fixed tuple, but PortalArticle types its category as a plain string, so a stored article may
 * carry another one.
 */
export const ARTICLE_CATEGORIES = ['BERITA', 'PENGUMUMAN', 'PRESTASI', 'AGENDA'] as const
export type PortalArticle = Record<'id' | 'slug' | 'title' | 'category' | 'published_at', string> &
  Texts<'cover_image' | 'excerpt' | 'content' | 'author_name'> & { views_count: number }
/**
 * What a form sends. The id and slug are not among the fields, and a picture or excerpt left out
 * must be given as null, not omitted.
 */
export type ArticleFields = Record<'title' | 'content' | 'category' | 'author_name', string> &
  Record<'cover_image' | 'excerpt', Text>

export type DocumentKind = 'SKL' | 'UKK'
export type VerifiedDocument = Texts<
  | 'jenis_dokumen'
  | 'nomor_dokumen'
  | 'nama_siswa'
  | 'nisn'
  | 'status_kelulusan'
  | 'predikat'
  | 'mitra_penguji'
  | 'tanggal_terbit'
  | 'tanggal_lulus'
>
/**
 * Two separate answers: is_open tells whether results are out, and found whether the student is
 * known. The texts may be absent in either case.
 */
export type GraduationResult = { found: boolean; is_open: boolean } & Texts<
  'release_date' | 'message' | 'nama_siswa' | 'status_kelulusan'
>

export type GuestEntry = Record<
  'nama_tamu' | 'instansi_tamu' | 'kontak_tamu' | 'pejabat_dituju' | 'kategori_buku' | 'keperluan_tamu',
  string
>
export type Aspiration = Record<'nama' | 'kontak' | 'kategori' | 'pesan', string>
export type Receipt = { ticket_code: string }
/**
 * A ticket that is not found still has this shape, so found has to be checked before the texts are
 * used.
 */
export type PortalTicket = Receipt &
  Texts<
    'jenis_layanan' | 'nama_pemohon' | 'unit_tujuan' | 'tanggal_pengajuan' | 'status_terkini' | 'catatan_tindak_lanjut'
  > & {
    found: boolean
    tahapan?: { label: string; waktu?: Text; selesai: boolean }[]
  }

/** Which school an address without one in its path means. A school's own subdomain goes before the default. */
export function slugOf(query: URLSearchParams, host: string, platformDomain: string, defaultSlug: string) {
  // An empty parameter counts as missing, so ?tenant=&sekolah=xyz gives xyz. When several are
  // filled, tenant goes before sekolah, and sekolah before slug.
  const named = query.get('tenant') || query.get('sekolah') || query.get('slug')
  // The leading dot matters: abc.kelvora.test gives abc, while kelvora.test itself, or a host that
  // merely ends in the same letters, gets the default. With deeper subdomains the first label is
  // taken.
  return named || (host.endsWith(`.${platformDomain}`) ? host.split('.')[0]! : defaultSlug)
}

/**
 * Every character of the number other than an ASCII letter, digit, underscore or hyphen becomes an
 * underscore, so 421.5/082 is saved as 421_5_082.txt. Two numbers that differ only in such
 * characters therefore share a file name. A missing or empty summary is written as a dash.
 */
export const toDocumentFile = ({ nomor_dokumen, judul, kategori, tanggal_publikasi, ringkasan }: PublicDocument) => ({
  name: `${nomor_dokumen.replace(/[^\w-]/g, '_')}.txt`,
  text: [
    'DOKUMEN RESMI PPID SEKOLAH',
    `Nomor: ${nomor_dokumen}`,
    `Judul: ${judul}`,
    `Kategori: ${kategori}`,
    `Tanggal Publikasi: ${formatTanggalIndonesia(tanggal_publikasi)}`,
    '',
    'Ringkasan:',
    ringkasan || '-',
  ].join('\n'),
})

/** How wide a partner's bar is drawn, in percent. */
export const quotaFill = ({ jumlah_siswa, kuota_pkl }: PortalPartner) =>
  Math.max(20, Math.min(100, Math.round((jumlah_siswa / (kuota_pkl || 20)) * 100)))

export type PortalPositionGroup = { id: string; label: string; codes: string[] }

/**
 * The codes are split at single spaces. A double space would add an empty code to the group.
 */
const group = (id: string, label: string, codes: string): PortalPositionGroup => ({
  id,
  label,
  codes: codes.split(' '),
})

/**
 * A code may stand in more than one group: KEPALA_SEKOLAH and KESISWAAN are also under Ketarunaan,
 * as is PEMBINA_ESKUL, so one person can appear twice. Group ids and codes are separate names:
 * WALI_KELAS holds the code WALIKELAS, and BP_BK holds BPBK.
 */
export const POSITION_GROUPS = [
  group('PIMPINAN', 'Pimpinan', 'KEPALA_SEKOLAH KURIKULUM KESISWAAN HUBIN SARPRAS TU_KEPALA BKK'),
  group('TATA_USAHA', 'Tata Usaha', 'TU_PERSURATAN TU_KEUANGAN TU_KEPEGAWAIAN TU_SARPRAS'),
  group('KAPROG', 'Kaprog', 'KAPROG'),
  group('KABENG', 'Kabeng', 'KABENG'),
  group('TOOLMAN', 'Toolman', 'TOOLMAN'),
  group('WALI_KELAS', 'Wali Kelas', 'WALIKELAS'),
  group('PEMBINA_ESKUL', 'Pembina Eskul', 'PEMBINA_ESKUL'),
  group('BP_BK', 'BP/BK', 'BPBK'),
  group(
    'KOPERASI',
    'Koperasi',
    'KETUA_KOPERASI BENDAHARA_KOPERASI SEKRETARIS_KOPERASI MANAJER_TOKO_KOPERASI PENGAWAS_KOPERASI',
  ),
  group('KETARUNAAN', 'Ketarunaan', 'KEPALA_SEKOLAH KESISWAAN KETUA_PEMBINA_TARUNA PEMBINA_ESKUL'),
]

/**
 * Both parts are encoded, so a slash or question mark in a slug stays within its segment and the
 * address still matches the article route.
 */
export const articlePath = (school: string, { slug }: PortalArticle) =>
  `/portal/${encodeURIComponent(school)}/berita/${encodeURIComponent(slug)}`
