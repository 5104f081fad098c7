// A resolution is plain text in the form of a decree. This reads its form.

export function extractResolutionGist(text?: string | null) {
  if (!text) return ''
  const word = 'MENETAPKAN:'
  const at = text.indexOf(word)
  // Takes the first paragraph after the word, up to a blank line with either kind of line ending.
  // The search heeds case, so "Menetapkan:" is not found and the lines below decide.
  if (at >= 0) {
    const [paragraph = ''] = text
      .slice(at + word.length)
      .trim()
      .split(/\r?\n\r?\n/)
    return paragraph.replaceAll('**', '').trim()
  }
  const lines = text.split('\n').map((line) => line.trim())
  // Leaves out the letterhead and joins the first two lines that remain. If none remain, the whole
  // text is returned.
  const own = lines.filter((line) => line && !/^(SURAT KETETAPAN|Nomor:|Tentang:|DENGAN RAHMAT)/.test(line))
  return (own.slice(0, 2).join(' ') || text).replaceAll('**', '')
}

/**
 * Each pattern needs exactly one capturing group, because cut takes every second part of the split
 * as the match.
 */
export const RAT_STAT_HIGHLIGHTS = [
  /(\b\d+(?:[.,]\d+)?\s*(?:suara|anggota)\b)/i,
  /(\b\d+(?:[.,]\d+)?%)/,
  /(Total Suara Masuk:)/i,
  /(Kuorum kehadiran sah)/i,
  /(Disetujui secara aklamasi)/i,
]

type DecreePiece = { text: string; weight?: 'bold' | 'heavy' }
export type DecreeLine = { form: 'gap' | 'header' | 'clause' | 'item' | 'paragraph'; pieces: DecreePiece[] }

const clauses = 'PERTAMA|KEDUA|KETIGA|KEEMPAT|KELIMA|KEENAM|KETUJUH|KEDELAPAN'
const clause = new RegExp(`^(${clauses}):`, 'i')
const ordinal = new RegExp(`^(${clauses}|KESEMBILAN|KESEPULUH):`, 'i')

/** The pattern's one group comes out bold, and what lies around it goes through `rest`. */
const cut = (text: string, pattern: RegExp, rest: (text: string) => DecreePiece[]) =>
  text
    .split(pattern)
    .flatMap((part, place): DecreePiece[] => (place % 2 ? [{ text: part, weight: 'bold' }] : rest(part)))

/**
 * Tries one pattern after another on what is still plain. "25 suara (50%)" gives "25 suara" bold,
 * " (", "50%" bold and ")". After the last pattern an empty list is passed, not undefined, so the
 * default does not start again.
 */
function highlighted(text: string, [pattern, ...later] = RAT_STAT_HIGHLIGHTS): DecreePiece[] {
  if (!text) return []
  return pattern ? cut(text, pattern, (part) => highlighted(part, later)) : [{ text }]
}

function withOrdinal(text: string): DecreePiece[] {
  const [prefix] = ordinal.exec(text) ?? []
  if (!prefix) return highlighted(text)
  return [{ text: prefix.toUpperCase(), weight: 'heavy' }, ...withOrdinal(text.slice(prefix.length))]
}

function readLine(line: string): DecreeLine {
  if (!line) return { form: 'gap', pieces: [] }
  // Only a line that holds nothing but the word is a header: "Menimbang" becomes "MENIMBANG:",
  // while "Menimbang: a" goes on as a paragraph.
  const [, header] = /^(MENIMBANG|MENGINGAT|MEMPERHATIKAN|MEMUTUSKAN|MENETAPKAN):?$/i.exec(line) ?? []
  if (header) return { form: 'header', pieces: [{ text: `${header.toUpperCase()}:`, weight: 'heavy' }] }
  const pieces = cut(line, /\*\*(.*?)\*\*/, withOrdinal)
  if (clause.test(line)) return { form: 'clause', pieces }
  return { form: /^(\d+\.|[a-z]\.|[-*])\s/i.test(line) ? 'item' : 'paragraph', pieces }
}

export const layOutDecree = (text: string) => text.split('\n').map((line) => readLine(line.trim()))
