/*
 * Exchanges report card settings, details, ledgers and transcripts with the server, and gives
 * answers one complete shape. Single records travel through `read` and then a cleaner, which
 * settles alternative field names and fills gaps so that screens need no checks of their own. The
 * cleaners build on one another: `cleanMapel` serves report rows, ledger and transcript alike, and
 * `cleanDetail` reuses `cleanSettings`. Saves send their data unchanged, and downloads bypass the
 * cleaners.
 */
import { getList } from '@/core/lists'
import { textsOf, type Loose } from '@/core/records'
import { apiRequest, downloadFileBlob } from '@/core/request'

import { recordIn, unlessMissing } from './answers'
import {
  mapSlots,
  MODE_CETAK_LABELS,
  scoreOf,
  SLOT_KEYS,
  withoutOtherReligions,
  type Absences,
  type ClassPeriod,
  type HomeroomNotes,
  type KnownAbsences,
  type Leger,
  type LegerStudent,
  type RaporDetail,
  type RaporMapel,
  type RaporMapelRow,
  type RaporPeriod,
  type RaporSummaryInput,
  type RaporYearSettings,
  type StudentPeriod,
  type TranskripData,
} from './rules'

/**
 * The place of issue can arrive under either of two spellings, so both are allowed here.
 */
type RawSettings = Loose<RaporYearSettings & { tempatTerbit: string }>

/** Without a time. A text that is no date stays as it is. */
const dayOf = (date?: string | null) => (date ?? '').replace(/^(\d{4}-\d\d-\d\d)T.*/, '$1')

/**
 * `||` lets an empty `tempatTerbit` give way to `tempat_terbit`, and an empty paper size become
 * 'A4'. A print mode is kept only if it is a key of `MODE_CETAK_LABELS`; any other text becomes
 * 'CP_ONLY', so looking up its label cannot fail.
 */
const cleanSettings = (raw: RawSettings): RaporYearSettings => ({
  ...textsOf(raw, 'tahun_pelajaran_id', 'tahun_ajaran', 'genap_semester_id', 'kepsek_nama', 'kepsek_nip'),
  is_active: !!raw.is_active,
  is_configured: !!raw.is_configured,
  tempat_terbit: raw.tempatTerbit || raw.tempat_terbit || '',
  tanggal_rapor_ganjil: dayOf(raw.tanggal_rapor_ganjil),
  tanggal_pts_ganjil: dayOf(raw.tanggal_pts_ganjil),
  tanggal_rapor_genap: dayOf(raw.tanggal_rapor_genap),
  tanggal_pleno_genap: dayOf(raw.tanggal_pleno_genap),
  tanggal_rapor: dayOf(raw.tanggal_rapor),
  tanggal_rapor_p5: dayOf(raw.tanggal_rapor_p5),
  ukuran_kertas: raw.ukuran_kertas || 'A4',
  mode_cetak_rapor:
    raw.mode_cetak_rapor && raw.mode_cetak_rapor in MODE_CETAK_LABELS ? raw.mode_cetak_rapor : 'CP_ONLY',
})

/**
 * Serves both the absences stored on a record itself and the separate daily attendance figures. A
 * missing record is accepted and each kind is read on its own.
 */
const absencesOf = (raw?: Loose<Absences> | null): KnownAbsences => ({
  sakit: scoreOf(raw?.sakit),
  izin: scoreOf(raw?.izin),
  alpa: scoreOf(raw?.alpa),
})

const notesOf = (raw: Loose<HomeroomNotes>) => textsOf(raw, 'catatan_wali', 'catatan_kokurikuler', 'keputusan_transisi')

/**
 * An absent semester or year becomes empty texts instead of an error on reading its fields.
 */
const periodOf = (raw: Loose<Pick<RaporDetail, 'semester' | 'tahun_pelajaran'>>) => ({
  semester: { id: raw.semester?.id ?? '', nama_semester: raw.semester?.nama_semester?.trim() ?? '' },
  tahun_pelajaran: { id: raw.tahun_pelajaran?.id ?? '', tahun: raw.tahun_pelajaran?.tahun?.trim() ?? '' },
})

type MapelAliases = { nama_mapel: string; kelompok: string }

/**
 * The alternative names are used only when the first is null or undefined; unlike with `||`, an
 * empty `mapel_name` is kept.
 */
const cleanMapel = (raw: Loose<RaporMapel & MapelAliases>): RaporMapel => ({
  ...textsOf(raw, 'mapel_id', 'kode_mapel'),
  mapel_name: raw.mapel_name ?? raw.nama_mapel ?? '',
  kelompok_mapel: raw.kelompok_mapel ?? raw.kelompok ?? '',
  urutan: scoreOf(raw.urutan),
  kkm: scoreOf(raw.kkm),
})

type CompetenceAliases = Record<'catatan_kompetensi' | 'catatan_deskripsi' | 'capaian_tercapai', string>

/**
 * Takes the first non-empty of four competence texts, so their order matters: an empty
 * `catatan_kompetensi` gives way to `capaian_kompetensi`, but a filled one hides it.
 */
const cleanMapelRow = (raw: Loose<RaporMapelRow & CompetenceAliases>): RaporMapelRow => ({
  ...cleanMapel(raw),
  ...mapSlots((slot) => scoreOf(raw[slot])),
  nilai_akhir: scoreOf(raw.nilai_akhir),
  rata_rata_sumatif: scoreOf(raw.rata_rata_sumatif),
  nilai_components: (raw.nilai_components ?? []).map(({ nilai }) => ({ nilai: scoreOf(nilai) })),
  capaian_kompetensi:
    raw.catatan_kompetensi || raw.capaian_kompetensi || raw.catatan_deskripsi || raw.capaian_tercapai || '',
})

/**
 * The homeroom teacher may come as a nested record or as two flat fields.
 */
type RawDetail = Loose<RaporDetail & { wali_kelas_nama: string; wali_kelas_nip: string }>

/**
 * Rows are cleaned before the religion filter, whose test reads the cleaned numbers: a subject
 * counts as graded with a final value or any slot other than null and 0. `is_genap` must be
 * exactly true, so a 1 or the text 'true' gives false. The teacher's name and number fall back
 * separately, and one may come from the nested record and the other from a flat field.
 */
const cleanDetail = (raw: RawDetail): RaporDetail => ({
  siswa: {
    ...textsOf(raw.siswa, 'id', 'nama_siswa', 'nis', 'nisn', 'kelas_id', 'kelas', 'kelas_awal'),
    ...textsOf(raw.siswa, 'bidang_keahlian', 'program_keahlian', 'konsentrasi_keahlian', 'peminatan'),
    tingkat: scoreOf(raw.siswa?.tingkat),
  },
  ...periodOf(raw),
  ...notesOf(raw),
  is_genap: raw.is_genap === true,
  rapor_settings: raw.rapor_settings ? cleanSettings(raw.rapor_settings) : null,
  nilai_akademik: withoutOtherReligions(
    (raw.nilai_akademik ?? []).map(cleanMapelRow),
    (row) => !!row.nilai_akhir || SLOT_KEYS.some((slot) => row[slot]),
  ),
  ekstrakurikuler: (raw.ekstrakurikuler ?? []).map((club) => textsOf(club, 'nama', 'predikat', 'keterangan')),
  absensi: absencesOf(raw.absensi),
  wali_kelas: {
    nama: raw.wali_kelas?.nama || raw.wali_kelas_nama || '',
    nip: raw.wali_kelas?.nip || raw.wali_kelas_nip || '',
  },
})

type RawLegerStudent = Partial<LegerStudent> & { id?: string; nama?: string }

/**
 * A missing total or average becomes 0, but a missing rank stays null, so an unranked student is
 * not shown as placed. Absences are read twice: from the student's own fields and from the daily
 * reference.
 */
const cleanLegerStudent = (raw: RawLegerStudent): LegerStudent => ({
  siswa_id: raw.siswa_id ?? raw.id ?? '',
  nama_siswa: raw.nama_siswa ?? raw.nama ?? '',
  ...textsOf(raw, 'nis', 'nisn', 'sekolah_asal'),
  ...absencesOf(raw),
  ...notesOf(raw),
  is_pindahan: !!raw.is_pindahan,
  nilai: raw.nilai ?? {},
  total: scoreOf(raw.total) ?? 0,
  rata_rata: scoreOf(raw.rata_rata) ?? 0,
  rank: scoreOf(raw.rank),
  referensi_absensi_harian: absencesOf(raw.referensi_absensi_harian),
  dokumen_eligibility: raw.dokumen_eligibility ?? null,
  riwayat_semester: raw.riwayat_semester ?? [],
})

type RawLeger = Loose<Omit<Leger, 'students'>> & { students?: RawLegerStudent[] | null }

/**
 * Subjects and students keep the order in which the server sent them; missing lists become empty
 * ones.
 */
const cleanLeger = (raw: RawLeger): Leger => ({
  kelas: {
    ...textsOf(raw.kelas, 'id', 'nama_kelas', 'jurusan_id', 'jurusan_nama'),
    tingkat: scoreOf(raw.kelas?.tingkat),
  },
  ...periodOf(raw),
  wali_kelas: textsOf(raw.wali_kelas, 'nama', 'nip'),
  mapel: (raw.mapel ?? []).map(cleanMapel),
  students: (raw.students ?? []).map(cleanLegerStudent),
})

/**
 * Covers two layouts of a subject's values: keyed by semester label, or as `scores` looked up by
 * the header's index.
 */
type RawSubjects = (TranskripData['transkrip'][number] & { rata_rata: number; scores: { nilai: number }[] })[]
type RawTranskrip = Partial<Pick<TranskripData, 'siswa' | 'headers' | 'ringkasan'>> &
  Loose<{ transkrip: RawSubjects; mata_pelajaran: RawSubjects; rata_rata_ijazah_kumulatif: number }>

/**
 * The columns used when an answer brings no headers, with indexes from 1 to 6. An empty header
 * list is not replaced.
 */
const sixSemesters = [1, 2, 3, 4, 5, 6].map((index) => ({ index, label: `Smt ${index}`, sublabel: '' }))

/**
 * Brings both transcript layouts into one, with a value or null in each subject for each header.
 */
function cleanTranskrip({ ringkasan, ...raw }: RawTranskrip): TranskripData {
  // Settled first, because the rows below are built column by column from these headers.
  const headers = (raw.headers ?? sixSemesters).map((header) => ({ ...header, sublabel: header.sublabel ?? '' }))
  // A value under the header's label wins over one in `scores`. For the header with index 2 and
  // label 'Smt 2', a row that has only `scores[2].nilai` of 85 ends up with 'Smt 2' set to 85. The
  // labels become keys, so they have to differ from each other.
  const all = (raw.transkrip ?? raw.mata_pelajaran ?? []).map((row) => ({
    ...cleanMapel(row),
    nilai_per_semester: Object.fromEntries(
      headers.map(({ index, label }) => [
        label,
        scoreOf(row.nilai_per_semester?.[label] ?? row.scores?.[index]?.nilai),
      ]),
    ),
    rata_rata_mapel: scoreOf(row.rata_rata_mapel ?? row.rata_rata),
  }))
  // Runs before the result is put together because the fallback for `total_mapel` counts the
  // remaining rows: 12 subjects of which 2 are dropped give 10.
  const transkrip = withoutOtherReligions(all, (row) => Object.values(row.nilai_per_semester).some(Boolean))
  return {
    siswa: raw.siswa ?? {},
    headers,
    transkrip,
    ringkasan: {
      ...textsOf(ringkasan, 'status_kelulusan', 'nomor_ijazah'),
      rata_rata_ijazah: scoreOf(ringkasan?.rata_rata_ijazah ?? raw.rata_rata_ijazah_kumulatif),
      total_mapel: ringkasan?.total_mapel ?? transkrip.length,
      nilai_ukk: ringkasan?.nilai_ukk ?? null,
      nilai_pkl: ringkasan?.nilai_pkl ?? null,
    },
  }
}

/**
 * `Raw` is a claim about the answer, not a check; the cleaners deal with gaps. It is inferred from
 * the cleaner that takes the result, except in `getLeger`, where the `catch` in between makes it
 * necessary to name the type.
 */
const read = async <Raw extends object>(path: string, params: Record<string, string>, missing: string) =>
  recordIn<Raw>(await apiRequest('get', path, { params, bare: true }), missing)

/**
 * Returns a downloader for one kind of paper. Encoding keeps the id a single path segment: 'a/b'
 * is sent as 'a%2Fb'.
 */
const letter = (kind: string) => (id: string) => downloadFileBlob(`/rapor/dokumen/${kind}/${encodeURIComponent(id)}`)

/**
 * All fields are optional, so that a single changed one can be sent. The three omitted ones cannot
 * be saved this way.
 */
type SettingsInput = Partial<Omit<RaporYearSettings, 'tahun_ajaran' | 'is_active' | 'is_configured'>>

/**
 * In `getLeger`, when `unlessMissing` yields nothing, the empty object passes through `cleanLeger`
 * and becomes a ledger without subjects or students, so callers still receive the full shape.
 */
export const reportApi = {
  getSettingsSummary: () => getList('/rapor/pengaturan/ringkasan', { clean: cleanSettings }),
  getRaporSettings: async (params: RaporPeriod) =>
    cleanSettings(await read('/rapor/pengaturan', params, 'Pengaturan rapor tidak ditemukan.')),
  /** Fields that are left out stay as they are. */
  saveRaporSettings: (data: SettingsInput & { tahun_pelajaran_id: string }) =>
    apiRequest('put', '/rapor/pengaturan', { data }),

  getRaporDetail: async (params: StudentPeriod) =>
    cleanDetail(await read('/rapor/detail', params, 'Data rapor tidak ditemukan.')),
  upsertRaporSummary: (data: RaporSummaryInput) => apiRequest('put', '/rapor/ringkasan', { data }),
  /** Before its first grades a class may have no ledger. Its students get papers nevertheless. */
  getLeger: async (params: ClassPeriod) =>
    cleanLeger(
      (await read<RawLeger>('/rapor/leger', params, 'Data leger tidak ditemukan.').catch(unlessMissing)) ?? {},
    ),
  getTranskrip: async (siswa_id: string) =>
    cleanTranskrip(
      await read('/rapor/transkrip', { siswa_id }, 'Data transkrip nilai belum tersedia untuk siswa ini.'),
    ),

  exportLegerBlob: (params: ClassPeriod) => downloadFileBlob('/rapor/leger/export', { params }),
  // Papers that the server draws, each by the student's id.
  getPdfSklBlob: letter('skl'),
  getPdfUkkBlob: letter('ukk'),
  getPdfPklBlob: letter('pkl'),
}
