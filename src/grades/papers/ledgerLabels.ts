/** In this order: the first that a subject's name holds. */
const labels: [words: RegExp, label: string][] = [
  [/agama|budi pekerti|pai/, 'PAI'],
  [/pancasila|ppkn|pkn/, 'PKN'],
  [/indonesia/, 'B. INDONESIA'],
  [/jasmani|olahraga|pjok/, 'PJOK'],
  [/sejarah/, 'SEJARAH'],
  [/seni|budaya/, 'SENI BUDAYA'],
  [/sunda/, 'B. SUNDA'],
  [/matematika|^mtk$/, 'MTK'],
  [/inggris/, 'B. INGGRIS'],
  [/informatika/, 'INFORMATIKA'],
  [/ipas/, 'PROJEK IPAS'],
  [/ddpk|dasar program keahlian/, 'DDPK'],
  [/koding|coding|pemrograman/, 'KODING'],
  [/pkk|kreatif/, 'PKK'],
  [/konsentrasi|kk/, 'KONSENTRASI'],
  [/pkl/, 'PKL'],
]

/** What stands upright above a subject's narrow column in the ledger. */
export function getLegerMapelShortName(name?: string | null, shortName?: string | null) {
  if (shortName?.trim() && shortName !== 'N/A' && shortName.length <= 14) return shortName.trim()
  const full = name ?? ''
  const known = labels.find(([words]) => words.test(full.trim().toLowerCase()))
  return known?.[1] ?? (full.length > 15 ? full.slice(0, 14) : full).toUpperCase()
}
