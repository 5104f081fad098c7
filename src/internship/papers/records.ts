import { formatTanggalIndonesia } from '@/core/dates'
import { addDays } from '@/core/days'
import { groupsOf } from '@/core/groups'
import { dayOf, present } from '@/core/records'
import { getTenantToday } from '@/core/time'
import {
  buildSertifikatPklData,
  onePerStudent,
  type RaporPklData,
  type SertifikatPklPrintOptions,
} from '@/grades/pkl/rules'
import { batchesOf } from '@/internship/batches/rules'
import { meanScore, PKL_SCORES } from '@/internship/grading/rules'
import type { Penempatan, PenempatanFields, SertifikatPklAnswer } from '@/internship/placements/rules'

type CertificateSchool = Parameters<typeof buildSertifikatPklData>[2]

/** What one certificate is drawn from. */
export type PklCertificateData = ReturnType<typeof buildSertifikatPklData>

export type PklReportCardData = RaporPklData

export type CertificateBackOptions = {
  showDudiName?: boolean
  showPicName?: boolean
  /** In place of the partner's person in charge. */
  picNama?: string
  picJabatan?: string
}

// The papers have words of their own, which differ from those of the grading screens.
const bands = [
  [90, 'A', 'AMAT BAIK'],
  [80, 'B', 'BAIK'],
  [70, 'C', 'CUKUP BAIK'],
  [60, 'D', 'KURANG BAIK'],
  [-Infinity, 'E', 'SANGAT KURANG'],
] as const

const bandOf = (score?: number | string | null) => bands.find(([from]) => Number.parseFloat(String(score)) >= from)

export const getPklGradeLetter = (score?: number | string | null) => bandOf(score)?.[1] ?? '-'
export const getPklPredikatLabel = (score?: number | string | null) => bandOf(score)?.[2] ?? '-'

export const formatPklDate = (date?: Date | string | null) => formatTanggalIndonesia(date) || '-'

const industryMean = ({ penilaian }: PklCertificateData) => meanScore(PKL_SCORES.map((field) => penilaian[field]))

/** The stored word, else that of the recorded scores. Nobody is given a result that they have not got. */
export function certificateResult(data: PklCertificateData) {
  const stored = data.penilaian.predikat_pkl?.trim()
  return stored && stored !== '-' ? stored.toUpperCase() : getPklPredikatLabel(industryMean(data))
}

/** A placement with its certificate's own data, which may leave out what the placement tells, and name people by less. */
export const withCertificate = <Placement extends PenempatanFields>(
  placement: Placement,
  answer: SertifikatPklAnswer,
) => ({
  ...placement,
  ...present(answer),
  Siswa: { ...placement.Siswa, ...present(answer.Siswa) },
  Mitra: { ...placement.Mitra, ...present(answer.Mitra) },
  Pembimbing: { ...placement.Pembimbing, ...present(answer.Pembimbing) },
})

const LEADER = 'Pimpinan Perusahaan'

/**
 * The certificate of the print dialog. It is the report desk's, with some sources in another order: the year's number
 * goes first, and the company's leader signs in place of its contact.
 */
export function certificateForDialog(
  answer: SertifikatPklAnswer,
  school: CertificateSchool,
  options: SertifikatPklPrintOptions,
): PklCertificateData {
  const { Mitra, referensi_sertifikat: reference } = answer
  const data = buildSertifikatPklData(answer, answer, school, '', options)
  const nama = Mitra?.nama || Mitra?.nama_mitra || answer.mitra_nama
  return {
    ...data,
    nomor_sertifikat: reference?.nomor_surat || '-',
    mitra: {
      nama: nama || 'DU/DI Mitra',
      alamat: Mitra?.alamat || answer.alamat_dudi || '',
      penanggung_jawab_nama: data.mitra.penanggung_jawab_nama || Mitra?.nama || LEADER,
      penanggung_jawab_jabatan:
        options.overrideJabatan || answer.penanggung_jawab_jabatan || Mitra?.pimpinan_jabatan || LEADER,
      instruktur_nama: data.mitra.instruktur_nama || Mitra?.pimpinan_nama || '-',
    },
  }
}

/** The rows of a certificate's grade list below the eight components: what the year's scheme counts. */
export function certificateTotals(data: PklCertificateData): [label: string, score: number | null][] {
  const { assessment_mode: mode, penilaian } = data
  const mean = industryMean(data)
  const final: [string, number | null] = ['NILAI AKHIR PKL', penilaian.nilai_akhir_pkl || mean]
  if (mode !== 'COMPOSITE' && mode !== 'DUDI_SIDANG') return [['Rata-rata Nilai Industri (DU/DI)', mean], final]
  const report: [string, number | null] = [`Nilai Laporan (bobot ${data.weight_laporan}%)`, penilaian.nilai_laporan]
  return [
    [`Rata-rata Nilai Industri (bobot ${data.weight_dudi}%)`, mean],
    ...(mode === 'COMPOSITE' ? [report] : []),
    [`Nilai Sidang (bobot ${data.weight_sidang}%)`, penilaian.nilai_sidang],
    final,
  ]
}

/** A letter that is late by less is still written. */
const LETTER_DAYS = 30

const isOver = ({ tanggal_selesai }: Penempatan) => !!tanggal_selesai && dayOf(tanggal_selesai) < getTenantToday()

/**
 * Of each student the placement that begins in these weeks, or else next, or else the latest: a letter asks for the place
 * where they go, not where they were graded.
 */
export function nextPlacements(placements: Penempatan[]) {
  const standing = placements.filter(({ status }) => status !== 'BATAL')
  const startOf = ({ tanggal_mulai }: Penempatan) => dayOf(tanggal_mulai)
  const inTime = standing.toSorted((a, b) => startOf(a).localeCompare(startOf(b)))
  const today = getTenantToday()
  const ahead = inTime.filter((placement) => startOf(placement) >= today)
  const [from, until] = [addDays(today, -LETTER_DAYS), addDays(today, LETTER_DAYS)]
  const inThese = inTime.filter((one) => startOf(one) > from && startOf(one) <= until && !isOver(one))
  const next = new Map(
    [...inTime, ...ahead.toReversed(), ...inThese].map((placement) => [placement.siswa_id, placement]),
  )
  return standing.filter((placement) => next.get(placement.siswa_id) === placement)
}

/**
 * What companies are written about: each letter names one company's interns of one batch. Who is back needs no letter, nor
 * who has long been there while others are to come, unless that leaves nobody.
 */
export function introductionsOf(placed: Penempatan[]) {
  const today = getTenantToday()
  const ahead = placed.filter((one) => !isOver(one))
  const arriving = ahead.filter(({ tanggal_mulai }) => dayOf(tanggal_mulai) > addDays(today, -LETTER_DAYS))
  const named = [arriving, ahead, placed].find(({ length }) => length) ?? []
  const companies = groupsOf(named, ({ mitra_id }) => mitra_id)
  return companies.flatMap(([id, interns]) =>
    batchesOf(interns).map((batch, place) => ({ id: `${id} ${place + 1}`, company: interns[0].Mitra?.nama, batch })),
  )
}

/**
 * Who gets papers in each class. A cancelled placement gets none, and a transferred student one set. `choose` is given those of
 * all classes: one class may leave when another comes back.
 */
export function placementsByClass(
  placements: Penempatan[],
  classes: { id: string; nama_kelas: string }[],
  choose = (ofClasses: Penempatan[]) => ofClasses,
) {
  const standing = placements.filter(({ status }) => status !== 'BATAL')
  const ofClass = ({ id, nama_kelas }: (typeof classes)[number]) =>
    standing.filter(({ Siswa }) => {
      const own = Siswa?.kelas_id || Siswa?.Kelas?.id
      return own ? own === id : Siswa?.Kelas?.nama_kelas === nama_kelas
    })
  const placed = classes.map((kelas) => ({ id: kelas.id, own: ofClass(kelas) }))
  const chosen = new Set(choose(placed.flatMap(({ own }) => own)))
  return Object.fromEntries(
    placed.map(({ id, own }) => {
      const counted = new Set(onePerStudent(own.filter((placement) => chosen.has(placement))))
      return [id, own.filter((placement) => counted.has(placement))]
    }),
  )
}
