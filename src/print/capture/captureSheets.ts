import type { Orientation } from '@/print/desk/zoom'
import { openPdf, type PdfDocument } from '@/print/pdf/writer'

import { fetchImageAsDataUrl } from './images'
import { layOutPages, type Span, type Strip } from './pages'

export type CaptureOptions = {
  orientation?: Orientation
  /** Image pixels for one pixel of the sheet. */
  scale?: number
  /** Of the JPEG images, up to 1. */
  quality?: number
  /** A sheet taller than its page goes on over further pages, unless it is to be made smaller. */
  tall?: 'continue' | 'shrink'
  /** Paper other than A4, in millimetres. */
  paper?: { width: number; height: number }
  /** All in the root, unless the caller chooses. */
  sheets?: HTMLElement[]
  onProgress?: (sheet: number, total: number) => void
}

const A4 = { portrait: { width: 210, height: 297 }, landscape: { width: 297, height: 210 } }

export const findSheets = (root: ParentNode) => [...root.querySelectorAll<HTMLElement>('.print-sheet')]

/**
 * Turns the document sheets that are shown inside an element, such as an open print desk, into a PDF of page images.
 * Sheets are taken one after the other: a hundred of them need no more memory than one.
 */
export async function captureSheets(root: HTMLElement, options: CaptureOptions = {}) {
  const { orientation = 'portrait', sheets = findSheets(root), onProgress } = options
  const paper = options.paper ?? A4[orientation]
  const [{ snapdom }, doc] = await Promise.all([import('@zumer/snapdom'), openPdf(orientation)])
  const restore = showAsPaper(root)
  try {
    await document.fonts?.ready
    await new Promise((resolve) => setTimeout(resolve, 120))
    for (const [index, sheet] of sheets.entries()) {
      onProgress?.(index + 1, sheets.length)
      // The page draws the progress, and answers, before the next sheet is taken.
      await new Promise((resolve) => setTimeout(resolve))
      if (!sheet.isConnected) throw new Error('The document was closed while it was captured.')
      const picture = await snapdom(sheet, {
        backgroundColor: '#ffffff',
        // Other hosts may refuse: then the school's server asks them.
        fallbackURL: async ({ src }) => (src && (await fetchImageAsDataUrl(src))) || '',
        placeholders: false,
      })
      const take = async ({ top, bottom }: Span) => {
        const { contentX, contentY, w0 } = picture.meta
        const crop = { x: contentX, y: contentY + top, width: w0, height: bottom - top }
        return encode(await picture.toCanvas({ scale: options.scale ?? 2, dpr: 1, crop }), options.quality ?? 0.9)
      }
      await addSheet(doc, sheet, { take, paper, isShrunk: options.tall === 'shrink' })
    }
  } finally {
    restore()
  }
  doc.deletePage(1) // the one that every new document begins with
  return { blob: doc.output('blob'), pageCount: doc.getNumberOfPages() }
}

type Taking = {
  take: (part: Span) => Promise<Uint8Array>
  paper: { width: number; height: number }
  isShrunk: boolean
}

async function addSheet(doc: PdfDocument, sheet: HTMLElement, { take, paper, isShrunk }: Taking) {
  const { width, height } = sheet.getBoundingClientRect()
  const millimetre = width / paper.width
  const page = paper.height * millimetre
  const isTall = height - page > 2 * millimetre
  const scale = isTall && isShrunk ? page / height : 1
  const pages: Strip[][] =
    isTall && !isShrunk
      ? layOutPages({ height, page, ...measure(sheet) })
      : [[{ top: 0, bottom: isTall ? height : Math.min(height, page), y: 0 }]]

  for (const strips of pages) {
    doc.addPage([paper.width, paper.height], paper.width > paper.height ? 'l' : 'p')
    for (const strip of strips) {
      const [w, h] = [paper.width * scale, ((strip.bottom - strip.top) / millimetre) * scale]
      // A name of its own saves comparing the image with every one before it.
      const name = `${doc.getNumberOfPages()}-${strip.y}`
      doc.addImage(await take(strip), 'JPEG', (paper.width - w) / 2, strip.y / millimetre, w, h, name, 'FAST')
    }
  }
}

/** Finds what must not be cut through. */
function measure(sheet: HTMLElement) {
  const start = sheet.getBoundingClientRect().top
  const span = ({ top, bottom }: DOMRect): Span => ({ top: top - start, bottom: bottom - start })
  const whole: Span[] = []
  const range = document.createRange()
  const walker = document.createTreeWalker(sheet, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT)
  while (walker.nextNode()) {
    const node = walker.currentNode
    if (node instanceof Element) {
      const isWhole =
        node.matches('tr, img, svg, canvas, figure') || getComputedStyle(node).breakInside.startsWith('avoid')
      if (isWhole) whole.push(span(node.getBoundingClientRect()))
    } else {
      range.selectNode(node)
      for (const line of range.getClientRects()) whole.push(span(line))
    }
  }
  const tables = [...sheet.querySelectorAll('table')].flatMap((table) =>
    table.tHead ? [{ ...span(table.getBoundingClientRect()), head: span(table.tHead.getBoundingClientRect()) }] : [],
  )
  const { paddingTop, paddingBottom } = getComputedStyle(sheet)
  return { whole, tables, margin: { top: parseFloat(paddingTop) || 0, bottom: parseFloat(paddingBottom) || 0 } }
}

/** Shows the sheets as they are on paper, whatever the desk's zoom. Returns what undoes it. */
function showAsPaper(root: HTMLElement) {
  const canvas =
    root.closest<HTMLElement>('.print-desk-canvas') ?? root.querySelector<HTMLElement>('.print-desk-canvas')
  const desk = canvas ?? root
  const { zoom, transform } = desk.style
  Object.assign(desk.style, { zoom: '1', transform: 'none' })
  desk.dataset.capturing = ''
  return () => {
    Object.assign(desk.style, { zoom, transform })
    delete desk.dataset.capturing
  }
}

async function encode(canvas: HTMLCanvasElement, quality: number) {
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  // Frees the pixels now, not when the browser gets round to it.
  canvas.width = canvas.height = 0
  if (!image) throw new Error('The sheet could not be encoded.')
  return new Uint8Array(await image.arrayBuffer())
}
