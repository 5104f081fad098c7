/*
 * Pairs addresses with accounts for tests that walk through the screens. everyVisit signs in to a
 * running site, sorts the accounts from least to most powerful, and lets routeVisit and deskVisit
 * choose one for each route or desk. administratorVisits makes no request: it takes one account
 * and filters the routes and desks by rule. Both draw on deskLinks, which gathers desk addresses
 * from the table of desks, the menu catalogues and the docks.
 */
import { getSatpamDockItems } from '@/attendance/security-desk/menu'
// Every address of the application, each with an account that may open it. Routes and menu catalogues are read, not listed.
import type { ScreenRoute } from '@/core/screen'
import { sectionsOf } from '@/dashboards/staff/sections'
import { getToolmanDockItems } from '@/facilities/desk/menu'
import { getPembimbingPklDockItems } from '@/internship/supervisor/menu'
import { getKepsekDockItems } from '@/navigation/leadershipDocks'
import { getAdminDockItems, getSiswaDockItems } from '@/navigation/personalDocks'
import type { DockItem } from '@/navigation/rules'
import { screens } from '@/screens'
import { getEkskulDockItems } from '@/student-affairs/clubs/menu'
import { getPiketDockItems } from '@/student-affairs/duty-desk/menu'

import { demoStaff } from '../school/seed/staff.ts'
import { emailOf } from '../scripts/look.mjs'

/** Without an account, nobody is signed in. */
export type Visit = { address: string; account?: string }

/**
 * `menu` is the sidebar's answer as raw text, searched and not parsed.
 */
type Account = { login: string; role: string; capabilities: string[]; menu: string }
/**
 * Without `anyOfCapabilities`, or with an empty list, the link is open to every account.
 */
type Link = { targetPath: string; anyOfCapabilities?: string[] }

const PLATFORM = 'superadmin@kelvora.test'

/** Who works at the desk of each `/dashboard?tab=`. The administrator opens those that are not named. */
const desks: Record<string, string> = {
  ringkasan: 'guru',
  kbm: 'guru',
  jadwal: 'guru',
  action_hub: 'guru',
  rekap_mapel: 'guru',
  profil: 'guru',
  'koperasi-saya': 'guru',
  admin: 'admin',
  bkk: 'bkk',
  binaan: 'walikelas',
  bpbk: 'bpbk',
  dhuha: 'kesiswaan',
  ekskul: 'kesiswaan',
  hubin: 'hubin',
  kaprog: 'kaprog',
  kelola: 'piket',
  kepegawaian: 'tu',
  kepsek: 'kepsek',
  kesiswaan: 'kesiswaan',
  ketarunaan: 'kesiswaan',
  koperasi: 'koperasi',
  kurikulum: 'kurikulum',
  manual_presensi: 'gerbang',
  pembimbing_pkl: 'pembimbing',
  sarpras: 'sarpras',
  satpam: 'gerbang',
  sosialisasi_view: 'kurikulum',
  toolman: 'toolman',
}

/** These come with a class, a lesson or a duty, and not with the administrator's rights. */
const personalDesks = ['ringkasan', 'binaan', 'kelola', 'manual_presensi', 'pembimbing_pkl']

const aroundLogin = ['/login', '/forgot-password', '/reset-password', '/register-tenant', '/check-email']

export async function everyVisit(site: string): Promise<Visit[]> {
  const logins = ['siswa', 'petugas', ...demoStaff.map(({ login }) => login), PLATFORM]
  const accounts = await Promise.all(logins.map((login) => readAccount(site, login)))
  // Whoever may least comes first: an administrator would hide a right that is missing.
  const power = ({ role, capabilities }: Account) => ({ ADMIN: 1e6, SUPERADMIN: 2e6 })[role] ?? capabilities.length
  // routeVisit takes the first account that fits, so this order decides who is chosen: 3
  // capabilities come before 12, and both before an administrator's 1e6. Equal accounts stay in
  // the order of `logins`.
  accounts.sort((a, b) => power(a) - power(b))

  return [
    ...aroundLogin.map((address) => ({ address })),
    ...screens.map((route) => routeVisit(route, accounts)),
    ...logins.map((account) => ({ address: '/dashboard', account })),
    ...deskLinks().map((link) => deskVisit(link, accounts)),
    ...linksOf(getSiswaDockItems(undefined)).map(({ targetPath }) => ({ address: targetPath, account: 'siswa' })),
    ...linksOf(getSiswaDockItems(undefined, true)).map(({ targetPath }) => ({
      address: targetPath,
      account: 'petugas',
    })),
    ...linksOf(getKepsekDockItems()).map(({ targetPath }) => ({ address: targetPath, account: 'kepsek' })),
  ]
}

/** All that a school's administrator may open. Another school's records are not found, which must not break a screen. */
export function administratorVisits(account: string): Visit[] {
  // A route that names no roles counts as the administrator's. Capabilities are not looked at, as
  // holdsAny lets such a role pass in any case.
  const routes = screens.filter(({ open, roles }) => !open && (roles?.includes('ADMIN') ?? true))
  const addresses = [...routes.map(addressOf), ...deskLinks().map(({ targetPath }) => targetPath)]
  // An address without a tab gives null here, which is in no list, so it is kept.
  return addresses
    .filter((address) => !personalDesks.includes(tabOf(address)!))
    .map((address) => ({ address, account }))
}

const addressOf = ({ path, example }: ScreenRoute) =>
  example ??
  path
    .replace(/^\*$/, '/contoh')
    .replace('/*', '')
    .replace(/:\w+\??/g, 'contoh')

/**
 * Signs in and then fetches the sidebar with the token just received. `site` must end in a slash,
 * because the paths are simply appended to it.
 */
async function readAccount(site: string, login: string): Promise<Account> {
  const headers = { 'Content-Type': 'application/json' }
  const body = JSON.stringify({ email: emailOf(login), password: 'rahasia' })
  const answer = await fetch(`${site}api/auth/login`, { method: 'POST', headers, body })
  const { user, token } = (await answer.json()).data
  const menu = await fetch(`${site}api/menus/sidebar`, { headers: { Authorization: `Bearer ${token}` } })
  return { login, role: user.role.name, capabilities: user.capabilities, menu: await menu.text() }
}

/**
 * One matching code is enough. An empty list admits everybody, and the ending covers both `ADMIN`
 * and `SUPERADMIN`.
 */
const holdsAny = ({ role, capabilities }: Account, codes: string[] = []) =>
  !codes.length || role.endsWith('ADMIN') || codes.some((code) => capabilities.includes(code))

/** As somebody whose menu leads there, else as somebody whom the route names, else as the administrator. */
function routeVisit(route: ScreenRoute, accounts: Account[]): Visit {
  const { path, open, roles, capability } = route
  const address = addressOf(route)
  if (open) return { address }
  // The `flat` makes a list of whatever `capability` is: one code, several, or none, which leaves
  // an empty list that holdsAny accepts.
  const admitted = accounts.filter(
    (account) => (roles?.includes(account.role) ?? true) && holdsAny(account, [capability ?? []].flat()),
  )
  // The quotes make the whole path match, so that `/a` is not found in `/a/b`. It is the route's
  // pattern that is compared, not the filled-in address.
  const invited = admitted.find(({ menu }) => menu.includes(`"${path}"`))
  // A route with no menu entry and no restriction goes to `admin`, although everybody was
  // admitted. Only a restricted route that admits nobody reaches the error below.
  const account = invited?.login ?? (roles || capability ? admitted[0]?.login : 'admin')
  if (!account) throw new Error(`No account of the practice school may open ${path}.`)
  return { address, account }
}

function deskVisit({ targetPath, anyOfCapabilities }: Link, accounts: Account[]): Visit {
  // A tab missing from `desks` gives undefined, which equals no login, so the visit falls to
  // `admin`. The same happens when the keeper lacks the link's capabilities.
  const keeper = accounts.find(({ login }) => login === desks[tabOf(targetPath) ?? ''])
  return { address: targetPath, account: keeper && holdsAny(keeper, anyOfCapabilities) ? keeper.login : 'admin' }
}

const menus = import.meta.glob<Record<string, unknown>>('../src/**/menu.ts', { eager: true })
/**
 * All exports of all menus land in one object, where a later one replaces another of the same
 * name. Catalogues therefore need distinct names.
 */
const catalogs: Record<string, unknown> = Object.assign({}, ...Object.values(menus))

/**
 * The base is there only because `URL` refuses a relative address; its host is not used.
 */
export const tabOf = (address: string) => new URL(address, 'http://school').searchParams.get('tab')

/**
 * Goes one level deep into the children, and drops entries whose address has no tab.
 */
const linksOf = (dock: DockItem[]): Link[] =>
  dock.flatMap((item) => [item, ...(item.children ?? [])]).filter(({ targetPath }) => tabOf(targetPath))

function deskLinks(): Link[] {
  // These desks have no catalogue: their docks list their sections.
  const docks = [
    getEkskulDockItems,
    getPembimbingPklDockItems,
    getSatpamDockItems,
    getToolmanDockItems,
    getPiketDockItems,
  ]
  // An export counts as a catalogue by the ending of its name alone; one named otherwise is left
  // out. The same address may come from several sources, so callers have to expect duplicates.
  return [
    ...Object.keys(desks).map((tab) => ({ targetPath: `/dashboard?tab=${tab}` })),
    ...Object.entries(catalogs).flatMap(([name, links]) => (name.endsWith('MenuCatalog') ? (links as Link[]) : [])),
    { targetPath: '/dashboard?tab=admin&subtab=cetak' },
    ...sectionsOf({}).map(({ id }) => ({ targetPath: `/dashboard?tab=ringkasan&subtab=${id}` })),
    ...linksOf([...docks.flatMap((dock) => dock()), ...getAdminDockItems([])]),
  ]
}
