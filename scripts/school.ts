import { runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

/**
 * Puts the practice school behind the page. It is loaded apart from the build's settings:
 * a change to the school reaches a running page at its next start, and never breaks it.
 */
export function practiceSchool(): Plugin {
  async function open(server: ViteDevServer | PreviewServer) {
    const { module } = await runnerImport<typeof import('../school/engine/serve.ts')>('./school/engine/serve.ts')
    module.openBehind(server)
  }
  return { name: 'practice-school', configureServer: open, configurePreviewServer: open }
}
