/*
 * Prints one of four supervisor papers in a preview dialog. The papers table describes each by its
 * column heads, an optional lead sentence and a function that turns the desk's records into rows;
 * the component picks one by id and lays it out between letterhead and signatures. Papers about
 * interns are built by perPlacement, or by perIntern where somebody with several placements should
 * appear once.
 */
import type { ReactNode } from 'react'

import { getTenantToday } from '@/core/time'
import { evaluateDudiScoreCompleteness, scoreText } from '@/internship/grading/rules'
import { periodText } from '@/internship/MonitoringTable'
import { PaperTitle } from '@/internship/papers/parts'
import {
  type Penempatan,
  attendedDays,
  classNameOf,
  currentPerStudent,
  shownStatusOf,
} from '@/internship/placements/rules'
import { supervisorSigner } from '@/internship/signers/supervisor'
import { useOtherYear } from '@/internship/signers/useSigners'
import { stageNamed } from '@/internship/visits/rules'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import type { PklVisitGroup } from './rules'

export type DeskRecords = { placements: Penempatan[]; visits: PklVisitGroup[]; tpTahun?: string }

/**
 * Every row from body needs as many cells as head has names, in the same order. The number column
 * is in neither, since the component adds it to both.
 */
type Paper = { lead?: string; head: string[]; body: (records: DeskRecords) => ReactNode[][] }

/**
 * The second argument holds all placements, including those left out of the table, so a cell can
 * add up over an intern's other placements.
 */
type Cells = (row: Penempatan, all: Penempatan[]) => ReactNode[]

/**
 * Puts three identifying columns in front of the given ones. The listed function chooses which
 * placements become rows and by default keeps them all.
 */
const perPlacement = (head: string[], cells: Cells, listed = (all: Penempatan[]) => all): Paper => ({
  head: ['Nama Siswa', 'Kelas', 'Mitra DU/DI', ...head],
  // Spaces in the class name become non-breaking, so a narrow column does not split it over two
  // lines.
  body: ({ placements }) =>
    listed(placements).map((row) => [
      row.Siswa?.nama_siswa,
      classNameOf(row).replaceAll(' ', '\u00A0'),
      row.Mitra?.nama,
      ...cells(row, placements),
    ]),
})

/** Who has changed partners hands in one report, and is graded once. The next batch has neither before it leaves. */
const perIntern = (head: string[], cells: Cells) =>
  perPlacement(head, cells, (all) => {
    // Scheduled placements are set aside as long as something else exists. If every placement is
    // still TERJADWAL, all of them go in, as the paper would otherwise have no rows.
    const begun = all.filter((row) => shownStatusOf(row) !== 'TERJADWAL')
    return currentPerStudent(begun.length ? begun : all, getTenantToday())
  })

/**
 * A status that is missing here, or no journal at all, prints as "Belum dikumpulkan" through the
 * fallback in doc-pengesahan.
 */
const journalStates: Record<string, string> = {
  DISETUJUI: 'Disetujui',
  REVISI: 'Perlu revisi',
  MENUNGGU_REVIEW: 'Menunggu review',
}

/**
 * In doc-nilai the attended days are summed over all placements of the intern: 40 days at one
 * partner and 25 at the next print as 65 in the single row. Using satisfies checks each paper
 * while keeping the exact keys, from which the id prop takes its type.
 */
const papers = {
  'doc-nilai': perIntern(['Hadir', 'Nilai Pembimbing', 'Rata-rata DU/DI', 'Nilai Akhir', 'Predikat'], (row, all) => [
    all.reduce((days, one) => days + (one.siswa_id === row.siswa_id ? attendedDays(one) : 0), 0),
    scoreText(row.nilai_json?.nilai_akhir),
    scoreText(evaluateDudiScoreCompleteness(row).avgScore),
    scoreText(row.nilai_akhir_pkl),
    row.predikat_pkl || row.nilai_json?.predikat,
  ]),
  'doc-monitoring': {
    head: ['Tanggal', 'Mitra DU/DI', 'Tahap', 'Siswa', 'Catatan & Tindak Lanjut'],
    // Groups from buildVisitGroups run newest first, so reversing them makes the log read from the
    // oldest on. The reversed copy leaves the caller's array as it was.
    body: ({ visits }) =>
      visits
        .toReversed()
        .map((visit) => [
          visit.tanggal_kunjungan,
          visit.nama_mitra,
          stageNamed(visit.tahap).shortLabel,
          visit.siswa_names.join(', '),
          visit.catatan_supervisi,
        ]),
  },
  'doc-bimbingan': perPlacement(['Alamat', 'Instruktur', 'Periode'], (row) => [
    row.Mitra?.alamat,
    row.instruktur_nama,
    periodText(row),
  ]),
  'doc-pengesahan': {
    lead: 'Laporan akhir Praktik Kerja Lapangan siswa di bawah ini yang berstatus "Disetujui" telah diperiksa oleh guru pembimbing dan dengan ini disahkan.',
    ...perIntern(['Periode', 'Laporan Akhir'], (row) => [
      periodText(row),
      journalStates[row.jurnal_json?.status ?? ''] ?? 'Belum dikumpulkan',
    ]),
  },
} satisfies Record<string, Paper>

type Props = DeskRecords & { id: keyof typeof papers; title: string; onClose: () => void }

export default function SupervisorPaper({ id, title, onClose, ...records }: Props) {
  // The annotation widens the entry to Paper, so lead can be read although doc-monitoring declares
  // none.
  const { lead, head, body }: Paper = papers[id]
  // The year's id goes to the signature block. The left signer there is taken from the first
  // placement; with no placements supervisorSigner receives undefined.
  const tahunPelajaranId = useOtherYear(records.tpTahun)
  return (
    <UniversalDocumentModal size="5xl" title={title} allowLogoToggles allowOrientationToggle onClose={onClose}>
      <PrintDocumentSheet>
        <PrintHeader />
        <PaperTitle title={title}>{records.tpTahun && `Tahun Pelajaran ${records.tpTahun}`}</PaperTitle>
        {lead && <p className="mb-3 text-justify">{lead}</p>}
        <PaperList
          className="mb-5 text-[10px] leading-snug"
          head={['No', ...head]}
          body={body(records).map((cells, place) => [place + 1, ...cells])}
        />
        <UniversalDocumentSignatures
          layout="dual_unit_kepsek"
          tahunPelajaranId={tahunPelajaranId}
          signerLeft={{ roleTitle: 'Guru Pembimbing PKL,', ...supervisorSigner(records.placements[0]) }}
        />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
