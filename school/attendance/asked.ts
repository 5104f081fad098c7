import { isDay } from '../../src/core/days.ts'
import { Refusal, type Call } from '../engine/action.ts'
import { today } from '../engine/clock.ts'

/** The month of `?bulan=`; without one, this month. */
export function askedMonth({ query }: Pick<Call, 'query'>) {
  const month = query.bulan || today().slice(0, 7)
  if (!isDay(`${month}-01`)) throw new Refusal(422, 'Format bulan tidak valid.')
  return month
}

/** The date of `?tanggal=`; without one, today. */
export function askedDate({ query }: Pick<Call, 'query'>) {
  const date = query.tanggal || today()
  if (!isDay(date)) throw new Refusal(422, 'Format tanggal tidak valid')
  return date
}
