/*
 * Turns the facts about a member of staff into the coloured badges that describe him. Two tables
 * drive it: each row that holds in the first adds a badge, in the table's order, while the office
 * posts add one at most. Whoever matches nothing gets a single badge worded from his position or
 * kind of account, so the result is never empty.
 */
import {
  BookOpen,
  Briefcase,
  BriefcaseBusiness,
  Building2,
  Crown,
  FolderOpen,
  Handshake,
  HeartHandshake,
  Layers,
  RefreshCw,
  ScanLine,
  School,
  ShieldCheck,
  Store,
  Trophy,
  Users,
  Wrench,
  type LucideIcon,
} from 'lucide-react'

import { type Hue, tiles } from '@/navigation/rules'

import type { StaffFacts } from './facts'

export type RoleBadge = { label: string; icon?: LucideIcon; color: string }

/**
 * Any of these posts rules out the general cooperative badge in the table below.
 */
const cooperativeHeads = ['isKoperasiHead', 'isKoperasiFinance', 'isKoperasiSecretary', 'isKoperasiAuditor'] as const

/**
 * A function stands in for a flag's name where a badge depends on several facts; only the
 * truthiness of its result counts.
 */
type Row = [flag: keyof StaffFacts | ((is: StaffFacts) => unknown), label: string, hue: Hue, icon: LucideIcon]

/**
 * With `isKoperasi` and `isKoperasiFinance` somebody is "Bendahara Koperasi" alone; with
 * `isKoperasi` only, the function's row makes him "Pengelola Koperasi".
 */
const rows: Row[] = [
  ['isKepsek', 'Kepala Sekolah', 'emerald', Crown],
  ['isWaliKelas', 'Wali Kelas', 'blue', School],
  ['isPembimbingPkl', 'Pembimbing PKL', 'teal', Users],
  ['isFasilitatorP5', 'Fasilitator P5', 'indigo', Layers],
  ['isKoperasiHead', 'Ketua Koperasi', 'emerald', Store],
  ['isKoperasiFinance', 'Bendahara Koperasi', 'emerald', Store],
  ['isKoperasiSecretary', 'Sekretaris Koperasi', 'emerald', Store],
  ['isKoperasiAuditor', 'Pengawas Koperasi', 'emerald', Store],
  ['isKoperasiStore', 'Manajer Toko Koperasi', 'emerald', Store],
  [
    (is) => is.isKoperasi && !is.isKoperasiStore && !cooperativeHeads.some((post) => is[post]),
    'Pengelola Koperasi',
    'emerald',
    Store,
  ],
  ['isKurikulum', 'Tim Kurikulum', 'emerald', BookOpen],
  ['isKesiswaan', 'Tim Kesiswaan', 'rose', ShieldCheck],
  ['isSarpras', 'Pengelola Sarpras', 'teal', Building2],
  ['isHubin', 'Hubin / PKL', 'amber', Handshake],
  ['isKaprog', 'Ketua Program Keahlian', 'amber', Briefcase],
  ['isKabeng', 'Kepala Bengkel', 'teal', Wrench],
  ['isToolman', 'Toolman Lab', 'teal', Wrench],
  ['isPembinaEskul', 'Pembina Ekskul', 'indigo', Trophy],
  ['isBpbk', 'Guru BK', 'purple', HeartHandshake],
  ['isBkk', 'Pengelola BKK', 'cyan', BriefcaseBusiness],
  ['isGerbang', 'Petugas Gerbang', 'rose', ScanLine],
]

/**
 * The first that holds wins, so the general `isTU` must stay last, or it would hide a more exact
 * post held along with it.
 */
const officePosts: [flag: keyof StaffFacts, label: string][] = [
  ['isTUKepala', 'Kepala Tata Usaha'],
  ['isTUKepegawaian', 'TU Kepegawaian & Dapodik'],
  ['isTUPersuratan', 'TU Persuratan & Agenda'],
  ['isTUKeuangan', 'TU Keuangan & SPP'],
  ['isTUSarpras', 'TU Sarpras & KIB'],
  ['isTU', 'Staf Tata Usaha'],
]

/** What somebody is at the school, in words. `isSubstitute`: holds a lesson for somebody else today. */
export function roleBadgesOf(is: StaffFacts, isSubstitute = false): RoleBadge[] {
  // Keyed by the labels in `rows`: a label changed only there would silently lose its details.
  // Three projects read "Fasilitator P5 (3 Projek)"; one adds no number, and an unknown class
  // leaves no trailing space.
  const wording: Record<string, string> = {
    'Wali Kelas': `Wali Kelas ${is.waliKelasNama}`.trim(),
    'Fasilitator P5': is.fasilitatorP5Count > 1 ? `Fasilitator P5 (${is.fasilitatorP5Count} Projek)` : 'Fasilitator P5',
  }
  const badges: RoleBadge[] = rows
    .filter(([flag]) => (typeof flag === 'function' ? flag(is) : is[flag]))
    .map(([, label, hue, icon]) => ({ label: wording[label] ?? label, icon, color: tiles[hue] }))
  const office = officePosts.find(([flag]) => is[flag])
  if (office) badges.push({ label: office[1], icon: FolderOpen, color: tiles.indigo })
  if (is.isTuStaff && isSubstitute) badges.push({ label: 'Guru Pengganti KBM', icon: RefreshCw, color: tiles.purple })
  if (badges.length) return badges
  const usual = is.isTeacherAccount || is.teaches ? 'Guru Mata Pelajaran' : 'Tenaga Kependidikan'
  // An unknown position is an empty string, not null, hence `||` to reach the usual wording.
  return [{ label: is.positionLabel || usual, color: tiles.slate }]
}
