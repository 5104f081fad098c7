import { schoolYearOfMonth } from '@/academic/periods/rules'
import { getTenantToday } from '@/core/time'
import { SIDANG_PASS_MARK } from '@/internship/grading/rules'

export function examinationStatus(score?: number | string | null) {
  if (score === null || score === undefined || score === '') return 'Belum'
  return Number(score) >= SIDANG_PASS_MARK ? 'LULUS' : 'REVISI'
}

type Text = string | null | undefined

/** Whose year signs: interns who came back before the summer may be examined after it, as their own signatures tell. */
export function yearOfExamination(examinees: { waktu_ttd_siswa: Text }[], tahunPelajaran: string) {
  const held = examinees.flatMap(({ waktu_ttd_siswa: at }) =>
    Date.parse(at ?? '') ? schoolYearOfMonth(getTenantToday(new Date(at!))) : [],
  )
  return [tahunPelajaran, ...held].sort().at(-1)!
}

export type Programme = { id: string; code: string; name: string }

type Examinee = Record<'jurusan_id' | 'singkatan_jurusan' | 'nama_jurusan' | 'nama_kelas', string>

/** The programme of a list of examinees. Without a short name of its own it has that within a class's: `XII TKJ 1`. */
export function programmeOf(rows: Examinee[]): Programme {
  const inClassName = rows.map(({ nama_kelas }) => nama_kelas.split(/[\s-]+/)[1] ?? '').find((part) => part.length >= 2)
  const { jurusan_id = '', singkatan_jurusan, nama_jurusan = '' } = rows[0] ?? {}
  return { id: jurusan_id, code: (singkatan_jurusan || inClassName || '').toUpperCase(), name: nama_jurusan }
}

const wordsOf = (text: string) => ` ${text.match(/[\p{L}\d]+/gu)?.join(' ')} `

/** The unit that is the programme's own, else the first that is named like it. */
export function unitOfProgramme<Unit>(
  units: Unit[],
  namesOf: (unit: Unit) => { id: Text; code: Text; name: Text },
  programme: Programme,
) {
  const wanted = programme.name.toUpperCase()
  const isAlike = (unit: Unit) => {
    const { code, name } = namesOf(unit)
    const own = name?.toUpperCase() ?? ''
    // As a word: `AN` also stands within "Keahlian".
    if (programme.code && (code?.toUpperCase() === programme.code || wordsOf(own).includes(wordsOf(programme.code))))
      return true
    return !!own && !!wanted && (own.includes(wanted) || wanted.includes(own))
  }
  return units.find((unit) => !!programme.id && namesOf(unit).id === programme.id) ?? units.find(isAlike)
}
