/** The order of names with numbers in them: "Ruang 2" stands before "Ruang 10". Case and accents do not count. */
export const naturalCompare = new Intl.Collator('id', { numeric: true, sensitivity: 'base' }).compare
