import { formatTanggal } from '@/core/dates'
import { parseListField } from '@/core/delimited'

/** A list, a list written as JSON, or texts with commas between. */
export const parseListValue = parseListField

export const formatShortDate = (value?: string | null) => formatTanggal(value, { day: 'numeric' })
