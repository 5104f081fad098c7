/*
 * Gathers a pupil's final values over the semesters of their course and turns them into a
 * transcript, as data or as printed letters. One row is built for each subject and one column for
 * each semester number; the transcript then adds means, exam, internship and graduation status.
 * The letters go through one shared builder, which checks access first and eligibility second, and
 * only then asks for the content of the paper. Nothing is stored here: each answer is worked out
 * anew from the records.
 */
import { found, Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import { pdf } from '../engine/files.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records } from '../engine/store.ts'
import { careerOf } from '../internship/masterBook.ts'
import { graduateOf, hasPassed } from '../office/graduates.ts'
import { longDate, signerOf } from '../office/signer.ts'
import { principalIn } from '../platform/principal.ts'
import { courseOf, finalOf, lastClassOf, meanOf, type Kelas, type Semester, type Siswa } from './book.ts'
import { allowedPupil, eligibilityOf, majorOf, placementOf, printedSubjects, pupilReaders } from './card.ts'
import { takenBy } from './religions.ts'

/**
 * Derived from what the card prints, so a change of the card's subjects reaches the transcript's
 * types as well.
 */
type Taught = ReturnType<typeof printedSubjects>

/** A pupil's final values, by subject and by the number of the semester. `taughtIn` may remember what classmates share. */
export function finalsOf(
  records: Records,
  siswa: Siswa,
  taughtIn: (kelas: Kelas, semester: Semester) => Taught = (...of) => printedSubjects(records, ...of),
) {
  // The order of the course matters below: later entries overwrite a subject's details, and a
  // repeated number replaces earlier values.
  const course = courseOf(records, siswa)
  // Rows stand in the order in which subjects first turn up. `ids` gathers each id under which a
  // subject was taught, and `finals` is keyed by semester number, not by semester id.
  const subjects: (Taught[number]['line'] & { ids: string[]; finals: Record<number, number | null> })[] = []
  // Semesters with at least one final value. The column headings need them to tell a graded
  // attempt from one that has just begun.
  const graded = new Set<string>()
  for (const { kelas, semester, number } of course) {
    const taken = takenBy(records, siswa, taughtIn(kelas, semester))
    // Keeps two subjects of one name apart if both are taught in this semester. If id a was taken
    // in semester 1 and b of the same name in semester 3, they share a row; if a is also taken in
    // semester 3, b gets its own.
    const isTaken = (id: string) => taken.some(({ line }) => line.mapel_id === id)
    for (const { sheet, line } of taken) {
      // A subject may be kept once for each grade, under one name: over the years it is one.
      let subject =
        subjects.find(({ ids }) => ids.includes(line.mapel_id)) ??
        subjects.find(({ ids, mapel_name }) => isSameName(mapel_name, line.mapel_name) && !ids.some(isTaken))
      // The new row is pushed and kept in `subject` at once, so the lines below fill the same
      // object that the list holds.
      if (!subject) subjects.push((subject = { ...line, ids: [], finals: {} }))
      // The details of the latest semester win, such as a name that has changed its spelling.
      Object.assign(subject, line)
      subject.ids.push(line.mapel_id)
      const final = finalOf(records, siswa.id, sheet)
      if (final !== null) graded.add(semester.id)
      // Who repeats a grade has the results of the first time until there are new ones.
      subject.finals[number] = final ?? subject.finals[number] ?? null
    }
  }
  // At least six columns, even early in the course: numbers 1 to 3 still give six, the last three
  // with an empty sublabel and no semester. A number above six adds columns.
  const columns = Array.from({ length: Math.max(6, ...course.map(({ number }) => number)) }, (_, place) => {
    const terms = course.filter(({ number }) => number === place + 1)
    // For a semester taken twice, the heading names the year of the last attempt with values,
    // while `semester` below is that of the last attempt. Without any values both come from the
    // last.
    const held = terms.findLast(({ semester }) => graded.has(semester.id)) ?? terms.at(-1)
    return {
      index: place + 1,
      label: `Smt ${place + 1}`,
      sublabel: held?.tahun ?? '',
      semester: terms.at(-1)?.semester,
    }
  })
  // `ids` has served the merging and is left out of the answer.
  return {
    columns,
    subjects: subjects.map(({ ids: _ids, ...one }) => ({ ...one, mean: meanOf(Object.values(one.finals)) })),
  }
}

/**
 * The shape that both the transcript's address and the letters read, so printed values agree with
 * those on screen.
 */
function transcriptOf(call: Call, siswa: Siswa) {
  const { records } = call
  const { columns, subjects } = finalsOf(records, siswa)
  const kelas = lastClassOf(records, siswa)
  const { program_keahlian, konsentrasi_keahlian: jurusan } = majorOf(records, kelas)
  const { id, nama_siswa, nis, nisn, tempat_lahir, tanggal_lahir } = siswa
  // An internship without a score, or with 0, is passed over: the first with another score counts.
  const internship = careerOf(records, id).SiswaPkl.find(({ nilai_pkl }) => nilai_pkl)
  // The last one found counts, if there are several results.
  const exam = records.find('rapor/ukk/hasil', { siswa_id: id }).at(-1)
  return {
    siswa: {
      id,
      nama_siswa,
      nis,
      nisn,
      tempat_lahir,
      tanggal_lahir,
      kelas: kelas?.nama_kelas,
      jurusan,
      program_keahlian,
    },
    headers: columns.map(({ index, label, sublabel }) => ({ index, label, sublabel })),
    transkrip: subjects.map(({ finals, mean, ...line }) => ({
      ...line,
      nilai_per_semester: Object.fromEntries(columns.map(({ index, label }) => [label, finals[index] ?? null])),
      rata_rata_mapel: mean,
    })),
    ringkasan: {
      rata_rata_ijazah: meanOf(subjects.map(({ mean }) => mean)),
      total_mapel: subjects.length,
      nilai_ukk: exam ? { nilai_praktik: exam.nilai_praktik, predikat: exam.predikat } : null,
      nilai_pkl: internship ? { nilai_akhir: internship.nilai_pkl, predikat: internship.predikat_pkl } : null,
      status_kelulusan: hasPassed(call, graduateOf(records, siswa)) ? 'LULUS' : null,
    },
  }
}

type Paper = Parameters<typeof pdf>[1]

/**
 * Makes the action for one kind of letter. `path` serves as address, file name and part of the
 * letter's number, `document` picks the verdict on eligibility, and `write` supplies what differs
 * between letters.
 */
const letter = (
  path: string,
  document: keyof ReturnType<typeof eligibilityOf>,
  write: (call: Call, siswa: Siswa) => Paper,
): Action => ({
  method: 'get',
  path: `rapor/dokumen/${path}/:id`,
  who: pupilReaders,
  run: (call) => {
    const { records, shared } = call
    const siswa = allowedPupil(call, call.id)
    const { eligible, reason } = eligibilityOf(call, siswa, true)[document]
    // Refused before `write` runs, so no content is put together for a paper that may not be given
    // out.
    if (!eligible) throw new Refusal(422, `${text(reason)}.`)
    const { lines = [], ...paper } = write(call, siswa)
    const tenant = found(shared.get('tenant', records.school))
    // A graduate's papers stay as they were on the last day.
    const principal = principalIn(records, graduateOf(records, siswa).year)
    // A pupil with status LULUS and a leaving date gets that date, and so the same number and date
    // at each printing. Without either, it is today's.
    const date = (siswa.status === 'LULUS' && siswa.tanggal_keluar) || today()
    const person = [
      `Nomor: 421.5 / ${siswa.nis || '-'} / ${path.toUpperCase()} / ${date.slice(0, 4)}`,
      `Nama: ${siswa.nama_siswa}`,
      `NIS / NISN: ${siswa.nis || '-'} / ${siswa.nisn || '-'}`,
    ]
    // The letter's own title and table come first. Letterhead, lines and signature are set after
    // them, and its own lines follow those on the person.
    return pdf(`${path.toUpperCase()} ${siswa.nama_siswa}.pdf`, {
      ...paper,
      letterhead: [tenant.name, tenant.address, tenant.phone].map(text).filter(Boolean),
      lines: [...person, ...lines],
      signature: [
        `${signerOf(call).kota}, ${longDate(date)}`,
        'Kepala Sekolah,',
        '',
        '',
        text(principal.nama),
        `NIP. ${principal.nip || '-'}`,
      ],
    })
  },
})

export const transcripts: Family = {
  actions: [
    {
      method: 'get',
      path: 'rapor/transkrip',
      who: pupilReaders,
      run: (call) => ({ data: transcriptOf(call, allowedPupil(call, call.query.siswa_id)) }),
    },
    letter('skl', 'skl', (call, siswa) => {
      // The table ends with the overall mean, and a missing value is printed as a dash.
      const { transkrip, ringkasan } = transcriptOf(call, siswa)
      const rows = transkrip.map((row, place) => [place + 1, row.mapel_name, row.rata_rata_mapel ?? '-'])
      return {
        title: 'SURAT KETERANGAN LULUS',
        lines: [`Status kelulusan: ${ringkasan.status_kelulusan ?? 'belum ditetapkan'}`],
        table: [['No', 'Mata Pelajaran', 'Nilai'], ...rows, ['', 'Rata-rata', ringkasan.rata_rata_ijazah ?? '-']],
      }
    }),
    letter('ukk', 'sertifikat_ukk', (call, siswa) => ({
      title: 'SERTIFIKAT UJI KOMPETENSI KEAHLIAN',
      lines: [`Konsentrasi keahlian: ${transcriptOf(call, siswa).siswa.jurusan || '-'}`],
    })),
    letter('pkl', 'rapor_pkl', ({ records }, siswa) => {
      const mitra = records.get('hubin/mitra', placementOf(records, siswa.id)?.mitra_id)
      return { title: 'RAPOR PRAKTIK KERJA LAPANGAN', lines: [`Tempat PKL: ${text(mitra?.nama) || '-'}`] }
    }),
  ],
}
