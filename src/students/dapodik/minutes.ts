/*
 * Turns the input of one document into the wording and tables of its minutes, and draws nothing.
 * The mode picks between two documents: a recapitulation of students by age, or a reconciliation
 * of Dapodik with the school's own register. A section that does not apply comes back falsy, so a
 * renderer tests each one before it draws.
 */
import type { SignerBlock } from '@/print/signers/rules'

import type { PaperSchool } from './paper'
import { formatCount as count, gradeTable, todayIso, type AgeStats, type ComparisonSummary } from './rules'

export const BERITA_ACARA_MODES = [
  { id: 'lppd_usia', label: 'Verval Usia Siswa LPPD (Dapodik)', badge: 'LPPD' },
  { id: 'rekon_kelvora', label: 'Rekonsiliasi Dapodik–Kelvora', badge: 'Audit' },
]

/**
 * The text fields are required but may be empty; `minutesContent` puts a dash or a default in
 * place of some of them.
 */
export type BeritaAcaraInput = PaperSchool &
  Record<
    | 'mode'
    | 'documentNumber'
    | 'auditDateText'
    | 'cutoffDateText'
    | 'sourceLabel'
    | 'cabangDinasWilayah'
    | 'kabupatenKota'
    | 'npsn',
    string
  > & {
    /**
     * Adds the row of male and female counts to the age table and, where there are grades, the
     * table by grade. It has no effect on a reconciliation.
     */
    showGenderAndGradeBreakdown: boolean
    includeKepsekTier: boolean
    ageStats: AgeStats
    /**
     * Without it a reconciliation keeps its title and opening but has no table.
     */
    reconciliationSummary?: ComparisonSummary
    signers: Record<'operatorDapodik' | 'verifikatorData' | 'kepsek', SignerBlock> &
      Record<'titimangsaCity' | 'titimangsaDate', string>
  }

/**
 * The order of the keys is the order of the table's rows. `Record` over the keys of the summary
 * makes the compiler demand a label for each figure added there.
 */
const indicators: Record<keyof ComparisonSummary, string> = {
  totalDapodik: 'Total Siswa Sumber Dapodik',
  totalKelvora: 'Total Siswa Terdaftar di Kelvora',
  matchCount: 'Data Selaras Identik (100% Match)',
  mismatchCount: 'Selisih Data (Mismatch)',
  dapodikOnlyCount: 'Hanya Ada di Dapodik',
  kelvoraOnlyCount: 'Hanya Ada di Kelvora',
}

/**
 * The year is read at each call, not once at load, so a long session does not keep last year's
 * number. A day in 2031 gives 421.5/BA-LPPD/2031/TU.
 */
export const defaultMinutesNumber = () => `421.5/BA-LPPD/${todayIso().slice(0, 4)}/TU`

/** What the minutes say, for the sheet on screen and the drawn document alike. */
export function minutesContent(input: BeritaAcaraInput) {
  const { auditDateText: day, sourceLabel, cutoffDateText, ageStats: stats, reconciliationSummary: summary } = input
  // `mode` is a plain string, so any value but this one yields the reconciliation.
  const isAges = input.mode === 'lppd_usia'
  const isDetailed = input.showGenderAndGradeBreakdown
  // A count of zero gives an empty text, and the sentence of totals then ends after the two
  // genders.
  const missing = stats.missingBirthDateCount ? `, Tanggal Lahir Kosong: ${count(stats.missingBirthDateCount)}` : ''
  // The fallbacks use `||`, so that an empty text gives way to the dash or the default number as a
  // missing one does. `grades` needs the age mode, the breakdown switch and at least one grade.
  return {
    title: isAges
      ? 'BERITA ACARA VERIFIKASI DAN VALIDASI DATA SISWA MENURUT USIA (LPPD)'
      : 'BERITA ACARA REKONSILIASI DATA PESERTA DIDIK DAPODIK',
    number: `Nomor: ${input.documentNumber || defaultMinutesNumber()}`,
    opening: isAges
      ? `Pada hari ini, ${day}, telah dilaksanakan verifikasi dan validasi rekapitulasi data peserta didik menurut usia berdasarkan sumber data Dapodik (${sourceLabel}) dengan batas tanggal acuan usia ${cutoffDateText} pada satuan pendidikan:`
      : `Pada hari ini, ${day}, telah dilaksanakan proses audit dan rekonsiliasi data peserta didik antara sumber Dapodik (${sourceLabel}) dan database sekolah (Kelvora):`,
    identity: {
      'Nama Sekolah': input.sekolah.nama || '-',
      NPSN: input.npsn || '-',
      'Kabupaten / Kota': input.kabupatenKota || input.sekolah.kota || '-',
      'Wilayah / Sumber Data': `${input.cabangDinasWilayah || '-'} (${sourceLabel})`,
      'Tanggal Acuan Usia': cutoffDateText,
    },
    ages: isAges && {
      title: 'Data Siswa Menurut Usia (Sumber Data: Dapodik)',
      head: stats.buckets.map(({ label }) => label),
      body: [
        stats.buckets.map(({ total }) => count(total)),
        ...(isDetailed ? [stats.buckets.map(({ male, female }) => `L: ${count(male)} | P: ${count(female)}`)] : []),
      ],
      total: `Total Siswa Sumber Dapodik: ${count(stats.totalDapodikStudents)} siswa (Laki-laki: ${count(stats.totalMale)}, Perempuan: ${count(stats.totalFemale)}${missing}).`,
    },
    grades: isAges &&
      isDetailed &&
      stats.byTingkat.length > 0 && {
        title: 'Rincian Sebaran Usia Per Tingkat (Sumber Dapodik)',
        ...gradeTable(stats),
      },
    reconciliation: !isAges &&
      summary && {
        head: ['No', 'Indikator Komparasi', 'Jumlah Siswa'],
        body: Object.entries(indicators).map(([key, label], place) => [
          String(place + 1),
          label,
          count(summary[key as keyof ComparisonSummary]),
        ]),
      },
    closing:
      'Demikian berita acara ini dibuat dengan sebenar-benarnya sebagai bukti verifikasi dan validasi data peserta didik sumber Dapodik agar dapat dipergunakan sebagaimana mestinya.',
    captions: {
      verifier: 'Verifikator Data,',
      operator: 'Yang Menyerahkan Data,',
      principal: 'Mengetahui / Menyetujui,',
    },
  }
}
