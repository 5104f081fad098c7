/*
 * Lays a plan out on one landscape sheet in a print dialogue, with a choice of title and a PDF
 * download. A single fit is computed from the boxes, and both the guide image and the boxes are
 * placed by it, so that they stay in register. The image layer is scaled by a CSS transform, while
 * the boxes get scaled numbers, which keeps their border at 2px whatever the scale. The PDF is
 * made from the element on show, so it has the title and opacity chosen at that moment.
 */
import { useRef, useState } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { getTenantNow } from '@/core/time'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Select } from '@/ui/controls/Select'

import { DenahImageGuideLayer } from './DenahImageGuideLayer'
import {
  boundsOf,
  coloursOf,
  DENAH_KATEGORI_PRINT_COLORS,
  DENAH_TINGKAT_PRINT_COLORS,
  fitInto,
  gradeName,
  gradeOf,
  isQuarterTurned,
  kindOf,
  labelBlockOf,
  printedLabelSizes,
  roomKinds,
  showsImage,
  SOLID,
  turnOf,
  type DenahNode,
  type DenahPlan,
  type Drawing,
} from './rules'
import { Slider } from './Slider'

/**
 * `drawing` brings the boxes and image as they are in the editor, while canvas size, name, floor
 * and building are taken from `denah`.
 */
type Props = { denah: DenahPlan; drawing: Drawing; eventName?: string; onClose: () => void }

const DENAH_UJIAN_PRINT_TITLES = [
  'DENAH PENEMPATAN RUANG UJIAN',
  'DENAH RUANG UJIAN',
  'DENAH LOKASI RUANG UJIAN',
  'DENAH RUANG ASESMEN SUMATIF',
]
const DENAH_SARPRAS_PRINT_TITLES = ['DENAH TATA RUANG & FASILITAS KAMPUS', 'PETA LOKASI SARANA PRASARANA']

/** What letterhead, title and legend leave of the sheet. */
const frame = { width: 1059, height: 470 }

/** The plan as it is being edited, on one sheet under the letterhead. */
export default function DenahPrintModal({ denah, drawing: { nodes, image }, eventName, onClose }: Props) {
  // Every type other than 'EVENT_UJIAN' gets the facility titles.
  const titles = denah.tipe === 'EVENT_UJIAN' ? DENAH_UJIAN_PRINT_TITLES : DENAH_SARPRAS_PRINT_TITLES
  // The first title is preselected. The `!` holds as long as neither list is emptied.
  const [title, setTitle] = useState(titles[0]!)
  // The controls for opacity and blur appear only when there is an image to see behind the boxes.
  // A plan that shows none prints with solid boxes.
  const [opacity, setOpacity] = useState(1)
  const [isBlurred, blur] = useState(false)
  // Wraps the sheet alone, which keeps the dialogue's controls out of the PDF.
  const paper = useRef<HTMLDivElement>(null)
  const canvas = { width: denah.canvas_width, height: denah.canvas_height }
  // A plan's x lands at x * scale + offsetX. With scale 0.5 and offsetX 20, a box at 400 that is
  // 120 wide is printed at 220, 60 wide. The image layer does the same by translating and then
  // scaling from its top left corner. Change one and the other must follow, or the boxes drift off
  // the image.
  const { uniformScale: scale, offsetX, offsetY } = fitInto(boundsOf(nodes, { x: 0, y: 0, ...canvas }), frame, 12, 1.5)
  // Each run of white space becomes one underscore: 'Gedung A  Lt 2' gives 'Denah_Gedung_A_Lt_2'.
  // Other characters are kept as they are.
  const fileName = `Denah_${denah.nama_denah.replace(/\s+/g, '_')}`

  // Reads the ref at the press, because during the first render it is still null.
  const savePdf = () =>
    offerPdf(paper.current!, {
      orientation: 'landscape',
      tall: 'onePage',
      fileName: `${fileName}.pdf`,
      loading: 'Mempersiapkan PDF Denah A4 Landscape (True WYSIWYG)...',
      done: 'PDF Denah True WYSIWYG berhasil diunduh',
      failed: () => 'Gagal membuat PDF denah',
    })

  // The line under the title drops empty parts before joining, so a plan without event or building
  // leaves no stray bullet. The boxes get an alpha only below `SOLID`; at full opacity `coloursOf`
  // is called without one.
  return (
    <UniversalDocumentModal
      title="Cetak Denah"
      subtitle={denah.nama_denah}
      documentTitle={fileName}
      orientation="landscape"
      size="7xl"
      onDownloadPdf={savePdf}
      onClose={onClose}
      subHeader={
        <>
          <Select
            aria-label="Judul"
            className="sm:w-96"
            options={titles.map((value) => ({ value, label: value }))}
            value={title}
            onChange={setTitle}
          />
          {showsImage(image) && (
            <>
              <Slider
                label="Opasitas kotak"
                unit="%"
                min={0.1}
                max={1}
                step={0.05}
                value={opacity}
                onChange={setOpacity}
              />
              <LabelledSwitch label="Buramkan latar di balik kotak" checked={isBlurred} onChange={blur} />
            </>
          )}
        </>
      }
    >
      <div ref={paper}>
        <PrintDocumentSheet
          orientation="landscape"
          className="p-8"
          footerText={`Dicetak ${formatTenantDateTime(getTenantNow())}`}
        >
          <PrintHeader variant="landscape" />
          <h1 className="text-center text-[16px] font-bold">{title}</h1>
          <p className="mb-1 text-center">
            {[eventName, denah.nama_denah, `Lantai ${denah.lantai}`, denah.gedung].filter(Boolean).join(' • ')}
          </p>
          <div className="relative overflow-hidden font-sans" style={frame}>
            <div
              className="absolute origin-top-left"
              style={{ transform: `translate(${offsetX}px, ${offsetY}px) scale(${scale})` }}
            >
              <DenahImageGuideLayer config={image} {...canvas} />
            </div>
            {nodes.map((node) => (
              <PrintedBox
                key={node.id}
                node={{
                  ...node,
                  x: node.x * scale + offsetX,
                  y: node.y * scale + offsetY,
                  width: node.width * scale,
                  height: node.height * scale,
                }}
                alpha={opacity < SOLID ? opacity : undefined}
                isBlurred={isBlurred}
              />
            ))}
          </div>
          <Legend nodes={nodes} />
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * Expects a node already converted to sheet coordinates, so that the helpers reading its width and
 * height work with printed sizes.
 */
function PrintedBox({ node, alpha, isBlurred }: { node: DenahNode; alpha?: number; isBlurred: boolean }) {
  // The paper palette is used whatever theme the screen has.
  const { fill, border, text, subtext } = coloursOf(node, 'paper', alpha)
  const { x: left, y: top, width, height } = node
  // Takes the side that runs from top to bottom as printed, which after a quarter turn is the
  // width. A box 160 wide and 60 high gives 60 upright and 160 when turned.
  const sizes = printedLabelSizes(isQuarterTurned(node) ? width : height)
  // The blur needs an alpha as well as the switch, since nothing shows through a solid box.
  return (
    <div
      className="absolute rounded-md"
      style={{
        left,
        top,
        width,
        height,
        transform: turnOf(node),
        backgroundColor: fill,
        borderWidth: 2,
        borderStyle: kindOf(node) === 'KORIDOR' ? 'dashed' : 'solid',
        borderColor: border,
        backdropFilter: isBlurred && alpha ? 'blur(2px)' : undefined,
      }}
    >
      <div
        className="absolute top-1/2 left-1/2 flex flex-col justify-center overflow-hidden px-1 text-center leading-tight font-bold whitespace-nowrap"
        style={labelBlockOf(node)}
      >
        <p style={{ color: text, fontSize: sizes.main }}>{node.label_utama}</p>
        {node.label_sub && <p style={{ color: subtext, fontSize: sizes.sub }}>{node.label_sub}</p>}
      </div>
    </div>
  )
}

/** The colours that the plan uses, and no others. */
function Legend({ nodes }: { nodes: DenahNode[] }) {
  // The name is the key, so boxes of the same grade or kind share one entry. A Map keeps the order
  // of first insertion, so the legend follows the order of the boxes.
  const entries = new Map(
    nodes.map((node) => {
      const [grade, kind] = [gradeOf(node), kindOf(node)]
      // The grade goes before the kind: three boxes of one grade and a corridor without a grade
      // make two entries. A grade of 0 counts as none.
      return grade
        ? [`Tingkat ${gradeName(grade)}`, DENAH_TINGKAT_PRINT_COLORS[grade]!]
        : [roomKinds[kind], DENAH_KATEGORI_PRINT_COLORS[kind]]
    }) as [string, { bg: string; border: string }][],
  )
  return (
    <ul className="mt-1 flex flex-wrap justify-center gap-x-4 text-[11px]">
      {[...entries].map(([name, { bg, border }]) => (
        <li key={name} className="flex items-center gap-1">
          <span className="size-3 rounded-sm border-2" style={{ backgroundColor: bg, borderColor: border }} /> {name}
        </li>
      ))}
    </ul>
  )
}
