import { readdirSync, readFileSync } from 'node:fs'

/** Files that are loaded on demand have a default export. */
const countScreens = () =>
  readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.tsx') && readFileSync(`src/${file}`, 'utf8').includes('export default'),
  ).length

const frame = /src.(Inside|shell.ImpersonationBanner|dashboards.router.DashboardOverview)\.tsx/
const portals = /src.(apps.parent|portal.landing|portal.school.(Public\w+|PortalServices)\.tsx)/

type Graph = { getModuleInfo: (id: string) => { importers: string[] } | null }

/** Whether one of these files imports a module, directly or by way of others. What comes on demand does not count. */
function isNeededBy(files: RegExp, id: string, graph: Graph) {
  const needing = new Set([id])
  for (const one of needing) {
    if (files.test(one) && one.endsWith('.tsx')) return true
    for (const importer of graph.getModuleInfo(one)?.importers ?? []) needing.add(importer)
  }
  return false
}

/**
 * Which code travels in one file. Hundreds of small files would keep a weak network busy; one large file makes a
 * student wait for the treasurer's tools. A group takes along all it imports, unless a group above it has.
 */
export function chunkGroups() {
  // A share of all screens, not a number: else everything would in time be common, and come with every page.
  const common = Math.max(3, Math.round(countScreens() / 15))
  return [
    { name: 'start', tags: ['$initial' as const], priority: 1 },
    // What the login page shares with everybody, so that nobody who is signed in loads that page for it.
    {
      name: 'basics',
      test: /src.(core.(time|examMode)|shell.embeds|ui.feedback.AppAlert|ui.controls.(AppInput|Checkbox|PasswordInput))\.|icons.(graduation-cap|cloud-off|wifi|scan-qr-code)\./,
    },
    { name: 'LoginPage', test: /signin.LoginPage/ },
    { name: 'zod', test: /node_modules.zod/ },
    // Apart from the frame, which the visitor of an open page never sees.
    { name: 'routes', test: /src.OpenPages\.tsx/ },
    // What the frame shares with the portals, whose visitors would otherwise load all of it for a badge.
    { debugName: 'shared', name: (id: string, graph: Graph) => (isNeededBy(frame, id, graph) && isNeededBy(portals, id, graph) ? 'shared' : null) },
    // The frame with all it needs, and no more: every signed-in user waits for it.
    { name: 'frame', test: frame },
    // Without the controls that would bring a domain's records or the form library along.
    {
      name: 'kit',
      test: /src.(core|ui.(?!form|filter|select.(pickers|SmartStudentPicker)))|node_modules.lucide-react/,
      minShareCount: common,
    },
    // Lists of what is loaded on demand: a few lines each, and a home needs a dozen of them.
    { name: 'embeds', test: /src.+embeds\.ts$/, minShareCount: 2 },
    { name: 'forms', test: /src.ui.form.(Field|FormModal)\.|node_modules.react-hook-form/ },
  ]
}

/**
 * What is asked for together with a screen: the large shared files alone. The names of all the small ones would stand
 * in the frame, for every screen there is, and everybody would wait for them.
 */
export const preloadedWith = (_screen: string, needs: string[]) =>
  needs.filter((file) => /\/(basics|shared|frame|routes|kit|forms|zod)-/.test(file))
