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
