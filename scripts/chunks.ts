import { readdirSync, readFileSync } from 'node:fs'

/** Files that are loaded on demand have a default export. */
const countScreens = () =>
  readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.tsx') && readFileSync(`src/${file}`, 'utf8').includes('export default'),
  ).length

/** What stands around every page of somebody signed in. */
const frame =
  /src.(Inside|dashboards.overview.DashboardOverview|communication.messenger.FloatingMessenger|navigation.(RoleDashboardSidebar|UniversalEcosystemTopbar))\.tsx/
/** What most people see first, with the parts that come on demand and are always demanded. */
const studentHome = /src.dashboards.student.(SiswaDashboard|ExamNotice|ExamCall)\.tsx/
const teacherHome =
  /src.(dashboards.staff.(UnifiedStaffDashboard|LessonReminder)|attendance.\w+.UniversalKbmCard|communication.socialisation.SosialisasiBanner)\.tsx/
/** But for the class officers' list, which few students have. */
const studentSections = /src.dashboards.student.(?!NotPresent)\w+\.tsx/
const portals = /src.(portal.parents|portal.landing|portal.school.(Public\w+|PortalServices)\.tsx)/
const kit = /src.(core|ui.(?!form))/
const embeds = /src.+embeds\.ts$/
const readers = /src.+readers\.ts$/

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

const isIcon = (id: string) => /lucide-react.+icons.[\w-]+\.m?js$/.test(id)

type Test = (id: string, isFor: (...pages: RegExp[]) => boolean, graph: Graph) => boolean

/** The modules that certain pages need. */
const byNeed = (group: string, test: Test) => ({
  debugName: group,
  name: (id: string, graph: Graph) =>
    test(id, (...pages) => pages.some((page) => isNeededBy(page, id, graph)), graph) ? group : null,
})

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
    // Apart from all else: a page that shows a key or a letter must not load a whole home for it.
    byNeed('icons', (id, isFor) => isIcon(id) && isFor(frame, studentHome, portals)),
    byNeed('moreIcons', (id, isFor, graph) => isIcon(id) && (isFor(teacherHome) || usersOfIcon(id, graph).length > 3)),
    // What the portals share with those who are signed in, and the frame would otherwise keep for itself. The list of
    // pages names who may read them.
    byNeed('common', (id, isFor) => readers.test(id) || (isFor(portals) && isFor(frame, studentHome, teacherHome))),
    // The frame with all it needs, and no more: every signed-in user waits for it. So does the state of calls, and for
    // the installation's settings alone it would bring the kit along.
    { name: 'frame', test: new RegExp(`${frame.source}|src.core.installation`) },
    // What the homes share. Most other screens need it, too.
    byNeed('homes', (id, isFor) => isFor(teacherHome) && (kit.test(id) || isFor(studentSections))),
    // The part of the kit that the portals use, so that they load none of its tables and pickers.
    { ...byNeed('controls', (id, isFor) => kit.test(id) && isFor(portals)), minShareCount: common },
    // What only one home needs, but other screens have, too. They must not load that home for it.
    byNeed('studentData', (id, isFor) => isFor(studentHome) && !/src.dashboards.student/.test(id)),
    // Lists of what is loaded on demand: a few lines each, and a teacher's home needs dozens of them.
    byNeed('embeds', (id, isFor) => embeds.test(id) && isFor(teacherHome)),
    // What a module's side menu shares with the staff's home.
    { name: 'pageMenus', test: /src.navigation.(icons.rules|server-menu.queries|workspaces.rules)\./ },
    { name: 'InAppSidebar', test: /src.navigation.(InAppSidebar|appSidebar)\./ },
    byNeed('teacherData', (id, isFor) => isFor(teacherHome) && !/src.dashboards.staff/.test(id)),
    { name: 'calls', test: /src.communication.calls.(CallHost|callEngine)\./ },
    { name: 'student', test: studentHome },
    { name: 'teacher', test: teacherHome },
    { name: 'menus', test: /src.+\bmenu\.ts$/ },
    { name: 'moreEmbeds', test: embeds, minShareCount: 2 },
    // Without the controls that would bring a domain's records or the form library along.
    { name: 'kit', test: kit, minShareCount: common },
    { name: 'forms', test: /src.ui.form.(Field|FormModal|useRecordForm)\.|node_modules.react-hook-form/ },
  ]
}

/**
 * What is asked for together with a screen: the large shared files alone. The names of all the small ones would stand
 * in the frame, for every screen there is, and everybody would wait for them.
 */
export const preloadedWith = (_screen: string, needs: string[]) =>
  needs.filter((file) =>
    /\/(common|homes|controls|kit|icons|moreIcons|pageMenus|forms|zod|(student|teacher)(Data)?)-/.test(file),
  )
