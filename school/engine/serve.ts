/*
 * Puts the practice school on the same HTTP server as the pages. serveSchool takes over the
 * server's request listeners: the school's own paths go to its app, other requests go on to the
 * listeners found there, and the event channel is attached last. openBehind reads the settings,
 * and has to tie a knot: the school needs the channel when it opens, and the channel needs the
 * school for each token and event. The school is therefore handed over as a function that is
 * called per request or event, by which time it is open.
 */
import { randomBytes } from 'node:crypto'
import type { Server } from 'node:http'

import { getRequestListener } from '@hono/node-server'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import type { PreviewServer, ViteDevServer } from 'vite'

import { admitDemoParent } from '../portal/demoParent.ts'
import { demoStaff } from '../seed/staff.ts'
import { openLive } from './live.ts'
import { openSchool } from './school.ts'

type School = Pick<ReturnType<typeof openSchool>, 'accounts' | 'receive' | 'parentRooms'> & {
  app: { fetch: (request: Request) => unknown }
}

/**
 * The slash after the name is required: `/api/x` is the school's, while `/api` and `/apis/x` go to
 * the pages.
 */
const ours = /^\/(api|kelvora-storage)\//

/** Answers the school's addresses and events on a server that answers everything else as before. */
export function serveSchool(http: Server, school: () => School) {
  // Taken before the listeners are removed below, since afterwards nothing would be left to hand
  // the pages' requests to.
  const pages = http.listeners('request') as ((...args: unknown[]) => void)[]
  const answer = async (request: Request) => school().app.fetch(request)
  // Keeps the adapter from replacing the global Request and Response, which the development server
  // in this process uses too.
  const api = getRequestListener(answer, { overrideGlobalObjects: false })
  http.removeAllListeners('request')
  http.on('request', (request, response) => {
    if (!ours.test(request.url ?? '')) return pages.forEach((page) => page.call(http, request, response))
    // Pages compare their clocks with this header, which Node would fill from the machine's even where a test sets ours.
    response.setHeader('date', new Date().toUTCString())
    void api(request, response)
  })
  // Must follow the swap above: socket.io puts a request listener of its own on the server, which
  // removeAllListeners would take away.
  return openLive(
    http,
    (token) => school().accounts.bearer(token),
    (...sent) => school().receive(...sent),
    (token) => school().parentRooms(token),
  )
}

/** Puts the practice school behind the page, in development and in the built application. */
export function openBehind({ httpServer, config }: Pick<ViteDevServer | PreviewServer, 'httpServer' | 'config'>) {
  if (!httpServer) return // a test run has no port
  const { SCHOOL_FILE = 'data/school.db', SCHOOL_TOKEN_SECONDS } = process.env
  // Four random bytes make eight hex digits.
  const password = process.env.SCHOOL_PASSWORD || randomBytes(4).toString('hex')
  // Names `school` before its declaration, which works because no request can arrive until this
  // function has run to its end.
  const app = new Hono().use(compress()).all('*', async ({ req }): Promise<Response> => school.app.fetch(req.raw))
  // The compressing app takes the place of the school's own, so that answers pass through it.
  const live = serveSchool(httpServer as Server, (): School => ({ ...school, app }))
  // A missing setting, text that is no number, and 0 all become undefined, and the option is then
  // left out below; '900' becomes 900.
  const tokenSeconds = Number(SCHOOL_TOKEN_SECONDS) || undefined
  // Nothing is sent: the letter's subject and link appear in the server's log.
  const mail = (to: string, subject: string, link: string) =>
    config.logger.info(`  Surat untuk ${to}: ${subject}\n  ${link}`)
  const school = openSchool({ file: SCHOOL_FILE, password, live, mail, ...(tokenSeconds && { tokenSeconds }) })
  // Accounts and the parent's link are shown only when the school is new; a later start ends here.
  if (!school.accounts.isNew) return
  const parent = admitDemoParent(school.store, config.env.VITE_DEMO_PARENT_TOKEN || undefined)
  config.logger.info(welcome(password, school.accounts.examPin))
  config.logger.info(`  A parent with two children: /parent-app?token=${parent}\n`)
}

const welcome = (password: string, pin: string) => `
  A new practice school is open. The password of all accounts is ${password}

${[
  ...demoStaff.map(({ login, shows }) => [`${login}@sekolah.test`, shows]),
  ['siswa@sekolah.test', `siswa; kartu ujian PAS-0001, PIN ${pin}`],
  ['petugas@sekolah.test', 'siswa, petugas kelas'],
  ['alumni@sekolah.test', 'alumni'],
  ['admin@sekolah2.test', 'administrator sekolah kedua'],
  ['superadmin@kelvora.test', 'super-administrator platform'],
  ['support@kelvora.test', 'dukungan platform'],
]
  .map(([email = '', shows]) => `    ${email.padEnd(32)} ${shows}`)
  .join('\n')}
`
