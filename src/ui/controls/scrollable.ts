/** For a strip or table that scrolls and holds nothing to press: the arrow keys move it once Tab has led there. */
export const scrollable = (name: string) => ({ role: 'region', 'aria-label': name, tabIndex: 0 })
