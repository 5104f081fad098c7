/*
 * Holds the shapes of the office's data and the pure rules for reading them: which page somebody's
 * rights open, where an action leads, and how an entry of the audit trail is sorted, worded and
 * detailed. Most of these rules walk an ordered table and take the first match, so moving a row
 * can change the result. Two helpers at the end shape names for display. Nothing here fetches or
 * keeps state.
 */
import type { Capability } from '@/core/auth'
import { formatDecimal } from '@/core/format'

/**
 * A figure may be absent or null, so readers need a fallback before they calculate with it.
 */
type Counts<Field extends string> = Partial<Record<Field, number | null>>

export type RecentPlacement = { id: string } & Partial<
  Record<'siswa' | 'nis' | 'kelas' | 'mitra' | 'mitra_kota' | 'bidang_usaha' | 'tanggal' | 'status', string | null>
>

/** The industry office's figures. One that is missing counts as 0. */
export type HubinStats = Counts<'totalMitra' | 'mouExpiringCount' | 'totalLowonganAktif'> &
  Counts<'pklAktif' | 'pklOverdue' | 'pklSelesai' | 'totalSiswaPkl'> &
  Counts<'tracerCoverage' | 'employmentRate' | 'totalAlumniTraced' | 'totalRecruitmentSuccess'> & {
    penilaianStats?: Counts<'selesaiPraktikCount' | 'belumDinilai'> | null
    todayPresensi?: Counts<'unverified'> | null
    tracerStats?: Counts<'BEKERJA' | 'KULIAH' | 'WIRAUSAHA' | 'MENCARI_KERJA'> | null
    topJurusanTerserap?: { nama: string; count: number }[] | null
    recentPkl?: RecentPlacement[] | null
    fasePkl?: string | null
  }

/** An entry of the office's audit trail. */
export type HubinActivity = {
  id: string
  action: string
  actor: string
  created_at: string
  metadata?:
    | (Partial<Record<'siswa_nama' | 'mitra_nama' | 'tahap' | 'posisi' | 'nama_proyek' | 'mou_nomor', string | null>> &
        Counts<'dudi_avg' | 'count'>)
    | null
}

/**
 * A path followed by the rights that open it, of which one is enough. Paths are tried from top to
 * bottom: `hubin.guidance.manage` stands in several rows and leads to the placements, because that
 * row comes first.
 */
const entries: [path: string, ...opening: Capability[]][] = [
  ['/hubin/dashboard', 'dashboard.view.hubin'],
  ['/hubin/mitra', 'hubin.partners.manage', 'hubin.mou.view.list'],
  ['/hubin/penempatan', 'hubin.pkl.manage', 'hubin.pkl.view.list', 'hubin.guidance.manage'],
  ['/hubin/absensi', 'hubin.pkl.view.list', 'hubin.absensi.view.history', 'hubin.self.pkl'],
  ['/hubin/monitoring', 'hubin.pkl.view.list', 'hubin.logbook.manage', 'hubin.guidance.manage'],
  ['/hubin/nilai-pkl', 'hubin.guidance.manage', 'hubin.pkl.manage'],
  [
    '/hubin/bkk',
    'hubin.self.bkk',
    'hubin.bkk.manage',
    'hubin.lamaran.manage',
    'hubin.partners.manage',
    'hubin.pkl.view.list',
  ],
  ['/hubin/tracer', 'hubin.self.tracer', 'hubin.tracer.view', 'hubin.partners.manage'],
  ['/hubin/tefa', 'hubin.tefa.manage'],
  ['/hubin/settings', 'hubin.partners.manage', 'hubin.pkl.manage'],
]

/** The first of the office's pages that somebody's rights open. */
export const firstHubinPath = (isStudent: boolean, can: (code: Capability) => boolean) =>
  isStudent ? '/hubin/absensi' : (entries.find(([, ...opening]) => opening.some(can))?.[0] ?? '/dashboard')

/**
 * Keys are targets and values the names that lead to them. Names are compared whole, not as parts:
 * `plotting` gives `penempatan`, `loker` gives an address with its query, and an unlisted name
 * gives undefined.
 */
const tabsOfActions: Record<string, string[]> = {
  mitra: ['mitra'],
  penempatan: ['penempatan', 'plotting', 'ploting_pkl'],
  absensi: ['absensi', 'presensi', 'presensi_pkl'],
  nilai: ['nilai', 'nilai-pkl', 'nilai_pkl'],
  rekap: ['rekap', 'cetak', 'cetak-berkas', 'cetak_berkas', 'berkas'],
  pengaturan: ['pengaturan', 'settings'],
  struktur_organisasi: ['struktur_organisasi', 'organisasi'],
  '/dashboard?tab=bkk&subtab=loker': ['bkk', 'loker'],
  '/dashboard?tab=bkk&subtab=pelamar&status=DITERIMA': ['diterima'],
  '/dashboard?tab=bkk&subtab=tracer': ['tracer'],
  '/dashboard?tab=pembimbing_pkl': ['meja_pembimbing', 'pembimbing_pkl'],
}

/** Where an action of the summary leads: to a section of the desk, or to the address of another desk. */
export const targetOf = (action: string) =>
  Object.keys(tabsOfActions).find((target) => tabsOfActions[target]!.includes(action))

export const ACTIVITY_CATEGORIES = {
  pkl: 'Penempatan PKL',
  nilai: 'Nilai & Sertifikat',
  presensi: 'Presensi & Kunjungan',
  mitra: 'Mitra & MoU',
  bkk_tefa: 'BKK & TEFA',
}

/**
 * 'other' is kept out of the labels above, so code that lists the categories by their labels
 * doesn't offer it.
 */
export type HubinActivityCategory = keyof typeof ACTIVITY_CATEGORIES | 'other'

/**
 * Codes are matched by the words within them. PKL occurs in codes about grades and attendance too,
 * so the first check leaves those to the later ones: PKL_CREATE is `pkl`, but PKL_NILAI goes on to
 * `nilai`. What fits nowhere becomes `other`.
 */
export function activityCategory(action: string): HubinActivityCategory {
  if (action.includes('PKL') && !/ABSENSI|NILAI/.test(action)) return 'pkl'
  if (/NILAI|SETTINGS/.test(action)) return 'nilai'
  if (/ABSENSI|KUNJUNGAN/.test(action)) return 'presensi'
  if (/MITRA|MOU/.test(action)) return 'mitra'
  return /LOWONGAN|LAMARAN|TRACER|TEFA/.test(action) ? 'bkk_tefa' : 'other'
}

// The codes are the server's. The first word that one holds names its subject, and likewise what was done.
const subjects = {
  UKK: 'Uji kompetensi',
  SANGGAH: 'Sanggah nilai',
  _TP: 'Deskripsi TP',
  NILAI: 'Nilai PKL',
  SETTINGS: 'Pengaturan PKL',
  LOGBOOK: 'Jurnal harian',
  IZIN: 'Izin PKL',
  ABSENSI: 'Presensi PKL',
  KUNJUNGAN: 'Kunjungan',
  JURNAL: 'Jurnal akhir',
  PKL: 'Penempatan PKL',
  MOU: 'MoU',
  MITRA: 'Mitra industri',
  LOWONGAN: 'Lowongan',
  LAMARAN: 'Lamaran',
  TRACER: 'Tracer study',
  TEFA: 'Proyek TEFA',
}
/**
 * Order decides here as well when a code holds two of these words.
 */
const deeds = {
  DELETE: 'dihapus',
  MUTASI: 'dimutasi',
  IMPORT: 'diimpor',
  ROLLOVER: 'disalin',
  REVIEW: 'ditinjau',
  VERIFY: 'diverifikasi',
  UPDATE: 'diperbarui',
  STATUS: 'diperbarui',
}

/**
 * Joins subject and deed. PKL_NILAI_UPDATE holds both NILAI and PKL; NILAI is listed earlier, so
 * it reads `Nilai PKL diperbarui`. PKL_CREATE has no listed deed and becomes `Penempatan PKL
 * dicatat`. Without a known subject the code itself is shown, with spaces for underscores.
 */
export function activityLabel(action: string) {
  const first = (words: Record<string, string>) => Object.entries(words).find(([word]) => action.includes(word))?.[1]
  const subject = first(subjects)
  return subject ? `${subject} ${first(deeds) ?? 'dicatat'}` : action.replaceAll('_', ' ')
}

/**
 * Turns the details that are present into short texts, in this fixed order. The average is
 * compared with null and undefined because a grade of 0 must still show, whereas a count of 0 is
 * dropped. Missing metadata gives an empty list.
 */
export function activityChips({ metadata }: HubinActivity) {
  const { siswa_nama, mitra_nama, dudi_avg, tahap, count, posisi, nama_proyek, mou_nomor } = metadata ?? {}
  return [
    siswa_nama,
    mitra_nama,
    dudi_avg !== undefined && dudi_avg !== null && `Nilai Rata-rata: ${formatDecimal(dudi_avg)}`,
    tahap && `Kunjungan Tahap ${tahap}`,
    count && `${count} Siswa`,
    posisi && `Posisi: ${posisi}`,
    nama_proyek && `Proyek: ${nama_proyek}`,
    mou_nomor && `MoU #${mou_nomor}`,
  ].filter((chip): chip is string => !!chip)
}

/**
 * Lower-cases everything first, then raises each letter at the start or after a space, slash or
 * hyphen. Letters are matched by Unicode class, so accented ones count. A missing or blank name
 * becomes a dash.
 */
export const titleCase = (name?: string | null) =>
  name
    ?.trim()
    .toLowerCase()
    .replace(/(?<=^|[\s/-])\p{L}/gu, (letter) => letter.toUpperCase()) || '-'

/**
 * Splitting a blank name yields one empty string, which is why `first` is tested and not the
 * number of words. `teknik mesin industri` gives TI, from its first and last word, and a single
 * `teknik` gives TE.
 */
export function initialsOf(name?: string | null) {
  const [first, ...rest] = name?.trim().split(/\s+/) ?? []
  if (!first) return '??'
  return (rest.length ? first[0]! + rest.at(-1)![0] : first.slice(0, 2)).toUpperCase()
}
