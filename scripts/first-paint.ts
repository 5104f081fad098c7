import { readFileSync } from 'node:fs'

import type { Plugin, Rolldown } from 'vite'

const sheets = /\s*<link rel="stylesheet"[^>]*>/g

/** What the page shell asks for together with the start: for the login, for everybody signed in, and for what they open. */
function firstFiles(bundle: Rolldown.OutputBundle, html: string) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  /** The addresses of a file and of all that it imports, but for what is asked for already. */
  function filesOf(name: string, asked = html) {
    const loaded = new Set([chunks.find((chunk) => chunk.name === name)!])
    // A set also visits what is added to it on the way.
    for (const { imports } of loaded) {
      chunks.filter(({ fileName }) => imports.includes(fileName)).forEach((chunk) => loaded.add(chunk))
    }
    return [...loaded].map(({ fileName }) => `/${fileName}`).filter((address) => !asked.includes(address))
  }
  const frame = filesOf('frame')
  const known = html + frame.join()
  return {
    login: filesOf('LoginPage'),
    frame,
    others: filesOf('screens', known),
    // The homes by the role of those who have them.
    SISWA: filesOf('student', known),
    GURU: filesOf('teacher', known),
  }
}

/**
 * Puts the style sheet behind the skeleton, which is then painted without it. Scripts still wait for it. The page shell
 * is told what to ask for.
 */
export const firstPaint = (): Plugin => ({
  name: 'first-paint',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { bundle = {} }) =>
      html
        .replace(sheets, '')
        .replace(/^ +(\/\/.*\n)?/gm, '') // nobody waits for comments and indents
        .replace('})({})', `})(${JSON.stringify(firstFiles(bundle, html))})`)
        .replace('</body>', `${html.match(sheets)?.join('') ?? ''}\n  </body>`),
  },
})

/** The skeleton is painted before the style sheet has come, in the same colours. */
export const skeletonColours = (): Plugin => ({
  name: 'skeleton-colours',
  transformIndexHtml: {
    order: 'pre',
    handler(html) {
      const tokens = readFileSync('src/ui/tokens.css', 'utf8')
      return html.replace(/var\(--(light|dark)-(\w+)\)/g, (_, theme: string, name: string) => {
        const [light, dark] = tokens.matchAll(new RegExp(`--color-${name}: (#\\w+)`, 'g'))
        return (theme === 'dark' ? dark : light)![1]!
      })
    },
  },
})
