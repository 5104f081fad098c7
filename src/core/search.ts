import { withPlainQuotes } from './format'

type Text = string | null | undefined

const plain = (text: string) => withPlainQuotes(text).toLowerCase()

const holds = (texts: Text[], wanted: string) => texts.some((text) => plain(text ?? '').includes(plain(wanted)))

/** Whether a search finds one of these texts. Case, the kind of apostrophe and the blanks around the search don't count. */
export const mentions = (search: string, ...texts: Text[]) => holds(texts, search.trim())

/** The same where blanks count: "x " finds the class "X AKL 1", and not "XI AKL 1". Blanks alone find everything. */
export const mentionsAsTyped = (search: string, ...texts: Text[]) => !search.trim() || holds(texts, search)
