type Text = string | null | undefined

/** A web address, and not a script or a file of the device. */
export const isWebAddress = (link: Text): link is string =>
  /^https?:\/\//i.test(link?.trim() ?? '') && URL.canParse(link!)

/**
 * Whether a link that somebody has typed or stored may be opened: a web address, or a file in the school's storage.
 * `resolveMediaUrl` says where either is found.
 */
export function isSafeLink(link: Text): link is string {
  const path = link?.trim() ?? ''
  const isStored = /^\/?(api\/)?(uploads|storage|kelvora-storage|academic)\/./.test(path)
  // Browsers drop tabs and line breaks from an address, and read %2e as a dot.
  const climbs = /[/\\](\.|%2e){2}([/\\?#]|$)/i.test(path.replace(/\s/g, ''))
  return isWebAddress(link) || (isStored && !climbs)
}

/** Typed with another country's code. No phone abroad is `+812…` or `+857…`: there somebody has left out the 62. */
export const isForeignNumber = (phone: Text) =>
  /^[\s(]*\+(?!0|62|81[1-6]|8[379]|85[14789]|88[1-57-9])\d/.test(phone ?? '')

/**
 * A phone number as WhatsApp wants it: `0812-…`, `812…`, `+62 812…` and `+62 0812…` all give `62812…`. One from abroad
 * keeps its plus where it begins with an 8: without it, it is some Indonesian's.
 */
export function toWaNumber(phone: Text): string {
  const digits = (phone ?? '').replace(/\D/g, '')
  // No number is longer: two stand in one field.
  const [first = ''] = digits.length > 15 ? phone!.split(/[/,;|]|\s(?:atau|dan)\s/i) : []
  if (first && first !== phone) return toWaNumber(first)
  if (digits.startsWith('8') && isForeignNumber(phone)) return `+${digits}`
  return digits.replace(/^(62)?0|^(?=8)/, '62')
}

/** The number for a chat link; none for a group, or for what is too short to be one. */
export function toWaLinkDigits(phone: Text) {
  const digits = toWaNumber(phone)
  return digits.length >= 9 && !phone?.includes('@g.us') ? digits : undefined
}

/** Opens a WhatsApp chat with this number, with the text ready to send. */
export function buildWaChatLink(phone: string, text: Text = '') {
  const message = text?.trim()
  return `https://wa.me/${toWaNumber(phone).replace('+', '')}${message ? `?text=${encodeURIComponent(message)}` : ''}`
}
