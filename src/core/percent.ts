/** A share in whole percent. Of nothing it is 0. */
export const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)

/** `90,5%`; whole numbers stay whole. */
export const percentText = (value: number) => `${value.toLocaleString('id-ID', { maximumFractionDigits: 1 })}%`
