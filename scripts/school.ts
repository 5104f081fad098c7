import { createRunnableDevEnvironment, resolveConfig, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

/**
 * Puts the practice school behind the page. It is loaded apart from the build's settings:
 * a change to the school reaches a running page at its next start, and never breaks it.
 */
export function practiceSchool(): Plugin {
  async function open(server: ViteDevServer | PreviewServer) {
    const { runner } = await openLoader()
    const school = await runner.import<typeof import('../school/engine/serve.ts')>('./school/engine/serve.ts')
    school.openBehind(server)
  }
  return { name: 'practice-school', configureServer: open, configurePreviewServer: open }
}

/** Unlike Vite's `runnerImport` it stays open: the school loads its spreadsheet and PDF packages when first asked. */
async function openLoader() {
  const inline = {
    consumer: 'server' as const,
    dev: { moduleRunnerTransform: true },
    resolve: { external: true as const, mainFields: [], conditions: ['node'] },
  }
  const resolve = { tsconfigPaths: true } // the school shares pure rules with the application
  const config = await resolveConfig({ configFile: false, envDir: false, resolve, environments: { inline } }, 'serve')
  const loader = createRunnableDevEnvironment('inline', config, { runnerOptions: { hmr: false }, hot: false })
  await loader.init()
  return loader
}

/** Passes the page's requests, events and stored files on to a school's own server. */
export function realSchool(address: string): Plugin {
  if (!/^https?:\/\//.test(address) || !URL.canParse(address)) {
    throw new Error(`SCHOOL_SERVER must be an address such as https://sekolah.example, not "${address}".`)
  }
  const { origin, hostname } = new URL(address)
  const school = {
    target: origin,
    changeOrigin: true,
    cookieDomainRewrite: '',
    // A server of many schools tells them apart by the page's host, which here is only this computer.
    headers: { 'x-tenant-host': hostname },
  }
  const proxy = { '/api/': school, '/kelvora-storage/': school, '/socket.io': { ...school, ws: true } }
  return { name: 'real-school', config: () => ({ server: { proxy }, preview: { proxy } }) }
}
