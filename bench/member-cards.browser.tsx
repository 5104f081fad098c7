/*
 * Times the PDF of 500 member cards, and the longest stretch in which making it blocks the page.
 * Both are held against the full time of 50 cards.
 */
import { memberCardsPdf } from '@/cooperative/members/cards'
import { member } from '@/cooperative/members/fixtures'
import { getCoopDocSettings } from '@/cooperative/settings/api'

import type { Benchmark } from './harness/measure.ts'

/**
 * Settings and members are fetched and made in the preparation; only the PDF is timed.
 */
const cards = (length: number) => async () => {
  const settings = await getCoopDocSettings()
  const members = Array.from({ length }, (_, n) => member({ memberNo: `KOP-${n}`, name: `Anggota Koperasi ${n}` }))
  return () => memberCardsPdf(members, settings)
}

/** The longest time in which the page could not answer, while the cards were drawn. */
const longestStall = async () => {
  const draw = await cards(500)()
  return async () => {
    let [last, milliseconds] = [performance.now(), 0]
    const look = () => {
      milliseconds = Math.max(milliseconds, performance.now() - last)
      last = performance.now()
    }
    // A timer can fire only when the page is free, so the widest gap between two looks is the
    // stall: looks at 0, 5 and 45 ms give 40.
    const watch = setInterval(look)
    await draw()
    // Counts the stretch since the timer last fired, which would otherwise be lost.
    look()
    clearInterval(watch)
    return { milliseconds }
  }
}

export default [
  { title: '500 member cards', goal: 12, against: '50 cards', runs: 3, ours: cards(500), reference: cards(50) },
  {
    title: 'The longest stall during 500 member cards',
    goal: 5,
    against: 'all of 50 cards',
    runs: 3,
    ours: longestStall,
    reference: cards(50),
  },
] satisfies Benchmark[]
