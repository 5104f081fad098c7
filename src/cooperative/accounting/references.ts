// How the references and descriptions that the server writes into the journal are shown.

export type JournalReferenceCategory = 'VOUCHER' | 'ADJUST' | 'LOAN' | 'SAVING' | 'GENERAL'
type Colour = 'neutral' | 'slate' | 'indigo' | 'amber' | 'purple' | 'blue' | 'emerald' | 'teal' | 'rose'

/** The first that fits holds. Without a short prefix, a reference keeps its own. */
const sources: [prefix: RegExp, category: JournalReferenceCategory, colour: Colour, short?: string][] = [
  [/^(BKM|BKK|TRF)-/, 'VOUCHER', 'indigo'],
  [/^AJP-/, 'ADJUST', 'amber'],
  [/^LN-DISB-/, 'LOAN', 'purple', 'CAIR-'],
  [/^LN-REP-/, 'LOAN', 'blue', 'ANGS-'],
  [/^SAV-INIT-/, 'SAVING', 'emerald', 'AWAL-'],
  [/^SAV-/, 'SAVING', 'emerald', 'SIMP-'],
  [/^POS-/, 'GENERAL', 'teal', 'POS-'],
]

type ReferenceBadge = { label: string; full: string; category: JournalReferenceCategory; colour: Colour }

/** A record's own id would fill half the table. */
function withShortId(reference: string) {
  // The id may stand anywhere in the reference. What precedes it is kept, what follows is dropped:
  // `BKK-BELI-3f2a9c1e-…` becomes `BKK-BELI-3F2A9C1E`.
  const id = /([\da-f]{8})(-[\da-f]{4}){3}-[\da-f]{12}/i.exec(reference)
  return id ? reference.slice(0, id.index) + id[1]!.toUpperCase() : reference
}

/**
 * Labels may coincide, since they are cut short; `full` keeps the whole trimmed reference for the
 * tooltip.
 */
export function describeJournalReference(reference: string | null | undefined): ReferenceBadge {
  const full = reference?.trim()
  if (!full) return { label: '-', full: '-', category: 'GENERAL', colour: 'neutral' }
  // Order matters: `SAV-` would also catch `SAV-INIT-`, so the longer prefix stands first in
  // `sources`.
  for (const [prefix, category, colour, short] of sources) {
    if (!prefix.test(full)) continue
    // Hyphens go before the cut, so that eight real characters remain: `SAV-INIT-ab12-cd34-ef56`
    // gives `AWAL-AB12CD34`.
    const key = full.replace(prefix, '').replaceAll('-', '').slice(0, 8).toUpperCase()
    return { label: short ? short + key : withShortId(full), full, category, colour }
  }
  return { label: withShortId(full), full, category: 'GENERAL', colour: 'slate' }
}

/**
 * Applied one after another. The first four fit only at the very start of the text, the bracketed
 * ones anywhere.
 */
const wordings: [RegExp, string][] = [
  [/^DEPOSIT\s*-\s*/i, 'Setoran '],
  [/^WITHDRAW(AL)?\s*-\s*/i, 'Penarikan '],
  [/^DISBURSEMENT\s*-\s*/i, 'Pencairan Pinjaman '],
  [/^REPAYMENT\s*-\s*/i, 'Pembayaran Angsuran '],
  [/\[AJP\]/gi, '[Penyesuaian]'],
  [/\[BKM\]/gi, '[Kas Masuk]'],
  [/\[BKK\]/gi, '[Kas Keluar]'],
  [/\[TRF\]/gi, '[Pindah Kas]'],
]

export const humanizeJournalDescription = (description: string | null | undefined) =>
  description ? wordings.reduce((text, [found, words]) => text.replace(found, words), description) : '-'

/**
 * Tested against the tag after its rewording, and the first hit wins: a tag "Setoran Pinjaman"
 * turns emerald, not purple.
 */
const tagColours: [RegExp, Colour][] = [
  [/penyesuaian|ajp/i, 'amber'],
  [/kas masuk|bkm|setoran/i, 'emerald'],
  [/kas keluar|bkk|penarikan/i, 'rose'],
  [/pindah kas|trf|transfer/i, 'blue'],
  [/pinjaman|cair|angsuran/i, 'purple'],
]

export function splitJournalDescription(description: string | null | undefined): {
  title: string
  tag?: string
  colour?: Colour
} {
  const text = humanizeJournalDescription(description)
  // `\s*` may cross a line break but `.` may not. A tag on a line of its own is therefore split
  // off, while a text that itself runs over two lines stays whole, brackets included.
  const [, inside, rest = ''] = /^\[([^\]\n]*)\]\s*(.*)$/.exec(text) ?? []
  // Compared with undefined because empty brackets give an empty string, which is still a match.
  if (inside === undefined) return { title: text }
  const tag = inside.trim()
  // A tag with nothing after it serves as the title too, so the entry is not left nameless.
  return { title: rest.trim() || tag, tag, colour: tagColours.find(([words]) => words.test(tag))?.[1] ?? 'slate' }
}
