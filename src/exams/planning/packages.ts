// Which bank suits which major, in a cell where each sits its own.
import { isNonAcademicActivity } from '@/exams/bank-duties/rules'

import type { Department, MatrixBankOption } from './options'

export const packageCategories = {
  MPP: 'MPP (Mata Pelajaran Pilihan)',
  DDPK: 'DDPK (Dasar-Dasar Program Keahlian)',
  KK: 'Konsentrasi Keahlian (KK)',
  Produktif: 'Mapel Produktif Kejuruan',
}
type Category = keyof typeof packageCategories

/**
 * The KK pattern also accepts a bare "keahlian", so a title such as "Dasar-Dasar Program Keahlian"
 * fits two patterns. None has the g flag, so test() keeps no position from one call to the next.
 */
const words = {
  MPP: /\b(mpp|pilihan)\b/i,
  DDPK: /\b(ddpk|dasar[- ]dasar|dasar\s+program)\b/i,
  KK: /\b(kk|keahlian)\b/i,
}

/**
 * The order decides, since the first match wins: the DDPK title above also fits KK and would end
 * there if KK were tried first.
 */
export const categoryOf = (title: string): Category =>
  (['MPP', 'DDPK', 'KK'] as const).find((category) => words[category].test(title)) ?? 'Produktif'

export const isExcludedFromPackages = ({ namaMapel }: MatrixBankOption) => isNonAcademicActivity(namaMapel)

const aliasGroups = [
  ['akl', 'ak', 'akuntansi'],
  ['tkj', 'tjkt', 'jaringan'],
  ['rpl', 'pplg', 'perangkat lunak'],
  ['tkr', 'tkro', 'kendaraan ringan'],
  ['tsm', 'tbsm', 'sepeda motor'],
  ['tp', 'tm', 'pemesinan'],
  ['kul', 'boga', 'kuliner'],
  ['pht', 'htl', 'perhotelan'],
  ['tav', 'audio video'],
  ['toi', 'otomasi'],
  ['dkv', 'komunikasi visual'],
  ['mplb', 'otkp', 'perkantoran'],
]

function baseScore(text: string, category: Category) {
  const hasAny = Object.values(words).some((pattern) => pattern.test(text))
  if (category === 'Produktif') return hasAny ? 100 : 50
  if (words[category].test(text)) return 150
  if (hasAny) return -500
  return category === 'KK' ? 40 : -200
}

/**
 * Blanks at both ends and in place of other signs let includes() compare whole words: " tp " is
 * found in "mpp-tp" but not in "http". Text must be in lower case, as capitals become blanks too.
 */
const tokensOf = (text: string) => ` ${text.replace(/[^a-z0-9]+/g, ' ')} `

/** Above 0, the option is recommended. */
export function scoreBankForJurusan(option: MatrixBankOption, department: Department, category: Category) {
  if (isExcludedFromPackages(option)) return -9999
  const text = [option.namaMapel, option.judul, option.kodeMapel, option.label].filter(Boolean).join(' ').toLowerCase()
  const base = baseScore(text, category)
  // Stops before the major is looked at, or a wrong category could be made up for: -200 + 80 + 60
  // + 70 + 60 + 15 is 85, which would count as recommended.
  if (base <= 0) return base
  const [code, name] = [department.kode.toLowerCase(), department.nama.trim().toLowerCase()]
  const aliases = aliasGroups.find((group) => group.includes(code)) ?? [code].filter(Boolean)
  const majors = option.jurusan
    .toLowerCase()
    .split(/[,\s/|]+/)
    .filter(Boolean)
  let points = majors.includes(code) ? 80 : aliases.some((alias) => majors.includes(alias)) ? 70 : 0
  if (option.label.toLowerCase().replace(/\[\s+/g, '[').replace(/\s+\]/g, ']').includes(`[${code}]`)) points += 60
  if (aliases.some((alias) => tokensOf(text).includes(tokensOf(alias)))) points += 70
  if (name.length >= 4 && text.includes(name)) points += 60
  // Without a sign of the major the result is 0, however good the base. A KK paper with questions
  // that lists TKJ and has it in its text gets 150 + 80 + 70 + 15 = 315.
  return points && base + points + (option.soalCount ? 15 : 0)
}

export const autoMatchPackage = (
  options: MatrixBankOption[],
  departments: Department[],
  category: Category,
): Record<string, string> =>
  Object.fromEntries(
    departments.flatMap((department) => {
      // The sort is stable, so among equal scores the option listed first wins. It works on the
      // array map() has made, which leaves the caller's order alone.
      const [best] = options
        .map((option) => ({ id: option.id, score: scoreBankForJurusan(option, department, category) }))
        .sort((a, b) => b.score - a.score)
      return best && best.score > 0 ? [[department.id, best.id]] : []
    }),
  )
