/*
 * Answers three read-only requests with figures worked out afresh from the records: the office
 * dashboard, a summary of the placements a caller asks for, and a directory of the heads of
 * majors. Dashboard and summary choose their placements differently, but pass them through the
 * same count, so shared figures follow the same rules. The exported checks tell which grades or
 * examinations are still owed, and an exempt intern owes neither.
 */
import { getPklExemption } from '../../src/internship/grading/exemption.ts'
import {
  effectiveScheme,
  evaluateDudiScoreCompleteness,
  evaluateSidangScore,
} from '../../src/internship/grading/scores.ts'
import { getMouState } from '../../src/internship/partners/rules.ts'
import { holdersNow } from '../access/people.ts'
import { holdersOf } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'
import { settingsOf } from './assessed.ts'
import {
  daysOfPlacement,
  inYear,
  isCurrent,
  placementManagers,
  placementReaders,
  placementsAsked,
  placementsOf,
} from './interns.ts'
import type { Placement } from './kinds.ts'
import { careerFigures } from './tracer.ts'

/** Whether nobody owes the intern a grade, nor an examiner. */
export const isExempt = (records: Records, { siswa_id, pkl_sanggah }: Placement) =>
  getPklExemption({ siswa_status: records.get('academic/siswa', siswa_id)?.status, pkl_sanggah }).exempted

/** Whether its company still owes the intern grades. */
export const isUngraded = (records: Records, placement: Placement) =>
  !evaluateDudiScoreCompleteness(placement).isComplete && !isExempt(records, placement)

/** Whether the examination is still to be held, or finished. Where the company's grades alone count, there is none. */
export const isUnexamined = (records: Records, placement: Placement) =>
  !evaluateSidangScore(placement.nilai_json ?? {}).isComplete &&
  !isExempt(records, placement) &&
  effectiveScheme(settingsOf(records, placement.tahun_pelajaran_id)).assessmentMode !== 'DUDI_ONLY'

/** Whether the day that an intern was last at work waits for its verification. */
function isUnverified(records: Records, placement: Placement) {
  // The first match is taken, so this relies on daysOfPlacement listing the newest day first.
  // Leave can be entered ahead, and such future days are passed over.
  const latest = daysOfPlacement(records, placement.id).find(({ tanggal }) => tanggal.slice(0, 10) <= today())
  // Comparing with false matters: an intern without any day yet gives undefined and is not counted
  // as waiting.
  return placement.status === 'AKTIF' && isCurrent(records, placement) && latest?.is_verified === false
}

function internFigures(records: Records, placements: Placement[]) {
  // Every figure below starts from this list, so callers need not apply isCurrent themselves.
  const placed = placements.filter((placement) => isCurrent(records, placement))
  // Dates are compared as text, cut to ten characters. With a time attached, a placement that
  // starts today would sort after today and be missed.
  const now = today()
  // Who is only planned is not at work yet.
  const active = placed.filter(({ status, tanggal_mulai }) => status === 'AKTIF' && tanggal_mulai.slice(0, 10) <= now)
  // The last day itself is not overdue: an end on 30 June counts from 1 July. A placement without
  // an end date is never overdue.
  const pklOverdue = active.filter(
    ({ tanggal_selesai }) => tanggal_selesai && tanggal_selesai.slice(0, 10) < now,
  ).length
  // Taken from all current placements, whatever their status, so one that is still running counts
  // while its company owes grades.
  const ungraded = placed.filter((one) => isUngraded(records, one))
  const pklSelesai = placed.filter(({ status }) => status === 'SELESAI').length
  // Students are counted once however many placements they have; the other figures count
  // placements. Ten started placements, three of them past their end, give pklAktif 7 and
  // pklOverdue 3.
  return {
    totalSiswaPkl: new Set(placed.map(({ siswa_id }) => siswa_id)).size,
    // Readers add the overdue to the finished, so they are not among the active, too.
    pklAktif: active.length - pklOverdue,
    pklOverdue,
    pklSelesai,
    penilaianStats: { selesaiPraktikCount: pklSelesai, belumDinilai: ungraded.length },
  }
}

function recentOf(records: Records, { id, siswa_id, mitra_id, kelas_id, tanggal_mulai, status }: Placement) {
  // A student, partner or class that is not found leaves its fields undefined, and the row stays
  // in the list.
  const siswa = records.get('academic/siswa', siswa_id)
  const mitra = records.get('hubin/mitra', mitra_id)
  return {
    id,
    siswa: siswa?.nama_siswa,
    nis: siswa?.nis,
    kelas: records.get('academic/kelas', kelas_id)?.nama_kelas,
    mitra: mitra?.nama,
    bidang_usaha: mitra?.bidang,
    tanggal: tanggal_mulai,
    status,
  }
}

function officeFigures(records: Records) {
  const partners = records.find('hubin/mitra')
  const tahun_pelajaran_id = records.find('academic/tahun-pelajaran', { is_active: true })[0]?.id
  // Narrowed by school year only. The recent list is taken straight from this, without isCurrent,
  // so it can show placements that the counts leave out.
  const placements = placementsOf(records).filter(inYear(records, tahun_pelajaran_id))
  // Both partner figures cover every partner on record, whatever the year. The recent list holds
  // the five latest starts, and toSorted leaves the order of placements untouched.
  return {
    totalMitra: partners.length,
    mouExpiringCount: partners.filter((mitra) => getMouState(mitra).state === 'ending').length,
    ...internFigures(records, placements),
    ...careerFigures(records),
    todayPresensi: { unverified: placements.filter((placement) => isUnverified(records, placement)).length },
    recentPkl: placements
      .toSorted((a, b) => b.tanggal_mulai.localeCompare(a.tanggal_mulai))
      .slice(0, 5)
      .map((placement) => recentOf(records, placement)),
  }
}

function headOf(records: Records, { id, nama, singkatan }: Row<'academic/jurusan'>) {
  const post = records.find('academic/struktur-organisasi', { unit_id: id, kode: 'KAPROG' })[0]
  // Whoever has left the school keeps the post on paper, and answers for no interns.
  const working = activeStaff(records)
  // Holders who are not on the active staff drop out, and the first one left is taken. If the
  // first of two holders has gone, the second is shown; without a post or holder, guru is
  // undefined.
  const [guru] = (post ? holdersNow(records, post) : []).flatMap(
    ({ guru_id }) => working.find((one) => one.id === guru_id) ?? [],
  )
  // A major without a working head still gets its row, with the kaprog fields undefined.
  return {
    jurusan_id: id,
    jurusan_nama: nama,
    jurusan_singkatan: singkatan,
    kaprog_guru_id: guru?.id,
    kaprog_nama: guru?.nama_guru,
    kaprog_foto: guru?.foto,
    kaprog_phone: guru?.no_hp,
  }
}

export const figures: Family = {
  actions: [
    {
      method: 'get',
      path: 'dashboard/hubin/stats',
      who: ['dashboard.view.hubin', 'dashboard.view.bkk', 'dashboard.view.kepsek', placementManagers],
      run: ({ records }) => ({ data: officeFigures(records) }),
    },
    {
      method: 'get',
      path: 'hubin/kaprog/summary',
      who: placementReaders,
      run: (call) => {
        const placements = placementsAsked(call)
        // Counts distinct partners among the placements asked for, so three interns at two
        // companies give 2. This happens before internFigures applies isCurrent, so it may include
        // partners whose placements are not in the other figures.
        const totalMitra = new Set(placements.map(({ mitra_id }) => mitra_id)).size
        return { data: { totalMitra, ...internFigures(call.records, placements) } }
      },
    },
    {
      method: 'get',
      path: 'hubin/kaprog/directory',
      who: [placementManagers, holdersOf('KAPROG')],
      run: ({ records }) => ({ data: records.find('academic/jurusan').map((jurusan) => headOf(records, jurusan)) }),
    },
  ],
}
