/** A share in whole percent. Of nothing it is 0. */
export const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
