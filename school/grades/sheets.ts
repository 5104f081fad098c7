/*
 * Reads, saves, imports and exports the grades of one subject in one class and semester. The four
 * actions all begin with openSheet, which finds the sheet, checks the caller against it and lists
 * its pupils. Both ways of writing end in saveGrade and announce once after the last row, but they
 * treat gaps differently: the bulk save sends null for a missing slot, while the import passes on
 * only the cells that are filled.
 */
import { z } from 'zod'

import { mapSlots, SLOT_KEYS, SUMATIF_SLOTS } from '../../src/grades/nilai.ts'
import { withRight } from '../engine/access.ts'
import { action, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { workbook } from '../engine/files.ts'
import {
  about,
  classReaders,
  gradeOf,
  gradingRight,
  itsTeachers,
  pupilsOf,
  saveGrade,
  sheetIn,
  type Grade,
  type Sheet,
} from './book.ts'

const outOfRange = 'Nilai harus berkisar antara 0 - 100.'
/**
 * Both ends are allowed. NaN fails both comparisons, which is how importSheet refuses text that is
 * not a number.
 */
const isScore = (value: number) => value >= 0 && value <= 100

/**
 * Null and undefined pass, so that a score can be left empty or cleared.
 */
export const score = z
  .number()
  .refine(isScore, { params: { message: outOfRange } })
  .nullish()
export const sheetFields = {
  kelas_id: required(is.id, 'Kelas wajib dipilih.'),
  mapel_id: required(is.id, 'Mata pelajaran wajib dipilih.'),
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
}
export const writers = ['rapor.manage', ...withRight(gradingRight, itsTeachers)]
const readers = [...classReaders, itsTeachers]

/**
 * The right depends on the sheet, so the sheet has to be found first. The result of allowed is not
 * looked at: a caller without the right can be stopped only by a throw.
 */
export function openSheet(call: Call, ids: Parameters<typeof sheetIn>[1]) {
  const sheet = sheetIn(call.records, ids)
  call.allowed(about(sheet))
  return { sheet, pupils: pupilsOf(call.records, sheet.kelas, sheet.semester) }
}

const saveRow = {
  siswa_id: required(is.id),
  ...mapSlots(() => score),
  nilai_rapor_final: score,
  deskripsi_cp: is.text,
  // The same once more, under other names.
  nilai_akhir_sumatif: score,
  nilai: score,
  ...texts('capaian_kompetensi', 'catatan_deskripsi'),
}
const saving = { ...sheetFields, scores: required(is.list(is.object(saveRow)), 'Daftar nilai wajib dikirim.') }

function saveSheet(call: CallWith<typeof saving>) {
  const { records, body } = call
  const { sheet, pupils } = openSheet(call, body)
  for (const row of body.scores) {
    if (!pupils.some(({ id }) => id === row.siswa_id)) {
      // A sheet lists today's pupils. One who came after its semester must not hold up the others with an empty row.
      if (SLOT_KEYS.every((slot) => (row[slot] ?? null) === null) && (row.nilai_rapor_final ?? null) === null) continue
      const name = records.get('academic/siswa', row.siswa_id)?.nama_siswa ?? 'Siswa'
      throw new Refusal(422, `${name} tidak terdaftar di kelas ${sheet.kelas.nama_kelas} pada semester ini.`)
    }
    // Each slot is passed, with null for one the row lacks. A client must therefore send the full
    // row, not just the cell that changed.
    saveGrade(records, row.siswa_id, sheet, {
      ...mapSlots((slot) => row[slot] ?? null),
      nilai_rapor_final: row.nilai_rapor_final ?? null,
      deskripsi_cp: text(row.deskripsi_cp),
    })
  }
  call.announce('nilai_update')
  return { data: { saved: body.scores.length }, message: 'Nilai berhasil disimpan.' }
}

const competence = 'CAPAIAN KOMPETENSI (CP)'
/**
 * NIS has to stay first and the competence last, because the export cuts off both ends to get the
 * slot titles alone.
 */
const headings = ['NIS', ...SUMATIF_SLOTS.map(({ title }) => title.toUpperCase()), competence]

/** All rows or none. An empty cell leaves the stored value as it is. */
function importSheet(call: CallWith<typeof sheetFields>) {
  const { records, rows = [] } = call
  const { sheet, pupils } = openSheet(call, call.body)
  // The header is the first row that holds all the headings, in whatever order or case and with
  // other columns between them. An empty file has none and is refused too. The rows above it serve
  // to tell which sheet the file belongs to.
  const head = rows.findIndex((row) => headings.every((heading) => row.some((cell) => cell.toUpperCase() === heading)))
  if (head < 0) throw new Refusal(422, 'Berkas bukan format impor nilai. Unduh format Excel lalu isi kembali.')
  refuseOtherSheet(rows.slice(0, head).flat(), sheet)
  const places = rows[head]!.map((cell) => cell.toUpperCase())
  const seen = new Set<string>()

  // Entries are taken before the slice, so index still counts from the top of the file. With the
  // header at index 4, the first pupil has index 5 and is reported as Baris 6.
  for (const [index, cells] of [...rows.entries()].slice(head + 1)) {
    // A lone dash counts as empty. So does a column that is not there: indexOf gives -1, and no
    // cell stands at that place.
    const cell = (heading: string) => (cells[places.indexOf(heading)] ?? '').replace(/^[-—]$/, '')
    const refuse = (reason: string) => new Refusal(422, `Baris ${index + 1}: ${reason}`)
    const changes: Partial<Grade> = cell(competence) ? { deskripsi_cp: cell(competence) } : {}
    for (const { key, title } of SUMATIF_SLOTS) {
      // Accepts a decimal comma and keeps one decimal: "87,25" becomes 87.25, then 872.5, rounded
      // to 873 and stored as 87.3.
      const typed = cell(title.toUpperCase()).replace(',', '.')
      if (typed && !isScore(Number(typed))) throw refuse(outOfRange)
      if (typed) changes[key] = Math.round(Number(typed) * 10) / 10
    }
    // Comes before the search for the pupil, so that blank or unfilled rows cannot cause a
    // refusal.
    if (!Object.keys(changes).length) continue
    const [nis, name] = [cell('NIS'), cell('NAMA SISWA')]
    // The template names a pupil without NIS by the NISN; without either, only the name is left.
    const [pupil, namesake] = pupils.filter((one) =>
      nis ? (one.nis || one.nisn) === nis : !one.nis && one.nama_siswa === name,
    )
    // A second hit is refused like none at all, since the grade could belong to either pupil.
    if (!pupil || namesake) throw refuse(`NIS "${nis}" tidak ditemukan di kelas ${sheet.kelas.nama_kelas}.`)
    // A repeated pupil is refused, as the later row could replace what the earlier one has just
    // set.
    if (seen.has(pupil.id)) throw refuse(`NIS "${nis}" muncul lebih dari sekali.`)
    seen.add(pupil.id)
    saveGrade(records, pupil.id, sheet, changes)
  }
  if (!seen.size) throw new Refusal(422, 'Berkas belum berisi nilai.')
  call.announce('nilai_update')
  return { data: { imported: seen.size }, message: `Nilai ${seen.size} siswa berhasil diimpor.` }
}

/** A class's templates all hold the same pupils: only the title tells one subject's from another's. */
function refuseOtherSheet(above: string[], { kelas, mapel, semester }: Sheet) {
  // For Matematika in X DKV 1 the title must end in "— MATEMATIKA (X DKV 1)". The dash is part of
  // the comparison, so that a subject whose name is merely the end of a longer one does not pass.
  // A file without a title or period line is not refused here.
  const title = above.find((cell) => cell.startsWith('FORMAT IMPOR NILAI RAPOR'))
  if (title && !title.endsWith(`— ${mapel.nama_mapel} (${kelas.nama_kelas})`.toUpperCase())) {
    throw new Refusal(422, `Berkas ini bukan untuk ${mapel.nama_mapel} kelas ${kelas.nama_kelas}.`)
  }
  const period = above.find((cell) => cell.startsWith('Tahun Pelajaran:'))
  if (period && !period.endsWith(semester.nama_semester)) {
    throw new Refusal(422, `Berkas ini bukan untuk semester ${semester.nama_semester}.`)
  }
}

export const sheets: Family = {
  actions: [
    {
      method: 'get',
      path: 'rapor/nilai',
      who: readers,
      run: (call) => {
        const { sheet, pupils } = openSheet(call, call.query)
        // Pupils without a grade are left out, unlike in the export, which lists them with empty
        // cells.
        const data = pupils.flatMap(({ id, nama_siswa, nis }) => {
          const grade = gradeOf(call.records, id, sheet)
          return grade ? { ...grade, Siswa: { nama_siswa, nis } } : []
        })
        return { data }
      },
    },
    action({ method: 'post', path: 'rapor/nilai/sumatif-massal', who: writers, body: saving, run: saveSheet }),
    action({
      method: 'post',
      path: 'rapor/nilai/import',
      who: writers,
      sheet: true,
      body: sheetFields,
      run: importSheet,
    }),
    {
      method: 'get',
      path: 'rapor/nilai/export-erapor',
      who: readers,
      run: (call) => {
        const { sheet, pupils } = openSheet(call, call.query)
        const rows = pupils.map(({ id, nis, nisn, nama_siswa }, place) => {
          const grade = gradeOf(call.records, id, sheet)
          // The order has to match the header below: the slots as in SUMATIF_SLOTS, then the
          // report mark, then the competence.
          const values = [...SLOT_KEYS, 'nilai_rapor_final', 'deskripsi_cp'] as const
          return [place + 1, text(nis), text(nisn), nama_siswa, ...values.map((field) => grade?.[field] ?? null)]
        })
        const head = ['NO', 'NIS', 'NISN', 'NAMA SISWA', ...headings.slice(1, -1), 'NILAI RAPOR', competence]
        return workbook('e-Rapor.xlsx', { 'Nilai Rapor': [head, ...rows] })
      },
    },
  ],
}
