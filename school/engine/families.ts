import type { Action, Family } from './action.ts'
import { once } from './once.ts'
import type { Seed } from './store.ts'

const files = import.meta.glob<Record<string, unknown>>(
  ['../*/**/*.ts', '!**/*.test.ts', '!../engine/**', '!../seed/**', '!./**'],
  { eager: true },
)

const isFamily = (value: unknown): value is Family => Array.isArray((value as Partial<Family> | null)?.actions)

/** Whatever a file in a domain's folder exports with `actions` in it. */
export const families = [...new Set(Object.values(files).flatMap((file) => Object.values(file).filter(isFamily)))]

export const addressOf = ({ path }: Pick<Action, 'path'>) => (path.startsWith('/') ? path : `/api/${path}`)

/** A digit for each step of the path: 0 is a fixed word, 1 a parameter, 2 one that takes all the rest. */
const vagueness = (action: Action) =>
  addressOf(action)
    .split('/')
    .map((step) => (step.includes('{') ? 2 : Number(step.startsWith(':'))))
    .join('')

/** All actions, in the order in which they are tried: a fixed path stands before `:id`. */
export function actionsOf(all: Family[]) {
  const actions = all.flatMap((family) => family.actions)
  actions.map((action) => `${action.method} ${addressOf(action).replace(/:\w+/g, ':id')}`).forEach(once('The address'))
  return actions
    .map((action) => ({ action, rank: vagueness(action) }))
    .sort((a, b) => a.rank.localeCompare(b.rank))
    .map(({ action }) => action)
}

export function receiversOf(all: Family[]) {
  const receivers = all.flatMap((family) => family.receives ?? [])
  receivers.flatMap(({ event }) => (event === 'disconnect' ? [] : event)).forEach(once('The received event'))
  return receivers
}

/** For each school and kind, its owner's seed and then those that other families add. */
export function seedsOf(all: Family[]) {
  const seeds: Record<string, Record<string, Seed[]>> = {}
  const checkOwner = once('The seed of')
  for (const part of ['seeds', 'addsToSeeds'] as const) {
    for (const [school, kinds] of all.flatMap((family) => Object.entries(family[part] ?? {}))) {
      for (const [kind, seed] of Object.entries(kinds)) {
        if (part === 'seeds') checkOwner(`${school} ${kind}`)
        ;((seeds[school] ??= {})[kind] ??= []).push(seed as Seed)
      }
    }
  }
  return seeds
}
