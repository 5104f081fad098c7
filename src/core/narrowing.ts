import { allPages } from './lists'
import { chosen, pageOf, type ListFilter } from './records'
import { Failure, type List } from './request'
import { mentions } from './search'
import { getServerOrigin } from './server'

// Each server knows some of a list's filters. For one that it does not know, it sends the records of all.

type Read<Row, Filter> = (filter: Filter) => Promise<List<Row>>

type Test<Row> = (row: Row) => boolean

/** For filters of which a record's own fields do not tell: whether it asks for a row. */
export type Tests<Row> = Record<string, (wanted: string, rows: Row[]) => Test<Row> | Promise<Test<Row>>>

const textsIn = (value: unknown, field = ''): string[] =>
  typeof value === 'string'
    ? [/(^|_)id$|foto/.test(field) ? '' : value]
    : Object.entries(value ?? {}).flatMap(([name, inner]) => textsIn(inner, name))

/** Those that one filter asks for, as far as the records tell. */
async function fitting<Row>(rows: Row[], name: string, wanted: string, tests: Tests<Row>) {
  if (tests[name]) return rows.filter(await tests[name](wanted, rows))
  if (name === 'search') {
    const words = wanted.trim().split(/\s+/)
    return rows.filter((row) => words.every((word) => mentions(word, ...textsIn(row))))
  }
  return rows.filter((row) => [undefined, '', wanted].includes(row[name as keyof Row] as string | undefined))
}

/** Page, limit and flags are none. */
const choicesOf = (filter: ListFilter) =>
  Object.entries(chosen(filter)).filter((choice): choice is [string, string] => typeof choice[1] === 'string')

const impossible: Record<string, string> = { startDate: '9999-12-31', endDate: '0001-01-01' }
const NOBODY = '00000000-0000-0000-0000-000000000000'

/** What has been seen of servers, by the reader of a list: whether one knows a filter is asked once. */
const seen = new WeakMap<object, Map<string, boolean>>()

/** Whether a server knows a choice: asked for what no record has, it finds fewer, or refuses. */
async function knows<Row, Filter extends ListFilter>(
  read: Read<Row, Filter>,
  filter: Filter,
  name: string,
  all: number,
) {
  const answers = seen.get(read) ?? new Map<string, boolean>()
  const question = `${getServerOrigin()} ${name}`
  const before = answers.get(question)
  if (before !== undefined) return before
  const found = await read({ limit: 200, ...filter, page: 1, [name]: impossible[name] ?? NOBODY }).catch(refusalOf)
  if (found !== 'busy') seen.set(read, answers.set(question, found === 'refused' || found.total < all))
  return answers.get(question) ?? true
}

/** A server that breaks over what no record has looks for it, too. One that is busy says nothing of its filters. */
function refusalOf(error: unknown) {
  if (error instanceof Failure && error.status) return error.status === 429 || error.status > 500 ? 'busy' : 'refused'
  throw error
}

/**
 * Those of the rows that a filter asks for. What a server has found that knows the choice stays, whatever it looks like:
 * in the first days of January a record may still be of the first semester.
 */
export async function narrowed<Row, Filter extends ListFilter>(
  rows: Row[],
  total: number,
  read: Read<Row, Filter>,
  filter: Filter,
  tests: Tests<NoInfer<Row>> = {},
) {
  let found = rows
  for (const [name, wanted] of choicesOf(filter)) {
    const asked = await fitting(found, name, wanted, tests)
    if (asked.length < found.length && !(await knows(read, filter, name, total))) found = asked
  }
  return found
}

/** All records that a filter asks for. */
export async function readAll<Row, Filter extends ListFilter>(
  read: Read<Row, Filter>,
  filter: Filter,
  tests?: Tests<NoInfer<Row>>,
) {
  const rows = await allPages((paging) => read({ ...filter, ...paging }), filter.limit)
  return narrowed(rows, rows.length, read, filter, tests)
}

/** For lists that come whole: reads one as `readAll` asks for it. */
export const inOnePage =
  <Row, Filter>(read: (filter: Filter) => Promise<Row[]>) =>
  async ({ page: _page, limit: _limit, ...choices }: Filter & ListFilter): Promise<List<Row>> => {
    const rows = await read(choices as Filter)
    return { rows, page: 1, pages: 1, total: rows.length }
  }

/**
 * The latest come first, so a page of the running year looks right anyway. To correct its total is no reason to read all
 * years, unless one row is asked for: then the total is what is wanted.
 */
const periods = ['startDate', 'endDate', 'semester_id', 'tahun_pelajaran_id']

/** One page of them: the server's own, unless its list holds others. `whole` is how all are read then. */
export async function readPage<Row, Filter extends ListFilter>(
  read: Read<Row, Filter>,
  filter: Filter,
  tests: Tests<NoInfer<Row>> = {},
  whole = (choices: Filter) => readAll(read, choices, tests),
) {
  const answer = await read(filter)
  const { rows, total } = answer
  const { page = 1, limit = 10, ...choices } = filter
  const cut = async () => pageOf<Row>({ page, limit })(await whole(choices as Filter))
  // What fills its limit goes on, also where the server does not tell how many there are.
  if (answer.isUncounted && (page > 1 || rows.length === limit)) return cut()
  for (const [name, wanted] of choicesOf(filter)) {
    const looksRight = (await fitting(rows, name, wanted, tests)).length === rows.length
    // Ten new letters on the first page do not tell whether all the others are new, too.
    if (looksRight && (total <= rows.length || (filter.limit !== 1 && periods.includes(name)))) continue
    if (!(await knows(read, filter, name, total))) return cut()
  }
  return answer
}
