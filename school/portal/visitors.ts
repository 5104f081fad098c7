import { anybody, staff, type Who } from '../engine/access.ts'
import { Refusal, text, type Action, type Call } from '../engine/action.ts'
import { clockIn, inZone } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

export const webConfigOf = (records: Records): Row<'portal/config'> =>
  records.get('portal/config', 'web') ?? { id: 'web' }

/** Somebody without an account asks in no school's name: records, date and events become those of this one. */
export function movedTo<Body>(call: Call<Body>, school: string) {
  const zone = text(call.shared.get('tenant', school)?.timezone) || 'Asia/Jakarta'
  const announce = (event: string, content: object = {}, audience: Who = staff) =>
    call.announceIn(school, event, content, audience)
  return { ...call, records: call.store.of(school), announce, zone, date: clockIn(zone).slice(0, 10) }
}

/** The call, moved into the school that the address names: by subdomain, or by id where subdomains don't lead. */
export function atPortal<Body>(call: Call<Body>) {
  const slug = text(call.params.slug).toLowerCase()
  const tenant = call.shared.find('tenant', { subdomain: slug })[0] ?? call.shared.get('tenant', slug)
  if (!tenant || tenant.id === 'system' || ['INACTIVE', 'SUSPENDED'].includes(text(tenant.status))) {
    throw new Refusal(404, 'Portal sekolah tidak ditemukan atau tidak aktif.')
  }
  return { ...movedTo(call, tenant.id), tenant }
}

export type Visit = ReturnType<typeof atPortal<object>>

/** Everybody reads what `answer` gives: it names its fields one by one, and never passes on a record. */
export const publicRead = (name: string, answer: (visit: Visit) => unknown): Action => ({
  method: 'get',
  path: `public/portal/:slug/${name}`,
  who: anybody,
  run: (call) => {
    const visit = atPortal(call)
    return { data: inZone(visit.zone, () => answer(visit)) }
  },
})
