// What a placement's grades are answered with, wherever it is read.
import { computeNilaiAkhirPkl, effectiveScheme } from '../../src/internship/grading/scores.ts'
import { homeroomIn } from '../academic/seating.ts'
import { addDays, today } from '../engine/clock.ts'
import { only } from '../engine/resource.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { principalIn } from '../platform/principal.ts'
import { lettersOf } from './days.ts'
import { classOf, placementOf } from './interns.ts'
import type { Placement } from './kinds.ts'

export const SETTINGS = 'hubin/settings'
export const OBJECTIVES = 'hubin/deskripsi-tp'

export const settingsOf = (records: Records, year: unknown): Partial<Row<typeof SETTINGS>> =>
  records.get(SETTINGS, year) ?? {}

/** With the final score that its year's scheme makes of its parts. */
export const withFinalScore = (records: Records, placement: Placement): Placement => ({
  ...placement,
  ...computeNilaiAkhirPkl({ ...placement.nilai_json, ...placement }, settingsOf(records, placement.tahun_pelajaran_id)),
})

export const majorOf = (records: Records, placement: Placement) => classOf(records, placement)?.jurusan_id

/** What the head of programme has written for the placement's partner, major and year. */
export function objectiveOf(records: Records, placement: Placement) {
  const written = records.find(OBJECTIVES, { mitra_id: placement.mitra_id })
  const ofYear = written.filter(({ tahun_pelajaran_id }) => tahun_pelajaran_id === placement.tahun_pelajaran_id)
  const major = majorOf(records, placement)
  return (ofYear.find(({ jurusan_id }) => jurusan_id === major) ?? ofYear.find(({ jurusan_id }) => !jurusan_id))
    ?.deskripsi_tp
}

/** A transfer goes on with the same internship: the days at the partner before it count, too. */
function daysOf(records: Records, placement: Placement): ReturnType<typeof lettersOf> {
  const before = placementOf(records, placement.pindahan_dari?.id)
  const dates: string[] = []
  const now = today()
  const last = [now, placement.tanggal_selesai?.slice(0, 10) ?? now].sort()[0]!
  for (let date = placement.tanggal_mulai.slice(0, 10); date <= last; date = addDays(date, 1)) dates.push(date)
  return [...(before ? daysOf(records, before) : []), ...lettersOf(records, placement, dates, today())]
}

function countedDays(records: Records, placement: Placement) {
  // A leave on the day of the transfer stands at both partners.
  const letters = [...new Map(daysOf(records, placement).map(({ date, letter }) => [date, letter])).values()]
  const count = (wanted: string) => letters.filter((letter) => wanted.includes(letter)).length
  // Clients read a 0 as "not typed", and show what was counted. What somebody has set to none must stay so.
  const unless = (corrected: unknown, wanted: string) => (corrected === 0 ? 0 : count(wanted))
  return {
    auto_sakit: unless(placement.sakit_pkl, 'S'),
    auto_izin: unless(placement.izin_pkl, 'I'),
    auto_alpa: unless(placement.alpa_pkl, 'A'),
    auto_hadir: count('HTD'),
  }
}

function signatureIn(records: Records, year: Row<'academic/tahun-pelajaran'>) {
  const { nama, nip } = principalIn(records, year)
  return { penandatangan_nama: nama, penandatangan_nip: nip }
}

export function gradesOf(records: Records, placement: Placement) {
  const settings = settingsOf(records, placement.tahun_pelajaran_id)
  const year = records.get('academic/tahun-pelajaran', placement.tahun_pelajaran_id)
  const end = placement.tanggal_selesai?.slice(0, 10)
  const { assessmentMode, weightDudi, weightLaporan, weightSidang } = effectiveScheme(settings)
  return {
    ...countedDays(records, placement),
    assessment_mode: assessmentMode,
    weight_dudi: weightDudi,
    weight_laporan: weightLaporan,
    weight_sidang: weightSidang,
    referensi_sertifikat: {
      nomor_surat: placement.nomor_sertifikat || settings.nomorSurat || null,
      tempat_terbit: settings.tempatTerbit ?? null,
      durasi_jp: settings.durasiJp ?? null,
      // A certificate that is printed again bears the same date and signature.
      tanggal_terbit: end && end < today() ? end : null,
      ...(year && !year.is_active && signatureIn(records, year)),
    },
  }
}

type Student = { jurusan_id?: string; Jurusan: object | null; Kelas: object | null; kelas_id?: string }
type Then = { kelas_id?: string; kelas: object | null }

/** What certificates and report cards say of a student beyond name and class. `year` is that of the list, if it is another. */
export function withPersonalia<Answer extends { Siswa: Student; SiswaAkademik: Then }>(
  records: Records,
  answer: Answer & Pick<Placement, 'siswa_id' | 'tahun_pelajaran_id'>,
  year = answer.tahun_pelajaran_id,
) {
  const { tempat_lahir, tanggal_lahir } = records.get('academic/siswa', answer.siswa_id) ?? {}
  const jurusan = records.get('academic/jurusan', answer.Siswa.jurusan_id)
  const programme = records.get('academic/program-keahlian', jurusan?.program_keahlian_id)
  const Jurusan = answer.Siswa.Jurusan && { ...answer.Siswa.Jurusan, ProgramKeahlian: { nama: programme?.nama } }
  function led(kelas: object | null, id?: string, tahun_pelajaran_id?: string | null) {
    const teacher = homeroomIn(records, id, tahun_pelajaran_id)
    return kelas && { ...kelas, WaliKelas: teacher && { Guru: only(teacher, ['nama_guru', 'nip']) } }
  }
  const { Siswa, SiswaAkademik: then } = answer
  const Kelas = led(Siswa.Kelas, Siswa.kelas_id, year)
  const kelas = led(then.kelas, then.kelas_id, answer.tahun_pelajaran_id)
  return {
    ...answer,
    Siswa: { ...Siswa, tempat_lahir, tanggal_lahir, Jurusan, Kelas },
    SiswaAkademik: { ...then, kelas },
  }
}
