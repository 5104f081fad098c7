import type { Plugin } from 'vite'

const sheets = /\s*<link rel="stylesheet"[^>]*>/g

/** Puts the style sheet behind the skeleton, which is then painted without it. Scripts still wait for it. */
export const firstPaint = (): Plugin => ({
  name: 'first-paint',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html) => html.replace(sheets, '').replace('</body>', `${html.match(sheets)?.join('') ?? ''}\n  </body>`),
  },
})
