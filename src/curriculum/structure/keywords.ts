// Schools name and code their subjects freely, so the kind of a subject is read from both.

type Text = string | null | undefined
export type Named = { kode_mapel?: Text; nama_mapel?: Text; Mapel?: { kode_mapel?: Text; nama_mapel?: Text } | null }
export type Words = { code: string; name: string; base: string }

/**
 * Codes become upper case and names lower case, so the patterns below need no case flag. `PW-RPL`
 * has the base `PW`; a code without a dash is its own base.
 */
export function words(kode: Text, nama: Text): Words {
  const code = (kode ?? '').toUpperCase()
  return { code, name: (nama ?? '').toLowerCase(), base: code.split('-')[0]! }
}

/**
 * The nested subject wins over the row's own field, and an empty value falls through to the next.
 */
export const codeOf = (row: Named) => (row.Mapel?.kode_mapel || row.kode_mapel || '').trim()
export const nameOf = (row: Named) => (row.Mapel?.nama_mapel || row.nama_mapel || '').trim()
export const wordsOf = (row: Named) => words(codeOf(row), nameOf(row))

/**
 * Either the code or the name is enough. With `null` for the code, the name alone decides.
 */
export const matching = (code: RegExp | null, name: RegExp) => (subject: Words) =>
  !!code?.test(subject.code) || name.test(subject.name)

export const isNarrowDdpk = matching(/DDPK|DAS-/, /^ddpk|dasar[- ]dasar/)
export const isDdpk = (subject: Words) => isNarrowDdpk(subject) || subject.code.startsWith('DAS')
export const isNarrowPkl = matching(/PKL/, /prakt[ie]k kerja/)
export const isPkl = (subject: Words) => isNarrowPkl(subject) || subject.name.includes('pkl')
export const isNarrowPkk = matching(/PKK/, /proje(k|ct) kreatif/)
export const isPkk = (subject: Words) => isNarrowPkk(subject) || subject.name.includes('pkk')
export const isKk = matching(/^KK|KK[- ]/, /^kk|konsentrasi/)
/**
 * The exclusions matter because a code such as `PKK-1` also matches the `KK[- ]` of `isKk`.
 */
export const isPlainKk = (subject: Words) => isKk(subject) && !isPkk(subject) && !isPkl(subject)
export const isMpp = matching(/MPP|PILIHAN/, /^mpp|pilihan/)
export const isReligion = matching(null, /agama/)
export const isArts = matching(null, /seni|prakarya/)
export const isArtsLesson = matching(/^SENI/, /seni |prakarya/)
export const isRegional = matching(null, /sunda|jawa|bali|madura/)
export const isIpas = matching(/IPAS/, /ipas/)
/**
 * Accepts `INF` and `INF-1`, but not a longer word such as `INFO`.
 */
export const isInformatics = matching(/^INF(-|$)/, /informatika/)
