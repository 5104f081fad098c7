/*
 * Judges pages by searching their source text and hands the results to the application as the
 * module `virtual:pages`. The route lists under `src` lead to the page files, each page is read
 * together with the neighbours it imports, and the rules answer for every flag. The answers travel
 * as one string with a character for each flag, so whoever reads them must go by the order of
 * `flags`. Paths are relative, so the process has to run in the project's root.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname } from 'node:path/posix'

import type { Plugin } from 'vite'

import { pageKeys } from '../src/ui/frame/standards/pageKeys.ts'
import { flags, type Flag } from '../src/ui/frame/standards/standards.ts'

/** The page's own code and that of the files beside it which it uses. */
type Code = { text: string; files: string[] }
/**
 * `true` means kept, `false` broken, and `null` nothing to judge.
 */
type Judge = (code: Code) => boolean | null

/**
 * Patterns must not carry the `g` flag: `test` would then remember where it stopped and could miss
 * a match on the next page.
 */
const has =
  (words: RegExp): Judge =>
  ({ text }) =>
    words.test(text)
const lacks =
  (words: RegExp): Judge =>
  ({ text }) =>
    !words.test(text)
/** No answer where there is nothing to judge. */
const where =
  (subject: RegExp, judge: Judge): Judge =>
  (code) =>
    subject.test(code.text) ? judge(code) : null

const table = /<(Table|Tabular)\b/
const form = /useRecordForm|<form\b/

/** Every flag without a rule stays open. */
const rules: Partial<Record<Flag, Judge>> = {
  usesLayout: has(/<(\w*PageLayout|Page)\b/),
  usesAcademicLayout: has(/<AcademicPageLayout\b/),
  usesPageLayout: has(/<PageLayout\b/),
  usesUiComponents: has(/'@\/ui\//),
  usesMemo: has(/\b(memo|useMemo)\(/),
  noAnyType: lacks(/(:|<|\bas) any\b/),
  safeMapping: lacks(/\.data\?\.\w+ (\?\?|\|\|) \[\]/),
  strictColors: lacks(/\b(bg|text|border|from|to)-[a-z]+-\d{2,3}\b|['"]#[\da-f]{3,8}['"]/i),
  tableSorting: where(table, has(/sort/i)),
  emptyState: where(table, has(/empty/i)),
  loadingGuard: where(/useQuery/, has(/<(Table|Tabular|Reading)\b|isLoading|isPending/)),
  formA11y: where(form, lacks(/<(input|textarea)\b/)),
  performanceOptimization: lacks(/^import [^;\n]* from '(jspdf|leaflet|hugerte|hucre|zxing-wasm|socket\.io-client)/m),
  userGuidance: has(/\binstruction=|usePageGuide/),
  tablePagination: where(table, has(/paginat|pageSize/i)),
  standardToolbar: has(/\btoolbar=|<Toolbar\b/),
  standardFeedback: lacks(/\balert\(|window\.(confirm|prompt)/),
  advancedSelect: lacks(/<select\b/),
  tableToolbar: where(table, has(/toolbar|search|filter/i)),
  breadcrumbNavigation: has(/\bbreadcrumbs=/),
  // Counts each file alone, not the joined text. A final newline adds an empty piece: 399 lines
  // closed by one count as 400 and still pass.
  godFileGuard: ({ files }) => files.every((file) => file.split('\n').length <= 400),
  hardcodedConfig: lacks(/['"`]https?:\/\//),
  standardPdfPrint: where(/print|cetak/i, lacks(/window\.print|from 'jspdf/)),
  schemaValidationGuard: where(form, has(/schema/i)),
  dateFormatTimezoneGuard: lacks(/toISOString\(\)\.|toLocale(Date|Time)String/),
  whitelabelBrandingGuard: lacks(/Kelvora/),
  dataFetchingOptimizationGuard: where(/useQuery|apiRequest/, lacks(/apiRequest/)),
  cacheInvalidationGuard: where(/useWrite|useMutation/, lacks(/useMutation/)),
}

const read = (file: string) => readFileSync(file, 'utf8')

/**
 * The shared `seen` ends circular imports and keeps the page itself first. Only neighbours
 * imported as `./Name` are followed, and a name without a `.tsx` file is passed over.
 */
function codeOf(file: string, seen = new Set<string>()): Set<string> {
  if (seen.has(file) || !existsSync(file)) return seen
  seen.add(file)
  for (const [, name] of read(file).matchAll(/from '\.\/(\w+)'/g)) codeOf(`${dirname(file)}/${name}.tsx`, seen)
  return seen
}

/** `/cooperative/pos`, `PosPage` and `coop_pos` mean the same page. */
const letters = (name: string) =>
  name
    .toLowerCase()
    .replace('cooperative', 'coop')
    .replace(/page$/, '')
    .replace(/[^a-z\d]/g, '')

/** Each key's page: the one that names the key itself, else the one whose address or file is called so. */
function readPages() {
  const lists = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('routes.ts'))
  // The `s` flag lets a path and its import stand on different lines, and the lazy `.*?` takes the
  // nearest import after the path.
  const pages = lists.flatMap((list) =>
    [...read(`src/${list}`).matchAll(/path: '([^']*)'.*?import\('\.\/(\w+)'\)/gs)].map(([, path, name]) => {
      const file = `${dirname(`src/${list}`)}/${name}.tsx`
      const files = [...codeOf(file)].map(read)
      const text = files.join('\n')
      // `??` replaces only a missing answer, so `false` survives. Answers of true, null and false
      // become `1-0`.
      const judged = flags.map((flag) => rules[flag]?.({ text, files }) ?? null)
      return {
        text,
        names: [letters(path!), letters(name!)],
        path: file.replaceAll('/', '\\'),
        title: text.match(/<\w*Page\w*\s[^>]*?\btitle="([^"]+)"/)?.[1],
        answers: judged.map((answer) => (answer === null ? '-' : Number(answer))).join(''),
      }
    }),
  )
  // The key in the text is looked for on all pages before any name is compared. By name,
  // `coop_pos` and `/cooperative/pos` both shrink to `cooppos` and meet. A key without a page
  // gives an empty list, which `flatMap` drops.
  const found = pageKeys.flatMap((key) => {
    const page =
      pages.find(({ text }) => text.includes(`hardeningModuleKey="${key}"`)) ??
      pages.find(({ names }) => names.includes(letters(key)))
    return page ? [[key, { path: page.path, title: page.title, answers: page.answers }]] : []
  })
  return Object.fromEntries(found) as Record<string, { path: string; title?: string; answers: string }>
}

/** Tells administrators which standards each page keeps, read from the routes and the pages' own code. */
export const pageStandards = (): Plugin => ({
  name: 'page-standards',
  // The leading `\0` is Rollup's convention for ids that are not files, and keeps other plugins
  // from looking for one on disk.
  resolveId: (source) => (source === 'virtual:pages' ? '\0pages' : undefined),
  load: (id) => (id === '\0pages' ? `export default ${JSON.stringify(readPages())}` : undefined),
})
