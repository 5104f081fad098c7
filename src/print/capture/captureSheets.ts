import type { CaptureMeta, snapdom as Snapdom } from '@zumer/snapdom'

import { inSession } from '@/core/work'
import { letPageDraw, openPdf, type PdfDocument } from '@/print/pdf/writer'
import type { Orientation } from '@/print/preview/zoom'

import { fetchImageAsDataUrl } from './images'
import { layOutPages, type Span, type Strip } from './pages'
import { takeWhenSettled } from './settle'

export type CaptureOptions = {
  orientation?: Orientation
  /** Image pixels for one pixel of the sheet. */
  scale?: number
  /** Of the JPEG images, up to 1. */
  quality?: number
  /**
   * A sheet taller than its page goes on over further pages. `shrink` makes it smaller instead, as long as it can still be
   * read, and `onePage` in any case: for what hangs on a wall.
   */
  tall?: 'continue' | 'shrink' | 'onePage'
  /** Paper other than A4, in millimetres. */
  paper?: Paper
  /** All in the root, unless the caller chooses. */
  sheets?: HTMLElement[]
  onProgress?: (sheet: number, total: number) => void
}

/** Smaller than this, the letters of a sheet are hard to read. */
const LEGIBLE = 0.7

const A4 = { portrait: { width: 210, height: 297 }, landscape: { width: 297, height: 210 } }

export const findSheets = (root: ParentNode) => [...root.querySelectorAll<HTMLElement>('.print-sheet')]

/**
 * Turns the document sheets that are shown inside an element, such as an open print desk, into a PDF of page images.
 * Sheets are taken one after the other: a hundred of them need no more memory than two.
 */
export const captureSheets = (root: HTMLElement, options?: CaptureOptions) => inSession(capture(root, options))

async function capture(root: HTMLElement, options: CaptureOptions = {}) {
  const { orientation = 'portrait', sheets = findSheets(root), scale = 2, quality = 0.9, onProgress } = options
  const paper = options.paper ?? A4[orientation]
  const [{ snapdom }, doc] = await Promise.all([import('@zumer/snapdom'), openPdf(orientation)])
  const least = { continue: 1, shrink: LEGIBLE, onePage: 0 }[options.tall ?? 'continue']
  const taking = { snapdom, scale, quality, paper, least }
  const restore = showAsPaper(root)
  try {
    await document.fonts?.ready
    let before: Page[] = []
    for (const [index, sheet] of sheets.entries()) {
      onProgress?.(index + 1, sheets.length)
      await letPageDraw()
      const take = () => takeSheet(sheet, taking)
      const pages = await (index ? take() : takeWhenSettled(sheet, take))
      // The browser has encoded the sheet before on another thread meanwhile.
      await addPages(doc, before, paper)
      before = pages
    }
    await addPages(doc, before, paper)
  } finally {
    restore()
  }
  doc.deletePage(1) // the one that every new document begins with
  return { blob: doc.output('blob'), pageCount: doc.getNumberOfPages() }
}

type Paper = { width: number; height: number }

/** Its images and their places, in millimetres. */
type Page = { image: Promise<Blob | null>; y: number; width: number; height: number }[]

type Taking = { snapdom: typeof Snapdom; scale: number; quality: number; paper: Paper; least: number }

async function takeSheet(sheet: HTMLElement, { snapdom, scale, quality, paper, least }: Taking) {
  if (!sheet.isConnected) throw new Error('The document was closed while it was captured.')
  const picture = await snapdom(sheet, {
    backgroundColor: '#ffffff',
    // Told later, the renderer would first shrink every logo for the screen, and then undo that.
    scale,
    dpr: 1,
    // Other hosts may refuse: then the school's server asks them.
    fallbackURL: async ({ src }) => (src && (await fetchImageAsDataUrl(src))) || '',
    placeholders: false,
  })
  const { width, height } = sheet.getBoundingClientRect()
  const millimetre = width / paper.width
  const page = paper.height * millimetre
  const isTall = height - page > 2 * millimetre
  const fit = isTall && page / height > least ? page / height : 1
  const layout: Strip[][] =
    isTall && fit === 1
      ? layOutPages({ height, page, ...measure(sheet) })
      : [[{ top: 0, bottom: isTall ? height : Math.min(height, page), y: 0 }]]

  const pages: Page[] = []
  for (const strips of layout) {
    await pages.at(-1)?.at(-1)?.image // or the pixels of a very tall sheet would pile up
    const images: Page = []
    for (const strip of strips) {
      const canvas = await picture.toCanvas({ scale, dpr: 1, ...cropTo(strip, picture.meta) })
      const size = { width: paper.width * fit, height: ((strip.bottom - strip.top) / millimetre) * fit }
      images.push({ image: encode(canvas, quality), y: strip.y / millimetre, ...size })
    }
    pages.push(images)
  }
  return pages
}

/** Cutting rewrites the whole picture, fonts included: not for less than a pixel. */
function cropTo({ top, bottom }: Span, { contentX, contentY, w0, vbW, vbH }: CaptureMeta) {
  const isWhole = vbW - w0 < 1 && vbH - (bottom - top) < 1
  return isWhole ? {} : { crop: { x: contentX, y: contentY + top, width: w0, height: bottom - top } }
}

async function addPages(doc: PdfDocument, pages: Page[], paper: Paper) {
  for (const page of pages) {
    doc.addPage([paper.width, paper.height], paper.width > paper.height ? 'l' : 'p')
    for (const { image, y, width, height } of page) {
      const jpeg = await (await image)?.arrayBuffer()
      if (!jpeg) throw new Error('The sheet could not be encoded.')
      // A name of its own saves comparing the image with every one before it.
      const name = `${doc.getNumberOfPages()}-${y}`
      doc.addImage(new Uint8Array(jpeg), 'JPEG', (paper.width - width) / 2, y, width, height, name, 'FAST')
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
      const { lineHeight } = getComputedStyle(node.parentElement!)
      for (const line of range.getClientRects()) {
        // Letters of tightly set lines reach into each other's boxes, and no place between them would be free.
        const excess = Math.max(0, (line.height - parseFloat(lineHeight)) / 2) || 0
        const { top, bottom } = span(line)
        whole.push({ top: top + excess, bottom: bottom - excess })
      }
    }
  }
  // Signatures take along what stands above them, a row or a line: alone on a page they say nothing.
  for (const block of sheet.querySelectorAll('[data-signatures]')) {
    const { top, bottom } = span(block.getBoundingClientRect())
    const above = whole.filter((one) => one.bottom <= top + 1).sort((a, b) => b.bottom - a.bottom)[0]
    if (above) whole.push({ top: above.top, bottom })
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

/** Null when it fails. Never rejects, for nobody waits for it yet. */
const encode = (canvas: HTMLCanvasElement, quality: number) =>
  new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    .catch(() => null)
    // Frees the pixels now, not when the browser gets round to it.
    .finally(() => (canvas.width = canvas.height = 0))
