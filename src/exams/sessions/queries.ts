import { queryOptions } from '@tanstack/react-query'

import { Failure, orNone } from '@/core/request'
import { getServerNow } from '@/core/time'
import { cbtApi } from '@/exams/api'
import { readParticipants } from '@/exams/queries'
import type { BankSoal, ExamParticipant, JadwalFilter, JadwalUjian } from '@/exams/rules'
import { raporApi } from '@/grades/api'

import { countedScoreOf, isSessionLive } from './rules'

/** Without their signatures: a paper may have been sat in a dozen classes. */
async function sittingsOf(jadwal: JadwalUjian) {
  const read = await readParticipants(jadwal, { tanpa_ttd: true })
  // Whoever was let in last has the whole time, too. Who has not handed in by then has yet to sit it.
  const isAtWork = isSessionLive(jadwal, Number(getServerNow()) - jadwal.durasi_menit * 60_000)
  return read.map((one) => (one.status === 'IN_PROGRESS' && !isAtWork ? { ...one, status: 'STANDBY' as const } : one))
}

/** A paper's sessions are listed as its owner's. Not all may be open to whoever else calls students to a remedial. */
const sittingsIn = async (sessions: JadwalUjian[]) =>
  (await Promise.all(sessions.map((jadwal) => sittingsOf(jadwal).catch(orNone)))).flat()

function bestOf(sittings: ExamParticipant[]) {
  const best = new Map<string, ExamParticipant>()
  for (const peserta of sittings) {
    const other = best.get(peserta.siswa_id)
    if (!other || (countedScoreOf(peserta) ?? -1) > (countedScoreOf(other) ?? -1)) best.set(peserta.siswa_id, peserta)
  }
  return best
}

/** The sessions of these teachers' papers. Who holds a remedial may give one of their own in place of a colleague's. */
async function sessionsOf(guruIds: Set<string | undefined>, filter: JadwalFilter) {
  const lists = await Promise.all([...guruIds].map((guru_id) => cbtApi.getJadwalList({ ...filter, guru_id })))
  const sessions = new Map(lists.flat().map((jadwal) => [jadwal.id, jadwal])) // a shared paper's stand in several
  return [...sessions.values()].filter(({ status }) => status !== 'DRAFT')
}

/** Whoever sat a bank in a period, each with their best sitting, also of another paper in a remedial. */
export const bankSittingsQuery = ({ id }: BankSoal, filter: JadwalFilter, guruIds: Set<string | undefined>) =>
  queryOptions({
    queryKey: ['peserta-ujian', 'bank', id, filter, ...guruIds],
    meta: { shows: ['jadwal-ujian'] },
    staleTime: 0,
    queryFn: async () => {
      const listed = await sessionsOf(guruIds, filter)
      const main = new Set(listed.filter(({ bank_soal_id }) => bank_soal_id === id).map((jadwal) => jadwal.id))
      const sat = listed.filter(
        (jadwal) => main.has(jadwal.id) || main.has(jadwal.setting_keamanan.parent_jadwal_id ?? ''),
      )
      return [...bestOf(await sittingsIn(sat)).values()]
    },
  })

/** A session's participants, each with their best sitting: who has passed its remedial needs no second one. */
export const sittingsQuery = (jadwal: JadwalUjian, filter: JadwalFilter, guruIds: Set<string | undefined>) =>
  queryOptions({
    queryKey: ['peserta-ujian', 'sittings', jadwal.id, filter, ...guruIds],
    staleTime: 0,
    queryFn: async () => {
      const { id, bank_soal_id } = jadwal
      const [own, listed] = await Promise.all([sittingsOf(jadwal), sessionsOf(guruIds, filter)])
      const followUps = listed.filter(
        ({ setting_keamanan: { parent_jadwal_id, parent_bank_soal_id } }) =>
          parent_jadwal_id === id || parent_bank_soal_id === bank_soal_id,
      )
      const best = bestOf([...own, ...(await sittingsIn(followUps))])
      return own.map((peserta) => best.get(peserta.siswa_id) ?? peserta)
    },
  })

/** What the report cards of a session's classes hold for its subject. A colleague's are not told, and get no scores. */
export const reportGradesQuery = ({ BankSoal, tahun_pelajaran_id, semester_id }: JadwalUjian, kelasIds: string[]) => {
  const sheet = {
    mapel_id: BankSoal?.mapel_id ?? '',
    tahun_pelajaran_id: tahun_pelajaran_id ?? '',
    semester_id: semester_id ?? '',
  }
  return queryOptions({
    queryKey: ['nilai', 'exam', sheet, kelasIds],
    staleTime: 0,
    queryFn: async () => {
      const others: string[] = []
      const read = async (kelas_id: string) => {
        try {
          return await raporApi.getNilai({ ...sheet, kelas_id })
        } catch (error) {
          if (!(error instanceof Failure && error.status === 403)) throw error
          others.push(kelas_id)
          return []
        }
      }
      return { rows: (await Promise.all(kelasIds.map(read))).flat(), others }
    },
  })
}
