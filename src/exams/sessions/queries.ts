import { queryOptions } from '@tanstack/react-query'

import { cbtApi } from '@/exams/api'
import type { BankSoal, ExamParticipant, JadwalUjian } from '@/exams/rules'
import { raporApi } from '@/grades/api'

import { countedScoreOf } from './rules'

/** The sessions that were begun with a bank, and each of their students with their best sitting. */
export const bankSittingsQuery = (bank: BankSoal, guru_id: string) =>
  queryOptions({
    queryKey: ['peserta-ujian', 'bank', bank.id, guru_id],
    meta: { shows: ['jadwal-ujian'] },
    staleTime: 0,
    queryFn: async () => {
      const listed = await cbtApi.getJadwalList({ guru_id, tahun_pelajaran_id: bank.tahun_pelajaran_id ?? undefined })
      const sessions = listed.filter(({ bank_soal_id, status }) => bank_soal_id === bank.id && status !== 'DRAFT')
      const best = new Map<string, ExamParticipant>()
      for (const peserta of (await Promise.all(sessions.map(({ id }) => cbtApi.getPesertaList(id)))).flat()) {
        const other = best.get(peserta.siswa_id)
        if (!other || (countedScoreOf(peserta) ?? -1) > (countedScoreOf(other) ?? -1))
          best.set(peserta.siswa_id, peserta)
      }
      return { sessions, students: [...best.values()] }
    },
  })

/** What the report cards of a session's classes hold for its subject. */
export const reportGradesQuery = ({ BankSoal, tahun_pelajaran_id, semester_id }: JadwalUjian, kelasIds: string[]) => {
  const sheet = {
    mapel_id: BankSoal?.mapel_id ?? '',
    tahun_pelajaran_id: tahun_pelajaran_id ?? '',
    semester_id: semester_id ?? '',
  }
  return queryOptions({
    queryKey: ['nilai', 'exam', sheet, kelasIds],
    staleTime: 0,
    queryFn: async () =>
      (await Promise.all(kelasIds.map((kelas_id) => raporApi.getNilai({ ...sheet, kelas_id })))).flat(),
  })
}
