/** In the order in which a report card lists them, from A. */
const FOUR_GROUPS = [
  'Mata Pelajaran Umum',
  'Mata Pelajaran Kejuruan',
  'Mata Pelajaran Pilihan',
  'Muatan Lokal',
] as const
const TWO_GROUPS = ['Kelompok Umum', 'Kelompok Kejuruan'] as const

export type SubjectGroup = (typeof FOUR_GROUPS | typeof TWO_GROUPS)[number]

type Text = string | null | undefined

const local = /sunda|jawa|daerah/
const elective = /pilihan|koding|kecerdasan artifisial|kecerdasan buatan|robotika|(^|[^a-z])ai($|[^a-z])/
const vocational =
  /matematika|inggris|informatika|ipas|alam.*sosial|sosial.*alam|dasar|program keahlian|konsentrasi|kejuruan|pkk|kewirausahaan|pkl|praktik kerja|gtm|pdtm|dptm|gambar teknik|pemesinan|otomotif|pengelasan|elektronika/

/** The group text stored with a subject decides; where it says nothing known, the subject's name does. */
export function resolveSubjectGroup(
  useTwoGroups: boolean,
  kelompok: Text,
  mapelName: Text,
  vocationalKeywords = true,
): SubjectGroup {
  const group = (kelompok ?? '').trim().toLowerCase()
  const name = (mapelName ?? '').trim().toLowerCase()
  if (useTwoGroups) {
    if (/umum|nasional|^a[.\s:]/.test(group)) return 'Kelompok Umum'
    if (/kejuruan|pilihan|peminatan|^b[.\s:]/.test(group)) return 'Kelompok Kejuruan'
    if (/lokal|mulok/.test(group) || local.test(name)) return 'Kelompok Umum'
    return vocationalKeywords && (vocational.test(name) || elective.test(name)) ? 'Kelompok Kejuruan' : 'Kelompok Umum'
  }
  if (/lokal|mulok/.test(group)) return 'Muatan Lokal'
  if (/pilihan|peminatan/.test(group)) return 'Mata Pelajaran Pilihan'
  if (group.includes('kejuruan')) return 'Mata Pelajaran Kejuruan'
  if (/umum|nasional/.test(group)) return 'Mata Pelajaran Umum'
  if (local.test(name)) return 'Muatan Lokal'
  if (elective.test(name)) return 'Mata Pelajaran Pilihan'
  return vocationalKeywords && vocational.test(name) ? 'Mata Pelajaran Kejuruan' : 'Mata Pelajaran Umum'
}

/** The groups of this school's report cards. Papers, previews and the settings all ask here, so that they agree. */
export const RAPOR_GROUPS: readonly SubjectGroup[] = FOUR_GROUPS
export const raporGroupOf = (kelompok: Text, mapelName: Text, isVocational: boolean) =>
  resolveSubjectGroup(false, kelompok, mapelName, isVocational)

const religionIn = (name: string) =>
  /\b(islam|kristen|protestan|katolik|hindu|budd?ha|kh?onghucu)/i.exec(name)?.[0].toLowerCase()

/**
 * A class of several religions has a subject for each, and a student one of them: the others would be printed as not yet
 * graded. Some schools teach several subjects of one religion.
 */
export function withoutOtherReligions<Row extends { mapel_name: string }>(
  rows: Row[],
  isGraded: (row: Row) => boolean,
) {
  const isReligion = ({ mapel_name }: Row) => /\bagama\b/i.test(mapel_name)
  const own = rows.filter((row) => isReligion(row) && isGraded(row)).map(({ mapel_name }) => religionIn(mapel_name))
  const isOwn = ({ mapel_name }: Row) => !own.length || own.includes(religionIn(mapel_name))
  return rows.filter((row) => !isReligion(row) || isGraded(row) || isOwn(row))
}
