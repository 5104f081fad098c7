import { randomBytes } from 'node:crypto'

import { toWaNumber } from '../../src/core/links.ts'
import type { ParentAccess } from '../../src/students/rules.ts'
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { may } from '../engine/access.ts'
import { digest } from '../engine/accounts.ts'
import { Refusal, text, type Call, type Family } from '../engine/action.ts'
import { isSameName } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { editors } from './keepers.ts'

const YEAR_MS = 365 * 24 * 60 * 60 * 1000

/** Whose parent holds this token, while it is good: the parents' portal asks here. */
export function childrenOfToken({ shared, store }: Pick<Call, 'shared' | 'store'>, token: string) {
  const issued = shared.get('parent-token', digest(token))
  if (!issued || issued.until < Date.now()) return undefined
  const { school, siswa_id, siblings = [], phone, vouched = [] } = issued
  if (['INACTIVE', 'SUSPENDED'].includes(text(shared.get('tenant', school)?.status))) return undefined
  const records = store.of(school)
  const child = records.get('academic/siswa', siswa_id)
  if (!child) return undefined
  const isNamed = (one: Siswa) =>
    siblings.includes(one.id) || (!!phone && isSibling(child, one, phone, vouched.includes(one.id)))
  const others = records.find('academic/siswa').filter((one) => one.id !== child.id && isNamed(one))
  return { school, children: [child, ...others] }
}

type Siswa = Row<'academic/siswa'>

const writtenPhones = ({ no_hp_ortu, no_hp_ayah, no_hp_ibu, no_hp_wali }: Siswa) =>
  [no_hp_ortu, no_hp_ayah, no_hp_ibu, no_hp_wali].filter((phone) => !!toWaNumber(phone))
const phonesOf = (siswa: Siswa) => writtenPhones(siswa).map(toWaNumber)

/** Offices type one digit sixteen times where they have no number. */
const familyCardOf = ({ no_kk }: Siswa) => /^(?!(\d)\1+$)\d{16}$/.exec(text(no_kk).replace(/\s/g, ''))?.[0]

/**
 * One number alone proves nothing: some offices write their own for many. Nor does a name beside it: a homeroom teacher
 * can write another family's into an own student's record, but does not see its card number. Where a card is missing,
 * whoever sent the link must look after both children.
 */
function isSibling(child: Siswa, other: Siswa, phone: string, isVouched: boolean) {
  if (other.status !== 'AKTIF' || !phonesOf(other).includes(phone)) return false
  const [card, otherCard] = [familyCardOf(child), familyCardOf(other)]
  if (card && otherCard ? card !== otherCard : !isVouched) return false
  return (['nama_ayah', 'nama_ibu', 'nama_wali'] as const).some(
    (field) => /\p{L}/u.test(child[field] ?? '') && isSameName(child[field], other[field]),
  )
}

/**
 * Ends the links that went to a number which the office has corrected: it was somebody else's. What students enter
 * themselves takes no link from their parents.
 */
export function endWrongLinks(call: Call, siswa: Siswa, before: Siswa) {
  if (!may(editors, call, siswa)) return
  const kept = phonesOf(siswa)
  const wrong = phonesOf(before).filter((phone) => !kept.includes(phone))
  for (const { id, phone = '' } of call.shared.find('parent-token', {
    siswa_id: siswa.id,
    school: call.records.school,
  }))
    if (wrong.includes(phone)) call.shared.remove('parent-token', id)
}

/** Makes a token good for a year. Only its digest is kept. */
export function issueParentToken(
  shared: Call['shared'],
  children: { school: string; siswa_id: string; siblings?: string[]; phone?: string; vouched?: string[] },
  token = randomBytes(32).toString('hex'),
) {
  shared.put('parent-token', { ...children, id: digest(token), until: Date.now() + YEAR_MS })
  return token
}

/** A link that the gateway cannot send is still good, to be sent by hand. */
function deliver({ records }: Call, { parentPhone, rawMessage, loginLink }: Omit<ParentAccess, 'waSent'>) {
  if (parentPhone === '-') return { waSent: false }
  try {
    // No phone receives it here, and what the outbox keeps must open nothing.
    sendWhatsapp(records, { to: parentPhone, message: rawMessage.replace(loginLink, '[tautan]') })
    return { waSent: true }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { waSent: false, waError: error.message }
  }
}

export const parentAccess: Family = {
  actions: [
    {
      method: 'post',
      path: 'academic/siswa/:id/send-parent-access',
      who: editors,
      run: (call) => {
        const { records, shared, allowed, host } = call
        const siswa = allowed(records.get('academic/siswa', call.id))
        if (siswa.status !== 'AKTIF') throw new Refusal(409, 'Akses orang tua hanya untuk siswa aktif.')
        // Earlier links stay good: father and mother may each have one.
        const [phone] = phonesOf(siswa)
        const isVouched = (one: Siswa) =>
          one.id !== siswa.id && !!phone && isSibling(siswa, one, phone, true) && may(editors, call, one)
        const vouched = records.find('academic/siswa').filter(isVouched)
        const token = issueParentToken(shared, {
          school: records.school,
          siswa_id: siswa.id,
          ...(phone && { phone, vouched: vouched.map(({ id }) => id) }),
        })

        const parentName = siswa.nama_ayah || siswa.nama_ibu || siswa.nama_wali || 'Orang Tua/Wali'
        const loginLink = `${text(host.origin)}/parent-app?token=${token}`
        const school = text(shared.get('tenant', records.school)?.name)
        const access = {
          parentName,
          parentPhone: writtenPhones(siswa)[0] ?? '-',
          loginLink,
          rawMessage: [
            `Yth. Bapak/Ibu *${parentName}*,`,
            `Kehadiran dan perkembangan ananda *${siswa.nama_siswa}* dapat dipantau melalui tautan berikut, tanpa kata sandi:\n${loginLink}`,
            `Mohon tidak membagikan tautan ini kepada orang lain.\n— _${school}_`,
          ].join('\n\n'),
        }
        const data: ParentAccess = { ...access, ...deliver(call, access) }
        const message = data.waSent ? `Akses orang tua terkirim ke ${data.parentPhone}.` : 'Link akses siap digunakan.'
        return { data, message }
      },
    },
  ],
}
