import { readFileSync } from 'node:fs'

import type { Plugin } from 'vite'

/** Report cards ask for Cambria, which can't be shipped. Caladea has its widths; a school that owns Cambria replaces the files. */
const fonts: Record<string, string> = {
  'fonts/cambria.ttf': '400Regular/Caladea_400Regular.ttf',
  'fonts/cambria-bold.ttf': '700Bold/Caladea_700Bold.ttf',
}
const readFont = (name: string) => readFileSync(`node_modules/@expo-google-fonts/caladea/${fonts[name]}`)

/** The PDF writer brings them to print HTML, which nobody asks of it. */
const unused = ['html2canvas', 'canvg', 'dompurify']
const nothing = '\0nothing'

/** Serves what printed documents need and leaves out what they don't. */
export function documents(): Plugin {
  return {
    name: 'documents',
    enforce: 'pre',
    resolveId: (source, importer) => (unused.includes(source) && importer?.includes('jspdf') ? nothing : undefined),
    load: (id) => (id === nothing ? 'export default undefined' : undefined),
    configureServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const name = request.url?.slice(1) ?? ''
        if (name in fonts) response.setHeader('Content-Type', 'font/ttf').end(readFont(name))
        else next()
      })
    },
    generateBundle() {
      for (const fileName in fonts) this.emitFile({ type: 'asset', fileName, source: readFont(fileName) })
    },
  }
}
