/*
 * Previews a division's organisation chart and exports it as a PDF in one of two formats. The
 * chosen format decides both which sheets are mounted and the paper and scale of the export, which
 * captures those mounted sheets. Every sheet draws from the same tree, split by `teamsOf` into a
 * head and staff; staff stand in rows of six, so eight posts make a row of six and one of two. The
 * A4 format adds a table of duties and signatures, which the wall board leaves out.
 */
import clsx from 'clsx'
import { useRef, useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { errorText } from '@/core/request'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead, useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Select } from '@/ui/controls/Select'
import { Badge } from '@/ui/feedback/Badge'

import { divisiOf, dutiesOf, isVacant, teamsOf } from './divisi'
import { strukturQueries } from './queries'
import type { StrukturNode } from './rules'

/**
 * The keys double as the values of the paper select. `paper` is in millimetres and goes to the PDF
 * export only; the sheets on screen have their own size. The board's 420 × 210 keeps the 2:1 ratio
 * of the 240 × 120 cm wall panel. A format added here is drawn as the two A4 sheets unless the
 * component gives it its own branch.
 */
const formats = {
  a4_landscape: {
    label: 'A4 Landscape (2 Lembar: Bagan + Matriks Tupoksi)',
    description: 'Ukuran kertas standar dinas (297 × 210 mm) lengkap dengan rincian tugas pokok.',
    badge: 'A4 Dinas',
    fileName: 'Struktur_Organisasi',
    paper: { width: 297, height: 210 },
    scale: 2,
  },
  grc_board: {
    label: 'Papan Tulis / Papan Dinding GRC (Format Banner 2:1)',
    description: 'Ukuran papan dinding kantor sekolah (rasio 2:1 / 240 × 120 cm).',
    badge: 'Banner GRC',
    fileName: 'Bagan_Papan_GRC',
    paper: { width: 420, height: 210 },
    // Its sheet is as wide as an A4 one, its paper wider: this makes 1.6 of the paper's own pixels.
    scale: 2.26,
  },
}

type Format = keyof typeof formats

type Props = {
  onClose: () => void
  divisionCode: string
  divisionTitle: string
  treeData: StrukturNode
  tahunPelajaranId?: string
}

/** A division on paper: its chart with everybody's duties, or a board for the office's wall. */
export default function DivisiPrintModal(props: Props) {
  const { onClose, divisionCode, divisionTitle, treeData, tahunPelajaranId } = props
  const [format, choose] = useState<Format>('a4_landscape')
  const years = useTahunPelajaranOptions()
  useDocumentRead('Tahun pelajaran', years)
  // The result is not used here. The sheets draw the `treeData` prop, so a newer tree reaches the
  // paper only when the parent passes it down.
  useLatestRead('Struktur organisasi', strukturQueries.tree(tahunPelajaranId))
  // Without an id, or with one that is not in the list, the active year counts. While neither is
  // known the year is empty, which hides the subtitle and drops the year from the file name.
  const year = (years.rawList.find(({ id }) => id === tahunPelajaranId) ?? years.activeYear)?.tahun ?? ''
  // Wraps whichever sheets the format shows, as the element to export. Its class `contents` gives
  // it no box of its own, so the sheets lie in the modal as if it were not there.
  const sheets = useRef<HTMLDivElement>(null)
  const { description, badge } = formats[format]

  function savePdf() {
    const { fileName, paper, scale } = formats[format]
    // The ref is set by the time the button can be clicked, hence the `!`. Empty parts are
    // filtered out before joining, and the slash of the year has to go because it would separate
    // folders: `HUBIN` in `2025/2026` becomes `Struktur_Organisasi_HUBIN_2025-2026.pdf`. `replace`
    // with a string changes the first slash only.
    return offerPdf(sheets.current!, {
      fileName: `${[fileName, divisionCode, year].filter(Boolean).join('_').replace('/', '-')}.pdf`,
      orientation: 'landscape',
      tall: 'onePage',
      paper,
      scale,
      loading: 'Menyiapkan dokumen PDF True WYSIWYG...',
      done: 'Dokumen PDF berhasil diunduh (True WYSIWYG)',
      failed: (error) => errorText(error, 'Gagal mengekspor dokumen ke PDF'),
    })
  }
  // Shared by all sheets. Inside this component the name hides the browser's own `document`.
  const document = { divisionCode, divisionTitle, treeData, year, tahunPelajaranId }
  return (
    <UniversalDocumentModal
      onClose={onClose}
      title={divisionTitle}
      subtitle={year && `Tahun Pelajaran ${year}`}
      orientation="landscape"
      onDownloadPdf={savePdf}
      downloadPdfText="Unduh PDF"
      subHeader={
        <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5">
          <Select
            aria-label="Format kertas"
            className="w-108 max-w-full"
            options={Object.entries(formats).map(([id, one]) => ({ value: id as Format, label: one.label }))}
            value={format}
            onChange={choose}
          />
          <Badge variant="info">{badge}</Badge>
          <p className="text-sm text-muted">{description}</p>
        </div>
      }
    >
      <div ref={sheets} className="contents">
        {format === 'grc_board' ? (
          <Board {...document} />
        ) : (
          <>
            <ChartSheet {...document} />
            <DutiesSheet {...document} />
          </>
        )}
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * `year` is the name to print, already resolved, while `tahunPelajaranId` is still passed on for
 * the signatures.
 */
type SheetProps = Omit<Props, 'onClose'> & { year: string }

const yearLine = (year: string) => (year ? `Tahun Pelajaran ${year}` : undefined)

/**
 * The page numbers are written by hand here and in `DutiesSheet`, so another A4 sheet means
 * changing `totalPages` in both.
 */
const ChartSheet = (props: SheetProps) => (
  <PrintDocumentSheet orientation="landscape" pageNumber={1} totalPages={2} className="px-10 py-8">
    <PrintHeader variant="landscape" documentTitle={props.divisionTitle} academicYear={yearLine(props.year)} />
    <Chart {...props} />
    <Signatures {...props} />
  </PrintDocumentSheet>
)

/**
 * At 96 pixels an inch the 297 mm of a landscape A4 are about 1123 pixels, and half of that is the
 * 561 here: the sheet keeps the 2:1 shape of its paper. It is a minimum, so a chart with many rows
 * can still make the sheet taller.
 */
const Board = (props: SheetProps) => (
  <PrintDocumentSheet orientation="landscape" className="px-10 py-6" style={{ minHeight: 561 }}>
    <PrintHeader variant="landscape" documentTitle={props.divisionTitle} academicYear={yearLine(props.year)} />
    <Chart {...props} fontSize={16} />
  </PrintDocumentSheet>
)

/** Sizes follow the font, which is larger on a wall. */
const Chart = ({ divisionCode, treeData, fontSize = 13 }: SheetProps & { fontSize?: number }) => (
  <div className="grid gap-6 py-4 font-sans" style={{ fontSize }}>
    {teamsOf(treeData).map(({ id, head, staff }) => (
      <div key={id} className="break-inside-avoid">
        <div className="mx-auto w-[24em]">
          <Box post={head} className={divisiOf(divisionCode).paper} />
        </div>
        {staff.length > 0 && <div className="mx-auto h-4 w-0 border-l border-black" />}
        {rowsOf(staff).map((row) => (
          <ul
            key={row[0]!.id}
            // The line to the next row runs between two posts.
            className="relative flex justify-center not-last:pb-4 not-last:before:absolute not-last:before:inset-y-0 not-last:before:left-1/2 not-last:before:border-l not-last:before:border-black"
          >
            {row.map((post) => (
              <li key={post.id} className={clsx('relative w-0 max-w-[15em] grow px-1.5 pt-4', lines)}>
                <Box post={post} className="bg-slate-soft text-slate-ink" />
              </li>
            ))}
          </ul>
        ))}
      </div>
    ))}
  </div>
)

/** Down to the post, and across to its neighbours. */
const lines = clsx(
  'before:absolute before:top-0 before:left-1/2 before:h-4 before:border-l before:border-black',
  'after:absolute after:inset-x-0 after:top-0 after:border-t after:border-black first:after:left-1/2 last:after:right-1/2',
)

/** Rows of six can still be read; all but the last are even. */
const rowsOf = (staff: StrukturNode[]) =>
  Array.from({ length: Math.ceil(staff.length / 6) }, (_, i) => staff.slice(i * 6, i * 6 + 6))

/**
 * Padding and label are sized in `em`, so they grow with the chart's font: the label is about 11
 * pixels at 13 and 13.6 at 16. The width comes from the parent; a head's 24em are 312 pixels on A4
 * and 384 on the board.
 */
const Box = ({ post, className }: { post: StrukturNode; className: string }) => (
  <div className="relative overflow-hidden rounded-sm border border-black bg-white text-center leading-tight">
    <div className={clsx('px-2 py-[0.5em] text-[0.85em] font-bold uppercase', className)}>{post.label}</div>
    <div className="border-t border-black px-2 py-[0.7em] font-semibold">
      {isVacant(post) ? <Vacant /> : post.subLabel}
    </div>
  </div>
)

/**
 * Used by the chart and the table alike, so an open post reads the same on both sheets.
 */
const Vacant = () => <span className="font-normal text-faint italic">— Belum Diisi —</span>

const Signatures = ({ divisionCode, treeData, tahunPelajaranId }: SheetProps) => {
  // With several teams, the head of the first one signs for the division. A tree without teams
  // gives undefined here.
  const head = teamsOf(treeData)[0]?.head
  // A vacant post must not put its `subLabel` under the signature line as if it were a person;
  // name and NIP are then left empty. As both are `const`, TypeScript also knows that `head`
  // exists wherever `isHeld` is true.
  const isHeld = head && !isVacant(head)
  return (
    <UniversalDocumentSignatures
      layout="dual_unit_kepsek"
      tahunPelajaranId={tahunPelajaranId}
      spacingHeightMm={15}
      signerLeft={{
        roleTitle: `${divisiOf(divisionCode).headTitle},`,
        personName: isHeld ? head.subLabel : '',
        nip: isHeld ? head.data.nip : '',
      }}
    />
  )
}

const DutiesSheet = (props: SheetProps) => {
  const { divisionCode, treeData, year } = props
  // Each head is followed by his own staff, and the numbering runs on across teams: with two and
  // then one staff member, the second head is number 4.
  const posts = teamsOf(treeData).flatMap(({ head, staff }) => [head, ...staff])
  return (
    <PrintDocumentSheet orientation="landscape" pageNumber={2} totalPages={2} className="px-10 py-8">
      <PrintHeader
        variant="landscape"
        documentTitle={`Matriks Tupoksi ${divisiOf(divisionCode).name}`}
        academicYear={yearLine(year)}
      />
      <table className="mb-5 w-full border-collapse" style={{ fontSize: 12, lineHeight: 1.35 }}>
        <thead>
          <tr className="bg-sunken text-left">
            {['No', 'Jabatan', 'Tugas Pokok dan Fungsi', 'Pemegang Jabatan', 'Status'].map((title) => (
              <th key={title} className="border border-black px-2 py-1">
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {posts.map((post, i) => {
            // Decides the holder, the status and its colour together, so that a row can't
            // contradict itself.
            const isOpen = isVacant(post)
            return (
              <tr key={post.id} className="align-top *:border *:border-black *:px-2 *:py-1">
                <td className="w-8 text-center">{i + 1}</td>
                <td className="w-48 font-bold uppercase" style={{ fontSize: 11 }}>
                  {post.label}
                </td>
                <td>{dutiesOf(divisionCode, post)}</td>
                <td className="w-56 font-bold">{isOpen ? <Vacant /> : post.subLabel}</td>
                <td className={clsx('w-32', isOpen ? 'text-amber-ink' : 'text-green-ink')}>
                  {isOpen ? 'Formasi Terbuka' : 'Aktif Ditugaskan'}
                </td>
              </tr>
            )
          })}
        </tbody>
      </table>
      <Signatures {...props} />
    </PrintDocumentSheet>
  )
}
