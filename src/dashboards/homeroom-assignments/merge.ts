// Marks and keys are looked for in the text of a parsed page: a tooltip, too, says "Tahun Pelajaran".
import { cleanHtml, escapeHtml } from '@/core/html'

export type SkPage = { label?: string; html: string }

export const MISSING = '[BELUM DIISI]'

/** Each value, with the keys that stand for it besides its own name. */
const otherKeys = {
  namaGuru: ['NAMAGURU'],
  nipGuru: ['NIPGURU'],
  pangkatGol: ['PANGKATGOL', 'golonganGuru'],
  namaKelas: ['NAMAKELAS'],
  jabatan: ['JABATAN'],
  tmt: ['TMT'],
  pendidikanTerakhir: [],
  tahunPelajaran: ['TAHUNPELAJARAN'],
  namaSekolah: ['NAMASEKOLAH'],
  kabKota: ['KABKOTA'],
  nomorSk: ['NOMORSK', 'nomorSurat', 'NOMORSURAT'],
  tanggalSk: ['TANGGALSK', 'tanggalSurat', 'TANGGALSURAT'],
  kotaSk: ['KOTASK'],
  namaKepala: ['NAMAKEPALA'],
  nipKepala: ['NIPKEPALA'],
  pangkatKepala: ['PANGKATKEPALA'],
}

export type MergeValues = Record<keyof typeof otherKeys, string>

const valueNames = new Map(
  Object.entries(otherKeys).flatMap(([name, others]) =>
    [name, ...others].map((key) => [`{{${key}}}`, name as keyof MergeValues]),
  ),
)

const ANNUAL = 'annual-field-mark'
const annualStyle = 'background-color: #fef08a; border-radius: 3px; padding: 0 3px;'

export const markAnnualVariable = (text: string, label = 'Variabel Tahunan') =>
  `<span class="${ANNUAL}" style="${annualStyle}" title="Variabel ${escapeHtml(label)} ini perlu disesuaikan/diedit tiap tahun">${escapeHtml(text)}</span>`

/** What the editor's toolbar inserts for a key. */
export const variablePill = (key: string) =>
  `<span class="mceNonEditable placeholder-pill" contenteditable="false" style="background-color: #e0f2fe; color: #0369a1; border: 1px solid #7dd3fc; border-radius: 4px; padding: 1px 5px; font: bold 10pt sans-serif; user-select: none;">✉️ ${escapeHtml(key)}</span>&nbsp;`

function parse(html: string) {
  return Object.assign(document.createElement('template'), { innerHTML: html })
}

/** A page in which nothing is changed stays as it was written. */
const rewrite = (pages: SkPage[], change: (root: DocumentFragment) => void) =>
  pages.map((page) => {
    const parsed = parse(page.html)
    const before = parsed.innerHTML
    change(parsed.content)
    return parsed.innerHTML === before ? page : { ...page, html: parsed.innerHTML }
  })

function textsOf(root: Node) {
  root.normalize()
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts
}

const unwrap = (element: Element) => element.replaceWith(...element.childNodes)

function removeEditMarks(root: DocumentFragment) {
  for (const mark of root.querySelectorAll('mark')) {
    const key = /^\s*(?:🔄\s*EDIT TIAP TAHUN:\s*)?(\{\{\w+\}\})\s*$/u.exec(mark.textContent)?.[1]
    if (key) mark.replaceWith(key)
  }
  for (const text of textsOf(root)) text.data = text.data.replace(/🔄\s*(EDIT TIAP TAHUN:\s*)?/gu, '')
}

const annualFields = [
  [/Nomor\s*:\s*/i, 'Nomor SK'],
  [/Tanggal\s*:\s*/i, 'Tanggal SK'],
  [/TAHUN\s*PELAJARAN\s*/i, 'Tahun Pelajaran'],
] as const

function annualMark(label: string, content: (Node | string)[]) {
  const mark = Object.assign(document.createElement('span'), { className: ANNUAL })
  mark.setAttribute('style', annualStyle)
  mark.title = `Area ${label} ini disetting di sini untuk tahun aktif`
  mark.append(...content)
  return mark
}

function markValueAfter(text: Text, words: RegExp, label: string) {
  const found = words.exec(text.data)
  if (!found) return
  const rest = text.splitText(found.index + found[0].length)
  const next = rest.nextSibling
  if (!rest.data && next instanceof Element && next.matches(`.${ANNUAL}`)) {
    return next.replaceWith(annualMark(label, next.children.length ? [...next.childNodes] : [next.textContent.trim()]))
  }
  const value = rest.data.split('\n')[0]!.trimEnd()
  if (!value) return
  const later = rest.splitText(value.length)
  rest.replaceWith(annualMark(label, [value]))
  markValueAfter(later, words, label)
}

/** Highlights the number, the date and the year, which the school has to review every year. */
export const markAnnualFields = (pages: SkPage[]) =>
  rewrite(pages, (root) => {
    removeEditMarks(root)
    for (const [words, label] of annualFields) {
      const unmarked = textsOf(root).filter(({ parentElement }) => !parentElement?.closest(`.${ANNUAL}`))
      for (const text of unmarked) markValueAfter(text, words, label)
    }
  })

const loudMarker = () =>
  parse(`<span style="color: #dc2626; background-color: #fee2e2; font-weight: bold;">${MISSING}</span>`).content

/** Fills the keys, in one pass: a value that looks like a key stays as it is. */
export const mergeSkPages = (pages: SkPage[], values: MergeValues, missing: 'plain' | 'loud' = 'plain') =>
  rewrite(pages, (root) => {
    root.querySelectorAll(`.${ANNUAL}`).forEach(unwrap)
    removeEditMarks(root)
    for (const text of textsOf(root)) {
      const pieces = text.data.split(/(\{\{\w+\}\})/).map((piece) => {
        const name = valueNames.get(piece)
        if (!name) return piece
        return missing === 'loud' && values[name] === MISSING ? loudMarker() : values[name]
      })
      text.replaceWith(...pieces)
    }
  })

/** The values that these pages ask for and at least one of the decrees lacks. */
export function missingIn(pages: SkPage[], decrees: MergeValues[]) {
  const keys = pages.flatMap(({ html }) => html.match(/\{\{\w+\}\}/g) ?? [])
  const asked = new Set(keys.flatMap((key) => valueNames.get(key) ?? []))
  return [...asked].filter((name) => decrees.some((values) => values[name] === MISSING))
}

const withoutPills = (pages: SkPage[]) =>
  rewrite(pages, (root) => {
    for (const pill of root.querySelectorAll('.placeholder-pill')) {
      const [start] = textsOf(pill)
      if (start) start.data = start.data.replace(/^✉\uFE0F?\s*/u, '')
      unwrap(pill)
    }
  })

/** One teacher's decree as it is shown, printed and archived: only the values, and nothing that runs. */
export const decreePages = (...merge: Parameters<typeof mergeSkPages>) =>
  withoutPills(mergeSkPages(...merge)).map((page) => ({ ...page, html: cleanHtml(page.html) }))
