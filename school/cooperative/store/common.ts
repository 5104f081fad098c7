import type { Action, Call } from '../../engine/action.ts'
import { is } from '../../engine/body.ts'
import { within } from '../ledger.ts'
import { dayAt } from '../members/access.ts'

export const now = () => new Date().toISOString()

/** Rupiah or units. */
export const whole = (name: string, least = 0) =>
  is.number.refine(
    (value) => value === null || value === undefined || (Number.isInteger(value) && value >= least && value <= 1e9),
    {
      params: { message: `${name} harus berupa bilangan bulat, minimal ${least}.` },
    },
  )

/** Whether something happened between the query's `startDate` and the end of its `endDate`, at the school. */
export function inPeriod(call: Call) {
  const isWithin = within({ from: call.query.startDate || undefined, to: call.query.endDate || undefined })
  return ({ date }: { date: string }) => isWithin({ date: dayAt(call, date) })
}

/** Tells open pages of each change that these addresses make. */
export const announcing = (actions: Action[]) =>
  actions.map((one): Action => ({
    ...one,
    run: (call) => {
      if (one.method !== 'get') call.announce('cooperative_sync')
      return one.run(call)
    },
  }))

export const saleMemo = (id: string) => `Belanja toko #${id.slice(0, 8)}`
