import { schoolYearOfMonth } from '@/academic/periods/rules'
import { formatTenantDateTime } from '@/core/dates'
import { addDays } from '@/core/days'
import { groupBy, groupsOf } from '@/core/groups'
import { dayOf } from '@/core/records'
import { getTenantToday, toTenantDateTimeString } from '@/core/time'
import { percentDone } from '@/internship/grading/rules'
import { type Penempatan, type PklVisit, classNameOf, getPenempatanStatusInfo } from '@/internship/placements/rules'
import { newestFirst } from '@/internship/rules'

export * from './printRows'
export * from './stages'

export type StageId = 'PENGANTARAN' | 'MONITORING' | 'PENJEMPUTAN' | 'INSIDENTAL'

/** What a placement has had so far. */
export type Cycle = Record<'hasPengantaran' | 'hasMonitoring' | 'hasPenjemputan' | 'isReadyForPenjemputan', boolean>

/** Of older visits without a stage, the first was the delivery. */
export const stageOf = ({ tahap }: PklVisit, place: number) => tahap || (place ? 'MONITORING' : 'PENGANTARAN')

/** A group has had a stage when each of its interns has. `day` is that of the next visit, which may be entered late. */
export function cycleOf(
  placements: Pick<Penempatan, 'kunjungan_json' | 'tanggal_selesai'>[],
  day = getTenantToday(),
): Cycle {
  const all = (test: (row: (typeof placements)[number]) => boolean) => placements.length > 0 && placements.every(test)
  const had = (stage: StageId) => all(({ kunjungan_json }) => kunjungan_json.map(stageOf).includes(stage))
  const isOver = all(({ tanggal_selesai }) => !!tanggal_selesai && dayOf(tanggal_selesai) <= day)
  return {
    hasPengantaran: had('PENGANTARAN'),
    hasMonitoring: had('MONITORING'),
    hasPenjemputan: had('PENJEMPUTAN'),
    isReadyForPenjemputan: isOver && had('MONITORING'),
  }
}

/** Why a stage cannot be chosen: it is done ("Selesai: …") or locked ("Terkunci: …"). */
export function stageBar(stage: StageId, cycle: Cycle) {
  const { hasPengantaran, hasMonitoring, hasPenjemputan, isReadyForPenjemputan } = cycle
  if (!hasPengantaran) {
    return stage === 'PENGANTARAN'
      ? undefined
      : 'Terkunci: Wajib selesaikan tahap Pengantaran & Penyerahan terlebih dahulu'
  }
  if (stage === 'PENGANTARAN') return 'Selesai: Pengantaran & serah terima siswa sudah terlaksana'
  if (hasPenjemputan && stage === 'PENJEMPUTAN') return 'Selesai: Penjemputan & penarikan siswa sudah terlaksana'
  if (hasPenjemputan && stage === 'MONITORING') return 'Selesai: Masa PKL telah selesai dan siswa sudah ditarik'
  if (!hasMonitoring && stage === 'PENJEMPUTAN')
    return 'Terkunci: Wajib lakukan minimal 1x Monitoring berkala sebelum penjemputan'
  if (isReadyForPenjemputan && stage === 'MONITORING')
    return 'Selesai: Tahap monitoring berkala sudah terlaksana. Saatnya penjemputan'
  return undefined
}

export const nextStage = (cycle: Cycle): StageId =>
  (['PENGANTARAN', 'MONITORING', 'PENJEMPUTAN'] as const).find((stage) => !stageBar(stage, cycle)) ?? 'INSIDENTAL'

/** Whose period has ended, and who has not been fetched yet. */
export const awaitsPickUp = (placement: Penempatan) =>
  getPenempatanStatusInfo(placement).isOverdue && !cycleOf([placement]).hasPenjemputan

/** For a joint visit: nobody is handed over or picked up twice. */
export function jointCycleOf(placements: Parameters<typeof cycleOf>[0], day?: string) {
  const cycle = cycleOf(placements, day)
  const each = placements.map((placement) => cycleOf([placement]))
  return {
    cycle: { ...cycle, hasPenjemputan: each.some(({ hasPenjemputan }) => hasPenjemputan) },
    /** Some of them still await their delivery, and need a visit of their own first. */
    isMixed: !cycle.hasPengantaran && each.some(({ hasPengantaran }) => hasPengantaran),
  }
}

/** Who is still to be visited. The next batch, planned at the same partner, is nobody's to meet until it leaves within days. */
function internsWaiting(interns: KunjunganTarget[]) {
  const soon = addDays(getTenantToday(), 7)
  const waiting = interns.filter(({ rawPkl }) => rawPkl.status === 'AKTIF' && !cycleOf([rawPkl]).hasPenjemputan)
  const there = waiting.filter(({ rawPkl }) => dayOf(rawPkl.tanggal_mulai) <= soon)
  return there.length ? there : waiting
}

/** Those who await the same stage; of several such groups, the largest. Who was picked up awaits none. */
export function atSameStage(interns: KunjunganTarget[]) {
  const waiting = internsWaiting(interns)
  const atWork = waiting.length ? waiting : interns.filter(({ rawPkl }) => rawPkl.status === 'AKTIF')
  const groups = groupsOf(atWork, ({ rawPkl }) => nextStage(cycleOf([rawPkl])))
  return groups.sort(([, one], [, other]) => other.length - one.length)[0]?.[1] ?? []
}

/** A visit as its form holds it. The date is by the school's clock; empty means now. */
export type VisitDraft = { tahap: StageId; jurnal_verified: boolean } & Record<
  'tanggal' | 'catatan' | 'catatan_dudi' | 'foto_url' | 'latitude' | 'longitude',
  string
>

export const toVisitBody = ({ tanggal, catatan_dudi, foto_url, latitude, longitude, ...draft }: VisitDraft) => ({
  ...draft,
  tanggal: new Date(tanggal ? toTenantDateTimeString(tanggal) : Date.now()).toISOString(),
  ...(catatan_dudi && { catatan_dudi }),
  ...(foto_url && { foto_url }),
  ...(latitude && { latitude: Number.parseFloat(latitude) }),
  ...(longitude && { longitude: Number.parseFloat(longitude) }),
})

export function visitRefusal({ catatan, foto_url }: VisitDraft, requirePhoto: boolean) {
  if (!catatan.trim()) return 'Catatan guru wajib diisi!'
  return requirePhoto && !foto_url ? 'Foto dokumentasi wajib diunggah (Kebijakan Hubin)!' : undefined
}

/** What the server calls a visit: its id, or its place in the list. */
export const visitKey = ({ id }: PklVisit, place: number) => String(id ?? place)

/** The same for the interns of one partner who were visited together. */
export const occasionOf = ({ tanggal, tahap }: PklVisit, place: number) =>
  `${tanggal?.slice(0, 16) || `visit-${place}`}_${tahap || 'MONITORING'}`

export type KunjunganTarget = ReturnType<typeof targetOf>
export type KunjunganVisitRow = ReturnType<typeof visitRowsOf>[number]
export type KunjunganTargetGroup = ReturnType<typeof groupOf>
export type KunjunganStats = ReturnType<typeof deriveKunjunganTargets>['stats']

const internIn = (row: Penempatan) => ({
  penempatan_id: row.id,
  siswa_id: row.Siswa?.id || row.siswa_id,
  nama_siswa: row.Siswa?.nama_siswa || 'Siswa Magang',
  nis: row.Siswa?.nis || '-',
  foto_siswa: row.Siswa?.foto,
  kelas: classNameOf(row) || '-',
  pembimbing_nama: row.Pembimbing?.nama_guru,
  alamat_mitra: row.Mitra?.alamat,
})

const degrees = (value: PklVisit['latitude']) => (value === null || value === undefined ? undefined : Number(value))

export const visitRowsOf = (row: Penempatan) =>
  row.kunjungan_json.map((visit, place) => ({
    ...visit,
    ...internIn(row),
    id: String(visit.id ?? `visit-${row.id}-${place}`),
    rawKunjunganId: visitKey(visit, place),
    mitra_id: row.Mitra?.id || row.mitra_id,
    nama_mitra: row.Mitra?.nama || 'Mitra DU/DI',
    catatan: visit.catatan ?? '',
    latitude: degrees(visit.latitude),
    longitude: degrees(visit.longitude),
  }))

export const targetOf = (row: Penempatan) => ({
  ...internIn(row),
  mitra_id: row.mitra_id || 'unassigned',
  nama_mitra: row.Mitra?.nama || 'Mitra DU/DI Belum Ditentukan',
  visitsCount: row.kunjungan_json.length,
  lastVisitDate: row.kunjungan_json.at(-1)?.tanggal,
  lastVisitNote: row.kunjungan_json.at(-1)?.catatan,
  rawPkl: row,
})

/** The visits between delivery and pick-up. A joint one counts once. */
function countMonitorings(placements: Penempatan[]) {
  const between = placements.flatMap(({ kunjungan_json }) =>
    kunjungan_json.flatMap((visit, place) =>
      ['PENGANTARAN', 'PENJEMPUTAN'].includes(stageOf(visit, place)) ? [] : occasionOf(visit, place),
    ),
  )
  return new Set(between).size
}

function groupOf(siswaList: KunjunganTarget[]) {
  const { mitra_id, nama_mitra, alamat_mitra } = siswaList[0]!
  const hasUnvisited = siswaList.some(({ visitsCount }) => !visitsCount)
  return {
    mitra_id,
    nama_mitra,
    alamat_mitra,
    siswaList,
    totalVisits: siswaList.reduce((sum, { visitsCount }) => sum + visitsCount, 0),
    monitoringCount: countMonitorings(siswaList.map(({ rawPkl }) => rawPkl)),
    lastVisitDate: siswaList.map(({ lastVisitDate }) => lastVisitDate ?? '').sort(newestFirst)[0],
    isAllVisited: !hasUnvisited,
    hasUnvisited,
  }
}

const schoolDay = ({ tanggal }: PklVisit) => tanggal && formatTenantDateTime(tanggal)

const ownVisit = ({ rawPkl }: KunjunganTarget, stage: string, visit: PklVisit) =>
  rawPkl.kunjungan_json.find((own, place) => stageOf(own, place) === stage && schoolDay(own) === schoolDay(visit))

/** Whose log has a visit of that stage and day: the others were not there. */
export const internsMet = (interns: KunjunganTarget[], stage: string, visit: PklVisit) =>
  interns.filter((intern) => ownVisit(intern, stage, visit))

/** Who is still to be met at a partner, unless all are through: an earlier wave is not. */
export function internsToMeet(interns: KunjunganTarget[]) {
  const waiting = internsWaiting(interns)
  return waiting.length ? waiting : interns
}

/** Whose year signs a placement's papers: one that goes on over the summer has those of the new one. */
export function signingYearOf({ tahun_pelajaran_id, tanggal_selesai }: Penempatan) {
  const end = dayOf(tanggal_selesai)
  return end ? schoolYearOfMonth([end, getTenantToday()].sort()[0]!) : tahun_pelajaran_id
}

/** What was noted of the interns who were met together. What is not said of all bears its interns' names. */
export function jointNote(notes: { nama_siswa: string; catatan?: string | null }[]) {
  const lines = notes.flatMap(({ nama_siswa, catatan }) =>
    [...new Set(catatan?.split('\n'))].filter((line) => line.trim()).map((line) => ({ nama_siswa, line })),
  )
  return groupsOf(lines, ({ line }) => line)
    .sort(([, one], [, other]) => Number(other.length === notes.length) - Number(one.length === notes.length))
    .map(([line, said]) =>
      said.length === notes.length ? line : `${line} (${said.map(({ nama_siswa }) => nama_siswa).join(', ')})`,
    )
    .join('\n')
}

/** What the teacher noted at a visit, or with `catatan_dudi` the partner. */
export const noteOfSession = (
  met: KunjunganTarget[],
  stage: string,
  visit: PklVisit,
  whose: 'catatan' | 'catatan_dudi' = 'catatan',
) => jointNote(met.map((intern) => ({ ...intern, catatan: ownVisit(intern, stage, visit)?.[whose] })))

/**
 * The visits that a partner's interns have had, the newest last. What several had on one day stands once, as the one with
 * most visits has it. `log` and `place` say where: a later wave of interns has a cycle of its own.
 */
export function sessionsOf(interns: KunjunganTarget[]) {
  const sessions = new Map<string, { visit: PklVisit; stage: string; log: PklVisit[]; place: number }>()
  for (const { rawPkl } of interns.toSorted((a, b) => b.visitsCount - a.visitsCount)) {
    const log = rawPkl.kunjungan_json
    for (const [place, visit] of log.entries()) {
      const stage = stageOf(visit, place)
      const key = `${stage} ${schoolDay(visit) || place}`
      if (!sessions.has(key)) sessions.set(key, { visit, stage, log, place })
    }
  }
  return [...sessions.values()].sort((a, b) => newestFirst(b.visit.tanggal, a.visit.tanggal))
}

const distinct = (ids: string[]) => new Set(ids.filter(Boolean)).size

/** Nobody is visited, or awaited on a paper, whose placement was cancelled. */
export function deriveKunjunganTargets(all: Penempatan[]) {
  const placements = all.filter(({ status }) => status !== 'BATAL')
  const allVisits = placements.flatMap(visitRowsOf).sort((a, b) => newestFirst(a.tanggal, b.tanggal))
  const byPartner = groupBy(placements.map(targetOf), (target) => target.mitra_id)
  const students = distinct(placements.map(({ siswa_id }) => siswa_id))
  const totalMitraTerkunjungi = distinct(allVisits.map(({ mitra_id }) => mitra_id))
  const totalSiswaTerkunjungi = distinct(allVisits.map(({ siswa_id }) => siswa_id))
  const names = new Map(
    placements.flatMap(({ mitra_id, Mitra }) => (mitra_id && Mitra?.nama ? [[mitra_id, Mitra.nama]] : [])),
  )
  return {
    allVisits,
    targetGroups: [...byPartner.values()].map(groupOf),
    mitraFilterOptions: [...names].map(([id, nama]) => ({ id, nama })),
    stats: {
      totalKunjungan: allVisits.length,
      totalMitraTerkunjungi,
      totalSiswaTerkunjungi,
      // Of the interns: at a partner that has been visited, some may never have been.
      persentaseKunjungan: students ? percentDone(totalSiswaTerkunjungi, students) : 0,
      unvisitedSiswaCount: students - totalSiswaTerkunjungi,
    },
  }
}
