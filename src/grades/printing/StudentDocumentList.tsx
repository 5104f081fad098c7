/*
 * Lists students with the documents that can be printed for each, as a table on wide screens and
 * as folding cards on a phone. Props that are not about the list itself are gathered into `offer`,
 * which `documentControls` turns into ready controls for each row. Row and card merely place those
 * controls, so what a student is offered does not depend on the layout.
 */
import { EllipsisVertical, Users } from 'lucide-react'
import { memo, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { documentControls, type DocumentOffer } from './documentControls'
import { absencesSince, type RaporCetakStudent } from './rules'

type Props = DocumentOffer & {
  students: RaporCetakStudent[]
  isLoading?: boolean
  /** Why nobody is listed, where no other class can be chosen. */
  emptyText?: string
  /** How many students stand before these. */
  startIndex?: number
}

/**
 * `document` is the key under which `documentControls` returns the control, and the order here is
 * the order and numbering of the table heads.
 */
const columns = [
  { document: 'biodata', head: 'Biodata' },
  { document: 'rapor', head: 'Rapor Sem' },
  { document: 'sumatif', head: 'Sumatif' },
  { document: 'p5', head: 'P5' },
  { document: 'pkl', head: 'Rapor PKL', isVocational: true },
  { document: 'sertifikat', head: 'Sertifikat PKL', isVocational: true },
  { document: 'ukk', head: 'UKK', isVocational: true },
] as const

/**
 * A missing school level counts as SMK. The test asks whether the key exists, because the general
 * columns do not carry it at all. SMK gets seven columns, so "SKL / Transkrip" is number 8; other
 * schools get four, and it is number 5.
 */
const columnsFor = ({ isJenjangSmk = true }: DocumentOffer) =>
  columns.filter((column) => isJenjangSmk || !('isVocational' in column))

export const StudentDocumentList = memo(function StudentDocumentList({
  students,
  isLoading,
  emptyText = 'Pilih rombel atau kelas lain pada bar navigasi atas untuk menampilkan berkas orkestrasi dokumen akademik.',
  startIndex = 0,
  ...offer
}: Props) {
  // Must stay above the early returns, since hooks have to run in the same order on each render.
  const isMobile = useIsMobile()
  // Tested before the empty list, so that nobody is told there are no students while they are
  // still being loaded.
  if (isLoading) {
    return (
      <div className="px-4 py-16 text-center">
        <LoadingIndicator size="lg" text="Memuat Pangkalan Data Dokumen Akademik..." />
        <p className="mt-1 text-sm text-muted">Menyusun riwayat semester dan status kelayakan berkas tiap siswa</p>
      </div>
    )
  }
  if (!students.length) {
    return <Notice icon={Users} title="Tidak Ada Data Siswa Ditemukan" text={emptyText} />
  }

  // Row and card take the same props, so either fits here. With `startIndex` 20 the first student
  // is number 21. Crossing the breakpoint changes the component type, which remounts the entries
  // and folds opened cards.
  const Entry = isMobile ? StudentDocumentCard : StudentDocumentRow
  const entries = students.map((row, place) => (
    <Entry key={row.id} row={row} number={startIndex + place + 1} offer={offer} />
  ))
  if (isMobile) return <ul className="divide-y">{entries}</ul>
  return (
    <div className="overflow-x-auto">
      <table className="w-full text-center text-base">
        <thead className="border-b bg-sunken text-xs text-muted">
          <tr className="*:px-1 *:py-2 *:font-semibold">
            <th className="w-10">No</th>
            <th className="text-left">Siswa</th>
            {[...columnsFor(offer).map(({ head }) => head), 'SKL / Transkrip'].map((head, place) => (
              <th key={head}>
                {place + 1}. {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody className="divide-y">{entries}</tbody>
      </table>
    </div>
  )
})

type EntryProps = { row: RaporCetakStudent; number: number; offer: DocumentOffer }

/**
 * The absence badge needs both a summary handler and a positive difference, so it is hidden from
 * those who cannot open the notes. A difference of 2 reads "Absensi +2 hari". The caller words the
 * line below, because a card also has to carry the number there.
 */
const Name = ({ row, offer, below }: Omit<EntryProps, 'number'> & { below: string }) => (
  <div className="min-w-0 grow">
    <div className="font-medium">
      {row.nama_siswa} {row.is_pindahan && <Badge variant="info">Pindahan</Badge>}{' '}
      {offer.onOpenSummaryModal && absencesSince(row) > 0 && (
        <Badge
          variant="warning"
          title="Presensi harian mencatat lebih banyak hari daripada Catatan, yang dicetak di rapor"
        >
          Absensi +{absencesSince(row)} hari
        </Badge>
      )}
    </div>
    <div className="text-sm text-muted">{below}</div>
  </div>
)

const none = <span className="text-faint">-</span>

/**
 * A document without a control shows a dash. The last cell holds two documents, so its dash
 * appears when both SKL and transcript are missing; with either of them present, that one stands
 * alone.
 */
function StudentDocumentRow({ row, number, offer }: EntryProps) {
  const controls = documentControls(row, offer)
  return (
    <tr className="*:px-1 *:py-1.5 hover:bg-hover">
      <td className="text-muted tabular-nums">{number}</td>
      <td className="min-w-64 text-left">
        <div className="flex items-center gap-1">
          <Name row={row} offer={offer} below={`NIS: ${row.nis || '-'}`} />
          {controls.preview}
          {controls.catatan}
        </div>
      </td>
      {columnsFor(offer).map(({ document }) => (
        <td key={document}>{controls[document] || none}</td>
      ))}
      <td>
        <div className="flex justify-center gap-1">
          {controls.skl}
          {controls.transkrip || (!controls.skl && none)}
        </div>
      </td>
    </tr>
  )
}

/**
 * The semester report stays in reach on the closed card, and the other controls wait behind the
 * menu button. Each card keeps its own open state, so several can be open at once. A control added
 * to `documentControls` has to be placed here as well as in the table.
 */
function StudentDocumentCard({ row, number, offer }: EntryProps) {
  const controls = documentControls(row, offer)
  const [isOpen, open] = useState(false)
  return (
    <li className="px-gutter py-2">
      <div className="flex min-h-11 items-center gap-2">
        <Name row={row} offer={offer} below={`No. ${number} • NIS: ${row.nis || '-'}`} />
        {controls.rapor}
        <IconButton
          small
          className="-mr-2"
          label={`Dokumen lain ${row.nama_siswa}`}
          icon={EllipsisVertical}
          aria-expanded={isOpen}
          onClick={() => open(!isOpen)}
        />
      </div>
      {isOpen && (
        <div className="flex flex-wrap gap-2 py-2">
          {controls.biodata}
          {controls.sumatif}
          {controls.p5}
          {controls.pkl}
          {controls.sertifikat}
          {controls.ukk}
          {controls.skl}
          {controls.transkrip}
          {controls.catatan}
          {controls.preview}
        </div>
      )}
    </li>
  )
}
