import { formatJam, formatTanggalJam } from './dates'
import { getTimezoneLabel } from './time'

const withZone = (text: string) => (text === '-' ? text : `${text} ${getTimezoneLabel()}`)

/** `06.45 WIB`; `-` without a moment. */
export const formatJamZona: typeof formatJam = (value) => withZone(formatJam(value))

/** `26 Des 2026, 06.45 WIB`; `-` without a moment. */
export const formatTanggalJamZona: typeof formatTanggalJam = (value, options) =>
  withZone(formatTanggalJam(value, options))
