import { cleanHtml, escapeHtml } from '@/core/html'

export type EditorPage = { label?: string; html: string }

export const PAPER_SIZES = {
  A4: { label: 'A4 (210 × 297 mm)', width: 210, height: 297 },
  F4: { label: 'F4 / Folio (215 × 330 mm)', width: 215, height: 330 },
  A3: { label: 'A3 (297 × 420 mm)', width: 297, height: 420 },
  Letter: { label: 'Letter (216 × 279 mm)', width: 216, height: 279 },
}

/** In millimetres. */
export const DEFAULT_PAGE_MARGINS = { top: 20, right: 25, bottom: 20, left: 25 }

export type EditorPageConfig = {
  margin: typeof DEFAULT_PAGE_MARGINS
  paperKey: keyof typeof PAPER_SIZES
  orientation: 'portrait' | 'landscape'
}

export const DEFAULT_PAGE_CONFIG: EditorPageConfig = {
  margin: DEFAULT_PAGE_MARGINS,
  paperKey: 'A4',
  orientation: 'portrait',
}

export function paperOf({ paperKey, orientation }: EditorPageConfig) {
  const { width, height } = PAPER_SIZES[paperKey] ?? PAPER_SIZES.A4
  return orientation === 'landscape' ? { width: height, height: width } : { width, height }
}

export const marginsOf = ({ margin: { top, right, bottom, left } }: EditorPageConfig) =>
  [top, right, bottom, left].map((side) => `${Number(side) || 0}mm`).join(' ')

export const PAGE_BREAK_MARKER = '<p class="mce-pagebreak" style="page-break-before: always;"><!-- pagebreak --></p>'

const comment = String.raw`<!--\s*pagebreak\s*-->`
// Never past a paragraph's edge, or a break would swallow the paragraph before it.
const withinParagraph = String.raw`(?:(?!</?p\b)[^])*?`
const breakClass = String.raw`[^>]*\bclass=["'][^"']*mce-pagebreak[^>]*>`

export const PAGE_BREAK_PATTERN = new RegExp(
  String.raw`<p\b[^>]*>${withinParagraph}${comment}${withinParagraph}</p>|<img\b${breakClass}|<div\b${breakClass}[^]*?</div>|${comment}`,
  'i',
)

const tags = /<(\/?)([a-z][\w-]*)(?:"[^"]*"|'[^']*'|[^'">])*>/gi
const withoutEnd = /^(area|br|col|embed|hr|img|input|link|meta|source|track|wbr)$/
const pageBlock = /^<div\b[^>]*\bclass=["'][^"']*kosp-document-page-block[^>]*>/i

/** Cuts at the page breaks. What is open at a break is closed before it and opened again behind it. */
function cut(html: string) {
  const open: { name: string; tag: string }[] = []
  const pieces = html.split(PAGE_BREAK_PATTERN)
  return pieces.map((piece, index) => {
    if (pieces.length === 1) return piece.trim()
    const reopened = index ? open.map(({ tag }) => tag.replace(/\sid=("[^"]*"|'[^']*')/i, '')).join('') : ''
    for (const [tag, isEnd, written = ''] of piece.matchAll(tags)) {
      const name = written.toLowerCase()
      if (isEnd) {
        const start = open.findLastIndex((one) => one.name === name)
        if (start >= 0) open.length = start
      } else if (!withoutEnd.test(name)) open.push({ name, tag })
    }
    const closed = open.map(({ name }) => `</${name}>`).toReversed()
    return (reopened + piece + closed.join('')).trim()
  })
}

/** Takes off the page's block. What was typed behind the block stays. */
function unwrap(piece: string) {
  const opening = pageBlock.exec(piece)?.[0]
  if (!opening) return piece
  let depth = 0
  for (const { 0: tag, 1: isEnd, 2: name, index } of piece.matchAll(tags)) {
    if (name?.toLowerCase() !== 'div') continue
    depth += isEnd ? -1 : 1
    if (!depth) return (piece.slice(opening.length, index) + piece.slice(index + tag.length)).trim()
  }
  return piece.slice(opening.length).trim()
}

/** The pages in one text for the editor. They are cleaned once they are cut: cleaning would remove the breaks. */
export function joinPagesForEditor(pages?: Partial<EditorPage>[] | null) {
  const blocks = (pages ?? []).flatMap(({ html }, n) =>
    cut(html ?? '')
      .map((piece) => cleanHtml(unwrap(piece)).trim())
      .filter(Boolean)
      .map(
        (piece, i) => `<div ${i ? '' : `id="kosp-section-page-${n}" `}class="kosp-document-page-block">${piece}</div>`,
      ),
  )
  return blocks.join(`\n${PAGE_BREAK_MARKER}\n`)
}

/** The editor's content as pages. The one at which a page of `initial` begins keeps its label. */
export const pagesOf = (content: string, initial: EditorPage[] = []): EditorPage[] =>
  cut(content)
    .map((piece) => {
      const start = /^<div\b[^>]*\bid="kosp-section-page-(\d+)"/.exec(piece)?.[1]
      return { label: start && initial[Number(start)]?.label, html: unwrap(piece) }
    })
    .filter(({ html }) => html)

/** How a document looks, in the editor as on paper. */
export const documentStyle = `
* { box-sizing: border-box; }
body { margin: 0; padding: 0; background: #fff; color: #000; font: 11pt/1.5 'Book Antiqua', 'Bookman Old Style', 'Palatino Linotype', serif; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
table { width: 100% !important; border-collapse: collapse; margin: 12pt 0; }
th, td { border: 1pt solid #000; padding: 4pt 6pt; }
th { font-weight: bold; background: #f8fafc; }
h3 { font-size: 13pt; }
img { max-width: 100% !important; height: auto !important; }
#kop-surat-shared img { max-height: 85px !important; max-width: 120px !important; }`

export function printDocument(title: string, pages: EditorPage[], config: EditorPageConfig) {
  const { width, height } = paperOf(config)
  return `<!doctype html><html lang="id"><head><meta charset="utf-8"><title>${escapeHtml(title)}</title><style>
@page { size: ${width}mm ${height}mm; margin: ${marginsOf(config)}; }${documentStyle}
.kosp-print-page { width: 100%; break-inside: avoid; }
.kosp-print-page:not(:last-of-type) { break-after: page; }
</style></head><body>${pages.map(({ html }) => `<div class="kosp-print-page">${cleanHtml(html)}</div>`).join('')}
<script>window.onload = () => window.print()</script></body></html>`
}

const pageStart = '[style*="page-break-before" i]'
const hasContent = (page: HTMLElement) => !!page.textContent.trim() || !!page.querySelector('img, hr, td')

/** A teaching document's pages. The parsed tree is cut, so a table that runs over a page start stays a table on both. */
export function splitDocument(html?: string | null): EditorPage[] {
  const root = Object.assign(document.createElement('div'), { innerHTML: cleanHtml(html) })
  const starts = [...root.querySelectorAll(pageStart)]
  const pages = [undefined, ...starts].map((start, n) => {
    const range = document.createRange()
    range.selectNodeContents(root)
    if (start) range.setStartBefore(start)
    if (starts[n]) range.setEndBefore(starts[n])
    let content: Node = range.cloneContents()
    for (
      let around: Node | null = range.commonAncestorContainer;
      around && around !== root;
      around = around.parentNode
    ) {
      const copy = around.cloneNode()
      copy.appendChild(content)
      content = copy
    }
    const page = document.createElement('div')
    page.append(content)
    // The breaks between the pages say it from here on; a start left inside would add a page at every save.
    for (const one of page.querySelectorAll(pageStart)) {
      const style = one
        .getAttribute('style')!
        .replace(/page-break-before[^;]*;?/gi, '')
        .trim()
      if (style) one.setAttribute('style', style)
      else one.removeAttribute('style')
      if (one.matches('div') && !one.attributes.length) one.replaceWith(...one.childNodes)
    }
    return page
  })
  const filled = pages.filter(hasContent).map((page) => ({ html: page.innerHTML.trim() }))
  return filled.length ? filled : [{ html: '' }]
}

export const joinDocument = (pages: EditorPage[]) =>
  pages.map(({ html }, n) => (n ? `<div style="page-break-before: always;">${html}</div>` : html)).join('\n')
