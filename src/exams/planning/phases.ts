// The five cards of the committee's desk.
import { percentOf } from '@/core/percent'
import { bankMatchesMapelTingkat, isNonAcademicActivity, type TeachingRow } from '@/exams/bank-duties/rules'
import { getRowTingkatNumber, inferBankTingkat } from '@/exams/exam-kinds/rules'
import { supervisorIdOf, type BankSoal, type JadwalUjian, type RoomMapping } from '@/exams/rules'

import { findProctorConflicts } from './eventSessions'

const titles = {
  fase_1_soal: 'Soal',
  fase_2_ruang: 'Ruang',
  fase_3_jadwal: 'Jadwal',
  fase_4_pengawas: 'Pengawas',
  fase_5_monitor: 'Monitoring',
}

/**
 * isDone and scorePercent can disagree: a published timetable with moved rooms keeps its
 * percentage but is not done. Read isDone for whether the phase is finished.
 */
export type PhaseScore = {
  id: keyof typeof titles
  title: string
  isDone: boolean
  scorePercent: number
  badgeLabel: string
  detailText: string
  statusColor: 'emerald' | 'amber' | 'rose' | 'indigo' | 'slate'
  hasWarning?: boolean
}

/**
 * Shares the arithmetic of the five cards. Nothing to do is not the same as done: with a total of
 * 0 isDone stays false and the usual colour is slate. The caller gets isDone back first, to choose
 * its words, and then calls card with them.
 */
function phase(id: PhaseScore['id'], done: number, total: number) {
  const isDone = total > 0 && done >= total
  const scorePercent = Math.min(100, percentOf(done, total))
  const usual = isDone ? 'emerald' : total ? 'amber' : 'slate'
  const card = (badgeLabel: string, detailText: string, statusColor: PhaseScore['statusColor'] = usual): PhaseScore => {
    return { id, title: titles[id], isDone, scorePercent, badgeLabel, detailText, statusColor }
  }
  return { isDone, card }
}

type Papers = { rawGuruMapel?: TeachingRow[]; bankList: BankSoal[]; targetTingkat?: number[] }

/** For each subject and grade that is taught, whether it has questions; without assignments, for each bank. */
function readiness({ rawGuruMapel = [], bankList, targetTingkat = [] }: Papers) {
  // An unknown grade counts as wanted, and so does every grade when no target is set. This matters
  // for banks alone, since teaching rows without a grade are dropped below.
  const isWanted = (grade?: number) => !grade || !targetTingkat.length || targetTingkat.includes(grade)
  if (!rawGuruMapel.length)
    return bankList.filter((bank) => isWanted(inferBankTingkat(bank))).map((bank) => bank.jumlah_soal > 0)
  // Keyed by subject and grade, so three teachers of one subject in grade 7 make one item. A
  // repeated key is set to the same value again, because the value depends on nothing but the key
  // and the banks.
  const packages = new Map<string, boolean>()
  for (const row of rawGuruMapel) {
    const { guru_id, mapel_id, Mapel } = row
    const grade = getRowTingkatNumber(row)
    if (!guru_id || !mapel_id || !grade || !isWanted(grade) || isNonAcademicActivity(Mapel?.nama_mapel)) continue
    packages.set(
      `${mapel_id} ${grade}`,
      bankList.some((bank) => bank.jumlah_soal > 0 && bankMatchesMapelTingkat(bank, mapel_id, grade)),
    )
  }
  return [...packages.values()]
}

export function buildSoalPhaseScore(papers: Papers) {
  const items = readiness(papers)
  const [ready, total] = [items.filter(Boolean).length, items.length]
  const { isDone, card } = phase('fase_1_soal', ready, total)
  // Must ask the same question as readiness does, or the card would speak of packages while banks
  // were counted.
  const isByPackage = !!papers.rawGuruMapel?.length
  if (isDone)
    return card(`${ready} Siap`, `✓ Seluruh ${ready} ${isByPackage ? 'Paket Mapel Ujian' : 'Bank Soal'} Siap Digunakan`)
  const lacking = isByPackage ? `dari ${total} Paket Mapel Belum Terisi Soal` : 'Bank Soal Belum Memiliki Butir Soal'
  return card(`${ready}/${total} Siap`, `⚠️ ${total - ready} ${lacking}`)
}

export function buildRuangPhaseScore({
  scopedKelasList,
  roomMappings,
}: {
  scopedKelasList: { id: string }[]
  roomMappings: RoomMapping[]
}) {
  const classes = scopedKelasList.length
  // A class counts once however many rows it has, and a room of nothing but blanks counts as none.
  const mapped = scopedKelasList.filter(({ id }) =>
    roomMappings.some((row) => row.kelas_id === id && row.slot_ruang?.trim()),
  ).length
  const { isDone, card } = phase('fase_2_ruang', mapped, classes)
  return isDone
    ? card(`${mapped} Rombel`, `✓ Seluruh ${mapped} Rombel Terpetakan ke Ruang Ujian`)
    : card(`${mapped}/${classes} Rombel`, `⚠️ ${classes - mapped} Rombel Belum Memiliki Alokasi Ruang`)
}

type Published = { effectiveJadwalList: JadwalUjian[] }

/**
 * `movedCount`: of how many sessions the room has changed since they were published. `lackingCount`: how many classes have no
 * session yet for a paper that was written later.
 */
export function buildJadwalPhaseScore({
  effectiveJadwalList: { length },
  movedCount = 0,
  lackingCount = 0,
}: Published & { movedCount?: number; lackingCount?: number }): PhaseScore {
  // The same number goes in as done and total, so a single session is enough for done, and none at
  // all gives the slate card.
  const { isDone, card } = phase('fase_3_jadwal', length, length)
  // Lacking classes come before moved rooms, and one card is shown: with 2 classes lacking and 5
  // rooms moved, the 5 go unmentioned. isDone has to be overridden after the spread, as phase()
  // has set it to true for any published timetable.
  if (lackingCount)
    return {
      ...card(
        `${lackingCount} Rombel Kurang`,
        `⚠️ ${lackingCount} Rombel Belum Mendapat Semua Sesinya: Terbitkan Lagi`,
        'amber',
      ),
      isDone: false,
      hasWarning: true,
    }
  if (movedCount)
    return {
      ...card(`${movedCount} Ruang Berubah`, `⚠️ Ruang ${movedCount} Sesi Berubah Sejak Jadwal Terbit`, 'amber'),
      isDone: false,
      hasWarning: true,
    }
  return isDone
    ? card(`${length} Sesi`, `✓ ${length} Sesi Ujian Resmi Terbit di Database`)
    : card('Belum Terbit', '⚠️ Jadwal Ujian Belum Diterbitkan ke Database')
}

export function buildPengawasPhaseScore({
  effectiveJadwalList: sessions,
  conflictJadwalIds,
}: Published & { conflictJadwalIds?: Set<string> }): PhaseScore {
  const [plotted, total] = [sessions.filter(supervisorIdOf).length, sessions.length]
  // A set that is passed in is taken as it is, even when empty; conflicts are looked for here only
  // if none is given.
  const clashes = (conflictJadwalIds ?? findProctorConflicts(sessions)).size
  const { isDone, card } = phase('fase_4_pengawas', plotted, total)
  // Asked before isDone, since a plan can have a supervisor in every session and still clash. With
  // 10 of 10 plotted and 1 clash the card is rose and not done.
  if (clashes)
    return {
      ...card(`${clashes} Bentrok`, `⚠️ Terdeteksi ${clashes} Penugasan Pengawas Bentrok Jam`, 'rose'),
      isDone: false,
      hasWarning: true,
    }
  if (isDone) return card('100% Aman', `✓ Seluruh ${plotted} Sesi Terplot Pengawas & Bebas Bentrok`)
  if (!total) return card('0 Sesi', 'Belum Ada Jadwal Sesi Ujian untuk Diplot Pengawas')
  return card(`${plotted}/${total} Terplot`, `⚠️ ${total - plotted} Sesi Ujian Belum Ada Pengawas`)
}

export function buildMonitoringPhaseScore({ effectiveJadwalList: sessions }: Published) {
  // Takes several states because two of them, COMPLETED and FINISHED, both stand for a session
  // that is over.
  const count = (...states: string[]) => sessions.filter(({ status }) => states.includes(status)).length
  const [running, ready] = [count('ACTIVE'), count('DRAFT')]
  const { isDone, card } = phase('fase_5_monitor', count('COMPLETED', 'FINISHED'), sessions.length)
  if (isDone) return card('Selesai', `✓ Seluruh ${sessions.length} Ruang Selesai Melaksanakan Ujian`)
  // Running sessions outrank waiting ones: with 4 ACTIVE and 3 DRAFT the card says "4 Live".
  // Standby is left for a total of 0, or for sessions that are neither running nor in draft while
  // not all are over.
  if (running) return card(`${running} Live`, `● ${running} Ruang Sedang Aktif Ujian Berlangsung`, 'emerald')
  if (ready) return card(`${ready} Siap`, `${ready} Ruang Siap Diaktifkan Serentak`, 'indigo')
  return card('Standby', 'Menunggu Pelaksanaan Ujian', 'slate')
}
