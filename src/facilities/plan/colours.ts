/*
 * Settles which colours a plan's box is drawn in, for the light screen, the dark theme and paper.
 * The grade tables hold the print colours, and the screen styles are derived from them, so a
 * changed print colour shows up in both. For each box, coloursOf asks gradeOf and kindOf where the
 * box belongs, picks a table by medium, and lets colours stored on the box override the result.
 * Given an opacity, it takes translucent fills from getDenahNodeFill and translucent instead of
 * the solid ones.
 */
import { detectDenahNodeTingkat } from '@/facilities/rules'

import type { DenahNode, RoomKind } from './records'

/** The colours of each grade on paper. */
export const DENAH_TINGKAT_PRINT_COLORS: Record<
  number,
  Record<'bg' | 'border' | 'text' | 'subtext' | 'badge' | 'badgeText', string>
> = {
  10: { bg: '#f0f9ff', border: '#0284c7', text: '#0c4a6e', subtext: '#0369a1', badge: '#e0f2fe', badgeText: '#0369a1' },
  11: { bg: '#ecfdf5', border: '#059669', text: '#064e3b', subtext: '#047857', badge: '#d1fae5', badgeText: '#047857' },
  12: { bg: '#fffbeb', border: '#d97706', text: '#78350f', subtext: '#b45309', badge: '#fef3c7', badgeText: '#b45309' },
  13: { bg: '#faf5ff', border: '#9333ea', text: '#581c87', subtext: '#7e22ce', badge: '#f3e8ff', badgeText: '#7e22ce' },
}

/**
 * Grades outside the three named ones fall back to their digits, so 11 gives "XI" but 13 gives
 * "13".
 */
export const gradeName = (tingkat: number) => ({ 10: 'X', 11: 'XI', 12: 'XII' })[tingkat] ?? String(tingkat)

/**
 * The grade must have a row in the print table: the lookup is asserted, and destructuring a
 * missing row would throw while the module loads.
 */
const onScreen = (tingkat: number, badge: 'sky' | 'emerald' | 'amber' | 'purple', rgbaColor: string) => {
  // On screen a box is filled with the print badge colour, which is stronger than the paper fill:
  // grade 10 gets #e0f2fe here and #f0f9ff on paper.
  const { badge: bg, border, text, subtext } = DENAH_TINGKAT_PRINT_COLORS[tingkat]!
  const glow = `0 1px 4px rgba(${rgbaColor}, 0.35)`
  return { bg, border, glow, text, subtext, badge, badgeLabel: `Tk. ${gradeName(tingkat)}`, rgbaColor }
}

/**
 * Built once at load, so the print table has to stand above it. It has the same grades as that
 * table, because coloursOf looks up the same number in either one.
 */
export const DENAH_TINGKAT_STYLES: Record<number, ReturnType<typeof onScreen>> = {
  10: onScreen(10, 'sky', '14, 165, 233'),
  11: onScreen(11, 'emerald', '16, 185, 129'),
  12: onScreen(12, 'amber', '245, 158, 11'),
  13: onScreen(13, 'purple', '168, 85, 247'),
}

/**
 * As a Record over RoomKind, this makes the type checker demand an entry for a newly added kind in
 * the light and the dark table alike.
 */
type KindColours = Record<RoomKind, { bg: string; border: string; text: string }>

export const DENAH_KATEGORI_PRINT_COLORS: KindColours = {
  RUANG_UJIAN: { bg: '#ffffff', border: '#4338ca', text: '#1e1b4b' },
  LAB: { bg: '#ecfeff', border: '#0891b2', text: '#164e63' },
  TOILET: { bg: '#fff1f2', border: '#e11d48', text: '#881337' },
  KANTOR: { bg: '#faf5ff', border: '#7e22ce', text: '#581c87' },
  PERPUSTAKAAN: { bg: '#fffbeb', border: '#b45309', text: '#78350f' },
  LAPANGAN: { bg: '#ecfdf5', border: '#047857', text: '#064e3b' },
  KORIDOR: { bg: '#f8fafc', border: '#64748b', text: '#334155' },
  LAINNYA: { bg: '#ffffff', border: '#475569', text: '#0f172a' },
}

/** The printed colours serve the screen as well. */
export const DENAH_KATEGORI_STYLES = DENAH_KATEGORI_PRINT_COLORS

type Look = KindColours[RoomKind]
/**
 * These looks are shared between grades and kinds in the dark theme: amber, for instance, serves
 * both grade 12 and PERPUSTAKAAN, so changing one here changes both.
 */
const [sky, emerald, amber, purple]: [Look, Look, Look, Look] = [
  { bg: '#082f49', border: '#38bdf8', text: '#e0f2fe' },
  { bg: '#022c22', border: '#34d399', text: '#d1fae5' },
  { bg: '#451a03', border: '#fbbf24', text: '#fef3c7' },
  { bg: '#3b0764', border: '#c084fc', text: '#f3e8ff' },
]

/** The same families in the dark theme. */
const darkGrades: Record<number, Look> = { 10: sky, 11: emerald, 12: amber, 13: purple }
const darkKinds: KindColours = {
  RUANG_UJIAN: { bg: '#1e1b4b', border: '#818cf8', text: '#e0e7ff' },
  LAB: { bg: '#083344', border: '#22d3ee', text: '#cffafe' },
  TOILET: { bg: '#4c0519', border: '#fb7185', text: '#ffe4e6' },
  KANTOR: purple,
  PERPUSTAKAAN: amber,
  LAPANGAN: emerald,
  KORIDOR: { bg: '#1e293b', border: '#94a3b8', text: '#cbd5e1' },
  LAINNYA: { bg: '#0f172a', border: '#94a3b8', text: '#f1f5f9' },
}

/**
 * Turns a label-to-colour map into a list of choices, in the order in which the entries are
 * written.
 */
const palette = (colours: Record<string, string>) => Object.entries(colours).map(([label, value]) => ({ label, value }))

export const DENAH_FILL_PALETTE = palette({
  'Putih Bersih': '#ffffff',
  'Gelap Kontras': '#0f172a',
  Biru: '#1d4ed8',
  Emerald: '#047857',
  Amber: '#b45309',
  Merah: '#b91c1c',
  Ungu: '#6d28d9',
})
export const DENAH_BORDER_PALETTE = palette({
  Putih: '#ffffff',
  'Kuning Terang': '#facc15',
  Cyan: '#22d3ee',
  'Hijau Terang': '#34d399',
  'Merah Terang': '#f87171',
  Hitam: '#0f172a',
})
export const DENAH_TEXT_PALETTE = palette({
  Putih: '#ffffff',
  'Hitam / Slate': '#0f172a',
  Kuning: '#fef08a',
  'Cyan Muda': '#a5f3fc',
})

/**
 * Kinds missing here get no tint of their own: getDenahNodeFill gives KORIDOR a grey and the
 * others a neutral white or dark fill.
 */
const kindTints: Record<string, string> = {
  LAB: '6, 182, 212',
  TOILET: '244, 63, 94',
  KANTOR: '168, 85, 247',
  LAPANGAN: '16, 185, 129',
}

/**
 * Rounding to three decimals keeps floating-point tails out of the CSS text, and Number drops
 * trailing zeros, so 0.5 stays 0.5.
 */
const rgba = (colour: string, alpha: number) => `rgba(${colour}, ${Number(alpha.toFixed(3))})`

/** The fill of a box through which the map is seen. */
export function getDenahNodeFill(tingkat: number | null, isDark = false, alpha = 0.28, kind = '') {
  // A grade wins over a kind. Null becomes 0, which no grade uses, so a box without a grade falls
  // through to its kind.
  const tint = DENAH_TINGKAT_STYLES[tingkat ?? 0]?.rgbaColor ?? kindTints[kind]
  if (tint) return rgba(tint, alpha)
  if (kind === 'KORIDOR') return rgba('100, 116, 139', 0.7 * alpha)
  // The neutral fill is denser than the tints and has a floor, so that it stays visible at low
  // opacity. At the default 0.28, white would be 0.42 and is raised to 0.45, while the dark fill
  // gets 0.336.
  return isDark ? rgba('15, 23, 42', Math.max(0.3, 1.2 * alpha)) : rgba('255, 255, 255', Math.max(0.45, 1.5 * alpha))
}

/** From this opacity on a box counts as solid. */
export const SOLID = 0.95

/** Only a colour written as `#rgb` or `#rrggbb` can be made translucent. */
export function translucent(colour: string, alpha: number) {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(colour)?.[1]
  // Named colours, rgb() texts and the like come back as they were written, and so does a hex
  // colour once the opacity counts as solid.
  if (!digits || alpha >= SOLID) return colour
  // The short form is doubled digit by digit before it is cut into pairs: #0af becomes 00aaff,
  // which gives 0, 170, 255.
  const pairs = (digits.length === 3 ? digits.replace(/./g, '$&$&') : digits).match(/../g)!
  return rgba(pairs.map((pair) => Number.parseInt(pair, 16)).join(', '), alpha)
}

/**
 * Object.hasOwn accepts only kinds that are listed in the table itself; an inherited name such as
 * "constructor" would pass a plain `in` test. Whatever is not listed counts as LAINNYA.
 */
export const kindOf = ({ kategori_ruang: kind = '' }: Pick<DenahNode, 'kategori_ruang'>) =>
  (Object.hasOwn(DENAH_KATEGORI_STYLES, kind) ? kind : 'LAINNYA') as RoomKind

/** Only exam rooms wear a grade: "LAB 10" is none of the tenth's. */
export const gradeOf = (node: DenahNode) =>
  (node.kategori_ruang || 'RUANG_UJIAN') === 'RUANG_UJIAN' ? detectDenahNodeTingkat(node) : null

/**
 * A box's own colours, else its grade's, else its kind's. With an `alpha` the fill is translucent, and as light as
 * the map or scan behind it.
 */
export function coloursOf(node: DenahNode, medium: 'screen' | 'dark' | 'paper', alpha?: number) {
  const { warna_bg, warna_border, warna_teks } = node
  const tingkat = gradeOf(node)
  // The dark looks apply only if the box has neither its own fill nor its own text colour, since
  // one of them beside a dark default could be unreadable. A border of its own is kept. An
  // opacity, even 0, leads to the light colours below.
  if (medium === 'dark' && alpha === undefined && !warna_bg && !warna_teks) {
    const { bg, border, text } = darkGrades[tingkat ?? 0] ?? darkKinds[kindOf(node)]
    return { fill: bg, border: warna_border || border, text, subtext: text }
  }
  const kind = DENAH_KATEGORI_STYLES[kindOf(node)]
  const grade = (medium === 'paper' ? DENAH_TINGKAT_PRINT_COLORS : DENAH_TINGKAT_STYLES)[tingkat ?? 0]
  // Kinds have no subtext colour, so one is supplied: the text colour on paper, a slate on screen.
  const usual = grade ?? { ...kind, subtext: medium === 'paper' ? kind.text : '#334155' }
  // The dark flag stays false whatever the medium, because a translucent box has to be as light as
  // the map or scan behind it.
  const usualFill = alpha === undefined ? usual.bg : getDenahNodeFill(tingkat, false, alpha, kindOf(node))
  // Without an opacity, 1 is passed on, which counts as solid, so the box's own fill is returned
  // exactly as stored. Its own text colour replaces the subtext too.
  return {
    fill: warna_bg ? translucent(warna_bg, alpha ?? 1) : usualFill,
    border: warna_border || usual.border,
    text: warna_teks || usual.text,
    subtext: warna_teks || usual.subtext,
  }
}

/** The grade by which a box is listed, also one that has no colour, as in a junior school. */
export const tingkatOf = (node: DenahNode) => (Number.isInteger(node.tingkat) ? node.tingkat! : gradeOf(node))
