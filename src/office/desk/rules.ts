/*
 * Turns the desk's statistics and the user's capabilities into the counts and tiles to be shown.
 * Groups and figures may be missing, and the two readers treat that differently: the menu counts
 * pass a gap on as undefined, except for the transfer total, while the tiles print 0. `tuFlags`
 * folds several capabilities into one flag per area, and the tile builder mixes these flags with
 * direct checks to choose what a user sees.
 */
import type { Capability } from '@/core/auth'

/**
 * A name may be absent or hold null; the readers below treat both alike through `??`.
 */
type Counts<Name extends string> = Partial<Record<Name, number | null>>

export type LetterActivity = Record<'id' | 'title' | 'kategori' | 'nomor_surat' | 'tujuan' | 'tanggal', string>

export type TuStats = {
  bukuInduk?: Counts<'totalSiswaAktif'>
  suratMasuk?: Counts<'baru' | 'total' | 'disposisi'>
  /** `draft` counts every letter that is not signed yet, `menungguTtd` those of them that were submitted. */
  suratKeluar?: Counts<'draft' | 'menungguTtd'>
  persuratan?: Counts<'totalSuratBulanIni' | 'suratKeteranganBulanIni'>
  mutasi?: Counts<'keluar' | 'masuk'>
  ijazah?: Counts<'sisaBrankas' | 'sudahDiserahkan' | 'totalLulusan'>
  kepegawaian?: Counts<'totalPtk'>
  recentActivities?: LetterActivity[]
}

export type CanAccess = (code: Capability) => boolean

export function tuFlags(can: CanAccess) {
  // One granted code is enough: a user with only `correspondence.outbox.view` still gets the
  // `correspondence` flag.
  const any = (...codes: Capability[]) => codes.some((code) => can(code))
  return {
    correspondence: any('correspondence.inbox.view', 'correspondence.outbox.view'),
    staff: any('academic.teachers.manage', 'tu.staff.view.list', 'academic.dapodik.view'),
    finance: any('tu.finance.invoices.view.list', 'tu.finance.payments.view.history'),
    facilities: any('sarpras.inventory.view.list', 'sarpras.loans.view.list'),
  }
}

/** The figures under the flat names that the menu's counters have. */
export const tuMenuCounts = (stats: TuStats = {}) => ({
  suratMasukBaru: stats.suratMasuk?.baru ?? undefined,
  suratKeluarDraft: stats.suratKeluar?.draft ?? undefined,
  suratKeteranganBulanIni: stats.persuratan?.suratKeteranganBulanIni ?? undefined,
  mutasiTotal: (stats.mutasi?.keluar ?? 0) + (stats.mutasi?.masuk ?? 0),
  sisaIjazah: stats.ijazah?.sisaBrankas ?? undefined,
  totalSiswaAktif: stats.bukuInduk?.totalSiswaAktif ?? undefined,
  totalPtk: stats.kepegawaian?.totalPtk ?? undefined,
})

/**
 * A missing figure becomes 0, and thousands are grouped the Indonesian way, so 1250 prints as
 * 1.250.
 */
const count = (value: number | null | undefined) => (value ?? 0).toLocaleString('id-ID')

/** The first four figures that concern this user. */
export function buildTuSummaryTiles(stats: TuStats, can: CanAccess) {
  const { bukuInduk, suratMasuk, persuratan, mutasi, ijazah, kepegawaian } = stats
  const flags = tuFlags(can)
  // The order is a ranking, because only the first four granted tiles survive. A user who may see
  // everything gets siswa-induk, surat-masuk, mutasi and ijazah; one with only a finance
  // capability gets keuangan-spp alone.
  const tiles = [
    (can('academic.students.view.list') || can('academic.dapodik.view')) && {
      id: 'siswa-induk',
      title: 'SISWA AKTIF BUKU INDUK',
      value: count(bukuInduk?.totalSiswaAktif),
      description: 'Peserta didik aktif terdaftar',
    },
    flags.correspondence && {
      id: 'surat-masuk',
      title: 'SURAT MASUK BARU',
      value: count(suratMasuk?.baru ?? persuratan?.totalSuratBulanIni),
      description: `Total ${count(suratMasuk?.total)} surat masuk | ${count(suratMasuk?.disposisi)} disposisi aktif`,
    },
    (can('correspondence.outbox.view') || can('academic.transitions.manage')) && {
      id: 'mutasi',
      title: 'MUTASI SEMESTER INI',
      value: `${count(mutasi?.keluar)} / ${count(mutasi?.masuk)}`,
      description: 'Rasio siswa keluar vs masuk',
    },
    can('correspondence.outbox.view') && {
      id: 'ijazah',
      title: 'BLANGKO IJAZAH DI BRANKAS',
      value: `${count(ijazah?.sisaBrankas)} Blangko`,
      description: `${count(ijazah?.sudahDiserahkan)} dari ${count(ijazah?.totalLulusan)} ijazah telah diambil`,
    },
    flags.staff && {
      id: 'ptk',
      title: 'TOTAL PTK & STAF',
      value: count(kepegawaian?.totalPtk),
      description: 'Pendidik & Tenaga Kependidikan aktif',
    },
    flags.finance && {
      id: 'keuangan-spp',
      title: 'ADMINISTRASI KEUANGAN TU',
      value: 'SPP & Billing',
      description: 'Akses tagihan & riwayat pembayaran siswa',
    },
    flags.facilities && {
      id: 'sarpras-aset',
      title: 'LOGISTIK & INVENTARIS KIB',
      value: 'Sarpras TU',
      description: 'Katalog aset, peminjaman & perbaikan barang',
    },
  ]
  // Refused tiles stand in the array as `false`. They must go before the cut, or each would use up
  // one of the four places.
  return tiles.filter((tile) => !!tile).slice(0, 4)
}

/** What the home opens over itself. */
export type HubDialog = 'keterangan' | 'mutasi' | 'bast' | 'dkn'
