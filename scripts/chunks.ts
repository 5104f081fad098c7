import { readdirSync, readFileSync } from 'node:fs'

/** Files that are loaded on demand have a default export. */
const countScreens = () =>
  readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.tsx') && readFileSync(`src/${file}`, 'utf8').includes('export default'),
  ).length

const frame = /src.(Inside|shell.ImpersonationBanner|dashboards.router.DashboardOverview)\.tsx/
const kit = /src.(core|ui.(?!form))|node_modules.lucide-react/
const portals = /src.(apps.parent|portal.landing|portal.school.(Public\w+|PortalServices)\.tsx)/
const studentHome = /src.dashboards.student.SiswaDashboard\.tsx/
const embeds = /src.+embeds\.ts$/

type Graph = { getModuleInfo: (id: string) => { importers: string[] } | null }

const iconsNamed = new Map<string, string[]>()

/** Every icon is imported by the package's index, and so seems needed by all. Only the sources tell who names it. */
function usersOfIcon(id: string, graph: Graph) {
  const icon = id.match(/icons.([\w-]+)\.m?js$/)?.[1]?.replaceAll('-', '')
  if (!icon) return []
  const index = graph.getModuleInfo(id)?.importers ?? []
  const sources = index
    .flatMap((one) => graph.getModuleInfo(one)?.importers ?? [])
    .filter((one) => !one.includes('node_modules'))
  return sources.filter((source) => {
    if (!iconsNamed.has(source)) {
      const names = readFileSync(source, 'utf8').match(/\{[^}]*\} from 'lucide-react'/)?.[0]
      iconsNamed.set(source, names?.toLowerCase().match(/\w+/g) ?? [])
    }
    return iconsNamed.get(source)!.includes(icon)
  })
}

/** Whether one of these files imports a module, directly or by way of others. What comes on demand does not count. */
function isNeededBy(files: RegExp, id: string, graph: Graph) {
  const needing = new Set(id.includes('lucide-react') ? usersOfIcon(id, graph) : [id])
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
    // With what the frame shares with the portals, whose visitors would otherwise load all of it for a badge.
    {
      debugName: 'routes',
      name: (id: string, graph: Graph) =>
        /src.OpenPages\.tsx/.test(id) || (isNeededBy(frame, id, graph) && isNeededBy(portals, id, graph))
          ? 'routes'
          : null,
    },
    // The frame with all it needs, and no more: every signed-in user waits for it.
    { name: 'frame', test: frame },
    // The part of the kit that the portals and a student's home use, so that neither loads its tables and pickers.
    {
      debugName: 'controls',
      name: (id: string, graph: Graph) =>
        kit.test(id) && [portals, studentHome].some((page) => isNeededBy(page, id, graph)) ? 'controls' : null,
      minShareCount: common,
    },
    // All that a teacher's home needs of the rest.
    { name: 'floating', test: /src.ui.controls.Floating\./ },
    // Without the controls that would bring a domain's records or the form library along.
    {
      name: 'kit',
      test: kit,
      minShareCount: common,
    },
    // The icons and lists that a student's home shares with a few screens. Each would be a file of its own.
    {
      debugName: 'small',
      name: (id: string, graph: Graph) =>
        (id.includes('lucide-react') || embeds.test(id)) && isNeededBy(studentHome, id, graph) ? 'small' : null,
    },
    // Lists of what is loaded on demand: a few lines each, and a teacher's home needs dozens of them.
    { name: 'embeds', test: embeds, minShareCount: 2 },
    { name: 'forms', test: /src.ui.form.(Field|FormModal)\.|node_modules.react-hook-form/ },
  ]
}

/**
 * What is asked for together with a screen: the large shared files alone. The names of all the small ones would stand
 * in the frame, for every screen there is, and everybody would wait for them.
 */
export const preloadedWith = (_screen: string, needs: string[]) =>
  needs.filter((file) => /\/(basics|frame|routes|controls|kit|forms|zod)-/.test(file))
