type Text = string | null | undefined

const holds = (texts: Text[], wanted: string) => texts.some((text) => (text ?? '').toLowerCase().includes(wanted))

/** Whether a search finds one of these texts. Case and the blanks around the search do not count. */
export const mentions = (search: string, ...texts: Text[]) => holds(texts, search.trim().toLowerCase())

/** The same where blanks count: "x " finds the class "X AKL 1", and not "XI AKL 1". Blanks alone find everything. */
export const mentionsAsTyped = (search: string, ...texts: Text[]) =>
  !search.trim() || holds(texts, search.toLowerCase())
