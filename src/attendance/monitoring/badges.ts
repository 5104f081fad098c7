/*
 * Turns status codes into badge descriptions: labels of several lengths, class names and a variant
 * for the UI kit. One lookup covers a teacher's status in a lesson, the other how far the lesson
 * itself is. Both search a table built once at load and return its shared `info` objects, so
 * callers must not alter them. Both have a fallback, so even null or an unknown code gives a
 * badge.
 */
import type { KbmSessionView } from '@/attendance/lesson/rules'

const hues = {
  emerald: { badge: 'bg-emerald-soft text-emerald-ink', dot: 'bg-emerald-solid' },
  amber: { badge: 'bg-amber-soft text-amber-ink', dot: 'bg-amber-solid' },
  blue: { badge: 'bg-blue-soft text-blue-ink', dot: 'bg-blue-solid' },
  orange: { badge: 'bg-orange-soft text-orange-ink', dot: 'bg-orange-solid' },
  purple: { badge: 'bg-purple-soft text-purple-ink', dot: 'bg-purple-solid' },
  indigo: { badge: 'bg-indigo-soft text-indigo-ink', dot: 'bg-indigo-solid' },
  violet: { badge: 'bg-violet-soft text-violet-ink', dot: 'bg-violet-solid' },
  rose: { badge: 'bg-rose-soft text-rose-ink', dot: 'bg-rose-solid' },
  slate: { badge: 'bg-slate-soft text-slate-ink', dot: 'bg-slate-solid' },
}

type Colour = 'success' | 'warning' | 'info' | 'orange' | 'purple' | 'error' | 'slate' | 'secondary'
/**
 * Colours that `badge` translates for `badgePropsVariant`; one not listed is passed on unchanged.
 * So 'orange' becomes 'warning', while 'error' stays 'error'.
 */
const kitColours = { orange: 'warning', purple: 'secondary', slate: 'secondary' } as const

/** `codes`: the first is the canonical one. `beats`: what of the badge moves, to be seen from afar. */
const badge = (
  codes: string,
  label: string,
  shortLabel: string,
  titleCaseLabel: string,
  colorVariant: Colour,
  hue: keyof typeof hues,
  beats: { badge?: true; dot?: true } = {},
) => {
  // The result starts with a space because it is appended directly to other class names.
  const pulse = (isOn?: true) => (isOn ? ' animate-pulse' : '')
  // `codes` serves the lookup, and its first entry becomes `key`, by which `rules.ts` groups
  // teachers. `DISPEN`, for example, finds the badge whose key is `PENUGASAN`.
  return {
    codes: codes.split(' '),
    info: {
      key: codes.split(' ')[0]!,
      label,
      shortLabel,
      titleCaseLabel,
      colorVariant,
      badgeClass: hues[hue].badge + pulse(beats.badge),
      dotClass: hues[hue].dot + pulse(beats.dot),
      badgePropsVariant: kitColours[colorVariant as keyof typeof kitColours] ?? colorVariant,
    },
  }
}

export type KbmBadgeInfo = ReturnType<typeof badge>['info']

/** A teacher's status in one lesson. */
const teacherStatuses = [
  badge('HADIR TEPAT_WAKTU', 'GURU HADIR', 'HADIR', 'Guru Hadir', 'success', 'emerald'),
  badge('TERLAMBAT', 'GURU TERLAMBAT', 'TERLAMBAT', 'Guru Telat', 'warning', 'amber'),
  badge('IZIN', 'GURU IZIN', 'IZIN', 'Guru Izin', 'info', 'blue'),
  badge('SAKIT', 'GURU SAKIT', 'SAKIT', 'Guru Sakit', 'orange', 'orange'),
  badge(
    'PENDING_IZIN MENUNGGU_VERIFIKASI',
    'MENUNGGU VERIFIKASI IZIN',
    'IZIN PENDING',
    'Izin Pending',
    'warning',
    'amber',
    { badge: true },
  ),
  badge('DINAS_LUAR', 'DINAS LUAR', 'DINAS LUAR', 'Dinas Luar', 'purple', 'purple'),
  badge('PENUGASAN DISPEN', 'PENUGASAN', 'PENUGASAN', 'Penugasan', 'purple', 'indigo'),
  badge('INVAL DIGANTIKAN', 'GURU INVAL', 'INVAL', 'Guru Inval', 'purple', 'violet'),
  badge('ALPA', 'GURU ALPA', 'ALPA', 'Guru Alpa', 'error', 'rose'),
  badge('BELUM_MULAI', 'BELUM MULAI', 'BELUM MULAI', 'Belum Mulai', 'slate', 'slate'),
  badge('BELUM_MASUK BELUM_TAP BELUM_HADIR', 'BELUM MASUK KELAS', 'BELUM MASUK', 'Belum Masuk', 'warning', 'amber', {
    dot: true,
  }),
]
/**
 * Stands in for codes that no entry has. Its key is `BELUM_TAP`, whereas that same code found in
 * the table gives the key `BELUM_MASUK`, so the grouping in `rules.ts` needs both keys.
 */
const unknown = badge('BELUM_TAP', 'BELUM MASUK', 'BELUM MASUK', 'Belum Masuk', 'warning', 'amber', { dot: true })

export function getTeacherKbmStatusBadge(code?: string | null): KbmBadgeInfo {
  // Evens out case and spacing: ' tepat waktu ' becomes `TEPAT_WAKTU` and finds the `HADIR` entry.
  // Null becomes an empty word, which matches no code.
  const word = (code ?? '').trim().toUpperCase().replace(/\s+/g, '_')
  return (teacherStatuses.find(({ codes }) => codes.includes(word)) ?? unknown).info
}

type State = 'isLive' | 'isReadyToOpen' | 'isFinished' | 'isOverdue' | 'isUpcoming'
type Flags = Partial<Record<State, boolean>>
/**
 * A lesson may carry its flags directly or inside `status`, which in other rows is a plain word.
 * Overdue has a second spelling at the top level.
 */
type Row = Flags & { is_overdue?: boolean; status?: Flags | string | null }

/** In this order: a lesson that is open and over is still open. */
const states: [flag: State, words: string[], status: string | undefined, info: KbmBadgeInfo][] = [
  [
    'isLive',
    ['BERLANGSUNG', 'LIVE'],
    'BERLANGSUNG',
    badge('LIVE', 'BERLANGSUNG', 'LIVE', 'Berlangsung', 'success', 'emerald', { badge: true, dot: true }).info,
  ],
  [
    'isReadyToOpen',
    ['SIAP_DIMULAI', 'READY_TO_OPEN', 'READY_UNOPENED'],
    undefined,
    badge('READY_TO_OPEN', 'SIAP DIMULAI', 'SIAP', 'Siap Dimulai', 'warning', 'amber', { dot: true }).info,
  ],
  [
    'isFinished',
    ['SELESAI', 'FINISHED', 'DONE'],
    'SELESAI',
    badge('FINISHED', 'SELESAI', 'DONE', 'Selesai', 'secondary', 'slate').info,
  ],
  [
    'isOverdue',
    ['TERLEWAT', 'OVERDUE', 'MISSED'],
    'Terlewat',
    badge('OVERDUE', 'TERLEWAT', 'TERLEWAT', 'Terlewat', 'error', 'rose').info,
  ],
]
/**
 * The answer when no state in the table holds, so `isUpcoming` itself is not tested.
 */
const upcoming = badge('UPCOMING', 'MENDATANG', 'SOON', 'Mendatang', 'info', 'indigo').info

/** How far a lesson is. Takes a word, a lesson as cards read it, or one with flags as it arrives. */
export function getKbmSessionStatusBadge(of: string | Row | KbmSessionView | null | undefined): KbmBadgeInfo {
  // A bare word must be spelled exactly as in the table, capitals included; another word gives
  // `upcoming`.
  if (typeof of === 'string') return states.find(([, words]) => words.includes(of))?.[3] ?? upcoming
  const row = (of ?? {}) as Row
  // `typeof null` is 'object' as well, so `nested` can be null and is read with `?.` below.
  const nested = typeof row.status === 'object' ? row.status : undefined
  // The first value that is neither null nor undefined decides, so an explicit false outranks the
  // status word: `{ isFinished: false, status: 'SELESAI' }` is not finished, while `{ status:
  // 'SELESAI' }` is. Ready to open has no status word and depends on its flag.
  const holds = ([flag, , status]: (typeof states)[number]) =>
    row[flag] ??
    nested?.[flag] ??
    (flag === 'isOverdue' ? row.is_overdue : undefined) ??
    (!!status && row.status === status)
  return states.find(holds)?.[3] ?? upcoming
}
