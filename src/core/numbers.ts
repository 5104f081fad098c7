/** Amounts may arrive as texts, and a sum of texts is none. What is no number stays as it is. */
export const asNumber = <Value>(value: Value) =>
  (typeof value === 'string' && value.trim() && Number.isFinite(Number(value)) ? Number(value) : value) as Value

/** The same for all that a record of counts holds. */
export const inNumbers = <Counts extends object | null | undefined>(counts: Counts) =>
  (counts && Object.fromEntries(Object.entries(counts).map(([name, value]) => [name, asNumber(value)]))) as Counts
