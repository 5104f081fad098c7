/*
 * Gives out student numbers (NIS) and brings phone numbers into one form. The GET action shows the
 * prefix and how many wait in each class; the POST action works the prefix out again and writes
 * the numbers. Both rest on `freePrefix` and `studentsIn`, so the preview matches the run as long
 * as the records have not changed in between. Newcomers without a number come before everyone else
 * in both.
 */
import { parseTahunRange } from '../../src/students/promotion/years.ts'
import type { NisGenerationClass } from '../../src/students/rules.ts'
import { hasRealNis } from '../../src/students/status.ts'
import { activeSemester, activeYear } from '../academic/periods.ts'
import { isGenap } from '../academic/seating.ts'
import { tidyPhone } from '../communication/whatsapp/outbox.ts'
import { action, found, text, type Answer, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { schoolYearOf, today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { office } from './keepers.ts'

const path = 'academic/siswa'
/**
 * Compares digits as numbers, so `X AKL 2` stands before `X AKL 10`.
 */
const byName = new Intl.Collator('id', { numeric: true })

/** Newcomers who wait for the next year have their numbers before its first day, and before all others. */
const newcomersOf = (records: Records) =>
  records.find(path, { status: 'AKTIF_PPDB' }).filter(({ kelas_id, nis }) => !!kelas_id && !hasRealNis(nis))

/**
 * Their school year or the one at work, `2627`, which may begin before its time. Every run counts from 1, so a later one
 * of the same year adds its number: `26271`.
 */
function freePrefix(records: Records) {
  // The first newcomer decides the year for the whole run.
  const [newcomer] = newcomersOf(records)
  const now = parseTahunRange(activeYear(records)?.tahun).start || schoolYearOf(today()).start
  // A day in the holidays after a year counts to that year, but whoever still waits then belongs to the next one.
  const semester = activeSemester(records)
  const earliest = semester && isGenap(semester) ? now + 1 : now
  // In the even semester of 2026/2027 `earliest` is 2027, so a newcomer gets `2728` even if the
  // entry date still falls in the old year. With no newcomer waiting the prefix is `2627`.
  // `Math.max` also lets a later entry date push the year further on.
  const year = (newcomer ? Math.max(earliest, schoolYearOf(newcomer.tanggal_masuk ?? today()).start) : now) % 100
  // Cutting the five digits of the count leaves the prefix: `262700416` gives `2627`, and
  // `2627100001` gives `26271`.
  const used = new Set(records.find(path).map(({ nis }) => text(nis).trim().slice(0, -5)))
  // Run 0 adds nothing, so `2627` is tried first, then `26271`, `26272` and so on. The set is
  // finite, so a free one is found.
  for (let run = 0; ; run += 1) {
    const prefix = `${year}${year + 1}${run || ''}`
    if (!used.has(prefix)) return prefix
  }
}

/**
 * While one newcomer anywhere lacks a number, every class yields its newcomers and the active
 * students have to wait.
 */
const studentsIn = (records: Records, kelas_id: string) =>
  records.find(path, { kelas_id, status: newcomersOf(records).length ? 'AKTIF_PPDB' : 'AKTIF' })

function plan({ records }: Call): Answer {
  const classes = records.find('academic/kelas').map(({ id, nama_kelas, jurusan_id }): NisGenerationClass => {
    const jurusan = records.get('academic/jurusan', jurusan_id)
    return {
      kelasId: id,
      namaKelas: nama_kelas,
      namaJurusan: text(jurusan?.singkatan || jurusan?.nama),
      jumlahSiswa: studentsIn(records, id).filter(({ nis }) => !hasRealNis(nis)).length,
    }
  })
  const waiting = classes.filter(({ jumlahSiswa }) => jumlahSiswa > 0)
  // The prefix is a preview and reserves nothing.
  return {
    data: { prefix: freePrefix(records), classes: waiting.sort((a, b) => byName.compare(a.namaKelas, b.namaKelas)) },
  }
}

const phones = ['no_hp', 'no_hp_ortu', 'no_hp_ayah', 'no_hp_ibu', 'no_hp_wali'] as const

/** Every number in the form `0812…`. */
function normalizePhones({ records, announce }: Call): Answer {
  // Counts phone numbers, not students: one student with four numbers adds four to the total.
  const result = { total: 0, updated: 0, unchanged: 0, invalid: 0 }
  for (const siswa of records.find(path)) {
    const changes: Partial<Record<(typeof phones)[number], string>> = {}
    for (const field of phones.filter((name) => siswa[name])) {
      const number = tidyPhone(siswa[field])
      // An invalid number is counted but left as it was written, so that no entry is lost.
      const outcome = !number ? 'invalid' : number === siswa[field] ? 'unchanged' : 'updated'
      if (outcome === 'updated') changes[field] = number
      result[outcome] += 1
      result.total += 1
    }
    // Written once per student, with all changed fields together, and not at all where nothing
    // changed.
    if (Object.keys(changes).length) records.put(path, { ...siswa, ...changes })
  }
  announce('siswa_update')
  return { data: result, message: `${result.updated} nomor diperbarui.` }
}

export const numbers: Family = {
  actions: [
    { method: 'get', path: `${path}/generate-nis`, who: office, run: plan },
    action({
      method: 'post',
      path: `${path}/generate-nis`,
      who: office,
      body: { kelas_ids: required(is.list(is.id)) },
      run: ({ records, body, announce }) => {
        const prefix = freePrefix(records)
        // Everyone is gathered before the first number is written. `studentsIn` depends on who
        // still lacks one, so writing in between could switch it from newcomers to active students
        // halfway. The Set keeps a class that is named twice from being numbered twice.
        const students = [...new Set(body.kelas_ids)].flatMap((id) =>
          studentsIn(records, found(records.get('academic/kelas', id)).id).sort((a, b) =>
            byName.compare(a.nama_siswa, b.nama_siswa),
          ),
        )
        // Those with a real NIS drop out before the places are counted, which leaves no gaps: the
        // first gets `262700001`, the next `262700002`. The count runs on through the classes, in
        // the order of the request and by name within each.
        const given = students
          .filter(({ nis }) => !hasRealNis(nis))
          .map((siswa, place) => ({ ...siswa, nis: prefix + String(place + 1).padStart(5, '0') }))
        for (const siswa of given) records.put(path, siswa)
        announce('siswa_update')
        const generated = given.length
        return {
          data: { generated, skipped: students.length - generated, first: given[0]?.nis, last: given.at(-1)?.nis },
          message: `${generated} NIS dibuat.`,
        }
      },
    }),
    { method: 'post', path: `${path}/normalize-wa-phones`, who: office, run: normalizePhones },
  ],
}
