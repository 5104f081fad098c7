/*
 * Compares the hours placed in the timetable with the hours that are due. `auditJpAllocation`
 * makes one line per teacher, subject and class and adds totals; `targetsBy` and `classTargets`
 * turn those lines into targets per class or subject. These targets can then be given to the two
 * status functions, which count rows and leave the wording and colours to `loadStatus`. One
 * schedule row counts as one hour throughout.
 */
import { groupBy, groupsOf } from '@/core/groups'

import type { ScheduleRow } from './slots'

type Maybe<Value> = Value | null | undefined
type Grade = Maybe<number | string>

/** A teacher's subject in a class, with its weekly hours under one of three names. */
type AuditedAssignment = {
  guru_id?: Maybe<string>
  mapel_id?: Maybe<string>
  kelas_id?: Maybe<string>
  alokasi_jam?: Maybe<number>
  jp_per_minggu?: Maybe<number>
  total_jam?: Maybe<number>
  Guru?: Maybe<{ nama_guru: string; nip?: Maybe<string> }>
  Mapel?: Maybe<{ nama_mapel: string; kode_mapel?: Maybe<string>; tingkat?: Grade; jp_per_minggu?: Maybe<number> }>
  Kelas?: Maybe<{ nama_kelas: string; tingkat?: Grade; Jurusan?: Maybe<{ kode?: Maybe<string> }> }>
  Jurusan?: Maybe<{ nama?: string; kode?: Maybe<string>; singkatan?: Maybe<string> }>
  /** Who shares it. */
  UnitPengajaran?: Maybe<{ guru_id?: Maybe<string> }[]>
}

/** The most pressing first. */
const AUDIT_STATUSES = ['UNSCHEDULED', 'PARTIAL', 'OVERALLOCATED', 'COMPLETE'] as const

export type JpAuditItem = ReturnType<typeof auditLine>
export type JpAuditResult = ReturnType<typeof auditJpAllocation>
type Targets = Record<string, Maybe<number>>

/**
 * Assignments and schedule rows share this key, which is what lets them be matched. If one of the
 * ids is missing the result is an empty string, which is falsy and so doubles as the test for
 * incomplete assignments.
 */
const keyOf = ({ guru_id, mapel_id, kelas_id }: Omit<AuditedAssignment, 'UnitPengajaran'>) =>
  guru_id && mapel_id && kelas_id ? `${guru_id}_${mapel_id}_${kelas_id}` : ''

const grades: Record<string, number> = { X: 10, XI: 11, XII: 12 }

/**
 * Prefers a numeric grade from the class or the subject, then one read from the class name, so
 * "XII TKJ 1" without a grade gives 12. A grade that isn't numeric, such as "XI", is returned as
 * it stands only if the name yields nothing.
 */
function gradeOf({ Kelas, Mapel }: AuditedAssignment) {
  const raw = Kelas?.tingkat || Mapel?.tingkat || undefined
  const word = /\b(XII|XI|X|10|11|12)\b/i.exec(Kelas?.nama_kelas ?? '')?.[1]?.toUpperCase() ?? ''
  return Number(raw) || grades[word] || Number(word) || raw
}

function auditLine(assignment: AuditedAssignment, placedJp: number, targetJp: number) {
  const { Guru, Mapel, Kelas, Jurusan } = assignment
  // A last resort for the major: the second word of the class name, so "XII TKJ 1" gives "TKJ".
  const secondWord = Kelas?.nama_kelas.trim().split(/\s+/)[1]?.toUpperCase()
  // Zero hours are tested first, so that an empty assignment isn't reported as partial. With a
  // target of 2, 0 hours are UNSCHEDULED, 1 is PARTIAL, 2 are COMPLETE and 3 are OVERALLOCATED.
  const status: (typeof AUDIT_STATUSES)[number] = !placedJp
    ? 'UNSCHEDULED'
    : placedJp < targetJp
      ? 'PARTIAL'
      : placedJp > targetJp
        ? 'OVERALLOCATED'
        : 'COMPLETE'
  return {
    id: keyOf(assignment),
    guruId: assignment.guru_id!,
    guruNama: Guru?.nama_guru || 'Guru Pengampu',
    guruNip: Guru?.nip || undefined,
    mapelId: assignment.mapel_id!,
    mapelNama: Mapel?.nama_mapel || 'Mata Pelajaran',
    mapelKode: Mapel?.kode_mapel || undefined,
    kelasId: assignment.kelas_id!,
    kelasNama: Kelas?.nama_kelas || 'Kelas',
    tingkat: gradeOf(assignment),
    jurusanKode: Jurusan?.kode || Jurusan?.singkatan || Kelas?.Jurusan?.kode || secondWord,
    targetJp,
    placedJp,
    remainingJp: Math.max(0, targetJp - placedJp),
    status,
  }
}

const byName = new Intl.Collator('id').compare

/** Holds the placed hours against what each teacher is to teach in each class. */
export function auditJpAllocation(
  allGuruMapel: AuditedAssignment[],
  allJadwal: ScheduleRow[],
  targetJpMap: Targets = {},
  defaultTargetJp = 2,
) {
  // Grouped once, so that each assignment looks up its rows by key instead of scanning the whole
  // timetable.
  const placed = groupBy(allJadwal, keyOf)
  // Adds the hours of all who share the assignment. The set keeps the assigned teacher from
  // counting twice when the sharing list names him as well: with 2 hours by g and 1 by h, a list
  // of g and h gives 3, not 5.
  function placedOf(assignment: AuditedAssignment) {
    const teachers = new Set([assignment.guru_id, ...(assignment.UnitPengajaran ?? []).map(({ guru_id }) => guru_id)])
    return [...teachers].reduce((sum, guru_id) => sum + (placed.get(keyOf({ ...assignment, guru_id }))?.length ?? 0), 0)
  }
  // Assignments without a full key are dropped. Of several with the same key only the first is
  // used, so duplicates don't double the target.
  const items = groupsOf(allGuruMapel.filter(keyOf), keyOf)
    .map(([, [first]]) => {
      const { alokasi_jam, jp_per_minggu, total_jam, mapel_id, Mapel } = first!
      // The assignment's own figures come before the map, and the map before the subject's.
      // Because `||` is used, a 0 counts as not given and passes on to the next source.
      const target = alokasi_jam || jp_per_minggu || total_jam || targetJpMap[mapel_id!] || Mapel?.jp_per_minggu
      // Anything that isn't a number, or is zero, ends at the default, so a line doesn't get a
      // target of 0 unless the default is 0.
      return auditLine(first!, placedOf(first!), Number(target) || defaultTargetJp)
    })
    .sort(
      (a, b) =>
        AUDIT_STATUSES.indexOf(a.status) - AUDIT_STATUSES.indexOf(b.status) ||
        byName(a.guruNama, b.guruNama) ||
        byName(a.kelasNama, b.kelasNama),
    )
  const count = (status: JpAuditItem['status']) => items.filter((item) => item.status === status).length
  // The totals are compared as sums, so a surplus in one line makes up for a shortfall in another:
  // 3 and 0 hours placed against targets of 2 and 2 leave 1 hour and give 75 percent. The
  // percentage can pass 100.
  const overallPlacedJp = items.reduce((sum, item) => sum + item.placedJp, 0)
  const overallTargetJp = items.reduce((sum, item) => sum + item.targetJp, 0)
  return {
    totalAssignments: items.length,
    unscheduledCount: count('UNSCHEDULED'),
    partialCount: count('PARTIAL'),
    completeCount: count('COMPLETE'),
    overallocatedCount: count('OVERALLOCATED'),
    overallPlacedJp,
    overallTargetJp,
    overallRemainingJp: Math.max(0, overallTargetJp - overallPlacedJp),
    completionPercentage: overallTargetJp ? Math.round((overallPlacedJp * 100) / overallTargetJp) : 100,
    items,
  }
}

/**
 * With no lines the target is 0, which is reported as 100 percent and avoids a division by zero.
 */
export const EMPTY_JP_AUDIT = auditJpAllocation([], [])

/** The weekly hours that these lines add up to, for each class or each subject. */
export function targetsBy(items: JpAuditItem[], field: 'kelasId' | 'mapelId') {
  // Lines of 2 and 3 hours for the same class add up to 5. A class or subject without a line has
  // no entry, which the status functions read as "use the default".
  const targets: Record<string, number> = {}
  for (const item of items) targets[item[field]] = (targets[item[field]] ?? 0) + item.targetJp
  return targets
}

/** A class's weekly hours are also those of whoever is assigned to its major or the whole school. They have no line. */
export function classTargets(items: JpAuditItem[], rows: readonly ScheduleRow[]) {
  const targets = targetsBy(items, 'kelasId')
  // Rows whose pair of class and subject has a line are already in the target through that line;
  // counting them again would raise it twice.
  const listed = new Set(items.map(({ kelasId, mapelId }) => `${kelasId} ${mapelId}`))
  // Each unlisted row raises its class's target by one hour, so it adds to both sides of the
  // comparison. A class without any target is left out and keeps falling back to the default.
  for (const { kelas_id, mapel_id } of rows)
    if (targets[kelas_id] && !listed.has(`${kelas_id} ${mapel_id}`)) targets[kelas_id] += 1
  return targets
}

const loads = {
  OVER: { sign: '⚠️ ', dot: 'bg-danger', badge: 'bg-danger-soft text-danger-ink' },
  PAS: { sign: '✓ ', dot: 'bg-success', badge: 'bg-success-soft text-success-ink' },
  SISA: { sign: '', dot: 'bg-warning', badge: 'bg-warning-soft text-warning-ink' },
  KOSONG: { sign: '', dot: 'bg-neutral', badge: 'bg-neutral-soft text-neutral-ink' },
}

export type JpLoadStatus = ReturnType<typeof loadStatus>

function loadStatus(actual: number, wanted: Maybe<number>, usual: number) {
  // A missing, zero or negative target gives way to the usual one.
  const target = wanted && wanted > 0 ? wanted : usual
  // With a target of 2, 3 hours give OVER and the badge "⚠️ 3/2 JP", 2 give PAS, 1 gives SISA and
  // 0 gives KOSONG.
  const status: keyof typeof loads = actual > target ? 'OVER' : !actual ? 'KOSONG' : actual === target ? 'PAS' : 'SISA'
  const { sign, dot, badge } = loads[status]
  const rightBadge = `${sign}${actual}/${target} JP`
  return { actual, target, status, statusDotClass: dot, rightBadge, rightBadgeClass: badge }
}

export function getMapelJpStatus(
  mapelId: string,
  selectedGuruId: string,
  selectedKelasId: string,
  allJadwal: ScheduleRow[],
  targetJpMap: Targets = {},
  defaultTarget = 2,
) {
  // An empty class or teacher id lifts that filter, so with both empty the subject's hours are
  // counted across the whole list.
  const rows = allJadwal.filter(
    (row) =>
      row.mapel_id === mapelId &&
      (!selectedKelasId || row.kelas_id === selectedKelasId) &&
      (!selectedGuruId || row.guru_id === selectedGuruId),
  )
  return loadStatus(rows.length, targetJpMap[mapelId], defaultTarget)
}

export function getKelasJpStatus(
  kelasId: string,
  allJadwal: ScheduleRow[],
  targetClassJpMap: Targets = {},
  defaultTarget = 40,
) {
  const rows = allJadwal.filter((row) => row.kelas_id === kelasId)
  return loadStatus(rows.length, targetClassJpMap[kelasId], defaultTarget)
}
