/*
 * Turns a placement, with its nested student, partner, supervisor and examination, into the one
 * flat row that the grading sheets work on, and describes what is sent back. `toGradeRow` settles
 * each fallback once, so later code meets empty texts, nulls and numbers in known places.
 * `periodOfItem` is for the way back: it picks the school year and semester under which a row is
 * saved.
 */
import { dayOf } from '@/core/records'
import { remarksOf, type RekapPkl } from '@/internship/placements/rules'

import { effectiveScheme, PKL_SCORES, SIDANG_SCORES, type IndustryComponent, type SidangAspect } from './scores'

/** What a placement keeps of its examination, within `nilai_json`. */
export type ExaminationFields = Record<SidangAspect | 'nilai_laporan' | 'nilai_sidang', number | null> &
  Record<'penguji_id' | 'penguji_nama' | 'catatan_sidang' | 'ttd_siswa' | 'waktu_ttd_siswa', string | null>

/**
 * Each may be `null`, since that is how a field is cleared on saving.
 */
type GradeFields = ExaminationFields &
  Record<IndustryComponent | 'nilai_akhir_pkl' | 'sakit_pkl' | 'izin_pkl' | 'alpa_pkl', number | null> &
  Record<'instruktur_nama' | 'penanggung_jawab_nama' | 'alamat_dudi' | 'predikat_pkl' | 'catatan_pkl', string | null> &
  Record<'nomor_sertifikat', string | null>

export type GradePeriod = { tahun_pelajaran_id?: string; semester_id?: string }

/** A sheet shows a whole year's internships, and those that went on over the summer: each keeps the period that it has. */
export function periodOfItem({ tahun_pelajaran_id: year, semester_id }: GradePeriod, period: GradePeriod): GradePeriod {
  // A row of another year takes only that year, for the sheet's semester belongs to a different
  // one. A row of the sheet's year, or of none, takes the sheet's whole period. In both cases a
  // semester of its own wins.
  const usual = year && year !== period.tahun_pelajaran_id ? { tahun_pelajaran_id: year } : period
  return { ...usual, ...(semester_id && { semester_id }) }
}

/** What is saved of one placement: `null` clears a field, and one that is left out stays. */
export type PklScoreItem = { siswa_pkl_id: string } & Partial<GradeFields> & GradePeriod

/**
 * The period here is the batch's; an item can carry another.
 */
export type PklScoreBatch = { scores: PklScoreItem[] } & GradePeriod

type Major = { id: string; nama: string; singkatan?: string | null; kode?: string | null }

/** A score may arrive as a text. */
function scoreOf(value: unknown) {
  // `"85"` becomes 85 and 0 stays 0. A blank text is not converted, as `Number` would make it 0;
  // like `"abc"`, it ends as `null`.
  const score = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof score === 'number' && !Number.isNaN(score) ? score : null
}

/**
 * Each listed field gets a key, `null` where the source has none. `NoInfer` lets the list alone
 * decide which fields those are.
 */
const scoresOf = <Field extends string>(fields: readonly Field[], from: Partial<Record<NoInfer<Field>, unknown>>) =>
  Object.fromEntries(fields.map((field) => [field, scoreOf(from[field])])) as Record<Field, number | null>

/**
 * The joined student record is asked first, then mostly the copies on the placement or the
 * academic record. `||` is used so that an empty text, too, gives way to the next source. The two
 * status fields go the other way round: the placement's value comes first.
 */
function studentOf({ Siswa, SiswaAkademik, ...placement }: RekapPkl, majors: Major[]) {
  const own = Siswa?.Jurusan
  const jurusan_id = Siswa?.jurusan_id || Siswa?.Kelas?.jurusan_id || SiswaAkademik?.kelas?.jurusan_id || own?.id || ''
  // Supplies a major's names when the student record has only its id. Without a match they stay
  // empty.
  const listed = majors.find(({ id }) => id === jurusan_id)
  return {
    nama_siswa: Siswa?.nama_siswa || placement.siswa_nama || '',
    nis: Siswa?.nis || placement.nis || '',
    foto: Siswa?.foto || null,
    kelas_id: Siswa?.Kelas?.id || Siswa?.kelas_id || SiswaAkademik?.kelas_id || '',
    nama_kelas: Siswa?.Kelas?.nama_kelas || SiswaAkademik?.kelas?.nama_kelas || '',
    jurusan_id,
    nama_jurusan: own?.nama || own?.nama_jurusan || listed?.nama || '',
    singkatan_jurusan: own?.singkatan || own?.kode || own?.kode_jurusan || listed?.singkatan || listed?.kode || '',
    siswa_status: placement.siswa_status || Siswa?.status || 'AKTIF',
    siswa_alasan_keluar: placement.siswa_alasan_keluar || Siswa?.alasan_keluar || null,
  }
}

/**
 * Stands in the row as the partner's name, so compare with this constant, not with an empty text.
 */
export const NO_PARTNER = '-'

/** A placement's grades as one flat row. */
export type NilaiPkl = ReturnType<typeof toGradeRow>

/**
 * `NilaiPkl` is inferred from this result, so a field that is added, renamed or retyped here
 * changes the row type throughout the grading code.
 */
export function toGradeRow(placement: RekapPkl, majors: Major[] = []) {
  const { Mitra, Pembimbing } = placement
  const examination = placement.nilai_json ?? {}
  // The transfer note is kept apart from the remark that people edit; `toScoreItem` joins the two
  // again on saving, so neither is lost.
  const { remark, transfer } = remarksOf(placement)
  // A stored 0 does not hide what the daily attendance has counted.
  const days = (kind: 'sakit' | 'izin' | 'alpa') => Number(placement[`${kind}_pkl`]) || (placement[`auto_${kind}`] ?? 0)
  // Typed texts fall back to `''`, which lets an untouched cell compare equal to what was read.
  // For days, a stored 0 with 3 counted gives 3, and a stored 2 with 3 counted stays 2; the
  // `auto_` fields keep the count beside it. `scheme` is set only if the placement names an
  // assessment mode; otherwise `withEdit` uses the scheme it is passed.
  return {
    siswa_pkl_id: placement.id || placement.siswa_pkl_id || '',
    ...studentOf(placement, majors),
    mitra_id: placement.mitra_id || Mitra?.id || '',
    mitra_nama: Mitra?.nama || Mitra?.nama_mitra || placement.mitra_nama || NO_PARTNER,
    instruktur_nama: placement.instruktur_nama || '',
    penanggung_jawab_nama: placement.penanggung_jawab_nama || '',
    alamat_dudi: placement.alamat_dudi || undefined,
    ...scoresOf([...PKL_SCORES, 'nilai_akhir_pkl'], placement),
    ...scoresOf([...SIDANG_SCORES, 'nilai_laporan', 'nilai_sidang'], examination),
    penguji_id: examination.penguji_id || null,
    penguji_nama: examination.penguji_nama || '',
    penguji_foto: placement.penguji_foto || null,
    catatan_sidang: examination.catatan_sidang || '',
    ttd_siswa: examination.ttd_siswa || null,
    waktu_ttd_siswa: examination.waktu_ttd_siswa || null,
    file_portofolio: placement.jurnal_json?.file_url || null,
    predikat_pkl: placement.predikat_pkl || '-',
    catatan_pkl: remark,
    catatan_mutasi: transfer,
    sakit_pkl: days('sakit'),
    izin_pkl: days('izin'),
    alpa_pkl: days('alpa'),
    auto_sakit: placement.auto_sakit ?? 0,
    auto_izin: placement.auto_izin ?? 0,
    auto_alpa: placement.auto_alpa ?? 0,
    auto_hadir: placement.auto_hadir ?? 0,
    nomor_sertifikat: placement.nomor_sertifikat || '',
    status: placement.status || 'AKTIF',
    tanggal_mulai: dayOf(placement.tanggal_mulai),
    tanggal_selesai: dayOf(placement.tanggal_selesai),
    tahun_pelajaran_id: placement.tahun_pelajaran_id || undefined,
    semester_id: placement.semester_id || undefined,
    pembimbing_id: Pembimbing?.id || placement.pembimbing_id || '',
    pembimbing_nama: Pembimbing?.nama_guru || placement.pembimbing_nama || '',
    pembimbing_nip: Pembimbing?.nip || '',
    pembimbing_foto: Pembimbing?.foto || placement.pembimbing_foto || null,
    pkl_sanggah: placement.pkl_sanggah ?? examination.pkl_sanggah ?? null,
    /** That of the placement's year. */
    scheme: placement.assessment_mode
      ? effectiveScheme({
          assessmentMode: placement.assessment_mode,
          weightDudi: placement.weight_dudi,
          weightLaporan: placement.weight_laporan,
          weightSidang: placement.weight_sidang,
        })
      : undefined,
  }
}
