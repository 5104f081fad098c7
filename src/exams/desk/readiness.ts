// Whether each teacher's subjects, and each subject of a grade, have questions.
import { groupsOf } from '@/core/groups'
import { bankMatchesMapelTingkat, computeTeacherCbtDuties, isNonAcademicActivity } from '@/exams/bank-duties/rules'
import { getRowTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import type { NudgeHistory } from '@/exams/rules'

import type { Desk } from './rules'

/**
 * Taken from the result itself, so a field added to the audit is in the row types without a second
 * declaration.
 */
type Audit = ReturnType<typeof auditSoalReadiness>
export type TeacherReadinessRow = Audit['auditedTeachers'][number]
export type SubjectPackageRow = Audit['mapelPaketTeoriList'][number]

/**
 * Gives two views of the same examined rows: one by teacher and duty, one by subject and grade.
 * `phones` is keyed by teacher id, and an empty `grades` lets every grade in.
 */
export function auditSoalReadiness(
  { assignments, banks, grades }: Pick<Desk, 'assignments' | 'banks' | 'grades'>,
  phones: Record<string, string>,
  history: NudgeHistory,
) {
  // After this filter the teacher, subject and grade are set, which the `!` marks further down
  // rely on.
  const examined = assignments.filter((row) => {
    const grade = getRowTingkatNumber(row)
    return (
      row.guru_id &&
      row.mapel_id &&
      !isNonAcademicActivity(row.Mapel?.nama_mapel) &&
      grade &&
      (!grades.length || grades.includes(grade))
    )
  })
  const nameOf = (row: (typeof examined)[number]) => row.Guru?.nama_guru || 'Guru Pengampu'

  const mapelPaketTeoriList = groupsOf(examined, (row) => `${row.mapel_id}_${getRowTingkatNumber(row)}`).map(
    ([id, rows]) => {
      // Of several matching banks the one with the most questions counts: of 0 and 40, the bank
      // with 40 is taken. `filter` gives a new array, so sorting does not reorder `banks`. Without
      // a match `bankSoal` is undefined and the count is 0.
      const [bankSoal] = banks
        .filter((bank) => bankMatchesMapelTingkat(bank, rows[0].mapel_id!, getRowTingkatNumber(rows[0])!))
        .sort((a, b) => b.jumlah_soal - a.jumlah_soal)
      return {
        id,
        guru_id: rows[0].guru_id,
        mapel_id: rows[0].mapel_id,
        nama_mapel: rows[0].Mapel?.nama_mapel || 'Mata Pelajaran',
        tingkat: getRowTingkatNumber(rows[0])!,
        teachers: groupsOf(rows, ({ guru_id }) => guru_id).map(([, [row]]) => nameOf(row)),
        bankSoal,
        soalCount: bankSoal?.jumlah_soal ?? 0,
      }
    },
  )

  const auditedTeachers = groupsOf(examined, ({ guru_id }) => guru_id).flatMap(([guru_id, rows]) =>
    computeTeacherCbtDuties({ guruId: guru_id, guruMapelList: rows, bankList: banks, targetTingkat: grades }).items.map(
      (duty) => {
        const { mapelId, mapelName, targetJurusan: major, tingkat, bankSoal, soalCount } = duty
        const id = `${guru_id}_${duty.key}`
        // A duty whose status begins with COVERED is READY. Otherwise an existing bank makes the
        // row DRAFT_EMPTY, and none makes it UNCREATED. The reminder history is looked up by this
        // row's id, then by teacher, subject and grade, then by the bank's id.
        return {
          id,
          guru_id,
          nama_guru: nameOf(rows[0]),
          no_hp: phones[guru_id] ?? '',
          mapel_id: mapelId,
          major,
          nama_mapel:
            major && !mapelName.toUpperCase().includes(major.toUpperCase()) ? `${mapelName} (${major})` : mapelName,
          tingkat,
          bankSoal,
          soalCount,
          status: duty.status.startsWith('COVERED')
            ? ('READY' as const)
            : bankSoal
              ? ('DRAFT_EMPTY' as const)
              : ('UNCREATED' as const),
          isCoveredByMaster: duty.status.endsWith('MGMP'),
          masterAuthorName: duty.masterAuthorName || 'Koordinator MGMP',
          nudgeMeta: history[id] ?? history[`${guru_id}_${mapelId}_${tingkat}`] ?? history[bankSoal?.id ?? ''],
        }
      },
    ),
  )
  return { auditedTeachers, mapelPaketTeoriList }
}

/**
 * Only UNCREATED gets the first plea. Any other status gets the one that speaks of 0 questions, so
 * callers should not pass a READY row.
 */
export function reminderOf({ nama_guru, nama_mapel, tingkat, status }: TeacherReadinessRow, sender: string) {
  const subject = `${nama_mapel} Tingkat ${toRomanTingkat(tingkat)} (Kelas ${tingkat})`
  const plea =
    status === 'UNCREATED'
      ? [
          `Mengingatkan persiapan Asesmen Ujian CBT untuk mata pelajaran ${subject} yang saat ini belum terdaftar di sistem.`,
          'Mohon kesediaannya segera menginput butir soal atau mengonfirmasi kesiapan paket master MGMP sebelum batas waktu yang ditentukan.',
        ]
      : [
          `Mengingatkan bahwa bank soal untuk mata pelajaran ${subject} saat ini masih kosong (0 butir soal).`,
          'Mohon kesediaannya melengkapi butir soal agar jadwal ujian dapat segera diterbitkan.',
        ]
  return [`Halo Bapak/Ibu ${nama_guru},`, '', ...plea, '', 'Terima kasih.', `— Panitia CBT (${sender})`].join('\n')
}

/**
 * The first pattern that fits decides, so the order of the entries is part of the rule. The
 * patterns expect names in upper case.
 */
const shortNames = Object.entries({
  'B. INGG': /INGGRIS/,
  'B. INDO': /INDONESIA/,
  'B. SUNDA': /SUNDA/,
  'B. JEPANG': /JEPANG/,
  'B. ARAB': /ARAB/,
  'B. MANDARIN': /MANDARIN/,
  'B. JERMAN': /JERMAN/,
  'B. PRANCIS': /PRANCIS/,
  PAI: /AGAMA|^PAI/,
  PPKN: /PANCASILA|PPKN/,
  PJOK: /PJOK|JASMANI/,
  IPAS: /IPAS|ALAM DAN SOSIAL/,
  PKK: /PKK|KREATIF DAN KEWIRAUSAHAAN/,
  INFORMATIKA: /INFORMATIKA/,
  MATEMATIKA: /MATEMATIKA/,
  SEJARAH: /SEJARAH/,
  'SENI BUDAYA': /SENI BUDAYA/,
  BK: /BIMBINGAN KONSELING|BK/,
})

/**
 * Brackets are dropped unless they open with one of the listed short names: `Matematika (AKL)`
 * becomes MATEMATIKA, while `(PJOK)` stays to be matched. A name that fits no pattern keeps its
 * words apart from three set phrases, so `Dasar-Dasar Program Keahlian` becomes DDPK.
 */
export function shortMapelName(subject: string) {
  const name = subject
    .replace(/\((?!PJOK|IPAS|PKK|BK|PAI|PPKN)[^)]*\)/gi, '')
    .trim()
    .toUpperCase()
  return (
    shortNames.find(([, words]) => words.test(name))?.[0] ??
    name
      .replace(/(DASAR[- ]?)?DASAR PROGRAM KEAHLIAN/, 'DDPK')
      .replace('KONSENTRASI KEAHLIAN', 'KK')
      .replace('MATA PELAJARAN PILIHAN', 'MPP')
  )
}

/** For the staff's WhatsApp group. */
export function buildBelumBuatGroupText(rows: TeacherReadinessRow[], address: string) {
  if (!rows.length) return ''
  // Cuts a title after the comma, so `Sri Hartati, S.E.` becomes SRI HARTATI; a comma followed by
  // anything else stays.
  const lines = rows.map(({ nama_guru, nama_mapel, tingkat }) =>
    [
      nama_guru
        .replace(/,\s*([SM][.,]|Gr\b|Dr[sa]?\b).*$/i, '')
        .trim()
        .toUpperCase(),
      shortMapelName(nama_mapel),
      toRomanTingkat(tingkat),
    ].join(' - '),
  )
  // The set drops equal lines and keeps the order of the rest. They arise when a teacher has one
  // subject and grade for two majors, because the major in brackets is cut from the name.
  return [
    'Yang Belum Buat Bank Soal :',
    ...new Set(lines),
    '',
    'bpk ibu bisa cek kewajiban di halaman tugas atau halaman cbt nanti terlihat mana yang sudah dan mana yang belum',
    '',
    `login ke ${address}`,
    'Username : NIP',
    'Pass : sudah di beri tahu',
  ].join('\n')
}
