import { allPages } from './lists'
import { chosen, pageOf, type ListFilter } from './records'
import { Failure, type List } from './request'
import { mentions } from './search'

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

/** Whether a server knows a choice: asked for what no record has, it finds fewer, or refuses. */
async function knows<Row, Filter extends ListFilter>(
  read: Read<Row, Filter>,
  filter: Filter,
  name: string,
  all: number,
) {
  try {
    const { total } = await read({ limit: 200, ...filter, page: 1, [name]: impossible[name] ?? NOBODY })
    return total < all
  } catch (error) {
    if (error instanceof Failure && error.status) return true
    throw error
  }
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
  const rows = await allPages((page) => read({ limit: 200, ...filter, page }))
  return narrowed(rows, rows.length, read, filter, tests)
}

/** One page of them: the server's own, unless it holds others. */
export async function readPage<Row, Filter extends ListFilter>(
  read: Read<Row, Filter>,
  filter: Filter,
  tests: Tests<NoInfer<Row>> = {},
) {
  const answer = await read(filter)
  for (const [name, wanted] of choicesOf(filter)) {
    if ((await fitting(answer.rows, name, wanted, tests)).length === answer.rows.length) continue
    if (await knows(read, filter, name, answer.total)) continue
    const { page = 1, limit = 10, ...choices } = filter
    return pageOf<Row>({ page, limit })(await readAll(read, choices as Filter, tests))
  }
  return answer
}
