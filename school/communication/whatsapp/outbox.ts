// The gateway's way out, for every family that sends by WhatsApp.
import { isForeignNumber, toWaLinkDigits } from '../../../src/core/links.ts'
import { holdersOf } from '../../engine/access.ts'
import { Refusal, text } from '../../engine/action.ts'
import type { Records, Row } from '../../engine/store.ts'

/** The id of the school's own account and settings. */
export const SCHOOL = 'school'

export const managers = 'whatsapp.manage.config'
/** Who follows the day's teaching, and so reads the bot's log and writes to many teachers at once. */
export const leaders = [managers, holdersOf('KURIKULUM', 'KEPALA_SEKOLAH')]

/** `62812…`, or `+852…` abroad; nothing for what is no mobile number. */
export function waNumber(phone: unknown) {
  const number = toWaLinkDigits(text(phone)) ?? ''
  if (isForeignNumber(text(phone))) return /^\+?\d{9,15}$/.test(number) ? `+${number.replace('+', '')}` : undefined
  return /^628\d{7,12}$/.test(number) ? number : undefined
}

/** The same as the registers keep it: `0812…`. Where two stand in one field, it stays as it is. */
export const tidyPhone = (phone: unknown) =>
  text(phone).replace(/\D/g, '').length > 15 ? undefined : waNumber(phone)?.replace(/^62/, '0')

/** No phone scans here: a code that was offered counts as scanned a few seconds later. */
export function linkOf(records: Records, owner: string) {
  const link = records.get('whatsapp/links', owner)
  if (link && link.scanned_at <= Date.now()) return { status: 'connected', phoneNumber: link.phoneNumber }
  return { status: link ? 'connecting' : 'disconnected', phoneNumber: null }
}

/** The school sends from its linked account, or through a provider whose key it has. */
export function gatewayOf(records: Records) {
  const config = records.get('whatsapp/config', SCHOOL)
  if (config?.provider_name === 'LOCAL') return { configured: true, ...linkOf(records, SCHOOL) }
  const configured = !!config?.api_token
  return { configured, status: configured ? 'connected' : 'disconnected', phoneNumber: config?.sender_number || null }
}

/** Refuses unless this account can send now. */
export function checkSender(records: Records, owner = SCHOOL) {
  if (owner !== SCHOOL) {
    if (linkOf(records, owner).status !== 'connected') throw new Refusal(409, 'WhatsApp Anda belum ditautkan.')
  } else if (gatewayOf(records).status !== 'connected') {
    throw new Refusal(409, 'Gateway WhatsApp sekolah belum terhubung.')
  } else if (!records.get('whatsapp/config', SCHOOL)?.is_active) {
    throw new Refusal(409, 'Layanan WhatsApp sekolah sedang dinonaktifkan.')
  }
}

type Letter = Pick<Row<'whatsapp/outbox'>, 'to' | 'message' | 'fileName' | 'sizeBytes'>

/** Puts a message into the outbox and tells to whom it goes, or refuses. */
export function sendWhatsapp(records: Records, letter: Letter, from = SCHOOL) {
  checkSender(records, from)
  // Screens leave out the plus of most numbers abroad.
  const to = records.get('whatsapp/groups', letter.to)?.id ?? waNumber(letter.to) ?? waNumber(`+${letter.to}`)
  if (!to) throw new Refusal(422, 'Nomor WhatsApp tujuan tidak valid.')
  const created_at = new Date().toISOString()
  records.put('whatsapp/outbox', { ...letter, id: crypto.randomUUID(), to, from, created_at })
  return to
}

const isReady = (records: Records) =>
  !!records.get('whatsapp/config', SCHOOL)?.is_active && gatewayOf(records).status === 'connected'

/** By which number a student's parents are reached, or else the guardian. */
export const parentPhoneOf = ({ no_hp_ortu, no_hp_ayah, no_hp_ibu, no_hp_wali }: Row<'academic/siswa'>) =>
  [no_hp_ortu, no_hp_ayah, no_hp_ibu, no_hp_wali].find(waNumber)

type Notice = 'template_absen_masuk' | 'template_absen_pulang' | 'template_izin'

/** Tells a student's parents something in the school's words. What it tells of stands, whatever comes of the message. */
export function tellParents(
  records: Records,
  siswa: Row<'academic/siswa'>,
  notice: Notice,
  told: Record<string, string>,
) {
  const template = records.get('whatsapp/config', SCHOOL)?.[notice]
  const to = waNumber(parentPhoneOf(siswa))
  if (!template || !to || !isReady(records)) return
  const values: Record<string, string> = { nama_siswa: siswa.nama_siswa, ...told }
  sendWhatsapp(records, { to, message: template.replace(/\{\{(\w+)\}\}/g, (gap, name: string) => values[name] ?? gap) })
}

/** Tells the group that was chosen for notices of lessons, if there is one. */
export function tellLessonGroup(records: Records, message: string) {
  const to = records.get('whatsapp/kbm-notification', SCHOOL)?.groupJid
  if (to && isReady(records) && records.get('whatsapp/groups', to)) sendWhatsapp(records, { to, message })
}
