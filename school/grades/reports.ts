/*
 * Puts together a pupil's report card and the ledger of a class, and saves the summary that the
 * homeroom teacher writes. All of it belongs to one semester, and a pupil is placed in the class
 * of that semester instead of today's. The ledger and its workbook both come from `legerOf`, so
 * they agree on pupils, totals and ranks. The summary is the only thing stored here, and it keeps
 * absences only where they differ from the attendance count.
 */
import { z } from 'zod'

import { formativeMean, mapSlots, SLOT_KEYS } from '../../src/grades/nilai.ts'
import type { LegerStudent, RiwayatSemesterEntry } from '../../src/grades/rules.ts'
import { placeInTime } from '../academic/seating.ts'
import { may, own } from '../engine/access.ts'
import { action, forbidden, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { workbook } from '../engine/files.ts'
import type { Records } from '../engine/store.ts'
import { cadetResultOf } from '../student-affairs/cadetGrades.ts'
import {
  about,
  classReaders,
  courseOf,
  finalOf,
  gradeOf,
  isGenap,
  kelasIn,
  kelasOf,
  meanOf,
  pupilsOf,
  semesterIn,
  type Semester,
  type Siswa,
} from './book.ts'
import {
  allowedPupil,
  eligibilityOf,
  headOf,
  majorOf,
  outcomeOf,
  printedSubjects,
  pupilReaders,
  summaryId,
  summaryOf,
} from './card.ts'
import { clubResultsOf } from './clubs.ts'
import { takenBy } from './religions.ts'
import { settingsOf } from './settings.ts'

/**
 * Callers go on with a class for certain, since a pupil who had none in that semester ends in a
 * 404 here.
 */
function enrolledIn(records: Records, siswa: Siswa, semester: Semester) {
  const kelas = kelasOf(records, siswa, semester)
  if (!kelas) throw new Refusal(404, `${siswa.nama_siswa} tidak terdaftar pada semester ini.`)
  return kelas
}

function detail(call: Call) {
  const { records, query } = call
  const semester = semesterIn(records, query)
  // The right to read the pupil is settled before the class is looked up, so others do not learn
  // from the 404 whether the pupil was enrolled.
  const siswa = allowedPupil(call, query.siswa_id, semester)
  const kelas = enrolledIn(records, siswa, semester)
  const { absensi, notes } = summaryOf(call, siswa, semester)
  const { id, nama_siswa, nis, nisn } = siswa
  // Starts from what is printed for the class and leaves out the religion subjects that this pupil
  // does not take.
  const nilai_akademik = takenBy(records, siswa, printedSubjects(records, kelas, semester)).map(({ sheet, line }) => {
    const grade = gradeOf(records, id, sheet)
    // A subject without a grade is still listed, with null in each slot. `nilai_components` takes
    // the first four slots and drops the empty ones: 80, null, 75, null leaves two entries.
    const slots = mapSlots((slot) => grade?.[slot] ?? null)
    return {
      ...line,
      ...slots,
      nilai_components: SLOT_KEYS.slice(0, 4).flatMap((slot) => (slots[slot] === null ? [] : { nilai: slots[slot] })),
      rata_rata_sumatif: meanOf([formativeMean(slots)]),
      nilai_akhir: grade?.nilai_rapor_final ?? null,
      capaian_kompetensi: grade?.deskripsi_cp ?? '',
    }
  })
  const clubs = clubResultsOf(records, id, semester).map((row) => ({
    nama: records.get('academic/jenis-kegiatan-master', row.jenis_kegiatan_id)?.nama,
    predikat: row.predikat,
    keterangan: row.keterangan,
  }))
  const ekstrakurikuler = [...clubs, ...cadetResultOf(records, siswa, kelas.id, semester.id)]
  const ofClass = { kelas_id: kelas.id, kelas: kelas.nama_kelas, tingkat: kelas.tingkat, ...majorOf(records, kelas) }
  return {
    data: {
      siswa: { id, nama_siswa, nis, nisn, ...ofClass, kelas_awal: admissionOf(records, siswa)?.kelas.nama_kelas },
      ...headOf(records, kelas, semester),
      is_genap: isGenap(semester),
      rapor_settings: settingsOf(records, semester),
      nilai_akademik,
      ekstrakurikuler,
      absensi,
      ...notes,
    },
  }
}

/** In which class a pupil began here. Who is older than the school's records is not in them. */
function admissionOf(records: Records, siswa: Siswa) {
  const [first] = courseOf(records, siswa)
  // Nothing known gives undefined. A course that starts with number 1 started here, and needs no
  // further look.
  if (!first || first.number === 1) return first
  // A later start means either that the pupil joined late or that the school has no older records.
  // With a first number of 3, placements stored for any earlier semester speak for the former and
  // `first` is returned; if there are none, the answer is undefined.
  const isKept = ({ id: semester_id }: Semester) => records.find('academic/siswa-akademik', { semester_id }).length > 0
  const began = placeInTime(records, first.semester)
  const earlier = records.find('academic/semester').filter((one) => placeInTime(records, one) < began)
  return earlier.some(isKept) ? first : undefined
}

/**
 * Looked up with the grade level less one: 10 takes index 9, which is `X`. A level that is missing
 * or outside the list gives `-`.
 */
const romans = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X', 'XI', 'XII', 'XIII']

const historyOf = (records: Records, siswa: Siswa) =>
  courseOf(records, siswa).map(({ semester, kelas, tahun }, place): RiwayatSemesterEntry => {
    // Subjects without a grade row fall out here, so they are in none of the counts below.
    const grades = takenBy(records, siswa, printedSubjects(records, kelas, semester)).flatMap(
      ({ sheet }) => gradeOf(records, siswa.id, sheet) ?? [],
    )
    // Only final values count. A semester with nothing but slot grades sets `hasNilaiSumatif` and
    // still carries the label that grades are missing.
    const totalMapelDinilai = grades.filter(({ nilai_rapor_final }) => nilai_rapor_final !== null).length
    return {
      semesterNumber: place + 1,
      semesterNama: `Semester ${semester.nama_semester}`,
      tingkatLabel: `Kelas ${romans[(kelas.tingkat ?? 0) - 1] ?? '-'}`,
      tahunPelajaranTahun: tahun,
      tahunPelajaranId: semester.tahun_pelajaran_id,
      semesterId: semester.id,
      hasNilaiRapor: totalMapelDinilai > 0,
      hasNilaiSumatif: grades.some((grade) => SLOT_KEYS.some((slot) => grade[slot] !== null)),
      totalMapelDinilai,
      statusLabel: totalMapelDinilai ? '' : 'Nilai belum diinput',
    }
  })

function legerOf(call: Call) {
  const { records, query } = call
  const [kelas, semester] = [kelasIn(records, query), semesterIn(records, query)]
  const subjects = printedSubjects(records, kelas, semester)
  // Goes through the whole class, including pupils whom the caller may not see, because ranks are
  // counted against all of them.
  const all = pupilsOf(records, kelas, semester).map((siswa) => {
    const finals = subjects.map(({ sheet }) => finalOf(records, siswa.id, sheet))
    // A missing grade adds nothing: 80, null and 90 make 170.
    const total = finals.reduce<number>((sum, value) => sum + (value ?? 0), 0)
    // The fields beside the pupil are there for `onlyAllowed`, whose rules judge by class,
    // semester and pupil. A mean of null becomes 0, which later gives no rank.
    return { ...about({ kelas, semester }), siswa_id: siswa.id, siswa, finals, total, mean: meanOf(finals) ?? 0 }
  })
  const shown = call.onlyAllowed(all)
  // No pupils can mean an empty class or no right to any of them. Those who may read the class get
  // an empty ledger, and the others are refused.
  if (!shown.length && !may(classReaders, call, about({ kelas }))) throw forbidden()

  // The rank is one more than the number of pupils with a higher mean, so equals share it: 90, 85,
  // 85 and 80 are ranked 1, 2, 2 and 4.
  const students = shown.map(({ siswa, finals, total, mean }): LegerStudent => {
    const { daily, absensi, notes } = summaryOf(call, siswa, semester)
    const riwayat_semester = historyOf(records, siswa)
    // Stays undefined when the records do not reach back to the pupil's start, and the pupil is
    // then not marked as transferred.
    const first = admissionOf(records, siswa)
    return {
      siswa_id: siswa.id,
      nama_siswa: siswa.nama_siswa,
      nis: text(siswa.nis),
      nisn: text(siswa.nisn),
      sekolah_asal: text(siswa.sekolah_asal),
      is_pindahan: !!first && first.number > 1,
      nilai: Object.fromEntries(subjects.map(({ line }, place) => [line.mapel_id, finals[place] ?? null])),
      total,
      rata_rata: mean,
      // Not everybody is graded in as many subjects.
      rank: mean ? all.filter((other) => other.mean > mean).length + 1 : null,
      ...absensi,
      ...notes,
      referensi_absensi_harian: daily,
      riwayat_semester,
      dokumen_eligibility: eligibilityOf(
        call,
        siswa,
        riwayat_semester.some(({ hasNilaiRapor }) => hasNilaiRapor),
      ),
    }
  })
  const { id, nama_kelas, tingkat, jurusan_id } = kelas
  return {
    kelas: { id, nama_kelas, tingkat, jurusan_id, jurusan_nama: majorOf(records, kelas).konsentrasi_keahlian },
    ...headOf(records, kelas, semester),
    mapel: subjects.map(({ line }) => line),
    students,
  }
}

function exportLeger(call: Call) {
  const { kelas, semester, tahun_pelajaran, mapel, students } = legerOf(call)
  // `legerOf` lets readers of the class have an empty ledger, but a workbook without a single
  // pupil is refused.
  if (!students.length) throw new Refusal(422, 'Leger ini tidak memuat siswa yang boleh Anda lihat.')
  const title = `LEGER NILAI ${kelas.nama_kelas} - Semester ${semester.nama_semester} ${tahun_pelajaran.tahun}`
  const subjects = mapel.map(({ mapel_name }) => mapel_name)
  // The sheet is made of bare arrays, so the order here has to match that of the rows below.
  const head = ['NO', 'NIS', 'NAMA SISWA', ...subjects, 'JUMLAH', 'RATA-RATA', 'PERINGKAT', 'SAKIT', 'IZIN', 'ALPA']
  const rows = students.map(({ nis, nama_siswa, nilai, total, rata_rata, rank, sakit, izin, alpa }, place) => {
    // `nilai` is keyed by subject. Reading it in the order of `mapel` keeps each grade under its
    // heading, and a subject without a grade keeps its cell.
    const finals = mapel.map(({ mapel_id }) => nilai[mapel_id] ?? null)
    return [place + 1, nis, nama_siswa, ...finals, total, rata_rata, rank, sakit, izin, alpa]
  })
  return workbook(`Leger ${kelas.nama_kelas}.xlsx`, { Leger: [[title], [], head, ...rows] })
}

/**
 * A count that is left out becomes 0 and does not mean unchanged: if the attendance has 3 days,
 * that 0 is stored as a typed value.
 */
const days = z.number().min(0).max(365).default(0)

export const reports: Family = {
  actions: [
    { method: 'get', path: 'rapor/detail', who: pupilReaders, run: detail },
    { method: 'get', path: 'rapor/leger', who: pupilReaders, run: (call) => ({ data: legerOf(call) }) },
    { method: 'get', path: 'rapor/leger/export', who: classReaders, run: exportLeger },
    action({
      method: 'put',
      path: 'rapor/ringkasan',
      who: ['rapor.manage', own.homeroom()],
      body: {
        siswa_id: required(is.id, 'Siswa wajib dipilih.'),
        kelas_id: is.id,
        tahun_pelajaran_id: is.id,
        semester_id: is.id,
        sakit: days,
        izin: days,
        alpa: days,
        ...texts('catatan_wali', 'catatan_kokurikuler', 'keputusan_transisi'),
      },
      run: (call) => {
        const { records, body, allowed, announce } = call
        // Leading a class today gives no say over those who sat in it in earlier years.
        const semester = semesterIn(records, body)
        const siswa = allowedPupil(call, body.siswa_id, semester)
        // The attendance's own count is needed to tell what was typed from what was merely sent
        // back.
        const { daily } = summaryOf(call, siswa, semester)
        const settled = outcomeOf(call, siswa, semester)
        // A settled outcome may be sent again as it is. A different one is a conflict, and so is
        // leaving it out.
        if (settled && settled !== text(body.keputusan_transisi))
          throw new Refusal(
            409,
            'Hasil akhir tahun siswa ini sudah ditetapkan. Ubah melalui Sidang Pleno, atau pindahkan kelasnya di Data Siswa.',
          )
        // What is as the attendance counts it goes on with it.
        const own = (kind: keyof typeof daily) => (body[kind] === (daily[kind] ?? 0) ? null : body[kind])
        // What stands after `...body` wins, so class, year and semester are those found here and
        // not those sent. `own` turns a count equal to the attendance into null: with 3 days
        // counted, 3 becomes null and 4 stays 4. `dari_lembar` is carried over from the stored
        // row, since this one is built anew and would otherwise lose what a grade sheet had
        // entered.
        const summary = allowed({
          ...body,
          sakit: own('sakit'),
          izin: own('izin'),
          alpa: own('alpa'),
          id: summaryId(siswa.id, semester),
          kelas_id: enrolledIn(records, siswa, semester).id,
          tahun_pelajaran_id: semester.tahun_pelajaran_id,
          semester_id: semester.id,
          catatan_wali: text(body.catatan_wali),
          catatan_kokurikuler: text(body.catatan_kokurikuler),
          keputusan_transisi: text(body.keputusan_transisi),
          dari_lembar: records.get('rapor/ringkasan', summaryId(siswa.id, semester))?.dari_lembar,
        })
        records.put('rapor/ringkasan', summary)
        // Comes after the put, so whoever reads again on this news can find the new summary.
        announce('rapor_summary_update')
        return { data: summary, message: 'Catatan wali kelas disimpan.' }
      },
    }),
  ],
}
