/*
 * Builds the slots in which a major's objectives are written, and the wording of the matrix that
 * prints them. `slotsOf` joins placements with this year's and last year's descriptions by
 * `mitra_id`. The other functions work on matrix rows and return plain text, so the wording does
 * not depend on how it is drawn.
 */
import { toGradeRow } from '@/internship/grading/rules'
import type { RekapPkl } from '@/internship/placements/rules'

/** What the interns of one major learn at one partner in one school year. */
export type DeskripsiTpBody = {
  mitra_id: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  deskripsi_tp: string
}

export type DeskripsiTp = DeskripsiTpBody & { id: string; Mitra?: { nama?: string | null } | null }

export type TpSlot = ReturnType<typeof slotsOf>[number]

/**
 * `now` and `before` hold the descriptions of the current and the earlier school year;
 * `yearBefore` is the earlier year's label, copied into each slot.
 */
type Written = { now: DeskripsiTp[]; before: DeskripsiTp[]; yearBefore: string }

/** One slot for each partner that has interns of the major, or a description already. */
export function slotsOf(placements: RekapPkl[], { now, before, yearBefore }: Written) {
  // `Mitra` is added back to the grade row because the address and line of business are read from
  // it below.
  const interns = placements.map((placement) => ({ ...toGradeRow(placement), Mitra: placement.Mitra }))
  // The set gives a partner one slot however many interns it has, and interns without a partner
  // get none.
  const partners = new Set([...interns, ...now].map(({ mitra_id }) => mitra_id).filter(Boolean))
  return [...partners]
    .map((mitra_id) => {
      const own = interns.filter((intern) => intern.mitra_id === mitra_id)
      const saved = now.find((one) => one.mitra_id === mitra_id)
      // A partner without interns takes its name from the saved description and has a count of 0.
      // `saved_id` is undefined until something is saved, and `previous_tp` where last year has no
      // text. If a partner has two descriptions, the first found counts.
      return {
        mitra_id,
        mitra_nama: own[0]?.mitra_nama ?? saved?.Mitra?.nama ?? '-',
        alamat: own[0]?.Mitra?.alamat ?? '',
        bidang_usaha: own[0]?.Mitra?.bidang ?? '',
        siswa_count: own.length,
        rombel_list: [...new Set(own.map(({ nama_kelas }) => nama_kelas).filter(Boolean))].sort(),
        deskripsi_tp: saved?.deskripsi_tp ?? '',
        saved_id: saved?.id,
        previous_tp: before.find((one) => one.mitra_id === mitra_id)?.deskripsi_tp,
        previous_tahun: yearBefore,
      }
    })
    .sort((a, b) => a.mitra_nama.localeCompare(b.mitra_nama, 'id'))
}

/**
 * The major brings its own trailing space, so leaving it out leaves no gap.
 */
export const standardObjective = (major: string | undefined, partner: string) =>
  `Peserta didik mampu memahami alur proses bisnis dan budaya kerja industri, menerapkan keselamatan dan kesehatan kerja (K3LH), serta mempraktikkan penguasaan kompetensi kejuruan ${major ? `${major} ` : ''}sesuai dengan Standar Operasional Prosedur (SOP) di ${partner}.`

export type MatrixRow = Pick<TpSlot, 'alamat' | 'bidang_usaha' | 'siswa_count' | 'rombel_list' | 'deskripsi_tp'> & {
  nama_mitra: string
  has_tp: boolean
}

export const MATRIX_TEXTS = {
  title: 'MATRIKS RUMUSAN TP — PRAKTIK KERJA LAPANGAN (PKL)',
  head: ['No', 'Mitra Industri (DUDI) & Lokasi', 'Rumusan Capaian & Tujuan Pembelajaran (TP) Khusus DUDI'],
  empty: ['-', 'Belum ada mitra penempatan PKL pada tahun pelajaran ini.', '-'],
  compliance:
    'Catatan Kepatuhan Kurikulum: Rumusan Tujuan Pembelajaran (TP) di atas diselaraskan berdasarkan Standard Operating Procedure (SOP) mitra dunia usaha/industri dan disahkan untuk dicetak pada buku Rapor PKL serta Sertifikat Praktik Kerja Lapangan siswa.',
}

/** `12 Siswa PKL • XII TKJ 1 • (Jaringan)` */
export const partnerLine = ({ siswa_count, rombel_list, bidang_usaha }: MatrixRow) =>
  [`${siswa_count} Siswa PKL`, rombel_list.join(', '), bidang_usaha && bidang_usaha !== '-' && `(${bidang_usaha})`]
    .filter(Boolean)
    .join(' • ')

/**
 * Both are checked, so a row marked as filled but with an empty text does not print as a pair of
 * quotes.
 */
export const objectiveText = ({ has_tp, deskripsi_tp }: MatrixRow) =>
  has_tp && deskripsi_tp
    ? `"${deskripsi_tp}"`
    : 'Belum ada rumusan deskripsi capaian pembelajaran khusus yang ditetapkan.'

/**
 * `drawSummary` pairs these entries by position in landscape, so their number and order matter
 * there. The filled count goes by `has_tp`, not by the text.
 */
export const matrixSummary = (programme: string, rows: MatrixRow[]): [label: string, value: string][] => [
  ['Program Keahlian', programme],
  ['Mata Pelajaran', 'Praktik Kerja Lapangan (PKL)'],
  ['Total DUDI', `${rows.length} DUDI (${rows.filter(({ has_tp }) => has_tp).length} Terisi TP)`],
  ['Total Siswa PKL', `${rows.reduce((sum, { siswa_count }) => sum + siswa_count, 0)} Siswa`],
]

/** A matrix is dated on the first day of its school year. */
export function matrixPeriod(tahunPelajaran: string, calendarYear: number) {
  // With no school year and 2026 as calendar year this is "2026/2027". `parseInt` stops at the
  // slash, so "2025/2026" is dated 1 Juli 2025; a label that does not start with a number falls
  // back to the calendar year.
  const year = tahunPelajaran || `${calendarYear}/${calendarYear + 1}`
  return {
    year,
    subtitle: `Tahun Pelajaran ${year} • Fase F (Kelas XII)`,
    date: `1 Juli ${Number.parseInt(year) || calendarYear}`,
  }
}
