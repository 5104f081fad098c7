/*
 * Gathers what the master book says of one student's way into work, from three kinds of records,
 * and renames the fields to those the book uses. It only reads. Cancelled placements are left out
 * and the rest stand with the latest start first; exam results and tracer answers keep the order
 * of the store.
 */
import { finalScoreOf } from '../../src/internship/competency-exam/editions.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records } from '../engine/store.ts'
import { placementsOf } from './interns.ts'

/** A student's internships, competency exams and tracer answer, under the master book's names. */
export const careerOf = (records: Records, siswa_id: string) => ({
  SiswaPkl: placementsOf(records, { siswa_id })
    .filter(({ status }) => status !== 'BATAL')
    .toSorted((a, b) => b.tanggal_mulai.localeCompare(a.tanggal_mulai))
    .map(({ mitra_id, tanggal_mulai, tanggal_selesai, nilai_akhir_pkl, predikat_pkl }) => {
      // The empty object lets the names be undefined, instead of failing, when the partner isn't
      // found.
      const { nama: nama_mitra, bidang: bidang_keahlian } = records.get('hubin/mitra', mitra_id) ?? {}
      // The final mark changes its name here, from `nilai_akhir_pkl` to `nilai_pkl`.
      return { nama_mitra, bidang_keahlian, tanggal_mulai, tanggal_selesai, nilai_pkl: nilai_akhir_pkl, predikat_pkl }
    }),
  SertifikatUkk: records.find('rapor/ukk/hasil', { siswa_id }).map((result) => ({
    no_sertifikat: result.nomor_sertifikat,
    tahun_ukk: result.tanggal_terbit.slice(0, 4),
    nilai_ukk: finalScoreOf(result),
    predikat: result.predikat,
    status_kelulusan_ukk: isSameName(result.predikat, 'Belum Kompeten') ? 'BELUM LULUS' : 'LULUS',
  })),
  HubinTracerStudy: records.find('hubin/tracer', { siswa_id }).map((answer) => ({
    status_alumni: answer.status_alumni.replace('_', ' '),
    nama_instansi: answer.perusahaan_nama || answer.universitas_nama || answer.usaha_nama,
    jurusan: answer.posisi || answer.program_studi || answer.usaha_bidang,
  })),
})
