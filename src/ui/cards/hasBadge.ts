/**
 * Decides whether a badge is drawn: the number 0, `null` and `undefined` are not, but the string
 * `'0'` is.
 */
export const hasBadge = (badge?: number | string | null) => badge !== undefined && badge !== null && badge !== 0
