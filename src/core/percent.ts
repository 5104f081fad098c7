/** A share in whole percent. Of nothing it is 0. */
export const percentOf = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)

/** `90,5%`; whole numbers stay whole. Where nobody was counted there may be no share. */
export const percentText = (value?: number | null) =>
  `${(value ?? 0).toLocaleString('id-ID', { maximumFractionDigits: 1 })}%`
