/*
 * Builds two school letterheads as HTML strings with inline styles, ready to be placed in a page
 * of the editor. One takes its lines and logo sizes from the shared print rules; the other works
 * out size and weight from each line's place and shrinks long lines to fit. Both put the text
 * between two logo columns of equal width and share the contact lines. Texts and logo addresses
 * are escaped, and font names are filtered, before they enter the markup.
 */
import { escapeHtml } from '@/core/html'
import { resolveMediaUrl } from '@/core/request'
import {
  LETTERHEAD_FONT,
  letterheadLine,
  logoSize,
  sheetLines,
  type LetterheadLine,
  type LetterheadRecord,
} from '@/print/letterhead/rules'

/**
 * Keeps word characters, spaces, commas and hyphens. Quotes, colons and semicolons go, so a name
 * cannot end the style attribute or begin another declaration: "Arial;color:red" becomes
 * "Arialcolorred".
 */
const safeFont = (name: string) => name.replace(/[^\w ,-]/g, '')
const fontOf = ({ fontFamily }: LetterheadLine) => `${safeFont(fontFamily ?? '') || 'Arial'},sans-serif`

const lineHtml = (line: LetterheadLine, points: number, weight: number) =>
  `<div style="text-align:center;text-transform:uppercase;line-height:1.2;color:#0f172a;margin-bottom:2px;font-family:${fontOf(line)};font-size:${Number(points.toFixed(2))}pt;font-weight:${weight};">${escapeHtml(line.text)}</div>`

function contactHtml({ address, phone, website, email }: LetterheadRecord) {
  // A number or an address is not broken over two lines.
  const whole = (text: string) => `<span style="white-space:nowrap;">${escapeHtml(text)}</span>`
  const place = address && `${escapeHtml(address)}${phone ? ` | ${whole(`Telp: ${phone}`)}` : ''}`
  // Missing parts are dropped before joining, so a lone website or email gets no separator.
  const online = [website && whole(`Website: ${website}`), email && whole(`Email: ${email}`)]
    .filter(Boolean)
    .join(' | ')
  return [
    place && `<div style="font-size:8.5pt;color:#334155;font-weight:500;">${place}</div>`,
    online && `<div style="font-size:8pt;color:#475569;font-weight:bold;font-family:monospace;">${online}</div>`,
  ]
    .filter(Boolean)
    .join('')
}

/**
 * Without a logo a hidden box takes its place, so the column is not empty.
 */
const logoHtml = (url: string | null | undefined, name: string, height = 70) =>
  url
    ? `<img src="${escapeHtml(resolveMediaUrl(url))}" alt="${name}" style="max-height:${height}px;max-width:100px !important;object-fit:contain;">`
    : '<div style="width:70px;height:70px;visibility:hidden;">&nbsp;</div>'

const rule = 'padding-bottom:8px;border-bottom:3px double #0f172a;font-family:Arial,sans-serif;'

/**
 * The letterhead of all papers (`PrintHeaderPure`), with the same looks inline and without a table: the print window has
 * no style sheet, and borders every cell.
 */
export function buildSharedKopHtml(info?: LetterheadRecord | null) {
  if (!info) return ''
  const lines = sheetLines(info)
  const { column, width, height } = logoSize(info, lines.length)
  // The column keeps its width even without a logo; otherwise the text would move off the centre
  // of the page.
  const logo = (url: string | null | undefined, name: string) =>
    `<div style="flex:none;width:${column}px;text-align:center;">${
      url
        ? `<img src="${escapeHtml(resolveMediaUrl(url))}" alt="${name}" style="max-width:${width}px !important;max-height:${height}px !important;object-fit:contain;">`
        : '&nbsp;'
    }</div>`
  // Only an explicit `false` makes a line light; a line that says nothing about `bold` is printed
  // at 700.
  const text = ({ text, fontSize, fontFamily, bold, italic, underline }: (typeof lines)[number]) =>
    `<div style="text-transform:uppercase;letter-spacing:0.2px;line-height:1.2;font-size:${fontSize}pt;font-weight:${bold === false ? 400 : 700};${italic ? 'font-style:italic;' : ''}${underline ? 'text-decoration:underline;' : ''}${fontFamily ? `font-family:${safeFont(fontFamily)};` : ''}">${escapeHtml(text)}</div>`
  // The block is not editable, so in the editor it is handled as a whole. `documentStyle` limits
  // its logos through this id, so the two must change together.
  return `<div id="kop-surat-shared" contenteditable="false" style="width:100%;margin-bottom:12px;user-select:none;">
<div style="display:flex;align-items:center;padding-bottom:8px;border-bottom:3.5px double #000;color:#000;font-family:${LETTERHEAD_FONT};">${logo(info.logo_daerah_url, 'Logo Daerah')}<div style="flex:1;padding:0 4px;text-align:center;line-height:1.3;">${lines.map(text).join('')}${contactHtml(info)}</div>${logo(info.logo_url, 'Logo Sekolah')}</div>
</div>`
}

/**
 * Serves as both id and class, by which the teaching document's editor finds a letterhead to
 * remove it.
 */
export const KOP_SEKOLAH = 'kop-sekolah-official'

/** The largest size, in points, at which a line of bold capitals stays on one line between the two logos. */
const fitting = (text: string, isLarge: boolean) => (isLarge ? 560 : 330) / (0.72 * Math.max(1, text.length))

/** The letterhead of a teaching document. */
export function buildKopSekolah(info: LetterheadRecord, isLarge = false) {
  // Without stored lines the four name fields stand in, with blanks for missing ones, so the
  // school's name stays fourth and gets the large size.
  const stored = info.print_header_lines?.length
    ? info.print_header_lines
    : [info.nama_dinas_atas, info.nama_dinas_bawah, info.nama_cabang_dinas, info.name].map((text) => text ?? '')
  const lines = stored.map((one, n) => {
    const fromEnd = stored.length - 1 - n
    // The fourth and the last line get 15, the first two 11 and others 9.5. Three lines therefore
    // give 11, 11, 15, and a single line gives 15.
    const size = n === 3 || !fromEnd ? 15 : n < 2 ? 11 : 9.5
    const line = letterheadLine(one, (text) => ({ text, fontSize: size, bold: true }))
    // If `bold` is not set, weight rises towards the end: 700, then 800 for the last but one and
    // 900 for the last.
    const weight = line.bold === undefined ? ([900, 800][fromEnd] ?? 700) : line.bold ? 900 : 400
    // An unusable size counts as 11, and large paper adds a tenth, so 15 becomes 16.5. The size is
    // then capped by what fits: 40 characters at 15 shrink to 330 / (0.72 × 40) = 11.46. The cap
    // does not go below 9.5, yet a smaller stored size is kept.
    const points = (Number(line.fontSize) || 11) * (isLarge ? 1.1 : 1)
    // Names too long even for small type wrap after all.
    return lineHtml(line, Math.min(points, Math.max(9.5, fitting(line.text, isLarge))), weight)
  })
  // The inline border setting is needed because `documentStyle` draws a border around every table
  // cell.
  const cell = (html: string, width = '') => `<td style="border:none;padding:0;text-align:center;${width}">${html}</td>`
  const logo = (url: string | null | undefined, name: string) =>
    cell(logoHtml(url, name, isLarge ? 80 : 70), 'width:84px;')
  return `<div id="${KOP_SEKOLAH}" class="${KOP_SEKOLAH}" style="width:100%;margin-bottom:14px;${rule}"><table style="width:100%;border:none;margin:0;"><tbody><tr>${logo(info.logo_daerah_url, 'Logo Daerah')}${cell(lines.join('') + contactHtml(info))}${logo(info.logo_url, 'Logo Sekolah')}</tr></tbody></table></div>`
}
