/*
 * Takes class sheets from outside links into the school's own grades, in steps. A scan lists the
 * files of a folder, a fetch stages the head of each sheet as a row, preview and pre-sync show
 * what the sheet holds and what it matches, and sync writes pupils, grades and report summaries.
 * The staged row keeps no grades, so the later steps read the sheet again through its source_url.
 * Pre-sync and sync share slotsOf and pupilWith, so a change to the matching there reaches both
 * the report and the writing.
 */
import { z } from 'zod'

import type { StagingClassPreview, StagingPreSyncReport } from '../../src/grades/sheet-import/records.ts'
import { enrol } from '../academic/seating.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { holdersOf } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { isThisYear, kelasIn, kelasOf, saveGrade, sheetIn, subjectsOf, type Kelas, type Semester } from './book.ts'
import { summaryId, summaryOf } from './card.ts'
import {
  bareLink,
  folderFiles,
  folderLink,
  linkOf,
  readClassSheet,
  sheetSubjects,
  unknownLink,
} from './outsideSheets.ts'

const path = 'rapor/staging'
type Staged = Row<typeof path>

const writers = 'rapor.manage'
const readers = [writers, holdersOf('KEPALA_SEKOLAH')]

export const candidateClasses = (records: Records) =>
  records.find('academic/kelas').map(({ id, nama_kelas, jurusan_id }) => {
    const jurusan = records.get('academic/jurusan', jurusan_id)
    return { id, nama_kelas, jurusanNama: jurusan?.nama, jurusanKode: jurusan?.kode }
  })

const links = { urls: required(is.list(is.text), 'Minimal satu tautan diperlukan') }
/**
 * The keys of kelas_by_url are the links exactly as sent in urls, not their bare form, because
 * ingest looks them up by the sent text.
 */
const ingesting = { ...links, kelas_by_url: is.map(is.id) }

/** A link that fails does not hold up the others. */
function ingest({ records, body }: CallWith<typeof ingesting>) {
  const [results, errors] = [[] as { id: string; is_updated: boolean }[], [] as { error: string }[]]
  for (const url of body.urls) {
    try {
      const { head } = readClassSheet(records, bareLink(url))
      // source_url identifies a sheet. Fetching it again reuses the id and last_synced_at of its
      // row and sets the status back to READY.
      const [before] = records.find(path, { source_url: head.source_url })
      const chosen = body.kelas_by_url?.[url]
      // A class chosen now wins over the one staged before. Without either it stays null, and
      // slotsOf then goes by the class name in the sheet.
      const kelas_id = chosen ? kelasIn(records, { kelas_id: chosen }).id : (before?.kelas_id ?? null)
      const id = before?.id ?? crypto.randomUUID()
      records.put(path, { ...head, id, kelas_id, status: 'READY', last_synced_at: before?.last_synced_at ?? null })
      results.push({ id, is_updated: !!before })
    } catch (error) {
      // Only a Refusal becomes an entry in errors. Anything else ends the whole request, so that a
      // fault in the program is not reported as a bad link.
      if (!(error instanceof Refusal)) throw error
      errors.push({ error: error.message })
    }
  }
  return { data: { results, errors } }
}

function preview({ records, id }: Call): StagingClassPreview {
  const staged = found(records.get(path, id))
  // The rows come from the sheet as it reads now, while the head fields are those of the last
  // fetch.
  const { rows } = readClassSheet(records, staged.source_url)
  return {
    ...staged,
    sumatif_sheet_data: rows.map(({ no, nis, nisn, nama, grades }) => {
      // sumatif_akhir is taken out of the slots and shown as nilai_akhir, and the mean joins them
      // as rata_rata. The remaining slots keep their own keys.
      const scores = grades.map(({ subject, slots: { sumatif_akhir, ...slots }, mean }) => [
        subject,
        { ...slots, rata_rata: mean, nilai_akhir: sumatif_akhir },
      ])
      return { no, nis, nisn, nama, scores: Object.fromEntries(scores) }
    }),
    cp_sheet_data: rows.map(({ grades, ...row }) => ({
      ...row,
      mapelGrades: Object.fromEntries(
        grades.map((one) => [one.subject, { nilai_rapor: one.written, capaian_kompetensi: one.deskripsi_cp }]),
      ),
    })),
  }
}

/**
 * The semester is sought only within the year that the sheet names, since the same semester name
 * comes back in other years. An unknown year therefore leaves the semester undefined too. For the
 * class, the staged kelas_id comes first, and the name counts only when that id finds nothing.
 */
function slotsOf(records: Records, staged: Staged) {
  const [year] = records.find('academic/tahun-pelajaran', { tahun: staged.tahun_pelajaran_nama })
  const [semester] = year
    ? records.find('academic/semester', { tahun_pelajaran_id: year.id, nama_semester: staged.semester })
    : []
  const named = records.find('academic/kelas').find(({ nama_kelas }) => isSameName(nama_kelas, staged.nama_kelas))
  return { year, semester, kelas: records.get('academic/kelas', staged.kelas_id) ?? named }
}

/** By the NIS, else the NISN. Where two share a number by mistake, the name tells them apart. */
function pupilWith(records: Records, { nis, nisn, nama }: Record<'nis' | 'nisn' | 'nama', string>) {
  // The NISN is used only when the NIS is empty: a NIS that nobody has is not tried again by NISN.
  // With both empty there is no match, even if the name is known.
  const numbered = nis || nisn ? records.find('academic/siswa', nis ? { nis } : { nisn }) : []
  // A single hit is taken whatever its name, so a different spelling in the sheet does no harm.
  // With two or more hits the name must agree, or the pupil counts as not found.
  return numbered.find(({ nama_siswa }) => numbered.length === 1 || isSameName(nama_siswa, nama))
}

function check({ records, id }: Call): StagingPreSyncReport {
  const staged = found(records.get(path, id))
  const { year, semester, kelas } = slotsOf(records, staged)
  const students = readClassSheet(records, staged.source_url).rows.map(({ nama, nis, nisn }) => ({ nama, nis, nisn }))
  // Holds the same objects as students, which lets the report below split off the matched ones
  // with includes.
  const unmatched = students.filter((student) => !pupilWith(records, student))
  const subjects = records.find('academic/mapel')
  // A subject may stand once for each grade, or major, under one name: that of the class is meant.
  const likelyFirst = [...(kelas && semester ? subjectsOf(records, kelas, semester) : []), ...subjects]
  // The first hit wins, so the order of likelyFirst decides between subjects of one name. The
  // school's other subjects still follow, which gives a suggestion even when the class does not
  // have the subject. The pairs become suggestedMapping, in the shape that sync takes as
  // subject_mapping.
  const matched = sheetSubjects.flatMap((raw) => {
    const mapel = likelyFirst.find(({ nama_mapel }) => isSameName(nama_mapel, raw))
    return mapel ? { raw, matchedId: mapel.id } : []
  })
  return {
    academicSlots: {
      tahunPelajaran: { isReady: !!year, raw: staged.tahun_pelajaran_nama },
      semester: { isReady: !!semester, raw: staged.semester },
      kelas: {
        id: kelas?.id,
        isReady: !!kelas,
        raw: staged.nama_kelas,
        jurusanNama: staged.jurusan_nama,
        candidateClasses: candidateClasses(records),
      },
    },
    studentSlots: {
      matched: students.filter((one) => !unmatched.includes(one)),
      unmatched,
      unmatchedCount: unmatched.length,
    },
    subjectSlots: { matched, unmatched: sheetSubjects.filter((name) => !matched.some(({ raw }) => raw === name)) },
    suggestedMapping: Object.fromEntries(matched.map(({ raw, matchedId }) => [raw, matchedId])),
    allTenantSubjects: subjects.map((mapel) => ({
      id: mapel.id,
      kode_mapel: mapel.kode_mapel,
      nama_mapel: mapel.nama_mapel,
    })),
  }
}

/**
 * subject_mapping goes from the subject name in the sheet to a subject id. An empty id or 'IGNORE'
 * leaves that subject out, as does a missing entry.
 */
const syncing = {
  auto_register_siswa: is.flag,
  subject_mapping: z.record(z.string(), z.string()).optional(),
  sumber_nilai_rapor: is.oneOf('FORMULA_SUMATIF', 'NILAI_SHEET'),
  kelas_id: is.id,
}

/** Whom only a sheet of an earlier year names is not taken for a pupil of today. */
function register(records: Records, { nama, nis }: { nama: string; nis: string }, kelas: Kelas, semester: Semester) {
  const status = isThisYear(records, semester) ? 'AKTIF' : 'TIDAK_AKTIF'
  const siswa = { id: crypto.randomUUID(), nama_siswa: nama, nis, kelas_id: kelas.id, status }
  // Has to come before the put, so that a number it refuses does not end up on a new pupil.
  refuseUsedNumbers(records, 'academic/siswa', siswa)
  records.put('academic/siswa', siswa)
  // Directly after this, sync asks kelasOf for the pupil's class in this semester. Without the
  // enrolment the new pupil could be turned away there.
  enrol(records, siswa.id, kelas.id, semester)
  return siswa
}

/** Only pupils of the chosen class get grades. */
function sync(call: CallWith<typeof syncing>) {
  const { records, id, body, announce } = call
  const staged = found(records.get(path, id))
  const { semester, kelas: matched } = slotsOf(records, staged)
  // A class sent with the request overrides the one that slotsOf found.
  const kelas = body.kelas_id ? kelasIn(records, body) : matched
  if (!semester || !kelas) throw new Refusal(422, 'Periode dan kelas lembar ini belum cocok dengan data sekolah.')
  // Each mapped subject is resolved to a grade sheet of this class and semester before the first
  // row is written.
  const mapping = new Map(
    Object.entries(body.subject_mapping ?? {})
      .filter(([, mapel]) => mapel && mapel !== 'IGNORE')
      .map(([raw, mapel]) => [
        raw,
        sheetIn(records, { kelas_id: kelas.id, mapel_id: mapel, semester_id: semester.id }),
      ]),
  )
  // Three names mapped to two subjects give 2 < 3 and are refused. Otherwise two columns would be
  // saved for the same pupil and subject.
  if (new Set([...mapping.values()].map(({ mapel }) => mapel.id)).size < mapping.size) {
    throw new Refusal(422, 'Dua mata pelajaran di sheet dipetakan ke mata pelajaran yang sama.')
  }

  // totalNilaiSynced counts one for each pupil and mapped subject, totalRaporSynced one for each
  // pupil. Five pupils with three mapped subjects give 15 and 5.
  const result = { totalNilaiSynced: 0, totalRaporSynced: 0, autoProvisionedCount: 0, unmappedStudents: [] as string[] }
  for (const row of readClassSheet(records, staged.source_url).rows) {
    const known = pupilWith(records, row)
    // Registering needs both the flag and a NIS in the row. An unknown pupil without a NIS is
    // listed as unmapped instead.
    const siswa = known ?? (body.auto_register_siswa && row.nis ? register(records, row, kelas, semester) : undefined)
    // A known pupil who sits in another class that semester is listed by name and not moved.
    if (!siswa || kelasOf(records, siswa, semester)?.id !== kelas.id) {
      result.unmappedStudents.push(row.nama)
      continue
    }
    if (!known) result.autoProvisionedCount += 1
    for (const { subject, slots, written, deskripsi_cp } of row.grades) {
      const sheet = mapping.get(subject)
      if (!sheet) continue
      saveGrade(
        records,
        siswa.id,
        sheet,
        { ...slots, deskripsi_cp, nilai_rapor_final: written },
        body.sumber_nilai_rapor === 'NILAI_SHEET',
      )
      result.totalNilaiSynced += 1
    }
    const { daily, notes } = summaryOf(call, siswa, semester)
    const id = summaryId(siswa.id, semester)
    // Read before the put below, because isTyped compares this row with what the last sync took
    // from the sheet.
    const stored = records.get('rapor/ringkasan', id)
    // After an earlier sync, a field counts as typed when it differs from the value kept in
    // dari_lembar: with 2 taken then, a stored 3 is typed, but a stored 2 may be replaced by the
    // sheet's new number. Without dari_lembar, anything but null or an empty text counts, so 0
    // does too.
    const isTyped = (field: keyof typeof row.kehadiran | 'catatan_wali') =>
      stored?.dari_lembar ? stored[field] !== stored.dari_lembar[field] : (stored?.[field] ?? '') !== ''
    /** What the homeroom teacher has typed stays, also a zero, and so do the days that the school has counted itself. */
    const taken = (kind: keyof typeof daily) => (isTyped(kind) || daily[kind] !== null ? null : row.kehadiran[kind])
    // A typed count is kept. Where the school has counted days itself and nothing is typed, the
    // result is null: with daily.sakit at 1 and 4 in the sheet, neither number is stored here.
    const days = (kind: keyof typeof daily) => (isTyped(kind) ? stored?.[kind] : null) ?? taken(kind)
    // The named fields stand after the notes so that they win over them. dari_lembar gets only
    // what was taken from the sheet, with null for a typed field, and thus the next sync still
    // sees that field as typed.
    records.put('rapor/ringkasan', {
      id,
      siswa_id: siswa.id,
      kelas_id: kelas.id,
      semester_id: semester.id,
      tahun_pelajaran_id: semester.tahun_pelajaran_id,
      ...notes,
      sakit: days('sakit'),
      izin: days('izin'),
      alpa: days('alpa'),
      catatan_wali: isTyped('catatan_wali') ? text(stored?.catatan_wali) : row.catatanWali || notes.catatan_wali,
      dari_lembar: {
        sakit: taken('sakit'),
        izin: taken('izin'),
        alpa: taken('alpa'),
        catatan_wali: isTyped('catatan_wali') ? null : row.catatanWali,
      },
    })
    result.totalRaporSynced += 1
  }
  // Refuses when no pupil already known was written and some rows were left over. With 28
  // unmapped, 0 written gives 0 = 0, and 2 written that are both new give 2 = 2; a single known
  // pupil of the class lets the sync pass. Both counts are final only after the loop.
  if (result.totalRaporSynced === result.autoProvisionedCount && result.unmappedStudents.length) {
    throw new Refusal(422, `Siswa pada lembar ini tidak terdaftar di kelas ${kelas.nama_kelas}. Periksa kelas tujuan.`)
  }
  // Stores the class that was really used, so that a later pre-sync or sync starts from it and not
  // from the name.
  records.put(path, { ...staged, kelas_id: kelas.id, status: 'SYNCED', last_synced_at: new Date().toISOString() })
  announce('nilai_update')
  if (result.autoProvisionedCount) announce('siswa_update')
  return { data: result }
}

export const staging: Family = {
  actions: [
    { method: 'get', path, who: readers, run: ({ records }) => ({ data: records.find(path) }) },
    action({
      method: 'post',
      path: `${path}/scan`,
      who: writers,
      body: links,
      run: ({ records, body: { urls } }) => {
        // Links other than the known folder become error entries and are not thrown, so they do
        // not hide the files. The files are listed once, however often the folder is sent.
        const unknown = urls.filter((url) => bareLink(url) !== folderLink)
        const files = (unknown.length < urls.length ? folderFiles : []).map((file) => {
          const [staged] = records.find(path, { source_url: file.url })
          return { ...file, is_already_staged: !!staged, staged_info: staged && { nama_kelas: staged.nama_kelas } }
        })
        return { data: { files, errors: unknown.map((url) => ({ error: unknownLink(url, folderLink).message })) } }
      },
    }),
    action({ method: 'post', path: `${path}/fetch`, who: writers, body: ingesting, run: ingest }),
    { method: 'get', path: `${path}/:id/preview`, who: readers, run: (call) => ({ data: preview(call) }) },
    { method: 'get', path: `${path}/:id/pre-sync`, who: writers, run: (call) => ({ data: check(call) }) },
    action({ method: 'post', path: `${path}/:id/sync`, who: writers, body: syncing, run: sync }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: writers,
      run: ({ records, id }) => {
        // Removes the staging row. Nothing here takes back grades that a sync has saved.
        records.remove(path, found(records.get(path, id)).id)
        return { data: null, message: 'Lembar dihapus.' }
      },
    },
  ],
  seeds: {
    cakrawala: {
      [path]: (school) => {
        const staged = (kelas: string, last_synced_at: string | null): Staged => ({
          ...readClassSheet(school, linkOf(kelas)).head,
          id: `lembar-${kelas}`,
          kelas_id: null,
          status: last_synced_at ? 'SYNCED' : 'READY',
          last_synced_at,
        })
        // Gives one sheet that is READY and one that is SYNCED, dated three days before today.
        // Both have no kelas_id, so their class is found by name.
        return [staged('x-dkv-1', null), staged('xii-kul-1', momentOf(addDays(today(), -3), '10:15'))]
      },
    },
  },
}
