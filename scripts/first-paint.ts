import type { Plugin } from 'vite'

const sheets = /\s*<link rel="stylesheet"[^>]*>/g

/** Puts the style sheet behind the skeleton, which is then painted without it. Scripts still wait for it. */
export const firstPaint = (): Plugin => ({
  name: 'first-paint',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      const addressOf = (name: string) => `/${Object.values(bundle).find((file) => file.name === name)!.fileName}`
      // What the start would ask for only after it has run is on its way with it.
      const early = `<link rel="modulepreload" crossorigin href="${addressOf('LoginPage')}">
    <script>try { if (localStorage.access_token || sessionStorage.access_token) document.head.append(Object.assign(document.createElement('link'),
      { rel: 'modulepreload', crossOrigin: '', fetchPriority: 'low', href: '${addressOf('frame')}' })) } catch {}</script>`
      return html
        .replace(sheets, '')
        .replace('</head>', `  ${early}\n  </head>`)
        .replace('</body>', `${html.match(sheets)?.join('') ?? ''}\n  </body>`)
    },
  },
})
