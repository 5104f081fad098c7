/*
 * Checks how families are put together into one school: the order and uniqueness of addresses, the
 * layering of seeds, and the files that an action may answer with. Small made-up families go
 * through `actionsOf` and `seedsOf` directly, or into a trial app that is asked over its
 * addresses. The real families are used where a clash with them, or a fault in their seeds, is
 * what matters.
 */
import { read } from 'hucre'
import { expect, test } from 'vitest'

import { anybody } from './access.ts'
import type { Action, Answer, Family } from './action.ts'
import { actionsOf, families, seedsOf } from './families.ts'
import { pdf, workbook } from './files.ts'
import { makeUp, type Seed } from './store.ts'
import { openTrial } from './trial.ts'

/**
 * By default it answers with its own path, which tells a test which action was chosen.
 */
const get = (path: string, answer: Answer = { bare: path }): Action => ({
  method: 'get',
  path,
  who: anybody,
  run: () => answer,
})
const answering = (...actions: Action[]) => openTrial({ also: { actions } }).school.app

test('a fixed path wins over a parameter, in whichever order they are declared', async () => {
  // Declared with the vaguest first. Their ranks are 0002, 00011, 00010 and 00001, so sorting
  // tries them in the reverse order, except that the two in the middle swap: 00001, 00010, 00011,
  // 0002.
  const paths = ['uji/:rest{.+}', 'uji/:id/:part', 'uji/:id/foto', 'uji/aktif/:part']
  const app = answering(...paths.map((path) => get(path)))
  // The last one fits all four paths, so only the order decides who answers.
  const asked = ['uji/1/2/3', 'uji/1/2', 'uji/1/foto', 'uji/aktif/foto']
  expect(await Promise.all(asked.map(async (path) => (await app.request(`/api/${path}`)).json()))).toEqual(paths)
})

test('a second handler for an address stops the start, whatever it calls its parameter', () => {
  // Parameter names are levelled to `:id` before comparing, so `:kelas` meets the address that a
  // real family already has.
  expect(() => actionsOf([...families, { actions: [get('academic/kelas/:kelas')] }])).toThrow(
    'The address "get /api/academic/kelas/:id" is declared twice',
  )
})

const seeding = (part: 'seeds' | 'addsToSeeds', seed: Seed): Family => ({
  actions: [],
  [part]: { samudra: { menu: seed } },
})
const owner = seeding('seeds', () => [{ id: 'a' }])
const idsOf = (...all: Family[]) => [...makeUp(seedsOf(all))('samudra', 'menu').docs.keys()]

test('a family adds rows to the seed of another, but replaces neither the seed nor a row', () => {
  const more: Seed = (school) => school.find('menu').map(({ id }) => ({ id: `${id}2` }))
  // The adding family comes first in the list, yet finds `a`: owners' seeds are gathered before
  // additions.
  expect(idsOf(seeding('addsToSeeds', more), owner)).toEqual(['a', 'a2'])
  expect(() => idsOf(owner, seeding('seeds', more))).toThrow('"samudra menu" is declared twice')
  expect(() =>
    idsOf(
      owner,
      seeding('addsToSeeds', () => [{ id: 'a' }]),
    ),
  ).toThrow('"a" is declared twice')
})

// Seeds are made on demand, so a fault in one would otherwise wait for its first reader.
// The next day makes them up anew, and finds what was changed or removed by its id.
test('every seed can be made, with the same ids each time', () => {
  const seeds = seedsOf(families)
  const [first, again] = [makeUp(seeds), makeUp(seeds)]
  for (const [school, kinds] of Object.entries(seeds)) {
    for (const kind of Object.keys(kinds)) {
      const idsOf = (tableOf: typeof first) => ({ kind, ids: [...tableOf(school, kind).docs.keys()] })
      // Ids are compared in order, and `kind` is there to name the seed that differs.
      expect(idsOf(again)).toEqual(idsOf(first))
    }
  }
})

test('an action answers with a workbook or a PDF', async () => {
  const table = [
    ['NIS', 'Nilai'],
    ['0081', 87.5],
  ]
  const app = answering(
    get('uji/xlsx', workbook('leger.xlsx', { Leger: table })),
    get('uji/pdf', pdf('leger.pdf', { title: 'Leger Nilai', table })),
  )
  // Read back rather than compared as bytes: `0081` must stay text with its zeros, and 87.5 a
  // number.
  const book = await read(new Uint8Array(await (await app.request('/api/uji/xlsx')).arrayBuffer()))
  expect(book.sheets).toMatchObject([{ name: 'Leger', rows: table }])
  // The `s` flag lets the pattern run across lines, from the title to a cell of the table.
  expect(await (await app.request('/api/uji/pdf')).text()).toMatch(/^%PDF.*Leger Nilai.*0081/s)
})
