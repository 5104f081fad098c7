import { queryOptions } from '@tanstack/react-query'

import { Failure, orNone } from '@/core/request'
import { getServerNow } from '@/core/time'
import { cbtApi } from '@/exams/api'
import { readParticipants } from '@/exams/queries'
import type { BankSoal, ExamParticipant, JadwalFilter, JadwalUjian } from '@/exams/rules'
import { raporApi } from '@/grades/api'

import { countedScoreOf, isSessionLive, mainSessionOf, type SessionViewer } from './rules'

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

type Viewer = Pick<SessionViewer, 'guruId' | 'isManager'>

/** The sessions of a bank's owner and the viewer's own: a remedial may have another paper, by whoever holds it. */
async function sessionsAround(bank: BankSoal | null, filter: JadwalFilter, { guruId, isManager }: Viewer) {
  const guruIds = new Set(isManager ? [''] : [bank?.guru_id, guruId])
  const lists = await Promise.all([...guruIds].map((guru_id) => cbtApi.getJadwalList({ ...filter, guru_id })))
  const sessions = new Map(lists.flat().map((jadwal) => [jadwal.id, jadwal])) // a shared paper's stand in several
  return [...sessions.values()].filter(({ status }) => status !== 'DRAFT')
}

/** Whoever sat a bank in a period, each with their best sitting, also of another paper in a remedial. */
export const bankSittingsQuery = (bank: BankSoal, filter: JadwalFilter, viewer: Viewer) =>
  queryOptions({
    queryKey: ['peserta-ujian', 'bank', bank.id, filter, viewer],
    meta: { shows: ['jadwal-ujian'] },
    staleTime: 0,
    queryFn: async () => {
      const listed = await sessionsAround(bank, filter, viewer)
      const ofBank = listed.filter(({ bank_soal_id }) => bank_soal_id === bank.id)
      const sat = listed.filter((jadwal) => ofBank.includes(jadwal) || mainSessionOf(jadwal, ofBank))
      return [...bestOf(await sittingsIn(sat)).values()]
    },
  })

/** A session's participants, each with their best sitting: who has passed its remedial needs no second one. */
export const sittingsQuery = (jadwal: JadwalUjian, filter: JadwalFilter, viewer: Viewer) =>
  queryOptions({
    queryKey: ['peserta-ujian', 'sittings', jadwal.id, filter, viewer],
    staleTime: 0,
    queryFn: async () => {
      const [own, listed] = await Promise.all([sittingsOf(jadwal), sessionsAround(jadwal.BankSoal, filter, viewer)])
      const followUps = listed.filter((one) => mainSessionOf(one, [jadwal]))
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
