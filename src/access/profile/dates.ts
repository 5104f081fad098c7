/** A recorded date as a date field takes it, `1985-03-12`. What is no date stays as it is. */
export function dateFieldValue(recorded: string) {
  if (recorded.includes('T')) return recorded.split('T')[0]!
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(recorded) ? NaN : recorded)
  if (Number.isNaN(date.getTime())) return recorded
  // Read by the device's clock, so written by it, too: UTC may still be at yesterday.
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return [String(year).padStart(4, '0'), ...[month, day].map((part) => String(part).padStart(2, '0'))].join('-')
}
