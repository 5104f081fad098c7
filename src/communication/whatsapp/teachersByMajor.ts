/*
 * Turns a timetable into the teachers of one weekday, hour range and grade. Each lesson is matched
 * to its class, tested against the three conditions, and then filed by teacher name under a
 * heading made from the class's major. Names and ids are gathered in sets in the same pass, so a
 * teacher with several lessons appears once under a heading and once among the ids.
 */
import { romanGrade } from '@/academic/rules'
import { teacherOf } from '@/schedule/rules'

type Names = Partial<Record<'nama' | 'nama_jurusan' | 'singkatan' | 'kode', string | null>>
type Class = {
  nama_kelas: string
  tingkat?: number | string | null
  jurusan_id?: string | null
  Jurusan?: Names | null
}

type Lesson = {
  hari: string
  slot_index: number | string | null
  kelas_id: string
  guru_id?: string | null
  guru_pelaksana_id?: string | null
  Kelas?: Class | null
  Guru?: { nama_guru?: string | null; User?: { full_name?: string | null } | null } | null
  /** To whom the lesson has been handed over. */
  GuruPelaksana?: { nama_guru?: string | null } | null
}

export type Grade = 'SEMUA' | number
/** Both lesson hours are included. */
export type HourRange = { first: number; last: number; grade: Grade }

type School = { lessons: Lesson[]; classes: (Class & { id: string })[]; majors: (Names & { id: string })[] }

const upper = (text: string | number | null | undefined) =>
  String(text ?? '')
    .trim()
    .toUpperCase()

/**
 * The stored grade counts in Roman or Arabic form, or else the start of the class name does. The
 * lookaheads stop a shorter grade from matching a longer one: for 10, `X AKL 1` fits but `XI TKJ
 * 2` does not.
 */
function isOfGrade(kelas: Class | null | undefined, grade: Grade) {
  if (grade === 'SEMUA') return true
  const roman = romanGrade(grade)
  const begins = new RegExp(`^(${roman}(?![IVX])|${grade}(?!\\d))`)
  return [roman, String(grade)].includes(upper(kelas?.tingkat)) || begins.test(upper(kelas?.nama_kelas))
}

function majorLabel(kelas: Class | null | undefined, majors: School['majors']) {
  const own = kelas?.Jurusan?.nama_jurusan || kelas?.Jurusan?.singkatan || kelas?.Jurusan?.kode
  if (own) return own
  const major = majors.find(({ id }) => id === kelas?.jurusan_id)
  if (major) return major.nama || major.singkatan || major.kode || 'Jurusan'
  // Last resort, the second word of the class name: `XI tkj 1` gives `TKJ`. Words that only mean a
  // room or class are refused, so `XII Kelas A` ends up under the general label.
  const word = upper(kelas?.nama_kelas).split(/\s+/)[1]
  return word && !['KBM', 'KELAS', 'RUANG'].includes(word) ? word : 'Umum / Lainnya'
}

/** Who teaches in a range of hours on a weekday: names under their majors' headings, and the ids of all of them. */
export function teachersByMajor({ lessons, classes, majors }: School, day: string, { first, last, grade }: HourRange) {
  const classById = new Map(classes.map((kelas) => [kelas.id, kelas]))
  const byMajor = new Map<string, Set<string>>()
  const guruIds = new Set<string>()
  for (const lesson of lessons) {
    const slot = Number(lesson.slot_index)
    const kelas = classById.get(lesson.kelas_id) ?? lesson.Kelas
    // `day` must come in capitals, as only the lesson's side is normalised. The range test is
    // negated so that an hour that is `NaN` is skipped too.
    if (upper(lesson.hari) !== day || !(slot >= first && slot <= last) || !isOfGrade(kelas, grade)) continue
    const { Guru, GuruPelaksana } = lesson
    // Whoever took the lesson over is named before its regular teacher. A lesson without a usable
    // name adds no id either.
    const name = (GuruPelaksana?.nama_guru || Guru?.nama_guru || Guru?.User?.full_name)?.trim()
    if (!name || /tanpa nama/i.test(name)) continue
    const label = majorLabel(kelas, majors)
    const heading = upper(label).startsWith('JURUSAN') ? label : `Jurusan ${label}`
    byMajor.set(heading, (byMajor.get(heading) ?? new Set<string>()).add(name))
    const guruId = teacherOf(lesson)
    if (guruId) guruIds.add(guruId)
  }
  return { byMajor, guruIds: [...guruIds] }
}
