import { once } from './once.ts'

/**
 * What a domain's `capabilities.ts` exports as `capabilities`. Rights are listed with spaces between them; one that
 * ends with `*` stands for all that begin so.
 */
export type Capabilities = {
  /** What each module lets people do. A right is written `module.action`, or `module` where it has no actions. */
  modules: Record<string, [title: string, actions: string]>
  /** What a role may do, before anything that its holder's posts add. */
  roles?: Record<string, string>
  /** What a post in the organisation structure adds. */
  posts?: Record<string, string>
  /** Rights whose pages also ask for another: it comes along. */
  needs?: Record<string, string>
  /** Whoever has one of these counts as the holder of a post; administrators reach the same screens without. */
  notForAdmin?: string
}

const domains = Object.values(
  import.meta.glob<Capabilities>('../**/capabilities.ts', { eager: true, import: 'capabilities' }),
)

const actions: Record<string, string> = {
  'view.list': 'melihat daftar',
  view: 'melihat',
  create: 'menambah',
  update: 'mengubah',
  delete: 'menghapus',
  manage: 'mengelola',
  'set.active': 'mengaktifkan',
  approve: 'menyetujui',
}

/** The catalogue of rights, as roles and posts are given them. */
export const capabilities = domains
  .flatMap(({ modules }) => Object.entries(modules))
  .flatMap(([path, [title, words]]) => {
    const [group, module = 'general'] = path.split('.')
    if (!words) return [{ id: path, group, module: 'general', description: title }]
    return words.split(' ').map((action) => {
      return { id: `${path}.${action}`, group, module, description: `${title}: ${actions[action] ?? action}` }
    })
  })

const ids = capabilities.map(({ id }) => id)
ids.forEach(once('The right'))

const named = (words = '') =>
  (words.match(/\S+/g) ?? []).flatMap((word) => {
    const found = ids.filter((id) => (word.endsWith('*') ? id.startsWith(word.slice(0, -1)) : id === word))
    if (!found.length) throw new Error(`The right "${word}" is given, but no domain declares it.`)
    return found
  })

/** What all domains together give to each role, or to each post. */
function givenTo(holders: 'roles' | 'posts') {
  const given: Record<string, string[]> = {}
  for (const [holder, words] of domains.flatMap((domain) => Object.entries(domain[holders] ?? {}))) {
    given[holder] = [...new Set([...(given[holder] ?? []), ...named(words)])]
  }
  return given
}

const notForAdmin = new Set(domains.flatMap((domain) => named(domain.notForAdmin)))

export const rightsOfRole: Record<string, string[]> = {
  ...givenTo('roles'),
  ADMIN: ids.filter((id) => !notForAdmin.has(id)),
}
const needs = domains.flatMap((domain) => Object.entries(domain.needs ?? {}))
/** These rights, with those that their pages also ask for. */
export const completed = (rights: string[]) => [
  ...new Set([...rights, ...needs.filter(([right]) => rights.includes(right)).map(([, needed]) => needed)]),
]

export const rightsOfPost = givenTo('posts')
